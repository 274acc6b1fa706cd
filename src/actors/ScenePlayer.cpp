#include "actors/ScenePlayer.h"

#include "actors/Action_Base.h"
#include "actors/Input_Ctr.h"
#include "actors/NamePlate.h"
#include "actors/People.h"
#include "actors/Profession_Base.h"
#include "actors/ScreenLevel.h"
#include "core/Settings.h"
#include "data/Honours.h"
#include "engine/Layers.h"
#include "engine/Log.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "scene/Data_SceneObjs.h"
#include "toolkit/UIWidget.h"

using engine::Node;
using engine::Ref;

namespace {

constexpr float citySpeed = 5.5f, fightSpeed = 5;

void MakeSelf(const Ref<Node>& body, const CreatePara& p, const Ref<Node>& plate) {
    body->tag = "Player";
    body->SetLayerOfAll(engine::Layer("Player"));
    body->Add<People_Self>()->NameObj = plate;
    if (plate) {
        for (const Ref<UIWidget>& part : plate->GetAllBelow<UIWidget>(true)) part->depth += 500;  // before all others
    }
    StaticFuns::ShowScreenLevel();
    if (p.InCity) {
        body->Add<Input_Ctr_City>();
    } else {
        body->Add<Input_Ctr_Dup>();
    }
    body->Get<Data_People>()->Joystick = Settings::JoyStick(p.Id);
}

void MakeOther(const Ref<Node>& body, const Ref<Node>& plate) {
    body->tag = "Untagged";
    body->SetLayerOfAll(engine::Layer("OtherPlayer"));
    body->Add<People_Other>()->NameObj = plate;
    if (const Ref<Node> lamp = body->At("Point light")) lamp->SetActive(false);
}

/// The movement and the effects of a profession stand in a later folder.
void MakeFighter(const Ref<Node>& body, const CreatePara& p) {
    constexpr const char* names[] = {"Soldier", "Gunner", "Wizard"};
    body->Get<Profession_Base>()->DuplicateShow();
    body->Get<Ani_Base>()->IdleAniName = "idle_battle";
    const int profession = int(p.modelInfo.occupation);
    for (const char* kind : {"Action_", "EffectPlay_"}) {
        const std::string name = profession >= 1 && profession <= 3 ? kind + std::string(names[profession - 1]) : "";
        if (const engine::ComponentType* const type = engine::FindComponentType(name)) body->AddComponent(*type);
    }
    if (const Ref<Action_Base> action = body->Get<Action_Base>()) action->MoveSpeed = fightSpeed;
    const Ref<Data_People> data = body->Get<Data_People>();
    data->Party = p.party;
    data->creatureInstance = p.avatarInstance;
    data->IsOperateCamera = p.isOperateCamera;
    Data_SceneObjs::Instance()->SaveParty(body, p.party, false);
}

std::string TitleOf(int id) {
    const ATitleData* const title = ATitleDataLoader::Instance().GetDataByID(id);
    return title ? title->sName : "";
}

}  // namespace

CreatePara::CreatePara(const AAvatarClient& avatar)
    : Id(avatar.AvatarID),
      modelInfo(avatar),
      sName(avatar.AvatarName()),
      TitleID(avatar.GetIntParamValue(ParamNameDefs::CurTitleID)),
      honor(avatar.GetIntParamValue(ParamNameDefs::PVPHonorValue)) {}

Ref<Node> StaticFuns::CreateScenePlayer(const CreatePara& p, bool bColor) {
    const Ref<Node> body = ModelManager::CreatePeople(p.modelInfo);
    if (!body) return {};
    body->Add<Data_People>()->instanceId = p.Id;
    body->SetPosition(p.pos);
    const Ref<Node> plate = NamePlate::CreatePlayerName(body, p.sName, p.honor, TitleOf(p.TitleID));
    const Ref<UILabel> name = plate ? plate->At("Name")->Get<UILabel>() : nullptr;
    if (name && p.nameColor) name->color = *p.nameColor;
    if (name && bColor && !p.isSelf) name->text = fmt::format("[00aaff]{}[-]", name->text);
    if (p.isSelf) {
        MakeSelf(body, p, plate);
    } else {
        MakeOther(body, plate);
    }
    if (p.InCity) {
        body->Add<Action_Base>()->MoveSpeed = citySpeed;
    } else {
        MakeFighter(body, p);
    }
    return body;
}

void StaticFuns::ShowTitle(const Node& body, const AAvatarClient& avatar) {
    const Ref<People_Base> people = body.Get<People_Base>();
    if (!people || !people->NameObj) return;
    people->NameObj->At("NpcName_01")->Get<UILabel>()->text =
        TitleOf(avatar.GetIntParamValue(ParamNameDefs::CurTitleID));
}
