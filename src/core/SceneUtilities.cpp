/*
 * Swaps the model that a holder node shows, and declares by name the fields that scenes fill in
 * for figures.
 */
#include "core/SceneUtilities.h"

using engine::Node;
using engine::Ref;

namespace {

Ref<Render_ToTexture> theHolder;

}  // namespace

Ref<Render_ToTexture> Render_ToTexture::Instance() { return theHolder; }

void Render_ToTexture::Created() { theHolder = *this; }

void Render_ToTexture::RenderTo(const Ref<Node>& model) {
    if (!model) return;
    const Ref<Node> holder = node.Child(0);
    for (const Ref<engine::Behaviour>& script : model->GetAll<engine::Behaviour>()) engine::Destroy(script);
    // Fetched before SetParent(), while child 0 is still the earlier model and not the new one.
    engine::Destroy(holder->Child(0));
    model->SetParent(holder, false);
    model->localPosition = {0, 0, 1.5f};
    model->SetForward(-node.Forward());
}

void FigureConfig::Declare(engine::Declaration& declare) {
    declare.Field("HP", &FigureConfig::HP);
    declare.Field("ATK", &FigureConfig::ATK);
    declare.Field("DEF", &FigureConfig::DEF);
    declare.Field("SPD1", &FigureConfig::SPD1);
    declare.Field("model", &FigureConfig::model);
}

void PlayerConfig::Declare(engine::Declaration& declare) {
    // Without this call HP, ATK, DEF, SPD1 and model would go undeclared for a player.
    FigureConfig::Declare(declare);
    declare.Field("SPD2", &PlayerConfig::SPD2);
}
