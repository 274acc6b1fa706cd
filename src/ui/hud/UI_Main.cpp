#include "ui/hud/UI_Main.h"

#include "core/EventDefs.h"
#include "core/Factory_UI.h"
#include "data/Texts.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "model/MyAvatar.h"
#include "toolkit/UIControls.h"
#include "toolkit/UIWidget.h"

namespace {

struct Opens {
    const char* button;
    ENUM_UI screen;
};
constexpr Opens buttons[] = {
    {"05But_Setting", E_UISYSTEMSET},
    {"Playerhead", E_UIRole},
    {"Button_Pay01", E_UIPayment},
    {"01DuihuanGold", E_UIEXCHANGE},
    {"05But_TaskDaily", E_UIDAILYMISSION},
    {"02Bangzhu", E_UIActivePoint},
    {"06But_Activity", E_UIACTIVITY},
    {"00Qiri", E_UIWELFARE},
    {"01But_Jiangli", E_UIGifts},
    {"00shouchong", E_UINPCSHOUCHONG},
    {"04But_Shop", E_UISHOP},
    {"11BtnBattle", E_UILEVEL_NORMAL},
    {"01But_Beibao", E_UIBAG},
    {"03But_qianghua", E_UIREFINERY},
    {"02But_Jineng", E_UISKILL},
    {"04But_huanzhuang", E_UISUIT},
    {"05But_zhanxing", E_UIASTRAL},
    {"04But_Shenqi", E_UIHallow},
    {"01But_renwu", E_UITASK},
    {"03But_jingji", E_UIDARENA},
    {"10BtnDevil", E_UIEMOCHENG},
    {"02But_Rankinglist", E_UIRANK},
    {"Buttons_02", E_UIMAIL},
    {"04But_Haoyou", E_UIFriend},
    {"Button_Team", E_UITeam},
};

}  // namespace

void UI_Main::FirstFrame() {
    for (const Opens& each : buttons) OnClick(each.button, &UI_Main::Open, each.screen);
    Listen(EventDefs::ParamUpdateEvent, &UI_Main::MainUIUpdate);
    MainUIUpdate();
}

void UI_Main::Open(ENUM_UI screen) { Factory_UI::CreateUI(screen); }

void UI_Main::MainUIUpdate() {
    const AAvatarClient& me = AGameClient::myAvatar();
    SetText("LabelName", me.AvatarName());
    SetText("LabelLevel", std::to_string(me.GetLevel()));
    SetText("Label_VIP", fmt::format("VIP {}", me.GetVipLevel()));
    SetText("jinbi_label", Utils_MoneyFormate::GetFormatedGold());
    SetText("yuanbao_label", Utils_MoneyFormate::GetFormatedDiamond());
    SetText("Label_enargy", fmt::format("{}/{}", StaticFuns::GetColoredCurEnergy(), me.GetFullEnergy()));
    SetText("Battlevaule", std::to_string(me.GetFightPower()));
    SetSprite("Face", TemplateLocalText::GetText(fmt::format("chead{}", me.GetContentID())));
    const std::int64_t needed = me.GetNeededExp();
    curPercent = needed > 0 ? float(me.GetCurExp()) / float(needed) : 0;
    SetText("LabelPercent", fmt::format("{}/{}", me.GetCurExp(), needed));
}

void UI_Main::PerFrame() {
    const engine::Ref<UISlider> bar = Find<UISlider>("ProgressBar");
    bar->SetValue(engine::Lerp(bar->Value(), curPercent, engine::Time().realDelta * 15));
}
