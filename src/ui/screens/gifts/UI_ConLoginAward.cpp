/*
 * Shows seven days of login gifts and lets the player take the next one. Clicks and server events
 * all end in Refresh, which redraws from the player's parameters and `chosen`.
 */
#include "ui/screens/gifts/UI_ConLoginAward.h"

#include "core/ApiDateTime.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "protocol/gifts.h"
#include "ui/screens/gifts/UI_GiftCell.h"

namespace {

constexpr std::array days{1, 2, 3, 4, 5, 6, 7};

int DaysTaken() { return Me().GetIntParamValue(ParamNameDefs::DailyCheckNum); }

}  // namespace

void UI_ConLoginAward::FirstFrame() {
    OnClick("Button_Day", &UI_ConLoginAward::OnBtnGetAward);
    Listen(EventDefs::DailyCheckEvent, &UI_ConLoginAward::Refresh);
    Listen(EventDefs::ParamUpdateEvent, &UI_ConLoginAward::Refresh);
    // Opens on the next day to take: after three that is day 4, and after all seven it stays at 7.
    chosen = std::clamp(DaysTaken() + 1, days.front(), days.back());
    Refresh();
}

void UI_ConLoginAward::Refresh() {
    const int taken = DaysTaken();
    const bool wasHereToday =
        ApiDateTime::WasToday(std::uint64_t(Me().GetInt64ParamValue(ParamNameDefs::DailyCheckTime)));
    // Today counts even before its gift is taken: with three taken, the last of them yesterday,
    // this says 4.
    SetText("Label_AcumDays", TemplateLocalText::Format("login_days", wasHereToday ? taken : taken + 1));
    FillList("Grids", days, [&](const Cell& row, int day) {
        row.Root().name = fmt::format("Buttons0{}", day);
        row.SetText("Day", TemplateLocalText::Format("welfare_day", day));
        row.Show("Got", day <= taken);
        row.SetChosen(day == chosen);
        OnClick(row, &UI_ConLoginAward::Choose, day);
    });
    const ADailyCheckData* const day = TemplateDailyCheck::Instance().GetDailyCheckData(chosen);
    ShowGifts(*this, "Girdaward", day ? KnownItems(day->vipRewards.rewardItems) : ItemCounts());
    Show("Sprite_Geted", chosen <= taken);
    // Only the day right after the last one taken can be fetched, and only one a day: with three
    // taken, day 4 from tomorrow if the third was today.
    Show("Button_Day", day && chosen == taken + 1 && !wasHereToday);
}

void UI_ConLoginAward::Choose(int day) {
    chosen = day;
    Refresh();
}

void UI_ConLoginAward::OnBtnGetAward() { AClientApis::DailyCheckRequest(); }
