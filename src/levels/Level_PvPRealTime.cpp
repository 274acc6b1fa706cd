/*
 * Runs a live fight against other players, in which the server decides on places, hurts and life.
 * ShowOthers keeps the map others in step with whom the server shows, and OnNetUseSkill passes
 * their actions on to their bodies or to TakeHit. A CurRobberID other than 0 means a melee about a
 * robber, with a mark, a reward countdown and a way back after death. To leave, the server is
 * asked to quit, and OnComeInLevel goes to the city when the player's map has changed.
 * Level_PvPRealTime_Pass is the stop between two melees, which asks to be let in again.
 */
#include "levels/Level_PvPRealTime.h"

#include "actors/Input_Ctr.h"
#include "actors/NamePlate.h"
#include "actors/People.h"
#include "actors/PvPReal.h"
#include "actors/PvPReal_Move.h"
#include "actors/ScenePlayer.h"
#include "actors/ScreenLevel.h"
#include "actors/Skill_Base.h"
#include "actors/Tags.h"
#include "combat/Impact.h"
#include "combat/Queries.h"
#include "combat/skills/NetSkill.h"
#include "core/InitValueDefs.h"
#include "core/Level_Change.h"
#include "core/SoundPlayer.h"
#include "data/Texts.h"
#include "engine/World.h"
#include "model/AAvatarClient.h"
#include "net/AClientApis.h"
#include "net/Connection.h"
#include "protocol/duels.h"
#include "results/FightEvents.h"
#include "results/OnlineSubsystem.h"
#include "scene/Data_SceneObjs.h"
#include "toolkit/UIWidget.h"
#include "ui/framework/Controls.h"
#include "ui/framework/UI_SystemTip.h"
#include "ui/hud/UI_Fight.h"
#include "ui/screens/pvp/UI_PVPLuandou.h"
#include "ui/screens/pvp/UI_PVPReal.h"

using engine::Node;
using engine::Ref;
using engine::Vector3;

namespace {

constexpr int cityMap = 1, lowPicture = 100;
// Used for the protection itself and for the countdown on the screen, so both end together. The
// countdown takes whole seconds and would cut off a fraction.
constexpr float protection = 5;
constexpr engine::Color friendly{0, 1, 0, 1}, hostile{1, 0, 0, 1};

/// On the ground where the server has seen him last.
void Place(Node& body, const AAvatarClient& avatar) {
    const Vector3 place{avatar.mapData.x, avatar.mapData.y, avatar.mapData.z};
    // A place that Input_Ctr rejects is replaced by the middle of the map. The height is put right
    // after that.
    body.SetPosition(Input_Ctr::IsPlace(place) ? place : Vector3());
    StaticFuns::PlayerPosFix(body, {});
}

/// Everybody has a bar over his head, and a moment to look around.
void Begin(const Ref<Node>& body, bool isFriend) {
    const Ref<People_Base> people = body->Get<People_Base>();
    // The bar has to be there before it is refreshed.
    people->SliderBloodObj = NamePlate::CreateNameObj(body, isFriend ? "MonsterBlood_Friend" : "MonsterBlood", 1);
    people->RefreshBloodShow();
    people->DoProtect(protection);
    // Somebody may come into sight when he is already dead, and then he has to lie there from the
    // start.
    if (!StaticFuns::IsAlive(body)) people->GoDead();
}

}  // namespace

void Level_PvPRealTime::Created() {
    node.Add<PvPReal>();
    StaticFuns::OverrideScreenLevel(lowPicture);
    // First of all, since ShowFight aims the camera at him and most methods below use self
    // unchecked.
    BringPlayer();
    ShowFight();
    if (const Ref<UI_Fight> screen = UI_Fight::Instance()) {
        // Neither automatic fighting nor healing by vial is offered against other players.
        screen->SetAutoBattleButton(false);
        screen->SetBloodVialButton(false);
        const Ref<Node> exit = screen->node.Find("Exit", true);
        exit->Add<UIButtonMessage>()->message = {*this, &Level_PvPRealTime::GoBackcity};
    }
    StaticFuns::PvPSync(*self, false);

    const auto listen = [&](auto event, auto method) {
        EventListener::Instance().RegistEventListener(event, *this, method);
    };
    listen(EventDefs::ComInCityEvent, &Level_PvPRealTime::OnComeInLevel);
    listen(EventDefs::RealTimePVP, &Level_PvPRealTime::ShowOthers);
    listen(EventDefs::RealTimePVPSkill, &Level_PvPRealTime::OnNetUseSkill);
    listen(EventDefs::ParamUpdateEvent, &Level_PvPRealTime::ShowLife);
    listen(EventDefs::ChangeCurRobberEvent, &Level_PvPRealTime::OnChangeCurRobber);
    listen(EventDefs::RobberWinLoseEvent, &Level_PvPRealTime::RobberWinLoseCb);
    listen(EventDefs::PVPMatchReward, &Level_PvPRealTime::PvPRealResult);
    listen(EventDefs::PVPLuandouOver, &Level_PvPRealTime::LuanDouOver);
    SoundPlayer::PlayAudio("Music/Background/PVP", true, SndTag::MUSIC);
    // What the server told before the listeners were registered would be missed, so these two run
    // once by hand. The others come first, so that the robber can be found among them.
    ShowOthers();
    OnChangeCurRobber();
    BeginTime();
}

/// He comes in with all his life; what the server says of it follows.
void Level_PvPRealTime::BringPlayer() {
    Me().SetParamValue(ParamNameDefs::CurHp, Me().GetHp());
    Me().SetParamValue(ParamNameDefs::CurMp, Me().GetMp());
    AClientApis::QueryParamRequest("curhp");
    // Made in the middle and then moved by Place, in the same way as the others.
    self = CreatePlayer({});
    Place(*self, Me());
    // Only the component goes. Its place is taken by the one for fights over the net, as two of
    // them would both steer him.
    engine::Destroy(Ref<Component>(self->Get<Input_Ctr>()));
    self->Add<Input_Ctr_Net>();
    self->Get<Data_People>()->Joystick = true;
    Begin(self, true);
}

void Level_PvPRealTime::BeginTime() {
    const Ref<UI_Fight> screen = UI_Fight::Instance();
    // When the time is up the screen just removes the countdown. PerFrame stops it earlier if he
    // strikes.
    if (screen) screen->SetCountDown(int(protection), {*screen, &UI_Fight::StopCountDown}, "wudijishi");
}

// ---- who is there

Ref<Node> Level_PvPRealTime::FindPlayer(std::int64_t avatarID) const {
    // The player isn't in others, so he is looked up apart.
    return avatarID == Me().AvatarID ? self : ValueIn(others, avatarID);
}

void Level_PvPRealTime::OnComeInLevel(const ComeInCityEvent& event) {
    // This is how ExitPVPScene comes to its end: after the request to quit, the player's map is
    // the city's.
    if (Me().mapData.mapID == cityMap) return Level_Change::LevelGo(LevelCtrl::main_city);
    // Somebody new needs his body before his movement can be handed to it. The player's own number
    // isn't in others, so his own event moves nobody here.
    ShowOthers();
    const auto mover = others.find(event.SourceId);
    if (mover != others.end()) mover->second->Get<PvPReal_Move>()->Take(event);
}

/// Those whom the server shows and has told the strength of. Who comes back to the melee is somebody new.
void Level_PvPRealTime::ShowOthers() {
    const AAvatarClient& me = Me();
    std::erase_if(others, [&](const auto& other) {
        const auto& [id, body] = other;
        const Ref<Data_People> data = body->template Get<Data_People>();
        const bool isSeen = me.mapManagerClient.contains(id);
        // The avatar object is compared, not only the number. When the server's data for a number
        // has been replaced by a new object, the old body goes here and the loop below makes
        // another one.
        if (isSeen && data->avatarInstance() == me.otherAvatarComponentClient.OnGetAvatar(id)) return false;
        // Taken off the scene's list before the body is destroyed.
        Data_SceneObjs::Instance()->DestroyParty(body, data->Party, false);
        engine::Destroy(body);
        return true;
    });
    for (const auto& seen : me.mapManagerClient.avatarsInSight()) {
        const auto fighter = me.otherAvatarComponentClient.OnGetAvatar(seen->AvatarID);
        // Somebody in sight whose strength isn't known yet is passed over. RealTimePVP calls this
        // method again, and those who already have a body are left as they are.
        if (fighter && seen->AvatarID != me.AvatarID && !others.contains(seen->AvatarID)) CreateOther(*seen, fighter);
    }
}

void Level_PvPRealTime::CreateOther(const AAvatarClient& seen, const std::shared_ptr<AAvatarClient>& fighter) {
    const bool isFriend = Me().activityManager.CheckIsMyCamp(seen.AvatarID);
    // The body is built from fighter, which holds his strength, while seen gives the place further
    // down.
    CreatePara p(*fighter);
    p.InCity = false;
    p.party = isFriend ? PARTY::Friend : PARTY::Enemy;
    p.avatarInstance = fighter;
    const Ref<Node> body = StaticFuns::CreateScenePlayer(p);
    if (!body) return;
    // Entered before MarkRobber is called, which looks for the robber in this map.
    others.emplace(seen.AvatarID, body);
    ModelManager::DoWingOnLoad(body);
    Place(*body, seen);
    // OnComeInLevel and OnNetUseSkill fetch these two components without a test, so everyone in
    // others needs them.
    body->Add<PvPReal_Move>();
    body->Add<NetSkill>();
    if (const Ref<Node> plate = body->Get<People_Base>()->NameObj) {
        plate->At("Name")->Get<UILabel>()->color = isFriend ? friendly : hostile;
    }
    Begin(body, isFriend);
    // The robber may have been named before his body existed.
    MarkRobber();
}

void Level_PvPRealTime::ShowLife() { self->Get<People_Base>()->RefreshBloodShow(); }

// ---- what they do

void Level_PvPRealTime::OnNetUseSkill(const CGCombatActionRequest& action) {
    using enum CGCombatActionRequest::EType;
    constexpr std::size_t volley = 3;
    if (action.eType == BulletHit) {
        // Of the numbers sent along, at most the first three are bullets to remove: with five
        // there are three, with two there are two.
        for (std::size_t i = 0; i < std::min(action.iargs.size(), volley); ++i) {
            StaticFuns::NetPlayerDestroyBullet(action.attackerID, action.iargs[i]);
        }
    }
    if (action.eType == EHit || action.eType == BulletHit) return TakeHit(action);
    // The player's own actions find nobody here, as he has already played them himself.
    const auto other = others.find(action.attackerID);
    if (other == others.end()) return;
    other->second->Get<NetSkill>()->SaveData(action);
    // Dodging is no attack, so it leaves the protection in place.
    if (action.skillID != StaticFuns::DodgeIdForRealtimePvp) other->second->Get<People_Base>()->EndProtection();
}

/// Whoever strikes can be hurt.
void Level_PvPRealTime::PerFrame() {
    const Ref<Skill_Base> skill = self->Get<Skill_Base>();
    // This is for the player himself. The others lose their protection in OnNetUseSkill.
    if (!skill || !self->Get<Tag_Protect>()) return;
    self->Get<People_Base>()->EndProtection();
    if (const Ref<UI_Fight> screen = UI_Fight::Instance()) screen->StopCountDown();
}

/// The dead take none until they are revived. Their life may have been told to be over before the blow.
void Level_PvPRealTime::TakeHit(const CGCombatActionRequest& hit) {
    // A blow from somebody whose data isn't known here is dropped.
    const bool isKnown = hit.attackerID == Me().AvatarID || Me().otherAvatarComponentClient.OnGetAvatar(hit.attackerID);
    const Ref<Node> body = FindPlayer(hit.targetID);
    const Ref<People_Base> people = body ? body->Get<People_Base>() : nullptr;
    // IsDead tells whether the body has already fallen, which the life alone can't tell.
    if (!isKnown || !people || people->IsDead()) return;
    // The server sends the life that is left, so nothing is subtracted here. For a hurt of 80 that
    // leaves -30, life becomes 0 and the number shown is 80. It has to be set before IsAlive is
    // asked below.
    body->Get<Data_People>()->SetHP(float(std::max(hit.curHp, 0)));
    if (body == self) people->HitBloodReduceDirect(float(std::max(hit.hurt, 0)), Me(), hit.curHp);
    people->RefreshBloodShow();
    people->StopMove();
    if (StaticFuns::IsAlive(body)) return StaticFuns::TakeHit(*body, {.from = body->Position()});
    // Only in the melee is he offered a return. In other fights he just falls and the result
    // follows from the server.
    if (body == self && Me().CurRobberID != 0) AwaitReturn();
    people->GoDead();
}

// ---- the melee

void Level_PvPRealTime::AwaitReturn() {
    constexpr int seconds = 6;
    // The picture turns gray even if there is no screen for the countdown.
    StaticFuns::GrayScreen(true);
    const Ref<UI_Fight> screen = UI_Fight::Instance();
    if (!screen) return;
    screen->SetCountDown(seconds, {*this, &Level_PvPRealTime::TimeLabelRobEnd}, "fuhuodaojishi");
    screen->MoveCountDownToTop();
}

void Level_PvPRealTime::TimeLabelRobEnd() {
    if (const Ref<UI_Fight> screen = UI_Fight::Instance()) screen->StopCountDown();
    // The first answer leads back into the melee, the second to the city.
    UI_SystemTip::CreateTip(GetText("Luandoushibai"), {*this, &Level_PvPRealTime::LuandouRecome},
                            {*this, &Level_PvPRealTime::ExitPVPScene});
}

void Level_PvPRealTime::LuandouRecome() {
    // He must be out of the old melee before Level_PvPRealTime_Pass asks for a new one.
    AClientApis::QuitRealPKRequest();
    Level_Change::LevelGo(LevelCtrl::temp_scene);
}

void Level_PvPRealTime::OnChangeCurRobber() {
    // Before the test for 0, so that the mark also disappears when there is no robber any more.
    MarkRobber();
    if (Me().CurRobberID == 0) return;
    startTime = engine::Time().time;
    // Without this every change of the robber would add one more timer. The timer isn't stopped
    // when the robber is gone, and its method then returns at once.
    Cancel(&Level_PvPRealTime::RobberWinLoseCb);
    Every(1, 1, &Level_PvPRealTime::RobberWinLoseCb);
    RobberWinLoseCb();
}

void Level_PvPRealTime::MarkRobber() {
    const Ref<Node> robber = Me().CurRobberID != 0 ? FindPlayer(Me().CurRobberID) : nullptr;
    // Called for every newcomer, so a mark that already hangs on the right body stays and its
    // effect doesn't start again. If the robber is out of sight, the mark is removed until he has
    // a body.
    if (robberTag && robberTag->Parent() == robber) return;
    engine::Destroy(robberTag);
    robberTag = robber ? engine::Attach("Prefabs/Effect/monter_jineng/changjingtexiao_3", robber) : nullptr;
}

/// The robber earns something every half a minute.
void Level_PvPRealTime::RobberWinLoseCb() {
    constexpr int period = InitValueDefs::cRobberRewardGiveTime;
    const Ref<UI_Fight> screen = UI_Fight::Instance();
    if (Me().CurRobberID == 0 || !screen) return;
    // Somebody else is the robber, so the player's own countdown is cleared.
    if (Me().CurRobberID != Me().AvatarID) return screen->RefreshRobber("");
    // Counted from the moment when the robber changed. With a period of 30 and 47 seconds gone, 47
    // % 30 is 17 and 13 are left. At exactly 60 it shows 30, so it runs from 30 down to 1.
    const int left = period - int(engine::Time().time - startTime) % period;
    const int gold = Me().GetLevel() * InitValueDefs::cRobberGoldBase * period;
    screen->RefreshRobber(TemplateLocalText::Format("robberCountDown", left, gold));
}

// ---- the way out

void Level_PvPRealTime::GoBackcity() {
    // In the melee he is asked with another text, but the answer leads the same way.
    UI_SystemTip::CreateTip(GetText(Me().CurRobberID != 0 ? "Luandoutuichu" : "PvPMatchtuichu"),
                            {*this, &Level_PvPRealTime::ExitPVPScene});
}

/// The server's next word of the player's place leads to the city.
void Level_PvPRealTime::ExitPVPScene() { AClientApis::QuitRealPKRequest(); }

/// Whatever he was asked, such as whether to leave, doesn't matter any more.
Ref<Node> Level_PvPRealTime::OpenResult(ENUM_UI kind) {
    EventListener::Instance().DispatchEvent(EventDefs::SytemTipOperationEvent);
    return Factory_UI::CreateUI(kind);
}

void Level_PvPRealTime::PvPRealResult(const GCPVPRewardInform& result) {
    if (const Ref<Node> screen = OpenResult(E_UIPVPRealResult)) screen->Get<UI_PVPReal>()->Show(result);
}

void Level_PvPRealTime::LuanDouOver(const GCRobberRewardInform& result) {
    // The event counts only for the robbers' melee. In another type of fight no screen is opened.
    const Ref<Node> screen = Me().eCombatType == ECombatType::Rob ? OpenResult(E_UILUANDOURESULT) : nullptr;
    if (!screen) return;
    // The countdown to a return may still be running, and at its end it would ask its question
    // over the result.
    if (const Ref<UI_Fight> fight = UI_Fight::Instance()) fight->StopCountDown();
    screen->Get<UI_PVPLuandou>()->Show(result);
    for (const char* const name : {"Button_Close", "Buttons_BackCity"}) {
        const Ref<Node> button = screen->Find(name, true);
        // Both buttons do the same, and one that the screen lacks is skipped.
        if (button) button->Add<UIButtonMessage>()->message = {*this, &Level_PvPRealTime::ExitPVPScene};
    }
}

// ---- back into the melee

void Level_PvPRealTime_Pass::Created() {
    constexpr float longest = 10;
    // Registered before the question is asked, so the answer can't be missed.
    EventListener::Instance().RegistEventListener(EventDefs::MultiPVP, *this, &Level_PvPRealTime_Pass::OnMultiPVP);
    After(0.5f, &Level_PvPRealTime_Pass::Ask);
    // With the question asked after half a second, the server has 9.5 seconds to answer before he
    // goes to the city.
    After(longest, &Level_PvPRealTime_Pass::GiveUp);
    Every(1, 1, &Level_PvPRealTime_Pass::WatchConnection);
}

void Level_PvPRealTime_Pass::Ask() { AClientApis::MultiPKRequest(int(EActivity::RobPvp)); }

void Level_PvPRealTime_Pass::OnMultiPVP(GCMultiPKResult::EResult result) {
    // Any refusal leads to the city at once, without waiting for the time to run out.
    if (result != GCMultiPKResult::EResult::Success) return GiveUp();
    Level_Change::LevelGo(LevelCtrl::pvp_realtime);
}

void Level_PvPRealTime_Pass::GiveUp() { Level_Change::LevelGo(LevelCtrl::main_city); }

void Level_PvPRealTime_Pass::WatchConnection() {
    // Repeated every second as long as the connection is down, until the level is left.
    if (!AGameClient::isConnected()) OnlineSubsystem::Relogin();
}
