#include "startup/Startup.h"

#include "engine/Declaration.h"
#include "startup/Game.h"
#include "startup/UI_Login.h"
#include "startup/UI_ShowAllServerList.h"

void RegisterStartup() {
    using engine::TypeOf;
    engine::RegisterComponents({&TypeOf<Game>(), &TypeOf<UI_Login>(), &TypeOf<UI_ShowAllServerList>()});
}
