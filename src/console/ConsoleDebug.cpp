/*
 * Runs the testers' console window. Typed lines and some of the buttons go through ConsoleCmd,
 * which finds the command in the table and runs it; orders for the server leave through Order as
 * chat lines. The server's answer to a help question comes back as a chat event and fills the list
 * of orders, whose entries can be clicked into the input field. Log lines are gathered first and
 * drawn by PerFrame when there are new ones. Traffic, running time and the latest server lines are
 * kept in the preferences between runs.
 */
#include "console/ConsoleDebug.h"

#include <fmt/chrono.h>

#include <ctime>

#include "console/ConsoleCommands.h"
#include "console/OpenChanker.h"
#include "core/Events.h"
#include "core/Factory_UI.h"
#include "core/GameConfig.h"
#include "core/Testers.h"
#include "core/typeParser.h"
#include "data/Utils_MoneyFormate.h"
#include "engine/Layers.h"
#include "engine/Preferences.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"
#include "net/Connection.h"
#include "net/Traffic.h"
#include "toolkit/Markup.h"
#include "toolkit/UIInput.h"
#include "toolkit/UIScrollView.h"
#include "toolkit/UIWidget.h"
#include "ui/hud/NewGuide_One.h"

using engine::Node;
using engine::Ref;
using engine::log::Level;
using EChannel = CGChatRequestData::EChannel;
namespace Preferences = engine::Preferences;

namespace {

constexpr int aboveAll = 1000;  // priority
constexpr std::size_t longestHistory = 10;
constexpr char trafficKey[] = "PacketStatisticRef", secondsKey[] = "LastSecondRef";

// One key for each place, from ConsoleCmd0 to ConsoleCmd9, so a longer history needs no other
// change than longestHistory.
std::string HistoryKey(std::size_t place) { return fmt::format("ConsoleCmd{}", place); }

/// Buttons that give an order to the server. What was typed into the command line is the amount.
constexpr struct {
    const char *name, *order, *amount;
} gmButtons[] = {
    {"SkillPoint", "param add {avatar} SkillPoint {amount}", "100000"},
    {"Prestige", "param add {avatar} Prestige {amount}", "100000"},
    {"Honour", "param add {avatar} pvphv {amount}", "100000"},
    {"Gold", "param add {avatar} Gold {amount}", "1000000"},
    {"Diamonds", "amp {avatar} {amount}", "1000000"},
    {"LevelUp", "levelup {avatar}", ""},
    {"Experience", "expup {avatar} {amount}", "100000"},
    {"NewItem", "bag-add-tool {avatar} {item} {count}", ""},
    {"NewEquip", "bag-add-equip {avatar} {equip}", ""},
};

/// A server there gets the player's session and account, so it must be this machine's or one that a setting names.
std::vector<std::string> KnownServers() {
    std::vector<std::string> known;
    const std::string named = GameConfig::Get("consoleservers");
    // Servers of the setting come before the machine's own names, so the first of them becomes the
    // default in the address field. Blanks around the commas don't matter.
    for (const std::string_view each : typeParser::Split(named, ',')) known.emplace_back(typeParser::Trim(each));
    for (const char* const own : {"127.0.0.1", "localhost"}) known.emplace_back(own);
    // An unset setting or a doubled comma can leave empty names; without this an empty address
    // would pass as known. The two own names remain, so the list is never empty.
    std::erase(known, "");
    return known;
}

}  // namespace

void AddConsole() {
    // The root is kept across loads, so a second call finds it and adds nothing.
    if (engine::FindNode("Console")) return;
    const Ref<Node> root = engine::CreateNode("Console");
    root->layer = engine::Layer("GUI");
    root->localPosition = {1000, 1000, 1000};  // among the screens
    engine::KeepAcrossLoads(root);
    const Ref<Node> window = engine::Attach("Prefabs/UI/Console", root);
    if (!window) return;
    window->SetLayerOfAll(root->layer);
    window->SetActive(false);
    window->Add<ConsoleDebug>();
    // OpenChanker sits on the root, which stays active, and not on the window, which is switched
    // off at first.
    root->Add<OpenChanker>()->console = window;
    root->Add<PerformanceLog>();
}

ConsoleDebug::ConsoleDebug()
    : listener([this](Level level, std::string_view line) {
          // Lines below Warning are shown with the time, errors with a prefix, and warnings not at
          // all.
          if (level < Level::Warning) Log(fmt::format("[{:%F %T}]{}", fmt::localtime(std::time(nullptr)), line));
          if (level == Level::Error) Log(fmt::format("Error: condition{}", line));
      }) {}

void ConsoleDebug::Created() {
    // The saved total becomes the base to which this run's traffic is added.
    packetStatistic = packetStatisticDisplay = Preferences::GetInt64(trafficKey);
    lastSeconds = Preferences::GetInt(secondsKey);
    for (std::size_t place = 0; place < longestHistory; ++place) {
        // A key that was never written still takes a place, so the history starts with ten
        // entries, some of them possibly empty.
        qHistory.push_back(Preferences::GetText(HistoryKey(place)));
    }
}

void ConsoleDebug::Removed() {
    // Saves the total as displayed, not the base: after a base of 5 MB and a run of 2 MB, the next
    // run starts from 7.
    Preferences::SetInt64(trafficKey, packetStatisticDisplay);
    Preferences::SetInt(secondsKey, int(lastSeconds));
    Preferences::Save();
}

void ConsoleDebug::FirstFrame() {
    SetPriority(aboveAll);
    OnClick("Run", &ConsoleDebug::RunTyped);
    OnClick("RunServer", &ConsoleDebug::RunServerTyped);
    for (const auto& [button, command] :
         {std::pair("Close", "close"), {"Switch", "tb"}, {"SwitchBack", "tb"}, {"ToStart", "rpos"}}) {
        // These buttons run the same commands as typed words, so each text must be a name in the
        // command table.
        OnClick(button, &ConsoleDebug::ConsoleCmd, std::string(command));
    }
    // A button is known by its place in gmButtons, and its name there must be that of a node in
    // the window.
    for (int button = 0; const auto& each : gmButtons) OnClick(each.name, &ConsoleDebug::OnGMButton, button++);
    OnClick("TestLevels", &ConsoleDebug::OpenUI, int(E_UILEVEL_TEST));
    OnClick("Friends", &ConsoleDebug::OpenUI, int(E_UIFriend));
    OnClick("SkipTutorial", &ConsoleDebug::SkipTutorial);
    OnClick("Connect", &ConsoleDebug::Connect);
    Find<UIInput>("Command")->onSubmit = {{*this, &ConsoleDebug::RunTyped}};
    Find<UIInput>("ServerCommand")->onSubmit = {{*this, &ConsoleDebug::RunServerTyped}};
    Find<UIInput>("ItemCount")->SetValue("1");
    Find<UIInput>("Address")->SetValue(KnownServers()[0]);
    Find<UIInput>("Port")->SetValue("6001");
    Listen(EventDefs::ChatEvent, &ConsoleDebug::TakeHelp);
    Hide("Buttons");
    ShowOrders();
}

void ConsoleDebug::PerFrame() {
    lastSeconds += engine::Time().delta;
    // Computed anew from base and counter in each frame. Adding to the displayed value instead
    // would count the same bytes again and again.
    packetStatisticDisplay = packetStatistic + EngineClient::packetStatistic;
    SetText("Traffic", fmt::format("流量统计：{:.2f}M 持续时间：{}", double(packetStatisticDisplay) / 1024 / 1024,
                                   Utils_MoneyFormate::GetFormatedTimeValue(int(lastSeconds), true)));
    if (lines.HasNews()) ShowLog();
}

/// Players write some of it, so no mark in it counts.
void ConsoleDebug::ShowLog() {
    constexpr std::size_t longest = 120;  // letters
    const std::string written = lines.Text();
    std::string text;
    // Goes line by line, so that the limit holds for each line and one long message can't push out
    // the others.
    for (const std::string_view line : typeParser::Split(written, '\n')) text += PlainText(line, longest) + '\n';
    const Ref<UILabel> label = Find<UILabel>("Lines");
    // The label is placed by its middle, so its upper edge is noted before the height changes.
    // From y 0 and height 100 the edge is at 50; with a new height of 300, y becomes -100 and the
    // edge stays.
    const float top = label->node.localPosition.y + label->height / 2;
    label->text = std::move(text);
    // At least as high as the visible part of the panel, even if only a few lines are there.
    label->height = std::max(label->PrintedSize().y, Find<UIPanel>("Log")->clip.y);
    label->node.localPosition.y = top - label->height / 2;
}

std::string ConsoleDebug::Typed(const char* field) const { return Find<UIInput>(field)->Value(); }

// ---- commands

void ConsoleDebug::ConsoleCmd(const std::string& line) {
    ConsoleCommand::Words words;
    for (const std::string_view word : typeParser::Split(line, ' ')) words.emplace_back(word);
    const auto commands = ConsoleCommands();
    const auto command = std::ranges::find_if(commands, [&](const auto& each) { return words[0] == each.name; });
    // An unknown name is reported in the log and nothing is run.
    if (command == commands.end()) return Log("Not registed cmd " + words[0]);
    try {
        command->run(*this, words);
    } catch (const std::exception& error) {
        Log(fmt::format(">>>>>>>>\n{}\n<<<<<<<<", error.what()));
    }
}

void ConsoleDebug::RunTyped() { ConsoleCmd(Typed("Command")); }

void ConsoleDebug::RunServerTyped() {
    const std::string line = Typed("ServerCommand");
    // The line is run like any other, so an order for the server must begin with "@cmd", as the
    // entries that ShowOrders fills in do.
    ConsoleCmd(line);
    // A line that is already in the history keeps its old place, and nothing is saved again.
    if (std::ranges::count(qHistory, line) > 0) return;
    if (qHistory.size() >= longestHistory) qHistory.pop_front();
    qHistory.push_back(line);
    // Dropping the oldest line moves all the others one place down, so every key is written anew.
    for (std::size_t place = 0; place < qHistory.size(); ++place) {
        Preferences::SetText(HistoryKey(place), qHistory[place]);
    }
    Preferences::Save();
    ShowHistory();
}

void ConsoleDebug::OpenUI(int kind) { Factory_UI::CreateUI(kind); }

void ConsoleDebug::SkipTutorial() {
    // Without an avatar there is nobody to set the flag for.
    if (AGameClient::myAvatar().AvatarID > 0) NewGuideFlag::Set(NewGuideFlag::NGPASS, NewGuideFlag::skipped);
}

void ConsoleDebug::Connect() {
    const std::string address = Typed("Address");
    // Checked before the present connection is closed, so a refused address leaves it as it is.
    // The address must equal a known name exactly.
    if (std::ranges::count(KnownServers(), address) == 0) {
        return Log(fmt::format("the setting \"consoleservers\" doesn't name {}", address));
    }
    if (AGameClient::isConnected()) AClientApis::GameServerDisconnect();
    AClientApis::GameServerConnect(fmt::format("ws://{}:{}/game", address, typeParser::intParse(Typed("Port"), -1)));
}

// ---- the server's orders

bool ConsoleDebug::Order(const std::string& order) {
    constexpr std::string_view own = " id ";
    const std::string avatar = fmt::format(" {} ", AGameClient::myAvatar().AvatarID);
    std::string line = Testers::orderPrefix + order;
    // Replaces the word "id" by the player's own number: for avatar 42, "levelup id " becomes
    // "levelup 42 ". The blanks on both sides keep words that merely contain "id" unchanged. The
    // search goes on behind the inserted text.
    for (std::size_t at = 0; (at = line.find(own, at)) != line.npos; at += avatar.size()) {
        line.replace(at, own.size(), avatar);
    }
    return AClientApis::ChatRequest(EChannel::world, line, 0);
}

void ConsoleDebug::OnGMButton(int button) {
    const std::int64_t avatar = AGameClient::myAvatar().AvatarID;
    if (avatar <= 0) return;
    const auto& [name, order, usual] = gmButtons[button];
    const std::string amount = Typed("Command");
    // An empty command line gives the usual amount: for avatar 42, Gold becomes "param add 42 Gold
    // 1000000". All values are passed to every order, and fmt ignores those that an order doesn't
    // name. The order is a runtime format, so a wrong placeholder shows up at the click and not
    // when compiling.
    Order(fmt::format(fmt::runtime(order), fmt::arg("avatar", avatar),
                      fmt::arg("amount", amount.empty() ? usual : amount), fmt::arg("item", Typed("ItemID")),
                      fmt::arg("count", Typed("ItemCount")), fmt::arg("equip", Typed("EquipID"))));
}

void ConsoleDebug::Switch() {
    bToBtns = !bToBtns;
    Show("Texts", !bToBtns);
    Show("Buttons", bToBtns);
    AskForHelp();
}

void ConsoleDebug::SetDisplayCmd(bool isDisplayed) {
    mDisplayCmd = isDisplayed;
    // Asks only while no orders are known, whereas Switch asks each time.
    if (isDisplayed && orders.empty()) AskForHelp();
}

void ConsoleDebug::AskForHelp() {
    const std::string question = std::string(Testers::orderPrefix) + "help";
    // The |= keeps an earlier question open if this one can't be sent. Without a connection the &&
    // skips the request.
    isHelpAsked |= AGameClient::isConnected() && AClientApis::ChatRequest(EChannel::gild, question, 0);
}

/// Other players may write the same, also while the answer is on its way; but only the server's lines have no sender.
void ConsoleDebug::TakeHelp(const ChatEvent& line) {
    const bool isFromServer = line.avatarID == 0 && line.sSenderName.empty();
    if (!isHelpAsked || !isFromServer || line.sContent.find(Testers::helpMark) == line.sContent.npos) return;
    // One answer uses up the question; further help texts are ignored until somebody asks again.
    isHelpAsked = false;
    orders.clear();
    for (const std::string_view row : typeParser::Split(line.sContent, '\n')) {
        const auto fields = typeParser::Split(row, '\t');
        // An order is a row with a name, a tab and a description. Headings and other rows have no
        // such form and are passed over.
        if (fields.size() != 2) continue;
        const auto known = std::ranges::find(orders, fields[0], &std::pair<std::string, std::string>::first);
        // If a name comes twice, its first description stays.
        if (known == orders.end()) orders.emplace_back(fields[0], fields[1]);
    }
    ShowOrders();
}

void ConsoleDebug::ShowOrders() {
    FillList("ServerCommands", orders, [this](const Cell& cell, const auto& order) {
        cell.Root().name = order.first;
        cell.SetText("Label", PlainText(order.first));
        // A click only fills the input field, so the arguments can be added before the line is
        // run.
        OnClick(cell, &ConsoleDebug::Fill, "@cmd " + order.first, order.second);
    });
    // The history hangs below the orders, so it has to be placed again whenever their number
    // changes.
    ShowHistory();
}

void ConsoleDebug::ShowHistory() {
    constexpr float top = -200, rowHeight = 50;
    constexpr std::size_t perRow = 10;
    // Whole tens of orders push the history down: 25 orders give 2 steps of 50, so it lies at
    // -300, while 9 orders leave it at -200.
    Find("History")->localPosition.y = top - rowHeight * float(orders.size() / perRow);
    FillList("History", qHistory, [this](const Cell& cell, const std::string& line) {
        cell.SetText("Label", PlainText(line));
        OnClick(cell, &ConsoleDebug::Fill, line, std::string());
    });
}

void ConsoleDebug::Fill(const std::string& command, const std::string& description) {
    Find<UIInput>("ServerCommand")->SetValue(command);
    // Lines of the history come with an empty description, which clears the one shown before.
    SetText("Description", PlainText(description));
}
