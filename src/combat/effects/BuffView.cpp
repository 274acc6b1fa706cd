/*
 * Ticks the buffs that a creature holds, and makes a newly added one visible on its node. AddBuff
 * hands the id to the creature's buff component, which is given two delegates: AddBuffSucess looks
 * up the row, adds the matching tag, halts the body and plays clip and effect; RemoveBuffSucess
 * takes the tag away again. The tag's buffID is what links the two.
 */
#include "combat/effects/BuffView.h"

#include "actors/Ani_Base.h"
#include "actors/Tags.h"
#include "combat/effects/EffectPlay.h"
#include "core/typeParser.h"
#include "data/Effects.h"
#include "engine/Log.h"
#include "engine/Navigation.h"
#include "scene/Data_Monster.h"

using engine::Ref;

namespace {

// Brings every tag type to one function signature, so that the table below can hold them side by
// side.
template <class Tag>
Ref<Tag_Buff> Add(engine::Node& body) {
    return body.Add<Tag>();
}
/// By the parameter that the buff changes.
constexpr struct {
    const char* name;
    Ref<Tag_Buff> (*add)(engine::Node& body);
} tags[] = {{"bati", Add<Tag_Buff_bati>},
            {"wudi", Add<Tag_Buff_wudi>},
            {"xuanyun", Add<Tag_Buff_xuanyun>},
            {"kuangbao", Add<Tag_Buff_kuangbao>}};

}  // namespace

void Buff_Base::PerFrame() {
    if (const auto creature = node.Get<Data_Body>()->creatureInstance) {
        creature->buffComponent.OnTick(engine::Time().delta);
    }
}

void Buff_Base::AddBuff(int buffID) {
    ABuffComponent& buffs = node.Get<Data_Body>()->creatureInstance->buffComponent;
    buffs.RegistAddAndRemoveBuffDelegate({*this, &Buff_Base::AddBuffSucess}, {*this, &Buff_Base::RemoveBuffSucess});
    buffs.AddBuff(buffID);
}

void Buff_Base::AddBuffSucess(int buffID) {
    const ABuffData* const row = ABuffDataLoader::Instance().OnGetData(buffID);
    if (!row) return engine::log::Error("there is no buff {}", buffID);
    const auto* const kind =
        std::ranges::find_if(tags, [&](const auto& each) { return row->sEffectedParamName == each.name; });
    // A buff that changes another parameter gets no tag, and neither movement, clips nor effects
    // are touched.
    if (kind == std::end(tags)) return;
    // Given again, it lasts no longer than the one that is held.
    const float seconds = node.Get<Data_Body>()->creatureInstance->buffComponent.buffs().at(row->iBuffType).TimeLeft();
    const Ref<Tag_Buff> tag = kind->add(node);
    tag->buffID = buffID;
    tag->DesTime = seconds;

    if (const auto agent = node.Get<engine::NavigationAgent>()) agent->Stop();
    const Ref<EffectPlay_Monster_Skill> effects = node.GetOrAdd<EffectPlay_Monster_Skill>();
    effects->StopAllSkillEffect();
    const Ref<engine::ClipPlayer> clips = node.Get<Ani_Base>()->AnimationPlay();
    clips->Stop();
    // The table writes "null" for no action, and idle then takes its place at once.
    clips->CrossFade(row->sBuffAction == "null" ? "idle" : row->sBuffAction);
    clips->CrossFadeQueued("idle");
    effects->PlayEffect(typeParser::intParse(row->sBuffEffect), seconds, node.Get<Data_Monster>()->HeadEffectOffset);
}

void Buff_Base::RemoveBuffSucess(int buffID) {
    for (const Ref<Tag_Buff>& tag : node.GetAll<Tag_Buff>()) {
        // Only the tag component goes; the node itself stays.
        if (tag->buffID == buffID) engine::Destroy(Ref<Component>(tag));
    }
}
