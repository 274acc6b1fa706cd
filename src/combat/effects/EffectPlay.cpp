/*
 * Turns rows of the effect table into hidden nodes, each with an EffectTimer that shows it and
 * hides it again after destroyTime. The EffectPlay_Base classes build theirs at the start: Make
 * keeps them in `all`, where EffectPlay looks them up by number. Monster skills go through Take,
 * which makes an effect when it is first asked for and keeps it in skillDic. What hangs on a bone
 * moves with the body, while what belongs to the ground or to a fixed point is placed again at
 * every showing. Tower flashes come from a pool instead, and EffectPlay_Split gives them back.
 */
#include "combat/effects/EffectPlay.h"

#include "actors/ScreenLevel.h"
#include "combat/FightPool.h"
#include "combat/effects/Factory_Num.h"
#include "core/typeParser.h"
#include "data/Effects.h"
#include "data/Monsters.h"
#include "engine/Log.h"
#include "engine/World.h"
#include "scene/Data_Body.h"

using engine::Node;
using engine::Ref;
using engine::Vector3;

namespace {

constexpr float up = 270;  // some files lie on their backs

/// Where the node stands, turned as it is.
void PutAt(Node& effect, const Node& body, Vector3 offset, float tilt) {
    // The offset is counted along the body's own axes, so it turns with the body.
    effect.SetPosition(body.ToWorld(offset));
    // The tilt is added to the x angle alone: a body at {0, 90, 0} with tilt 270 gives {270, 90,
    // 0}.
    effect.SetEulerAngles(body.EulerAngles() + Vector3{tilt, 0, 0});
}

void Hang(Node& effect, const Ref<Node>& parent, Vector3 offset, float tilt) {
    // Parent first, because the position and rotation that follow are relative to it.
    effect.SetParent(parent, false);
    effect.localPosition = offset;
    effect.localRotation = engine::Quaternion::Euler({tilt, 0, 0});
    effect.SetLayerOfAll(parent->layer);
}

/// Hidden, until it is played.
Ref<Node> MakeReady(const Ref<Node>& effect, const EffectStruct& row) {
    // An effect found on a used body may have its timer already, so none is added twice; the
    // values of the row replace what it held.
    const Ref<EffectTimer> timer = effect->GetOrAdd<EffectTimer>();
    timer->destroyTime = row.Duration;
    timer->isTrace = row.IsTrace;
    timer->TracePara = row.TracePara;
    effect->SetActive(false);
    return effect;
}

/// "(1.5,0,-2)"
std::optional<Vector3> PointIn(std::string_view text) {
    // For "(1.5,0,-2)" the closing bracket is at 9, so the 8 characters between are split into
    // three numbers. Text that doesn't begin with a bracket, such as a bone's name or "null",
    // gives nothing.
    const std::size_t from = text.find('('), until = text.find(')');
    if (from != 0 || until == text.npos) return {};
    const std::vector<std::string_view> parts = typeParser::Split(text.substr(1, until - 1), ',');
    if (parts.size() != 3) return {};
    return Vector3{typeParser::floatParse(parts[0]), typeParser::floatParse(parts[1]),
                   typeParser::floatParse(parts[2])};
}

}  // namespace

void EffectTimer::TimerOn() {
    node.SetActive(false);  // its particles begin anew
    node.SetActive(true);
    // A stop still waiting from an earlier showing would cut this one short: with 2 seconds,
    // played at 0 and again at 1.5, it must end at 3.5 and not at 2.
    Cancel(&EffectTimer::DoStop);
    After(destroyTime, &EffectTimer::DoStop);
}

void EffectTimer::DoStop() { node.SetActive(false); }

Ref<Node> Factory_Effect::CreateEffect(int effectID) {
    // The number 0 stands for no effect and isn't looked up.
    const EffectStruct* const row = effectID ? TemplateEffect::Instance().GetEffectByID(effectID) : nullptr;
    const Ref<Node> original = row ? engine::LoadTemplate(row->EffectFileName) : nullptr;
    if (!original) return {};
    const Ref<Node> effect = Instantiate(original);
    // Files with "_artfire" in their path keep the particle limits that they came with.
    if (row->EffectFileName.find("_artfire") == std::string::npos) StaticFuns::SetParticlesMaxNum(*effect);
    return MakeReady(effect, *row);
}

Ref<Node> Factory_Effect::FindEffect(const Node& body, int effectID) {
    const EffectStruct* const row = effectID ? TemplateEffect::Instance().GetEffectByID(effectID) : nullptr;
    if (!row) return {};
    const std::string& file = row->EffectFileName;
    // Looks for the last part of the path with "(Clone)" behind it: "a/b/fire" becomes
    // "fire(Clone)". Without a slash, rfind gives npos, which wraps to 0 when 1 is added, and the
    // whole name is used.
    const Ref<Node> effect = body.At(file.substr(file.rfind('/') + 1) + "(Clone)");
    return effect ? MakeReady(effect, *row) : nullptr;
}

void EffectPlay_Base::Declare(engine::Declaration& declare) {
    declare.Answer("ShowHit", &EffectPlay_Base::ShowHit);
    declare.Answer("ShowDamage", &EffectPlay_Base::ShowDamage);
}

void EffectPlay_Base::ShowDamage(const Damage& damage) {
    const std::string color = node.tag == "Player" ? "[ff4040]" : "";  // the player's own must not be missed
    Factory_Num::CreateNum(node, color + std::to_string(damage.amount), damage.isCritical);
}

void EffectPlay_Base::Make(std::span<const Row> rows) {
    for (const Row& row : rows) {
        // Virtual, so a subclass can hand over an effect that the body already has. A row without
        // an effect is left out of `all`.
        const Ref<Node> effect = CreateEffect(row.effect);
        if (!effect) continue;
        const Ref<Node> parent = row.bone ? node.Find(row.bone, true) : Ref<Node>(node);
        if (row.on == On::Body && parent) Hang(*effect, parent, row.offset, row.tilt);
        // The row is copied, since the tables of the callers are locals that end with their
        // function.
        all.push_back({row, effect->Get<EffectTimer>()});
    }
}

// Several rows may share a number and are shown together: 3 of the soldier starts 2003, 2004 and
// 2005. A number without rows does nothing.
void EffectPlay_Base::EffectPlay(int id, bool isOn) {
    for (const Made& made : all) {
        if (made.row.id != id) continue;
        if (!isOn) {
            made.timer->DoStop();
            continue;
        }
        // Placed before it is shown, by where the body stands now; afterwards it doesn't follow.
        if (made.row.on == On::Ground) PutAt(made.timer->node, node, made.row.offset, made.row.tilt);
        made.timer->TimerOn();
    }
}

void EffectPlay_Base::PlayEffect(int id, Vector3 place) {
    // This puts ground effects beside the body first, so the given place has to be set after it.
    // The turn that they took from the body stays.
    EffectPlay(id, true);
    for (const Made& made : all) {
        if (made.row.id == id && made.row.on == On::Ground) made.timer->node.SetPosition(place);
    }
}

void EffectPlay_Base::Removed() {
    for (const Made& made : all) {
        // Ground effects aren't children of the body and would outlive it.
        if (made.timer) engine::Destroy(Ref<Node>(made.timer->node));
    }
}

void EffectPlay_Soldier::Created() {
    constexpr const char* blade = "Bip01 R Finger1";
    constexpr Row rows[] = {
        {1, 2001},
        {2, 2002},
        {3, 2003},
        {3, 2004},
        {3, 2005},
        {4, 2006},
        {4, 2007},
        {4, 2008},
        {5, 2013},
        {6, 2009, 0, On::Body, {}, blade},
        {6, 2010},
        {6, 2011, 0, On::Body, {0, 0, 0.837f}},
        {6, 2012},
        {7, 2014},
        {7, 2015, 0, On::Body, {}, blade},
        {7, 2016},
        {7, 2017},
        {7, 2018, 0, On::Body, {-0.2974f, 1.5273f, 1.0375f}},
        {7, 2019},
        {8, 2020, 0, On::Ground},
        {9, 2021, 0, On::Ground},
        {beaten, 1014},
    };
    Make(rows);
}

void EffectPlay_Gunner::Created() {
    constexpr Row rows[] = {
        {1, 1001, up},
        {1, 1002, up},
        {2, 1003, up},
        {3, 1004, up},
        {4, 1005, up},
        {4, 1006, up, On::Ground, {0, 0, -0.58f}},
        {5, 1007, up},
        {6, 1008, up, On::Ground},
        {7, 1009, up, On::Ground},
        {8, 1010, up},
        {9, 1012, 0, On::Body, {}, "player_02_C_01_skill_c_3"},
        {beaten, 1014},
    };
    Make(rows);
}

void EffectPlay_Wizard::Created() {
    constexpr Row rows[] = {{1, 3001, up}, {2, 3002, up}, {3, 3003, up}, {4, 3004, 0, On::Ground}, {beaten, 1014}};
    Make(rows);
}

void EffectPlay_Monster_Near::FirstFrame() {
    constexpr int born = 3, birthEffect = 6000;
    const AMonsterDataClient* const monster = TemplateMonster::Instance().GetMonsterByID(node.Get<Data_Base>()->Id);
    if (!monster) return;
    // The rows depend on the Id in Data_Base, so that must be set before the first frame. A
    // BeatingEffect of 0 makes nothing, and Make skips it.
    const Row rows[] = {{beaten, monster->BeatingEffect}, {born, birthEffect}};
    Make(rows);
    EffectPlay(born, true);
}

Ref<Node> EffectPlay_Monster_Near::CreateEffect(int effectID) {
    // Searching the body first keeps one that is used again from gathering second copies.
    const Ref<Node> own = Factory_Effect::FindEffect(node, effectID);
    return own ? own : EffectPlay_Base::CreateEffect(effectID);
}

// ---- skills of monsters

Ref<EffectTimer> EffectPlay_Monster_Skill::Make(int skillEffectID, bool isOfBuff) {
    const Ref<Node> effect = Factory_Effect::CreateEffect(skillEffectID);
    if (!effect) {
        engine::log::Error("{} has no effect {}", node.name, skillEffectID);
        return {};
    }
    const Ref<EffectTimer> timer = effect->Get<EffectTimer>();
    timer->isOfBuff = isOfBuff;
    // A buff's effect hangs on its target even if the row doesn't ask for that.
    timer->isTrace |= isOfBuff;
    // Without a target to follow it stays unattached, and PlayEffect places it at every showing.
    if (!timer->isTrace) return timer;
    const Ref<Node> bone = timer->TracePara == "null" ? Ref<Node>(node) : node.Find(timer->TracePara, true);
    if (!bone) engine::log::Error("effect {} finds no {} on {}", skillEffectID, timer->TracePara, node.name);
    if (bone) Hang(*effect, bone, {}, up);
    return timer;
}

Ref<EffectTimer> EffectPlay_Monster_Skill::Take(int skillEffectID, bool isOfBuff) {
    if (skillEffectID <= 0) return {};
    // A failed attempt is kept too, as an empty entry, so the error is logged once for an id and
    // the file isn't tried again. isOfBuff counts only here, when the effect is made.
    if (!skillDic.contains(skillEffectID)) skillDic[skillEffectID] = Make(skillEffectID, isOfBuff);
    return skillDic[skillEffectID];
}

void EffectPlay_Monster_Skill::PlayEffect(int skillEffectID, float seconds, Vector3 offset) {
    const Ref<EffectTimer> timer = Take(skillEffectID, true);
    if (!timer) return;
    // Replaces the duration of the row, and stays on the timer for later showings.
    timer->destroyTime = seconds;
    timer->node.localPosition = offset;
    timer->TimerOn();
}

void EffectPlay_Monster_Skill::PlayEffect(int skillEffectID, bool isOn) {
    const Ref<EffectTimer> timer = Take(skillEffectID);
    if (!timer) return;
    if (!isOn) return timer->DoStop();
    if (!timer->isTrace) {
        PutAt(timer->node, node, {}, up);
        // PutAt has given place and turn by the body; a point in TracePara then replaces the place
        // alone, in world coordinates.
        if (const auto point = PointIn(timer->TracePara)) timer->node.SetPosition(*point);
    }
    timer->TimerOn();
}

void EffectPlay_Monster_Skill::StopAllSkillEffect() {
    for (const auto& [id, timer] : skillDic) {
        if (timer && !timer->isOfBuff) timer->DoStop();
    }
}

Ref<Node> EffectPlay_Monster_Skill::GetEffectObj(int skillEffectID) const {
    const auto found = skillDic.find(skillEffectID);
    return found != skillDic.end() && found->second ? Ref<Node>(found->second->node) : nullptr;
}

void EffectPlay_Monster_Skill::Removed() {
    for (const auto& [id, timer] : skillDic) {
        if (timer) engine::Destroy(Ref<Node>(timer->node));
    }
}

// ---- towers, and what comes back by itself

void EffectPlay_Tower::EffectPlay(Vector3 attacker, bool isHurt) {
    const Ref<Node> flash = (isHurt ? Factory_Tower_EffectBeiji : Factory_Tower_EffectBeijiNot).Create();
    if (!flash) return;
    const Vector3 way = attacker - node.Position();
    // One unit from the tower towards the attacker, whose height is ignored, and 1.2 up. With the
    // tower at the origin and the attacker at {3, 5, 4}, the flash stands at {0.6, 1.2, 0.8}.
    flash->SetPosition(node.Position() + Vector3{way.x, 0, way.z}.Normalized() + Vector3{0, 1.2f, 0});
    // Must be set before its first frame, when EffectPlay_Split reads it to start the wait.
    flash->Add<EffectPlay_Split>()->seconds = isHurt ? 1.1f : 0.9f;
    flash->SetActive(true);
}

void EffectPlay_Split::Attach() { FightPool::Instance().ReceiveObj(node); }
