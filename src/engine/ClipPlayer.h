// Plays the clips of a model by name. What a clip looks like is the picture's business; how long it takes and what
// happens in it are the game's, so all of this works without a picture.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Component.h"
#include "engine/Declaration.h"
#include "engine/Pose.h"

namespace engine {

/// The clips of one model, shared by all its copies.
struct Clips {
    struct Event {
        float time;
        std::string message;  // sent to the behaviours beside the player
        int sceneLoads;       // the scene in which it was added, and with which it ends; -1: from the model itself

        bool IsInForce() const;
    };
    struct Clip {
        std::string name;
        float length = 1;  // in seconds, at speed 1
        bool isLoop = false;
        std::vector<Event> events;    // in order of time
        std::vector<Motion> motions;  // what it looks like

        void Add(Event event);
        /// Nothing when the clip leaves that limb alone.
        const Motion* Find(std::string_view limb) const;
    };
    std::vector<Clip> all;  // never changes once the model is read, so that players may point into it

    Clip* Find(std::string_view name);
    /// In place of one of the same name.
    void Add(Clip clip);
};

/// In a model's file: "Clips/Human, Clips/Soldier, wave 0.9 Hit@0.4 Shake@0.5". The first two are files with clips and
/// their poses (see Pose.h). A later clip replaces one of the same name.
bool ReadValue(std::shared_ptr<Clips>& clips, std::string_view text, const Node& from);

class ClipPlayer : public Component {
public:
    static constexpr float usualFade = 0.3f;

    static void Declare(Declaration& declare);

    // A name that the model lacks does nothing.

    bool Has(std::string_view clip) const { return Find(clip); }
    float Length(std::string_view clip) const;
    void SetSpeed(std::string_view clip, float speed);
    /// Also while it fades out. One that has come to its end plays no more, though its last pose stays.
    bool IsPlaying(std::string_view clip) const;
    bool IsPlaying() const { return !playing.empty(); }

    /// At once, in place of all others.
    void Play(std::string_view clip) { CrossFade(clip, 0); }
    void CrossFade(std::string_view clip, float fade = usualFade);
    /// When those that play now have come to their end.
    void CrossFadeQueued(std::string_view clip, float fade = usualFade);
    /// The pose stays as it is.
    void Stop();

    /// On the clip of every copy of the model, until the scene ends. Happens each time the clip passes it, its very end
    /// included; whoever is dead or inactive by then isn't told.
    void AddEvent(std::string_view clip, float time, std::string message);

    /// How a limb stands, for the picture: as the newest clip has it, also after its end, and on its way there from
    /// where it was. `ago` seconds earlier, but not before that clip.
    Pose PoseOf(std::string_view limb, float ago = 0) const;

    void Advance(float seconds);

    void Enabled() override;
    void Disabled() override;

private:
    using Clip = Clips::Clip;
    struct Playing {
        const Clip* clip;
        float time = 0;
        float fadesOutIn = -1;  // below 0: it stays
    };
    struct Queued {
        const Clip* clip;
        float fade;
    };
    struct Speed {
        const Clip* clip;
        float speed;
    };
    struct Stand {
        std::string limb;
        Pose pose;
    };

    Clip* Find(std::string_view clip) const { return clips ? clips->Find(clip) : nullptr; }
    float SpeedOf(const Clip* clip) const;
    void Start(const Clip& clip, float fade);
    void Show(const Clip& clip);
    /// Adds the messages of all events on the way.
    static void Pass(Playing& one, float seconds, std::vector<std::string>& messages);

    std::shared_ptr<Clips> clips;
    std::string automatic;         // plays from the start
    std::vector<Playing> playing;  // the newest last
    std::vector<Queued> queue;
    std::vector<Speed> speeds;

    // The pose outlives the clip, so it has a time of its own.
    const Clip* shown = nullptr;
    double shownTime = 0;
    bool isFrozen = false;
    std::vector<Stand> before;  // how the limbs stood when it began
};

/// Once a frame: all active players, then their events.
void AdvanceClips();

}  // namespace engine
