// The console of testers: the log, a line for commands (ConsoleCommands.h), buttons that give orders to the game
// server, and one for each order that the server knows.
#pragma once

#include <utility>

#include "console/ConsoleLog.h"
#include "engine/Log.h"
#include "ui/framework/UI_Base.h"

/// The console, for as long as the program runs, and the frame rate beside it. Only a setting brings them (main.cpp).
void AddConsole();

class ConsoleDebug : public UI_Base {
public:
    ConsoleDebug();

    void Created() override;
    void FirstFrame() override;
    void PerFrame() override;
    void Removed() override;

    void Log(std::string_view line) { lines.Add(line); }
    /// Runs a command with its arguments, as it would be typed.
    void ConsoleCmd(const std::string& line);
    /// From the log to the server's orders, and back.
    void Switch();
    bool DisplayCmd() const { return mDisplayCmd; }
    /// Asks for the server's orders, unless they are known.
    void SetDisplayCmd(bool isDisplayed);
    /// False when it didn't go out. " id " in it is the player's avatar.
    static bool Order(const std::string& order);

private:
    void RunTyped();
    void RunServerTyped();
    void OnGMButton(int button);
    void OpenUI(int kind);
    void SkipTutorial();
    void Connect();
    void AskForHelp();
    void TakeHelp(const ChatEvent& line);
    void ShowOrders();
    void ShowHistory();
    void Fill(const std::string& command, const std::string& description);
    void ShowLog();

    std::string Typed(const char* field) const;

    ConsoleLog lines;
    engine::log::Listener listener;

    bool bToBtns = false, mDisplayCmd = false;
    bool isHelpAsked = false;                                      // and the server has yet to answer
    std::vector<std::pair<std::string, std::string>> orders;       // of the server, with what they do
    std::deque<std::string> qHistory;                              // the latest last
    std::int64_t packetStatistic = 0, packetStatisticDisplay = 0;  // bytes: before this run, and with it
    double lastSeconds = 0;                                        // with the console open
};
