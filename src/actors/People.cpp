/*
 * Takes a character's body through protection, death and revival, and runs the marks on the screen
 * for the player's own. GoDead and Revive are a pair around isDead: each returns at once unless
 * the other state holds, and the behaviours and the controller that death switches off are
 * switched on again by revival. Both end whatever the body was doing through EndStates, and
 * revival then gives a spell of DoProtect. The marks are looked up on the open screen at each call
 * and not kept, so a call made while that screen is closed changes nothing.
 */
#include "actors/People.h"

#include "actors/Hits.h"
#include "actors/Input_Ctr.h"
#include "actors/ModelManager.h"
#include "actors/NamePlate.h"
#include "actors/Skill_Base.h"
#include "actors/States.h"
#include "core/EventListener.h"
#include "core/Factory_UI.h"
#include "core/FightView.h"
#include "data/Texts.h"
#include "engine/Log.h"
#include "scene/Data_SceneObjs.h"
#include "toolkit/UITweener.h"
#include "toolkit/UIWidget.h"

using engine::Ref;
using engine::Vector3;

namespace {

/// Nothing when that screen isn't open, or lacks it.
Ref<engine::Node> OnScreen(ENUM_UI screen, const char* name) {
    const Ref<engine::Node> open = Factory_UI::GetUI(screen);
    return open ? open->Find(name, true) : nullptr;
}

void Turn(const Ref<engine::Node>& mark, bool isTurning) {
    const Ref<TweenRotation> turning = mark ? mark->GetBelow<TweenRotation>(true) : nullptr;
    if (turning) turning->SetEnabled(isTurning);
}

/// It turns while it is shown.
void ShowMark(const Ref<engine::Node>& mark, bool isShown) {
    if (mark) mark->SetActive(isShown);
    Turn(mark, isShown);
}

}  // namespace

void People_Base::Declare(engine::Declaration& declare) {
    declare.Answer("Revive", &People_Base::Revive);
    declare.Answer("StopMove", &People_Base::StopMove);
}

void People_Base::PeopleMoveTo(Vector3 point) {
    if (const Ref<Action_Base> action = node.Get<Action_Base>()) action->ToMove(point);
}

void People_Base::StopMove() {
    if (const Ref<Action_Base> action = node.Get<Action_Base>()) action->StopMove();
}

// Stops the routines of Action_Base, not those of this class: GoDead and GoBeaten call
// StopRoutines for these themselves.
void People_Base::EndStates() {
    if (const Ref<Action_Base> action = node.Get<Action_Base>()) action->StopRoutines();
    RemoveTags<State_Base>(node);
    RemoveTags<State_ClickFloor>(node);
    RemoveTags<State_DoubleClickFloor>(node);
    for (const Ref<Skill_Base>& skill : node.GetAll<Skill_Base>()) skill->DestroyThis();
}

void People_Base::DoProtect(float seconds) {
    // The old tag goes first, so the latest call decides when protection ends, even if that is
    // sooner: 3.5 seconds followed a second later by a call for 1 ends 2 seconds after the first
    // call.
    RemoveTags<Tag_Protect>(node);
    AddTag<Tag_Protect>(node, seconds);
    if (!ProtectObj) {
        const Ref<engine::Node> chest = node.Find("bati");
        ProtectObj = engine::Attach("Prefabs/Effect/monter_jineng/bati", chest ? chest : Ref<engine::Node>(node));
    }
    // The tag is already set by now, so the protection holds even when its effect could not be
    // attached.
    if (!ProtectObj) return;
    ProtectObj->SetActive(true);
    // A hiding still due from an earlier call would otherwise switch the effect off in the middle
    // of the new span.
    Cancel(&People_Base::HideProtection);
    After(seconds, &People_Base::HideProtection);
}

// Needs ProtectObj: DoProtect plans this call only once there is one, and EndProtection asks
// first.
void People_Base::HideProtection() { ProtectObj->SetActive(false); }

void People_Base::EndProtection() {
    RemoveTags<Tag_Protect>(node);
    if (ProtectObj) HideProtection();
}

void People_Base::GoDead() {
    // Sets the flag and tests its old value in one step, so a second fatal hit doesn't run the
    // death again.
    if (std::exchange(isDead, true)) return;
    StopRoutines();
    EndStates();
    State_Auto::BreakAutoGo(node);
    RemoveTags<Tag_Base>(node);
    RemoveTags<Hit_Base>(node);
    if (const Ref<Data_Hit> hit = node.Get<Data_Hit>()) StaticFuns::TurnTo(node, hit->AttackPoint);
    node.Get<Ani_Base>()->DeadAnimaPlay();
    if (ModelManager::HasWing(node) && !ModelManager::IsWingHide(node)) ModelManager::HideWing(node);
    const Ref<Data_SceneObjs> scene = Data_SceneObjs::Instance();
    if (scene) scene->DestroyParty(node, node.Get<Data_People>()->Party, false);
    BloodUpdate(0);
    if (node.Get<People_Self>()) EventListener::Instance().DispatchEvent(EventDefs::PlayerDead);
    // This class is itself among the parts switched off, so the turn, the death clip and the
    // messages all come before.
    for (const Ref<Behaviour>& part : node.GetAll<Behaviour>()) part->SetEnabled(false);
    node.Get<engine::CharacterController>()->SetEnabled(false);
}

void People_Base::Revive() {
    if (!std::exchange(isDead, false)) return;
    // Comes before the steps below, which work through these parts: the action is stopped and the
    // idle clip started.
    for (const Ref<Behaviour>& part : node.GetAll<Behaviour>()) part->SetEnabled(true);
    node.Get<engine::CharacterController>()->SetEnabled(true);
    EndStates();
    RemoveTags<State_Auto>(node);
    if (node.Get<People_Self>()) StaticFuns::GetFightUIView().StopAutoBattle();
    DoProtect(2.5f);
    StopMove();
    node.Get<Ani_Base>()->IdleAnimaPlay();
    BloodUpdate(1);
    const Ref<Data_SceneObjs> scene = Data_SceneObjs::Instance();
    if (!scene) return;
    const PARTY own = node.Get<Data_People>()->Party;
    // He is entered with his party before the others are sent GetAim, so the scene already holds
    // him when they look.
    scene->SaveParty(node, own, false);
    for (const Ref<engine::Node>& other : scene->GetPartyOtherAll({own, PARTY::Party3})) other->Send("GetAim");
}

void People_Self::Declare(engine::Declaration& declare) {
    // Without this the player's own would no longer answer Revive and StopMove.
    People_Base::Declare(declare);
    declare.Answer("AttachWing", &People_Self::AttachWing);
}

void People_Self::AttachWing(bool isSpread) {
    if (node.Get<Input_Ctr_City>()) NamePlate::FixNameHeadPos(node, isSpread);  // in fights the name stays where it is
    const Ref<engine::Node> button = OnScreen(E_UIFIGHTUI, "Buttons_Wing");
    const Ref<UILabel> label = button ? button->GetBelow<UILabel>(true) : nullptr;
    // The button names what a press would do next, so a spread wing gives the text for hiding it.
    if (label) label->text = TemplateLocalText::GetText(isSpread ? "hidewing" : "showwing");
}

void People_Self::ShowAutoPath(bool isShown) { ShowMark(OnScreen(E_UIMAINUI, "AutoPath"), isShown); }
void People_Self::ShowAutoFight(bool isShown) { ShowMark(OnScreen(E_UIFIGHTUI, "AutoBattle"), isShown); }

void People_AutoPath::FirstFrame() {
    if (const Ref<People_Self> self = node.Get<People_Self>()) self->ShowAutoPath(true);
}

void People_AutoPath::Removed() {
    if (const Ref<People_Self> self = node.Get<People_Self>()) self->ShowAutoPath(false);
}

void People_AutoPath::SetMission(const std::shared_ptr<AMission>& mission) {
    Mission = mission;
    engine::log::Debug("People_AutoPath set Mission:{}", mission ? std::to_string(mission->mContentID()) : "null");
}

void People_AutoPath::TraceAni(bool isTurning) { Turn(OnScreen(E_UIMAINUI, "01But_Zhuizong"), isTurning); }

// Without a scene, a mission, or its townsman in the scene, he keeps facing as he did.
void People_AutoPath::GotoTask() {
    const Ref<Data_SceneObjs> scene = Data_SceneObjs::Instance();
    const Ref<engine::Node> npc = scene && Mission ? scene->GetNpcObject(Mission->GetTargetID()) : nullptr;
    if (npc) node.LookAt(npc->Position());
}
