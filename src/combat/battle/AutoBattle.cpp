/*
 * Steers a figure by a repeating timer. AutoBattle heads for the place that the running level
 * names, or else for an opponent, while AutoGo knows only that place and ends itself without one.
 * Both take the Joystick flag of Data_People in AutoWalk::FirstFrame and give it back through
 * LetGo. They exclude each other on a node: a starting fight ends the walk, and a walk that starts
 * beside a fight ends itself.
 */
#include "combat/battle/AutoBattle.h"

#include "actors/People.h"
#include "actors/Skill_Base.h"
#include "actors/Tags.h"
#include "combat/Queries.h"
#include "combat/battle/SBattleControl.h"
#include "core/ApiRandom.h"
#include "core/FightView.h"
#include "data/Skills.h"
#include "model/AAvatarClient.h"

using engine::Node;
using engine::Ref;
using engine::Vector3;

void AutoWalk::FirstFrame() { curControlStyle = std::exchange(node.Get<Data_People>()->Joystick, false); }

void AutoWalk::LetGo() {
    const Ref<Data_People> data = node.Get<Data_People>();
    if (data && curControlStyle) data->Joystick = *curControlStyle;
    // Makes a second call harmless: AutoBattle calls LetGo by hand, and Removed calls it again
    // when the flag already belongs to the fight.
    curControlStyle.reset();
}

void AutoWalk::GoTo(Vector3 point) {
    const Ref<Skill_Base> skill = node.Get<Skill_Base>();
    // Without a skill he simply walks. A skill that allows only rotation gives a turn on the spot,
    // and one that allows neither leaves even his states alone.
    if (!skill || skill->CanMove() || skill->CanRotate()) RemoveTags<State_Base>(node);
    if (skill && skill->CanRotate()) StaticFuns::TurnTo(node, point);
    if (!skill || skill->CanMove()) node.Get<People_Base>()->PeopleMoveTo(point);
}

// ---- fights

void AutoBattle::FirstFrame() {
    // The walk must give the flag back before AutoWalk::FirstFrame reads it, or the fight would
    // remember the walk's false and leave the stick off at its end.
    if (const Ref<AutoGo> walk = node.Get<AutoGo>()) {
        walk->LetGo();
        engine::Destroy(Ref<Component>(walk));
    }
    AutoWalk::FirstFrame();
    Every(0.5f, 0.3f, &AutoBattle::SetAimPos);
}

void AutoBattle::SetAimPos() {
    const Ref<SBattleControl> battle = SBattleControl::Running();
    if (node.Get<Data_Body>()->HP() <= 0 || node.Get<Tag_Hit>()) return;
    if (const Ref<Node> place = battle ? battle->NextPlace() : nullptr) return WaitAt(place->Position());
    const Nodes others = StaticFuns::Opponents(node, false);
    if (others.empty()) return Rest();
    // Keeps the target from tick to tick while it is still among the opponents, and takes the
    // first one otherwise.
    if (std::ranges::find(others, aimMonster) == others.end()) aimMonster = others.front();
    node.GetOrAdd<State_ClickFloor>()->TarPos = aimMonster->Position();
    GoTo(aimMonster->Position());
}

/// A companion stays there until all have come, so he must not slide on as others do.
void AutoBattle::WaitAt(Vector3 place) {
    constexpr float near = 0.3f;
    RemoveTags<State_ClickFloor>(node);
    // His own height is used on both sides, so a place that lies higher or lower still counts as
    // reached.
    if (Distance(node.Position(), {place.x, node.Position().y, place.z}) > near) return GoTo(place);
    if (!node.Get<Skill_Base>()) node.Get<Ani_Base>()->IdleAnimaPlay();
}

void AutoBattle::Rest() {
    const bool isWalking = node.Get<State_ClickFloor>() || node.Get<Action_Base>()->IsMoving();
    if (!isWalking || node.Get<State_Base>() || node.Get<Skill_Base>() || State_Fly::IsFlying(node)) return;
    RemoveTags<State_ClickFloor>(node);
    node.Add<State_RunToIdle>();
}

bool AutoBattle::UseSkill(const Ref<Node>& aim) {
    constexpr int inHundred = 50;
    if (!aim || aim->tag == "Crushed" || ApiRandom::Instance().Next(100) >= inHundred) return false;
    const std::shared_ptr<AAvatarClient> avatar = node.Get<Data_People>()->avatarInstance();
    const int skill = avatar ? ApiRandom::AnyOf(avatar->skillComponentClient.AllSkills()).contentID : 0;
    const ASkillData* const row = ASkillDataLoader::Instance().LookupSkillByID(skill);
    const double now = engine::Time().time;
    // A skill not used before gets 0 here and is ready. OnUseSkill comes last, and the time is
    // noted only after it agrees: with fCD 8 and a start at 100, tries before 108 fail.
    if (!row || coldUntil[skill] > now || !StaticFuns::GetFightUIView().OnUseSkill(skill, node)) return false;
    coldUntil[skill] = now + row->fCD;
    return true;
}

// ---- the way to the next one

void AutoGo::FirstFrame() {
    if (node.Get<AutoBattle>()) return engine::Destroy(Ref<Component>(*this));
    AutoWalk::FirstFrame();
    Every(0.3f, 0.4f, &AutoGo::SetAimPos);
}

void AutoGo::SetAimPos() {
    const Ref<SBattleControl> battle = SBattleControl::Running();
    const Ref<Node> goal = battle && StaticFuns::IsAlive(node) ? battle->NextPlace() : nullptr;
    if (!goal) {
        node.Add<State_RunToIdle>();
        return engine::Destroy(Ref<Component>(*this));
    }
    if (!node.Get<Skill_Base>() && !node.Get<Tag_Dodge>()) GoTo(goal->Position());
}
