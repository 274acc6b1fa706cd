// The screens before and after a fight for the towers.
#include "ScreenStage.h"
#include "core/EventDefs.h"
#include "core/EventListener.h"
#include "protocol/towers.h"
#include "ui/screens/pvp/UI_PVPTower_End.h"

namespace {

using namespace ParamNameDefs;

// Tests here set the avatar's record or hand over the fighters of both camps, then compare the
// texts and head pictures on the tower screens. Gwen, number 7, is the player. Heads reads a panel
// from its first place to its last, so the order in which fighters are seated is tested along with
// who they are.
class TowerScreens : public ScreenStage {
protected:
    static GCCheckAvatarParamNotify Fighter(std::int64_t id, const char* name, int profession) {
        return {.avatarName = name, .avatarLv = 20, .avatarContentID = profession, .avatarID = id};
    }
    std::vector<std::string> Heads(const std::string& panel) const {
        std::vector<std::string> heads;
        // Hidden cells are skipped, so the length of the result is the number of places that can
        // be seen. A place without a fighter still counts, with the picture TX0.
        for (const Node& cell : At(panel)->Children()) {
            if (cell->IsActive()) heads.push_back(cell->Find("Sprite_name", true)->Get<UISprite>()->spriteName);
        }
        return heads;
    }
    using Words = std::vector<std::string>;
};

TEST_F(TowerScreens, TheRecordIsShownInWholeNumbers) {
    // No battles must give 0% without a division by zero. Two wins of three are 66.7%, cut off to
    // 66. Three fights a day are allowed, so five fought today give 0 left and not -2.
    const struct {
        int battles, won, today;
        const char *rate, *left;
    } cases[] = {{0, 0, 0, "0%", "3"}, {3, 2, 1, "66%", "2"}, {4, 4, 5, "100%", "0"}};
    for (const auto& each : cases) {
        me.SetParamValue(PvpTowerBattleCount, each.battles);
        me.SetParamValue(PvpTowerWinCount, each.won);
        me.SetParamValue(TowerPvpDailyCount, each.today);
        Open(E_UIPVPTower);
        EXPECT_EQ(TextAt("Label_Winrate"), each.rate);
        EXPECT_EQ(TextAt("Label_c"), each.left);
    }
}

TEST_F(TowerScreens, TheHeadsOfBothCampsTakeTheirPlaces) {
    Open(E_UIPVPTower);
    EXPECT_EQ(Heads("Child_Friend"), (Words{"Head01", "TX0", "TX0"}));
    Click("ButtonsPipei");
    EXPECT_FALSE(At("ButtonsPipei")->Get<engine::Collider>()->IsEnabled());
    Run(0.3f);
    EXPECT_EQ(Texts("Child_Enery", "Label_State"), Words(3, "Looking for players.."));
    // Gwen comes second in her camp's data, yet her head must stay in the first place with the
    // others after her. The head's number follows the profession. The other camp has one fighter
    // of three, so two places keep TX0 and their waiting text.
    me.activityManager.SetMultiPkAvatars(
        {.avatarsCamp1 = {Fighter(8, "Ann", 2), Fighter(7, "Gwen", 1), Fighter(9, "Mira", 3)},
         .avatarsCamp2 = {Fighter(10, "Max", 3)}});
    EventListener::Instance().DispatchEvent(EventDefs::PvPTower);
    Run(0.5f);
    EXPECT_EQ(Heads("Child_Friend"), (Words{"Head01", "Head02", "Head03"}));
    EXPECT_EQ(Heads("Child_Enery"), (Words{"Head03", "TX0", "TX0"}));
    EXPECT_EQ(Texts("Child_Enery", "Label_State")[0], "");
    EXPECT_NE(Texts("Child_Enery", "Label_State")[1], "") << "he is still to be found";
}

TEST_F(TowerScreens, TheWinnersStandFirst) {
    // Names are looked up by id. Ann is made known here, while 99 stays unknown and has to give a
    // blank name instead of stopping the display.
    me.otherAvatarComponentClient.AddAvatar(Fighter(8, "Ann", 2));
    // Gwen's camp is the first. When the second one wins, she moves to the other panel, which
    // shows that Child_Friend holds the losers then: the panels go by who won, not by who is a
    // friend.
    for (const int winner : {1, 2}) {
        Open(E_UIPVPTowerEnd);
        screen->Get<UI_PVPTower_End>()->ShowResult(
            {.datas1 = {{7, 120, 3, 1}}, .datas2 = {{8, 20, 1, 3}, {99, 5, 0, 0}}, .winCamp = winner, .gold = 500}, {});
        Run(0.1f);
        EXPECT_EQ(Texts(winner == 1 ? "Child_Friend" : "Child_Enery", "Label_name")[0], "Gwen");
        EXPECT_EQ(Texts(winner == 1 ? "Child_Enery" : "Child_Friend", "Label_name"), (Words{"Ann", "", ""}));
        EXPECT_EQ(TextAt("Label_jifen"), "");
        EXPECT_EQ(TextAt("Label_yuanbao"), "500");
        EXPECT_EQ(TextAt("Label_sw"), "0");
    }
}

}  // namespace
