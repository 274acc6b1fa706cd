/*
 * Equips a scene with the components that control it, and starts a map's music. FirstFrame finds
 * the row for the scene's name, adds its components to its own node, then sets the frame rate and
 * closes the loading screen if the row gives a rate.
 */
#include "levels/LevelController.h"

#include "core/ApiRandom.h"
#include "core/Level_Change.h"
#include "core/SoundPlayer.h"
#include "data/Maps.h"
#include "engine/Declaration.h"
#include "engine/Log.h"
#include "engine/World.h"
#include "ui/framework/UI_Loading.h"

using namespace LevelCtrl;

namespace {

struct SceneKind {
    std::string_view name;  // empty: any other
    std::vector<const char*> controllers;
    int frameRate = 0;  // 0: as before, and the loading screen stays until the scene takes it away itself
};
// The first match counts, and the empty name fits every scene, so that row has to stay last;
// thanks to it the search in FirstFrame finds a row every time.
const SceneKind kinds[] = {
    {sceneInit, {"LevelInit"}},
    {login_scene, {"LevelLogin"}},
    {main_city, {"Level_City"}, 45},
    {pvp_level, {"Level_PvP"}, 35},
    {pvp_realtime, {"Level_PvPRealTime"}, 60},
    {pvp_tower, {"Level_PvPTower"}, 60},
    {temp_scene, {"Level_PvPRealTime_Pass"}},
    {"", {"Level_Duplicate", "AI_Manager"}, 45},
};

}  // namespace

void LevelController::FirstFrame() {
    const std::string scene = engine::TheWorld().SceneName();
    const auto kind =
        std::ranges::find_if(kinds, [&](const SceneKind& k) { return k.name == scene || k.name.empty(); });
    for (const char* name : kind->controllers) {
        if (const engine::ComponentType* const type = engine::FindComponentType(name)) {
            node.AddComponent(*type);
        } else {
            engine::log::Warning("the scene \"{}\" has no {} yet", scene, name);
        }
    }
    if (kind->frameRate == 0) return;
    engine::Time().targetFrameRate = kind->frameRate;
    UI_Loading::Close();
}

void PlayMusicOf(const LevelMapStruct* map) {
    SoundPlayer::PlayAudio("Music/UI/Mute", false, SndTag::EFX);
    std::vector<std::string> pieces;
    // No map means an empty list, and ids without an entry are passed over; if no piece is left,
    // no music is started.
    for (const int id : map ? map->BackgroundMusicID : std::vector<int>()) {
        if (const MusicStruct* const piece = TemplateMusic::Instance().GetMusicByID(id)) {
            pieces.push_back(piece->MusicFileName);
        }
    }
    if (!pieces.empty()) SoundPlayer::PlayAudio(ApiRandom::AnyOf(pieces), true, SndTag::MUSIC);
}
