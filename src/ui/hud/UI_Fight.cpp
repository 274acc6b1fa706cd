#include "ui/hud/UI_Fight.h"

#include "actors/Joystick.h"
#include "actors/ModelManager.h"
#include "actors/People.h"
#include "actors/PvPReal.h"
#include "actors/Skill_Base.h"
#include "actors/Tags.h"
#include "combat/battle/AutoBattle.h"
#include "combat/battle/SBattleControl.h"
#include "core/Factory_UI.h"
#include "core/InitValueDefs.h"
#include "data/Skills.h"
#include "data/Texts.h"
#include "engine/Application.h"
#include "engine/Input.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"
#include "net/Connection.h"
#include "protocol/levels.h"
#include "results/Tips.h"
#include "toolkit/UICamera.h"
#include "toolkit/UIControls.h"
#include "toolkit/UIInput.h"
#include "toolkit/UITweener.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Controls.h"
#include "ui/framework/UI_SystemTip.h"
#include "ui/framework/Widgets.h"
#include "ui/hud/NewGuide_Controls.h"
#include "ui/hud/UI_Slider_Custom.h"

using engine::Node;
using engine::Ref;

namespace {

constexpr float comboSeconds = 6;
constexpr int autoBattleLevel = 10;

/// Keys press the buttons, as far as a finger could.
constexpr char attackKey[] = "Space", potionKey[] = "5", helperKey[] = "F";
constexpr struct {
    const char *key, *button;
} keys[] = {{"1", "Skill02"},           {"2", "Skill03"},       {"3", "Skill04"},
            {"4", "Skill05"},           {"Left Shift", "Roll"}, {"Right Shift", "Roll"},
            {potionKey, "Skill06_HMP"}, {"G", "AutoGo"},        {helperKey, "Buttons_Autobattle"}};

/// Who steers by taps has no stick and no attack button, so the skills take their place.
constexpr struct {
    const char* button;
    engine::Vector3 place;
} tapPlaces[] = {
    {"Skill02", {3.8f, 0, 0}}, {"Skill04", {3.8f, 109, 0}}, {"Skill05", {3.8f, 218, 0}}, {"Skill03", {-104.2f, 0, 0}}};

LvSubType LevelType() {
    const Ref<SBattleControl> battle = SBattleControl::Running();
    return battle ? battle->LvType() : LvSubType::INVALID;
}

}  // namespace

void UI_Fight::Created() {
    for (const char* name : {"AutoBattle", "Bossblood", "AutoGo", "Team", "Label_Time", "Hits"}) Hide(name);
    for (const char* name : skillButtons) Hide(name);
    for (const char* name : {"Skill01", "Roll"})
        Find(name)->Find("BackgroundConver")->SetActive(false);  // always ready
    // Whoever opens the screen may decide otherwise.
    SetAutoBattleButton(Me().GetLevel() >= autoBattleLevel && !PvPReal::Instance());
    ForGuideTemp("Skill06_HMP", ConstPara::BloodVialGuideLevelId);
}

bool UI_Fight::ForGuideTemp(const std::string& button, int levelID) {
    if (Me().levelComponentClient.FindLevelInfo(levelID)) return false;
    const bool isHidden = AClientApis::curLevelID != levelID;
    if (isHidden) {
        Hide(button);
    } else {
        HideIconForGuideTemp(button);
    }
    return isHidden;
}

/// Until the tutorial of this level, which begins with it, shows it.
void UI_Fight::HideIconForGuideTemp(const std::string& button) {
    const Ref<SBattleControl> battle = SBattleControl::Running();
    const LevelAStruct* const level = battle ? battle->LevelA() : nullptr;
    const NewGuideData* const guide =
        level ? TemplateNewGuide::Instance().GetNewGuideData(level->guideTriggerID) : nullptr;
    const bool isIts = guide && !guide->cells.empty() && guide->cells.front().ParentName == button;
    if (isIts) Find(button)->GetOrAdd<UI_HidebyZ>();
}

void UI_Fight::FirstFrame() {
    constexpr struct {
        const char* name;
        void (UI_Fight::*method)();
    } buttons[] = {{"03But_Setting", &UI_Fight::OnSystemSet},
                   {"Exit", &UI_Fight::GoBackCity},
                   {"Skill01", &UI_Fight::OnAttack},
                   {"Roll", &UI_Fight::Roll},
                   {"Skill06_HMP", &UI_Fight::OnRestoreBattle},
                   {"Buttons_Wing", &UI_Fight::OnBtnHideWing},
                   {"AutoGo", &UI_Fight::OnAutoGo},
                   {"Buttons_Autobattle", &UI_Fight::OnAutoBattle}};
    for (const auto& [name, method] : buttons) OnClick(name, method);
    for (const char* name : skillButtons) OnClick(name, &UI_Fight::OnSkill, std::string(name));
    restoreCover = Find("Skill06_HMP")->Find("BackgroundConver", true)->Add<SkillCD>();
    Find("TouchJoystick")->Add<TouchJoystick>();

    const Ref<Node> player = Player();
    Show("Buttons_Wing", player && ModelManager::HasWing(player));
    if (!player || !player->Get<Data_People>()->Joystick) {
        for (const char* name : {"Skill01", "Roll", "TouchJoystick"}) Hide(name);
        for (const auto& [name, place] : tapPlaces) Find(name)->localPosition = place;
    }
    SkillIconShow();
    ShowPlayer();
    RefreshRestore();
    if (Me().CurRobberID > 0) RefreshRobber("");

    Listen(EventDefs::ParamUpdateEvent, &UI_Fight::ShowPlayer);
    Listen(EventDefs::RestoreInBattleEvent, &UI_Fight::RestoreInBattleCb);
    Listen(EventDefs::BagUpdateEvent, &UI_Fight::RefreshRestore);
    Every(1, 1, &UI_Fight::WatchConnection);
}

void UI_Fight::PerFrame() {
    PressKeys();
    const Ref<Node> player = Player();
    if (!player || !Find("AutoGo")->IsActive()) return;
    const engine::Vector3 way = goTo - player->Position();
    const float degrees = std::atan2(-way.x, way.z) * engine::degreesPerRadian;
    Find("GoArrows")->localRotation = engine::Quaternion::Euler({0, 0, degrees});
}

void UI_Fight::PressKeys() {
    if (UIInput::Selected()) return;  // they are letters
    const engine::Input& input = engine::TheInput();
    for (const auto& [key, button] : keys) {
        if (input.WasPressed(key)) TapUnlessCovered(*Find(button));
    }
    // Whoever holds it strikes again and again.
    const Ref<Node> attack = Find("Skill01");
    const bool isHeld = input.WasPressed(attackKey) || input.IsHeld(attackKey) || attack->Get<UIButton>()->IsPressed();
    if (isHeld && TakesAttack()) TapUnlessCovered(*attack);
    const bool isTooEarly = Me().GetLevel() < autoBattleLevel && !PvPReal::Instance();
    if (input.WasPressed(helperKey) && isTooEarly) CommonTip("fightForMeLevel", {std::to_string(autoBattleLevel)});
}

// ---- the player

void UI_Fight::ShowPlayer() {
    constexpr const char* heads[] = {"Head01", "Head02", "Head03"};
    SetText("Label_PlayerLevel", std::to_string(Me().GetLevel()));
    SetText("Label_name_Player", Me().AvatarName());
    const int profession = Me().GetContentID();
    if (profession >= 1 && profession <= 3) SetSprite("Background_head", heads[profession - 1]);
    SetPlayerBlood(float(Me().CurHp()) / float(std::max(Me().GetHp(), 1)));
    SetMP();
}

void UI_Fight::SetPlayerBlood(float part) {
    Find<UISlider>("Playerblood")->SetValue(part);
    Find<UISprite>("Playerblood")->color.a = part > 0 ? 1 : 0;
}

void UI_Fight::SetMP() {
    Find<UISlider>("Playermp")->SetValue(float(Me().GetCurMp()) / float(std::max(Me().GetMp(), 1)));
    const bool isResting = Find("AutoBattle")->IsActive();
    for (const auto& [name, button] : skills) {
        const bool isEnough = Me().GetCurMp() >= ASkillDataLoader::Instance().LookupSkillByID(button.skillID)->iConsume;
        const Ref<Node> node = Find(name);
        node->Find("BackgroundIcon", true)->Get<UISprite>()->color =
            isEnough ? engine::Color() : StaticFuns::GetDisableColor();
        node->Get<engine::BoxCollider>()->SetEnabled(isEnough && !isResting);
    }
}

void UI_Fight::OnBtnHideWing() {
    if (const Ref<Node> player = Player()) ModelManager::HideWing(player);
}

// ---- life and mana, restored for a potion or for diamonds

void UI_Fight::RefreshRestore() {
    const int potions = Me().inventoryComponentClient.GetItemCountsByItemID(InitValueDefs::cRestoreInBattleItemID);
    Show("HmpNum", potions > 0);
    Show("HmpZuanshiBg", potions == 0);
    Find<UILabel>("HmpNum")->text = std::to_string(std::min(potions, 99));
    const int price = InitValueDefs::cRestoreInBattleCost;
    const char* const color = Me().GetMoney() < price ? "[ff0000]" : "[00ff00]";
    Find<UILabel>("HmpZuanshiBg")->text = fmt::format("{}-{}", color, price);
}

void UI_Fight::OnRestoreBattle() {
    constexpr int hardlyAnything = 10;
    AAvatarClient& me = Me();
    if (me.CurHp() <= 0 || restoreCover->run()) return;
    if (me.CurHp() >= me.GetHp() - hardlyAnything && me.GetCurMp() >= me.GetMp() - hardlyAnything) {
        return CommonTip("noNeedRestoreInBattle");
    }
    const bool hasPotion = me.inventoryComponentClient.CheckIfHaveItem(InitValueDefs::cRestoreInBattleItemID, 1);
    if (!hasPotion && me.GetMoney() < InitValueDefs::cRestoreInBattleCost) return;
    // The price stands on the button: whoever only presses the key may not see that he has drunk the last one.
    if (!hasPotion && engine::TheInput().WasPressed(potionKey)) return CommonTip("noPotionLeft");
    if (!AClientApis::RestorInBattleRequest()) return;
    restoredLife = me.GetHp() - me.CurHp();
    me.AddCurHp(me.GetHp());
    me.AddCurMp(me.GetMp());
    ShowPlayer();
    restoreCover->StartCD(LevelType() == LvSubType::WORLDBOSS ? InitValueDefs::cRestoreInBattleColdWBoss
                                                              : float(InitValueDefs::cRestoreInBattleCold));
}

void UI_Fight::RestoreInBattleCb(bool isAccepted) {
    if (isAccepted) {
        CommonTip("restoreInBattle");
    } else if (const Ref<Node> player = Player()) {
        Me().AddCurHp(-restoredLife);
        ShowPlayer();
        if (Me().CurHp() < 1) player->Get<People_Base>()->GoDead();
    }
    RefreshRestore();
}

// ---- fighting by itself

void UI_Fight::OnAutoGo() {
    const Ref<Node> player = Player();
    if (player && !player->Get<AutoWalk>()) player->Add<AutoGo>();
}

void UI_Fight::OnAutoBattle() {
    const Ref<Node> player = Player();
    if (!player) return;
    const Ref<AutoBattle> running = player->Get<AutoBattle>();
    const Ref<SBattleControl> battle = SBattleControl::Running();
    ShowAutoBattle(!running);
    if (!running) {
        player->Add<AutoBattle>();
        return HideAutoGo();
    }
    engine::Destroy(Ref<Component>(running));
    if (player->Get<State_ClickFloor>() && !player->Get<Skill_Base>()) {
        player->Get<Action_Base>()->StopMove();
        player->Add<State_RunToIdle>();
    }
    RemoveTags<State_ClickFloor>(*player);
    if (battle && battle->IsGoShown()) Show("AutoGo");
}

void UI_Fight::StopAutoBattle() { ShowAutoBattle(false); }

/// Meanwhile the player's own buttons rest.
void UI_Fight::ShowAutoBattle(bool isOn) {
    Find("Buttons_Autobattle")->GetBelow<UILabel>()->text = GetText(isOn ? "tingzhiguaji" : "kaishiguaji");
    Show("AutoBattle", isOn);
    Show("Anchor_Buttomleft", !isOn);
    for (const Ref<engine::BoxCollider>& button : Find("Anchor_ButtomRight")->GetAllBelow<engine::BoxCollider>()) {
        button->SetEnabled(!isOn);
    }
    if (!isOn) SetMP();
}

void UI_Fight::ShowAutoGo(engine::Vector3 to) {
    goTo = to;
    const Ref<Node> player = Player();
    Show("AutoGo", !player || !player->Get<AutoBattle>());
}

// ---- combos and the boss

void UI_Fight::Hits() {
    Cancel(&UI_Fight::EndCombo);
    After(comboSeconds, &UI_Fight::EndCombo);
    Show("Hits");
    SetText("Label_lianji", fmt::format("{}[i]{}[/i]", GetText("lianji"), ++combo));
    if (const Ref<SBattleControl> battle = SBattleControl::Running()) battle->SetAckNum(combo);
    for (const Ref<UITweener>& tween : Find("Label_lianji")->GetAll<UITweener>()) tween->Replay();
}

void UI_Fight::EndCombo() {
    combo = 0;
    Hide("Hits");
}

void UI_Fight::ShowBoss(const std::string& name, float left, float whole) {
    Show("Bossblood");
    SetText("Label_name_Boss", name);
    Find<UI_Slider_Custom>("Blood")->SetMaxHp(whole);
    SetBossBlood(left, whole);
}

void UI_Fight::SetBossBlood(float left, float whole) {
    const Ref<UI_Slider_Custom> bar = Find<UI_Slider_Custom>("Blood");
    if (whole != bar->MaxHp()) bar->SetMaxHp(whole);  // another boss
    bar->SetSliderValue(left);
}

// ---- what the level tells

void UI_Fight::SetCountDown(int seconds, engine::Binding<> onEnd, const char* key) {
    Show("Label_Time");
    const Ref<UI_Countdown> countdown = Find("Label_Time")->GetOrAdd<UI_Countdown>();
    const std::string before = GetText(key);
    countdown->before = (before == key ? "RemainingTime" : before) + ":";
    countdown->isWhole = true;
    countdown->onEnd = {std::move(onEnd)};
    countdown->SetSeconds(seconds);
}

void UI_Fight::MoveCountDownToTop() {
    constexpr float below = 40;  // where the announcements end
    const Ref<Node> label = Find("Label_Time");
    label->SetParent(node, false);
    label->localPosition = {0, engine::ScreenSize().y * UICamera::UnitsPerPixel() / 2 - below, 0};
    label->Get<UILabel>()->align = "center";
}

void UI_Fight::ShowTeam(std::span<const TeamMember> members) {
    Show("Team", !members.empty());
    for (std::size_t i = 0; i < 3; ++i) {
        const Cell panel(*Find(fmt::format("Member0{}", i + 1)));
        panel.Root().SetActive(i < members.size());
        if (i >= members.size()) continue;
        const TeamMember& member = members[i];
        panel.SetText("Member_name", member.name);
        panel.SetText("Label_dps", fmt::format("{:.0f}", member.damage));
        panel.SetText("Label_per", fmt::format("{:.1f}%", member.share * 100));
        for (const char* label : {"Member_name", "Label_dps", "Label_per"})
            panel.Find<UILabel>(label)->color = member.color;
        panel.Find<UISlider>("Member_blood")->SetValue(member.life);
    }
}

void UI_Fight::RefreshRobber(const std::string& content) {
    const AAvatarClient& me = Me();
    SetText("Label_Countdown",
            content + "\n" + TemplateLocalText::Format("robberWinLose", me.winTime, me.loseTime, me.pendingHonor));
}

void UI_Fight::OnSystemSet() { Factory_UI::CreateUI(E_UISYSTEMSET); }

void UI_Fight::GoBackCity() {
    if (PvPReal::Instance()) return;  // nobody leaves the others alone
    const LvSubType type = LevelType();
    const char* const question = type == LvSubType::WORLDBOSS      ? "worldbossquit"
                                 : type == LvSubType::EvilTREASURE ? "treasuryquit"
                                                                   : "QuitLevel";
    UI_SystemTip::CreateTip(GetText(question), {*this, &UI_Fight::ExitLevel});
}

void UI_Fight::ExitLevel() {
    if (const Ref<SBattleControl> battle = SBattleControl::Running()) battle->ExitLevelInterrupt();
}

void UI_Fight::WatchConnection() { OnlineSubsystem::watchGameServer(); }
