// Sound. A source knows whether it plays also when nothing is heard: without a sound device, or without a file for the
// clip, in which case a loop plays until it is stopped and anything else for a second.
#pragma once

#include <memory>
#include <string>

#include "engine/Component.h"
#include "engine/Declaration.h"

namespace engine {

/// Lets the sources be heard from now on. False when there is no sound device.
bool OpenSoundDevice();

class AudioSource : public Component {
public:
    static void Declare(Declaration& declare);

    std::string clip;  // a path in content/, without its ending
    bool isLoop = false;
    bool isMute = false;  // may change while it plays
    float volume = 1;
    float pitch = 1;
    /// Where it falls silent, from full volume near by; 0: heard alike everywhere.
    float range = 0;

    void Play(float delay = 0);                                   // seconds
    void PlayOnce(const std::string& other, float atVolume = 1);  // beside the clip
    void Stop();
    bool IsPlaying() const;

    void PerFrame() override;
    void Disabled() override { Stop(); }

private:
    float HeardVolume() const;

    double startsAt = -1, endsAt = -1;  // real time
    int channel = -1;
};

/// The ear. One is enough.
class AudioListener : public Component {};

}  // namespace engine
