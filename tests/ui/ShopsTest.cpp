// The shops and exchanges: what they offer, at which price, and what they say when there is too little.
#include "ScreenStage.h"
#include "core/Events.h"
#include "data/Shops.h"
#include "protocol/shops.h"
#include "results/Tips.h"
#include "toolkit/UIInput.h"
#include "ui/framework/Prices.h"
#include "ui/screens/shops/UI_FastBuy.h"

namespace {

using Names = std::vector<std::string>;

// Tests here open the shop, fast-buy and exchange screens, press their buttons and read back label
// texts or what the listening Ear was told last. The Ear keeps one tip and one offer, and the next
// event of that kind overwrites them. A test that must tell a new tip from an equal older one has
// to clear it first, as Buy does.
class Shops : public ScreenStage {
protected:
    class Ear : public engine::Component {
    public:
        void Hear(const SystemTipEvent& tip) { heard = tip.sTips; }
        void HearOffer(const FastBuyEvent& event) { offer = event; }
        std::string heard;
        // Starts with the type None, so an offer that was never heard can't pass for a real one.
        FastBuyEvent offer{FastBuyEvent::BuyType::None, 0};
    };

    Shops() {
        ear = engine::CreateNode("Ear")->Add<Ear>();
        EventListener::Instance().RegistEventListener(EventDefs::SystemTipEvent, *ear, &Ear::Hear);
        EventListener::Instance().RegistEventListener(EventDefs::FastBuyEvent, *ear, &Ear::HearOffer);
    }
    // Fills place 1 of the bag with one stack, using the content number as the stack's own id too.
    // This changes the client's data without sending BagUpdateEvent; a test with an open screen
    // sends that itself.
    void SetBag(int item, int count) {
        me.inventoryComponentClient.OnReceiveInventoryUpdate({50, {{1, item, item, count}}});
    }
    /// What he hears when he tries to buy the first of the shown goods.
    std::string Buy() {
        // Without this, a tip from an earlier purchase would look like the answer to this one.
        ear->heard = "";
        // The goods begin at child 1. This press only brings up the question; the purchase goes on
        // when it is confirmed in the tip window below.
        SendClick(*At("Goods")->Child(1)->Find("buyBtn"));
        Run(0.1f);
        SendClick(*Factory_UI::GetUI(E_UISYSTEMTIP)->Find("Buttons_quip01", true));
        Run(0.1f);
        return ear->heard;
    }

    engine::Ref<Ear> ear;
};

TEST_F(Shops, EachTabHasTheGoodsForThePlayersProfession) {
    // The exchange asks for three of these, so two give a red "3/2 owned": first what is needed,
    // then what he has.
    SetBag(140001, 2);
    screen = Factory_UI::CreateUI(E_UISHOP);
    screen->Send("defaultShop", 3);
    Run(0.1f);
    constexpr std::size_t exchange = 7;
    Names costs = Texts("Goods", "labelGoodCost");
    // Cuts off whatever follows the exchange at index 7. A shorter list would be padded with empty
    // strings and so still fail the comparison.
    costs.resize(exchange + 1);
    EXPECT_EQ(costs, (Names{"300", "900", "2700", "8000", "40", "40", "60", "[ff0000]3/2 owned"}));
    EXPECT_EQ(Texts("Goods", "buyLabel").back(), "Exchange");
    SetBag(140001, 3);
    // The shop is already open and has to take the new count from this event: 3 of 3 turns the
    // text green.
    EventListener::Instance().DispatchEvent(EventDefs::BagUpdateEvent, {});
    Run(0.1f);
    EXPECT_EQ(Texts("Goods", "labelGoodCost")[exchange], "[00ff00]3/3 owned");
    Click("Tab4");
    EXPECT_EQ(Texts("Goods", "labelGoodName"),
              (Names{"Holy Stone", "Ruby 1", "Emerald 1", "Scroll of Lessons", "Smithing Plan"}));
    EXPECT_EQ(Buy(), "notEnoughPrestige");
}

TEST_F(Shops, RandomGoodsAreShownAsTheServerHasDrawnThem) {
    // The flag says whether a good is sold out: good 2 stays in the list with 0 left and no
    // button. Number 999 belongs to no known good and gets no row, so three entries give two
    // names.
    me.randomShopComponentClient.ReceivedGoodsList({{{1, false}, {2, true}, {999, false}}});
    Open(E_UISHOP);
    EXPECT_FALSE(IsShown("refreshBtn"));
    Click("Tab6");
    EXPECT_TRUE(IsShown("refreshBtn"));
    EXPECT_FALSE(IsShown("Pages"));
    EXPECT_EQ(Texts("RandomGoods", "labelGoodName"), (Names{"Holy Stone", "Weapon Rune"}));
    EXPECT_EQ(Texts("RandomGoods", "Label_num"), (Names{"2", "0"}));
    EXPECT_TRUE(At("RandomGoods")->Child(1)->Find("buyBtn"));
    EXPECT_FALSE(At("RandomGoods")->Child(2)->Find("buyBtn")) << "sold out";

    // Both purses are filled so that a lack of money can't be the reason for the refusal below.
    for (const auto purse : {ParamNameDefs::Money, ParamNameDefs::Gold}) me.SetParamValue(purse, 100000);
    SendClick(*At("RandomGoods")->Child(1)->Find("buyBtn"));
    Run(0.1f);
    // The question about good 1 is still open when this new list arrives without it. Confirming
    // must look at the present list, not at the one that was shown when the button was pressed.
    me.randomShopComponentClient.ReceivedGoodsList({{{2, false}}});
    // Click searches in the current screen, so the tip window has to become that before its button
    // can be pressed.
    screen = Factory_UI::GetUI(E_UISYSTEMTIP);
    Click("Buttons_quip01");
    EXPECT_EQ(ear->heard, "noThisGood") << "others have taken its place since the question";
}

TEST_F(Shops, PricesInAstralPointsAreComparedWithThose) {
    // The row below is put into shop 6, and the screen is sent 5 to open it: the number sent is
    // one lower than the one in the table.
    constexpr int bossShop = 6, points = int(EMoneyType::AstralPoint);
    // Instance() gives out a const loader, hence the cast. The loader is shared beyond this test,
    // which is why the templates are loaded again at the end.
    const_cast<ANormalShopDataLoader&>(ANormalShopDataLoader::Instance())
        .OnAddData({9999, "Wish", 160003, points, 3, 1, bossShop});
    me.astralComponentClient.PointValue = 4;
    screen = Factory_UI::CreateUI(E_UISHOP);
    screen->Send("defaultShop", 5);
    Run(0.1f);
    // The price of 3 stands against the 4 points set above, not against a count in the bag.
    EXPECT_EQ(Texts("Goods", "labelGoodCost").back(), "[00ff00]3/4 owned");
    TemplateManager::LoadAtOnce();
}

TEST_F(Shops, BeforeThePlayerPaysHeLearnsThePriceAndWhyItMayBeOfNoUse) {
    constexpr int royalSword = 410031, sword = 410011, wings = 450102, crown = 461023, ruby = 200101;
    // Puts a piece on in two steps: the equipment manager learns what the id stands for, then the
    // slot's parameter is set to that id. The quality is the item's own, so comparisons with goods
    // rest on the item tables.
    const auto wear = [&](std::int64_t id, ParamName place, int content) {
        const int quality = int(FindItem(content)->m_ePropQuality);
        const std::vector<ParamUpdate> params{{ParamNameDefs::ContentID.index, std::to_string(content)},
                                              {ParamNameDefs::EquipCurQuality.index, std::to_string(quality)}};
        AEquipmentManagerClient::Instance().UpdateEquipment(id, params, true);
        me.SetParamValue(place, id);
    };
    me.SetParamValue(ParamNameDefs::Level, 30);
    wear(901, ParamNameDefs::Slot_weapon, royalSword);
    wear(902, ParamNameDefs::Slot_wing, wings);
    // This sword lies in the bag while the wings are worn. Both must lead to "You have one
    // already".
    me.inventoryComponentClient.OnReceiveInventoryUpdate({50, {{1, 903, sword, 1}}});
    constexpr int diamonds = int(EMoneyType::Diamond), crystal = 300502, emerald = 200501;
    // The kind of a price is either a money type or the content number of an item, and the wording
    // differs: "60 diamonds", but "Holy Crystal x30". The crown needs level 60 and the player has
    // 30, so the last case tells him that before he pays.
    const struct {
        int item;
        Price price;
        const char* question;
    } cases[] = {
        {ruby, {diamonds, 60}, "Buy it x1 for 60 diamonds?"},
        {ruby + 3, {diamonds, 60}, "Buy it x1 for 60 diamonds?\nTakes the place of Ruby 3"},
        {emerald, {int(EMoneyType::Prestige), 40}, "Buy it x1 for 40 prestige?\nNothing that you wear has room for it"},
        {wings, {diamonds, 900}, "Buy it x1 for 900 diamonds?\nYou have one already"},
        {sword, {diamonds, 20}, "Buy it x1 for 20 diamonds?\nYou have one already"},
        {wings - 1, {diamonds, 300}, "Buy it x1 for 300 diamonds?\nYou wear a finer one"},
        {crown, {crystal, 30}, "Buy it x1 for Holy Crystal x30?\nNeeds level 60"},
    };
    for (const auto& each : cases) EXPECT_EQ(PurchaseQuestion(each.item, "it", 1, each.price), each.question);
}

TEST_F(Shops, WhatIsMissingIsOfferedAtOnce) {
    constexpr int card = 100160;
    // Opens the window anew and hands it the event, as the tests have no other listener that would
    // do so.
    const auto offer = [&](const FastBuyEvent& event) {
        screen = Factory_UI::CreateUI(E_UIFASTBUY);
        screen->Send("RefreshUIWithData", event);
        Run(0.1f);
    };
    const auto count = [&] { return At("InputSaleNum")->Get<UIInput>()->Value(); };
    // Cards cost 3 each, so 8 is enough for two and one short of the price of three.
    me.SetParamValue(ParamNameDefs::Money, 8);
    SetBag(card, 2);
    // He wants 5 and has 2, so the event that the Ear receives is for 3.
    UI_FastBuy::Offer(card, 5);
    Run(0.1f);
    FastBuyEvent cards = ear->offer;
    offer(cards);
    EXPECT_EQ(TextAt("Content"), "Lottery Card: you need 3 more.");
    EXPECT_EQ(count(), "3") << "also when he has too little";
    EXPECT_EQ(TextAt("diamond"), "9");
    // The most he can pay for is 8 / 3, rounded down to 2. One more makes 9, which the button
    // allows and the confirmation refuses.
    Click("ButtonsMax");
    EXPECT_EQ(count(), "2");
    Click("Buttonsadd");
    Click("Buttons_quip01");
    EXPECT_EQ(ear->heard, "notEnoughDiamond");
    EXPECT_FALSE(Factory_UI::GetUI(E_UIFASTBUY));

    // The same event with an item that can't be bought this way: the window gives a tip and closes
    // without a click.
    cards.itemId = 140001;
    offer(cards);
    EXPECT_EQ(ear->heard, "noThisGood");
    EXPECT_FALSE(Factory_UI::GetUI(E_UIFASTBUY));

    me.SetParamValue(ParamNameDefs::VIPLevel, 6);  // three a day
    // One of the three is used up, so 3 - 1 = 2 are left and the largest count is 2, for 20
    // diamonds.
    me.SetParamValue(ParamNameDefs::BuyZentroLevelCount, 1);
    const FastBuyEvent runs(FastBuyEvent::BuyType::ElitelBuyType, 1);
    offer(runs);
    Click("ButtonsMax");
    EXPECT_EQ(count(), "2");
    EXPECT_EQ(TextAt("diamond"), "20");
    EXPECT_EQ(TextAt("Content"), "VIP 6 can buy 3 more runs a day. You can still buy 2.");
    // The one run already bought now exceeds an allowance of 0. The difference of -1 must not turn
    // into a count: the field goes away and the button is switched off.
    me.SetParamValue(ParamNameDefs::VIPLevel, 0);  // it was lent
    offer(runs);
    EXPECT_FALSE(IsShown("Count"));
    EXPECT_FALSE(At("Buttons_quip01")->Get<engine::Collider>()->IsEnabled());
}

TEST_F(Shops, ExchangesTellTheirPriceAndHowOftenTheyAreLeft) {
    me.SetParamValue(ParamNameDefs::Level, 30);
    me.SetParamValue(ParamNameDefs::VIPLevel, 4);  // five a day
    // Two of five are used, which leaves the 3 shown below.
    me.SetParamValue(ParamNameDefs::ExchargeGoldCount, 2);
    Open(E_UIEXCHANGE);
    EXPECT_EQ(TextAt("lastCount"), "3");
    EXPECT_EQ(TextAt("lastCost"), "4");
    EXPECT_EQ(TextAt("lastResult"), "150860");
    EXPECT_EQ(TextAt("maxGold"), "100000");
    // No frame passes between this change and the click, so the refusal has to come from the
    // parameter itself; the number read before was still 3.
    me.SetParamValue(ParamNameDefs::ExchargeGoldCount, 5);
    Click("exchangeBtn");
    EXPECT_EQ(ear->heard, "notEnoughCount");
}

TEST_F(Shops, TheWayToDiamondsClosesWhatIsInItsWay) {
    Open(E_UISHOP);
    // Created without becoming the current screen. The click below must go to the window opened
    // last.
    Factory_UI::CreateUI(E_UIFASTBUY);
    Open(E_UIDiamondNotEnough);
    Click("Buttons_quip01");
    for (const int closed : {E_UISHOP, E_UIFASTBUY, E_UIDiamondNotEnough}) EXPECT_FALSE(Factory_UI::GetUI(closed));
    EXPECT_TRUE(Factory_UI::GetUI(E_UIPayment));
}

}  // namespace
