// Ways to bring the client up to date that no scene of the game uses: components for one that wants to. Nothing that
// they fetch is written to a file or run. The way that is in use stands in LevelInit.h.
#pragma once

#include <deque>
#include <map>
#include <optional>
#include <string>

#include "engine/Binding.h"
#include "engine/Component.h"
#include "engine/Declaration.h"
#include "engine/Download.h"

/// Asks for the newest package of the client, and shows the player where it lies: only where the client comes from a
/// store that doesn't care for it itself.
class Game_VerUpdate : public engine::Behaviour {
public:
    void FirstFrame() override;

private:
    engine::Routine Check();
    void OnDownload();
    void OnQuit();

    std::string DownLoadPath;
};

/// In the place of the boot object: fetches what the host has for this version, and goes on to the game when that is
/// nothing.
class Util_AutoDowload : public engine::Behaviour {
public:
    enum class EProgress { loadVersionFile, loadFiles };

    static void Declare(engine::Declaration& declare);

    void FirstFrame() override;
    void PaintGui() override;
    /// Called when there was nothing.
    void OnRegistDownloadEndDelegate(const engine::Binding<>& end) { delDownloadEnd = end; }

    std::string sURL;  // of the host

private:
    engine::Routine Run();
    void TakeList(const std::string& list);

    EProgress eProgress = EProgress::loadVersionFile;
    std::string sCurFile;
    std::deque<std::string> lFiles;  // still to come
    std::optional<engine::Download> www;
    engine::Binding<> delDownloadEnd;
};

class UpdateAuto_Base : public engine::Behaviour {
public:
    static std::string baseURL();
};

/// Texts from the content server, each of which is handed out once.
class UpdateAuto_Txt : public UpdateAuto_Base {
public:
    static engine::Ref<UpdateAuto_Txt> Instance();

    void Created() override;
    void FirstFrame() override { DownLoaded = true; }

    /// Without them the player signs in anew.
    engine::Routine DownloadTxt(std::string fileName, int version);
    std::string GetFileContent(const std::string& name);

    bool DownLoaded = false, NeedDown = false;

private:
    std::map<std::string, std::string> DicAllTexts;
};
