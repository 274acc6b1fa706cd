// Music and effects by name, each from a source of its own on the main camera, and the short sounds of buttons.
#pragma once

#include <string>

#include "engine/Audio.h"
#include "engine/Component.h"
#include "engine/Declaration.h"
#include "toolkit/UIEvents.h"

enum class SndTag { MUSIC, EFX };

/// Plays one sound, known by the last part of its path.
class SoundSource : public engine::Behaviour {
public:
    std::string name;
    SndTag sndTag = SndTag::EFX;

    void Play(const std::string& clip, bool isLoop, SndTag tag, float delay);
    void Stop();
    void Mute(bool isMute);
    bool isPlaying() const;

private:
    engine::Ref<engine::AudioSource> audioSource;
};

/// On a control: plays its clip when that is touched. Layouts write <SoundPlayer clip="Music/UI/Click"
/// trigger="click"/>.
class SoundPlayer : public engine::Behaviour, public IClickable, public IPressable, public IHoverable {
public:
    static void Declare(engine::Declaration& declare);

    std::string audioClip;
    std::string trigger = "click";  // start, click, over, out, press, release, delay
    float delay = 0, volume = 1, pitch = 1;

    void PlaySound();

    void FirstFrame() override;
    void OnClick() override { PlayAt("click"); }
    void OnPress(bool isDown) override { PlayAt(isDown ? "press" : "release"); }
    void OnHover(bool isOver) override { PlayAt(isOver ? "over" : "out"); }

    // Named sounds. Without a main camera there are none.

    static void PlayAudio(const std::string& path, bool isLoop, SndTag tag, float delay = 0);
    static void StopAudio(const std::string& path);
    /// By its name, without folders.
    static bool IsPlaying(const std::string& name);
    static void MuteEffectSound(bool isMute) { MuteAll(SndTag::EFX, isMute); }
    static void MuteBgMusic(bool isMute) { MuteAll(SndTag::MUSIC, isMute); }

    /// Once, at the player's volume for interface sounds; the source, or nothing when it can't be heard.
    static engine::Ref<engine::AudioSource> PlaySound(const std::string& path, float volume = 1, float pitch = 1);

private:
    void PlayAt(const char* moment);
    static void MuteAll(SndTag tag, bool isMute);
};
