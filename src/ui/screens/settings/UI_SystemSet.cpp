#include "ui/screens/settings/UI_SystemSet.h"

#include <fmt/chrono.h>

#include "actors/ScreenLevel.h"
#include "core/Events.h"
#include "core/Factory_UI.h"
#include "core/GameConfig.h"
#include "core/Sdk.h"
#include "core/Settings.h"
#include "core/SoundPlayer.h"
#include "data/Texts.h"
#include "engine/Camera.h"
#include "engine/Layers.h"
#include "model/AAvatarClient.h"
#include "model/ATimeManagerClient.h"
#include "protocol/signin.h"
#include "results/AvatarRequests.h"
#include "results/Tips.h"
#include "scene/Cameras.h"
#include "toolkit/UIControls.h"
#include "toolkit/UIInput.h"
#include "ui/framework/UI_SystemTip.h"
#include "ui/screens/settings/UI_Account.h"

using engine::Ref;
using GameConfig::ESdk;

namespace {

constexpr std::pair<const char*, int> levels[] = {{"low", 100}, {"mid", 101}, {"high", 102}};

}  // namespace

void UI_SystemSet::FirstFrame() {
    const std::int64_t me = Me().AvatarID;
    const std::pair<const char*, bool> toggles[] = {{"Setting_FX", Settings::SoundEfx()},
                                                    {"Setting_Music", Settings::Music()},
                                                    {"toggleHideOthers", Settings::HideOthers()},
                                                    {"Setting_JoyStick", Settings::JoyStick(me)},
                                                    {"Setting_Tap", !Settings::JoyStick(me)}};
    for (const auto& [name, isOn] : toggles) Find<UIToggle>(name)->SetValue(isOn);
    OnChange<UIToggle>("Setting_FX", &UI_SystemSet::OnEfxChange);
    OnChange<UIToggle>("Setting_Music", &UI_SystemSet::OnMugChange);
    OnChange<UIToggle>("toggleHideOthers", &UI_SystemSet::OnHideOthersChange);
    OnClick("Setting_JoyStick", &UI_SystemSet::OnJoystick, true);
    OnClick("Setting_Tap", &UI_SystemSet::OnJoystick, false);
    for (const auto& [name, level] : levels) {
        Find<UIToggle>(name)->SetValue(level == StaticFuns::GetScreenLevel());
        OnClick(name, &UI_SystemSet::SetScreenLevel, level);
    }

    OnClick("BtnChangeRole", &UI_SystemSet::OnChangeAvatar);
    OnClick("BtnSwitch", &UI_SystemSet::OpenAccount, UI_Account::OPT_SWITCH);
    OnClick("BtnBind", &UI_SystemSet::OpenAccount, UI_Account::OPT_BIND);
    OnClick("Button01_Send", &UI_SystemSet::OnCommunicate);
    OnClick("ButtonExit", &UI_SystemSet::OnQuit);
    OnClick("ButtonLogout", &UI_SystemSet::OnLogout);

    const ESdk sdk = GameConfig::GetSdk();
    for (const char* name : {"ButtonExit", "ButtonLogout"}) Show(name, sdk == ESdk::QUICK);
    for (const char* name : {"BtnSwitch", "BtnBind"}) Show(name, sdk != ESdk::QUICK && sdk != ESdk::PONDRA);
    Show("Unpaused", bool(Factory_UI::GetUI(E_UIFIGHTUI)));
    Every(1, 1, &UI_SystemSet::OnTimer);
    OnTimer();
}

void UI_SystemSet::OnEfxChange() {
    const bool isOn = Find<UIToggle>("Setting_FX")->Value();
    Settings::SetSoundEfx(isOn);
    SoundPlayer::MuteEffectSound(!isOn);
}

void UI_SystemSet::OnMugChange() {
    const bool isOn = Find<UIToggle>("Setting_Music")->Value();
    Settings::SetMusic(isOn);
    SoundPlayer::MuteBgMusic(!isOn);
}

/// Where players fight each other or side by side, all are seen.
void UI_SystemSet::OnHideOthersChange() {
    const bool isHidden = Find<UIToggle>("toggleHideOthers")->Value();
    Settings::SetHideOthers(isHidden);
    const Ref<engine::Camera> camera = engine::MainCamera();
    if (!camera || !camera->node.Get<Camera_SmoothFollow>()) return;
    const std::uint32_t others = engine::LayerMask("OtherPlayer");
    camera->cullingMask = isHidden ? camera->cullingMask & ~others : camera->cullingMask | others;
}

void UI_SystemSet::OnJoystick(bool isOn) { Settings::SetJoyStick(Me().AvatarID, isOn); }
void UI_SystemSet::SetScreenLevel(int level) { StaticFuns::SetScreenLevel(level); }

/// Nobody loses a fight by a tap.
void UI_SystemSet::OnChangeAvatar() {
    if (!Factory_UI::GetUI(E_UIFIGHTUI)) return ChangeAvatar();
    UI_SystemTip::CreateTip(GetText("settings_fight"), {*this, &UI_SystemSet::ChangeAvatar});
}
void UI_SystemSet::ChangeAvatar() { AClientApis::ReturnToAvatarList(); }

void UI_SystemSet::OpenAccount(int option) {
    if (const auto screen = Factory_UI::CreateUI(E_UIAccount)) screen->Get<UI_Account>()->AccountOpt = option;
}

void UI_SystemSet::OnCommunicate() {
    const Ref<UIInput> field = Find<UIInput>("InputQues");
    if (field->Value().empty() || !AClientApis::UserResponseRequest({field->Value()})) return;
    CommonTip("responseSend");
    field->SetValue("");
}

void UI_SystemSet::OnQuit() {
    if (ChannelSdkHelper::HasExitDialog()) return DoQuit();
    EventListener::Instance().DispatchEvent(SystemTipEvent("QuitConfirm", {*this, &UI_SystemSet::DoQuit}));
}
void UI_SystemSet::DoQuit() { ChannelSdkHelper::Exit(); }
void UI_SystemSet::OnLogout() { ChannelSdkHelper::Logout(); }

void UI_SystemSet::OnTimer() { SetText("LabelServerTime", fmt::format("{:%F %T}", ATimeManagerClient::Now())); }
