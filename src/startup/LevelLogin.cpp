/*
 * Opens the login scene and loads the game's tables behind it. FirstFrame shows the login screen
 * at once, while CoLoadTable fetches the tables, hands them to TemplateManager and waits until
 * they are complete; only then GameInited is set and the channels are told. LoadTableAB reports
 * failure by throwing, and CoLoadTable decides whether that matters.
 */
#include "startup/LevelLogin.h"

#include <yaml-cpp/yaml.h>

#include "core/Factory_UI.h"
#include "core/GameConfig.h"
#include "core/Level_Change.h"
#include "core/SoundPlayer.h"
#include "data/Texts.h"
#include "engine/Camera.h"
#include "engine/Download.h"
#include "engine/Log.h"
#include "engine/World.h"
#include "startup/Game.h"
#include "tables/TableTexts.h"
#include "tables/TemplateManager.h"
#include "ui/framework/GUIMessageBox.h"
#include "ui/framework/UI_Loading.h"

using engine::Download;

namespace {

bool IsHash(const std::string& text) {
    // The cast to unsigned matters: isxdigit is undefined for negative values, which a plain char
    // may have.
    return text.size() == 32 && std::ranges::all_of(text, [](unsigned char c) { return std::isxdigit(c); });
}

/// Of the bundle, as its manifest tells it; empty when that has none. Throws when it is no manifest.
std::string HashIn(const std::string& manifest) {
    const YAML::Node hash = YAML::Load(manifest)["Hashes"]["AssetFileHash"]["Hash"];
    const std::string text = hash ? hash.as<std::string>() : std::string();
    return IsHash(text) ? text : std::string();
}

/// The hash names the version and nothing more: how it is made is the affair of the servers' tools.
bool IsBundle(const std::string& bytes) {
    try {
        return !DataManager::TablesIn(bytes).empty();
    } catch (const std::exception&) {
        return false;
    }
}

}  // namespace

void LevelLogin::FirstFrame() {
    // Reads and clears the flag in one step, so the next visit begins normally. On this way
    // neither music nor tables are started; the player comes from the world and has them.
    if (std::exchange(LevelCtrl::bDirectGoToAvatarList, false)) {
        Factory_UI::CreateUI(E_UIAvatarList);
        return;
    }
    if (const auto camera = engine::MainCamera()) camera->cullingMask = ~0u;
    PlayBGMusic();
    UI_Loading::Close();
    Factory_UI::CreateUI(E_UILOGIN);
}

void LevelLogin::PlayBGMusic() {
    if (!SoundPlayer::IsPlaying("Mute")) SoundPlayer::PlayAudio("Music/UI/Mute", false, SndTag::EFX);
    if (!SoundPlayer::IsPlaying("BG02")) SoundPlayer::PlayAudio("Music/Background/BG02", true, SndTag::MUSIC);
    // The tables are loaded from here, also when both sounds were already playing.
    StartRoutine(&LevelLogin::CoLoadTable);
}

void LevelLogin::OnRetry() { StartRoutine(&LevelLogin::CoLoadTable); }

engine::Routine LevelLogin::CoLoadTable() {
    try {
        // Waiting inside the try brings what LoadTableAB throws to the handler below. A local
        // deployment skips the download and uses what it has.
        if (GameConfig::GetDeployment() != GameConfig::Deployment::LOCAL)
            co_await StartRoutine(&LevelLogin::LoadTableAB);
    } catch (const std::exception& error) {
        engine::log::Warning("no tables: {}", error.what());
        // A player who has tables goes on undisturbed; the box is for the first load, without
        // which there is no game.
        if (GameInited) co_return;  // the tables from before still hold
        GUIMessageBox::Create(TemplateLocalText::GetText("networkbreak"), MBType::OK, {*this, &LevelLogin::OnRetry});
        co_return;
    }
    TemplateManager::Instance().AttachExcel();
    while (!TemplateManager::Instance().IsComplete()) co_await engine::NextFrame{};
    // Set only after the wait, so whoever sees true finds every table ready.
    GameInited = true;
    Game::LevelInitComplete();
}

engine::Routine LevelLogin::LoadTableAB() {
    const std::string address = GameConfig::GetCDNPath() + "assets/tables.abd";
    engine::log::Info("tables from {}", address);
    const Download manifest(fmt::format("{}.manifest?ts={}", address, engine::Time().realTime));
    while (!manifest.IsDone()) co_await engine::NextFrame{};
    if (!manifest.Error().empty()) throw std::runtime_error(manifest.Error());

    const std::string hash = HashIn(manifest.Bytes());
    // With a hash, the download knows the version and has IsBundle look at the bytes; without one
    // it is a plain fetch by address.
    const Download bundle = hash.empty() ? Download(address) : Download(address, hash, IsBundle);
    while (!bundle.IsDone()) co_await engine::NextFrame{};
    if (!bundle.Error().empty()) throw std::runtime_error(bundle.Error());
    // If the bundle can't be read, this throws before the assignment, and the old tables remain
    // whole.
    DataManager::TableDatas() = DataManager::TablesIn(bundle.Bytes());
    engine::log::Info("{} tables are here", DataManager::TableDatas().size());
}
