/*
 * Draws the game's fighters and monsters into picture files without a running fight.
 * SaveClipStrips lists the figures once, saves a group picture of them, and then has Add draw one
 * line per clip for each figure into a shared StripSheet, which is saved at the end. The group
 * picture and each figure get a World of their own, gone before the next is made. The first
 * picture or line that can't be saved ends the run with false.
 */
#include "console/ClipStrips.h"

#include <fmt/format.h>

#include <algorithm>
#include <span>

#include "actors/ModelManager.h"
#include "actors/Profession_Base.h"
#include "console/StripSheet.h"
#include "data/Monsters.h"
#include "engine/ClipPlayer.h"
#include "engine/ScenePainter.h"
#include "engine/World.h"

using engine::Node;
using engine::Ref;

namespace {

struct Figure {
    std::string name;
    int profession = 0;  // 0: the monster of that name
    float tall = 2, wide = 1;
};

// In the order in which they are looked at. A figure shows those that it has.

constexpr const char* fighterClips[]{
    "idle",           "idle_battle",      "slowrun",          "fastrun",          "run_to_idle",
    "dodge",          "attack1",          "attack2",          "attack3",          "attack4",
    "attack_to_idle", "attack_to_idle_1", "attack_to_idle_3", "attack_to_idle_4", "skill_e",
    "skill_d",        "skill_f",          "skill_c",          "skill_b2",         "skill_b",
    "skill_b0",       "skill_b1",         "beating",          "beating1",         "beating2",
    "death",          "xuanyun",          "idle_CB_zhankai",  "idle_CB_idle",     "idle_CB_shouqi"};
constexpr const char* monsterClips[]{"idle", "walk", "attack", "slash", "slam",    "stamp",   "shoot",
                                     "cast", "call", "charge", "throw", "xuanyun", "beating", "death"};

std::vector<Figure> AllFigures() {
    std::vector<Figure> figures{{"soldier", 1}, {"gunner", 2}, {"wizard", 3}};
    for (const AMonsterDataClient& row : TemplateMonster::Instance()) {
        // A monster counts as at least 1.8 tall, however low its head offset is: 1.2 becomes 1.8,
        // while 3 stays 3. Volume is used as half the width.
        figures.push_back({row.MonsterModel, 0, std::max(row.HeadEffectOffset.y, 1.8f), 2 * row.Volume});
    }
    return figures;
}

// Returns null when a monster's template can't be loaded; both callers then leave that figure out.
Ref<Node> Make(const Figure& figure) {
    if (figure.profession == 0) {
        const Ref<Node> model = engine::LoadTemplate("Prefabs/Monster/" + figure.name);
        return model ? Instantiate(model) : nullptr;
    }
    return ModelManager::CreatePeople(figure.profession);
}

bool ShowsGuns(const Figure& figure, std::string_view clip) {
    // Profession 2 is the gunner of AllFigures; the clips named here are drawn with the guns in
    // hand.
    return figure.profession == 2 && (clip == "attack3" || clip == "skill_d" || clip == "skill_e");
}

/// One clip after the other.
bool Add(StripSheet& sheet, const Figure& figure) {
    engine::World world;
    // The view grows with the figure, so that small and large ones fill their pictures alike. For
    // a height of 2, high is 3.4 and the eye is staged around a point at 1.224.
    const float high = figure.tall * 1.7f;
    const Ref<engine::Camera> eye = StripSheet::Stage({0, high * 0.36f, 0}, high);
    const Ref<Node> body = Make(figure);
    // A figure without a model isn't a failure, or one missing template would end the whole run.
    if (!body) return true;
    body->localRotation = engine::Quaternion::Euler({0, 135, 0});
    world.Frame(0);
    const Ref<engine::ClipPlayer> clips = body->GetBelow<engine::ClipPlayer>();
    // The explicit span in one branch makes the other convert to a span too. Two bare arrays would
    // decay to pointers here and lose their lengths.
    const auto names = figure.profession > 0 ? std::span<const char* const>(fighterClips) : monsterClips;
    for (const char* clip : names) {
        if (!clips->Has(clip)) continue;
        if (const Ref<Profession_Base> weapons = body->Get<Profession_Base>()) {
            ShowsGuns(figure, clip) ? weapons->ShowGunInHandOnly() : weapons->DuplicateShow();
        }
        for (int moment = 0; moment < StripSheet::moments; ++moment) {
            // Every moment starts over with a second of idling, so a pose doesn't depend on the
            // moment or clip drawn before it.
            clips->Play(clips->Has("idle_battle") ? "idle_battle" : "idle");
            clips->Advance(1);
            clips->Play(clip);
            // Dividing by one less than the number of moments puts the first at the clip's start
            // and the last at its very end. With ten moments, a clip of 1.8 seconds is shown every
            // 0.2 seconds.
            clips->Advance(clips->Length(clip) * float(moment) / (StripSheet::moments - 1));
            sheet.Draw(*eye);
        }
        if (!sheet.EndLine(fmt::format("{} {}, {:.3f} s", figure.name, clip, clips->Length(clip)))) return false;
    }
    return true;
}

/// The largest at the back.
bool SaveSizes(std::vector<Figure> figures, const std::filesystem::path& file) {
    constexpr float edge = 10.5f;
    engine::Canvas canvas(1280, 720);
    engine::World world;
    const Ref<engine::Camera> eye = StripSheet::Stage({0, 4.3f, 0}, 12);
    // Tallest first; figures of equal height keep the order of AllFigures.
    std::ranges::stable_sort(figures, std::greater<>(), &Figure::tall);
    float x = -edge, z = 8;
    for (const Figure& figure : figures) {
        const Ref<Node> body = Make(figure);
        if (!body) continue;
        const float room = figure.wide + 1.4f;
        // A figure 1 wide takes 2.4. From -10.5, eight of them reach 8.7; a ninth would end at
        // 11.1, beyond the edge, so it opens a new row. Later rows start 1 further in, so that
        // figures don't stand exactly behind each other.
        if (x + room > edge) {
            x = -edge + 1;
            z -= 4;
        }
        // x is the left end of the figure's room, so the body goes to the middle: the first one,
        // if 1 wide, stands at -9.3.
        body->SetPosition({x + room / 2, 0, z});
        body->localRotation = engine::Quaternion::Euler({0, 150, 0});
        x += room;
    }
    world.Frame(0);
    canvas.Clear({});
    engine::PaintScene(canvas, *eye);
    return canvas.SavePicture(file);
}

}  // namespace

bool SaveClipStrips(const std::filesystem::path& folder) {
    std::filesystem::create_directories(folder);
    const std::vector<Figure> figures = AllFigures();
    if (!SaveSizes(figures, folder / "size.png")) return false;
    StripSheet sheet(folder, "clips");
    // all_of stops at the first figure that fails, and the sheet's Save is then not called.
    return std::ranges::all_of(figures, [&](const Figure& figure) { return Add(sheet, figure); }) && sheet.Save();
}
