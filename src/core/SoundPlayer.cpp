/*
 * Plays sounds in two ways. Named sounds get a SoundSource on the main camera's node, which is
 * found again by name to be stopped, muted or replayed. Short interface sounds are played once at
 * the listener, and nothing is kept to find them by. Controls reach the second way through
 * PlayAt(), which compares each event with their trigger. The player's settings are read when a
 * sound starts; MuteAll() changes named sources that exist already.
 */
#include "core/SoundPlayer.h"

#include "core/Settings.h"
#include "engine/Camera.h"
#include "engine/Log.h"
#include "engine/Preferences.h"
#include "engine/World.h"
#include "toolkit/UICamera.h"

using engine::Node;
using engine::Ref;

namespace {

constexpr float inaudible = 0.01f;

Ref<Node> CameraNode() {
    const Ref<engine::Camera> camera = engine::MainCamera();
    return camera ? Ref<Node>(camera->node) : nullptr;
}

// "Music/UI/Click" gives "Click". Without a slash rfind() gives npos, and adding 1 wraps to 0, so
// the whole path is the name.
std::string NameOf(const std::string& path) { return path.substr(path.rfind('/') + 1); }

Ref<SoundSource> FindSource(const std::string& name) {
    const Ref<Node> camera = CameraNode();
    if (!camera) return {};
    for (const Ref<SoundSource>& source : camera->GetAll<SoundSource>()) {
        if (source->name == name) return source;
    }
    return {};
}

/// Where interface sounds come from.
Ref<Node> Ear() {
    for (const Ref<engine::AudioListener>& ear : engine::TheWorld().Scene().GetAllBelow<engine::AudioListener>()) {
        // The first listener found decides: if it is inactive there is no ear, and no second
        // listener is added beside it.
        return ear->IsActive() ? Ref<Node>(ear->node) : nullptr;
    }
    if (const Ref<Node> camera = CameraNode()) {
        camera->Add<engine::AudioListener>();
        return camera;
    }
    // Before the first scene with a world there are only screens. Their camera outlives them all: as a listener it
    // would be far from whatever sounds there later.
    const std::vector<Ref<UICamera>> cameras = UICamera::Active();
    return cameras.empty() ? nullptr : Ref<Node>(cameras.front()->node);
}

}  // namespace

void SoundSource::Play(const std::string& clip, bool isLoop, SndTag tag, float delay) {
    sndTag = tag;
    if (!audioSource) {
        audioSource = node.Add<engine::AudioSource>();
        audioSource->clip = clip;  // for good: a file of the same name elsewhere doesn't replace it
    }
    audioSource->isLoop = isLoop;
    // A sound that is switched off still starts, but muted, so Mute(false) can let it be heard
    // midway. Any tag but EFX follows the music setting.
    audioSource->isMute = !(tag == SndTag::EFX ? Settings::SoundEfx() : Settings::Music());
    audioSource->Play(delay);
}
void SoundSource::Stop() {
    if (audioSource) audioSource->Stop();
}
void SoundSource::Mute(bool isMute) {
    if (audioSource) audioSource->isMute = isMute;
}
bool SoundSource::isPlaying() const { return audioSource && audioSource->IsPlaying(); }

void SoundPlayer::Declare(engine::Declaration& declare) {
    declare.Field("clip", &SoundPlayer::audioClip);
    declare.Field("trigger", &SoundPlayer::trigger);
    declare.Field("delay", &SoundPlayer::delay);
    declare.Field("volume", &SoundPlayer::volume);
    declare.Field("pitch", &SoundPlayer::pitch);
}

void SoundPlayer::FirstFrame() {
    PlayAt("start");
    // No event reports "delay" to PlayAt(), so it is started here. The cast picks the overload
    // without arguments, as PlaySound is also the name of a static method.
    if (trigger == "delay") After(delay, static_cast<void (SoundPlayer::*)()>(&SoundPlayer::PlaySound));
}

void SoundPlayer::PlayAt(const char* moment) {
    if (IsEnabled() && trigger == moment) PlaySound();
}

void SoundPlayer::PlaySound() { PlaySound(audioClip, volume, pitch); }

void SoundPlayer::PlayAudio(const std::string& path, bool isLoop, SndTag tag, float delay) {
    const Ref<Node> camera = CameraNode();
    if (!camera) {
        engine::log::Info("SoundPlayer PlayAudio Camera.main=null");
        return;
    }
    // Looked up by the last part of the path, so two paths that end alike share one source, and
    // the clip of the first stays.
    Ref<SoundSource> source = FindSource(NameOf(path));
    if (!source) {
        source = camera->Add<SoundSource>();
        source->name = NameOf(path);
    }
    source->Play(path, isLoop, tag, delay);
}

void SoundPlayer::StopAudio(const std::string& path) {
    if (const Ref<SoundSource> source = FindSource(NameOf(path))) source->Stop();
}

bool SoundPlayer::IsPlaying(const std::string& name) {
    const Ref<SoundSource> source = FindSource(name);
    return source && source->isPlaying();
}

void SoundPlayer::MuteAll(SndTag tag, bool isMute) {
    const Ref<Node> camera = CameraNode();
    if (!camera) return;
    for (const Ref<SoundSource>& source : camera->GetAll<SoundSource>()) {
        // Goes by the tag of the latest Play(), and leaves the stored setting alone.
        if (source->sndTag == tag) source->Mute(isMute);
    }
}

Ref<engine::AudioSource> SoundPlayer::PlaySound(const std::string& path, float volume, float pitch) {
    const float heard = Settings::SoundVolume() * volume;
    // Both volumes multiply: 0.1 by 0.05 is 0.005, below the threshold, so nothing is played.
    // Ear() is skipped then, as it may add a listener.
    const Ref<Node> ear = path.empty() || heard <= inaudible ? nullptr : Ear();
    if (!ear) return {};
    const Ref<engine::AudioSource> source = ear->GetOrAdd<engine::AudioSource>();
    source->pitch = pitch;
    source->isMute = !Settings::SoundEfx();
    source->PlayOnce(path, heard);
    return source;
}
