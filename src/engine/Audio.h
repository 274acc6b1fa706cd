// Sound: the file that a clip names in content/, or else one made from its name. A source plays for as long when nobody
// hears it, without a sound device.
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
