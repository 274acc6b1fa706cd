#include "engine/Engine.h"

#include "engine/Audio.h"
#include "engine/Camera.h"
#include "engine/ClipPlayer.h"
#include "engine/Navigation.h"
#include "engine/Renderer.h"
#include "engine/Template.h"

namespace engine {

void RegisterEngine() {
    RegisterComponents({&TypeOf<AudioListener>(), &TypeOf<AudioSource>(), &TypeOf<BoxCollider>(), &TypeOf<Camera>(),
                        &TypeOf<CapsuleCollider>(), &TypeOf<CharacterController>(), &TypeOf<ClipPlayer>(),
                        &TypeOf<Daylight>(), &TypeOf<Light>(), &TypeOf<NavigationAgent>(), &TypeOf<ParticleSystem>(),
                        &TypeOf<Renderer>(), &TypeOf<Trail>()});
    RegisterElement("solid", {&TypeOf<Renderer>()});
}

}  // namespace engine
