#include "ui/screens/company/UI_Rank.h"

#include "actors/ModelManager.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "net/Connection.h"
#include "protocol/people.h"
#include "toolkit/Markup.h"
#include "toolkit/UIControls.h"
#include "ui/framework/Controls.h"

namespace {

constexpr int rowsPerPage = 10, mostPages = 10, onPodium = 3;

constexpr struct {
    ETopType ranks;
    const char *button, *value;
} choices[] = {{ETopType::TopOfLevel, "Buttons_01Level", "dengji"},
               {ETopType::TopOfFightPower, "Buttons_02Battle", "zhandouli"},
               {ETopType::TopOfArena, "Buttons_03PVP", "lianshengcishu"},
               {ETopType::TopOfDevilCity, "Buttons_04Money", "zuigaocengshu"}};

}  // namespace

void UI_Rank::FirstFrame() {
    for (const auto& [ranks, button, value] : choices) {
        OnClick(button, &UI_Rank::Choose, ranks);
        Find<UIToggle>(button)->SetValue(ranks == mChoice);
    }
    OnClick("Buttons_More", &UI_Rank::SetView, false);
    OnClick("Button_back", &UI_Rank::SetView, true);
    OnClick("Buttons_arrowleft", &UI_Rank::Turn, -1);
    OnClick("Buttons_arrowright", &UI_Rank::Turn, 1);
    Listen(EventDefs::ParamUpdateEvent, &UI_Rank::ShowMine);
    Listen(EventDefs::RankEvent, &UI_Rank::OnRankCB);
    Listen(EventDefs::MyRankEvent, &UI_Rank::OnMyRankCB);
    ShowMine();
    ProcessRankLists({});
    Choose(mChoice);
}

void UI_Rank::ShowMine() {
    const AAvatarClient& me = Me();
    SetText("MyLevel", std::to_string(me.GetLevel()));
    SetText("MyPower", std::to_string(me.GetFightPower()));
    SetText("MyFloor", std::to_string(me.GetCurTowerCount()));
}

void UI_Rank::Choose(ETopType ranks) {
    mChoice = ranks;
    wantedPage = 1;
    AskForRanks();
    AskForMyRank();
}

void UI_Rank::SetView(bool isPodium) {
    showAvatar = isPodium;
    Show("MoreBattle", !showAvatar);
    Show("Playerlist", showAvatar);
    Show("Button_back", !showAvatar);
    Show("Buttons_More", showAvatar);
    wantedPage = 1;
    AskForRanks();
}

void UI_Rank::Turn(int by) {
    if (mPage + by < 1 || mPage + by > mostPages || (by > 0 && !isFull)) return;
    wantedPage = mPage + by;
    AskForRanks();
}

void UI_Rank::AskForRanks() {
    AskAgainUnless(AClientApis::TopRequest(mChoice, wantedPage, showAvatar ? onPodium : rowsPerPage),
                   &UI_Rank::AskForRanks);
}

void UI_Rank::AskForMyRank() { AskAgainUnless(AClientApis::TopMyRankRequest(mChoice), &UI_Rank::AskForMyRank); }

/// An answer may come late: then the player has other ranks, or another page, in mind.
void UI_Rank::OnRankCB(const GCTopResult& ranks) {
    if (ranks.eTopType != mChoice || net::IsOwed<CGTopRequest>()) return;
    if (showAvatar) {
        ProcessRankAvatars(ranks.topItems);
    } else {
        ProcessRankLists(ranks.topItems);
    }
}

void UI_Rank::OnMyRankCB(const GCTopMyRankResult& mine) {
    if (mine.eTopType != mChoice) return;
    SetText("Label_My", fmt::format("{}: {}", GetText("paiming"), mine.iRank));
}

void UI_Rank::ProcessRankLists(const Players& players) {
    mPage = wantedPage;  // whatever the ranks say: several may share one
    isFull = players.size() >= std::size_t(rowsPerPage);
    SetText("Label_Page", std::to_string(mPage));
    StaticFuns::EnableObject(Find("Buttons_arrowleft"), mPage > 1);
    StaticFuns::EnableObject(Find("Buttons_arrowright"), isFull && mPage < mostPages);
    const auto choice = std::ranges::find(choices, mChoice, [](const auto& each) { return each.ranks; });
    SetText("Label_03", choice == std::end(choices) ? "" : GetText(choice->value));
    FillList("Gridlist", players, [this](const Cell& row, const GCTopResult::TopItem& player) {
        row.SetText("Label_Level", std::to_string(player.iRank));
        row.SetText("Label_name", PlainText(player.sNickName));
        row.SetText("Label_count", std::to_string(player.iParam));
        OnClick(row, &UI_Rank::OnCheckAvatar, player.iAvatarID);
    });
}

void UI_Rank::ProcessRankAvatars(const Players& players) {
    for (std::size_t place = 0; place < std::size_t(onPodium); ++place) {
        const Cell podium = *Find(fmt::format("BG00{}", place + 1));
        const bool isTaken = place < players.size();
        Show(fmt::format("BG00{}", place + 1), isTaken);
        Show(fmt::format("Label0{}", place + 1), !isTaken);
        if (!isTaken) continue;
        const GCTopResult::TopItem& player = players[place];
        const auto suit = [&](std::size_t which) {
            return which < player.curSuits.size() ? player.curSuits[which] : 0;
        };
        podium.SetText("Label_name", PlainText(player.sNickName));
        OnClick(podium, "Buttons_Battle", &UI_Rank::OnCheckAvatar, player.iAvatarID);
        ModelManager::InitModelWithSuit(podium.Find("Avata01"), SuitPack(player.iContentID, suit(0), suit(1), suit(2)));
    }
}

void UI_Rank::OnCheckAvatar(std::int64_t avatarID) { AClientApis::CheckAvatarParamRequest(avatarID); }
