/*
 * Builds a monster from its table row. CreateMonter makes the creature with its values, finds a
 * body for it (a dead one of the same kind, or a fresh copy of the model), adds data, collider,
 * mind and effects, and enters it in the scene's lists. The order matters: the data come first
 * because the later steps read them, and the party must be settled before the life bar is chosen
 * and the body is saved under it. The table of kinds decides what a type gets, and the row gives
 * the numbers.
 */
#include "combat/monsters/Factory_Monster.h"

#include "actors/Ani_Base.h"
#include "actors/HitVisuals.h"
#include "actors/NamePlate.h"
#include "combat/effects/BuffView.h"
#include "combat/effects/EffectPlay.h"
#include "combat/monsters/AI_Base.h"
#include "combat/monsters/Monster_Near.h"
#include "combat/monsters/Monster_Tower.h"
#include "core/FightView.h"
#include "core/typeParser.h"
#include "data/Monsters.h"
#include "data/Skills.h"
#include "engine/Collider.h"
#include "engine/Layers.h"
#include "engine/Log.h"
#include "engine/World.h"
#include "results/OnlineSubsystem.h"
#include "scene/Data_SceneObjs.h"

using engine::Node;
using engine::Ref;

namespace {

/// What a type of monster is, from 0 on.
struct Kind {
    // Gets an agent, a mind and rules; without it the body stays where it was put.
    bool moves = false;
    PARTY party = PARTY::Enemy;
    const char* bar = nullptr;  // over its head; a boss has his on the screen
    // These become IsBeatingBack and IsPlayBeatingAction in the monster's data.
    bool isPushed = false, showsBeating = false;
    // When false, the row's IfAttack cannot switch attacking on, and IsDeathBack is off as well.
    bool attacks = true;
};
// The place in this list is the number of the TYPE_MONSTER, so a new type needs its entry at that
// very place. A number beyond the end falls back to the first entry, which neither moves nor has a
// bar.
constexpr Kind kinds[] = {
    {},
    {true, PARTY::Enemy, "MonsterBlood", true, true},
    {true},  // a boss
    {true},  // the world boss
    {true, PARTY::Enemy, "MonsterBlood_SmallBoss"},
    {},
    {true, PARTY::Friend, "MonsterBlood"},
    {true, PARTY::Enemy, "MonsterBlood", false, true, false},  // a chest
    {false, PARTY::Enemy, "MonsterBlood"},                     // a tower
};

/// One of its kind that died, without anything that has driven it.
Ref<Node> TakeUnused(int id) {
    for (const Ref<Node>& one : Data_SceneObjs::Instance()->GetDeactiveMonsters()) {
        if (one->Get<Data_Base>()->Id != id) continue;
        // CreateMonter adds its scripts anew. Old ones left on the body would run beside them, so
        // that the rules, for instance, would be there twice.
        for (const Ref<engine::Behaviour>& script : one->GetAll<engine::Behaviour>()) {
            engine::Destroy(Ref<engine::Component>(script));
        }
        one->SetActive(true);
        return one;
    }
    return {};
}

// The creature must have been set in the data before, as life and attack are read from it and not
// from the row.
void FillData(Data_Monster& data, const AMonsterDataClient& row, const Kind& kind, engine::Vector3 place) {
    const ACreatureBase& creature = *data.creatureInstance;
    data.Id = row.contentID;
    data.instanceId = creature.instanceID();
    data.SetHPMax(float(creature.GetIntParamValue(ParamNameDefs::Hp)));
    data.SetHP(float(creature.CurHp()));
    data.PhysicalAttack = creature.GetIntParamValue(ParamNameDefs::PhyAtt);
    data.SkillAttack = creature.GetIntParamValue(ParamNameDefs::SkillAtt);
    data.MonsterType = row.MonsterType;
    data.ModelName = row.MonsterModel;
    // Here the column holds the name of a model, and "0" stands for none. MonsterSkill uses the
    // result to tell whose clips it has marked already.
    data.ModelNameOri = row.MonsterAttackDelay == "0" ? row.MonsterModel : row.MonsterAttackDelay;
    data.Volume = row.Volume;
    data.TraceRange = float(row.TraceRange);
    data.ViewRange = float(row.ViewRange);
    data.PatrolRange = float(row.PatrolRange);
    data.MonsterMoveSpeed = row.MonsterMoveSpeed;
    data.AttackSpeed = row.AttackSpeed;
    data.WalkActionSpeed = row.walkActionSpeed;
    data.BornPosition = place;
    data.HeadBloodOffset = row.HeadBloodOffset;
    data.HeadEffectOffset = row.HeadEffectOffset;
    // Both the kind and the row must allow it. When it is false, AI_Base leaves its update at
    // once, before any rule runs.
    data.IfAttack = kind.attacks && row.IfAttack != 0;
    data.IsDeathBack = kind.attacks;
    data.IsBeatingBack = kind.isPushed;
    data.IsPlayBeatingAction = kind.showsBeating;
    data.SkillB = data.NextSkillID = typeParser::intParse(row.SkillB);
    if (const auto* const skill = TemplateMonsterSkill::Instance().GetMonsterSkillByID(data.SkillB)) {
        // Rules may change AttackRange later; AttackRangeNormal is not touched by them. With an
        // unknown skill both stay as they were.
        data.AttackRange = data.AttackRangeNormal = skill->fAttackRange;
    }
}

// A plan of 0 or less means no rules. A list such as "3,7" gives the rules 3 and 7; an id without
// a row or with an unknown condition is passed over, and the others are still added.
void AddRules(Node& body, int plan) {
    using When = AI_Condition::When;
    constexpr std::pair<const char*, When> words[] = {{CONDITON_TYPE::HP, When::Hp},
                                                      {CONDITON_TYPE::HPDROP, When::HPDrop},
                                                      {CONDITON_TYPE::HURT, When::Hurt},
                                                      {CONDITON_TYPE::ATTACK, When::Attack}};
    const struct_aiplane* const all = plan > 0 ? TemplateAIPlane::Instance().GetAIPlane(plan) : nullptr;
    if (!all) return;
    for (const int id : typeParser::StringToArray(all->conditions, ',')) {
        const struct_ai* const row = TemplateAI::Instance().GetAI(id);
        if (!row) continue;
        const auto* const word =
            std::ranges::find(words, row->condition, [](const auto& each) { return std::string(each.first); });
        if (word == std::end(words)) continue;
        const Ref<AI_Condition> rule = body.Add<AI_Condition>();
        rule->when = word->second;
        rule->ConditionValue = row->condition_num;
        rule->ToEvent = row->to_event;
        rule->EventId = row->event_num;
    }
}

// The order counts: AI_Base reaches for its Monster_Base as soon as it is created, and
// AI_EnsureAim writes into AI_Base. Buff_Base must be there for rules that give a buff.
void AddMind(Node& body, const AMonsterDataClient& row) {
    const Ref<engine::NavigationAgent> agent = body.GetOrAdd<engine::NavigationAgent>();
    agent->radius = row.Volume;
    agent->speed = row.MonsterMoveSpeed;
    agent->angularSpeed = 400;
    body.Add<Buff_Base>();
    body.GetOrAdd<Monster_Near>();  // its model may have brought another kind of it
    body.Add<AI_Base>();
    // The SkillA column holds the number of the plan here, not of a skill.
    AddRules(body, typeParser::intParse(row.SkillA));
    body.Add<AI_EnsureAim>();
}

void ShowLife(Node& body, const AMonsterDataClient& row, const Kind& kind) {
    const bool isWorldBoss = row.MonsterType == TYPE_MONSTER::WorldBoss;
    if (isWorldBoss || row.MonsterType == TYPE_MONSTER::Boss) {
        const Ref<Data_Body> data = body.Get<Data_Body>();
        // The world boss's bar shows the life kept in OnlineSubsystem, while the body itself
        // starts with full life.
        const float left = isWorldBoss ? float(OnlineSubsystem::worldBossHp) : data->HP();
        return StaticFuns::GetFightUIView().ShowBoss(row.MonsterShowName, left, data->HPMax());
    }
    const Ref<Body_Base> life = body.Get<Body_Base>();
    if (!life || !kind.bar) return;
    // Only a kind that is hostile by itself gets the other bar when it stands on the friendly
    // side. A kind that is friendly anyway keeps its own.
    const bool isFriend = kind.party == PARTY::Enemy && body.Get<Data_Body>()->Party == PARTY::Friend;
    life->SliderBloodObj =
        NamePlate::CreateNameObj(body, isFriend ? "MonsterBlood_Friend" : kind.bar, row.HeadBloodOffset.y);
}

}  // namespace

Ref<Node> Factory_Monster::CreateMonter(int id, engine::Vector3 place, int level, PARTY side, std::int64_t instanceID) {
    const AMonsterDataClient* const row = TemplateMonster::Instance().GetMonsterByID(id);
    const std::string model = row ? "Prefabs/Monster/" + row->MonsterModel : "";
    const TYPE_MONSTER type = row ? row->MonsterType : TYPE_MONSTER{};
    // Must come before the creature is born, as its values are made for this level.
    if (type == TYPE_MONSTER::WorldBoss) level = OnlineSubsystem::worldBossLevel;
    const std::shared_ptr<AMonster> creature = row ? AMonster::Born(DataSet::Keep(row), level, instanceID) : nullptr;
    Ref<Node> body = creature ? TakeUnused(id) : nullptr;
    const Ref<Node> original = creature && !body ? engine::LoadTemplate(model) : nullptr;
    if (original) body = Instantiate(original);
    // A missing row, a creature that could not be born and a missing model all end here. Nothing
    // has been added to the scene's lists yet.
    if (!body) {
        engine::log::Error("there is no monster {} of level {} with the model \"{}\"", id, level, model);
        return {};
    }
    const Kind& kind = kinds[std::size_t(type) < std::size(kinds) ? std::size_t(type) : 0];
    body->SetPosition(place);
    const Ref<Data_Monster> data = body->Add<Data_Monster>();
    data->creatureInstance = creature;
    FillData(*data, *row, kind, place);
    // Invalid means that the caller leaves the side to the kind.
    data->Party = side == PARTY::Invalid ? kind.party : side;
    // Has to follow FillData, which sets both values from the creature.
    if (type == TYPE_MONSTER::WorldBoss) {
        data->SetHPMax(float(OnlineSubsystem::worldBossMaxHp));
        data->SetHP(data->HPMax());
    }
    // Only for models without a box of their own. Centred 1 up and 2 high, it stands on the
    // ground.
    if (!body->Get<engine::BoxCollider>()) {
        const Ref<engine::BoxCollider> box = body->Add<engine::BoxCollider>();
        box->center = {0, 1, 0};
        box->size = {2, 2, 2};
    }
    body->Add<Ani_Base>();
    if (kind.moves) AddMind(*body, *row);
    if (type == TYPE_MONSTER::Tower) {
        body->Add<Monster_Tower>();
    } else {
        body->Add<EffectPlay_Monster_Near>();
    }
    body->Add<Ack_Material>();
    body->SetLayerOfAll(engine::Layer("Enemy"));
    // Reads life and party from the data, so both must be final by now.
    ShowLife(*body, *row, kind);
    Data_SceneObjs::Instance()->SaveMonster(body);
    Data_SceneObjs::Instance()->SaveParty(body, data->Party, kind.moves);
    return body;
}
