// The ways to bring the client up to date that no scene uses. Some of these leave a program behind that is about to
// end.
#include "startup/Updates.h"

#include <fmt/format.h>

#include "OneTextServer.h"
#include "Stage.h"
#include "core/Factory_UI.h"
#include "core/Sdk.h"
#include "engine/Application.h"
#include "engine/Preferences.h"
#include "startup/Game.h"
#include "toolkit/UIWidget.h"

namespace {

class Updates : public Stage {
protected:
    static std::string File(const std::string& text) {
        return fmt::format("HTTP/1.0 200 OK\r\nContent-Length: {}\r\n\r\n{}", text.size(), text);
    }
    void Await() {
        for (int idle = 0; idle < 5; ++idle) {
            world.Frame(0.02);
            if (engine::Download::IsAnyUnderWay()) idle = 0;
        }
    }
    const Node place = engine::CreateNode("update");
};

TEST_F(Updates, OfFilesThatAreListedNothingIsKept) {
    OneTextServer host(File("2.0.0\r\na b.txt\r\n"));
    place->Add<Util_AutoDowload>()->sURL = "http://" + host.Host();
    Await();
    EXPECT_EQ(host.requests, 2);
    EXPECT_NE(host.lastRequest.find("/a%20b.txt "), std::string::npos) << host.lastRequest;
    EXPECT_EQ(engine::Preferences::GetText("version"), "2.0.0");
    EXPECT_TRUE(engine::IsQuitting()) << "so that the player starts the new version";
}

TEST_F(Updates, WithoutAnyTheGameBegins) {
    OneTextServer host("HTTP/1.0 404 Not Found\r\nContent-Length: 0\r\n\r\n");
    place->Add<Util_AutoDowload>()->sURL = "http://" + host.Host() + "/";
    while (place->Get<Util_AutoDowload>()) world.Frame(0.02);
    EXPECT_TRUE(place->Get<Game>());
}

TEST_F(Updates, ANewerPackageIsOfferedOnlyWhereThatIsWanted) {
    OneTextServer host(File("client 9\t99.0.0\tMore dragons"));
    GameConfig::Set("cdn", "http://" + host.Host());
    GameConfig::Init();
    place->Add<Game_VerUpdate>();
    Await();
    EXPECT_EQ(host.requests, 0);
    Util_SDK::shouldCheckVersion = true;
    place->Add<Game_VerUpdate>();
    Await();
    const Node question = Factory_UI::GetUI(E_UISYSTEMTIP);
    ASSERT_TRUE(question);
    bool isNamed = false;
    for (const auto& label : question->GetAllBelow<UILabel>(true))
        isNamed |= label->text.find("99.0.0") != std::string::npos;
    EXPECT_TRUE(isNamed);
}

TEST_F(Updates, TextsAreHandedOutOnce) {
    OneTextServer host(File(R"({"Alltxts":"a.txt b.txt","a.txt":"one","b.txt":"two"})"));
    GameConfig::Set("cdn", "http://" + host.Host());
    GameConfig::Init();
    const auto texts = place->Add<UpdateAuto_Txt>();
    texts->StartRoutine(&UpdateAuto_Txt::DownloadTxt, "all.txt", 3);
    Await();
    EXPECT_EQ(texts->GetFileContent("b.txt"), "two");
    EXPECT_EQ(texts->GetFileContent("b.txt"), "");
}

}  // namespace
