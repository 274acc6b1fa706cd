#include "actors/Actors.h"

#include "actors/Wing.h"
#include "engine/Declaration.h"

void RegisterActors() { engine::RegisterComponents({&engine::TypeOf<State_Fly>()}); }
