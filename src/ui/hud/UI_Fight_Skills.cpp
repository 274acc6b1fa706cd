// The player's attack, his skills and his rolls, as far as he can use them now.
#include "actors/Skill_Base.h"
#include "actors/States.h"
#include "actors/Tags.h"
#include "combat/battle/AutoBattle.h"
#include "combat/skills/Factory_Skill.h"
#include "combat/skills/NormalAttack.h"
#include "data/Skills.h"
#include "engine/Log.h"
#include "model/AAvatarClient.h"
#include "model/KeptForAvatar.h"
#include "scene/Data_People.h"
#include "toolkit/UIWidget.h"
#include "ui/hud/UI_Fight.h"

using engine::Node;
using engine::Ref;

namespace {

constexpr float sharedCooldown = 1;

/// By skill, when it is ready again in the melee: whoever leaves it and comes back finds them as he left them.
KeptForAvatar<std::map<int, double>> readyInMelee;

bool IsReeling(const Node& player) { return bool(player.Get<Tag_Hit>()); }

void EndWalks(const Node& player) {
    RemoveTags<State_ClickFloor>(player);
    RemoveTags<State_Base>(player);
}

}  // namespace

void UI_Fight::SkillIconShow() {
    for (const ASkill& skill : Me().skillComponentClient.AllSkills()) {
        const ASkillData* const row = ASkillDataLoader::Instance().LookupSkillByID(skill.contentID);
        // The normal attack has none, nor has what works by itself.
        if (!row || std::ranges::find(skillButtons, row->sButtonName) == std::end(skillButtons)) continue;
        if (skills.contains(row->sButtonName)) continue;
        const Ref<Node> button = Find(row->sButtonName);
        button->SetActive(true);
        button->Find("BackgroundIcon", true)->Get<UISprite>()->spriteName = row->sSkillIcon;
        const Ref<SkillCD> cover = button->Find("BackgroundConver", true)->GetOrAdd<SkillCD>();
        skills[row->sButtonName] = {row->iSkillID, cover};
        if (Me().CurRobberID != 0) cover->StartCD(float((*readyInMelee)[row->iSkillID] - engine::Time().time));
    }
}

bool UI_Fight::TakesAttack() {
    const Ref<Node> player = Player();
    if (!player || Me().CurHp() < 1 || IsReeling(*player)) return false;
    if (const Ref<Skill_Normal> attack = player->Get<Skill_Normal>()) return attack->TakesClick();
    return !player->Get<Skill_Base>() && !player->Get<Tag_Dodge>();
}

void UI_Fight::OnAttack() {
    const Ref<Node> player = Player();
    if (!player) return;
    RemoveTags<AutoGo>(*player);
    if (!TakesAttack()) return;
    if (const Ref<Skill_Normal> attack = player->Get<Skill_Normal>()) return attack->Click();
    EndWalks(*player);
    Factory_Skill::CreateSkill(Factory_Skill::normalAttack + Me().GetContentID(), *player);
}

void UI_Fight::OnSkill(const std::string& button) {
    const Ref<Node> player = Player();
    const auto skill = skills.find(button);
    if (!player || skill == skills.end()) return;
    RemoveTags<AutoGo>(*player);
    OnUseSkill(skill->second.skillID, *player);
}

bool UI_Fight::OnUseSkill(int skillID, Node& player) {
    const ASkillData* const skill = ASkillDataLoader::Instance().LookupSkillByID(skillID);
    if (!skill) {
        engine::log::Error("cannot find {}", skillID);
        return false;
    }
    const std::shared_ptr<AAvatarClient> user = player.Get<Data_People>()->avatarInstance();
    if (!user || user->GetCurMp() < skill->iConsume || user->CurHp() < 1 || IsReeling(player)) return false;
    const bool isMine = user.get() == &Me();
    const auto button = skills.find(skill->sButtonName);
    if (isMine && (button == skills.end() || button->second.cover->run())) return false;
    if (!StaticFuns::EndNormalAttack(player)) return false;
    EndWalks(player);
    RemoveTags<State_DoubleClickFloor>(player);
    if (!Factory_Skill::CreateSkill(skillID, player)) return false;
    user->AddCurMp(-skill->iConsume);
    if (!isMine) return true;
    for (const auto& [name, other] : skills) {
        if (name == skill->sButtonName) {
            other.cover->StartCD(skill->fCD);
            if (Me().CurRobberID != 0) (*readyInMelee)[skillID] = engine::Time().time + skill->fCD;
        } else if (other.cover->leftTime() < sharedCooldown) {
            other.cover->StartCD(sharedCooldown);
        }
    }
    SetMP();
    return true;
}

void UI_Fight::Roll() {
    const Ref<Node> player = Player();
    if (!player) return;
    RemoveTags<AutoGo>(*player);
    if (Me().CurHp() < 1 || IsReeling(*player) || player->Get<Tag_Dodge>()) return;
    Ref<State_DoubleClickFloor> roll = player->Get<State_DoubleClickFloor>();
    if (!roll && !StaticFuns::EndNormalAttack(*player)) return;
    if (!roll) roll = player->Add<State_DoubleClickFloor>();
    const Ref<Data_People> data = player->Get<Data_People>();
    roll->TarPos = data->IsTouchJoystick ? data->JoyStickPos : player->Position() + player->Forward();
}
