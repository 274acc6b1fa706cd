#include "ui/hud/UI_Main.h"

#include "actors/ScenePlayer.h"
#include "core/ApiDateTime.h"
#include "core/GameConfig.h"
#include "core/InitValueDefs.h"
#include "core/Sdk.h"
#include "core/typeParser.h"
#include "data/Texts.h"
#include "engine/World.h"
#include "model/FightPower.h"
#include "model/KeptForAvatar.h"
#include "model/MyAvatar.h"
#include "net/AClientApis.h"
#include "net/Connection.h"
#include "protocol/activities.h"
#include "protocol/duels.h"
#include "protocol/people.h"
#include "protocol/quiz.h"
#include "protocol/ranks.h"
#include "protocol/shops.h"
#include "protocol/signin.h"
#include "results/Tips.h"
#include "scene/Data_SceneObjs.h"
#include "toolkit/UIControls.h"
#include "toolkit/UITweener.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Controls.h"
#include "ui/framework/GUIMessageBox.h"
#include "ui/framework/Items.h"
#include "ui/framework/UI_SystemNotice.h"
#include "ui/framework/UI_SystemTip.h"
#include "ui/hud/NewGuideMgr.h"
#include "ui/hud/NewGuide_Controls.h"

using engine::Node;
using engine::Ref;

namespace {

struct Opens {
    const char* button;
    ENUM_UI screen;
    int level = 0;  // from which on it does
};
/// Further ones, of which each layout has some.
constexpr Opens otherButtons[] = {
    {"00Email", E_UIMAIL},
    {"02Qianghua", E_UIREFINERY},
    {"03Jineng", E_UISKILL},
    {"01", E_UILEVEL_NORMAL, 25},
    {"03But_LV3", E_UILEVEL_NORMAL, 25},
    {"02", E_UILEVEL_TEST},
    {"03", E_UILEVEL_NORMAL, 14},
    {"01But_LV1", E_UILEVEL_NORMAL, 14},
    {"04", E_UILEVEL_NORMAL},
    {"02But_LV2", E_UILEVEL_NORMAL},
    {"05", E_UIDAILYMISSION},
    {"06", E_UISHOP},
    {"06But_Shop", E_UISHOP},
    {"04But_Lianjin", E_UIREFINERY},
    {"07But_Shenqi", E_UIHallow},
    {"00But_Player", E_UIRole},
};

constexpr int editionWithoutPrestige = 201;

KeptForAvatar<std::vector<ENUM_UI>> rememberedScreens;

/// Above all screens, also when the player opens or leaves one meanwhile.
void PlayLevelUp() {
    const Ref<UI_ParentObj> root = UI_ParentObj::Instance();
    if (!root) return;
    Ref<Node> layer = root->node.Find("15SystemTooltips", true);
    if (!layer) layer = engine::Attach("Prefabs/UI/15SystemTooltips", root->node);
    if (!layer) return;
    layer->name = "15SystemTooltips";
    const Ref<Node> place = layer->Find("Levelup", true);
    if (place && !place->Children().empty()) engine::Destroy(place->Children().front());  // for the level before
    const Ref<Node> effect = place ? engine::Attach("Prefabs/UI/Custem_Levelup", place) : nullptr;
    if (!effect) return;
    layer->SetLayerOfAll(root->node.layer);
    constexpr float seconds = 3;
    engine::Destroy(effect, seconds);
}

}  // namespace

void UI_Main::Declare(engine::Declaration& declare) {
    declare.Answer("SetCurAvatar", &UI_Main::SetCurAvatar);
    declare.Answer("OnPKOtherAvatar", &UI_Main::OnPKOtherAvatar);
    declare.Answer("OnCheckOtherAvatar", &UI_Main::OnCheckOtherAvatar);
    declare.Answer("OnMultiRealPk", &UI_Main::OnMultiRealPk);
    declare.Answer("OnEmocheng", &UI_Main::OnEmocheng);
    declare.Answer("ReverseUIMain", &UI_Main::ReverseUIMain);
}

void UI_Main::OnRememberUI(ENUM_UI ui) {
    if (std::ranges::count(*rememberedScreens, ui) == 0) rememberedScreens->push_back(ui);
}
void UI_Main::OnForgetUI(ENUM_UI ui) { std::erase(*rememberedScreens, ui); }

void UI_Main::FirstFrame() {
    BindButtons();
    experience = Find<UISlider>("ProgressBar");
    node.Add<NewGuide_MainUI>();

    Listen(EventDefs::ParamUpdateEvent, &UI_Main::MainUIUpdate);
    Listen(EventDefs::ParamUpdateEvent, &UI_Main::OnLevelUpdate);
    Listen(EventDefs::MyRankEvent, &UI_Main::MyRankCb);
    Listen(EventDefs::UpdateFriendEvent, &UI_Main::RefreshNews);
    Listen(EventDefs::TaskAcceptEvent, &UI_Main::OnTaskAccept);
    Listen(EventDefs::TaskSubmitEbent, &UI_Main::OnTaskSubmit);
    Listen(EventDefs::TaskUpdateEvent, &UI_Main::OnTaskUpdate);
    Listen(EventDefs::MailListEvent, &UI_Main::RefreshNews);
    Listen(EventDefs::BagUpdateEvent, &UI_Main::RefreshNews);
    Listen(EventDefs::PayLottleResult, &UI_Main::RefreshNews);
    Listen(EventDefs::DailyCheckEvent, &UI_Main::RefreshNews);
    Listen(EventDefs::OneDayGiftCount, &UI_Main::RefreshNews);
    Listen(EventDefs::MissionProgressEvent, &UI_Main::RefreshNews);
    Listen(EventDefs::ActivePointEvent, &UI_Main::RefreshNews);
    Listen(EventDefs::ActivityInformEvent, &UI_Main::RefreshNews);
    Listen(EventDefs::CommonIniviteEvent, &UI_Main::RefreshNews);
    Listen(EventDefs::FriendChatEvent, &UI_Main::FriendChatCb);
    Listen(EventDefs::ArenResult, &UI_Main::ArenaResultCb);
    Listen(EventDefs::CheckEquipEvent, &UI_Main::CheckEquipCb);
    Listen(EventDefs::JoinTeamEvent, &UI_Main::UpdateTeamCb);
    Listen(EventDefs::GuessGameStateEvent, &UI_Main::GuessGameStateCb);

    MainUIUpdate();
    OnTaskPath1(nullptr, false);
    AskForPoints();
    AClientApis::AllMailListsRequest();
    AClientApis::TopMyRankRequest(ETopType::TopOfFightPower);
    isLobbyWaiting = false;
    for (const ENUM_UI screen : std::vector(*rememberedScreens)) Factory_UI::CreateUI(screen);
    if (const auto notices = UI_SystemNotice::Instance()) notices->SetDelayShow(false);
    Every(1, 1, &UI_Main::EachSecond);
}

void UI_Main::PerFrame() {
    const float shown = experience->Value(), way = curPercent - shown;
    if (way == 0) return;
    constexpr float speed = 15;
    experience->SetValue(std::abs(way) < 0.001f ? curPercent
                                                : engine::Lerp(shown, curPercent, engine::Time().realDelta * speed));
}

void UI_Main::EachSecond() {
    TaskListen();
    Me().DropLapsedInvites();
    RefreshNews();  // gifts get ready while he does nothing
    OnlineSubsystem::watchGameServer();
    AskForPoints();
}

/// They begin anew each day.
void UI_Main::AskForPoints() {
    const std::uint64_t today = ApiDateTime::Today();
    if (today == pointsDay || !AClientApis::ActivePointStatusRequest()) return;
    pointsDay = today;
    AClientApis::ServerTimeRequest();  // where summer time ends at midnight, that comes twice
}

// ---- where the buttons lead

void UI_Main::BindButtons() {
    for (const ScreenKind& each : Factory_UI::Kinds()) {
        if (each.button) OnClick(each.button, &UI_Main::Open, each.kind, each.level);
    }
    for (const Opens& each : otherButtons) {
        if (Has(each.button)) OnClick(each.button, &UI_Main::Open, each.screen, each.level);
    }
    if (Has("Simple Button02")) OnClick("Simple Button02", &UI_Main::OnPKOtherAvatar);
    if (Has("Simple Button03")) OnClick("Simple Button03", &UI_Main::OnCheckOtherAvatar);
    OnClick("Button_Energy", &UI_Main::OnBuyEnergy);
    OnClick("Button_Power", &UI_Main::ShowFightPowerShares);
    OnClick("01But_Zhuizong", &UI_Main::OnTaskPath);
    OnClick("01Haoyou", &UI_Main::OnPickFriendChat);
    OnClick("04PVP", &UI_Main::OnPvpTip);
    if (GameConfig::GetGameId() == editionWithoutPrestige) Hide("00DuihuanSW");
}

void UI_Main::Open(ENUM_UI screen, int level) {
    if (Me().GetLevel() >= level) {
        Factory_UI::CreateUI(screen);
    } else {
        GUIMessageBox::Create(TemplateLocalText::NeedsLevel(level), MBType::OK);
    }
}

void UI_Main::SetCurAvatar(const std::string& avatar) {
    curAvatarID = typeParser::Parse<std::int64_t>(avatar).value_or(-1);
}
void UI_Main::OnPKOtherAvatar() {
    if (curAvatarID > 0) AClientApis::PlayerKillRequest(curAvatarID);
}
void UI_Main::OnCheckOtherAvatar() {
    if (curAvatarID > 0) AClientApis::CheckAvatarParamRequest(curAvatarID);
}
void UI_Main::OnMultiRealPk() { AClientApis::MultiPKRequest(0); }
void UI_Main::OnEmocheng() { Open(E_UIEMOCHENG, towerLevel); }

void UI_Main::ReverseUIMain() {
    constexpr float away = -20;
    const Ref<Node> buttons = node.Find("Jihe", true), slide = node.Find("SpriteTween", true);
    if (NewGuideMgr::Instance() || !slide || !buttons || buttons->localPosition.x >= away) return;
    if (const Ref<UIPlayTween> tween = slide->GetBelow<UIPlayTween>(true)) tween->Play(true);
}

void UI_Main::OnBuyEnergy() {
    UI_SystemTip::CreateTip(
        TemplateLocalText::Format("buyEnergyConfirm", InitValueDefs::cBuyEnergyCost, InitValueDefs::cBuyEnergyValue),
        {*this, &UI_Main::DoBuyEnergy});
}
void UI_Main::DoBuyEnergy() { AClientApis::BuyEnergyRequest(); }

/// The arena's own screen asks, too.
void UI_Main::ArenaResultCb() {
    const bool isForLobby = std::exchange(isLobbyWaiting, false);
    if (!isForLobby && !Factory_UI::GetUI(E_UIDARENA)) Factory_UI::CreateUI(E_UIDARENA);
}

void UI_Main::UpdateTeamCb() {
    if (!Factory_UI::GetUI(E_UITeam)) Factory_UI::CreateUI(E_UITeam);
}

void UI_Main::CheckEquipCb(const std::shared_ptr<AEquip>& equip) {
    const AEquipContent* const content = equip ? equip->equipContent() : nullptr;
    if (content) OpenItemTip(E_UIEQUIPTIP, content->m_iContentID, equip->m_iItemID());
}

void UI_Main::GuessGameStateCb(const GCGuessWhatStatusResult& state) {
    if (const Ref<Node> quiz = Factory_UI::CreateUI(E_UIQUESTIONS)) quiz->Send("SetData", state);
}

// ---- who he is, and what he has

void UI_Main::MainUIUpdate() {
    const AAvatarClient& me = Me();
    SetText("LabelName", me.AvatarName());
    SetText("LabelLevel", std::to_string(me.GetLevel()));
    SetText("Label_VIP", fmt::format("VIP {}", me.GetVipLevel()));
    SetText("jinbi_label", Utils_MoneyFormate::GetFormatedGold());
    SetText("yuanbao_label", Utils_MoneyFormate::GetFormatedDiamond());
    SetText("Label_enargy", fmt::format("{}/{}", StaticFuns::GetColoredCurEnergy(), me.GetFullEnergy()));
    SetText("Battlevaule", std::to_string(me.GetFightPower()));
    SetSprite("Face", GetText(fmt::format("chead{}", me.GetContentID())));
    const std::int64_t needed = me.GetNeededExp();
    curPercent = needed > 0 ? std::clamp(float(me.GetCurExp()) / float(needed), 0.f, 1.f) : 0;
    SetText("LabelPercent", fmt::format("{}/{}", me.GetCurExp(), needed));
    if (const Ref<Node> body = StaticFuns::GetSelfObject()) StaticFuns::ShowTitle(*body, me);
    if (Find("BattleStatistics")->IsActive()) ShowFightPowerShares();
    RefreshNews();
}

void UI_Main::ShowFightPowerShares() {
    Show("BattleStatistics");
    const AAvatarClient& me = Me();
    const double total = me.GetFightPower();
    SetText("Label_all", TemplateLocalText::Format("totalFightPower", me.GetFightPower()));
    FightPowerShares shares = GetFightPowerShares(me);
    shares.skill = std::max(shares.skill, 0.0);  // those never raised count a little less than nothing
    const double rest = total - shares.All();
    const struct {
        const char* key;
        double value, bar;
    } rows[] = {{"equipFP", shares.equip - shares.diamond - shares.sculpture, shares.equip},
                {"diamondFP", shares.diamond, shares.diamond},
                {"sculptureFP", shares.sculpture, shares.sculpture},
                {"skillFP", shares.skill, shares.skill},
                {"astralFP", shares.astral, shares.astral},
                {"suitFP", shares.suit, shares.suit},
                {"avatarFP", rest, rest}};
    FillList("Battle_01", rows, [&](const Cell& row, const auto& part) {
        row.SetText("Label_all", GetText(part.key));
        row.SetText("LabelPercent", std::to_string(int(part.value)));
        row.Root().GetBelow<UISlider>(true)->SetValue(total > 0 ? float(part.bar / total) : 0);
    });
}

void UI_Main::MyRankCb(const GCTopMyRankResult& mine) {
    if (mine.eTopType != ETopType::TopOfFightPower) return;
    SetText("Label_paihang", GetText("wodepaiming") + std::to_string(mine.iRank));
}

void UI_Main::OnLevelUpdate(int param) {
    if (param != ParamNameDefs::Level.index) return;
    PlayLevelUp();
    AnalyticsHelper::SetLevel(Me().GetLevel());
    ChannelSdkHelper::UploadRoleInfo(ChannelSdkHelper::RoleStep::Changed);
}
