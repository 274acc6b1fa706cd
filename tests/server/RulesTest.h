// A soldier in the world of a local server, who knows the tables and what he is told.
#pragma once

#include <fmt/format.h>

#include <fstream>

#include "core/GameConfig.h"
#include "engine/Content.h"
#include "engine/ReplaceFile.h"
#include "model/AAvatarClient.h"
#include "protocol/bag.h"
#include "protocol/signin.h"
#include "server/Caller.h"
#include "tables/TemplateManager.h"

class RulesTest : public LocalServerTest {
protected:
    static void SetUpTestSuite() {
        engine::SetContentFolder(CONTENT);
        GameConfig::Init();
        TemplateManager::LoadAtOnce();
    }
    RulesTest() { avatar = caller.Enter("device"); }

    /// As tours do: "level 20, item 100005 30".
    void Give(const std::string& gifts) { GiveTo(avatar, gifts); }
    void GiveTo(std::int64_t whom, const std::string& gifts) {
        const std::filesystem::path file = folder / fmt::format("give-{}.txt", whom);
        std::ofstream(file) << gifts;
        while (std::filesystem::exists(file)) Caller::Listen();
    }
    /// So long after noon, tomorrow.
    void SetTime(int minute, int second = 0) {
        constexpr int day = 24 * 3600;
        const std::time_t now = std::time(nullptr);
        engine::ReplaceFile(folder / "clock.txt",
                            std::to_string(day + day / 2 + minute * 60 + second - int(now % day)));
        Give("Energy 10");  // whatever is given, the clock is set before
    }
    /// Until that player has been told so often.
    template <class Record>
    static Record Await(const Caller& who, std::size_t number = 1) {
        while (who.Pushed<Record>().size() < number) Caller::Listen();
        return who.Pushed<Record>()[number - 1];
    }
    struct Owned {
        AInventoryComponent bag;
        ASkillComponent skills;
        std::int64_t gold = 0, diamonds = 0;
        int skillPoints = 0, level = 0;

        int Count(int item) const { return bag.GetItemCountsByItemID(item); }
    };
    /// His parameters, as the player was told.
    std::shared_ptr<AAvatarClient> Told() {
        caller.Ask(CGHeartBeatRequestData{});
        const auto told = std::make_shared<AAvatarClient>();
        for (const auto& params : caller.Pushed<ParamUpdateList>()) {
            for (const ParamUpdate& param : params.lParams) told->SetParamValue(param);
        }
        return told;
    }
    int Number(ParamName name) { return Told()->GetIntParamValue(name); }
    /// As the player was told.
    Owned Me() {
        const auto told = Told();
        Owned me;
        for (const auto& bag : caller.Pushed<GCBagCellUpdateData>()) me.bag.OnReceiveInventoryUpdate(bag);
        const auto opened = caller.Pushed<GCBagUnlockCellResultData>();
        if (!opened.empty()) me.bag.CurrentCellCount = opened.back().iTotalCellNum;
        for (const auto& skills : caller.Pushed<GCSkillUpdateData>()) me.skills.OnReceiveSkillUpdate(skills);
        me.gold = told->GetGold();
        me.diamonds = told->GetMoney();
        me.skillPoints = told->GetSkillPoint();
        me.level = told->GetLevel();
        return me;
    }
    void FillBag() {
        const AInventoryComponent bag = Me().bag;
        Give(fmt::format("item 410011 {}", bag.CurrentCellCount - int(bag.AllCells().size())));
    }

    LocalServer server{folder};
    Caller caller{server.address + "/game"};
    std::int64_t avatar = 0;
};
