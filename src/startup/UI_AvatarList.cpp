#include "startup/UI_AvatarList.h"

#include "actors/ModelManager.h"
#include "actors/Profession_Base.h"
#include "core/Factory_UI.h"
#include "core/Util_Plugins.h"
#include "data/Texts.h"
#include "engine/World.h"
#include "net/AClientApis.h"
#include "net/Connection.h"
#include "protocol/signin.h"
#include "results/AvatarRequests.h"
#include "results/OnlineSubsystem.h"
#include "toolkit/Markup.h"
#include "toolkit/UIControls.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Controls.h"
#include "ui/framework/UI_Loading.h"
#include "ui/framework/UI_SystemTip.h"

using engine::Node;
using engine::Ref;

namespace {

constexpr std::size_t mostAvatars = 5;
constexpr engine::Vector3 stand{0, 0.2f, 4};  // of the model: on the podium

}  // namespace

void UI_AvatarList::FirstFrame() {
    OnClick("btnReturn", &UI_AvatarList::OnReturn);
    OnClick("btnEnterGame", &UI_AvatarList::OnEnterGame);
    OnClick("btnDelAvatar", &UI_AvatarList::OnDelete);
    OnClick("btnCreateAvatar", &UI_AvatarList::OnCreate);
    OnClick("btnSwitchServer", &UI_AvatarList::OnBtnSwitchServer);
    ListenForEntry();
    Listen(EventDefs::RemoveAvatarEvent, &UI_AvatarList::OnDeleteAvatarCb);
    Listen(EventDefs::SelectGameServer, &UI_AvatarList::OnSelectGameServer);
    OnSelectGameServer();
    models = engine::FindNode("CreateModelParent");
    if (models) models->SetActive(false);

    ShowAvatars();
    OnSelectAvatar(FirstChoice());
    UI_Loading::Close();
    Util_Plugins::Util_WaitEnd();
}

/// The last one, or any other that nobody plays at present; 0 without one.
std::int64_t UI_AvatarList::FirstChoice() {
    std::int64_t choice = 0;
    for (const AvatarCell& avatar : OnlineSubsystem::avatarList) {
        if (std::ranges::count(OnlineSubsystem::playedElsewhere, avatar.iAvatarID) > 0) continue;
        if (choice == 0 || avatar.iAvatarID == LastAvatar()) choice = avatar.iAvatarID;
    }
    return choice;
}

void UI_AvatarList::Removed() {
    if (models) models->SetActive(true);
    engine::Destroy(curAvatarModel);
    Util_Plugins::Util_WaitEnd();
}

void UI_AvatarList::ShowAvatars() {
    FillList("Avatars", OnlineSubsystem::avatarList, [this](const Cell& cell, const AvatarCell& avatar) {
        cell.SetText("Label_name", avatar.sNickName);
        cell.SetText("Label_LV", std::to_string(avatar.avatarLevel));
        cell.SetSprite("Head", TemplateLocalText::GetText(fmt::format("chead{}", avatar.iContentID)));
        cell.Root().Get<UIToggle>()->SetValue(avatar.iAvatarID == curAvatarID);
        OnClick(cell, &UI_AvatarList::OnSelectAvatar, std::int64_t(avatar.iAvatarID));
    });
    // Without an avatar there is nobody to enter with.
    for (const char* button : {"btnEnterGame", "btnDelAvatar"})
        StaticFuns::EnableObject(Find(button), curAvatarID != 0);
}

void UI_AvatarList::OnSelectGameServer() {
    SetText("labelServerName", AClientApis::myUserInfo().sSelectedGameServerName);
}

void UI_AvatarList::OnSelectAvatar(std::int64_t avatarID) {
    const AvatarCell* const avatar = OnlineSubsystem::FindAvatar(avatarID);
    if (!avatar) return;
    curAvatarID = avatarID;
    ShowAvatars();
    engine::Destroy(curAvatarModel);
    curAvatarModel = ModelManager::CreatePeople(
        {avatar->iContentID, avatar->avatarSuitID1, avatar->avatarSuitID2, avatar->avatarSuitID3});
    if (!curAvatarModel) return;
    curAvatarModel->SetPosition(stand);
    curAvatarModel->Add<UISpinWithMouse>();
    curAvatarModel->Get<Profession_Base>()->CityWeaponShow();
}

void UI_AvatarList::OnEnterGame() {
    if (!OnlineSubsystem::FindAvatar(curAvatarID) || !AClientApis::SelectAvatarRequest(curAvatarID)) return;
    OnlineSubsystem::s_bNeedTip = true;
    SaveCurAvatar(curAvatarID);
    Util_Plugins::Util_WaitBegin(TemplateLocalText::GetText("enteringGame"));
}

void UI_AvatarList::OnDelete() {
    const AvatarCell* const avatar = OnlineSubsystem::FindAvatar(curAvatarID);
    if (!avatar) return;
    UI_SystemTip::CreateTip(TemplateLocalText::Format("deleteAvatar", PlainName(avatar->sNickName)),
                            {*this, &UI_AvatarList::OnDeleteRequest}, {}, "delete");
}

void UI_AvatarList::OnDeleteRequest() { AClientApis::DeleteAvatarRequest(curAvatarID); }

void UI_AvatarList::OnDeleteAvatarCb(std::int64_t avatarID) {
    if (avatarID == curAvatarID) {
        engine::Destroy(curAvatarModel);
        curAvatarID = 0;
    }
    ShowAvatars();
}

void UI_AvatarList::OnCreate() {
    if (OnlineSubsystem::avatarList.size() >= mostAvatars) return CommonTip("MaxAvatarNum");
    OnCloseUI();
    Factory_UI::CreateUI(E_UICreateAvatar);
}

void UI_AvatarList::OnReturn() {
    OnlineSubsystem::s_bNeedTip = false;
    OnCloseUI();
    Factory_UI::CreateUI(E_UIALLServerList);
}

void UI_AvatarList::OnBtnSwitchServer() {
    if (AGameClient::isConnected()) AGameClient::Disconnect();
    OnCloseUI();
    Factory_UI::CreateUI(E_UIALLServerList);
}
