#include "actors/People.h"

#include "actors/Hits.h"
#include "actors/Input_Ctr.h"
#include "actors/ModelManager.h"
#include "actors/NamePlate.h"
#include "actors/Skill_Base.h"
#include "actors/States.h"
#include "core/EventListener.h"
#include "core/FightView.h"
#include "scene/Data_SceneObjs.h"

using engine::Ref;
using engine::Vector3;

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

void People_Base::EndStates() {
    if (const Ref<Action_Base> action = node.Get<Action_Base>()) action->StopRoutines();
    RemoveTags<State_Base>(node);
    RemoveTags<State_ClickFloor>(node);
    RemoveTags<State_DoubleClickFloor>(node);
    for (const Ref<Skill_Base>& skill : node.GetAll<Skill_Base>()) skill->DestroyThis();
}

void People_Base::DoProtect(float seconds) {
    RemoveTags<Tag_Protect>(node);
    AddTag<Tag_Protect>(node, seconds);
    if (!ProtectObj) {
        const Ref<engine::Node> chest = node.Find("bati");
        ProtectObj = engine::Attach("Prefabs/Effect/monter_jineng/bati", chest ? chest : Ref<engine::Node>(node));
    }
    if (!ProtectObj) return;
    ProtectObj->SetActive(true);
    Cancel(&People_Base::HideProtection);
    After(seconds, &People_Base::HideProtection);
}

void People_Base::HideProtection() { ProtectObj->SetActive(false); }

void People_Base::GoDead() {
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
    for (const Ref<Behaviour>& part : node.GetAll<Behaviour>()) part->SetEnabled(false);
    node.Get<engine::CharacterController>()->SetEnabled(false);
}

void People_Base::Revive() {
    if (!std::exchange(isDead, false)) return;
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
    scene->SaveParty(node, own, false);
    for (const Ref<engine::Node>& other : scene->GetPartyOtherAll({own, PARTY::Party3})) other->Send("GetAim");
}

void People_Self::Declare(engine::Declaration& declare) {
    People_Base::Declare(declare);
    declare.Answer("AttachWing", &People_Self::AttachWing);
}

void People_Self::AttachWing(bool isSpread) {
    if (node.Get<Input_Ctr_City>()) NamePlate::FixNameHeadPos(node, isSpread);  // in fights the name stays where it is
}
