#include "ui/hud/NewGuide_Controls.h"

#include "core/EventListener.h"
#include "data/Texts.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "ui/hud/NewGuide_One.h"

using engine::Node;
using engine::Ref;

namespace {

/// Of each control that a mission opens.
template <class Use>
void ForEachControl(const Node& screen, const Use& use) {
    for (const NewGuideData* const row : TemplateNewGuide::Instance().GetMainUIGuideData()) {
        const Ref<Node> control = row->cells.empty() ? nullptr : screen.Find(row->cells.front().ParentName, true);
        if (control) use(*control, Me().HasReached(row->TrigerId));
    }
}

}  // namespace

void UI_HidebyZ::Created() {
    constexpr float farAway = -100000;
    engine::Vector3 place = node.Position();
    InitPosZ = std::exchange(place.z, farAway);
    node.SetPosition(place);
}

void UI_HidebyZ::ResetPos() {
    engine::Vector3 place = node.Position();
    place.z = InitPosZ;
    node.SetPosition(place);
    engine::Destroy(Ref<Component>(*this));
}

void NewGuide_MainUI::FirstFrame() {
    if (NewGuideFlag::Get(NewGuideFlag::NGPASS) == NewGuideFlag::skipped) return;
    ForEachControl(node, [](Node& control, bool isOpen) {
        if (!isOpen) control.GetOrAdd<UI_HidebyZ>();
    });
    EventListener::Instance().RegistEventListener(EventDefs::TaskAcceptEvent, *this, &NewGuide_MainUI::OnTaskAccept);
}

/// The tutorial that begins with the mission may bring its control in by itself.
void NewGuide_MainUI::OnTaskAccept() {
    constexpr float seconds = 6;
    After(seconds, &NewGuide_MainUI::ShowOpened);
}

void NewGuide_MainUI::ShowOpened() {
    ForEachControl(node, [](Node& control, bool isOpen) {
        const Ref<UI_HidebyZ> hidden = control.Get<UI_HidebyZ>();
        if (isOpen && hidden) hidden->ResetPos();
    });
}
