#include "startup/Updates.h"

#include <fmt/format.h>

#include "core/Factory_UI.h"
#include "core/GameConfig.h"
#include "core/Sdk.h"
#include "core/Util_Plugins.h"
#include "core/typeParser.h"
#include "data/Texts.h"
#include "engine/Application.h"
#include "engine/Gui.h"
#include "engine/Log.h"
#include "engine/Preferences.h"
#include "engine/World.h"
#include "net/AClientApis.h"
#include "startup/Game.h"
#include "tables/TableTexts.h"
#include "ui/framework/UI_SystemTip.h"

using engine::Download;

namespace {

engine::Ref<UpdateAuto_Txt> theTexts;

std::string Replaced(std::string text, std::string_view what, std::string_view with) {
    for (std::size_t at = 0; (at = text.find(what, at)) != text.npos; at += with.size()) {
        text.replace(at, what.size(), with);
    }
    return text;
}

/// Lists may name files with blanks, and with one slash too many.
std::string AsAddress(std::string text) {
    const std::pair<const char*, const char*> rules[] = {{"//", "/"}, {":/", "://"}, {" ", "%20"}, {"@", "%40"}};
    for (const auto& [what, with] : rules) text = Replaced(std::move(text), what, with);
    return text;
}

}  // namespace

void Game_VerUpdate::FirstFrame() {
    if (Util_SDK::shouldCheckVersion) StartRoutine(&Game_VerUpdate::Check);
}

/// The file holds the package's name, its version and what is new in it, with tabs between them.
engine::Routine Game_VerUpdate::Check() {
    Util_Plugins::Util_WaitBegin(TemplateLocalText::GetText("shujujiance"));
    const Download file(GameConfig::GetCDNPath() + "configs/and/GameVersion.txt");
    while (!file.IsDone()) co_await engine::NextFrame{};
    Util_Plugins::Util_WaitEnd();
    const auto fields = typeParser::Split(file.Bytes(), '\t');
    if (fields.size() < 3 || GameConfig::CheckVersion(std::string(fields[1])) != 1) co_return;
    DownLoadPath = fmt::format("{}App/{}.apk", GameConfig::GetCDNPath(), engine::EscapeUrl(fields[0]));
    UI_SystemTip::CreateTip(TemplateLocalText::Format("downNewVer", fields[1], fields[2]),
                            {*this, &Game_VerUpdate::OnDownload}, {*this, &Game_VerUpdate::OnQuit}, "xiazai");
}

void Game_VerUpdate::OnDownload() {
    engine::OpenUrl(DownLoadPath);
    OnQuit();
}
void Game_VerUpdate::OnQuit() { engine::Quit(); }

void Util_AutoDowload::Declare(engine::Declaration& declare) { declare.Field("url", &Util_AutoDowload::sURL); }

void Util_AutoDowload::FirstFrame() {
    GameConfig::Init();
    StartRoutine(&Util_AutoDowload::Run);
}

engine::Routine Util_AutoDowload::Run() {
    lFiles = {"dir.ini"};
    bool isWhole = true;
    while (!lFiles.empty()) {
        sCurFile = std::move(lFiles.front());
        lFiles.pop_front();
        const std::string address = AsAddress(fmt::format("{}/{}/{}", sURL, GameConfig::GetClientVersion(), sCurFile));
        engine::log::Info("{}", address);
        www.emplace(address);
        while (!www->IsDone()) co_await engine::NextFrame{};
        if (!www->Error().empty()) {
            engine::log::Warning("www error {}", www->Error());
            isWhole = false;
        } else if (eProgress == EProgress::loadVersionFile) {
            TakeList(www->Bytes());
        }
    }
    www.reset();
    Util_Plugins::Util_WaitEnd();
    if (eProgress == EProgress::loadFiles && isWhole) {
        engine::log::Info("update successfully!");
        engine::Quit();
        co_return;
    }
    if (delDownloadEnd) delDownloadEnd.Call("the end of the update");
    node.Add<Game>();
    engine::Destroy(engine::Ref<Component>(*this));
}

/// The version that it leads to, and then its files.
void Util_AutoDowload::TakeList(const std::string& list) {
    for (const std::string_view line : typeParser::Split(list, '\n')) {
        if (const auto name = typeParser::Trim(line); !name.empty()) lFiles.emplace_back(name);
    }
    if (lFiles.empty()) return;
    engine::Preferences::SetText("version", lFiles.front());
    lFiles.pop_front();
    eProgress = EProgress::loadFiles;
}

void Util_AutoDowload::PaintGui() {
    if (www) engine::Gui::Label({40, 40, 1200, 40}, fmt::format("{} {:.1f}%", sCurFile, 100 * www->Progress()));
}

std::string UpdateAuto_Base::baseURL() { return GameConfig::GetCDNPath() + "configs/"; }

engine::Ref<UpdateAuto_Txt> UpdateAuto_Txt::Instance() { return theTexts; }
void UpdateAuto_Txt::Created() { theTexts = *this; }

engine::Routine UpdateAuto_Txt::DownloadTxt(std::string fileName, int version) {
    const Download file(fmt::format("{}And/{}?v={}", baseURL(), fileName, version));
    while (!file.IsDone()) co_await engine::NextFrame{};
    try {
        if (!file.Error().empty()) throw std::runtime_error(file.Error());
        for (auto& [name, text] : DataManager::TablesIn(file.Bytes())) {
            engine::log::Info("加载:{}", name);
            DicAllTexts[name] = text;
        }
        DownLoaded = true;
    } catch (const std::exception& error) {
        engine::log::Warning("no texts: {}", error.what());
        Factory_UI::CreateUI(E_UILOGIN);
        AClientApis::LoginOutRequest();
        engine::Destroy(engine::Ref<Component>(*this));
    }
}

std::string UpdateAuto_Txt::GetFileContent(const std::string& name) {
    const auto text = DicAllTexts.extract(name);
    return text ? text.mapped() : std::string();
}
