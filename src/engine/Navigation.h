// Ways through a scene, and agents that walk them.
//
// The mesh is made while the scene loads, from the boxes on the layers "Floor" and "Wall"; what the first frames add is
// taken in at the first question. What closes a way only for a while stands on the layer "Barrier": the way ends there.
//
// The time for it grows with the ground: a quarter of a second for 200 by 200 units, a second for 400 by 400, which a
// level had better not exceed; whoever comes back to one of the last few scenes needn't wait. Beyond 1000 by 1000 there
// are no ways.
#pragma once

#include <vector>

#include "engine/Component.h"
#include "engine/Declaration.h"
#include "engine/Math.h"

namespace engine {

/// Part of each scene load.
void BuildWays();

/// The corners of the way, the start first. When the goal can't be reached, it ends where it is nearest; fewer than two
/// corners mean that there is no way.
std::vector<Vector3> FindPath(Vector3 from, Vector3 to);

/// Walks its node to a destination.
class NavigationAgent : public Component {
public:
    static void Declare(Declaration& declare);

    float speed = 3.5f;
    float acceleration = 8;
    float angularSpeed = 120;  // degrees a second; 0 doesn't turn the node
    float radius = 0.5f;

    void SetDestination(Vector3 point);
    /// Stays stopped until Resume, also with a new destination.
    void Stop() { isStopped = true; }
    void Resume() { isStopped = false; }
    float RemainingDistance() const;

    void PerFrame() override;

private:
    std::vector<Vector3> corners;  // still to be walked to
    float pace = 0;
    bool isStopped = false;
};

}  // namespace engine
