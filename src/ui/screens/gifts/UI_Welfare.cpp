#include "ui/screens/gifts/UI_Welfare.h"

#include "core/GameConfig.h"
#include "data/Texts.h"
#include "model/AAvatarClient.h"
#include "protocol/gifts.h"
#include "results/LevelEvents.h"
#include "results/Tips.h"
#include "toolkit/UIControls.h"
#include "toolkit/UIInput.h"
#include "toolkit/UILayout.h"
#include "toolkit/UIScrollView.h"
#include "ui/framework/Widgets.h"

using DayRewards::State;

namespace {

struct WelfareTab {
    const char* button;
    BtnStateType badge;
};
constexpr WelfareTab welfareTabs[] = {{"Button05_zaixian", BtnStateType::OnlineReward},
                                      {"Button04_jihuoma", BtnStateType::ActivityCode},
                                      {"Button03_qiandao", BtnStateType::DailyCheck},
                                      {"Button03_7days", BtnStateType::DailySign7}};

}  // namespace

void UI_Welfare::Declare(engine::Declaration& declare) { declare.Answer("defaultIndex", &UI_Welfare::SetTab); }

void UI_Welfare::FirstFrame() {
    UI_GiftHub::FirstFrame();
    using enum Tab;
    for (const Tab each : {Online, Code, DailyCheck, DailySignin}) {
        const auto& [button, badge] = welfareTabs[int(each)];
        AddBadge(button, badge);
        OnClick(button, &UI_Welfare::Open, each);
    }
    const bool hasCodes = GameConfig::GetRemote("jihuoma") == "1";
    Cell::Show(welfareTabs[int(Code)].button, hasCodes);
    OnClick("btnFetchExternalActivation", &UI_Welfare::OnFetchExternalActivation);
    Find<UIInput>("lebelExternalActivationKey")->onSubmit = {{*this, &UI_Welfare::OnFetchExternalActivation}};
    Listen(EventDefs::ParamUpdateEvent, &UI_Welfare::Refresh);
    Listen(EventDefs::OneDayGiftCount, &UI_Welfare::Refresh);
    Listen(EventDefs::DailyCheckEvent, &UI_Welfare::Refresh);
    Listen(EventDefs::DailySigninEvent, &UI_Welfare::Refresh);
    if (tab < Online || tab > DailySignin || (tab == Code && !hasCodes)) tab = Online;
    Find<UIToggle>(welfareTabs[int(tab)].button)->SetValue(true);
    Open(tab);
}

void UI_Welfare::Open(Tab opened) {
    tab = opened;
    Refresh();
    if (tab == Tab::DailyCheck || tab == Tab::DailySignin) After(0, &UI_Welfare::MovePosition);
}

void UI_Welfare::Refresh() {
    const TemplateDailyCheck& days = TemplateDailyCheck::Instance();
    switch (tab) {
        case Tab::Online:
            return FillList("Gifts", AOneDayGiftDataLoader::Instance().GetAllData(),
                            [this](const Cell& cell, const AOneDayGiftData& gift) { ShowGift(cell, gift); });
        case Tab::DailyCheck:
            return FillList("CheckDays", days.GetAllDailyCheckData(),
                            [this](const Cell& cell, const ADailyCheckData& day) { ShowCheckIn(cell, day); });
        case Tab::DailySignin:
            return FillList("SigninDays", days.GetAllDailySigninData(),
                            [this](const Cell& cell, const ADailyCheckData& day) { ShowSignIn(cell, day); });
        case Tab::Code: return;
    }
}

/// To the first day that he hasn't taken. When he can take it now, the one before stays in sight.
void UI_Welfare::MovePosition() {
    constexpr float rowHeight = 110;
    const bool isCheckIn = tab == Tab::DailyCheck;
    const TemplateDailyCheck& tables = TemplateDailyCheck::Instance();
    const auto& days = isCheckIn ? tables.GetAllDailyCheckData() : tables.GetAllDailySigninData();
    const auto stateOf = [isCheckIn](const ADailyCheckData& day) {
        return (isCheckIn ? DayRewards::OfCheckIn : DayRewards::OfSignIn)(Me(), day.iDay,
                                                                          ATimeManagerClient::TotalSeconds());
    };
    const auto next = std::ranges::find_if(days, [&](const auto& day) { return stateOf(day) != State::Taken; });
    const bool isOpen = next != days.end() && stateOf(*next) == State::Open;
    const auto row = int(next - days.begin()) - isOpen;
    Find(isCheckIn ? "CheckDays" : "SigninDays")->Get<UIArrangement>()->Reposition();
    const engine::Ref<UIScrollView> view = Find<UIScrollView>(isCheckIn ? "DailyCheck" : "DailySignin");
    const float toLast = float(days.size()) * rowHeight - view->node.Get<UIPanel>()->clip.y;
    view->ResetPosition();
    view->MoveRelative({0, std::clamp(float(row) * rowHeight, 0.f, std::max(toLast, 0.f)), 0});
}

// ---- rows

void UI_Welfare::ShowGift(const Cell& cell, const AOneDayGiftData& gift) {
    const AOneDayGiftData* const next =
        AOneDayGiftDataLoader::Instance().GetData(Me().GetIntParamValue(ParamNameDefs::OneDayGiftCount));
    const bool isNext = next && next->minute == gift.minute;
    const std::int64_t left = isNext ? StaticFuns::SecondsToGift(gift) : 0;
    const State others = next && next->minute < gift.minute ? State::Locked : State::Taken;
    const State state = !isNext ? others : left < 1 ? State::Open : State::Locked;
    ShowGiftRow(cell, {TemplateLocalText::Format("onlineMin", gift.minute), gift.lRewards, state, isNext});
    OnClick(cell, "Take", &UI_Welfare::OnFetchReward);
    cell.Show("Time", left > 0);
    if (left < 1) return;
    const engine::Ref<UI_Countdown> countdown = cell.Find("Time")->GetOrAdd<UI_Countdown>();
    countdown->onEnd = {engine::Binding<>(*this, &UI_Welfare::Refresh)};
    countdown->SetSeconds(double(left));
}

void UI_Welfare::ShowCheckIn(const Cell& cell, const ADailyCheckData& day) {
    const bool isNext = day.iDay == Me().GetIntParamValue(ParamNameDefs::DailyCheckNum) + 1;
    ShowGiftRow(cell, {TemplateLocalText::Format("welfare_day", day.iDay), day.vipRewards,
                       DayRewards::OfCheckIn(Me(), day.iDay, ATimeManagerClient::TotalSeconds()), isNext});
    OnClick(cell, "Take", &UI_Welfare::OnCheck);
}

void UI_Welfare::ShowSignIn(const Cell& cell, const ADailyCheckData& day) {
    ShowGiftRow(cell, {TemplateLocalText::Format("welfare_day", day.iDay), day.vipRewards,
                       DayRewards::OfSignIn(Me(), day.iDay, ATimeManagerClient::TotalSeconds())});
    OnClick(cell, "Take", &UI_Welfare::OnSignin, day.iDay);
}

// ---- what the player does

void UI_Welfare::OnFetchReward() { AClientApis::FetchOneDayGiftRequest(); }
void UI_Welfare::OnCheck() { AClientApis::DailyCheckRequest(); }
void UI_Welfare::OnSignin(int day) { AClientApis::DailySigninRequest(day, ""); }

void UI_Welfare::OnFetchExternalActivation() {
    std::string code = Find<UIInput>("lebelExternalActivationKey")->Value();
    for (char& letter : code) letter = char(std::toupper(static_cast<unsigned char>(letter)));
    if (code.empty()) return CommonTip("code_missing");
    AClientApis::ExternalActivationRequest(code);
}
