// What all screens share: names that the layout lacks, lists, pages, prices, and the tips of items.
#include "LogCapture.h"
#include "Stage.h"
#include "core/Factory_UI.h"
#include "data/ItemRules.h"
#include "model/AAvatarClient.h"
#include "model/AEquip.h"
#include "model/MyAvatar.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Items.h"
#include "ui/framework/Prices.h"
#include "ui/framework/UI_Pager.h"
#include "ui/screens/character/UI_Tooltip_Equip.h"

using engine::Ref;

namespace {

/// A shop with a list of two columns, a pager, and a button that its layout forgot.
class UI_Stall : public UI_Base {
public:
    // Two to a page make three pages, the last with one row.
    std::vector<int> goods{10, 20, 30, 40, 50};
    // Gets an entry for each call of Buy, so a row bound twice would show up as a price bought
    // twice.
    std::vector<int> bought;

    void FirstFrame() override {
        // The node is missing on purpose: this has to end in a line in the log, not stop the
        // bindings after it.
        OnClick("Forgotten", &UI_Stall::Refresh);
        OnChange<UI_Pager>("Pages", &UI_Stall::Refresh);
        Refresh();
    }
    void Refresh() {
        FillList("Goods", Find<UI_Pager>("Pages")->PageOf(goods, 2), [this](const Cell& row, int price) {
            // Fails in the middle of filling, to show that the other rows are still filled and
            // bound.
            if (price == 20) throw std::runtime_error("sold out");
            row.SetText("Price", std::to_string(price));
            // Runs again at each refresh on rows that may be bound already, so it has to replace
            // the old handler and its price.
            OnClick(row, &UI_Stall::Buy, price);
        });
    }
    void Buy(int price) { bought.push_back(price); }
};

class SharedPieces : public Stage {
protected:
    SharedPieces() { AGameClient::myAvatar().reinit(7, "Gwen", 1); }

    static Node Add(const char* name, const Node& parent) { return engine::CreateNode(name, parent); }
    static std::string TextAt(const Node& screen, const char* name) {
        return screen->Find(name, true)->GetBelow<UILabel>(true)->text;
    }
    // Opens a tip for a kind of item. The data is complete before the first frame, in which the
    // tip can read it. A held count of -1 stands for an item that isn't shown from the bag.
    Node OpenTip(int kind, std::int64_t contentID, int held = -1, int position = 0) {
        const Node tip = Factory_UI::CreateUI(kind);
        const auto item = tip->Add<Data_Item>();
        item->SetContentId(contentID);
        item->NumInBag = held;
        item->PosIndex = position;
        item->Id = 1;
        Run(0.04f);
        return tip;
    }
};

TEST_F(SharedPieces, AListIsFilledAnewWithoutBuyingTwiceAndARowThatFailsCostsItself) {
    const LogCapture log;
    const Node screen = Add("Stall", screens), pages = Add("Pages", screen);
    Add("Price", Add("row", Add("Goods", screen)))->Add<UILabel>();
    // The order matters: the tests turn the page by clicking child 2, the node "on".
    Add("back", pages);
    Add("number", pages)->Add<UILabel>();
    Add("on", pages);
    // Has to be there before the stall's first frame, which looks for it.
    pages->Add<UI_Pager>();
    const auto stall = screen->Add<UI_Stall>();
    Run(0.04f);
    // The first frame has filled the list already, so this is the second time.
    stall->Refresh();
    const Node list = screen->Find("Goods");
    const auto tap = [&](int row) { SendClick(*list->Child(row)); };
    // Child 0 is the row to copy, so the goods begin at 1.
    tap(1);
    EXPECT_EQ(stall->bought, std::vector<int>{10}) << "filled twice, bound once";
    EXPECT_TRUE(log.Has("sold out"));
    EXPECT_TRUE(log.Has("has no node \"Forgotten\""));

    SendClick(*pages->Child(2));
    EXPECT_EQ(TextAt(pages, "number"), "2/3");
    tap(1);
    tap(2);
    EXPECT_EQ(stall->bought, (std::vector<int>{10, 30, 40}));
    SendClick(*pages->Child(2));
    // One click more than there are pages, which must leave the last page in place.
    SendClick(*pages->Child(2));
    EXPECT_EQ(TextAt(pages, "number"), "3/3");
    EXPECT_EQ(list->ChildCount(), 2) << "the row to copy, and the last of the goods";
    // The goods shrink while page 3 is open, so the pager has to come back to a page that exists.
    stall->goods = {60};
    stall->Refresh();
    EXPECT_EQ(TextAt(pages, "number"), "1/1");
}

TEST_F(SharedPieces, PricesKnowWhatIsPaidWithAndWhetherThePlayerHasIt) {
    AAvatarClient& me = AGameClient::myAvatar();
    me.SetParamValue(ParamNameDefs::Gold, 500);
    me.SetParamValue(ParamNameDefs::Cookie, 3);
    me.inventoryComponentClient.OnReceiveInventoryUpdate({25, {{5, 100001, 100001, 4}}});
    struct Case {
        Price price;
        bool isAffordable;
        const char *icon, *tip;
    };
    // Types 1, 2 and 7 are paid from the player's own values, 100001 is an item counted in the
    // bag, and 0 costs nothing. Having exactly the price is enough, as with 500 gold and with 4 of
    // the item.
    for (const Case& each :
         {Case{{2, 500}, true, "gold", "notEnoughGold"}, Case{{1, 1}, false, "diamond", "notEnoughDiamond"},
          Case{{7, 4}, false, "cookie", "NotEnoughCookie"}, Case{{100001, 4}, true, "rune_armor", "BuyNotEnoughItem"},
          Case{{0, 0}, true, "", ""}}) {
        EXPECT_EQ(each.price.IsAffordable(), each.isAffordable) << each.price.costType;
        EXPECT_EQ(each.price.Icon(), each.icon);
        EXPECT_STREQ(each.price.ShortageTip(), each.tip);
    }
}

TEST_F(SharedPieces, ACellWithoutAKnownItemHasNoTip) {
    const Node cell = Add("cell", screens);
    StaticFuns::AddTooltip(*cell, 100001);
    SendClick(*cell);
    EXPECT_TRUE(Factory_UI::GetUI(E_UIITEMTIP));
    // Closed first, so that the last check can tell whether the second click opened it again.
    Factory_UI::CloseUI(E_UIITEMTIP);
    // An unknown item must also take away the handler of the first call, or the click would still
    // open the old tip.
    StaticFuns::AddTooltip(*cell, 1);
    SendClick(*cell);
    EXPECT_FALSE(Factory_UI::GetUI(E_UIITEMTIP)) << "it would tell of the item before";
}

TEST_F(SharedPieces, AnItemsTipOffersWhatCanBeDoneWithIt) {
    struct Case {
        std::int64_t item;
        int held, position;
        bool hasButton;
        const char* text;
    };
    AGameClient::myAvatar().inventoryComponentClient.OnReceiveInventoryUpdate({25, {{1, 160001, 160001, 3}}});
    // The first two cases are the same item, once from the bag and once not: only the first offers
    // the button and tells the number held. The third is held 0 times and is greyed.
    for (const Case& each :
         {Case{160001, 3, 1, true, "You have 3"}, Case{160001, -1, 0, false, "climb"},
          Case{100001, 0, 2, false, "[cccccc]You have 0"}, Case{450101, -1, 0, true, "Attack + 10"}}) {
        const Node tip = OpenTip(E_UIITEMTIP, each.item, each.held, each.position);
        EXPECT_EQ(tip->Find("Buttons_quip", true)->IsActive(), each.hasButton) << each.item << " " << each.position;
        // Only a part is compared, since the description holds more text.
        EXPECT_NE(TextAt(tip, "ItemDes").find(each.text), std::string::npos) << TextAt(tip, "ItemDes");
    }
}

TEST_F(SharedPieces, AnEquipmentsTipTellsOfThePieceOrElseOfItsKind) {
    const auto value = [](const char* name, const char* text) {
        return ParamUpdate{ParamIndex::getParamIndex(name), text};
    };
    AEquipmentManagerClient::Instance().UpdateEquipment(
        77,
        {value("cid", "410001"), value("phyatt", "101"), value("SculptureAddPercent", "15"),
         value("SculptureCurrentLevel", "2"), value("StrengthenLevel", "9")},
        true);
    const Node tip = Factory_UI::CreateUI(E_UIEQUIPTIP);
    const auto item = tip->Add<Data_Item>();
    // Names a single piece. OpenTip sets a content ID instead, which stands for the kind.
    item->SetItemId(77);
    Run(0.04f);
    EXPECT_EQ(TextAt(tip, "Tips01_jichu"), "Attack  101(+15)");
    EXPECT_EQ(TextAt(tip, "Buttons_quip"), "Take off");
    EXPECT_TRUE(tip->Find("Tips03_diaoke"));
    EXPECT_FALSE(tip->Find("Tips02_baoshi")) << "no gems";

    std::vector<ParamUpdate> much{value("DiamondSlot0", "200101"), value("DiamondSlot1", "200101"),
                                  value("DiamondSlot2", "200101")};
    // Every battle stat and three gems make the tip as long as it can get here, to test how it is
    // laid out.
    for (const ParamName& stat : ParamNameDefs::sBattleParamName) much.push_back({stat.index, "240"});
    AEquipmentManagerClient::Instance().UpdateEquipment(77, much, true);
    const Node full = Factory_UI::CreateUI(E_UIEQUIPTIP);
    full->Add<Data_Item>()->SetItemId(77);
    Run(0.04f);
    const auto back = *BoundsOf(*full->Find("BG")), sections = *BoundsOf(*full->Find("1Tips_add"));
    EXPECT_LT(back.y, sections.y) << "nothing hangs out";
    // The height counts after scaling, so a long tip may be shrunk to fit.
    EXPECT_LE(back.height * full->localScale.y, 720) << "it fits into every window";

    // A mere kind is worn by nobody and has no sculpture, so the button and that section are
    // missing.
    const Node kind = OpenTip(E_UIEQUIPTIP, 410001);
    EXPECT_FALSE(kind->Find("Buttons_quip"));
    EXPECT_FALSE(kind->Find("Tips03_diaoke"));
    EXPECT_EQ(TextAt(kind, "Equip_Name"), "Old Sword");
}

TEST_F(SharedPieces, EquipmentOfOneColourHasOneWordForIt) {
    std::map<int, std::string> words;  // by the number of the colour's picture
    for (const auto& item : APropDataLoader::Instance().All()) {
        const auto* const piece = dynamic_cast<const AEquipContent*>(item.get());
        // Leaves out what isn't equipment, the types after boots, and white pieces, whose names
        // follow no such rule here.
        if (!piece || piece->m_eEquipType > EEquipType::boots || piece->m_ePropQuality == EPropQuality::White) continue;
        const std::string word = piece->m_sName.substr(0, piece->m_sName.find(' '));
        // try_emplace keeps the word that came first for a colour and returns it, so a later piece
        // with another word fails.
        EXPECT_EQ(words.try_emplace(StaticFuns::GetDetailedQuality(piece->m_ePropQuality), word).first->second, word);
    }
    // Also makes sure that the loop has compared something at all.
    EXPECT_EQ(words.size(), 6u);
}

}  // namespace
