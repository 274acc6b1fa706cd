#include "rules/WorldBoss.h"

#include "Accounts.h"
#include "Allowance.h"
#include "Clock.h"
#include "Rules.h"
#include "core/ApiRandom.h"
#include "core/InitValueDefs.h"
#include "data/Effects.h"
#include "data/Monsters.h"
#include "protocol/levels.h"
#include "protocol/worldboss.h"
#include "rules/ActivePoints.h"
#include "rules/Companions.h"
#include "rules/Levels.h"
#include "rules/Mail.h"
#include "rules/Timetable.h"
#include "rules/Titles.h"

using namespace ParamNameDefs;
using nlohmann::json;

namespace {

constexpr int levelID = 13001, bossID = 20015;

struct BossFighter {
    std::string name;
    int profession = 0;
    int hurt = 0, hardest = 0;   // what he has taken from the boss: in all, and with one blow
    int buffs = 0;               // that he has bought
    int life = 100;              // per cent, at the least
    std::int64_t coldSince = 0;  // after a fall
    Allowance blows;
};

struct BossFight {
    std::int64_t round = 0;
    int level = 0;
    int left = 0;  // of his life
    std::map<std::int64_t, BossFighter> fighters;
    std::shared_ptr<AMonster> boss;

    int Whole() const { return boss->GetIntParamValue(Hp); }
};
std::optional<BossFight> fight;

// What of it outlives the server.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(BossFighter, name, profession, hurt, hardest, buffs)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(BossFight, round, level, left, fighters)

/// Nobody any more when the fight is over.
BossFighter* BossFighterOf(const Avatar& avatar) {
    if (!fight) return nullptr;
    const auto found = fight->fighters.find(avatar.AvatarID);
    return found == fight->fighters.end() ? nullptr : &found->second;
}

bool HasToWait(const BossFighter& fighter) {
    return SecondsSince(fighter.coldSince) < InitValueDefs::cWorldBossReviveColdTime;
}

/// At once: whatever saves next, it is saved together with what the players have paid for it and won.
void Keep() { Accounts::World()["dragon"] = fight ? json(*fight) : json(); }

void TellRanks() {
    std::vector<std::pair<std::int64_t, WorldBossRankInfo>> all;
    for (const auto& [id, each] : fight->fighters) {
        const float share = float(each.hurt) / float(fight->Whole());
        all.emplace_back(id, WorldBossRankInfo{each.name, 0, share, each.hurt, each.hardest, each.profession});
    }
    std::ranges::stable_sort(all, std::greater(), [](const auto& each) { return each.second.iDPS; });
    GCWorldBossRankNotify ranks{.iBossCurHp = fight->left};
    for (auto& [id, info] : all) {
        info.iRank = int(ranks.lRankInfos.size()) + 1;
        ranks.lRankInfos.push_back(info);
    }
    for (const auto& [id, info] : all) {
        ranks.myRankInfo = info;
        if (Player* const player = Player::Find(id)) player->Push(ranks);
    }
}

/// Everybody has his share of the gold and prestige, by letter when he has left; half of it when the boss has got away.
void End() {
    constexpr float gold = 30000, prestige = 300;
    TellRanks();
    for (const auto& [id, fighter] : std::exchange(fight->fighters, {})) {
        const std::shared_ptr<Avatar> avatar = Accounts::Find(id);
        if (!avatar) continue;  // a companion, or deleted since
        const float share = float(fighter.hurt) / float(fight->Whole()) / (fight->left > 0 ? 2 : 1);
        const int wonGold = int(gold * share), wonPrestige = int(prestige * share);
        Player* const player = Player::Find(id);
        if (!player || !Levels::IsIn(*avatar, levelID)) {
            Mail::Owe(*avatar, {{InitValueDefs::id_gold, wonGold}, {InitValueDefs::id_prestige, wonPrestige}},
                      {"dragon_title", "dragon_left"});
            continue;
        }
        avatar->AddParamValue(Gold, wonGold, true);
        avatar->AddParamValue(Prestige, wonPrestige, true);
        player->Push(
            GCWorldBossRewardNotify{{{InitValueDefs::id_gold, wonGold}, {InitValueDefs::id_prestige, wonPrestige}}});
    }
    Keep();
}

void Hit(BossFighter& fighter, int hurt) {
    hurt = std::clamp(hurt, 0, fight->left);
    fight->left -= hurt;
    fighter.hurt += hurt;
    fighter.hardest = std::max(fighter.hardest, hurt);
}

/// Players rise higher than monsters.
void SummonBoss(BossFight& begun) {
    const auto row = DataSet::Keep(TemplateMonster::Instance().GetMonsterByID(bossID));
    while (!(begun.boss = AMonster::Born(row, begun.level, 0))) {
        if (--begun.level < 1) throw std::runtime_error("the tables have no world boss");
    }
}

/// Others are there, too. They alone wouldn't beat him in time.
void Begin(int level, std::int64_t round) {
    BossFight begun{.round = round, .level = level};
    SummonBoss(begun);
    begun.left = begun.Whole();
    for (const auto& each : Companions::All()) {
        begun.fighters[each->AvatarID] = {.name = each->AvatarName(), .profession = each->GetContentID()};
    }
    fight = std::move(begun);
}

/// Each second one of them strikes: together they take a quarter of his life in the whole time.
void LetCompanionsHit() {
    constexpr int seconds = 7 * 60;
    const std::shared_ptr<const Avatar> companion = ApiRandom::AnyOf(Companions::All());
    Hit(fight->fighters[companion->AvatarID], ApiRandom::Instance().Next(fight->Whole() / 2 / seconds));
}

/// If he still stands, he gets away.
void EndFight() {
    if (fight->left > 0) End();
    fight.reset();
}

/// Whoever has paid to be stronger in a fight goes on with it when the clock is set by an hour.
void EndInTime() {
    if (!fight) return;
    const ActivityMoment now = Timetable::Now(EActivity::WorldBoss);
    const bool isHisRound = now.round == fight->round || fight->left > 0;
    if (!isHisRound || now.section != EActivitySection::Running) EndFight();
}

/// The last server may have ended in the middle of it: it goes on, or by now he has got away.
void TakeUpFight() {
    const json kept = Accounts::World().value("dragon", json());
    if (kept.empty()) return;
    BossFight begun = kept;
    SummonBoss(begun);
    fight = std::move(begun);
    if (Timetable::Now(EActivity::WorldBoss).round != fight->round) EndFight();
}

GCStartWorldBossResult StartWorldBoss(Player& player, const CGStartWorldBossRequest&) {
    using enum GCStartWorldBossResult::EResult;
    const Avatar& avatar = player.avatar;
    EndInTime();
    const ActivityMoment now = Timetable::Now(EActivity::WorldBoss);
    if (avatar.GetLevel() < InitValueDefs::WorldBossMinLevel) return {LowLevel};
    if (now.section == EActivitySection::Preparing) return {PrepareSuccess};
    if (now.section == EActivitySection::Wait) return {NotStart};
    if (!fight) Begin(avatar.GetLevel(), now.round);
    if (fight->left <= 0) return {BossHasDead};
    const auto [joined, isNew] = fight->fighters.try_emplace(avatar.AvatarID);
    BossFighter& fighter = joined->second;
    if (isNew) {
        fighter.name = avatar.AvatarName();
        fighter.profession = avatar.GetContentID();
        ActivePoints::Done(player, EActivePointBehavior::WorldBoss);
    }
    if (HasToWait(fighter)) return {.eResult = InCold, .buffBuyTime = fighter.buffs};
    fighter.life = 100;
    return {.eResult = Success,
            .levelID = levelID,
            .bossCurHp = fight->left,
            .bossMaxHp = fight->Whole(),
            .buffBuyTime = fighter.buffs,
            .bossLevel = fight->level};
}

/// The client tells no more than two blows a second, his own and the boss's together. So each of the boss's counts for
/// those that weren't told, and from some time on any of them may be the one that has felled him: he waits from then
/// on. Only his client knows whether he still stands, so what he does counts.
void TakeLife(Player& player, BossFighter& fighter) {
    constexpr int blows = 4;
    fighter.life -= blows * fight->boss->GetIntParamValue(PerDamage);
    if (fighter.life > 0) return;
    fighter.coldSince = Now();
    player.Push(GCWorldBossDeadColdNotify{InitValueDefs::cWorldBossReviveColdTime});
}

/// What he has bought makes every blow harder.
float StrengthOf(const BossFighter& fighter) {
    const AWorldBossBuffData* const bought = AWorldBossBuffDataLoader::Instance().GetData(fighter.buffs);
    float strength = 1;
    for (const int id : bought ? bought->lBuffID : std::vector<int>()) {
        if (const ABuffData* const buff = ABuffDataLoader::Instance().OnGetData(id)) {
            strength += buff->fRelatedPercentage;
        }
    }
    return strength;
}

GCCombatWithWorldBossResult Combat(Player& player, const CGCombatWithWorldBossRequest& request) {
    BossFighter* const fighter = BossFighterOf(player.avatar);
    if (!fighter) {  // it was over before he came in
        player.Push(GCWorldBossRewardNotify{});
        return {};
    }
    if (!request.bAvatarCombatBoss) {
        TakeLife(player, *fighter);
        return {};
    }
    constexpr std::chrono::milliseconds pause{400};
    if (!fighter->blows.Use(10, pause)) return {};
    bool isCritical;
    const int hurt = player.avatar.HitTarget(fight->boss.get(), isCritical, request.skillID, {request.skillArg});
    Hit(*fighter, int(float(hurt) * StrengthOf(*fighter)));
    if (fight->left == 0) {
        constexpr int dragonslayer = 5;
        Titles::Grant(player.avatar, dragonslayer);
        End();
    }
    return {.hurt = hurt, .bMyHurt = false};
}

GCWorldBossBuyBuffResult BuyBuff(Player& player, const CGWorldBossBuyBuffRequest&) {
    using enum GCWorldBossBuyBuffResult::EResult;
    BossFighter* const fighter = BossFighterOf(player.avatar);
    const AWorldBossBuffData* const next =
        fighter ? AWorldBossBuffDataLoader::Instance().GetData(fighter->buffs + 1) : nullptr;
    if (!next) return {MaxLevel};
    if (!player.Pay(Money, next->iPrice)) return {NotEnoughMoney};
    ++fighter->buffs;
    Keep();
    return {Success, fighter->buffs};
}

const Rules worldBossRules{StartWorldBoss, Combat, BuyBuff};

}  // namespace

bool WorldBoss::Admits(const Avatar& avatar) { return BossFighterOf(avatar); }
bool WorldBoss::IsBeaten() { return fight && fight->left <= 0; }

GCAvatarRevivedResult WorldBoss::Revive(Player& player) {
    using enum GCAvatarRevivedResult::EResult;
    BossFighter* const fighter = BossFighterOf(player.avatar);
    if (!fighter) return {NotEnoughTime};
    if (HasToWait(*fighter) && !player.Pay(Money, InitValueDefs::cReviveCost)) return {NotEnoughMoney};
    fighter->life = 100;
    fighter->coldSince = 0;
    return {Success};
}

void WorldBoss::Tick() {
    static bool isTakenUp = false;
    if (!std::exchange(isTakenUp, true)) TakeUpFight();
    static std::int64_t last = 0;
    if (fight && std::exchange(last, Now()) != Now()) {
        EndInTime();
        if (fight && fight->left > 0) {
            LetCompanionsHit();
            fight->left > 0 ? TellRanks() : End();
        }
        Player::TellChanges();
    }
    Keep();
}
