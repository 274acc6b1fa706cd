// The running scene: its nodes, its clock, and the order of a frame. Everything here is used on the main thread only.
#pragma once

#include <deque>
#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/Node.h"

namespace engine {

/// Where the folders above the engine have work of their own in each frame. The whole order:
///   first frames; fixed steps (FixedStep, then triggers); Inbox; Input; Events; PerFrame; Tweens; routines and due
///   calls; clips; LateFrame; Drawing; PaintGui; Present; the end of what was destroyed; a requested scene load.
enum class Phase { Inbox, Input, Events, Tweens, Drawing, Present, Count };

struct Clock {
    double time = 0;      // game time, which the time scale slows
    double realTime = 0;  // since the start
    float delta = 0;      // of this frame, in game time
    float realDelta = 0;
    float timeScale = 1;
    float fixedDelta = 0.02f;
    int frame = 0;
    int targetFrameRate = 60;
};

/// One lives at a time: the game's, or a test's. Game code uses the short forms below.
class World {
public:
    World();
    ~World();
    World(const World&) = delete;

    Clock clock;

    /// One frame, that many seconds after the last. A test steps the whole game with it.
    void Frame(double seconds);
    /// Runs the function in that phase of every frame, in order of addition.
    void At(Phase phase, std::function<void()> function);

    Node& CreateNode(std::string name, const Ref<Node>& parent);
    Ref<Node> Instantiate(const Ref<Node>& original, const Ref<Node>& parent);
    Ref<Node> LoadTemplate(const std::string& path);
    void Destroy(const Ref<Node>& node, float seconds);
    void Destroy(const Ref<Component>& component, float seconds);
    std::vector<Ref<Node>> Roots() const { return scene->Children(); }
    const Node& Scene() const { return *scene; }
    std::vector<Ref<Node>> FindTagged(std::string_view tag, std::size_t atMost) const;

    void LoadScene(std::string name) { requestedScene = std::move(name); }
    void KeepAcrossLoads(const Ref<Node>& node);
    const std::string& SceneName() const { return sceneName; }
    int SceneLoads() const { return sceneLoads; }

private:
    friend class Component;
    friend class Node;

    struct DelayedCall {
        Binding<> call;
        double due;
        float period;  // 0: once
        bool onRealTime;
        int scheduledIn;
        int round;

        bool IsInForce() const;
    };
    struct DelayedDestroy {
        Ref<Node> node;
        Ref<Component> component;
        double due;
    };
    /// The components that have a step in one phase, in order of addition.
    struct Steps {
        std::vector<Component*> components;
        bool sorted = true;

        void Add(Component& component);
        void Run(void (Component::*hook)(), const char* name);
    };

    /// The one that a new child goes to: the top of the scene for a Ref that was never set.
    Node& Above(const Ref<Node>& parent) { return parent.WasSet() ? *parent : *scene; }
    std::unique_ptr<Node> MakeNode(std::string name, Node& parent);
    std::vector<Node*> CopyTrees(const std::vector<Ref<Node>>& originals, Node& parent);
    std::unique_ptr<Node> CopyTree(const Node& original, Node& parent, Copies& copies);
    void CopyFields(const Node& original, Node& copy, const Copies& copies);
    void Activate(const std::vector<Node*>& nodes);

    void Settle(Component& component);  // brings its hooks up to date with its node and its own switch
    void RunFirstFrames();
    void RunFixedSteps();
    void RunPhase(Phase phase);
    void RunRoutines();
    void Step(Routine::Run& run);
    void DropEndedRoutines();
    void RunCalls();
    void Bury();
    void Close(Node& node);
    void Close(Component& component);
    void EndScene();
    void LoadRequestedScene();

    std::unique_ptr<Node> scene;      // above the roots; never seen outside
    std::unique_ptr<Node> templates;  // above the originals that copies are made from; never active
    std::unordered_map<std::string, Ref<Node>> loadedTemplates;

    Steps fixedSteps, perFrame, lateFrame, paintGui;
    std::vector<Component*> dueFirstFrames;
    std::vector<std::function<void()>> phases[int(Phase::Count)];
    std::deque<DelayedCall> calls;  // a call may schedule others while it runs
    std::vector<Routine::Started> routines;
    std::vector<DelayedDestroy> delayedDestroys;
    std::vector<std::unique_ptr<Node>> destroyedNodes;
    std::vector<std::unique_ptr<Component>> destroyedComponents;

    double fixedTime = 0;  // game time that no fixed step has covered yet
    std::string sceneName, requestedScene;
    int sceneLoads = 0;
    int framesToSettle = 0;  // after a load
    std::uint64_t lastSerial = 0;
};

World& TheWorld();
inline Clock& Time() { return TheWorld().clock; }

/// A new empty node; without a parent, a root of the scene. What is made below something destroyed goes with it.
inline Ref<Node> CreateNode(std::string name, const Ref<Node>& parent = {}) {
    return TheWorld().CreateNode(std::move(name), parent);
}
/// A copy of a whole tree: active, last among its siblings, named "…(Clone)", at the original's local place.
inline Ref<Node> Instantiate(const Ref<Node>& original, const Ref<Node>& parent = {}) {
    return TheWorld().Instantiate(original, parent);
}
/// The original in content/PATH.xml, to make copies from; nothing when it is missing or damaged.
inline Ref<Node> LoadTemplate(const std::string& path) { return TheWorld().LoadTemplate(path); }
/// A copy of that template, right where its parent is; nothing when there is no such one.
inline Ref<Node> Attach(const std::string& path, const Ref<Node>& parent) {
    const Ref<Node> original = LoadTemplate(path), copy = original ? Instantiate(original, parent) : nullptr;
    if (copy) copy->localPosition = {};
    return copy;
}

/// Takes effect at once for every lookup; hooks and memory follow at the end of the frame. With seconds of game time it
/// happens then, whatever becomes of the caller; of several the earliest counts. Nothing may be destroyed, too.
inline void Destroy(const Ref<Node>& node, float seconds = 0) { TheWorld().Destroy(node, seconds); }
inline void Destroy(const Ref<Component>& component, float seconds = 0) { TheWorld().Destroy(component, seconds); }

/// The first active node of that name, or at a path "A/B", in the scene.
Ref<Node> FindNode(std::string_view path);
std::vector<Ref<Node>> FindTagged(std::string_view tag);  // active ones
Ref<Node> FirstTagged(std::string_view tag);

/// Replaces the scene by content/Scenes/NAME.xml after this frame; the last request counts.
inline void LoadScene(std::string name) { TheWorld().LoadScene(std::move(name)); }
/// Lets a root node survive scene loads. Asking it for a child does nothing.
inline void KeepAcrossLoads(const Ref<Node>& node) { TheWorld().KeepAcrossLoads(node); }

}  // namespace engine
