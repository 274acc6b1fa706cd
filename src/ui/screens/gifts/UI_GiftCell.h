// What the screens of gifts have in common.
#pragma once

#include "data/Activities.h"
#include "model/DayRewards.h"
#include "model/MyAvatar.h"
#include "ui/framework/Items.h"

/// On a tab: how much waits behind it, on its badge "Label01".
class UI_GiftCell : public UI_Page {
public:
    BtnStateType State{};

    void FirstFrame() override;

private:
    void RefreshState();
};

/// Gathers gifts behind tabs, with the way to the VIP levels.
class UI_GiftHub : public UI_Base {
public:
    void FirstFrame() override;

protected:
    void AddBadge(std::string_view tab, BtnStateType state);

private:
    void RefreshVip();
    void OnVIP();
};

/// Those that the tables know, whoever can use them; RewardsForMe (ui/framework/Items.h) gives the player's own.
ItemCounts KnownItems(std::span<const std::pair<int, int>> items);
/// "15K", "Lv5"
ItemLook LookOfGift(const AContentBase& item, int count);
/// The list gets a row for each of them that looks so.
void ShowGifts(const Cell& screen, std::string_view list, const ItemCounts& gifts);

/// A row of a list of rewards that come one after the other, as the part DayRewards has them.
struct GiftRow {
    std::string title;
    const ARewardData& reward;
    DayRewards::State state;
    bool isNext = false;
};
void ShowGiftRow(const Cell& cell, const GiftRow& row);
