// What channels tell the game, and what they are told.
#include "LogCapture.h"
#include "Stage.h"
#include "core/EventListener.h"
#include "core/Sdk.h"
#include "results/OnlineSubsystem.h"

namespace {

class Channels : public Stage {
protected:
    class Ear : public engine::Component {
    public:
        void Hear(const ChannelUser& user) { heard += user.uid + "/" + user.token + " "; }
        std::string heard;
    };

    Channels() {
        for (const auto event : {EventDefs::PDLoginSuccess, EventDefs::KorvuLoginSuccess}) {
            EventListener::Instance().RegistEventListener(event, *ear, &Ear::Hear);
        }
    }
    /// Who has signed in.
    std::string Say(const char* channel, const char* message, const char* text) {
        ear->heard.clear();
        engine::FindNode(channel)->Send(message, std::string(text));
        Run(0.1f);
        return ear->heard;
    }

    const engine::Ref<Ear> ear = engine::CreateNode("Ear")->Add<Ear>();
};

TEST_F(Channels, SignInWhoeverIsNamedByTextsWhateverElseTheySay) {
    PondraHelper::Init(false);
    KorvuSdkHelper::Init(false);
    const struct {
        const char *pondra, *korvu, *user;
    } cases[] = {
        {R"({"type":"login","accountId":"7","token":"t"})", R"({"userid":"7","token":"t"})", "7/t "},
        {R"({"type":"login","accountId":"7","token":"t","code":0,"more":{"age":[9]}})",
         R"({"userid":"7","token":"t","isNew":true,"name":null})", "7/t "},
        {R"({"type":"login"})", "{}", "/ "},
        {R"({"type":"login","accountId":7,"token":"t"})", R"({"userid":7,"token":"t"})", ""},
        {R"({"type":5,"accountId":"7"})", "[]", ""},
        {"damaged", "", ""},
    };
    const LogCapture log;
    for (const auto& each : cases) {
        EXPECT_EQ(Say("PondraHelper", "OnPondraCB", each.pondra), each.user) << each.pondra;
        EXPECT_EQ(Say("KorvuSdkHelper", "OnLoginCB", each.korvu), each.user) << each.korvu;
    }
    EXPECT_TRUE(log.Lines().empty()) << "a callback can hold a token";
}

TEST_F(Channels, AndTheStoreSayWhatHasEndedAndHow) {
    PayHelper::CanPay();
    using PayHelper::Fault;
    const struct {
        const char* message;
        std::any value;
        const char* line;
    } cases[] = {
        {"OnTransactionComplete", PayHelper::Transaction{"gem", PayHelper::PurchaseState::Failed, "", {7, "no card"}},
         "code: 7 description: no card"},
        {"OnRestoreComplete", std::optional(Fault{8, "no network"}), "OnRestoreComplete Error: 8 no network"},
        {"OnRestoreComplete", std::optional<Fault>(), "OnRestoreComplete Success"},
        {"OnVerificationComplete", 21002, "status: 21002"},
    };
    for (const auto& each : cases) {
        std::string told;
        const engine::log::Listener listener([&](engine::log::Level, std::string_view line) { told += line; });
        engine::FindNode("PayHelper")->Send(each.message, each.value);
        EXPECT_NE(told.find(each.line), told.npos) << told;
    }
}

TEST_F(Channels, HearWhoWasCreated) {
    GameConfig::Set("sdk", "1");
    GameConfig::Init();
    OnlineSubsystem::avatarList = {{5, "Gwen", 1, 30}, {7, "Rowan", 2, 1}};
    std::string told;
    {
        const engine::log::Listener listener([&](engine::log::Level, std::string_view line) { told += line; });
        ChannelSdkHelper::UploadRoleInfo(ChannelSdkHelper::RoleStep::Created);
    }
    EXPECT_NE(told.find("Gunner Rowan, level 1"), told.npos) << told;
    OnlineSubsystem::avatarList.clear();
    GameConfig::Set("sdk", "0");
    GameConfig::Init();
}

}  // namespace
