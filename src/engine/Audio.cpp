#include "engine/Audio.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_mixer.h>

#include <map>

#include "engine/Content.h"
#include "engine/Log.h"
#include "engine/World.h"

namespace engine {
namespace {

constexpr double withoutFile = 1;  // seconds

bool isOpen = false;

struct Sound {
    std::unique_ptr<Mix_Chunk, void (*)(Mix_Chunk*)> chunk{nullptr, Mix_FreeChunk};
    double length = withoutFile;
};

/// Each file once; none when there is no device or no file.
const Sound& Load(const std::string& clip) {
    static std::map<std::string, Sound> sounds;
    const auto [entry, isNew] = sounds.try_emplace(clip);
    Sound& sound = entry->second;
    const auto file = isNew && isOpen ? ContentFile(clip, {".ogg", ".wav"}) : std::nullopt;
    if (!file) return sound;
    sound.chunk.reset(Mix_LoadWAV(file->c_str()));
    int rate = 0, channels = 0;
    Uint16 format = 0;
    if (sound.chunk && Mix_QuerySpec(&rate, &format, &channels)) {
        sound.length = double(sound.chunk->alen) / (SDL_AUDIO_BITSIZE(format) / 8 * channels * rate);
    } else {
        log::Error("{} can't be heard: {}", file->string(), Mix_GetError());
    }
    return sound;
}

int ToVolume(float volume) { return int(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME); }

}  // namespace

bool OpenSoundDevice() {
    isOpen = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, 2048) == 0;
    if (isOpen) Mix_AllocateChannels(32);
    return isOpen;
}

void AudioSource::Declare(Declaration& declare) {
    declare.Field("clip", &AudioSource::clip);
    declare.Field("loop", &AudioSource::isLoop);
    declare.Field("mute", &AudioSource::isMute);
    declare.Field("volume", &AudioSource::volume);
    declare.Field("pitch", &AudioSource::pitch);
    declare.Field("range", &AudioSource::range);
}

void AudioSource::Play(float delay) {
    Stop();
    startsAt = Time().realTime + delay;
    endsAt = isLoop ? std::numeric_limits<double>::infinity() : startsAt + Load(clip).length / std::max(pitch, 0.01f);
    if (delay <= 0) PerFrame();
}

void AudioSource::PlayOnce(const std::string& other, float atVolume) {
    const Sound& sound = Load(other);
    if (!sound.chunk || isMute) return;
    const int once = Mix_PlayChannel(-1, sound.chunk.get(), 0);
    if (once >= 0) Mix_Volume(once, ToVolume(atVolume * HeardVolume()));
}

void AudioSource::Stop() {
    startsAt = endsAt = -1;
    if (channel >= 0) Mix_HaltChannel(std::exchange(channel, -1));
}

bool AudioSource::IsPlaying() const { return startsAt >= 0 && Time().realTime < endsAt; }

float AudioSource::HeardVolume() const {
    if (range <= 0) return volume;
    for (const Ref<AudioListener>& ear : TheWorld().Scene().GetAllBelow<AudioListener>()) {
        if (ear->IsActive()) return volume * std::max(1 - Distance(ear->node.Position(), node.Position()) / range, 0.f);
    }
    return volume;
}

void AudioSource::PerFrame() {
    if (!isOpen || !IsPlaying() || Time().realTime < startsAt) {
        if (!IsPlaying()) channel = -1;
        return;
    }
    const Sound& sound = Load(clip);
    if (channel < 0 && sound.chunk) channel = Mix_PlayChannel(-1, sound.chunk.get(), isLoop ? -1 : 0);
    if (channel >= 0) Mix_Volume(channel, isMute ? 0 : ToVolume(HeardVolume()));
}

}  // namespace engine
