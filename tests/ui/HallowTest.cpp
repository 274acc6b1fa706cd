// The holy workshop and its shop: what they list, foretell and offer. All figures are reckoned by hand from the tables.
#include "ListeningServer.h"
#include "LogCapture.h"
#include "ScreenStage.h"
#include "data/ItemRules.h"
#include "data/Shops.h"
#include "protocol/bag.h"
#include "results/GrowthEvents.h"
#include "toolkit/UIInput.h"
#include "ui/screens/growth/UI_Hallow.h"
#include "ui/screens/shops/UI_BatchBuy.h"

namespace {

constexpr int stone = 300501;

class Hallow : public ScreenStage {
protected:
    static constexpr std::int64_t wings = 7801, sword = 7802, spareWings = 7803;

    Hallow() {
        me.SetParamValue(ParamNameDefs::Level, 30);
        me.SetParamValue(ParamNameDefs::Gold, 9990);
        SetPiece(wings, 450102, 3);
        SetPiece(sword, 461003, 10);
        SetPiece(spareWings, 450101, 0);
        me.SetParamValue("Slot_wing", wings);
        SetBag({{1, sword, 461003, 1}, {2, spareWings, 450101, 1}, {3, stone, stone, 12}, {4, 300205, 300205, 1}});
    }
    void SetBag(std::vector<GCBagCellUpdateData::GCCell> cells) {
        me.inventoryComponentClient.OnReceiveInventoryUpdate({50, std::move(cells)});
    }
    static void SetPiece(std::int64_t id, int content, int level) {
        const auto& item = *APropDataLoader::Instance().Find<AEquipContent>(content);
        const auto value = [](const char* name, int number) {
            return ParamUpdate{ParamIndex::getParamIndex(name), std::to_string(number)};
        };
        AEquipmentManagerClient::Instance().UpdateEquipment(
            id,
            {value("cid", content), value("StrengthenLevel", level), value("EquipCurQuality", int(item.m_ePropQuality)),
             value("phyatt", item.m_iPhyAtt + 3 * level), value("skiatt", item.m_iSkillAtt),
             value("hp", item.m_iHp + 30 * level), value("DiamondSlot0", 0), value("DiamondSlot1", 0)},
            true);
    }
    std::string TextIn(const char* panel, const char* name) const { return TextAt(At(panel)->Find(name, true)); }
    bool IsEnabled(const char* button) const { return At(button)->Get<engine::Collider>()->IsEnabled(); }
    void Choose(int cell) {
        SendClick(*At("Tabs_eqlist")->Child(cell + 1));
        Run(0.1f);
    }
};

TEST_F(Hallow, ListsWhatIsWornFirstAndFifteenAPage) {
    std::vector<GCBagCellUpdateData::GCCell> cells{{1, sword, 461003, 1}};
    for (int i = 0; i < 14; ++i) {
        SetPiece(8000 + i, 450101, i);
        cells.push_back({i + 2, 8000 + i, 450101, 1});
    }
    SetBag(cells);
    const LogCapture log;
    Open(E_UIHallow);
    std::vector<std::string> levels{"+3", ""};
    for (int i = 1; i < 14; ++i) levels.push_back(fmt::format("+{}", i));
    EXPECT_EQ(Texts("Tabs_eqlist", "Label_lv"), levels);
    EXPECT_EQ(TextAt("Label_Page"), "1/2");
    Click("Buttons_arrowright");
    levels.assign(15, "");
    levels[0] = "+10";
    EXPECT_EQ(Texts("Tabs_eqlist", "Label_lv"), levels);
    Click("05Table_shop");
    EXPECT_EQ(TextAt("Label_Page"), "0/0");
    Choose(0);  // nothing is there
    EXPECT_EQ(log.Lines(), std::vector<std::string>());
}

TEST_F(Hallow, ForetellsWhatAStrengtheningTakesAndBrings) {
    Open(E_UIHallow);
    const struct {
        int cell;
        const char *gold, *stones, *values, *gains, *rate;
        bool isEnabled;
    } cases[] = {
        {0, "[ff0000]60000[-]", "[00ff00]12/4[-]", "Attack: 32\nMagic: 23\nHealth: 320\n", "+3\n+3\n+30\n",
         "Chance: 79%", true},
        {1, "[ff0000]10000[-]", "[00ff00]12/1[-]", "Attack: 12\nMagic: 12\nHealth: 120\n", "+2\n+2\n+20\n",
         "Chance: 100%", true},
        {2, "", "", "", "", "", false},  // as high as it can be
    };
    for (const auto& each : cases) {
        Choose(each.cell);
        EXPECT_EQ(TextIn("Tab01_qianghua", "Eq_need"), each.gold) << each.cell;
        EXPECT_EQ(TextAt("Eq_qianghua02"), each.values);
        EXPECT_EQ(TextAt("Eq_qianghua02_1"), each.gains);
        EXPECT_EQ(TextAt("Label_rate"), each.rate);
        EXPECT_EQ(IsEnabled("But_qianghua"), each.isEnabled) << "whatever the gold";
        if (*each.stones) {
            EXPECT_EQ(TextIn("Eq_NeedItem", "Label_num"), each.stones);
        }
    }
    EXPECT_FALSE(IsShown("Eq_NeedItem"));
    Choose(0);
    SendClick(*At("Eq_xhgailv")->Find("Checkbox"));
    EXPECT_EQ(TextAt("Label_rate"), "Chance: 79% [ff0000]+20%[-]");
    EXPECT_EQ(TextAt("Label_risk"), "Failure: back to +2");
    SetBag({{3, stone, stone, 3}, {4, 0, 0, 0}});
    EventListener::Instance().DispatchEvent(EventDefs::BagUpdateEvent, {});
    Run(0.1f);
    EXPECT_EQ(TextAt("Label_rate"), "Chance: 79%") << "the charm is gone";
    EXPECT_FALSE(IsEnabled("But_qianghua"));
}

TEST_F(Hallow, EachTabKeepsAChoiceOfItsOwn) {
    Open(E_UIHallow);
    Click("02Table_xiangqian");
    EXPECT_FALSE(IsShown("Label_power"));
    Choose(0);
    EXPECT_EQ(Texts("Storelist", "LabelLv").size(), 2u);
    // 29 attack, 20 magic and 190 health.
    const std::int64_t power = StaticFuns::CalcPower({{"phyatt", 29}, {"skiatt", 20}, {"hp", 290}});
    EXPECT_EQ(TextAt("Label_all"), std::to_string(power));
    Choose(2);
    EXPECT_EQ(Texts("Storelist", "LabelLv").size(), 1u) << "those of the other piece are gone";
    Click("03Table_jinjie");
    Choose(1);
    EXPECT_EQ(TextIn("Tab03_jinjie", "Label_from"), "Attack: 10\nMagic: 10\nHealth: 100\n");
    EXPECT_EQ(TextIn("Tab03_jinjie", "Label_to"), "Attack: 35\nMagic: 35\nHealth: 350\n");
    EXPECT_EQ(TextIn("Tab03_jinjie", "Eq_note"), "Level [ff0000]0/10[-]");
    EXPECT_EQ(TextIn("Eq_Needed", "Eq_note"), "[00ff00]12/10[-]");
    Click("02Table_xiangqian");
    EXPECT_EQ(TextIn("Tab02_xiangqian", "Eq_name"), "Holy Sword");
    screen->Get<UI_Hallow>()->SwitchTab(UI_Hallow::HallowTab::Upgrade);
    Run(0.1f);
    EXPECT_TRUE(IsShown("Tab03_jinjie") && !IsShown("Tab02_xiangqian"));
}

TEST_F(Hallow, MaterialsAreMadeAsOftenAsTheyLast) {
    Open(E_UIHallow);
    Click("04Table_Hecheng");
    EXPECT_FALSE(IsEnabled("Button_hecheng"));
    Choose(0);
    EXPECT_EQ(TextIn("Tab04_hecheng", "Eq_note"), "[00ff00]12/5[-]");
    EXPECT_EQ(TextIn("Eq_Selectedto", "Eq_name"), "");
    EXPECT_EQ(TextIn("Tab04_hecheng", "Eq_need"), "10000");
    Click("ButtonsMax");
    EXPECT_EQ(At("InputSaleNum")->Get<UIInput>()->Value(), "2");
    SetBag({{3, 0, 0, 0}});
    EventListener::Instance().DispatchEvent(EventDefs::CompositeEvent, GCCompositeResult::EResult::Success);
    Run(0.1f);
    EXPECT_FALSE(IsEnabled("Button_hecheng"));
    EXPECT_EQ(TextIn("Tab04_hecheng", "Eq_need"), "0");
}

TEST_F(Hallow, TheShopSellsWhatThePlayerCanUse) {
    Open(E_UIHallow);
    Click("05Table_shop");
    EXPECT_EQ(Texts("shop", "Label_cost"), (std::vector<std::string>{"300", "900", "2700", "8000", "40", "40"}));
    SendClick(*At("Arrow")->Child(2));
    Run(0.1f);
    EXPECT_EQ(Texts("shop", "Label_cost"),
              (std::vector<std::string>{"60", "3/0 owned", "10/0 owned", "20/0 owned", "30/0 owned", "40/0 owned"}));
}

class HallowShop : public Hallow, protected ListeningServer {};

TEST_F(HallowShop, SellsSeveralForTheDiamondsThatThereAre) {
    me.SetParamValue(ParamNameDefs::Money, 250);
    ANormalGoodsData goods{.goodsID = 41, .goodsName = "Charm of Luck", .costType = 1, .costPrice = 60};
    const auto open = [&] {
        UI_BatchBuy::Open(goods);
        Run(0.1f);
        screen = Factory_UI::GetUI(E_UIBatchBuy);
    };
    open();
    EXPECT_EQ(TextAt("Describe_chushou"), "Price in diamonds: 60");
    Click("ButtonsMax");
    EXPECT_EQ(TextAt("Describe_chushou"), "Price in diamonds: 240");
    Click("Buttonsadd");
    EXPECT_EQ(TextAt("Describe_chushou"), "Price in diamonds: 240");
    At("InputSaleNum")->Get<UIInput>()->SetValue("");
    EXPECT_EQ(TextAt("Describe_chushou"), "Price in diamonds: 60") << "an empty field means one";
    Click("Buttons_quip01");
    EXPECT_FALSE(Factory_UI::GetUI(E_UIBatchBuy));

    me.SetParamValue(ParamNameDefs::Money, 50);
    open();
    Click("ButtonsMax");
    EXPECT_EQ(TextAt("Describe_chushou"), "Price in diamonds: 60");
    Click("Buttons_quip01");
    EXPECT_TRUE(Factory_UI::GetUI(E_UIBatchBuy)) << "he is told that he has too little";
    EXPECT_TRUE(Factory_UI::GetUI(E_UISYSTEMTIP));
}

}  // namespace
