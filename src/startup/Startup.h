// From boot to the city: the boot object and the login screens.
#pragma once

namespace engine {
class World;
}

/// Makes all components of the game known to scenes, layouts and the screen factory.
void RegisterGame();
/// Adds what the game does in each frame, apart from its picture: arrivals, touches, events, tweens, and the places of
/// names and widgets.
void JoinFrames(engine::World& world);
