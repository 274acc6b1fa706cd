/*
 * Decides whether the client may go on to the login scene. A local deployment passes at once;
 * otherwise the remote settings are loaded, and then version and server state are checked in turn.
 * Whatever stops the player ends in a message box, whose button leads back into OnRetry or to the
 * download, so no path is a dead end.
 */
#include "startup/LevelInit.h"

#include "core/Factory_UI.h"
#include "core/GameConfig.h"
#include "core/Level_Change.h"
#include "core/typeParser.h"
#include "data/Texts.h"
#include "engine/Application.h"
#include "engine/Download.h"
#include "engine/Log.h"
#include "engine/World.h"
#include "ui/framework/GUIMessageBox.h"

void LevelInit::FirstFrame() {
    Factory_UI::CreateUI(E_UILOADING);
    OnRetry();
}

void LevelInit::OnRetry() {
    // Start and retry share this way, so each press of the button loads the settings afresh.
    if (GameConfig::GetDeployment() == GameConfig::Deployment::LOCAL) {
        engine::LoadScene(LevelCtrl::login_scene);
    } else {
        StartRoutine(&LevelInit::LoadRemoteConf);
    }
}

engine::Routine LevelInit::LoadRemoteConf() {
    // The time makes it another address for everything that keeps copies on the way.
    const std::string address = fmt::format("{}conf.txt?ts={}", GameConfig::GetCDNPath(), engine::Time().realTime);
    engine::log::Info("settings from {}", address);
    const engine::Download conf(address);
    while (!conf.IsDone()) co_await engine::NextFrame{};
    if (!conf.Error().empty()) {
        engine::log::Warning("no settings: {}", conf.Error());
        if (GameConfig::GetRemote("state").empty()) {  // else those from before still hold
            GUIMessageBox::Create(TemplateLocalText::GetText("networkbreak"), MBType::OK, {*this, &LevelInit::OnRetry});
            co_return;
        }
    }
    GameConfig::InitRemote(conf.Bytes());
    CheckRemoteConf();
}

void LevelInit::CheckRemoteConf() {
    // The version goes first: an old client hears of the update even while the servers are closed.
    if (GameConfig::CheckVersion() != 0) return TellOfNewVersion();
    const std::string state = GameConfig::GetRemote("state"), tips = GameConfig::GetRemote("tips");
    // State 0 lets the player in; 1 keeps him here with the text of the tips. A missing state also
    // keeps him here, with the general text.
    if (!state.empty() && typeParser::intParse(state) < 1) return engine::LoadScene(LevelCtrl::login_scene);
    GUIMessageBox::Create(state.empty() || tips.empty() ? TemplateLocalText::GetText("serverBreak") : tips, MBType::OK,
                          {*this, &LevelInit::OnRetry});
}

/// The box stays for as long as the client is too old: there is nothing else to do here.
void LevelInit::TellOfNewVersion() {
    GUIMessageBox::Create(TemplateLocalText::GetText("NewGameVersion"), MBType::OK, {*this, &LevelInit::OnDownLink});
}

void LevelInit::OnDownLink() {
    engine::OpenUrl(GameConfig::GetRemote("downlink"));
    TellOfNewVersion();
}
