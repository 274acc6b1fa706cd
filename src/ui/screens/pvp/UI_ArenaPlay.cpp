#include "ui/screens/pvp/UI_ArenaPlay.h"

#include "core/Level_Change.h"
#include "data/Texts.h"
#include "toolkit/Markup.h"
#include "toolkit/UIControls.h"
#include "toolkit/UITweener.h"
#include "ui/framework/UI_SystemNotice.h"

/// What it has brought is told in the end, and other news in the city.
void UI_ArenaPlay::FirstFrame() {
    OnClick("Button_quding", &UI_ArenaPlay::OnLeave);
    if (const auto notices = UI_SystemNotice::Instance()) notices->SetDelayShow(true);
}

void UI_ArenaPlay::SetSelf(int profession, const std::string& name) {
    SetSprite("Background_head_self", GetText(fmt::format("chead{}", profession)));
    SetText("Label_nameSelf", PlainText(name));
}
void UI_ArenaPlay::SetOther(int profession, const std::string& name) {
    SetSprite("Background_head_other", GetText(fmt::format("chead{}", profession)));
    SetText("Label_nameOther", PlainText(name));
}

void UI_ArenaPlay::UpdateSelfBlood(float part) { Find<UISlider>("PlayerbloodSelf")->SetValue(part); }
void UI_ArenaPlay::UpdateOtherBlood(float part) { Find<UISlider>("PlayerbloodOther")->SetValue(part); }

/// It stays until the next one comes.
void UI_ArenaPlay::ShowSkill(const char* banner, const std::string& name) {
    Show(banner);
    SetText(banner, name);
    const engine::Ref<TweenPosition> way = Find<TweenPosition>(banner);
    way->Replay();
}

void UI_ArenaPlay::ShowResult(bool isWon, int gold, int prestige) {
    Show("PVP_Chengong");
    Show("Win", isWon);
    Show("Fail", !isWon);
    SetText("Label_jinbi", std::to_string(gold));
    SetText("Label_jingyan", std::to_string(prestige));
}

void UI_ArenaPlay::OnLeave() { Level_Change::LevelGo(LevelCtrl::main_city); }

void UI_ArenaPlay_Fail::FirstFrame() { OnClick("Button_Likai", &UI_ArenaPlay_Fail::OnLeave); }
void UI_ArenaPlay_Fail::OnLeave() { Level_Change::LevelGo(LevelCtrl::main_city); }
