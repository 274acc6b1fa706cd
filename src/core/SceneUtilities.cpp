#include "core/SceneUtilities.h"

using engine::Node;
using engine::Ref;

namespace {

Ref<Render_ToTexture> theOne;

}  // namespace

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
