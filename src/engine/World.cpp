/*
 * Runs a tree of nodes frame by frame and takes their components through their hooks. Frame moves
 * the clock, then works through phases, hooks, routines and delayed calls in a fixed order. Settle
 * compares the state a component should have with the one it has and calls the hooks for the
 * difference. Destroy only moves ownership out of the tree into two lists; Bury later calls the
 * closing hooks and frees what is in them, so the plain pointers in the step lists stay good while
 * hooks run. A scene load buries the old roots, then copies and activates a template's children.
 */
#include "engine/World.h"

#include "engine/ClipPlayer.h"
#include "engine/Log.h"
#include "engine/Navigation.h"
#include "engine/Physics.h"
#include "engine/Template.h"

namespace engine {
namespace {

World* theWorld = nullptr;

/// After a longer stop the game goes on where it was, instead of leaping ahead.
constexpr double longestFrame = 1.0 / 3;
/// A load takes no game time, nor does what its first pictures need: so many frames after it are short ones.
constexpr int framesOfLoading = 3;
/// What closing hooks make has closing hooks of its own, but not for ever.
constexpr int mostClosings = 10;
/// Repeats on real time that lie further back than this are left out.
constexpr double longestCatchUp = 1.0;

template <class List>
void RemoveDestroyed(List& list) {
    std::erase_if(list, [](const Component* component) { return component->IsDestroyed(); });
}

}  // namespace

World& TheWorld() { return *theWorld; }

World::World() {
    if (theWorld) throw std::logic_error("one world at a time");
    theWorld = this;
    scene.reset(new Node);
    scene->name.assign(1, '/');  // which no path can name
    scene->activeInScene = true;
    templates.reset(new Node);
}

World::~World() {
    // EndScene spares kept roots, so the mark is taken off first and their closing hooks run too,
    // while theWorld is still set for them.
    for (const auto& root : scene->children) root->keptAcrossLoads = false;
    EndScene();
    routines.clear();
    templates.reset();
    scene.reset();
    theWorld = nullptr;
}

// ---- the frame

void World::Frame(double seconds) {
    ++clock.frame;
    clock.realTime += seconds;
    clock.realDelta = float(seconds);
    // The cap comes before the time scale: a frame of 0.5 s at scale 0.5 moves game time by 1/6 s,
    // while realTime gets the full 0.5. After a load the cap is one fixed step.
    const double longest = framesToSettle > 0 ? clock.fixedDelta : longestFrame;
    framesToSettle = std::max(framesToSettle - 1, 0);
    const double delta = std::min(seconds, longest) * clock.timeScale;
    clock.time += delta;
    clock.delta = float(delta);

    RunFirstFrames();
    RunFixedSteps();
    RunPhase(Phase::Inbox);
    RunPhase(Phase::Input);
    RunPhase(Phase::Events);
    perFrame.Run(&Component::PerFrame, "PerFrame");
    RunPhase(Phase::Tweens);
    RunRoutines();
    RunCalls();
    AdvanceClips();
    lateFrame.Run(&Component::LateFrame, "LateFrame");
    RunPhase(Phase::Drawing);
    paintGui.Run(&Component::PaintGui, "PaintGui");
    RunPhase(Phase::Present);
    Bury();
    if (!requestedScene.empty()) LoadRequestedScene();
}

void World::At(Phase phase, std::function<void()> function) { phases[int(phase)].push_back(std::move(function)); }

void World::RunPhase(Phase phase) {
    for (const auto& function : phases[int(phase)]) {
        try {
            function();
        } catch (...) {
            ReportException("a step of the frame");
        }
    }
}

void World::RunFirstFrames() {
    while (!dueFirstFrames.empty()) {
        // What these add starts in the next round, still before any other step of the frame.
        std::vector<Component*> round;
        round.swap(dueFirstFrames);
        std::sort(round.begin(), round.end(), [](auto* a, auto* b) { return a->serial < b->serial; });
        for (Component* component : round) {
            component->due = false;
            if (component->IsDestroyed() || !component->active) continue;
            // Set before the hook: if FirstFrame switches its component off and on again, Settle
            // finds it started and doesn't queue it a second time.
            component->started = true;
            Guard(*component, "FirstFrame", [&] { component->FirstFrame(); });
            component->running = component->active && !component->IsDestroyed();
        }
    }
}

void World::RunFixedSteps() {
    fixedTime += clock.delta;
    // What is left over carries into the next frame: with a fixedDelta of 0.02, a delta of 0.035
    // gives one step and leaves 0.015, and the same delta again gives two and leaves 0.01.
    // fixedDelta has to stay above 0, or the loop never ends.
    while (fixedTime >= clock.fixedDelta) {
        fixedTime -= clock.fixedDelta;
        fixedSteps.Run(&Component::FixedStep, "FixedStep");
        UpdateTriggers();
    }
}

void World::Steps::Add(Component& component) {
    // Serials 3 and 5 keep the list sorted; a 4 after them clears the flag, and the next Run sorts
    // once, however many have come.
    sorted = sorted && (components.empty() || components.back()->serial < component.serial);
    components.push_back(&component);
}

void World::Steps::Run(void (Component::*hook)(), const char* name) {
    if (!std::exchange(sorted, true)) {
        std::sort(components.begin(), components.end(), [](auto* a, auto* b) { return a->serial < b->serial; });
    }
    // One handler around many calls: entering it again for each would cost as much as the call.
    for (std::size_t i = 0; i < components.size(); ++i) {
        // After an exception i still stands at the component that threw, and the outer loop's
        // increment goes on with the one after it. Indexes are used because a hook may make
        // components, which Add appends to this list.
        try {
            for (; i < components.size(); ++i) {
                if (components[i]->running) (components[i]->*hook)();
            }
        } catch (...) {
            ReportException(*components[i], name);
        }
    }
}

void World::RunRoutines() {
    for (std::size_t i = 0; i < routines.size(); ++i) Step(*Routine::Started(routines[i]));
    DropEndedRoutines();
}

void World::Step(Routine::Run& run) {
    if (run.IsOver() || run.steppedIn == clock.frame || run.due > clock.time) return;
    // Marked before anything else runs: a run is stepped at most once a frame, and two that await
    // each other come to a halt instead of recursing for ever.
    run.steppedIn = clock.frame;
    auto& progress = run.routine.Progress();
    if (const Routine::Started awaited = progress.awaited) {
        // Where the one that waits has its turn, so that it goes on in the same frame.
        Step(*awaited);
        if (!awaited->IsOver() || run.IsOver()) return;
    }
    run.hasEnded = !run.routine.Step();
    // Counted from this frame, in game time: a wait of 0.5 that begins at time 10 ends in the
    // first frame at 10.5 or later, and a wait of 0 in the next frame.
    run.due = clock.time + progress.seconds;
    if (!run.hasEnded) return;
    run.failure = progress.failure;
    run.owner->routines.End(run.method, run.round);
}

void World::DropEndedRoutines() {
    std::erase_if(routines, [](const Routine::Started& run) {
        if (!run->IsOver()) return false;
        if (run->failure) Guard(*run->owner, "routine", [&] { std::rethrow_exception(run->failure); });
        run->routine = {};  // others may still hold the run
        return true;
    });
}

bool World::DelayedCall::IsInForce() const {
    const Component* const owner = call.Target().Get();
    return owner && owner->calls.IsInForce(call.Method(), round);
}

void World::RunCalls() {
    // The count is taken beforehand, so calls scheduled by these wait for a later pass; appending
    // to a deque leaves the reference below good.
    for (std::size_t i = 0, count = calls.size(); i < count; ++i) {
        DelayedCall& call = calls[i];
        if (call.scheduledIn == clock.frame) continue;
        const double now = call.onRealTime ? clock.realTime : clock.time;
        if (call.period > 0 && now - call.due > longestCatchUp) {
            // Skips whole periods and keeps the beat: with a period of 0.5, due at 10 and now
            // 13.2, it is 3.2 behind, floor(6.4) periods are left out and due becomes 13, which
            // leaves one call.
            call.due += std::floor((now - call.due) / call.period) * call.period;
        }
        while (call.due <= now && call.IsInForce()) {
            call.due += call.period;
            // The due time of a single call doesn't move, so ending it is what stops the loop.
            // That comes before the call, which may then schedule the same method anew.
            if (call.period <= 0) call.call.Target()->calls.End(call.call.Method(), std::exchange(call.round, -1));
            call.call.Call("delayed call");
        }
    }
    std::erase_if(calls, [](const DelayedCall& call) { return !call.IsInForce(); });

    std::erase_if(delayedDestroys, [&](const DelayedDestroy& delayed) {
        if (delayed.due > clock.time) return false;
        // With 0 seconds Destroy adds nothing to delayedDestroys, so the list can be walked
        // meanwhile. One of the two Refs is empty, and that call returns at once.
        Destroy(delayed.node, 0);
        Destroy(delayed.component, 0);
        return true;
    });
}

// ---- hooks

void World::Settle(Component& component) {
    if (component.IsDestroyed()) return;
    // Happens once, when the node is first active in the scene, even if the component itself is
    // switched off. It stays in the step lists until Bury; running decides whether Run calls it.
    if (component.node.activeInScene && !component.created) {
        component.created = true;
        if (component.type->hasFixedStep) fixedSteps.Add(component);
        if (component.type->hasPerFrame) perFrame.Add(component);
        if (component.type->hasLateFrame) lateFrame.Add(component);
        if (component.type->hasPaintGui) paintGui.Add(component);
        Guard(component, "Created", [&] { component.Created(); });
    }
    // Worked out after Created, which may have switched the component or its node. The new state
    // is stored before the hooks below, so a nested Settle sees it and doesn't call them twice.
    const bool active = component.created && component.enabled && component.node.activeInScene;
    if (active == component.active || component.IsDestroyed()) return;
    component.active = active;
    component.running = active && component.started;
    if (active && !component.started && !std::exchange(component.due, true)) dueFirstFrames.push_back(&component);
    if (active) {
        if (component.type->hasTriggers) ListenToTriggers(component);
        Guard(component, "Enabled", [&] { component.Enabled(); });
    } else {
        Guard(component, "Disabled", [&] { component.Disabled(); });
    }
}

void World::Activate(const std::vector<Node*>& nodes) {
    // All nodes are brought up to date before the first hook, so a hook finds the whole tree in
    // its new state.
    std::vector<Component*> changed;
    for (Node* node : nodes) node->RefreshActive(changed);
    // Nothing is freed before the end of the frame, so hooks may destroy and move what they like.
    for (Component* component : changed) Settle(*component);
}

// ---- making and copying

std::unique_ptr<Node> World::MakeNode(std::string name, Node& parent) {
    std::unique_ptr<Node> node(new Node);
    node->name = std::move(name);
    node->parent = &parent;
    if (parent.IsDestroyed()) node->MarkDestroyed();
    return node;
}

Node& World::CreateNode(std::string name, const Ref<Node>& parent) {
    Node& above = Above(parent);
    std::unique_ptr<Node> made = MakeNode(std::move(name), above);
    Node& node = *made;
    node.activeInScene = above.activeInScene;
    above.children.Add(std::move(made));
    return node;
}

Ref<Node> World::Instantiate(const Ref<Node>& original, const Ref<Node>& parent) {
    Node& copy = *CopyTrees({original}, Above(parent)).front();
    copy.name += "(Clone)";
    copy.active = true;
    Activate({&copy});
    return copy;
}

std::vector<Node*> World::CopyTrees(const std::vector<Ref<Node>>& originals, Node& parent) {
    Copies copies;
    std::vector<std::unique_ptr<Node>> made;
    // The trees are all built before any field is copied, because a field may refer to something
    // in another of them and needs its copy to be listed in copies.
    for (const Ref<Node>& original : originals) made.push_back(CopyTree(*original, parent, copies));
    for (std::size_t i = 0; i < made.size(); ++i) CopyFields(*originals[i], *made[i], copies);
    // Not before, since something may be copied below itself.
    std::vector<Node*> added;
    for (std::unique_ptr<Node>& copy : made) {
        added.push_back(copy.get());
        parent.children.Add(std::move(copy));
    }
    return added;
}

std::unique_ptr<Node> World::CopyTree(const Node& original, Node& parent, Copies& copies) {
    std::unique_ptr<Node> made = MakeNode(original.name, parent);
    Node& copy = *made;
    copies.Add(original, copy);
    copy.active = original.active;
    copy.tag = original.tag;
    copy.layer = original.layer;
    copy.localPosition = original.localPosition;
    copy.localRotation = original.localRotation;
    copy.localScale = original.localScale;
    for (const auto& component : original.components) {
        Component& copied = copy.AddComponent(*component->type);
        copied.enabled = component->enabled;
        copies.Add(*component, copied);
    }
    for (const auto& child : original.children) copy.children.Add(CopyTree(*child, copy, copies));
    return made;
}

void World::CopyFields(const Node& original, Node& copy, const Copies& copies) {
    for (std::size_t i = 0; i < original.components.size(); ++i) {
        const Component& component = *original.components[i];
        for (const auto& field : component.type->fields) field.copy(*copy.components[i], component, copies);
    }
    for (std::size_t i = 0; i < original.children.Count(); ++i) {
        CopyFields(original.children[i], copy.children[i], copies);
    }
}

Ref<Node> World::LoadTemplate(const std::string& path) {
    const auto [entry, isNew] = loadedTemplates.try_emplace(path);
    // An empty result stays in the map too, so a missing template is looked for only once.
    if (isNew) entry->second = ReadTemplate(path, *templates);
    return entry->second;
}

// ---- the end of things

void World::Destroy(const Ref<Node>& node, float seconds) {
    if (!node) return;
    if (seconds > 0) {
        delayedDestroys.push_back({node, {}, clock.time + seconds});
        return;
    }
    // Gone from its parent at once; the node itself still knows where it was.
    destroyedNodes.push_back(node->parent->children.Take(*node));
    destroyedNodes.back()->MarkAllDestroyed();
}

void World::Destroy(const Ref<Component>& component, float seconds) {
    if (!component) return;
    if (seconds > 0) {
        delayedDestroys.push_back({{}, component, clock.time + seconds});
        return;
    }
    auto& siblings = component->node.components;
    const auto own =
        std::find_if(siblings.begin(), siblings.end(), [&](const auto& other) { return other.get() == &*component; });
    destroyedComponents.push_back(std::move(*own));
    siblings.erase(own);
    destroyedComponents.back()->MarkDestroyed();
    destroyedComponents.back()->running = false;
}

void World::Bury() {
    if (destroyedNodes.empty() && destroyedComponents.empty()) return;
    std::vector<std::unique_ptr<Node>> nodes;
    // Both vectors keep the dead until the lists below have dropped their pointers. This one,
    // declared last, is freed first, as a component may refer to a node in the other.
    std::vector<std::unique_ptr<Component>> components;
    // Each list is emptied before it is walked, so what a hook destroys goes into a fresh one for
    // the next round.
    while (!destroyedNodes.empty() || !destroyedComponents.empty()) {
        // A closing hook may destroy more; that goes in the same frame.
        for (auto& component : std::exchange(destroyedComponents, {})) {
            Close(*component);
            components.push_back(std::move(component));
        }
        for (auto& node : std::exchange(destroyedNodes, {})) {
            Close(*node);
            nodes.push_back(std::move(node));
        }
    }
    RemoveDestroyed(fixedSteps.components);
    RemoveDestroyed(perFrame.components);
    RemoveDestroyed(lateFrame.components);
    RemoveDestroyed(paintGui.components);
    RemoveDestroyed(dueFirstFrames);
    DropEndedRoutines();
}

void World::Close(Node& node) {
    for (std::size_t i = 0; i < node.components.size(); ++i) Close(*node.components[i]);
    for (std::size_t i = 0; i < node.children.Count(); ++i) Close(node.children[i]);
}

void World::Close(Component& component) {
    // Disabled goes only to one that was active, Removed only to one that was created, so a
    // component that never woke up gets neither.
    if (std::exchange(component.active, false)) Guard(component, "Disabled", [&] { component.Disabled(); });
    if (component.created) Guard(component, "Removed", [&] { component.Removed(); });
}

// ---- scenes

/// What closing hooks make goes with the scene, unless it is kept.
void World::EndScene() {
    for (int i = 0; i < mostClosings; ++i) {
        for (const Ref<Node>& root : scene->Children()) {
            if (!root->keptAcrossLoads) Destroy(root, 0);
        }
        if (destroyedNodes.empty()) return;
        Bury();
    }
    log::Error("closing hooks of \"{}\" go on making objects", sceneName);
}

void World::LoadRequestedScene() {
    // Taken out first, so a request made by a hook during this load stays for the end of the next
    // frame.
    const std::string name = std::exchange(requestedScene, {});
    // Read before the old scene ends: when it is missing, the present one simply goes on.
    const Ref<Node> original = LoadTemplate("Scenes/" + name);
    if (!original) {
        log::Error("there is no scene \"{}\"", name);
        return;
    }
    EndScene();
    // Gathered before the new nodes come in, so that SceneLoaded goes only to what was kept.
    std::vector<Ref<Component>> survivors;
    for (const auto& root : scene->children) root->CollectBelow(survivors, false);
    sceneName = name;
    ++sceneLoads;
    framesToSettle = framesOfLoading;
    Activate(CopyTrees(original->Children(), *scene));
    for (const Ref<Component>& survivor : survivors) {
        if (survivor) Guard(*survivor, "SceneLoaded", [&] { survivor->SceneLoaded(); });
    }
    BuildWays();
    Bury();
}

void World::KeepAcrossLoads(const Ref<Node>& node) {
    if (!node->Parent()) node->keptAcrossLoads = true;
}

// ---- searches

Ref<Node> FindNode(std::string_view path) {
    const std::string_view first = path.substr(0, path.find('/'));
    // For "A/B/C" the nodes called A are tried in turn until one has an active B/C below it; a
    // path without a slash takes the first found.
    for (const Ref<Node>& found : TheWorld().Scene().FindAll(first)) {
        if (first.size() == path.size()) return found;
        if (Ref<Node> below = found->At(path.substr(first.size() + 1)); below && below->IsActiveInScene()) return below;
    }
    return {};
}

std::vector<Ref<Node>> World::FindTagged(std::string_view tag, std::size_t atMost) const {
    std::vector<Ref<Node>> found;
    const auto search = [&](const auto& self, const Node& from) -> void {
        for (const auto& child : from.children) {
            if (found.size() == atMost) return;
            // An inactive node hides everything below it, so the node's own flag is enough: its
            // parents passed the same test.
            if (!child->active) continue;
            if (child->tag == tag) found.emplace_back(*child);
            self(self, *child);
        }
    };
    search(search, *scene);
    return found;
}

std::vector<Ref<Node>> FindTagged(std::string_view tag) { return TheWorld().FindTagged(tag, -1); }

Ref<Node> FirstTagged(std::string_view tag) {
    const std::vector<Ref<Node>> first = TheWorld().FindTagged(tag, 1);
    return first.empty() ? Ref<Node>() : first.front();
}

}  // namespace engine
