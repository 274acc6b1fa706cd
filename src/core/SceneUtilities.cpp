#include "core/SceneUtilities.h"

#include "engine/Preferences.h"

using engine::Node;
using engine::Ref;

namespace {

Ref<Render_ToTexture> theOne;

}  // namespace

std::string Path_Base::VersionPath() { return engine::Preferences::Folder().string() + "Version.txt"; }
std::string Path_Base::ExcelPath() { return engine::Preferences::Folder().string() + "Excel/"; }

Ref<Render_ToTexture> Render_ToTexture::Instance() { return theOne; }

void Render_ToTexture::Created() { theOne = *this; }

void Render_ToTexture::RenderTo(const Ref<Node>& model) {
    const Ref<Node> holder = node.Child(0);
    if (!model || !holder) return;
    for (const Ref<engine::Behaviour>& script : model->GetAll<engine::Behaviour>()) engine::Destroy(script);
    engine::Destroy(holder->Child(0));
    model->SetParent(holder, false);
    model->localPosition = {0, 0, 1.5f};
    model->SetForward(-node.Forward());
}
