/*
 * Plays back a duel whose winner is known beforehand. Watch leaves the record on a node that
 * outlives the change of scene, and Created picks it up there and makes a fighter for each avatar
 * in it. PVP_Player::Take splits the record into a list of skills and a list of blows. Play then
 * has GoOn start the skills, and each step that a running skill reports takes the next blow and
 * hands it to Hit. The life that each one ends with is reckoned in advance, so the playback can't
 * turn the result around.
 */
#include "levels/Level_PvP.h"

#include <fmt/format.h>

#include "actors/Action_Base.h"
#include "actors/ModelManager.h"
#include "actors/NamePlate.h"
#include "actors/Profession_Base.h"
#include "combat/effects/EffectPlay.h"
#include "combat/effects/Factory_Num.h"
#include "combat/skills/Factory_Skill.h"
#include "combat/skills/Wizard.h"
#include "core/Factory_UI.h"
#include "core/InitValueDefs.h"
#include "core/Level_Change.h"
#include "data/Texts.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "protocol/arena.h"
#include "ui/screens/pvp/UI_ArenaPlay.h"

using engine::Node;
using engine::Ref;
using engine::Vector3;

namespace {

// Both start at the same distance from the middle. Play relies on this, as it measures the way of
// one fighter only.
constexpr Vector3 middle{}, myPlace{-3, 0, 0}, otherPlace{3, 0, 0};

/// On its way to the arena.
class Data_PVP_Send : public engine::Behaviour {
public:
    GCPvpBehaviorSessionNotify PvPResult;
};

/// It stays where its skills are played.
class Action_PvP : public Action_Base {
public:
    void PerFrame() override {}
    void MovingEnd() override {}  // a slide must not end the clip of its skill
    void Begin(Motion, const Ref<Component>& state) override {
        // The state that was to drive a motion is dropped at once and the idle clip goes on.
        engine::Destroy(state);
        Ani()->IdleAnimaPlay();
    }
};

// The occupation is cast from a content number, and one outside these three gets no effects.
void AddEffects(Node& body, Occupation occupation) {
    switch (occupation) {
        case Occupation::Soldier: body.Add<EffectPlay_Soldier>(); break;
        case Occupation::Gunner: body.Add<EffectPlay_Gunner>(); break;
        case Occupation::Wizard: body.Add<EffectPlay_Wizard>(); break;
    }
}

/// Of the plain strikes only every fourth one is shown, counted from the end.
void ThinOut(std::vector<int>& skills) {
    constexpr int strikes = 4;
    int count = 0;
    const auto isLeftOut = [&](int skillID) {
        // A number that the skill table doesn't know is a plain strike. Known skills end the test
        // before count++, so they stay and aren't counted. Of six strikes in a row, seen from the
        // end, the 1st and 5th stay, which are the last and the second of the record. The counter
        // is captured by reference, so copies of the lambda share it.
        return !ASkillDataLoader::Instance().LookupSkillByID(skillID) && count++ % strikes != 0;
    };
    std::ranges::reverse(skills);
    std::erase_if(skills, isLeftOut);
    std::ranges::reverse(skills);
}

}  // namespace

// ---- a fighter

void PVP_Player::Declare(engine::Declaration& declare) { declare.Answer("StepCallBack", &PVP_Player::StepCallBack); }

void PVP_Player::Take(const PvpAvatarInfo& info, const GCPvpBehaviorSessionNotify& record) {
    instanceId = info.avatarID;
    isWinner = info.avatarID == record.winnerID;
    // At least 1, because SetLife divides by maxHp.
    maxHp = curHp = restHp = std::max(info.avatarMaxHp, 1);
    for (const PvpBehaviorInfo& each : record.behaviorSession) {
        for (const int hurt : each.hurtResult) {
            // Taken off before the test for the attacker, since the blows against him stand in the
            // entries of the other. A hurt below 0 takes nothing, and one above what is left takes
            // just that: from 100, hurts of 30, -5 and 80 leave 70, 70 and 0.
            if (each.targetID == instanceId) restHp -= std::clamp(hurt, 0, restHp);
        }
        if (each.attackerID != instanceId) continue;
        skills.all.push_back(each.skillID);
        for (std::size_t i = 0; i < each.hurtResult.size(); ++i) {
            // The list of critical marks may be shorter than that of the hurts, and a blow without
            // a mark is a common one.
            const bool isCritical = i < each.bCrit.size() && each.bCrit[i];
            blows.all.push_back({each.targetID, std::max(each.hurtResult[i], 0), isCritical});
        }
    }
    // Only the skills are thinned out, the blows all stay. The two lists therefore don't match one
    // to one, and the blows are dealt by the steps of whatever skill is running.
    ThinOut(skills.all);
    // The recorded winner keeps at least 1 and the loser 0, whatever the sum of the hurts says.
    restHp = isWinner ? std::max(restHp, 1) : 0;
}

void PVP_Player::StepCallBack() {
    // A step told when he has no skill on him must not use up a blow.
    if (!node.Get<Skill_Base>()) return;
    if (const RecordedBlow* const blow = blows.Take()) duel->Hit(*blow);
}

void Level_PvP::CreateFighter(const PvpAvatarInfo& info, const GCPvpBehaviorSessionNotify& duel) {
    const Ref<Node> body =
        ModelManager::CreatePeople({info.avatarContentID, info.avatarSuitID1, info.avatarSuitID2, info.avatarSuitID3});
    if (!body) return;
    const bool isMine = info.avatarID == Me().AvatarID;
    engine::Destroy(body->At("Point light"));
    body->SetPosition(isMine ? myPlace : otherPlace);
    StaticFuns::TurnTo(*body, middle);
    NamePlate::CreatePlayerName(body, fmt::format("{}  {}", info.avatarName, LevelMark(info.avatarLevel)),
                                info.avatarHornor);
    ModelManager::DoWingOnLoad(body);

    // He is on no side, so his blows find nobody and go by what was recorded.
    const auto avatar = std::make_shared<AAvatarClient>();
    // The player's own fighter gets a fresh avatar as well, not Me(), so the playback doesn't work
    // on his real one.
    avatar->reinit(info.avatarID, info.avatarName, info.avatarContentID);
    const Ref<Data_People> data = body->Add<Data_People>();
    data->Joystick = false;
    data->creatureInstance = avatar;
    body->Add<Ack_StepCall>();
    body->Add<Action_PvP>();
    // The name has to be set before the clip is played.
    body->Get<Ani_Base>()->IdleAniName = "idle_battle";
    body->Get<Ani_Base>()->IdleAnimaPlay();
    body->Get<Profession_Base>()->DuplicateShow();
    AddEffects(*body, Occupation(info.avatarContentID));

    const Ref<PVP_Player> fighter = body->Add<PVP_Player>();
    fighter->isMine = isMine;
    // The member duel is this level, which Hit is called on, while the parameter duel is the
    // record.
    fighter->duel = *this;
    fighter->Take(info, duel);
    fighters.push_back(fighter);
    isMine ? screen->SetSelf(info.avatarContentID, info.avatarName)
           : screen->SetOther(info.avatarContentID, info.avatarName);
}

// ---- the duel

void Level_PvP::Watch(const GCPvpBehaviorSessionNotify& duel) {
    // A node left from an earlier call is used again and its record overwritten. All this must be
    // done before LevelGo, because Created in the arena finds the duel only by this name.
    Ref<Node> word = engine::FindNode("pvp_data");
    if (!word) word = engine::CreateNode("pvp_data");
    engine::KeepAcrossLoads(word);
    word->GetOrAdd<Data_PVP_Send>()->PvPResult = duel;
    Level_Change::LevelGo(LevelCtrl::pvp_level);
}

void Level_PvP::Created() {
    const Ref<Node> word = engine::FindNode("pvp_data");
    const Ref<Node> hud = word ? Factory_UI::CreateUI(E_UIDARENAPLAY) : nullptr;
    if (hud) {
        screen = hud->Get<UI_ArenaPlay>();
        // A reference into the node, which is why the node is destroyed only after the fighters
        // are made.
        const GCPvpBehaviorSessionNotify& duel = word->Get<Data_PVP_Send>()->PvPResult;
        for (const PvpAvatarInfo& info : duel.avatars) CreateFighter(info, duel);
    }
    // Otherwise the next visit to the arena would find the old duel.
    engine::Destroy(word);
    if (fighters.empty()) {
        // Without a record, a screen or any body there is nothing to show, and he is sent back
        // once Created is through.
        After(0, &Level_PvP::Leave);
    } else {
        StartRoutine(&Level_PvP::Play);
    }
}

void Level_PvP::Leave() { Level_Change::LevelGo(LevelCtrl::main_city); }

engine::Routine Level_PvP::Play() {
    constexpr float toLook = 5, speed = 5, reach = 1.5f, tick = 0.1f, toSeeHimFall = 3;
    co_await engine::Seconds{toLook};
    for (const Ref<PVP_Player>& fighter : fighters) fighter->node.Get<Ani_Base>()->RunAnimaPlay();
    // They start 3 from the middle and walk at 5 a second until they are nearer than 1.5, which
    // takes about 0.3 seconds. Each walks straight ahead, as CreateFighter has turned him to the
    // middle.
    while (Distance(fighters.front()->node.Position(), middle) >= reach) {
        co_await engine::NextFrame{};
        for (const Ref<PVP_Player>& fighter : fighters) {
            Node& body = fighter->node;
            body.SetPosition(body.Position() + body.Forward() * (engine::Time().delta * speed));
        }
    }
    // Who falls at the first blow never does anything.
    for (const Ref<PVP_Player>& fighter : fighters) fighter->node.Get<Ani_Base>()->IdleAnimaPlay();
    while (GoOn()) co_await engine::Seconds{tick};
    // Reached when GoOn finds somebody down or everybody idle.
    End();
    co_await engine::Seconds{toSeeHimFall};
    ShowResult();
}

/// Whoever has nothing to do uses his next skill. False when the duel is over.
bool Level_PvP::GoOn() {
    std::size_t idle = 0;
    for (const Ref<PVP_Player>& fighter : fighters) {
        if (fighter->curHp < 1) return false;
        // A running skill is waited for. He isn't counted as idle, so the duel goes on as long as
        // it lasts.
        if (fighter->node.Get<Skill_Base>()) continue;
        const int* const skillID = fighter->skills.Take();
        // A skill without a blow left to deal would be an empty gesture. Next only looks at the
        // blow, and StepCallBack takes it. Recorded gives out its list twice, so with 3 skills the
        // seventh Take returns null.
        if (!skillID || !fighter->blows.Next()) {
            ++idle;
            continue;
        }
        const ASkillData* const skill = ASkillDataLoader::Instance().LookupSkillByID(*skillID);
        // Plain strikes aren't in the table. They are played like the skills but without a name on
        // the screen.
        if (skill) {
            fighter->isMine ? screen->ShowSelfSkill(skill->sSkillName) : screen->ShowOtherSkill(skill->sSkillName);
        }
        Factory_Skill::CreateSkill(*skillID, fighter->node);
    }
    return idle < fighters.size();
}

void Level_PvP::Hit(const RecordedBlow& blow) {
    const auto isDown = [](const Ref<PVP_Player>& fighter) { return fighter->curHp < 1; };
    // Once somebody is down, the steps of a skill that is still running do no more harm.
    if (std::ranges::any_of(fighters, isDown)) return;
    // Life doesn't sink below restHp. If a winner with 100 takes a recorded 60, restHp is 40, and
    // the same blow in the second round leaves him at 40 instead of -20.
    for (const Ref<PVP_Player>& fighter : fighters) {
        if (fighter->instanceId != blow.target) continue;
        Factory_Num::CreateNum(fighter->node, std::to_string(blow.damage), blow.isCritical);
        // Played a second time, the blows add up to more than there were.
        SetLife(*fighter, std::max(fighter->curHp - blow.damage, fighter->restHp));
    }
}

void Level_PvP::SetLife(PVP_Player& fighter, int life) {
    fighter.curHp = life;
    // Cast before dividing, otherwise 50 of 200 would give 0 and not 0.25.
    const float part = float(life) / float(fighter.maxHp);
    fighter.isMine ? screen->UpdateSelfBlood(part) : screen->UpdateOtherBlood(part);
}

void Level_PvP::End() {
    for (const Ref<PVP_Player>& fighter : fighters) {
        // A skill still running is ended before the closing clip starts.
        if (const Ref<Skill_Base> skill = fighter->node.Get<Skill_Base>()) skill->DestroyThis();
        const Ref<Ani_Base> clips = fighter->node.Get<Ani_Base>();
        if (fighter->isWinner) {
            clips->IdleAnimaPlay();
        } else {
            // He may still have life when the record has run out, so his bar is emptied here to
            // fit his fall.
            SetLife(*fighter, 0);
            clips->DeadAnimaPlay();
        }
    }
}

void Level_PvP::ShowResult() {
    // Won only if the fighter at the player's own place is the recorded winner.
    const bool isWon = std::ranges::any_of(
        fighters, [](const Ref<PVP_Player>& fighter) { return fighter->isMine && fighter->isWinner; });
    int gold = 0, prestige = 0;
    InitValueDefs::ArenaChallangeReward(Me().GetLevel(), isWon, gold, prestige);
    isWon ? screen->ShowSucUI(gold, prestige) : screen->ShowFailUI(gold, prestige);
}
