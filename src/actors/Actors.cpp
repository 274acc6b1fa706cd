#include "actors/Actors.h"

#include "actors/Joystick.h"
#include "actors/Npc.h"
#include "actors/People.h"
#include "actors/States.h"
#include "engine/Declaration.h"

void RegisterActors() {
    using engine::TypeOf;
    engine::RegisterComponents({&TypeOf<Ani_Base>(), &TypeOf<Npc_AutoPath>(), &TypeOf<Npc_Send>(), &TypeOf<Npc_Task>(),
                                &TypeOf<People_AutoPath>(), &TypeOf<State_Fly>(), &TypeOf<TouchJoystick>(),
                                &TypeOf<TouchJoystickCity>()});
}
