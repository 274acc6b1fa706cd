/*
 * Registers component types, so that scenes and models can name them, and then the parts under one
 * folder.
 */
#include "scene/Scene.h"

#include "engine/Template.h"
#include "scene/Cameras.h"
#include "scene/Controller.h"
#include "scene/Data_Body.h"
#include "scene/Floor.h"

void RegisterScene() {
    using engine::TypeOf;
    // A component from here that a scene or model names must be in this list.
    engine::RegisterComponents({&TypeOf<Controller>(), &TypeOf<CameraFollowNew>(), &TypeOf<Camera_City>(),
                                &TypeOf<Camera_Duplicate>(), &TypeOf<Camera_Lookat>(), &TypeOf<Camera_SmoothFollow>(),
                                &TypeOf<Data_Base>(), &TypeOf<Input_Floor>()});
    engine::RegisterParts("Prefabs/Places");
}
