/*
 * Gives a fight level its common start. A derived level calls CreatePlayer first and ShowFight
 * afterwards, since the latter fetches the player's character again to set the camera above it.
 * From then on a timer and an event listener do the rest.
 */
#include "levels/Level_Fight.h"

#include "actors/ScenePlayer.h"
#include "combat/effects/Factory_Num.h"
#include "core/EventListener.h"
#include "core/Factory_UI.h"
#include "core/FightView.h"
#include "engine/Layers.h"
#include "model/AAvatarClient.h"
#include "scene/Cameras.h"
#include "scene/Data_SceneObjs.h"
#include "toolkit/UICamera.h"

using engine::Node;
using engine::Ref;

Ref<Node> Level_Fight::CreatePlayer(engine::Vector3 place) {
    CreatePara p(Me());
    p.InCity = false;
    p.isSelf = true;
    p.party = PARTY::Friend;
    p.isOperateCamera = true;
    // The body works on the player's own avatar, so what happens to it in the fight counts for
    // him.
    p.avatarInstance = AGameClient::KeepMyAvatar();
    p.pos = place;
    const Ref<Node> body = StaticFuns::CreateScenePlayer(p);
    ModelManager::DoWingOnLoad(body);
    return body;
}

void Level_Fight::ShowFight() {
    if (const Ref<Node> camera = MakeLevelCamera("Prefabs/Camera/Camera_Duplicate")) {
        const Ref<Node> player = StaticFuns::GetSelfObject();
        camera->Get<Camera_Duplicate>()->target = player;
        camera->SetPosition(player->Position() + engine::Vector3{0, 5, 0});
        // Whoever taps a monster, or where an area begins, means the ground there.
        camera->Get<UICamera>()->eventMask = engine::LayerMask("Floor");
    }
    Factory_UI::CreateUI(E_UIFIGHTUI);
    // One point of mana with each call.
    Every(1, 1, &Level_Fight::MPRise);
    EventListener::Instance().RegistEventListener(EventDefs::pickedItemEvent, *this, &Level_Fight::pickedItemCb);
}

void Level_Fight::MPRise() {
    // Without life he gets no mana back either.
    if (Me().GetHp() <= 0) return;
    Me().AddCurMp(1);
    StaticFuns::GetFightUIView().SetMP();
}

void Level_Fight::pickedItemCb(const std::string& text) {
    // The event may come while there is no character, and the text is dropped then.
    if (const Ref<Node> player = StaticFuns::GetSelfObject()) Factory_Num::CreateNum(*player, text, false);
}
