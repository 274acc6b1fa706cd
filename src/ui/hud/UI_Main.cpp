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
constexpr Opens buttons[] = {{"05But_Setting", E_UISYSTEMSET}};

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
    Find("Playerhead")->Child(0)->Get<UISprite>()->spriteName =
        TemplateLocalText::GetText(fmt::format("chead{}", me.GetContentID()));
    const std::int64_t needed = me.GetNeededExp();
    curPercent = needed > 0 ? float(me.GetCurExp()) / float(needed) : 0;
    SetText("LabelPercent", fmt::format("{}/{}", me.GetCurExp(), needed));
}

void UI_Main::PerFrame() {
    const engine::Ref<UISlider> bar = Find<UISlider>("ProgressBar");
    bar->SetValue(engine::Lerp(bar->Value(), curPercent, engine::Time().realDelta * 15));
}
