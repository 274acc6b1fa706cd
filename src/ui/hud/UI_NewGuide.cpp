/*
 * Fills and places the tutorial's text box, and lets the picture of a new control fly to its
 * place. The caller sets the text and the position; taps then go on to NewGuideMgr or
 * NewGuide_One_Dup, and UITage decides which buttons there are and what closing means. Except for
 * E_UITEACHING, the box keeps the fight's arrow hidden while it is open. NewGuide_Fly hides the
 * control at the start and shows it again when it is disabled itself.
 */
#include "ui/hud/UI_NewGuide.h"

#include "combat/battle/SBattleControl.h"
#include "core/Factory_UI.h"
#include "data/Texts.h"
#include "toolkit/UICamera.h"
#include "toolkit/UILayout.h"
#include "toolkit/UITweener.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Controls.h"
#include "ui/hud/NewGuideMgr.h"
#include "ui/hud/NewGuide_Controls.h"
#include "ui/hud/NewGuide_One.h"
#include "ui/hud/UI_Fight.h"

using engine::Node;
using engine::Ref;

/// The box grows with it, downwards.
void UI_NewGuide::SetDesText(const std::string& text) {
    SetText("DesNewGuide", text);
    const Ref<UILabel> label = Find<UILabel>("DesNewGuide");
    const Ref<UISprite> box = Find<UISprite>("Bubble");
    // Text that fits gives 0, so nothing shrinks. A label 40 high with a printed height of 63.2
    // gives 64 - 40 = 24.
    const float more = std::max(std::ceil(label->PrintedSize().y) - label->height, 0.f);
    label->height += more;
    box->height += more;
    // Half of the growth keeps the upper edge in place: 24 more in height moves the middle down by
    // 12.
    box->node.localPosition.y -= more / 2;
}

void UI_NewGuide::KeepAwayFrom(const Node& control) {
    constexpr float below = -170;
    PlaceAll();  // the control may be as new as this
    const engine::Vector3 place = control.Position();
    // Marks over heads are mostly above the middle, and hide while there is a window.
    const bool isHidden = std::abs(place.z) > UICamera::farthest;
    if (isHidden || place.y > node.Position().y) Find("Bubble")->localPosition.y = below;
}

void UI_NewGuide::StandBeside(const Node& button) {
    PlaceAll();
    const Ref<UISprite> box = Find<UISprite>("Bubble");
    const engine::Vector3 place = node.ToLocal(button.Position());
    // The two touch when their middles are half of both widths apart: a button 80 wide at x 100
    // puts a box 300 wide at 100 - 190 = -90.
    box->node.localPosition = {place.x - (button.Get<UIWidget>()->width + box->width) / 2, place.y, 0};
}

void UI_NewGuide::WaitForTap(bool isLast) {
    Show("Back");
    SetText("Label_Next", GetText(isLast ? "guanbi" : "teaching_next"));
    OnClick("Back", &UI_NewGuide::OnNextGuide);
}

void UI_NewGuide::SetLast() { SetText("Label_Button", GetText("guanbi")); }

void UI_NewGuide::OnNextGuide() {
    // With a manager, ShowGuide decides what becomes of the box; it closes itself only without
    // one.
    if (const Ref<NewGuideMgr> guide = NewGuideMgr::Instance()) return guide->ShowGuide();
    OnCloseUI();
}

// Two kinds of the box have buttons of their own, and the arrow that leads on in a fight waits for them.

Ref<UI_Fight> UI_NewGuide::WaitingFight() const { return UITage == E_UITEACHING ? nullptr : UI_Fight::Instance(); }

void UI_NewGuide::FirstFrame() {
    Show("Button_Close", UITage != E_UITEACHING);
    Show("Button_Next", UITage == E_UINewGuidDes);
    OnClick("Button_Close", &UI_NewGuide::OnNewGuideClose);
    OnClick("Button_Next", &UI_NewGuide::OnNextGuide);
}

void UI_NewGuide::PerFrame() {
    // Repeated each frame, so that an arrow shown meanwhile goes away again.
    if (const Ref<UI_Fight> fight = WaitingFight()) fight->HideAutoGo();
}

void UI_NewGuide::Disabled() {
    const Ref<UI_Fight> fight = WaitingFight();
    const Ref<SBattleControl> battle = SBattleControl::Running();
    if (fight && battle && battle->IsGoShown()) fight->ShowAutoGo(battle->NextPlace()->Position());
}

void UI_NewGuide::OnNewGuideClose() {
    // The order counts: this kind takes closing as going on, and a running tutorial level is left
    // before the manager is asked at all.
    if (UITage == E_UINewGuidDesSe) return OnNextGuide();
    if (const Ref<NewGuide_One_Dup> level = NewGuide_One_Dup::Instance()) return level->ExitNewLevel();
    if (const Ref<NewGuideMgr> guide = NewGuideMgr::Instance()) guide->End();
    OnCloseUI();
}

bool NewGuide_Fly::Start(const Ref<Node>& control, const std::string& sprite, bool isInCity) {
    const Ref<Node> place = sprite == "-1" ? nullptr : control->At(sprite);
    const Ref<UISprite> picture = place ? place->Get<UISprite>() : nullptr;
    const Ref<UI_HidebyZ> hidden = control->Get<UI_HidebyZ>();
    const int kind = isInCity ? E_UINewGuidFlyCity : E_UINewGuidFly;
    // Made only once the picture and the UI_HidebyZ are found, so a control without them opens no
    // screen.
    const Ref<Node> screen = picture && hidden ? Factory_UI::CreateUI(kind) : nullptr;
    const Ref<NewGuide_Fly> fly = screen ? screen->Get<NewGuide_Fly>() : nullptr;
    if (!fly) return false;
    // It takes its place at once, so that the picture knows where to go, and shows up when that is there.
    hidden->ResetPos();
    StaticFuns::ShowObject(control, false);
    fly->target = control;
    if (isInCity) fly->Show("Back");
    fly->SetSprite("FlyIcon", picture->spriteName);
    fly->Find<TweenTransform>("FlyIcon")->to = place;
    return true;
}

bool NewGuide_Fly::IsFlying() { return Factory_UI::GetUI(E_UINewGuidFly) || Factory_UI::GetUI(E_UINewGuidFlyCity); }

void NewGuide_Fly::FirstFrame() {
    constexpr float seconds = 3.5f;
    After(seconds, &NewGuide_Fly::OnCloseUI);
}

void NewGuide_Fly::Disabled() {
    // Done here and not by the timer, so the control also comes back when the window goes early.
    if (target) StaticFuns::ShowObject(target, true);
}
