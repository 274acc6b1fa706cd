/*
 * Looks up a part of the tutorial by its trigger and sets up a node that shows it.
 */
#include "scene/NewGuide.h"

#include "engine/World.h"

engine::Ref<engine::Node> StaticFuns::StartNewGuide(int triggerID) {
    const NewGuideData* const guide = TemplateNewGuide::Instance().GetNewGuideData(triggerID);
    const engine::ComponentType* const manager = guide ? engine::FindComponentType("NewGuideMgr") : nullptr;
    // Covers both failures, as the manager stays null when there is no guide.
    if (!manager) return {};
    const engine::Ref<engine::Node> running = engine::CreateNode("NewGuide");
    // The steps must be there before "ShowGuide" is sent.
    running->Add<Data_NewGuide>()->Datas.assign(guide->cells.begin(), guide->cells.end());
    running->AddComponent(*manager);
    running->Send("ShowGuide");
    return running;
}
