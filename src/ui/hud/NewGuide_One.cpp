#include "ui/hud/NewGuide_One.h"

#include "combat/battle/SBattleControl.h"
#include "core/Level_Change.h"
#include "core/MonoInstancePool.h"
#include "core/typeParser.h"
#include "data/Texts.h"
#include "engine/Log.h"
#include "engine/Preferences.h"
#include "model/AAvatarClient.h"
#include "scene/NewGuide.h"
#include "ui/framework/UI_SystemTip.h"
#include "ui/framework/Widgets.h"
#include "ui/hud/NewGuideMgr.h"
#include "ui/hud/NewGuide_Controls.h"
#include "ui/hud/UI_Fight.h"
#include "ui/hud/UI_Main.h"

using engine::Node;
using engine::Ref;

namespace {

constexpr int levelRow = 90001, cityRow = 80001;  // of the tutorial's table
constexpr float period = 0.5f;

Ref<NewGuide_One_Dup> theLevel;

std::string KeyOf(std::int64_t avatarID, const char* flag) { return std::to_string(avatarID) + flag; }

}  // namespace

int NewGuideFlag::Get(const char* flag) { return engine::Preferences::GetInt(KeyOf(Me().AvatarID, flag)); }
void NewGuideFlag::Set(const char* flag, int value, std::int64_t avatarID) {
    engine::Preferences::SetInt(KeyOf(avatarID == 0 ? Me().AvatarID : avatarID, flag), value);
    engine::Preferences::Save();
}

// ---- the level

void NewGuide_One_Dup::Start() { MonoInstancePool::getInstance<NewGuide_One_Dup>(true, "NewGuideObjDup"); }
Ref<NewGuide_One_Dup> NewGuide_One_Dup::Instance() { return theLevel; }

void NewGuide_One_Dup::Created() { theLevel = *this; }

void NewGuide_One_Dup::SceneLoaded() {
    const std::string& scene = engine::TheWorld().SceneName();
    if (scene == LevelCtrl::main_city || scene == LevelCtrl::login_scene) return engine::Destroy(Ref<Node>(node));
    const Ref<Node> level = engine::FindNode("pb_dixiacheng_02_wallcube"), places = level ? level->At("tri") : nullptr;
    if (!places) return;
    for (const Ref<Node>& place : places->Children()) {
        if (!place->Children().empty()) place->Children().front()->Add<NewGuide_Triger>();
    }
}

/// Never later than the first tap on what it takes over.
void NewGuide_One_Dup::PerFrame() {
    const Ref<UI_Fight> fight = OpenScreen<UI_Fight>();
    if (!isBegun && fight && fight->HadFirstFrame() && !Me().skillComponentClient.AllSkills().empty()) {
        TakeOver(fight->node);
    }
    const Ref<Data_LevelPoints> result =
        isBegun && !isOver ? UI_ParentObj::Instance()->node.GetBelow<Data_LevelPoints>() : nullptr;
    if (result) TakeResult(result->node);
}

void NewGuide_One_Dup::TakeOver(Node& fight) {
    isBegun = true;
    const Cell controls(fight);
    for (const char* name : {"Skill02", "Roll", "Buttons_Autobattle"}) controls.Find(name)->GetOrAdd<UI_HidebyZ>();
    controls.Find("Exit")->Add<UI_Takeover>()->onClick = {*this, &NewGuide_One_Dup::ExitNewLevel};
    StaticFuns::StartNewGuide(levelRow);
}

void NewGuide_One_Dup::TakeResult(Node& result) {
    if (result.Get<Data_LevelPoints>()->IsFailed) {
        engine::Destroy(Ref<Node>(result));
        const auto question =
            UI_SystemTip::CreateTip(GetText("yuandifuhuo"), {*this, &NewGuide_One_Dup::NewGuideFuhuo});
        if (question) question->node.Find("Buttons_quip02")->SetActive(false);
        return;
    }
    isOver = true;
    Cell(result).Find("Button_quding")->Add<UIButtonMessage>()->message =
        ClickBinding(*this, &NewGuide_One_Dup::ToNext);
    NewGuide_One_City::Start();
}

void NewGuide_One_Dup::NewGuideFuhuo() {
    if (const Ref<SBattleControl> battle = SBattleControl::Running()) battle->PlayerRevive();
}

void NewGuide_One_Dup::ExitNewLevel() {
    UI_SystemTip::CreateTip(GetText("tiaoguoyindao"), {*this, &NewGuide_One_Dup::PassNewGuide});
}

void NewGuide_One_Dup::PassNewGuide() {
    ToNext();
    NewGuide_One_City::Start();
    if (const Ref<SBattleControl> battle = SBattleControl::Running()) battle->ExitLevelInterrupt();
}

void NewGuide_One_Dup::ToNext() {
    NewGuideFlag::Set(NewGuideFlag::NGFRDUP, NewGuideFlag::levelDone);
    engine::Destroy(Ref<Node>(node));
}

void NewGuide_Triger::TriggerEnter(engine::Collider& other) {
    if (other.node.tag == "Player" && !IsPending(&NewGuide_Triger::DelayTeach)) After(1, &NewGuide_Triger::DelayTeach);
}

void NewGuide_Triger::DelayTeach() {
    // What runs may still have to bring in a control.
    if (NewGuideMgr::Instance()) return After(1, &NewGuide_Triger::DelayTeach);
    const auto parts = typeParser::Split(node.name, '_');
    const std::optional<int> row = parts.size() > 1 ? typeParser::Parse<int>(parts[1]) : std::nullopt;
    if (!row) return engine::log::Warning("the place \"{}\" names nothing that the tutorial could explain", node.name);
    if (StaticFuns::StartNewGuide(*row)) engine::Destroy(Ref<Component>(*this));
}

// ---- the city

void NewGuide_One_City::Start() { MonoInstancePool::getInstance<NewGuide_One_City>(true, "NewGuideObj"); }

void NewGuide_One_City::SceneLoaded() {
    Cancel(&NewGuide_One_City::GuideListen);
    const std::string& scene = engine::TheWorld().SceneName();
    if (scene == LevelCtrl::login_scene) return engine::Destroy(Ref<Node>(node));
    if (scene == LevelCtrl::main_city) Every(period, period, &NewGuide_One_City::GuideListen);
}

void NewGuide_One_City::GuideListen() {
    const Ref<UI_Main> city = UI_Main::Instance();
    if (!city || !city->HadFirstFrame()) return;
    Cancel(&NewGuide_One_City::GuideListen);
    const Ref<Node> mission = city->node.Find("01But_Zhuizong");
    if (!mission) return;
    mission->Add<UIButtonMessage>()->message = ClickBinding(*this, &NewGuide_One_City::ToNext);
    StaticFuns::StartNewGuide(cityRow);
}

void NewGuide_One_City::ToNext() {
    NewGuideFlag::Set(NewGuideFlag::NGFRCITY, NewGuideFlag::cityDone);
    engine::Destroy(Ref<Node>(node));
}
