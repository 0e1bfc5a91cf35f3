/*
 * Keeps the list of playing voices and advances them before each frame is drawn. A voice with a
 * channel takes its position from the device; one without counts the time itself, so it can become
 * audible at the right place later. Begin adds a voice, Stop marks it as ended, and the next
 * Update removes it.
 */
#include "engine/sound/Sound.h"

#include "engine/base/Event.h"
#include "engine/base/program/EngineOptions.h"
#include "engine/base/program/Log.h"
#include "engine/data/Resources.h"
#include "engine/render/Camera.h"
#include "engine/scene/ComponentTypes.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"

#include <cmath>
#include <utility>
#include <vector>

namespace Sound {
namespace {

struct State
{
    std::vector<std::shared_ptr<Voice>> voices;
    Connection beforeDraw;
};
State& Get()
{
    static State* state = new State;
    return *state;
}

SpeakerSettings Mixed(const Voice& voice)
{
    // Works on a copy. If the voice's own settings were changed, the output's volume would be
    // multiplied in again in each frame.
    SpeakerSettings settings = voice.settings;
    settings.volume *= voice.output.Volume();
    return settings;
}

void AdvanceInSilence(Voice& voice)
{
    float length = voice.clip->LengthSeconds();
    voice.seconds += Time::UnscaledDelta() * voice.settings.pitch;
    if (voice.seconds < length) return;
    // A clip without length ends even if it loops, since fmod can't divide by 0.
    voice.hasEnded = !voice.isLooping || length <= 0.0f;
    // A loop keeps what goes beyond its end: 4.5 seconds in a clip of 4 become 0.5.
    voice.seconds = voice.hasEnded ? length : std::fmod(voice.seconds, length);
}

void Advance(Voice& voice)
{
    // When the speakers are lost, their channels are freed, so the old number must not be used
    // again. The voice goes on silently from its last known position.
    if (!SoundDevice::IsOpen()) voice.channel = 0;
    if (voice.isPaused || voice.hasEnded) return;
    if (!voice.channel) {
        AdvanceInSilence(voice);
        // Tries again to make the sound audible, unless it has ended: the device may have opened by now, or a channel
        // may have become free.
        if (!voice.hasEnded)
            voice.channel = SoundDevice::Play(voice.clip, voice.seconds, voice.isLooping, Mixed(voice));
        return;
    }
    std::optional<float> seconds = SoundDevice::Seconds(voice.channel);
    // The device knows no position once the channel has played to its end.
    if (!seconds) return Sound::Stop(voice);
    voice.seconds = *seconds;
    SoundDevice::Set(voice.channel, Mixed(voice));
}

void Update()
{
    if (Get().voices.empty()) return;
    if (Camera* camera = Camera::Main()) {
        Quat rotation = camera->Object().Rotation();
        SoundDevice::MoveListener(camera->Object().Position(), rotation * Vec3(0, 0, 1), rotation * Vec3(0, 1, 0));
    }
    SoundDevice::Watch();
    // Must come before Advance: a channel that Begin has prepared but that hasn't started has no
    // position yet, and its voice would be taken for ended. Watch comes earlier still, so that
    // lost speakers are noticed before their channels are used.
    SoundDevice::Start();
    for (const auto& voice : Get().voices) Advance(*voice);
    std::erase_if(Get().voices, [](const auto& voice) { return voice->hasEnded; });
}

template <class Decode> Resources::Loader LoaderFor(Decode decode)
{
    return [decode](const std::string& path, const std::string& bytes) {
        std::shared_ptr<AudioClip> clip = decode(bytes);
        if (!clip) Log::Error("the sound " + path + " can't be read");
        return clip;
    };
}

std::shared_ptr<Asset> LoadMixer(const std::string& path, const std::string& bytes)
{
    auto mixer = AudioMixer::Parse(bytes);
    if (!mixer) Log::Error("the mixer " + path + " can't be read: " + mixer.Error());
    return mixer ? *mixer : nullptr;
}

}
}

void Sound::PlayOnce(std::shared_ptr<AudioClip> clip, float volume, float pitch, AudioOutput output)
{
    if (!clip) return;
    auto voice = std::make_shared<Voice>();
    voice->clip = std::move(clip);
    voice->output = std::move(output);
    voice->settings.volume = volume;
    voice->settings.pitch = pitch;
    Begin(std::move(voice));
}

void Sound::Begin(std::shared_ptr<Voice> voice)
{
    bool isSilent = Engine::Options().isHeadless || !Engine::Options().screenshotPath.empty();
    // Opening goes on in the background, so the first sounds usually get channel 0 here, and
    // Advance makes them audible later.
    if (!isSilent) SoundDevice::Open();
    voice->channel = SoundDevice::Play(voice->clip, voice->seconds, voice->isLooping, Mixed(*voice));
    Get().voices.push_back(std::move(voice));
}

void Sound::SetPaused(Voice& voice, bool isPaused)
{
    // The device is only told of changes. For a voice without a channel the flag is enough, as
    // Advance then stops counting.
    if (std::exchange(voice.isPaused, isPaused) != isPaused && voice.channel)
        SoundDevice::SetPaused(voice.channel, isPaused);
}

void Sound::Stop(Voice& voice)
{
    voice.hasEnded = true;
    // The channel is set to 0, so that a second call can't stop another voice that has been given
    // the same channel since.
    if (voice.channel) SoundDevice::Stop(std::exchange(voice.channel, 0));
}

void Sound::Start()
{
    ComponentTypes::Register<AudioSource>("AudioSource");
    Resources::RegisterLoader<AudioClip>(".ogg", LoaderFor(AudioClip::DecodeOgg));
    Resources::RegisterLoader<AudioClip>(".wav", LoaderFor(AudioClip::DecodeWav));
    Resources::RegisterLoader<AudioMixer>(".json", LoadMixer);
    Get().beforeDraw = Loop::BeforeDraw().Connect(Update);
}

void Sound::End()
{
    Get().beforeDraw.Disconnect();
    // Clips that are released here still delete their buffers, which SoundDevice::Forget only does
    // while the mixer exists, so this comes before Close.
    Get().voices.clear();
    SoundDevice::Close();
}
