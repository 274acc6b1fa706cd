/*
 * Sets up one map of a level and then works on events. Created brings in the player first, because
 * the fight screen's camera is aimed at him, and in a team it schedules the mates and a repeating
 * count of the damage dealt. The map team is what the team methods share: Join enters a fighter,
 * CalDSP reads them all for the panel, and teammateEscapeCb takes one out. The fight itself is
 * kept by the running SBattleControl, which is asked for anew in each method and may be absent.
 * The server's answer to a finished level goes back to it through ExitLevelBack.
 */
#include "levels/Level_Duplicate.h"

#include "actors/Ani_Base.h"
#include "actors/ModelManager.h"
#include "actors/NamePlate.h"
#include "actors/People.h"
#include "actors/ScenePlayer.h"
#include "actors/ScreenLevel.h"
#include "combat/battle/AutoBattle.h"
#include "combat/battle/SBattleControl.h"
#include "combat/monsters/Drops.h"
#include "combat/monsters/Monster_Base.h"
#include "core/ApiRandom.h"
#include "core/Factory_UI.h"
#include "engine/Layers.h"
#include "engine/World.h"
#include "levels/LevelController.h"
#include "model/AAvatarClient.h"
#include "protocol/levels.h"
#include "results/Tips.h"
#include "scene/Data_Monster.h"
#include "scene/Data_SceneObjs.h"
#include "scene/Floor.h"
#include "toolkit/UIWidget.h"
#include "ui/screens/levels/UI_Choujiang.h"

using engine::Node;
using engine::Ref;
using engine::Vector3;

namespace {

constexpr engine::Color mine{0, 1, 0, 1};
// AddTeammate draws one of these by chance, so two mates can get the same color. Its Next(4) has
// to follow the length of this list.
constexpr engine::Color others[] = {{0, 1, 1, 1}, {1, 0.92f, 0.016f, 1}, {1, 0, 1, 1}, {1, 0, 0, 1}};

/// Where everybody starts on this map; in a scene that belongs to no level, in its middle.
Vector3 StartPoint() {
    // The levels' table has a start for each step of the level, and StepMap picks the one that
    // belongs to the current map.
    const Ref<SBattleControl> battle = SBattleControl::Running();
    const LevelBStruct* const maps = battle ? battle->LevelB() : nullptr;
    return maps ? maps->levelBCreatePoint.at(std::size_t(battle->StepMap())) : Vector3();
}

}  // namespace

void Level_Duplicate::Created() {
    const Ref<SBattleControl> battle = SBattleControl::Running();
    // The player joins even when he is alone. His entry also makes team.size() 1 when the first
    // mate comes, which decides that mate's side in AddTeammate.
    Join(Me(), CreatePlayer(StartPoint()), mine);
    if (battle) battle->LevelBegin();
    ShowFight();
    if (battle && battle->LvType() == LvSubType::WORLDBOSS) Factory_UI::CreateUI(E_UIWORLDBOSS);
    const LevelAStruct* const level = battle ? battle->LevelA() : nullptr;
    if (const Ref<UI_Fight> screen = UI_Fight::Instance()) screen->SetLevelName(level ? level->levelASubLevelName : "");
    InitCrush();
    PlayMusicOf(battle ? battle->Map() : nullptr);
    if (battle) battle->ShowNeededGuide();
    // A limit below 1 means that there is none. The countdown starts in a later call and not
    // within Created, so ShowTimeLimit looks up the battle and the screen again.
    if (level && level->levelAIsHasLimitedTime >= 1) After(0, &Level_Duplicate::ShowTimeLimit);
    if (Me().teamManagerClient.InTeam()) {
        StaticFuns::OverrideScreenLevel(100);
        // The mates come a little after the player. Their method fills the panel itself, so it
        // doesn't have to wait for the next turn of the repeated CalDSP.
        After(1.2f, &Level_Duplicate::initTeammateTest);
        Every(2, 0.8f, &Level_Duplicate::CalDSP);
    }

    // Generic, because each event hands its method a different type of argument.
    const auto listen = [&](auto event, auto method) {
        EventListener::Instance().RegistEventListener(event, *this, method);
    };
    listen(EventDefs::LevelEnd, &Level_Duplicate::ExitLevelBack);
    listen(EventDefs::TeammateEscapeEvent, &Level_Duplicate::teammateEscapeCb);
    listen(EventDefs::MonsterDropEvent, &Level_Duplicate::monsterDropCb);
}

/// What only breaks: a blow is enough.
void Level_Duplicate::InitCrush() {
    const Ref<Data_SceneObjs> scene = Data_SceneObjs::Instance();
    for (const Ref<Node>& thing : engine::FindTagged("Crushed")) {
        // The tag is how these things are found, the layer is set here by code. They share the
        // name but are two separate settings.
        thing->layer = engine::Layer("Crushed");
        const Ref<Data_Monster> data = thing->Add<Data_Monster>();
        data->SetHPMax(1);
        data->SetHP(1);
        data->Party = PARTY::Party3;
        thing->Add<Monster_Crush>();
        thing->Add<Ani_Base>();
        // Data_SceneObjs gets it twice, as a monster and as a member of a party. The party is the
        // same as in its data above, so a change of side concerns both lines.
        scene->SaveMonster(thing);
        scene->SaveParty(thing, PARTY::Party3, false);
    }
}

void Level_Duplicate::ShowTimeLimit() {
    const Ref<SBattleControl> battle = SBattleControl::Running();
    const Ref<UI_Fight> screen = UI_Fight::Instance();
    const LevelAStruct* const level = battle ? battle->LevelA() : nullptr;  // by now he may be on his way elsewhere
    // The end of the time is reported to the battle and not to this level.
    if (level && screen) screen->SetCountDown(level->levelALimitedTime, {*battle, &SBattleControl::CountdownFail});
}

// ---- the team

/// The name over his head has the color that he has in the panel.
void Level_Duplicate::Join(const AAvatarClient& avatar, const Ref<Node>& body, engine::Color color) {
    const Ref<Node> plate = body->Get<People_Base>()->NameObj;
    if (plate) plate->At("Name")->Get<UILabel>()->color = color;
    // A second Join of the same avatar replaces his entry. Name and color are kept here as copies,
    // so the panel and the farewell tip don't have to ask the avatar.
    team[avatar.AvatarID] = {body, avatar.AvatarName(), color};
}

void Level_Duplicate::initTeammateTest() {
    for (const auto& mate : Me().teamManagerClient.allMates()) {
        // The list of mates can hold the player too. Created has already brought him in, and
        // without this test he would get a second body.
        if (mate->AvatarID != Me().AvatarID) AddTeammate(mate);
    }
    CalDSP();
}

/// They start at the player's sides and fight by themselves, also whoever fell before: all would wait for him.
void Level_Duplicate::AddTeammate(const std::shared_ptr<AAvatarClient>& mate) {
    // Set before the body is made, so that it starts with this life.
    mate->SetParamValue(ParamNameDefs::CurHp, mate->GetHp());
    CreatePara p(*mate);
    p.InCity = false;
    p.party = PARTY::Friend;
    p.avatarInstance = mate;
    // The sides alternate with the size of the team. With the player alone the size is 1 and the
    // first mate stands at +1.5, the second finds 2 and stands at -1.5, the third finds 3 and
    // shares the first one's side. Where there is no floor at that side, he starts at the player's
    // own point.
    const Vector3 start = StartPoint(), aside{team.size() % 2 == 1 ? 1.5f : -1.5f, 0, 0};
    p.pos = StaticFuns::GetFloorPoint(start + aside).value_or(start);
    const Ref<Node> body = StaticFuns::CreateScenePlayer(p);
    if (!body) return;
    ModelManager::DoWingOnLoad(body);
    body->Add<AutoBattle>();
    body->Get<Body_Base>()->SliderBloodObj = NamePlate::CreateNameObj(body, "MonsterBlood", 1);
    // Joining comes last, so a mate whose body could not be made has no entry and doesn't count
    // for the sides.
    Join(*mate, body, others[std::size_t(ApiRandom::Instance().Next(4))]);
}

void Level_Duplicate::CalDSP() {
    float all = 0;
    // Two passes are needed, since a share can be told only when the sum is known. With 300 and
    // 100 dealt the sum is 400 and the shares are 0.75 and 0.25. Fighters without a body add
    // nothing.
    for (const auto& [id, fighter] : team) {
        if (fighter.body) all += fighter.body->Get<Data_Body>()->AttackBloodTotal;
    }
    std::vector<TeamMember> members;
    const auto add = [&](const Fighter& fighter) {
        const Ref<Data_Body> data = fighter.body ? fighter.body->Get<Data_Body>() : nullptr;
        if (!data) return;
        // Both quotients fall back to 0 when there is nothing to divide by, such as before the
        // first blow of the fight.
        const float life = data->HPMax() > 0 ? data->HP() / data->HPMax() : 0;
        const float share = all > 0 ? data->AttackBloodTotal / all : 0;
        members.push_back({fighter.name, fighter.color, life, data->AttackBloodTotal, share});
    };
    // The player heads the list, the others follow in the order of their avatar numbers, as the
    // map is sorted by them.
    add(team[Me().AvatarID]);
    for (const auto& [id, fighter] : team) {
        if (id != Me().AvatarID) add(fighter);
    }
    if (const Ref<UI_Fight> screen = UI_Fight::Instance()) screen->ShowTeam(members);
}

void Level_Duplicate::teammateEscapeCb(const std::shared_ptr<AAvatarClient>& mate) {
    // A null mate, or one who has no entry, for example because he left before he was brought in,
    // changes nothing.
    const auto found = mate ? team.find(mate->AvatarID) : team.end();
    if (found == team.end()) return;
    // The scene's list lets go of the body while it still exists, under the party that AddTeammate
    // gave it. The entry is erased last because the tip still reads the name from it.
    Data_SceneObjs::Instance()->DestroyParty(found->second.body, PARTY::Friend, false);
    engine::Destroy(found->second.body);
    PlayerTip("teammateEscape", found->second.name);
    team.erase(found);
}

// ---- what the server answers

void Level_Duplicate::ExitLevelBack(const GCLevelEndResult& result) {
    const Ref<SBattleControl> battle = SBattleControl::Running();
    if (!battle) return;
    using enum SBattleControl::Request;
    // One event answers every kind of exit, so the request that the battle remembers decides what
    // the answer means. Failing and breaking off end alike.
    switch (battle->TakeRequest()) {
        case SucessExit: return UI_Choujiang::SetReward(result.rewards, battle->Stars());
        case FailExit:
        case InterruptExit: return battle->DoExitLevel();
        case OnceMoreExit: return battle->DoOnceMore();
        case SuccessExitEvilTreasure:
            // Only the first reward counts here, and an empty list is passed on as 0.
            return battle->EvilTreasureEnd(result.rewards.empty() ? 0 : result.rewards.front().num);
        case None: return;
    }
}

void Level_Duplicate::monsterDropCb(const GCDropResultInform& drop) {
    for (const GCDropResultInform::DropItem& item : drop.drops) {
        const AContentBase* const content = FindItem(item.iContentID);
        // Each item gets its own shift along x, so that several from one monster don't lie on one
        // spot. With dropX at 10 they land between 9 and 11. Items whose number FindItem doesn't
        // know are left out.
        const float aside = ApiRandom::Instance().Range(-1, 1);
        const Vector3 place{drop.dropX + aside, drop.dropY + 1.2f, drop.dropZ};
        if (content) MonsterDrop::Drop(*content, place, drop.iDropResultID);
    }
}
