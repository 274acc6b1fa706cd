#include "ui/screens/pvp/UI_PVPAttach.h"

#include "actors/Input_Ctr.h"
#include "core/ApiRandom.h"
#include "core/EventDefs.h"
#include "core/InitValueDefs.h"
#include "data/Honours.h"
#include "data/Texts.h"
#include "data/Utils_MoneyFormate.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "model/ATimeManagerClient.h"
#include "protocol/duels.h"
#include "toolkit/Markup.h"
#include "toolkit/UIText.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Controls.h"
#include "ui/framework/Items.h"
#include "ui/framework/UI_SystemTip.h"

namespace {

constexpr const char* RandomIcons[] = {"00D_zhanshi", "00D_cike", "Head03"};  // by profession, from 1 on
constexpr engine::Color lit{1, 1, 1, 1}, shadow{1 / 255.f, 1 / 255.f, 1 / 255.f, 1};

}  // namespace

/// While he waits here, the server hears nothing of his steps.
void UI_PVPAttach::FirstFrame() {
    constexpr int chest = 160031;
    OnClick("Button_Close", &UI_PVPAttach::OnPvPCloseUI);
    OnClick("ButtonsPipei", &UI_PVPAttach::OnMatch);
    OnClick("ButtonsLuandou", &UI_PVPAttach::OnLuanDou);
    OnClick("Buttons_LeftNum", &UI_PVPAttach::OnGouMai);
    for (const auto event : {EventDefs::PVPMatchResult, EventDefs::PVPImmeResult, EventDefs::PVPMatchSuc}) {
        Listen(event, &UI_PVPAttach::OnOpponent);
    }
    Listen(EventDefs::PVPStopMatch, &UI_PVPAttach::OnRefused);
    Listen(EventDefs::ParamUpdateEvent, &UI_PVPAttach::ShowMe);
    ShowMe();
    ShowHistory();
    SetText("Label_SelfRY", std::to_string(InitValueDefs::PVPWinRewardHonor));
    SetText("Label_SelfSW", std::to_string(InitValueDefs::PVPWinRewardPrestige));
    if (const AContentBase* const item = FindItem(chest)) ShowItem(*Find("ButtonsLingjiang"), *item);
    if (const engine::Ref<Input_Ctr> control = Input_Ctr::OfPlayer()) control->ExitMsgThread();
}

void UI_PVPAttach::Removed() {
    if (const engine::Ref<Input_Ctr> control = Input_Ctr::OfPlayer()) control->StartMsgThread();
}

// ---- what is known of both

void UI_PVPAttach::ShowMe() {
    const APVPComponent& record = Me().PVPComponentClient;
    const int honor = record.GetHonorValue();
    const APVPHonorData* const rank = TemplateJunxian::Instance().GetRank(honor);
    ShowRecord("Self", {.iContentID = Me().GetContentID(),
                        .sNickName = Me().AvatarName(),
                        .iLevel = Me().GetLevel(),
                        .iTotalTimes = record.GetTotalTimes(),
                        .iWinTimes = record.GetWinTimes(),
                        .iEscapeTimes = record.GetEscapeTimes(),
                        .iHonorValue = honor,
                        .iFightPower = Me().GetFightPower()});
    SetText("Label_SelfFightNum", std::to_string(record.GetHonorFightTimes()));
    SetText("Label_CurRY", fmt::format("{}/{}", honor, rank ? rank->m_iMaxHonor : honor));
    SetText("Label_CurSW", std::to_string(Me().GetPrestige()));
}

void UI_PVPAttach::ShowRecord(const char* who, const GCPVPAvatarInfo& info) {
    const int percent = info.iTotalTimes == 0 ? 0 : int(float(info.iWinTimes) / float(info.iTotalTimes) * 100);
    SetText(fmt::format("Label{}Name", who), PlainText(info.sNickName));
    SetText(fmt::format("Label_{}Level", who), std::to_string(info.iLevel));
    SetText(fmt::format("Label_{}Battlevalue", who), std::to_string(info.iFightPower));
    SetText(fmt::format("Label_{}Taopao", who), std::to_string(info.iEscapeTimes));
    SetText(fmt::format("Label_{}shenglv", who),
            TemplateLocalText::Format("pvpwinrate", percent, info.iWinTimes, info.iTotalTimes));
    if (const APVPHonorData* const rank = TemplateJunxian::Instance().GetRank(info.iHonorValue)) {
        SetText(fmt::format("Label_{}JunxianContent", who), rank->m_sMilitaryRank);
        SetSprite(fmt::format("Sprite_jx_{}", who), rank->m_sMilitaryResource);
    }
    const std::size_t profession = std::size_t(info.iContentID) - 1;
    if (profession < std::size(RandomIcons)) SetSprite(fmt::format("Sprite{}", who), RandomIcons[profession]);
}

void UI_PVPAttach::ShowHistory() {
    std::string lines;
    for (const HistoryItem& item : Me().PVPComponentClient.GetHistoryItems()) {
        const bool isMine = item.m_sOpponentName == Me().AvatarName();
        const char* const key = isMine        ? item.m_bWin ? "pvptiaozhanchenggong" : "pvptiaozhanshibai"
                                : item.m_bWin ? "pvpbeitiaozhanchenggong"
                                              : "pvpbeitiaozhanshibai";
        const int passed = int(ATimeManagerClient::TotalSeconds() - item.m_iFightTime);
        lines += TemplateLocalText::Format(key, Utils_MoneyFormate::GetFormatedTimeValue(passed, true),
                                           PlainText(item.m_sOpponentName)) +
                 "\n";
    }
    SetText("Label_Message", lines.substr(0, lines.find('\n')));
    const auto list = Find<UITextList>("Label_battle");
    list->Add(lines);
    list->ScrollBack(std::numeric_limits<float>::max());  // the latest come first
}

// ---- the search

void UI_PVPAttach::OnMatch() { Search(AClientApis::StartPVPMatchRequest, "ButtonsPipei", "ButtonsLuandou"); }
void UI_PVPAttach::OnLuanDou() { Search(AClientApis::StartPVPImmediatelyRequest, "ButtonsLuandou", "ButtonsPipei"); }

/// The same button ends it.
void UI_PVPAttach::Search(bool (*ask)(), const char* tapped, const char* other) {
    if (IsPending(&UI_PVPAttach::MatchPlay)) {
        if (!AClientApis::StopPVPMatchRequest()) return;
        StopSearch();
        return ShowButtons();
    }
    if (!ask()) return;
    button = tapped;
    caption = Find<UILabel>(button)->text;
    Hide(other);
    Every(0, 0.5f, &UI_PVPAttach::MatchPlay);
    Every(0, 0.2f, &UI_PVPAttach::GoRandomIamge);
}

/// False when there was none.
bool UI_PVPAttach::StopSearch() {
    const bool wasSearching = IsPending(&UI_PVPAttach::MatchPlay);
    Cancel(&UI_PVPAttach::MatchPlay);
    Cancel(&UI_PVPAttach::GoRandomIamge);
    return wasSearching;
}

/// As they were before the search.
void UI_PVPAttach::ShowButtons() {
    SetText(button, caption);
    StaticFuns::EnableObject(Find(button), true);
    for (const char* const each : {"ButtonsPipei", "ButtonsLuandou"}) Show(each);
}

void UI_PVPAttach::MatchPlay() {
    nMatchIndex = nMatchIndex % 3 + 1;
    SetText(button, GetText("pipeizhong") + std::string(std::size_t(nMatchIndex), '.'));
}

/// Now somebody, now only a shadow.
void UI_PVPAttach::GoRandomIamge() {
    const engine::Ref<UISprite> portrait = Find<UISprite>("SpriteOther");
    portrait->spriteName = RandomIcons[nIndex];
    portrait->color = ApiRandom::Instance().Next(2) == 0 ? lit : shadow;
    nIndex = (nIndex + 1) % int(std::size(RandomIcons));
}

// ---- the opponent

/// Until there is one the search goes on; whoever has given it up wants none any more.
void UI_PVPAttach::OnOpponent(const std::optional<GCPVPAvatarInfo>& opponent) {
    if (!opponent || !StopSearch()) return;
    ShowRecord("Other", *opponent);
    Find<UISprite>("SpriteOther")->color = lit;
    Show("Ready");
    TarId = opponent->iAvatarID;
    StaticFuns::EnableObject(Find(button), false);
    StaticFuns::GrayImage(*Find<UILabel>(button), true);  // it counts down
    Every(0, 1, &UI_PVPAttach::ReadyGo);
}

void UI_PVPAttach::ReadyGo() {
    if (ReadyIndex > 0) return SetText(button, std::to_string(ReadyIndex--));
    Cancel(&UI_PVPAttach::ReadyGo);
    AClientApis::RealPlayerKillRequest(TarId);
}

/// The opponent has run away before the fight: the player may look for another one.
void UI_PVPAttach::OnRefused() {
    if (ReadyIndex > 0) return;
    ReadyIndex = countdown;
    Hide("Ready");
    ShowButtons();
}

// ---- more matches, and the way out

void UI_PVPAttach::OnGouMai() {
    constexpr int count = InitValueDefs::PVPDefaultHonorFightNumPerTime;
    UI_SystemTip::CreateTip(
        TemplateLocalText::Format("pvpbuynum", count * InitValueDefs::PVPDiamondPerHonorFightNum, count),
        {*this, &UI_PVPAttach::PvPNumBuy});
}
void UI_PVPAttach::PvPNumBuy() { AClientApis::PVPBuyHonorFightTimesRequest(); }

void UI_PVPAttach::OnPvPCloseUI() {
    if (IsPending(&UI_PVPAttach::ReadyGo)) {
        UI_SystemTip::CreateTip(GetText("quedingtaobao"), {*this, &UI_PVPAttach::ExitPvP});
        return;
    }
    AClientApis::StopPVPMatchRequest();
    OnCloseUI();
}

void UI_PVPAttach::ExitPvP() {
    OnCloseUI();
    AClientApis::PVPForceQuitRequest();
}
