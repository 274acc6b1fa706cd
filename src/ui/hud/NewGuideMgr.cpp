/*
 * Leads the player through a queue of tutorial steps, each with a pointer at a control or a
 * townsman, a text, or both. ShowGuide sets up the step at the front, and PerFrame calls it for
 * the next one as soon as that step's screen is ready. In between, LateFrame keeps the pointer at
 * its target, and a tap there goes through ToNext to EndStep, which clears away what the step has
 * put up. theGuide holds the guide that runs; a new one ends the one before.
 */
#include "ui/hud/NewGuideMgr.h"

#include "actors/Action_Base.h"
#include "actors/Input_Ctr.h"
#include "actors/NamePlate.h"
#include "actors/Npc.h"
#include "core/Factory_UI.h"
#include "core/typeParser.h"
#include "data/Missions.h"
#include "engine/Log.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "scene/Data_SceneObjs.h"
#include "toolkit/UITweener.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/UI_Base.h"
#include "ui/hud/NewGuide_Controls.h"
#include "ui/hud/NewGuide_One.h"
#include "ui/hud/UI_NewGuide.h"

using engine::Node;
using engine::Ref;

namespace {

Ref<NewGuideMgr> theGuide;

// Above all windows, and below notices and dialogs.
constexpr int darkDepth = 650, targetDepth = 660, pointerDepth = 670;
constexpr int mostTapsBeside = 3;

/// What tells or asks the player something; and the screens that the tutorial is a part of.
constexpr int freeScreens[] = {E_UIMAINUI,     E_UIFIGHTUI,      E_UITEACHING,     E_UINewGuidFly, E_UINewGuidFlyCity,
                               E_UINewGuidDes, E_UINewGuidDesSe, E_UISYSTEMNOTICE, E_UISYSTEMTIP,  E_UICOMMONTIP,
                               UIMESSAGEBOX,   E_UIWaiting,      E_UICommonCover,  E_UILOADING};

constexpr char stick[] = "TouchJoystick";

bool IsWalking() {
    const Ref<Node> player = StaticFuns::GetSelfObject();
    const Ref<Action_Base> action = player ? player->Get<Action_Base>() : nullptr;
    return action && action->IsMoving();
}

bool IsInFight() {
    const Ref<Node> player = StaticFuns::GetSelfObject();
    // A player in a fight is known by this component.
    return player && player->Get<Input_Ctr_Dup>();
}

/// Of the bag, items stand for their cells: the first that it holds counts.
Ref<Node> FindTarget(const NewGuideCellData& step, Node& screen) {
    if (const Ref<Node> found = screen.Find(step.ParentName)) return found;
    Ref<Node> cell;
    if (step.UITag != E_UIBAG) return cell;
    // "a|b" looks for a first, and for b only if the screen has no a.
    for (const std::string_view item : typeParser::Split(step.ParentName, '|')) {
        if (!cell) cell = screen.Find(item);
    }
    return cell;
}

/// Whom the step is about; mostly nobody.
Ref<Node> FindTownsman(const NewGuideCellData& step) {
    // Only a step on the main screen of the city can mean a townsman. For others the scene stays
    // null and the list is empty.
    const Ref<Data_SceneObjs> scene = step.UITag == E_UIMAINUI ? Data_SceneObjs::Instance() : nullptr;
    for (const Ref<Node>& npc : scene ? scene->GetNpcs() : Data_SceneObjs::Nodes()) {
        if (npc->name == step.ParentName) return npc;
    }
    return {};
}

/// "12,-30,0", also in quotes; a damaged one is told, and counts as 0.
engine::Vector3 ReadVector(std::string text) {
    std::erase(text, '"');
    const auto parts = typeParser::Split(text, ',');
    std::optional<int> values[3];
    // Parts after the third are ignored. A missing one leaves its value unset, so "12,-30" counts
    // as damaged and gives zero for the whole vector.
    for (std::size_t i = 0; i < std::min(parts.size(), std::size(values)); ++i) {
        values[i] = typeParser::Parse<int>(parts[i]);
    }
    if (!values[0] || !values[1] || !values[2]) {
        engine::log::Warning("the tutorial has no such place: {}", text);
        return {};
    }
    return {float(*values[0]), float(*values[1]), float(*values[2])};
}

/// By the first such row of the table.
template <class IsMeant>
std::string WhatOpens(const IsMeant& isMeant) {
    const auto rows = TemplateNewGuide::Instance().GetMainUIGuideData();
    const auto row = std::ranges::find_if(rows, [&](const NewGuideData* each) { return isMeant(*each); });
    if (row == rows.end()) return GetText("tobeopen");
    const int id = (*row)->TrigerId;
    const bool isSkipped = NewGuideFlag::Get(NewGuideFlag::NGPASS) == NewGuideFlag::skipped;
    // The empty text means that nothing has to be done first: the tutorial was skipped, or the
    // player has got that far.
    if (isSkipped || Me().HasReached(id)) return {};
    const AMissionData* const mission = AMissionDataLoader::Instance().OnFindMissionDataByContentID(id);
    return mission ? TemplateLocalText::Format("mission_first", mission->missionName) : GetText("tobeopen");
}

}  // namespace

void NewGuideMgr::Declare(engine::Declaration& declare) { declare.Answer("ShowGuide", &NewGuideMgr::ShowGuide); }

Ref<NewGuideMgr> NewGuideMgr::Instance() { return theGuide; }

std::string NewGuideMgr::WhatOpensModel(int uiTag) {
    return WhatOpens([&](const NewGuideData& row) {
        return std::ranges::find(row.cells, uiTag, &NewGuideCellData::UITag) != row.cells.end();
    });
}

std::string NewGuideMgr::WhatOpensModelById(int id) {
    return WhatOpens([&](const NewGuideData& row) { return row.Id == id && !row.cells.empty(); });
}

void NewGuideMgr::TweenUIMain() {
    const Ref<Node> city = Factory_UI::GetUI(E_UIMAINUI), buttons = city ? city->Find("Jihe", true) : nullptr;
    if (const Ref<TweenPosition> slide = buttons ? buttons->GetBelow<TweenPosition>(true) : nullptr) slide->Replay();
}

void NewGuideMgr::Created() {
    // The guide before clears its pointer, text and added components away, so two never point at
    // the same time.
    if (theGuide) theGuide->End();
    theGuide = *this;
}

void NewGuideMgr::End() {
    EndStep();
    Factory_UI::CloseUI(E_UINewGuidFlyCity);  // the city takes taps again
    // The whole node goes, not just this component, so nothing more is done after a call of End.
    engine::Destroy(Ref<Node>(node));
}

// Sets up the front step. While the target may still appear, or has to fly in first, it returns
// with the step still in the queue, and PerFrame tries again later.
void NewGuideMgr::ShowGuide() {
    EndStep();
    const Ref<Node> place = Steps().empty() ? nullptr : Factory_UI::GetUI(Steps().front().UITag);
    if (!place) return End();
    // A copy, because pop_front would leave a reference dangling.
    const NewGuideCellData step = Steps().front();
    townsman = FindTownsman(step);
    target = townsman ? townsman->Get<Npc_Task>()->Mark() : FindTarget(step, *place);
    // His mark may still come, and the outfits come one after the other; but a last step does without them.
    if (!target && (townsman || (step.UITag == E_UISUIT && Steps().size() > 1))) return;
    const bool isInCity = !IsInFight();
    // Must be set before CloseOtherScreens, which spares this screen.
    screen = step.UITag;
    if (isInCity && !townsman) CloseOtherScreens();
    const Ref<UI_HidebyZ> hidden = target ? target->Get<UI_HidebyZ>() : nullptr;
    if (hidden && NewGuide_Fly::Start(target, step.FlyAni, isInCity)) {
        // With neither target nor text IsNextDue holds, so the same step is tried again once
        // nothing flies any more.
        target = nullptr;
        return;
    }
    if (hidden) hidden->ResetPos();

    // From here on the queue holds only what is still to come. SetLast, WaitForTap and ToNext
    // depend on that when they ask whether it is empty.
    Steps().pop_front();
    // If he went on walking, PerFrame would take a step about the stick for done at once.
    if (const Ref<Node> player = StaticFuns::GetSelfObject()) player->Send("StopMove");
    if (target) Point(step);
    // How his mark looks at the start; HasOtherMark compares with it later.
    if (townsman) mark = target->Get<UISprite>()->spriteName;
    if (step.Des != "-1") ShowText(step);
    // Nothing would end a step without target and text, so the next one follows at once. Each
    // round takes a step off the queue, which keeps the recursion finite.
    if (!target && !text) ShowGuide();
}

void NewGuideMgr::Point(const NewGuideCellData& step) {
    // The guide listens with a component of its own, which EndStep can remove without touching
    // what the control does itself.
    press = target->Add<UIButtonMessage>();
    press->message = ClickBinding(*this, &NewGuideMgr::ToNext);
    // The stick is held and not tapped, so the step is done when it is pressed.
    if (target->name == stick) press->trigger = "press";
    const Ref<Node> root = UI_ParentObj::Instance()->node;
    pointer = engine::Attach("Prefabs/UI/" + step.ShowStyle, root);
    if (!pointer) return;
    pointer->SetLayerOfAll(root->layer);
    const Cell parts(*pointer);
    const Ref<Node> finger = parts.Find("Finger");
    finger->localPosition = ReadVector(step.LocalPos);
    finger->localRotation = engine::Quaternion::Euler(ReadVector(step.Angle));
    // In a fight, and with a townsman, the rest stays free to tap. Otherwise a dark cover takes
    // those taps, and the target gets a panel that LateFrame lifts above it.
    if (IsInFight() || townsman) return;
    front = target->Add<UIPanel>();
    parts.Show("BackGroundFull");
    parts.Find("BackGroundFull")->Add<UIButtonMessage>()->message = ClickBinding(*this, &NewGuideMgr::OnTapBeside);
}

void NewGuideMgr::ShowText(const NewGuideCellData& step) {
    const int kind = typeParser::intParse(step.DesResource, E_UITEACHING);
    const Ref<Node> made = Factory_UI::CreateUI(kind);
    const Ref<UI_NewGuide> box = made ? made->Get<UI_NewGuide>() : nullptr;
    if (!box) return;
    text = made;
    box->SetDesText(TemplateLocalText::WithLines(step.Des, "\\n"));
    if (Steps().empty()) box->SetLast();
    // With a target, the step ends by a tap there. Without one the text has to see to its own end:
    // by its buttons, after five seconds in a fight, or by a tap.
    if (target && step.UITag != E_UIMAINUI && step.UITag != E_UIFIGHTUI) {
        box->StandBeside(*target);
    } else if (target) {
        box->KeepAwayFrom(*target);
    } else if (kind != E_UITEACHING) {
        return;  // it has buttons, and waits for them
    } else if (IsInFight()) {
        constexpr float seconds = 5;
        // EndStep cancels this call, so a step that ended earlier doesn't bring the next one
        // twice.
        After(seconds, &NewGuideMgr::ShowGuide);
    } else {
        box->WaitForTap(Steps().empty());
    }
}

// A townsman doesn't hold the next step up: it begins as soon as its screen is open, even while
// the pointer still stands at him. Other steps wait until EndStep has cleared target and text.
bool NewGuideMgr::IsNextDue() { return !Steps().empty() && (townsman || (!target && !text)); }

// Needs a target that still exists. PerFrame checks that first in the same condition, so the order
// there matters.
bool NewGuideMgr::HasOtherMark() const { return townsman && target->Get<UISprite>()->spriteName != mark; }

void NewGuideMgr::PerFrame() {
    const bool isFightOver = screen == E_UIFIGHTUI && Factory_UI::GetUI(E_UILEVELPOINTS);
    // A step that is only text has no pointer, and doesn't end here.
    if (pointer && (isFightOver || !(target && target->IsActiveInScene()) || HasOtherMark())) return End();
    if (townsman && pointer) {
        // For a townsman other windows may stay open. Pointer and text hide until they are gone.
        const bool isSeen = OtherScreens().empty();
        pointer->SetActive(isSeen);
        if (text) text->SetActive(isSeen);
    }
    if (IsNextDue()) {
        const Ref<Node> next = NewGuide_Fly::IsFlying() ? nullptr : Factory_UI::GetUI(Steps().front().UITag);
        if (next && next->Get<UI_Base>()->HadFirstFrame()) ShowGuide();  // with all that its lists hold
        return;
    }
    // Keys and taps move him, too.
    if (target && target->name == stick && IsWalking()) return ToNext();
    // While steps are left, windows that open over a darkened screen are closed in the same way;
    // during the last step they may stay.
    if (front && !Steps().empty()) CloseOtherScreens();
}

/// The pointer goes along with its control. Whatever opens orders all panels anew.
void NewGuideMgr::LateFrame() {
    if (!pointer || !target) return;
    // His mark may stand far above him, and whoever taps there walks off.
    pointer->SetPosition(townsman ? NamePlate::PlaceOfFace(townsman) : target->Position());
    const Cell parts(*pointer);
    // The target stands out from the dark cover at 660 over 650, and the finger lies above both at
    // 670.
    pointer->Get<UIPanel>()->depth = darkDepth;
    if (front) front->depth = targetDepth;
    parts.Find<UIPanel>("Finger")->depth = pointerDepth;
}

/// They would hide what the tutorial is about.
void NewGuideMgr::CloseOtherScreens() {
    for (const Ref<UI_Base>& other : OtherScreens()) other->OnCloseUI();
}

std::vector<Ref<UI_Base>> NewGuideMgr::OtherScreens() {
    std::vector<Ref<UI_Base>> others = OpenWindows();
    std::erase_if(others, [&](const Ref<UI_Base>& other) {
        // Screens of later steps may be open already; closed, they would hold those steps up.
        return other->UITage == screen ||
               std::ranges::find(Steps(), other->UITage, &NewGuideCellData::UITag) != Steps().end();
    });
    return others;
}

std::vector<Ref<UI_Base>> NewGuideMgr::OpenWindows() {
    std::vector<Ref<UI_Base>> windows;
    for (const Ref<Node>& child : UI_ParentObj::Instance()->node.Children()) {
        const Ref<UI_Base> window = child->Get<UI_Base>();
        const bool isFree = window && std::ranges::find(freeScreens, window->UITage) != std::end(freeScreens);
        if (window && !isFree) windows.push_back(window);
    }
    return windows;
}

// Doesn't show the next step itself. With target and text cleared, IsNextDue holds, and PerFrame
// goes on when the screen is ready.
void NewGuideMgr::ToNext() {
    EndStep();
    if (Steps().empty()) End();
}

void NewGuideMgr::OnTapBeside() {
    // Counted within one step, since EndStep starts again from 0. The third tap ends the whole
    // guide.
    if (++tapsBeside >= mostTapsBeside) End();
}

void NewGuideMgr::EndStep() {
    Cancel(&NewGuideMgr::ShowGuide);
    tapsBeside = 0;
    engine::Destroy(pointer);
    engine::Destroy(text);
    // Destroyed as components, so that the control they were added to stays.
    engine::Destroy(Ref<engine::Component>(press));
    engine::Destroy(Ref<engine::Component>(front));
    target = pointer = text = nullptr;
}
