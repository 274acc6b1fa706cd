/*
 * Loads or makes sounds, keeps them, and plays them on the channels of SDL_mixer. A source first
 * notes by the clock when it starts and ends; its step per frame then takes a channel when the
 * start has come, and adjusts the volume from there on. Whether it plays is judged by the clock
 * alone, which is why lengths are found out even without a device. Each pair of clip and pitch is
 * loaded once and stays until the program ends.
 */
#include "engine/Audio.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_mixer.h>

#include <map>
#include <sndfile.hh>

#include "engine/Content.h"
#include "engine/Log.h"
#include "engine/Sounds.h"
#include "engine/World.h"

namespace engine {
namespace {

constexpr double arrival = 0.5;  // seconds in which a loop comes in
constexpr int departure = 60;    // milliseconds in which a sound that is stopped dies away

bool isOpen = false;

struct Sound {
    double length = 0;                                                               // seconds, also without a device
    std::vector<std::int16_t> samples;                                               // unless a file holds them
    std::unique_ptr<Mix_Chunk, void (*)(Mix_Chunk*)> chunk{nullptr, Mix_FreeChunk};  // none without a device

    // The chunk doesn't copy the samples but points into them, so they have to live as long as it
    // does. Moving a Sound keeps that intact, since a moved vector hands over its buffer.
    void Take(std::vector<std::int16_t> made) {
        samples = std::move(made);
        chunk.reset(
            Mix_QuickLoad_RAW(reinterpret_cast<Uint8*>(samples.data()), Uint32(samples.size() * sizeof(std::int16_t))));
    }
    /// As a tape that runs faster, or slower.
    void Turn(float pitch) {
        length /= pitch;
        if (!chunk) return;
        // The stream is told that the samples were recorded at a rate `pitch` times as high.
        // Brought back to the usual rate, a pitch of 2 leaves half as many, which play in half the
        // time and an octave higher.
        const std::unique_ptr<SDL_AudioStream, void (*)(SDL_AudioStream*)> tape(
            SDL_NewAudioStream(AUDIO_S16SYS, 2, int(sampleRate * pitch), AUDIO_S16SYS, 2, sampleRate),
            SDL_FreeAudioStream);
        SDL_AudioStreamPut(tape.get(), chunk->abuf, int(chunk->alen));
        // Without this the stream would hold back the last samples while it waits for more.
        SDL_AudioStreamFlush(tape.get());
        std::vector<std::int16_t> turned(std::size_t(SDL_AudioStreamAvailable(tape.get())) / sizeof(std::int16_t));
        SDL_AudioStreamGet(tape.get(), turned.data(), int(turned.size() * sizeof(std::int16_t)));
        Take(std::move(turned));
    }
};

/// The file in content/, or else what is made from the name.
Sound Load(const std::string& clip) {
    Sound sound;
    if (const auto file = ContentFile(clip, {".ogg", ".wav"})) {
        const SndfileHandle figures(file->string());
        if (figures.frames() > 0 && figures.samplerate() > 0) {
            sound.length = double(figures.frames()) / figures.samplerate();
            // A file whose length is known but that the mixer can't load stays silent for that
            // length; nothing is made in its place.
            if (isOpen) sound.chunk.reset(Mix_LoadWAV(file->c_str()));
            if (isOpen && !sound.chunk) log::Error("{} can't be heard: {}", file->string(), Mix_GetError());
            return sound;
        }
        log::Error("{} can't be heard: {}", file->string(), figures.strError());
    }
    const Score score = ScoreOf(clip);
    sound.length = score.length;
    if (isOpen) sound.Take(Render(score));
    return sound;
}

// The reference stays valid, because a map doesn't move its entries and none is removed. Each new
// pitch costs a copy of its own, so a pitch that glides would fill the memory.
const Sound& Find(const std::string& clip, float pitch) {
    static std::map<std::pair<std::string, float>, Sound> sounds;
    // The limits also keep the pitch from being 0, by which the length would be divided.
    const std::pair name(clip, std::clamp(pitch, 0.1f, 10.f));
    const auto known = sounds.find(name);
    if (known != sounds.end()) return known->second;
    Sound sound = Load(clip);
    if (pitch != 1) sound.Turn(name.second);
    return sounds.emplace(name, std::move(sound)).first->second;
}

int ToVolume(float volume) { return int(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME); }

/// The channel that it plays on, or -1.
int Start(const Sound& sound, int volume, bool isLoop) {
    // Any free channel will do. Without one, or without a chunk, nothing is started.
    const int channel = sound.chunk ? Mix_GroupAvailable(-1) : -1;
    if (channel < 0) return -1;
    // Set before the start, or the sound would begin at the volume that the last one left on this
    // channel.
    Mix_Volume(channel, volume);
    return Mix_PlayChannel(channel, sound.chunk.get(), isLoop ? -1 : 0);
}

}  // namespace

bool OpenSoundDevice() {
    // Has to happen before the first sound is looked up: one that was loaded earlier is kept
    // without a chunk and would stay silent.
    isOpen = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && Mix_OpenAudio(sampleRate, AUDIO_S16SYS, 2, 1024) == 0;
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
    // A loop has no end, so its clip needn't be loaded here for its length.
    endsAt = isLoop ? std::numeric_limits<double>::infinity() : startsAt + Find(clip, pitch).length;
    // Begins at once instead of with the next step.
    if (delay <= 0) PerFrame();
}

void AudioSource::PlayOnce(const std::string& other, float atVolume) {
    // The channel isn't remembered, so Stop() doesn't reach this sound, and its volume stays as it
    // was at the start.
    if (isOpen && !isMute) Start(Find(other, pitch), ToVolume(atVolume * HeardVolume()), false);
}

void AudioSource::Stop() {
    startsAt = endsAt = -1;
    // The channel is forgotten at once, though it is busy until the sound has died away. A Play()
    // right after this gets another one, and the two overlap for a moment.
    if (channel >= 0) Mix_FadeOutChannel(std::exchange(channel, -1), departure);
}

bool AudioSource::IsPlaying() const { return startsAt >= 0 && Time().realTime < endsAt; }

float AudioSource::HeardVolume() const {
    if (range <= 0) return volume;
    for (const Ref<AudioListener>& ear : TheWorld().Scene().GetAllBelow<AudioListener>()) {
        // Falls in a straight line: with a range of 10, a distance of 4 leaves 0.6 of the volume,
        // and from 10 on there is silence. The first active ear decides; without one the source is
        // heard in full.
        if (ear->IsActive()) return volume * std::max(1 - Distance(ear->node.Position(), node.Position()) / range, 0.f);
    }
    return volume;
}

void AudioSource::PerFrame() {
    if (!isOpen || !IsPlaying() || Time().realTime < startsAt) {
        // When its time is over, the mixer may give the channel to another sound, which a later
        // Stop() would otherwise fade out.
        if (!IsPlaying()) channel = -1;
        return;
    }
    // A loop that started 0.1 seconds ago is at 0.2 of its volume; other sounds are at full volume
    // from the start, so as not to lose their beginning.
    const double arrived = isLoop ? std::min((Time().realTime - startsAt) / arrival, 1.0) : 1;
    const int heard = isMute ? 0 : ToVolume(HeardVolume() * float(arrived));
    if (channel < 0) {
        // If no channel was free this stays -1, and the next frame tries again.
        channel = Start(Find(clip, pitch), heard, isLoop);
    } else {
        // Repeated in each frame, so that mute, volume and a changed distance take effect while it
        // plays.
        Mix_Volume(channel, heard);
    }
}

}  // namespace engine
