// The console of testers: how it opens, what its commands send, and who can put something into it.
#include "ListeningServer.h"
#include "LogCapture.h"
#include "Stage.h"
#include "console/ConsoleCommands.h"
#include "console/ConsoleDebug.h"
#include "console/OpenChanker.h"
#include "core/Events.h"
#include "core/Factory_UI.h"
#include "core/Testers.h"
#include "engine/Application.h"
#include "engine/Preferences.h"
#include "model/AAvatarClient.h"
#include "net/Connection.h"
#include "protocol/duels.h"
#include "protocol/missions.h"
#include "protocol/suits.h"
#include "toolkit/Markup.h"
#include "toolkit/UIInput.h"
#include "toolkit/UIWidget.h"

using engine::Vector2;

namespace {

// Plays a tester at the console: it is opened by strokes or keys, its fields are filled and its
// buttons clicked, and what it shows, keeps or sends is compared. Console starts with empty
// preferences, and End and Begin imitate a second run of the program on the same ones.
// ConsoleOnline adds a server that notes requests, while answers are handed straight to the event
// listener. This text is the line by which the console knows the server's list of commands, so the
// tests have to quote it exactly.
constexpr char mark[] = "控制台命令不区分大小写";

class Console : public Stage {
protected:
    Console() {
        // What an earlier, broken-off run left must go before the preferences are opened, and both
        // they and the avatar must be there before Begin adds the console.
        std::filesystem::remove_all(folder);
        engine::Preferences::Open(folder);
        AGameClient::myAvatar().reinit(42, "Gwen", 1);
        Begin();
    }
    ~Console() override {
        AGameClient::DestroyMyAvatar();
        std::filesystem::remove_all(folder);
    }

    // Fetches toggle and window anew; after End the old ones belong to a destroyed node.
    void Begin() {
        AddConsole();
        toggle = engine::FindNode("Console")->Get<OpenChanker>();
        window = toggle->console;
    }
    /// As if the program had ended.
    void End() {
        engine::Destroy(Node(toggle->node));
        Run(0.1f);
    }
    void Open() {
        toggle->SetOpen(true);
        Run(0.1f);
    }
    bool IsShown() const { return window->IsActiveInScene(); }

    Node At(const std::string& name) const { return window->Find(name, true); }
    void Type(const std::string& field, const std::string& text) { At(field)->Get<UIInput>()->SetValue(text); }
    std::string Typed(const std::string& field) const { return At(field)->Get<UIInput>()->Value(); }
    /// No sooner than the server takes the next request.
    void Click(const Node& button) {
        SendClick(*button);
        Run(0.6f);
    }
    void Click(const std::string& name) { Click(At(name)); }
    void Do(const std::string& command) {
        net::GameServer().ExcuseAnswers();  // nobody gives any here
        Type("Command", command);
        Click("Run");
    }
    std::string Text() const { return WithoutMarks(At("Lines")->Get<UILabel>()->text); }
    // With a single line there is no line break to find, and the whole text is returned.
    std::string Latest() const { return Text().substr(0, Text().find('\n')); }

    std::vector<std::string> Captions(const std::string& list) const {
        std::vector<std::string> captions;
        for (const Node& button : At(list)->Children()) {
            // Buttons that are switched off don't count, so a list can keep spare ones.
            if (button->IsActive()) captions.push_back(button->GetBelow<UILabel>()->text);
        }
        return captions;
    }

    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "console-test";
    engine::Ref<OpenChanker> toggle;
    Node window;
};

TEST_F(Console, OpensAfterTwoStrokesFromCornerToCorner) {
    // The y axis points up, so 700 is at the top.
    const Vector2 leftTop{50, 700}, rightTop{1200, 600}, leftBottom{150, 20}, rightBottom{1250, 100}, middle{640, 360};
    struct Stroke {
        Vector2 from, to;
        float pause, held;
    };
    // The pause comes before the finger goes down and the second number is how long it then rests.
    // Six seconds of pause are too long, ten of holding are not, so it is the start of the second
    // stroke that has to be in time.
    const Stroke first{leftTop, rightBottom, 0, 0.1f}, second{leftBottom, rightTop, 1, 0.1f};
    const struct {
        const char* what;
        std::vector<Stroke> strokes;
        bool isOpen;
    } cases[] = {
        {"both", {first, second}, true},
        {"the second alone", {second}, false},
        {"the first twice", {first, first}, false},
        {"six seconds between them", {first, {leftBottom, rightTop, 6, 0.1f}}, false},
        {"a slow second one", {first, {leftBottom, rightTop, 1, 10}}, true},
        {"backwards", {{rightBottom, leftTop, 0, 0.1f}, {rightTop, leftBottom, 1, 0.1f}}, false},
        {"a slip between them", {first, {leftBottom, middle, 1, 0.1f}, second}, true},
        {"both, and both again", {first, second, first, second}, false},
    };
    for (const auto& [what, strokes, isOpen] : cases) {
        for (const auto& [from, to, pause, held] : strokes) {
            Run(pause);
            engine::TheInput().Press(0, from);
            Run(held);
            engine::TheInput().Move(0, to);
            engine::TheInput().Release(0);
            Run(0.1f);
        }
        EXPECT_EQ(IsShown(), isOpen) << what;
        toggle->SetOpen(false);
        // As the case with six seconds shows, a first stroke has lapsed by then and can't join the
        // next case.
        Run(6);
    }
}

TEST_F(Console, ThatClosedItselfTakesTwoPressesOfTheKeysToOpen) {
    const auto press = [&] {
        engine::TheInput().PressKey("Left Alt");
        engine::TheInput().PressKey("Down");
        Run(0.1f);
        engine::TheInput().ReleaseKey("Down");
        engine::TheInput().ReleaseKey("Left Alt");
        Run(0.1f);
        return IsShown();
    };
    EXPECT_TRUE(press());
    EXPECT_FALSE(press());
    EXPECT_TRUE(press());
    Do("close");
    EXPECT_FALSE(IsShown());
    // The command hid the window without the keys' knowledge, so the first press merely catches up
    // with that and the second one opens it.
    EXPECT_FALSE(press());
    EXPECT_TRUE(press());
}

TEST_F(Console, KeepsTapsFromWhatLiesBelow) {
    int taps = 0;
    struct Counter : engine::Behaviour {
        void Tap(int* count) { ++*count; }
    };
    const Node button = engine::CreateNode("button", screens);
    button->layer = screens->layer;
    button->Add<UISprite>();
    button->Add<engine::BoxCollider>();
    button->Add<UIButtonMessage>()->message = ClickBinding(*button->Add<Counter>(), &Counter::Tap, &taps);
    Run(0.1f);
    Stage::Tap(button);
    // The tap must work before the console covers the button, or the second check would hold for a
    // button that never worked.
    EXPECT_EQ(taps, 1);
    Open();
    Stage::Tap(button);
    EXPECT_EQ(taps, 1);
}

TEST_F(Console, ShowsTheLatestLineFirstAndNoMarksInIt) {
    const LogCapture quiet;
    engine::log::Debug("from the start");
    engine::log::Error("the roof leaks");
    Open();
    engine::log::Warning("not for the console");
    engine::log::Error("the mill burns");
    engine::log::Debug("[url=team|5]Join us![/url]");
    Run(0.1f);
    const std::string text = Text();
    EXPECT_NE(Latest().find("Join us!"), text.npos);
    EXPECT_TRUE(At("Lines")->Get<UILabel>()->LinkAt({}).empty());
    const std::size_t second = text.find("\nError: conditionthe mill burns\n"), first = text.find("from the start\n");
    // A missing second line gives npos and fails here, but a missing first one would let this
    // pass, which is why the next line asks for it.
    EXPECT_LT(second, first);
    EXPECT_NE(first, text.npos);
    EXPECT_NE(text.find("Error: conditionthe roof leaks\n"), text.npos) << "from before it was opened";
    EXPECT_EQ(text.find("not for the console"), text.npos);

    for (int i = 0; i < 5000; ++i) engine::log::Debug("line {}", i);
    Run(0.1f);
    EXPECT_NE(Latest().find("line 4999"), text.npos);
    // The 5000 lines come to more than 43,000 characters, so old ones must have been dropped.
    EXPECT_LT(Text().size(), 20'000u);
}

TEST_F(Console, AnswersCommandsAndTellsWhatIsWrongWithThem) {
    Open();
    AGameClient::myAvatar().SetParamValue(ParamNameDefs::Gold, std::int64_t{77});
    // The cases share one console and their order counts: dns and ul switch something over, so
    // each answers True first and False the second time. Capitals matter, as HELP is unknown and
    // help is not.
    const struct {
        const char *command, *answer;
    } cases[] = {{"HELP", "Not registed cmd HELP"},
                 {"", "Not registed cmd "},
                 {"param Gold", "Gold:77"},
                 {"dns", "dns:True"},
                 {"dns", "dns:False"},
                 {"ul", "unlock all level:True"},
                 {"ul", "unlock all level:False"},
                 {"pk", ">>>>>>>>"},
                 {"help", "test"}};
    for (const auto& [command, answer] : cases) {
        Do(command);
        EXPECT_EQ(Latest(), answer) << command;
    }
    EXPECT_EQ(ConsoleCommands().size(), 29u);
    EXPECT_NE(Text().find("\nclose\nparam\nhelp\n"), std::string::npos) << "the first ones come last";
    // The setting is shared by the whole program, so it must be off again for the tests that
    // follow.
    EXPECT_FALSE(Testers::bUnlockedAllLevel);
}

TEST_F(Console, UnlocksAllLevelsAndLocksThemAgain) {
    const auto opensLaterChapter = [&] {
        // The screen is created anew each time, because it has to be built under the present
        // setting.
        const Node levels = Factory_UI::CreateUI(E_UILEVEL_NORMAL);
        Run(0.1f);
        return levels->Find("Buttons_arrowleft", true)->IsActive();
    };
    Open();
    EXPECT_FALSE(opensLaterChapter());
    Do("ul");
    EXPECT_TRUE(opensLaterChapter());
    Do("ul");
    EXPECT_FALSE(opensLaterChapter());
}

TEST_F(Console, SendsItsHistoryToTheNextRun) {
    Open();
    Click("Switch");
    EXPECT_EQ(Captions("History"), std::vector<std::string>(10));
    // Twelve commands run from 0 to 10 and then 0 again. The list holds ten, so 10 pushes out the
    // first 0, and the 0 that comes again pushes out 1; 2 to 10 and 0 remain.
    for (int i = 0; i < 12; ++i) {
        Type("ServerCommand", fmt::format("param {}", i % 11));
        Click("RunServer");
    }
    const std::vector<std::string> kept = Captions("History");
    EXPECT_EQ(kept.size(), 10u);
    EXPECT_EQ(kept.front(), "param 2");
    EXPECT_EQ(kept.back(), "param 0") << "it had gone before it came again";
    End();
    Begin();
    Open();
    EXPECT_EQ(Captions("History"), kept);
    // Child 0 isn't among the shown ones; child 1 carries the oldest command.
    Click(At("History")->Child(1));
    EXPECT_EQ(Typed("ServerCommand"), "param 2");
}

TEST_F(Console, ThatWasNeverOpenedLeavesTheTotalsAsTheyAre) {
    // 5 << 20 bytes are the 5.00M shown below.
    engine::Preferences::SetInt64("PacketStatisticRef", 5LL << 20);
    engine::Preferences::SetInt("LastSecondRef", 60);
    End();
    EXPECT_EQ(engine::Preferences::GetInt64("PacketStatisticRef"), 5LL << 20);
    Begin();
    Open();
    EXPECT_EQ(At("Traffic")->Get<UILabel>()->text.find("流量统计：5.00M"), 0u);
    Run(2);
    End();
    // 60 seconds from before and the two spent open; the few tenths around them don't make another
    // whole second.
    EXPECT_EQ(engine::Preferences::GetInt("LastSecondRef"), 62);
}

TEST_F(Console, ConnectsOnlyToThisMachineAndServersThatASettingNames) {
    Open();
    // The second address begins with this machine's own but isn't it, so comparing beginnings
    // would not be enough.
    for (const auto& [address, isKnown] :
         {std::pair("10.0.0.9", false), {"127.0.0.1@10.0.0.9", false}, {"127.0.0.1", true}}) {
        Type("Address", address);
        Type("Port", "1");
        SendClick(*At("Connect"));
        EXPECT_EQ(AGameClient::isConnected(), isKnown) << address;
    }
    AGameClient::Disconnect();
}

/// With a game server that hears it.
class ConsoleOnline : public Console, protected ListeningServer {
protected:
    // The orders below are expected one at a time, so each call has to give only what has come
    // since the last one.
    std::vector<std::string> Said() {
        std::vector<std::string> lines;
        for (const CGChatRequestData& line : Told<CGChatRequestData>()) lines.push_back(line.sContent);
        return lines;
    }
    // Sender 0 stands for the server itself; any other id speaks as a player.
    void Hear(const std::string& text, std::int64_t sender = 0) {
        ChatEvent line;
        line.sContent = text;
        line.avatarID = sender;
        line.sSenderName = sender ? "Mallory" : "";
        EventListener::Instance().DispatchEvent(line);
        Run(0.1f);
    }
};

TEST_F(ConsoleOnline, GivesOrdersInTheNameOfThePlayersAvatar) {
    Open();
    // An empty field means the button's own amount, and LevelUp ignores what was typed. In a typed
    // order the word id becomes the avatar's 42.
    const struct {
        const char *button, *typed, *order;
    } cases[] = {{"Gold", "", "!zcmd param add 42 Gold 1000000"},
                 {"Gold", "5", "!zcmd param add 42 Gold 5"},
                 {"Honour", "", "!zcmd param add 42 pvphv 100000"},
                 {"Diamonds", "", "!zcmd amp 42 1000000"},
                 {"LevelUp", "5", "!zcmd levelup 42"},
                 {"NewItem", "", "!zcmd bag-add-tool 42 100005 1"},
                 {"NewEquip", "", "!zcmd bag-add-equip 42 410011"},
                 {"Run", "@cmd levelup id", "!zcmd levelup 42 "},
                 {"Run", "test 3", "123123123123123"}};
    Type("ItemID", "100005");
    Type("EquipID", "410011");
    for (const auto& [button, typed, order] : cases) {
        Type("Command", typed);
        Click(button);
        EXPECT_EQ(Said(), std::vector<std::string>{order}) << button;
    }
    AGameClient::myAvatar().AvatarID = 0;
    Click("Gold");
    EXPECT_TRUE(Said().empty()) << "there is nobody to get it";
}

TEST_F(ConsoleOnline, ReadsTheArgumentsOfItsCommands) {
    Open();
    // The second argument becomes a flag, 1 for true and 2 for false, and the third is a list
    // parted by commas.
    Do("rs 5 1 0,2");
    Do("rs 5 2 0");
    const auto suits = Told<CGRandomSuitParamRequest>();
    ASSERT_EQ(suits.size(), 2u);
    EXPECT_EQ(protocol::ToJson(suits[0]), protocol::ToJson(CGRandomSuitParamRequest{5, {0, 2}, true}));
    EXPECT_EQ(protocol::ToJson(suits[1]), protocol::ToJson(CGRandomSuitParamRequest{5, {0}, false}));
    Do("pk");
    Do("pk 1002");
    const auto fights = Told<CGPlayerKillRequest>();
    // Without an id pk sends nothing, so two commands make one request.
    ASSERT_EQ(fights.size(), 1u);
    EXPECT_EQ(fights[0].targetID, 1002);
    Do("ma x");
    Do("ma ");
    const auto missions = Told<CGAcceptMissionRequest>();
    ASSERT_EQ(missions.size(), 2u);
    // Something that is no number counts as 0, an empty argument as -1.
    EXPECT_EQ(missions[0].missionID, 0);
    EXPECT_EQ(missions[1].missionID, -1);
}

TEST_F(ConsoleOnline, TakesButtonsOnlyFromTheServersAnswerToItsOwnQuestion) {
    Open();
    const std::string hostile = fmt::format("{}\ndrop\tlooks harmless", mark);
    Hear(hostile);
    Hear(hostile, 666);
    EXPECT_TRUE(Captions("ServerCommands").empty()) << "nobody had asked";
    Click("Switch");
    EXPECT_EQ(Said(), std::vector<std::string>{"!zcmd help"});
    Hear(hostile, 666);
    // Goes through the log and not through the chat, so a line that merely looks like an answer
    // must change nothing.
    engine::log::Debug("GCChatResultData {}", hostile);
    Hear("Welcome!");
    EXPECT_TRUE(Captions("ServerCommands").empty()) << "it wasn't the server who answered";

    // The y kept as description shows that the first x counts and its repetition doesn't. The line
    // with three parts makes no button either, so x and the eleven orders give twelve.
    std::string answer = fmt::format("x\ty\n{}\nz\tw\tv\nx\tagain", mark);
    for (int i = 0; i < 11; ++i) answer += fmt::format("\norder{}\tdoes {}", i, i);
    Hear(answer);
    EXPECT_EQ(Captions("ServerCommands").size(), 12u);
    EXPECT_EQ(At("History")->localPosition.y, -250) << "below two rows";
    Click("x");
    EXPECT_EQ(Typed("ServerCommand"), "@cmd x");
    EXPECT_EQ(At("Description")->Get<UILabel>()->text, "y");
    // The same text from the server itself comes too late, since one question allows one answer.
    Hear(hostile);
    EXPECT_EQ(Captions("ServerCommands").size(), 12u) << "the question was answered";
}

}  // namespace
