// The boot object. This test leaves a program behind that is about to end.
#include "OneTextServer.h"
#include "Stage.h"
#include "core/Events.h"
#include "engine/Application.h"
#include "net/Connection.h"
#include "protocol/signin.h"
#include "toolkit/UIWidget.h"

namespace {

class Boot : public Stage {};

TEST_F(Boot, ShowsTheLoadingScreenForAsLongAsTheSettingsTake) {
    int port = 0;
    const int mute = ListenOnLoopback(port);  // takes connections, and says nothing
    GameConfig::Set("deploy", "dev");
    GameConfig::Set("cdn", fmt::format("http://127.0.0.1:{}/", port));
    world.LoadScene("Boot");
    Run(25);
    EXPECT_TRUE(engine::FindNode("13Loading(Clone)"));
    close(mute);
}

TEST_F(Boot, FillsInWhatABoxIsAbout) {
    world.LoadScene("Boot");
    Run(0.1f);
    EventListener::Instance().DispatchEvent(MessageBoxEvent(MBType::OK, "PurchaseUnknown", {}, {}, {"A7"}));
    Run(0.1f);
    const Node box = engine::FindNode("MessageBox(Clone)");
    ASSERT_TRUE(box);
    EXPECT_NE(box->Find("Content", true)->GetBelow<UILabel>(true)->text.find("order A7."), std::string::npos);
}

TEST_F(Boot, TakesNoNameForTheKeyOfAText) {
    world.LoadScene("Boot");
    Run(0.1f);
    const std::pair<GCGameMessage, const char*> messages[] = {
        {{"befriended", {"crit"}}, "crit has put you"},
        {{"team_busy", {"crit"}}, "crit is still in a fight"},
        {{"EquipFailed", {"crit"}}, "Critical"}};  // what else the server tells may be one
    for (const auto& [message, text] : messages) {
        net::Run(net::pushHandlers<GCGameMessage>, &message, GCGameMessage::name);
        Run(0.1f);
        const std::string shown =
            engine::FindNode("27SystemNotice(Clone)")->Find("Notice1", true)->GetBelow<UILabel>(true)->text;
        EXPECT_NE(shown.find(text), std::string::npos) << shown;
    }
}

TEST_F(Boot, EndsTheGameWhenAHeartbeatIsAnsweredWithThatOrder) {
    world.LoadScene("Boot");
    Run(0.1f);
    net::Answer(GCHeartBeatResultData{0});
    Run(0.1f);
    EXPECT_FALSE(engine::IsQuitting());
    net::Answer(GCHeartBeatResultData{3});
    Run(0.1f);
    EXPECT_TRUE(engine::IsQuitting());
}

}  // namespace
