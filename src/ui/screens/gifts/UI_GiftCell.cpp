#include "ui/screens/gifts/UI_GiftCell.h"

#include <fmt/format.h>

#include "core/EventDefs.h"
#include "core/Factory_UI.h"
#include "data/Utils_MoneyFormate.h"
#include "model/AAvatarClient.h"
#include "results/LevelEvents.h"

void UI_GiftCell::FirstFrame() {
    Listen(EventDefs::ParamUpdateEvent, &UI_GiftCell::RefreshState);
    Listen(EventDefs::PayLottleResult, &UI_GiftCell::RefreshState);
    Listen(EventDefs::DailyCheckEvent, &UI_GiftCell::RefreshState);
    Listen(EventDefs::OneDayGiftCount, &UI_GiftCell::RefreshState);
    Listen(EventDefs::DailySigninEvent, &UI_GiftCell::RefreshState);
    RefreshState();
}

void UI_GiftCell::RefreshState() {
    const int waiting = StaticFuns::GetBtnStateNum(State);
    Show("Label01", waiting > 0);
    SetText("Label01", waiting > 99 ? "99+" : std::to_string(waiting));
}

void UI_GiftHub::FirstFrame() {
    OnClick("Buttons_VIP", &UI_GiftHub::OnVIP);
    Listen(EventDefs::ParamUpdateEvent, &UI_GiftHub::RefreshVip);
    RefreshVip();
}

void UI_GiftHub::AddBadge(std::string_view tab, BtnStateType state) {
    Find(tab)->GetOrAdd<UI_GiftCell>()->State = state;
}
void UI_GiftHub::RefreshVip() { SetText("vipLvLabel", fmt::format("VIP {}", Me().GetVipLevel())); }

void UI_GiftHub::OnVIP() {
    OnCloseUI();
    Factory_UI::CreateUI(E_UIVIP);
}

ItemCounts KnownItems(std::span<const std::pair<int, int>> items) {
    ItemCounts known;
    for (const auto& [id, count] : items) {
        const AContentBase* const item = FindItem(id);
        if (item) known.emplace_back(item, count);
    }
    return known;
}

ItemLook LookOfGift(const AContentBase& item, int count) {
    return {Utils_MoneyFormate::GetFormatedIntValue(count), LevelOf(item)};
}

void ShowGifts(const Cell& screen, std::string_view list, const ItemCounts& gifts) {
    ShowItems(screen, list, gifts, LookOfGift);
}

void ShowGiftRow(const Cell& cell, const GiftRow& row) {
    cell.SetText("Day", row.title);
    cell.Show("Mark", row.isNext);
    cell.Show("Take", row.state == DayRewards::State::Open);
    cell.Show("Taken", row.state == DayRewards::State::Taken);
    ShowGifts(cell, "Rewards", RewardsForMe(row.reward.rewardItems));
}
