#include "startup/Startup.h"

#include "actors/Actors.h"
#include "core/Core.h"
#include "engine/Declaration.h"
#include "engine/Engine.h"
#include "levels/Levels.h"
#include "scene/Scene.h"
#include "startup/Game.h"
#include "startup/LevelInit.h"
#include "startup/LevelLogin.h"
#include "startup/UI_Announcement.h"
#include "startup/UI_AvatarList.h"
#include "startup/UI_CreateAvatar.h"
#include "startup/UI_Login.h"
#include "startup/UI_ShowAllServerList.h"
#include "toolkit/Toolkit.h"
#include "ui/framework/Framework.h"
#include "ui/hud/Hud.h"
#include "ui/screens/Screens.h"

void RegisterGame() {
    engine::RegisterEngine();
    RegisterToolkit();
    RegisterCore();
    RegisterScene();
    RegisterActors();
    RegisterFramework();
    RegisterHud();
    RegisterScreens();
    RegisterLevels();
    using engine::TypeOf;
    engine::RegisterComponents({&TypeOf<Game>(), &TypeOf<LevelInit>(), &TypeOf<LevelLogin>(),
                                &TypeOf<UI_Announcement>(), &TypeOf<UI_AvatarList>(), &TypeOf<UI_CreateAvatar>(),
                                &TypeOf<UI_Login>(), &TypeOf<UI_ShowAllServerList>()});
}
