#include "rules/Battles.h"

#include "Rules.h"
#include "protocol/people.h"
#include "rules/City.h"
#include "rules/Levels.h"

using EType = CGCombatActionRequest::EType;
using namespace std::chrono_literals;
using engine::Vector3;

namespace {

constexpr int fireballs = 12;     // as a skill
constexpr float farthest = 999;   // no map is larger
constexpr auto longestWay = 15s;  // of a client to the new map
constexpr float runOut = 2.5f;    // so far somebody runs on who stops

/// Clients say with these that they mean no place, or no direction.
constexpr float noPlace = 1.401298e-45f, noDirection = 0.00001f;

/// Not so for what is no number, either.
bool IsNear(float value) { return std::abs(value) <= farthest; }
bool IsNear(Vector3 vector) { return IsNear(vector.x) && IsNear(vector.y) && IsNear(vector.z); }

GCMoveResultData::GCSyncAvatarInfo PersonOf(const Battle::Fighter& fighter) {
    auto person = City::ToPerson(*fighter.avatar);
    std::tie(person.targetX, person.targetY, person.targetZ) =
        std::tie(fighter.place.x, fighter.place.y, fighter.place.z);
    std::tie(person.rotationX, person.rotationY, person.rotationZ) =
        std::tie(fighter.rotation.x, fighter.rotation.y, fighter.rotation.z);
    person.bMoving = fighter.isMoving;
    return person;
}

/// As a referee counts.
double Seconds() { return std::chrono::duration<double>(Battle::Clock::now().time_since_epoch()).count(); }

GCSkillUpdateData SkillsOf(const Avatar& avatar) {
    GCSkillUpdateData all;
    for (const ASkill& skill : avatar.skillComponentClient.AllSkills()) all.skills.push_back(ToRecord(skill));
    return all;
}

/// He has that skill, or it is his normal attack, or he rolls. A single number is that of a fireball.
bool IsPossible(const Avatar& avatar, const CGCombatActionRequest& action) {
    constexpr std::size_t most = 8;
    if (action.fargs.size() != 6 || !std::ranges::all_of(action.fargs, [](float each) { return IsNear(each); }))
        return false;
    if (action.iargs.empty() || action.iargs.size() > most || action.i64args.size() > most) return false;
    const int skillID = action.eType == EType::EHit && action.iargs.size() == 1 ? fireballs : action.skillID;
    return skillID == Referee::roll || skillID == Battle::NormalAttackOf(avatar) ||
           avatar.skillComponentClient.LookSkillByID(skillID);
}

CGCombatActionRequest Action(const Battle::Fighter& fighter, EType eType, int skillID, int step) {
    const Vector3 forward = engine::Quaternion::Euler(fighter.rotation) * Vector3{0, 0, 1};
    return {.eType = eType,
            .skillID = skillID,
            .iargs = {skillID, step},
            .fargs = {fighter.place.x, fighter.place.y, fighter.place.z, forward.x, forward.y, forward.z},
            .attackerID = fighter.ID()};
}

}  // namespace

bool Battlefield::Has(Vector3 place) const {
    constexpr float highest = 2;  // that a step may take him
    const bool isInside = std::abs(place.x) <= length && std::abs(place.y) <= highest && std::abs(place.z) <= width;
    return isInside && (!isRound || Vector3{place.x, 0, place.z}.Length() <= length);
}

std::list<std::unique_ptr<Battle>>& Battle::All() {
    static std::list<std::unique_ptr<Battle>> battles;
    return battles;
}

Battle* Battle::Of(std::int64_t avatarID) {
    const auto battle = std::ranges::find_if(All(), [&](const auto& each) { return each->Find(avatarID); });
    return battle == All().end() ? nullptr : battle->get();
}

bool Battle::IsBusy(const Player& player) { return Of(player.avatar.AvatarID) || Levels::IsIn(player.avatar); }

Battle::Fighter* Battle::Find(std::int64_t avatarID) {
    const auto fighter = std::ranges::find(fighters, avatarID, &Fighter::ID);
    return fighter == fighters.end() ? nullptr : &*fighter;
}

// ---- who is in it

std::shared_ptr<Avatar> Battle::ToFighter(const Avatar& avatar) {
    // These hit a single opponent less often than others do, or more.
    constexpr std::pair<int, float> weights[] = {{1, 1.2f},  {2, 1.25f}, {4, 0.8f},  {6, 0.8f},
                                                 {11, 1.2f}, {13, 1.3f}, {14, 2.4f}, {fireballs, 0.24f}};
    const auto fighter = std::make_shared<Avatar>(avatar.ToJson());
    GCSkillUpdateData skills = SkillsOf(avatar);
    for (auto& skill : skills.skills) {
        const auto weight = std::ranges::find(weights, skill.iSkillID, &std::pair<int, float>::first);
        if (weight == std::end(weights)) continue;
        skill.fHurt +=
            avatar.skillComponentClient.LookSkillByID(weight->first)->GetHurtPercentage() * (weight->second - 1);
    }
    fighter->skillComponentClient.OnReceiveSkillUpdate(skills);
    fighter->SetParamValue(ParamNameDefs::DummyHp, fighter->GetHp() * (1 + 2 * int(skills.skills.size())));
    return fighter;
}

Battle::Fighter& Battle::Enter(const Avatar& opponent, Vector3 place, int camp) {
    const std::shared_ptr<Avatar> avatar = ToFighter(opponent);
    fighters.push_back({.avatar = avatar, .camp = camp, .life = avatar->GetHp()});
    fighters.back().StandAt(place);
    Show(fighters.back(), true);
    return fighters.back();
}

Battle::Fighter& Battle::Enter(Player& player, Vector3 place, int camp) {
    City::Leave(player);
    player.avatar.mapData.mapID = field.mapID;
    Fighter& fighter = Enter(player.avatar, place, camp);
    fighter.player = &player;
    // Before his client shows the fight.
    player.avatar.SetParamValue(ParamNameDefs::DummyHp, fighter.life);
    Player::TellChanges();
    player.Push(SkillsOf(*fighter.avatar));
    fighter.safeUntil = Clock::now() + longestWay;
    GCMoveResultData arrival{.bIn = true, .mapID = field.mapID, .movingAvatar = PersonOf(fighter)};
    for (const Fighter& each : fighters) {
        if (&each != &fighter) arrival.lAvatars.push_back(PersonOf(each));
    }
    player.Push(arrival);
    return fighter;
}

void Battle::Remove(std::int64_t avatarID) {
    const auto fighter = std::ranges::find(fighters, avatarID, &Fighter::ID);
    if (fighter == fighters.end()) return;
    std::list<Fighter> gone;
    gone.splice(gone.end(), fighters, fighter);
    Show(gone.front(), false, true);
    Left(gone.front());
}

void Battle::Quit(Player& player, bool isGone) {
    Battle* const battle = Of(player.avatar.AvatarID);
    if (!battle) return;
    battle->Remove(player.avatar.AvatarID);
    player.avatar.SetParamValue(ParamNameDefs::DummyHp, 0);
    if (isGone) return;
    player.Push(SkillsOf(player.avatar));
    City::Enter(player);
}

// ---- what they do

void Battle::Show(const Fighter& fighter, bool bIn, bool bOut) {
    TellAll(GCMoveResultData{.bIn = bIn, .bOut = bOut, .mapID = field.mapID, .movingAvatar = PersonOf(fighter)},
            fighter.ID());
}

/// He has a moment to look around.
void Battle::Arrive(Fighter& fighter) {
    constexpr auto protection = 5s;
    if (!std::exchange(fighter.isThere, true)) fighter.safeUntil = Clock::now() + protection;
}

GCMoveResultData Battle::Move(Fighter& fighter, const CGMoveRequestData& request) {
    const bool isOnHisWay = request.mapID != field.mapID;
    if (isOnHisWay) return {.mapID = field.mapID, .movingAvatar = PersonOf(fighter)};
    const Vector3 place{request.targetX, request.targetY, request.targetZ};
    const Vector3 rotation{request.rotationX, request.rotationY, request.rotationZ};
    Arrive(fighter);
    const bool isPossible = IsNear(place) && IsNear(rotation) && fighter.life > 0;
    if (isPossible && (place.x == noPlace || GoTo(fighter, place))) {
        if (rotation.x != noDirection) fighter.rotation = rotation;
        fighter.isMoving = request.bMoving;
        GCMoveResultData move{.mapID = field.mapID, .movingAvatar = PersonOf(fighter)};
        auto& moving = *move.movingAvatar;
        std::tie(moving.targetX, moving.targetY, moving.targetZ) = std::tie(place.x, place.y, place.z);
        std::tie(moving.rotationX, moving.rotationY, moving.rotationZ) = std::tie(rotation.x, rotation.y, rotation.z);
        TellAll(move, fighter.ID());
    }
    return {.mapID = field.mapID, .movingAvatar = PersonOf(fighter)};
}

bool Battle::CanHurt(const Fighter& attacker, const Fighter& target) const {
    const bool areMates = attacker.camp != 0 && attacker.camp == target.camp;
    return !isOver && &attacker != &target && !areMates && attacker.life > 0 && target.life > 0 &&
           Clock::now() >= target.safeUntil;
}

void Battle::Fighter::StandAt(Vector3 there) {
    place = there;
    trail.Add(there, Seconds());
}

/// False where nobody can stand, and when he can't have come that far.
bool Battle::GoTo(Fighter& fighter, Vector3 place) const {
    if (!field.Has(place) || !fighter.referee.LetsGo(Distance(place, fighter.place), Seconds())) return false;
    fighter.StandAt(place);
    return true;
}

bool Battle::Begin(Fighter& fighter, const CGCombatActionRequest& action) {
    const ASkill* const skill = fighter.avatar->skillComponentClient.LookSkillByID(action.skillID);
    const bool isStrike = action.skillID == NormalAttackOf(*fighter.avatar) && action.iargs.size() > 1;
    return fighter.referee.LetsBegin(action.skillID, isStrike ? action.iargs[1] : 0,
                                     skill && skill->data ? skill->data->fCD : 0, fighter.place, Seconds());
}

bool Battle::LetsHit(Fighter& fighter, int skillID, std::int64_t targetID, const Trail& target) {
    return fighter.referee.LetsHit(skillID, targetID, target, fighter.place, Seconds());
}

void Battle::Act(Fighter& fighter, const CGCombatActionRequest& told) {
    if (fighter.life <= 0 || !IsPossible(*fighter.avatar, told)) return;
    if (fighter.player) Arrive(fighter);
    CGCombatActionRequest action = told;
    action.attackerID = fighter.ID();
    if (action.eType == EType::EStart || action.eType == EType::Bullet) {
        const Vector3 place{action.fargs[0], action.fargs[1], action.fargs[2]};
        const bool isPossible = !fighter.player || (GoTo(fighter, place) && Begin(fighter, action));
        if (!isPossible) return;
        if (action.skillID != Referee::roll) fighter.safeUntil = {};
        return TellAll(action, fighter.ID());
    }
    Fighter* const target = Find(action.targetID);
    if (!target || !CanHurt(fighter, *target)) return;
    const int skillID = action.iargs.size() == 1 ? fireballs : action.skillID;
    if (fighter.player && !LetsHit(fighter, skillID, target->ID(), target->trail)) return;
    bool isCritical = false;
    const int damage = fighter.avatar->HitTarget(&*target->avatar->ToCreatureBase(), isCritical, skillID, action.iargs);
    Hurt(*target, &fighter, std::max(damage, 1), action);
}

// ---- the server's own opponents

void Battle::Tick() {
    std::erase_if(All(), [](const auto& battle) { return std::ranges::none_of(battle->fighters, &Fighter::player); });
    for (const auto& battle : All()) {
        for (auto each = battle->fighters.begin(); each != battle->fighters.end();) {
            Fighter& fighter = *each++;  // he may be gone afterwards
            if (fighter.isThere && fighter.tellEnd) std::exchange(fighter.tellEnd, nullptr)();
            if (!fighter.player && fighter.life > 0 && Clock::now() >= fighter.nextAct) battle->Think(fighter);
        }
        battle->EveryTick();
    }
}

Battle::Fighter* Battle::EnemyNear(const Fighter& opponent) {
    Fighter* nearest = nullptr;
    float least = 0;
    for (Fighter& each : fighters) {
        const float distance = Distance(each.place, opponent.place), effort = distance - (each.player ? detour : 0);
        if (!CanHurt(opponent, each) || distance > sight || (nearest && effort >= least)) continue;
        nearest = &each;
        least = effort;
    }
    return nearest;
}

void Battle::Think(Fighter& opponent) {
    constexpr float reach = 4.5f;
    opponent.nextAct = Clock::now() + 300ms;
    const Fighter* const enemy = EnemyNear(opponent);
    const Goal goal = enemy ? Goal{enemy->place, enemy->ID()} : GoalOf(opponent);
    if (Distance(goal.place, opponent.place) > (goal.targetID != 0 ? reach : runOut)) {
        Walk(opponent, goal.place);
    } else if (opponent.isMoving) {
        Stop(opponent, goal.place);
    } else if (goal.targetID != 0) {
        Strike(opponent, goal);
    }
}

/// Nobody stops at once: the clients show how he runs on for a moment.
void Battle::Stop(Fighter& opponent, Vector3 goal) {
    opponent.isMoving = false;
    Show(opponent, false);
    opponent.StandAt(opponent.place + (goal - opponent.place).Normalized() * runOut);
    opponent.nextAct = Clock::now() + 700ms;
}

void Battle::Walk(Fighter& opponent, Vector3 goal) {
    constexpr float step = 1.5f;  // until the next one
    const Vector3 way = goal - opponent.place;
    opponent.isMoving = true;
    opponent.blows = 0;
    opponent.rotation = engine::Quaternion::Look({way.x, 0, way.z}).EulerAngles();
    opponent.StandAt(opponent.place + way.Normalized() * std::min(step, way.Length()));
    Show(opponent, false);
}

/// After four plain strikes comes one of his skills.
int Battle::SkillOf(const Fighter& opponent, int& step) {
    constexpr int strikesInARow = 4;
    step = opponent.strikes % (strikesInARow + 1);
    std::vector<int> skills;
    for (const ASkill& skill : opponent.avatar->skillComponentClient.AllSkills()) {
        if (skill.contentID != fireballs) skills.push_back(skill.contentID);
    }
    if (step < strikesInARow || skills.empty()) return NormalAttackOf(*opponent.avatar);
    step = 0;
    return skills[std::size_t(opponent.strikes) / (strikesInARow + 1) % skills.size()];
}

/// First the clients see it begin, then it hits: a skill again and again, as those of players do.
void Battle::Strike(Fighter& opponent, const Goal& enemy) {
    const Vector3 way = enemy.place - opponent.place;
    if (way.Length() > 0) opponent.rotation = engine::Quaternion::Look({way.x, 0, way.z}).EulerAngles();
    int step = 0;
    const int skillID = SkillOf(opponent, step);
    const bool isBeginning = opponent.blows == 0;
    CGCombatActionRequest action = Action(opponent, isBeginning ? EType::EStart : EType::EHit, skillID, step);
    if (isBeginning) {
        const bool isSkill = skillID != NormalAttackOf(*opponent.avatar) && Find(enemy.targetID);
        opponent.blows = isSkill ? std::max(Referee::HitsOf(skillID), 1) : 1;
    } else {
        action.targetID = enemy.targetID;
        const bool isLast = --opponent.blows == 0;
        opponent.strikes += isLast;
        opponent.nextAct += isLast ? 500ms : -100ms;
    }
    Act(opponent, action);
    if (action.targetID != 0 && !Find(action.targetID)) Struck(opponent, action.targetID);
}

// ---- what clients tell

namespace {

GCCombatActionResult CombatAction(Player& player, const CGCombatActionRequest& action) {
    Battle* const battle = Battle::Of(player.avatar.AvatarID);
    if (battle) battle->Act(*battle->Find(player.avatar.AvatarID), action);
    return {};
}

/// How much life he has left in his fight.
GCQueryParamResult QueryParam(Player& player, const CGQueryParamRequest& request) {
    const std::int64_t me = player.avatar.AvatarID;
    Battle* const battle = request.paramHash == ParamNameDefs::CurHp.index ? Battle::Of(me) : nullptr;
    if (!battle) return {};
    Battle::Fighter& fighter = *battle->Find(me);
    Battle::Arrive(fighter);
    return {ParamUpdate{request.paramHash, std::to_string(fighter.life)}};
}

const Rules battlesRules{CombatAction, QueryParam};

}  // namespace
