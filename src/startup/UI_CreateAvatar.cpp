#include "startup/UI_CreateAvatar.h"

#include "actors/ModelManager.h"
#include "actors/Profession_Base.h"
#include "core/Factory_UI.h"
#include "core/GameConfig.h"
#include "core/Sdk.h"
#include "core/Util_Plugins.h"
#include "core/WordFilter.h"
#include "core/typeParser.h"
#include "data/Texts.h"
#include "engine/World.h"
#include "protocol/signin.h"
#include "results/OnlineSubsystem.h"
#include "results/Tips.h"
#include "toolkit/UIInput.h"
#include "ui/hud/NewGuide_One.h"

using engine::Node;
using engine::Quaternion;
using engine::Ref;

namespace {

struct Choice {
    const char *button, *model;
};
constexpr Choice professions[] = {
    {"SelectSoldier", "player_soldier"}, {"SelectNvqiang", "player_02_C_01"}, {"SelecFashi", "player_03_C_01"}};
constexpr engine::Vector3 TarPos{0.03f, 3.2f, 4.5f};  // where the player looks from

/// Each holds what everybody of its profession begins with, ready to fight; but no robe is made for wide steps.
void Arm(const Ref<Node>& model, int contentID) {
    if (!model) return;
    const SuitPack suits(contentID);
    ModelManager::ChangeWeapon(model, suits.weaponID);
    const Ref<Profession_Base> profession = model->GetOrAdd<Profession_Base>();
    profession->occupation = suits.occupation;
    profession->DuplicateShow();
    if (suits.occupation != Occupation::Wizard) model->GetBelow<engine::ClipPlayer>()->CrossFade("idle_battle");
}

}  // namespace

void UI_CreateAvatar::FirstFrame() {
    for (int i = 0; i < int(std::size(professions)); ++i) {
        OnClick(professions[i].button, &UI_CreateAvatar::SelectModel, i + 1);
    }
    // Professions that can't be chosen, where the layout shows any.
    if (const Ref<Node> invalid = node.Find("lInvalidAvatarModels", true)) {
        for (const Ref<Node>& button : invalid->Children()) OnClick(Cell(*button), &UI_CreateAvatar::SelectModel, 0);
    }
    OnClick("btnEnterGame", &UI_CreateAvatar::OnCreateAvatar);
    OnClick("btnReturn", &UI_CreateAvatar::OnReturn);
    OnClick("btnRandomName", &UI_CreateAvatar::OnRandName);
    ListenForEntry();
    Listen(EventDefs::CreateAvatarSuc, &UI_CreateAvatar::OnCreateAvatarSuc);
    for (const Ref<Node>& root : engine::TheWorld().Roots()) {
        if (root->name != "CreateModelParent") continue;
        root->SetActive(true);  // the list of avatars hides it
        stand = root->Child(0);
        for (int i = 0; i < int(std::size(professions)); ++i) Arm(stand->At(professions[i].model), i + 1);
    }
    SelectModel(2);
    OnRandName();
    Util_Plugins::Util_WaitEnd();
}

void UI_CreateAvatar::Removed() { Util_Plugins::Util_WaitEnd(); }

void UI_CreateAvatar::SelectModel(int contentID) {
    if (contentID == curContent) return;
    curContent = contentID;
    if (contentID == 0) {
        SetText("labelProfession", "");
        SetText("labelDescription", "");
        return;
    }
    SetText("labelProfession", TemplateLocalText::GetText(fmt::format("content{}", contentID)));
    SetText("labelDescription", TemplateLocalText::GetText(fmt::format("contentdesc{}", contentID)));
    const Ref<Node> chosen = stand ? stand->At(professions[contentID - 1].model) : nullptr;
    if (!chosen) return;
    // The models keep their places while the stand turns its front to the chosen one.
    const std::vector<Ref<Node>> models = stand->Children();
    for (const Ref<Node>& model : models) model->SetParent(stand->Parent());
    engine::Vector3 way = chosen->Position() - stand->Position();
    way.y = 0;  // else the models would lean from then on
    stand->SetForward(way.Normalized());
    for (const Ref<Node>& model : models) model->SetParent(stand);
}

void UI_CreateAvatar::PerFrame() {
    if (!stand) return;
    const Quaternion aim = Quaternion::Look(TarPos - stand->Position());
    engine::Vector3 forward = Slerp(stand->Rotation(), aim, 5 * engine::Time().realDelta) * engine::Vector3{0, 0, 1};
    forward.y = 0;
    stand->SetForward(forward);
}

void UI_CreateAvatar::OnRandName() { Find<UIInput>("labelName")->SetValue(TemplateRandName::Instance().RandName()); }

void UI_CreateAvatar::OnCreateAvatar() {
    const Ref<UIInput> field = Find<UIInput>("labelName");
    std::string name(typeParser::Trim(field->Value()));
    std::erase_if(name, [](char letter) { return letter == '|' || letter == '[' || letter == ']'; });
    field->SetValue(name);
    if (name.empty()) return CommonTip("name_missing");
    if (curContent == 0) return CommonTip("contentNotValid");
    if (WordFilter::IsForbiddenName(name, GameConfig::GetFilterDeep())) return CommonTip("InvalidNickName");
    if (!AClientApis::CreateAvatarRequest(name, curContent)) return;  // the last one is under way
    Util_Plugins::Util_WaitBegin(TemplateLocalText::GetText("enteringGame"));
}

void UI_CreateAvatar::OnCreateAvatarSuc(std::int64_t avatarID) {
    SaveCurAvatar(avatarID);
    // The tutorial still lies ahead, in its level and in the city.
    NewGuideFlag::Set(NewGuideFlag::NGFRDUP, NewGuideFlag::levelAhead, avatarID);
    NewGuideFlag::Set(NewGuideFlag::NGFRCITY, NewGuideFlag::cityAhead, avatarID);
    ChannelSdkHelper::UploadRoleInfo(ChannelSdkHelper::RoleStep::Created);
}

void UI_CreateAvatar::OnReturn() {
    OnCloseUI();
    Factory_UI::CreateUI(OnlineSubsystem::avatarList.empty() ? E_UIALLServerList : E_UIAvatarList);
}
