/*
 * Shows the player's astral stones and passes his wishes on to the server: drawing, merging,
 * moving, wearing and buying. No handler changes a stone itself. They send requests through
 * AClientApis, and when an event reports a change, Refresh reads everything anew from the client's
 * component. While a dialog or the popup is open, the stones concerned are kept as copies in
 * grows, usedUp and shown; IsStillThere compares a copy with its place before a request is made
 * from it.
 */
#include "ui/screens/astral/UI_Astral.h"

#include <numeric>

#include "core/InitValueDefs.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "protocol/astral.h"
#include "results/Tips.h"
#include "toolkit/UITweener.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Controls.h"
#include "ui/framework/Items.h"
#include "ui/framework/Prices.h"
#include "ui/framework/UI_Pager.h"
#include "ui/framework/UI_SystemTip.h"
#include "ui/screens/astral/UIDragDropItemEx.h"

using namespace InitValueDefs;
using engine::Color;

namespace {

const AAstralComponent& Stones() { return Me().astralComponentClient; }
bool IsWorn(int position) { return position >= AstralEquipStartCellNo && position <= AstralEquipMaxCellNum; }
// Drawn stones end where the bag begins, so the temporary places must be numbered directly below
// those of the bag.
bool IsDrawn(int position) { return position >= AstralTempBagStartCellNo && position < AstralBagStartCellNo; }

/// The lists of places, with the positions that they show.
struct Places {
    const char* list;
    int first, count;
};
// AstralEquipMaxCellNum is a count here but the last position in IsWorn; the two agree when worn
// places are numbered from 1.
constexpr Places shownPlaces[] = {{"Grid", AstralTempBagStartCellNo, AstralTempBagInitCellNum},
                                  {"Left", AstralEquipStartCellNo, AstralEquipMaxCellNum},
                                  {"Right", AstralBagStartCellNo, AstralBagInitCellNum}};

/// Tells the player when he may not.
bool IsAllowed(EVipWelfare welfare) {
    const int needed = AVipDataLoader::Instance().GetMinVipLvWithWelfare(welfare);
    if (Me().GetVipLevel() >= needed) return true;
    OnlineSubsystem::vipNotEnough(needed);
    return false;
}

/// Of names, by quality. The frames have the same; those of other items stand for the fifth and sixth the other way
/// round.
constexpr Color colors[] = {{1, 1, 1, 1},           {0, 1, 0, 1},      {0.4f, 0.7f, 1, 1},    {1, 0, 1, 1},
                            {1, 0.965f, 0.561f, 1}, {1, 0.498f, 0, 1}, {1, 0.188f, 0.188f, 1}};

void SetQuality(const Cell& cell, const char* label, int quality) {
    // Quality is an index from 0 to 6. With any other value the label keeps the colour it has.
    if (quality < 0 || quality >= int(std::size(colors))) return;
    const engine::Ref<UILabel> name = cell.Find<UILabel>(label);
    name->color = name->bottomColor = colors[quality];
}

std::string QualityFrame(int quality) {
    // Qualities 0 to 3 become frames 1 to 4, 4 becomes 6, 5 stays 5, and 6 becomes 7.
    return StaticFuns::QualityFrame(quality == 4 ? 6 : quality == 5 ? 5 : quality + 1);
}

}  // namespace

void UI_Astral::FirstFrame() {
    OnClick("Button01_normal", &UI_Astral::OnAstralGold);
    OnClick("Button01_zuanshi", &UI_Astral::OnAstralDiamond);
    OnClick("Button_Juexing", &UI_Astral::OnAutoGenerate);
    OnClick("Button_Hecheng", &UI_Astral::OnMerge, EOTUpgradeType::TempBag);
    OnClick("Button_OTJuexing", &UI_Astral::OnMerge, EOTUpgradeType::Bag);
    for (const char* const tab : {"Button_Cangku", "Button_Zhanxing"}) OnClick(tab, &UI_Astral::Refresh);
    OnClick("Tip_Button_Close", &UI_Astral::OnBtnClose);
    OnClick("Buttons_depot", &UI_Astral::OnBtnDepot);
    SetText("Label_zuanshi", TemplateLocalText::Format("cost200diamond", cDiamondAstralCost));
    Find<TweenTransform>("UI_FX")->onFinished.emplace_back(*this, &UI_Astral::OnTweenFxFinished);
    Listen(EventDefs::AstralUpdateEvent, &UI_Astral::OnAstralUpdate);
    Listen(EventDefs::AstralOTUpgrade, &UI_Astral::Refresh);
    Listen(EventDefs::AstralEquipCell, &UI_Astral::Refresh);
    Listen(EventDefs::AstralExchange, &UI_Astral::Refresh);
    OnChange<UI_Pager>("Pages", &UI_Astral::RefreshShopDatas);
    // The events only report changes, so the first picture has to be drawn here.
    Refresh();
}

/// What was drawn flies from its step of the ladder to its place, and shows there when it arrives.
void UI_Astral::OnAstralUpdate(const AstralUpdateEvent& event) {
    using enum AstralUpdateEvent::Cause;
    // Read before Refresh, which may move step to the level that the draw led to. The flight has
    // to start from the step on which the player drew.
    const int from = event.cause == CreateDiamond ? AstralDiamondLevel : step;
    Refresh();
    if (event.cause != CreateDiamond && event.cause != CreateGold) return;
    // ShowPlace gives the cells these names, so Refresh has to come first. The position is read
    // only after a draw, and the list must not be empty then.
    const engine::Ref<engine::Node> place = node.Find(fmt::format("Place{}", event.updatePos.front()), true);
    if (!place) return;  // there is more room than is shown
    const engine::Ref<TweenTransform> flight = Find<TweenTransform>("UI_FX");
    flight->from = Find(fmt::format("Button_Lingwu0{}", from));
    flight->to = place;
    flight->node.SetActive(true);
    flight->Replay();
    // Refresh has already put the stone there. It is hidden until OnTweenFxFinished refreshes once
    // more; otherwise it would be seen twice during the flight.
    Cell(*place).Hide("DropToBag");
}

void UI_Astral::OnTweenFxFinished() {
    Hide("UI_FX");
    Refresh();
}

void UI_Astral::Refresh() {
    for (const auto& [list, first, count] : shownPlaces) {
        std::vector<int> positions(static_cast<std::size_t>(count));
        // Positions run on from the first: first 10 and count 3 give 10, 11 and 12.
        std::iota(positions.begin(), positions.end(), first);
        FillList(list, positions, [this](const Cell& cell, int position) { ShowPlace(cell, position); });
    }
    ShowVipMark(*this, "yijian_VIP", EVipWelfare::OnekeyAstral);
    ShowVipMark(*this, "zuanshi_VIP", EVipWelfare::CanAstralUseDiamond);
    RefreshAstralLevel();
    const std::string points = std::to_string(Stones().PointValue);
    SetText("Label_jifen", points);
    SetText("Label_scoreSc", GetText("zhanxingscore") + points);
    RefreshShopDatas();
}

// ---- drawing

/// The step on which the player stands is lit. A level beyond the ladder changes nothing there.
void UI_Astral::RefreshAstralLevel() {
    constexpr int steps = 5;
    const int level = Stones().CurrentLevel;
    const bool isOnLadder = level >= 1 && level <= steps;
    // Beyond the ladder, step keeps its last value. After level 3, a level of 6 leaves the third
    // button lit, and a flight still starts from a button that exists.
    if (isOnLadder) step = level;
    for (int each = 1; each <= steps && isOnLadder; ++each) {
        const Cell button = *Find(fmt::format("Button_Lingwu0{}", each));
        const bool isHere = each == step;
        button.Show("Sprite01", !isHere);
        button.Show("Sprite02", isHere);
        // All steps get the same handler, but only the lit one can be hit.
        button.Root().Get<engine::Collider>()->SetEnabled(isHere);
        OnClick(button, &UI_Astral::OnAstralGold);
    }
    // Asks for the level itself and not for step, so the price can change even when the lights
    // don't.
    const AAstralCreateData* const rule = AAstralDataLoader::Instance().LookupAstralCreateData(level);
    if (rule) SetText("Label_needgold", TemplateLocalText::Format("zhanxingxiaohao", rule->iConsumeGold));
}

void UI_Astral::OnAstralGold() { AClientApis::AstralCreateGoldRequest(Stones().CurrentLevel); }

void UI_Astral::OnAstralDiamond() {
    if (IsAllowed(EVipWelfare::CanAstralUseDiamond)) AClientApis::AstralCreateDiamondRequest();
}

void UI_Astral::OnAutoGenerate() {
    if (!IsAllowed(EVipWelfare::OnekeyAstral)) return;
    // Nothing is sent yet; the request goes out from DrawMany, once the dialog calls it.
    UI_SystemTip::CreateTip(GetText("stars_draw_question"), {*this, &UI_Astral::DrawMany});
}
void UI_Astral::DrawMany() { AClientApis::AstralOTCreateRequest(); }

void UI_Astral::OnAutoCompound(EOTUpgradeType where) { AClientApis::AstralOTUpgradeRequest(where); }

void UI_Astral::OnMerge(EOTUpgradeType where) {
    const bool isKept = where == EOTUpgradeType::Bag;
    const auto stones = isKept ? Stones().AllBagAstral() : Stones().AllTempBagAstral();
    const AAstral* const best = Stones().LookupAstralByPosition(isKept ? Stones().GetPosOfBestAstralInBag()
                                                                       : Stones().GetPosOfBestAstralInTempBag());
    // Counts what a merge would use up: everything but the best stone and those at the highest
    // level. Of four stones, with one other at AstralMaxLevel, the question names two. The best is
    // recognised by its address, so both lookups have to yield the component's own objects.
    const auto usedUp = std::ranges::count_if(
        stones, [&](const AAstral* each) { return each != best && each->Level < AstralMaxLevel; });
    if (usedUp == 0 || !best) return OnAutoCompound(where);  // the server says why not
    UI_SystemTip::CreateTip(TemplateLocalText::Format("stars_merge_question", best->data->sName, usedUp),
                            {*this, &UI_Astral::OnAutoCompound, where});
}

// ---- places

void UI_Astral::ShowPlace(const Cell& cell, int position) {
    cell.Root().name = fmt::format("Place{}", position);
    cell.Root().GetOrAdd<UIDragDropTrigger>()->astralPosition = position;
    const AAstral* const stone = Stones().LookupAstralByPosition(position);
    // A place that is not open yet counts as locked only while it is empty, so a stone that lies
    // there is shown all the same.
    const bool isLocked = IsWorn(position) && !Stones().CheckIfEquipPosValid(position) && !stone;
    cell.Show("Sprite_Lock", isLocked);
    cell.SetText("open_lv", isLocked ? TemplateLocalText::Format(
                                           "njikaifang", AAstralComponent::GetStartLevelByEquipCellNum(position))
                                     : "");
    // Set before the early return, so that a cell whose stone is gone doesn't go on showing it.
    cell.Show("DropToBag", stone && stone->data);
    if (!stone || !stone->data) return;
    // Refresh may fill the same cell many times; this way it gets no second drag component.
    cell.Find("DropToBag")->GetOrAdd<UIDragDropItemEx>();
    OnClick(cell, "DropToBag", &UI_Astral::OnItemClick, position);
    if (cell.Has("Label_Pickup")) OnClick(cell, "Label_Pickup", &UI_Astral::OnPickup, position);
    cell.SetSprite("Sprite_content", stone->data->sIcon);
    cell.SetSprite("Sprite_quality", QualityFrame(stone->Quality()));
    cell.SetText("Label_type", fmt::format("{}\n{}", stone->data->sName, LevelMark(stone->Level)));
    SetQuality(cell, "Label_type", stone->Quality());
}

void UI_Astral::OnDrop(const AAstral& stone, int position) {
    if (const AAstral* const other = Stones().LookupAstralByPosition(position)) {
        grows = *other;
        // The stone that lies on the target grows, and the dragged one is used up. Both are copied
        // because the answer comes later, when the component may hold others.
        usedUp = stone;
        UI_SystemTip::CreateTip(TemplateLocalText::Format("AstralUpgradeConfirm", stone.data ? stone.data->sName : ""),
                                {*this, &UI_Astral::AstralUpgradeConfirm});
        return;
    }
    const int from = stone.BagPosition;
    // Two worn places or two unworn ones make a plain move. Otherwise the target decides: dropping
    // on a worn place puts the stone on, dropping elsewhere takes it off.
    if (IsWorn(from) == IsWorn(position)) {
        AClientApis::AstralMoveRequest(from, position);
    } else if (IsWorn(position)) {
        AClientApis::AstralEquipRequest(from, position);
    } else {
        AClientApis::AstralUnequipRequest(from, position);
    }
}

void UI_Astral::AstralUpgradeConfirm() {
    // The request carries only positions. If either stone has moved or changed since the question,
    // the same numbers could use up a different one.
    if (!IsStillThere(grows) || !IsStillThere(usedUp)) return;
    AClientApis::AstralUpgradeRequest(grows.BagPosition, usedUp.BagPosition);
}

// ---- the popup

void UI_Astral::OnItemClick(int position) {
    const AAstral* const stone = Stones().LookupAstralByPosition(position);
    if (stone && stone->data) ShowPopup(*stone);
}

void UI_Astral::OnPickup(int position) { AClientApis::AstralPickupRequest(position); }

void UI_Astral::ShowPopup(const AAstral& stone) {
    shown = stone;
    Show("TipsPanel");
    SetText("ZX_Name", fmt::format("{} {}", stone.data->sName, LevelMark(stone.Level)));
    SetQuality(*this, "ZX_Name", stone.Quality());
    SetText("ZX_Shuxing", fmt::format("{} +{}{}", GetText(stone.PropName()), stone.PropValue(),
                                      stone.PropName() == "critdam" ? "%" : ""));
    // Without level data the needed amount is shown as 0, as in 30/0.
    SetText("ZX_EXP", fmt::format("{}/{}", stone.Exp, stone.levelData ? stone.levelData->iUpgradeExp : 0));
    SetText("ZX_DESC", stone.data->sDesc);
    // The button is absent for worn stones, works for drawn ones, and is shown but disabled for
    // the rest.
    Show("Buttons_depot", !IsWorn(stone.BagPosition));
    StaticFuns::EnableObject(Find("Buttons_depot"), IsDrawn(stone.BagPosition));  // others are kept, or to be bought
}

void UI_Astral::OnBtnDepot() {
    // The stones may have changed while the popup was open; then it just closes.
    if (IsStillThere(shown)) AClientApis::AstralPickupRequest(shown.BagPosition);
    OnBtnClose();
}

// ---- the shop

void UI_Astral::RefreshShopDatas() {
    constexpr int maxPerPage = 6;
    const auto& goods = TemplateAstralShop::Instance().GetShopDatas();
    // The pager calls this function again when it changes, so turning a page redraws the goods
    // without a full Refresh.
    FillList("Grid_List", Find<UI_Pager>("Pages")->PageOf(goods, maxPerPage),
             [this](const Cell& cell, const auto& row) {
                 const AAstralData* const stone = AAstralDataLoader::Instance().LookupAstralData(int(row.iContentID));
                 // Set both ways, since a cell hidden for goods without data may be needed again
                 // on the next page.
                 StaticFuns::ShowObject(cell.Root(), bool(stone));
                 if (!stone) return;
                 cell.SetSprite("Icon03", QualityFrame(stone->iQuality));
                 cell.SetSprite("Icon01", stone->sIcon);
                 cell.SetText("Label_goodsName", stone->sName);
                 ShowPrice(cell, "Label_cost", {int(EMoneyType::AstralPoint), row.iExchangePoint});
                 // Two different numbers: the popup looks a stone up by its astral id, while
                 // buying takes the product id of the shop's row.
                 OnClick(cell, &UI_Astral::OnGoodsClick, stone->iAstralID);
                 OnClick(cell, "Btn_goumai", &UI_Astral::OnBtnBuy, row.iProductID);
             });
}

void UI_Astral::OnBtnBuy(int productID) {
    AClientApis::AstralExchangeRequest(CGAstralExchangeRequest::EExchangeType::PointValue, productID);
}

/// As it is when it is new.
void UI_Astral::OnGoodsClick(int astralID) { ShowPopup(AAstral(astralID, 1, 0, 0)); }
