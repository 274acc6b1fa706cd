/*
 * Wires the program together before it runs. RegisterGame makes the components and screens of each
 * part known, so that they can be created by type or number, and JoinFrames hangs the game's work
 * into the phases of the engine's frame. Neither starts the game itself; that is done by the Game
 * component in its first frame.
 */
#include "startup/Startup.h"

#include "actors/Actors.h"
#include "actors/NamePlate.h"
#include "combat/Combat.h"
#include "core/Core.h"
#include "core/EventListener.h"
#include "core/Factory_UI.h"
#include "engine/Application.h"
#include "engine/Declaration.h"
#include "engine/Engine.h"
#include "engine/Input.h"
#include "engine/World.h"
#include "levels/Levels.h"
#include "net/Connection.h"
#include "scene/Scene.h"
#include "startup/Game.h"
#include "startup/LevelInit.h"
#include "startup/LevelLogin.h"
#include "startup/UI_Announcement.h"
#include "startup/UI_AvatarList.h"
#include "startup/UI_CreateAvatar.h"
#include "startup/UI_Login.h"
#include "startup/UI_ShowAllServerList.h"
#include "startup/Updates.h"
#include "toolkit/Toolkit.h"
#include "toolkit/UIEvents.h"
#include "toolkit/UILayout.h"
#include "toolkit/UITweener.h"
#include "ui/framework/Framework.h"
#include "ui/hud/Hud.h"
#include "ui/screens/Screens.h"

// The engine comes first, as the parts after it build on its components.
void RegisterGame() {
    engine::RegisterEngine();
    RegisterToolkit();
    RegisterCore();
    RegisterScene();
    RegisterActors();
    RegisterCombat();
    RegisterFramework();
    RegisterHud();
    RegisterScreens();
    RegisterLevels();
    using engine::TypeOf;
    engine::RegisterComponents({&TypeOf<Game>(), &TypeOf<Game_VerUpdate>(), &TypeOf<LevelInit>(), &TypeOf<LevelLogin>(),
                                &TypeOf<UpdateAuto_Txt>(), &TypeOf<Util_AutoDowload>()});
    // Each entry ties a screen's number to its layout and to the component that runs it;
    // Factory_UI::CreateUI is then called with the number alone.
    Factory_UI::Register({
        {E_UILOGIN, "00Denglu_Login", &TypeOf<UI_Login>()},
        {E_UIAvatarList, "00Denglu_SlectPlayer", &TypeOf<UI_AvatarList>()},
        {E_UICreateAvatar, "00Denglu_CreatePlayer", &TypeOf<UI_CreateAvatar>()},
        {E_UIAnnouncement, "47_Gonggao", &TypeOf<UI_Announcement>()},
        {E_UIALLServerList, "68_AllServerList", &TypeOf<UI_ShowAllServerList>()},
    });
}

void JoinFrames(engine::World& world) {
    using engine::Phase;
    world.At(Phase::Inbox, net::HandleArrivals);
    world.At(Phase::Input, [] {
        // The input has to begin its frame before touches are handled, or they would be judged by
        // the state of the last one.
        engine::TheInput().BeginFrame();
        HandleTouches(engine::TheInput());
    });
    world.At(Phase::Events, [] {
        // Once the game is quitting no more events are delivered, so no handler runs into parts
        // being taken down.
        if (!engine::IsQuitting()) EventListener::Instance().OnTick();
    });
    world.At(Phase::Tweens, RunTweens);
    world.At(Phase::Drawing, NamePlate::PlaceAll);
    world.At(Phase::Drawing, PlaceAll);
}
