#include "engine/sound/SoundDevice.h"

#include "engine/base/program/Log.h"
#include "engine/net/ThreadPool.h"
#include "engine/sound/AudioClip.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <algorithm>
#include <utility>
#include <vector>

/// Closes a device that was opened too late to be used.
using OwnedDevice = std::unique_ptr<ALCdevice, decltype([](ALCdevice* device) { alcCloseDevice(device); })>;

struct SoundDeviceState
{
    enum class Phase
    {
        Closed,
        Opening,
        Open,
        Absent
    };
    struct ChannelUse
    {
        ALuint source = 0;
        std::shared_ptr<AudioClip> clip; // null while the channel is free
    };

    Phase phase = Phase::Closed;
    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    std::vector<ChannelUse> channels;
    std::vector<ALuint> ready; // to sound with the next start

    void Use(OwnedDevice opened);
    ChannelUse* Find(ALuint source);
    ChannelUse* FindFree();
    static ALuint BufferOf(AudioClip& clip);
};

static SoundDeviceState& Get()
{
    static auto* state = new SoundDeviceState;
    return *state;
}

void SoundDevice::Open()
{
    if (Get().phase != SoundDeviceState::Phase::Closed) return;
    Get().phase = SoundDeviceState::Phase::Opening;
    ThreadPool::Run(
        nullptr, [] { return OwnedDevice(alcOpenDevice(nullptr)); },
        [](OwnedDevice opened) { Get().Use(std::move(opened)); });
}

void SoundDeviceState::Use(OwnedDevice opened)
{
    device = opened.release();
    context = device ? alcCreateContext(device, nullptr) : nullptr;
    if (!context || !alcMakeContextCurrent(context)) {
        Log::Info("there is no sound device; the game plays in silence");
        SoundDevice::Close();
        phase = Phase::Absent;
        return;
    }
    phase = Phase::Open;
    alDistanceModel(AL_INVERSE_DISTANCE_CLAMPED);
    constexpr size_t channelCount = 64;
    while (channels.size() < channelCount) {
        ALuint source = 0;
        alGenSources(1, &source);
        if (alGetError() != AL_NO_ERROR) break;
        channels.push_back({source, nullptr});
    }
}

void SoundDevice::Close()
{
    SoundDeviceState& state = Get();
    for (SoundDeviceState::ChannelUse& channel : state.channels) alDeleteSources(1, &channel.source);
    state.ready.clear();
    state.channels.clear(); // before the context goes, since this frees buffers
    alcMakeContextCurrent(nullptr);
    if (state.context) alcDestroyContext(std::exchange(state.context, nullptr));
    if (state.device) alcCloseDevice(std::exchange(state.device, nullptr));
    state.phase = SoundDeviceState::Phase::Closed;
}

bool SoundDevice::IsOpen() { return Get().phase == SoundDeviceState::Phase::Open; }

SoundDeviceState::ChannelUse* SoundDeviceState::Find(ALuint source)
{
    auto found =
        std::find_if(channels.begin(), channels.end(), [&](auto& channel) { return channel.source == source; });
    return found == channels.end() ? nullptr : &*found;
}

SoundDeviceState::ChannelUse* SoundDeviceState::FindFree()
{
    auto free = std::find_if(channels.begin(), channels.end(), [](auto& channel) { return !channel.clip; });
    return free == channels.end() ? nullptr : &*free;
}

ALuint SoundDeviceState::BufferOf(AudioClip& clip)
{
    if (clip.m_buffer) return clip.m_buffer;
    const std::vector<int16_t> samples = std::exchange(clip.m_samples.Get(), {});
    alGenBuffers(1, &clip.m_buffer);
    alBufferData(clip.m_buffer, clip.ChannelCount() == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples.data(),
                 static_cast<ALsizei>(samples.size() * 2), clip.SamplesPerSecond());
    return clip.m_buffer;
}

SoundDevice::Channel SoundDevice::Play(const std::shared_ptr<AudioClip>& clip, float fromSeconds, bool isLooping,
                                       const SpeakerSettings& settings)
{
    SoundDeviceState::ChannelUse* channel = IsOpen() ? Get().FindFree() : nullptr;
    if (!channel) return 0;
    channel->clip = clip;
    alSourcei(channel->source, AL_BUFFER, static_cast<ALint>(SoundDeviceState::BufferOf(*clip)));
    alSourcei(channel->source, AL_LOOPING, isLooping);
    alSourcef(channel->source, AL_SEC_OFFSET, fromSeconds);
    Set(channel->source, settings);
    Get().ready.push_back(channel->source);
    return channel->source;
}

void SoundDevice::Start()
{
    std::vector<ALuint>& ready = Get().ready;
    if (!ready.empty()) alSourcePlayv(static_cast<ALsizei>(ready.size()), ready.data());
    ready.clear();
}

void SoundDevice::Set(Channel channel, const SpeakerSettings& settings)
{
    bool isPlaced = settings.position.has_value();
    Vec3 position = settings.position.value_or(Vec3(0.0f));
    alSourcef(channel, AL_GAIN, std::max(settings.volume, 0.0f));
    alSourcef(channel, AL_PITCH, std::max(settings.pitch, 0.01f));
    alSourcei(channel, AL_SOURCE_RELATIVE, !isPlaced);
    alSourcei(channel, AL_SOURCE_SPATIALIZE_SOFT, isPlaced);               // two channels too are heard from one place
    alSource3f(channel, AL_POSITION, position.x, position.y, -position.z); // its own z comes towards the listener
    alSourcef(channel, AL_REFERENCE_DISTANCE, settings.nearDistance);
    alSourcef(channel, AL_MAX_DISTANCE, settings.farDistance);
}

void SoundDevice::SetPaused(Channel channel, bool isPaused)
{
    std::erase(Get().ready, channel);
    isPaused ? alSourcePause(channel) : alSourcePlay(channel);
}

void SoundDevice::Stop(Channel channel)
{
    std::erase(Get().ready, channel);
    alSourceStop(channel);
    alSourcei(channel, AL_BUFFER, 0);
    if (auto* use = Get().Find(channel)) use->clip.reset();
}

std::optional<float> SoundDevice::Seconds(Channel channel)
{
    ALint phase = 0;
    alGetSourcei(channel, AL_SOURCE_STATE, &phase);
    if (phase != AL_PLAYING && phase != AL_PAUSED) return std::nullopt;
    float seconds = 0.0f;
    alGetSourcef(channel, AL_SEC_OFFSET, &seconds);
    return seconds;
}

void SoundDevice::MoveListener(Vec3 position, Vec3 forward, Vec3 up)
{
    if (!IsOpen()) return;
    float orientation[] = {forward.x, forward.y, -forward.z, up.x, up.y, -up.z};
    alListener3f(AL_POSITION, position.x, position.y, -position.z);
    alListenerfv(AL_ORIENTATION, orientation);
}

void SoundDevice::Forget(unsigned buffer)
{
    if (buffer && IsOpen()) alDeleteBuffers(1, &buffer);
}
