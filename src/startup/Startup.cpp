#include "startup/Startup.h"

#include "actors/Actors.h"
#include "actors/NamePlate.h"
#include "combat/Combat.h"
#include "core/Core.h"
#include "core/EventListener.h"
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
                                &TypeOf<UI_Announcement>(), &TypeOf<UI_AvatarList>(), &TypeOf<UI_CreateAvatar>(),
                                &TypeOf<UI_Login>(), &TypeOf<UI_ShowAllServerList>(), &TypeOf<UpdateAuto_Txt>(),
                                &TypeOf<Util_AutoDowload>()});
}

void JoinFrames(engine::World& world) {
    using engine::Phase;
    world.At(Phase::Inbox, net::HandleArrivals);
    world.At(Phase::Input, [] {
        engine::TheInput().BeginFrame();
        HandleTouches(engine::TheInput());
    });
    world.At(Phase::Events, [] {
        if (!engine::IsQuitting()) EventListener::Instance().OnTick();
    });
    world.At(Phase::Tweens, RunTweens);
    world.At(Phase::Drawing, NamePlate::PlaceAll);
    world.At(Phase::Drawing, PlaceAll);
}
