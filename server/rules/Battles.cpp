#include "rules/Battles.h"

#include "Rules.h"
#include "rules/City.h"
#include "rules/Levels.h"

using EType = CGCombatActionRequest::EType;
using namespace std::chrono_literals;
using engine::Vector3;

namespace {

constexpr int fireballs = 12;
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

/// He has that skill, or it is his normal attack, or he rolls. A single number is that of a fireball.
bool IsPossible(const Avatar& avatar, const CGCombatActionRequest& action) {
    constexpr std::size_t most = 8;
    if (action.fargs.size() != 6 || !std::ranges::all_of(action.fargs, [](float each) { return IsNear(each); }))
        return false;
    if (action.iargs.empty() || action.iargs.size() > most || action.i64args.size() > most) return false;
    const int skillID = action.eType == EType::EHit && action.iargs.size() == 1 ? fireballs : action.skillID;
    return skillID == 0 || skillID == Battle::NormalAttackOf(avatar) ||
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

Battle::Fighter& Battle::Enter(const Avatar& opponent, Vector3 place, int camp) {
    const auto avatar = std::make_shared<Avatar>(opponent.ToJson());
    fighters.push_back({.avatar = avatar, .camp = camp, .life = avatar->GetHp(), .place = place});
    Show(fighters.back(), true);
    return fighters.back();
}

Battle::Fighter& Battle::Enter(Player& player, Vector3 place, int camp) {
    City::Leave(player);
    player.avatar.mapData.mapID = mapID;
    Fighter& fighter = Enter(player.avatar, place, camp);
    fighter.player = &player;
    fighter.safeUntil = Clock::now() + longestWay;
    GCMoveResultData arrival{.bIn = true, .mapID = mapID, .movingAvatar = PersonOf(fighter)};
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
    if (!isGone) City::Enter(player);
}

// ---- what they do

void Battle::Show(const Fighter& fighter, bool bIn, bool bOut) {
    TellAll(GCMoveResultData{.bIn = bIn, .bOut = bOut, .mapID = mapID, .movingAvatar = PersonOf(fighter)},
            fighter.ID());
}

/// He has a moment to look around.
void Battle::Arrive(Fighter& fighter) {
    constexpr auto protection = 5s;
    if (!std::exchange(fighter.isThere, true)) fighter.safeUntil = Clock::now() + protection;
}

GCMoveResultData Battle::Move(Fighter& fighter, const CGMoveRequestData& request) {
    if (request.mapID != mapID) return {.mapID = mapID, .movingAvatar = PersonOf(fighter)};  // on his way here
    const Vector3 place{request.targetX, request.targetY, request.targetZ};
    const Vector3 rotation{request.rotationX, request.rotationY, request.rotationZ};
    Arrive(fighter);
    const bool isPossible = IsNear(place) && IsNear(rotation) && fighter.life > 0;
    if (isPossible && (place.x == noPlace || GoTo(fighter, place))) {
        if (rotation.x != noDirection) fighter.rotation = rotation;
        fighter.isMoving = request.bMoving;
        GCMoveResultData move{.mapID = mapID, .movingAvatar = PersonOf(fighter)};
        auto& moving = *move.movingAvatar;
        std::tie(moving.targetX, moving.targetY, moving.targetZ) = std::tie(place.x, place.y, place.z);
        std::tie(moving.rotationX, moving.rotationY, moving.rotationZ) = std::tie(rotation.x, rotation.y, rotation.z);
        TellAll(move, fighter.ID());
    }
    return {.mapID = mapID, .movingAvatar = PersonOf(fighter)};
}

bool Battle::CanHurt(const Fighter& attacker, const Fighter& target) {
    const bool areMates = attacker.camp != 0 && attacker.camp == target.camp;
    return &attacker != &target && !areMates && attacker.life > 0 && target.life > 0 &&
           Clock::now() >= target.safeUntil;
}

/// False when he can't have come that far.
bool Battle::GoTo(Fighter& fighter, Vector3 place) {
    if (!fighter.referee.LetsGo(Distance(place, fighter.place), Seconds())) return false;
    fighter.place = place;
    return true;
}

bool Battle::Begin(Fighter& fighter, int skillID) {
    const ASkill* const skill = fighter.avatar->skillComponentClient.LookSkillByID(skillID);
    return fighter.referee.LetsBegin(skillID, skill && skill->data ? skill->data->fCD : 0, Seconds());
}

void Battle::Act(Fighter& fighter, const CGCombatActionRequest& told) {
    if (fighter.life <= 0 || !IsPossible(*fighter.avatar, told)) return;
    if (fighter.player) Arrive(fighter);
    CGCombatActionRequest action = told;
    action.attackerID = fighter.ID();
    if (action.eType == EType::EStart || action.eType == EType::Bullet) {
        const Vector3 place{action.fargs[0], action.fargs[1], action.fargs[2]};
        const bool isPossible = !fighter.player || (GoTo(fighter, place) && Begin(fighter, action.skillID));
        if (isPossible) TellAll(action, fighter.ID());
        return;
    }
    Fighter* const target = Find(action.targetID);
    if (!target || !CanHurt(fighter, *target)) return;
    const int skillID = action.iargs.size() == 1 ? fireballs : action.skillID;
    const float distance = Distance(fighter.place, target->place);
    if (fighter.player && !fighter.referee.LetsHit(skillID, target->ID(), distance, Seconds())) return;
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

/// Rather a player, for whom all this is.
Battle::Fighter* Battle::EnemyNear(const Fighter& opponent) {
    constexpr float detour = 6;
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
    opponent.place += (goal - opponent.place).Normalized() * runOut;
    opponent.nextAct = Clock::now() + 700ms;
}

void Battle::Walk(Fighter& opponent, Vector3 goal) {
    constexpr float step = 1.5f;  // until the next one
    const Vector3 way = goal - opponent.place;
    opponent.isMoving = true;
    opponent.isStriking = false;
    opponent.rotation = engine::Quaternion::Look({way.x, 0, way.z}).EulerAngles();
    opponent.place += way.Normalized() * std::min(step, way.Length());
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

/// First the clients see it begin, then it hits.
void Battle::Strike(Fighter& opponent, const Goal& enemy) {
    const Vector3 way = enemy.place - opponent.place;
    if (way.Length() > 0) opponent.rotation = engine::Quaternion::Look({way.x, 0, way.z}).EulerAngles();
    int step = 0;
    const int skillID = SkillOf(opponent, step);
    CGCombatActionRequest action = Action(opponent, opponent.isStriking ? EType::EHit : EType::EStart, skillID, step);
    if (opponent.isStriking) {
        action.targetID = enemy.targetID;
        ++opponent.strikes;
        opponent.nextAct += 700ms;
    }
    opponent.isStriking = !opponent.isStriking;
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
