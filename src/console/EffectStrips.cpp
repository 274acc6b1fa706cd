#include "console/EffectStrips.h"

#include <fmt/format.h>

#include <algorithm>

#include "actors/ModelManager.h"
#include "actors/Profession_Base.h"
#include "combat/effects/EffectPlay.h"
#include "console/StripSheet.h"
#include "data/Effects.h"
#include "engine/ClipPlayer.h"
#include "engine/World.h"

using engine::Node;
using engine::Ref;

namespace {

constexpr float up = 270;  // some files lie on their backs

struct Strip {
    std::string name;
    float seconds;
    float wide = 5.5f;  // units that a small picture shows

    // One of these.

    int profession = 0, number = 0;  // what a fighter shows with this clip
    std::string clip = "";
    int row = 0;            // of the table, on somebody
    std::string file = "";  // by itself

    float tilt = 0, height = 0;
};

template <class Effects>
void Show(Node& fighter, int number) {
    fighter.Add<Effects>()->EffectPlay(number, true);
}

void Begin(const Strip& strip) {
    const bool isAlone = !strip.file.empty();
    const Ref<Node> body =
        isAlone ? Ref<Node>(engine::CreateNode("holder")) : ModelManager::CreatePeople(std::max(strip.profession, 1));
    if (!body) return;
    body->localRotation = engine::Quaternion::Euler({0, 70, 0});
    if (strip.profession != 0) {
        constexpr void (*show[])(Node&, int){Show<EffectPlay_Soldier>, Show<EffectPlay_Gunner>,
                                             Show<EffectPlay_Wizard>};
        body->Get<Profession_Base>()->DuplicateShow();
        const Ref<engine::ClipPlayer> clips = body->GetBelow<engine::ClipPlayer>();
        clips->Play("idle_battle");
        clips->Advance(1);
        clips->Play(strip.clip);
        return show[strip.profession - 1](*body, strip.number);
    }
    const Ref<Node> effect = isAlone ? engine::Attach(strip.file, body) : Factory_Effect::CreateEffect(strip.row);
    if (!effect) return;
    effect->SetParent(body, false);
    effect->localPosition.y = strip.height;
    effect->localRotation = engine::Quaternion::Euler({strip.tilt, 0, 0});
    effect->SetActive(true);
}

std::vector<Strip> AllStrips() {
    std::vector<Strip> strips;
    const auto fight = [&](int profession, int number, const char* clip, float seconds, float wide = 5.5f) {
        constexpr const char* names[]{"", "soldier", "gunner", "wizard"};
        strips.push_back(
            {fmt::format("{} {} {}", names[profession], number, clip), seconds, wide, profession, number, clip});
    };
    fight(1, 1, "attack1", 0.7f);
    fight(1, 2, "attack2", 0.45f);
    fight(1, 3, "attack3", 0.9f);
    fight(1, 4, "attack4", 1.1f);
    fight(1, 5, "skill_b", 3, 8);
    fight(1, 6, "skill_e", 1.6f, 8);
    fight(1, 7, "skill_d", 3.2f, 9);
    fight(1, 8, "skill_c", 3.7f, 9);
    fight(1, 9, "idle_battle", 1.2f, 10);
    fight(1, EffectPlay_Base::beaten, "beating", 0.4f);
    fight(2, 1, "attack1", 0.7f);
    fight(2, 2, "attack2", 0.6f);
    fight(2, 3, "attack3", 0.7f, 8);
    fight(2, 4, "attack4", 0.9f);
    fight(2, 5, "skill_d", 2.4f, 10);
    fight(2, 6, "skill_e", 1.2f, 10);
    fight(2, 7, "skill_f", 1.1f, 10);
    fight(2, 8, "skill_c", 1.4f);
    fight(2, 9, "skill_c", 0.5f);
    fight(3, 1, "attack1", 0.6f);
    fight(3, 2, "attack2", 0.4f);
    fight(3, 3, "attack3", 0.9f, 9);
    fight(3, 4, "attack4", 1.2f, 9);
    for (const EffectStruct& row : TemplateEffect::Instance()) {
        constexpr int mark = 1011, birth = 6000;
        if (row.EffectID > 1000 && row.EffectID != mark && row.EffectID != birth) continue;
        const bool isHit = row.EffectID <= 3,
                   isOverHead = row.EffectID >= 8 && row.EffectID <= 12 && row.EffectID != 11;
        strips.push_back({.name = fmt::format("{} {}", row.EffectID, row.Detail),
                          .seconds = std::min(row.Duration, isHit ? 0.5f : 2.f),
                          .wide = isHit || isOverHead ? 5.f : 7.f,
                          .row = row.EffectID,
                          .tilt = isHit || row.EffectID == birth ? 0 : up,
                          .height = isOverHead ? 2.5f : 0});
    }
    const auto alone = [&](const char* file, float seconds, float tilt, float height = 0, float wide = 5.5f) {
        strips.push_back(
            {.name = file, .seconds = seconds, .wide = wide, .file = file, .tilt = tilt, .height = height});
    };
    alone("Prefabs/Effect/monter_jineng/player_03_C_01_attack_feixingqi", 0.5f, 0, 1);
    alone("Prefabs/Effect/monter_jineng/player_03_C_01_skill_a_3", 0.5f, 0, 1);
    alone("Prefabs/Effect/monter_jineng/player_03_C_01_skill_c_huoyanzhu", 0.5f, 0);
    alone("Prefabs/Effect/monter_jineng/player_03_C_01_skill_d", 10, up, 0, 12);
    alone("Prefabs/Effect/jineng/player_03_C_01_attack_feixingqiTest", 5.5f, 0, 0, 12);
    alone("Prefabs/Effect/monter_jineng/shizhu_beiji", 1.1f, 0, 1.2f);
    alone("Prefabs/Effect/monter_jineng/shizhu_beiji_1", 0.9f, 0, 1.2f);
    alone("Prefabs/Npc/PVP_05", 3, 0, 0, 9);
    alone("Prefabs/Monster/monster_204_bang", 1, 0);
    alone("Prefabs/Effect/jineng/siwangxueyie", 1, up);
    alone("Prefabs/Effect/jineng/siwangxueyie_1", 1, up);
    alone("Prefabs/Effect/monter_jineng/Z_xihun1", 0.5f, up, 1);
    alone("Prefabs/Effect/monter_jineng/Z_xihun2", 1.5f, up, 1);
    alone("Prefabs/Effect/monter_jineng/bati", 2, 0, 1);
    alone("Prefabs/Effect/monter_jineng/changjingtexiao_3", 1, 0);
    alone("Prefabs/Effect/monter_jineng/player_02_C_01_skill_c_3_line", 0.5f, 0, 1, 9);
    alone("Prefabs/Effect/monter_jineng/jiantou", 1, 0);
    for (const BulletStruct& row : TemplateBullet::Instance()) alone(row.iPathName.c_str(), 0.5f, 0, 1);
    for (const BulletFaceStruct& row : TemplateBulletFace::Instance()) {
        alone(row.sFaceSource.c_str(), row.fTotalTime, 0, 0, 9);
    }
    for (const BulletFallStruct& row : TemplateBulletFall::Instance()) alone(row.sFallSource.c_str(), 1, 0, 2);
    return strips;
}

bool Draw(StripSheet& sheet, const Strip& strip) {
    constexpr float step = 1.f / 60;
    engine::World world;
    const Ref<engine::Camera> eye = StripSheet::Stage({strip.wide / 8, 0.8f, 0}, strip.wide);
    world.Frame(step);
    Begin(strip);
    const double before = world.clock.time;
    for (int moment = 0; moment < StripSheet::moments; ++moment) {
        while (world.clock.time < before + strip.seconds * (moment + 0.5) / StripSheet::moments) world.Frame(step);
        sheet.Draw(*eye);
    }
    return sheet.EndLine(fmt::format("{}, {:.1f} s", strip.name, strip.seconds));
}

}  // namespace

bool SaveEffectStrips(const std::filesystem::path& folder) {
    std::filesystem::create_directories(folder);
    StripSheet sheet(folder, "effects");
    return std::ranges::all_of(AllStrips(), [&](const Strip& strip) { return Draw(sheet, strip); }) && sheet.Save();
}
