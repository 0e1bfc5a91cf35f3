#include "engine/sound/SoundDevice.h"

#include "engine/base/program/Log.h"
#include "engine/net/ThreadPool.h"
#include "engine/scene/Time.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/Loudspeakers.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <algorithm>
#include <chrono>
#include <future>
#include <span>
#include <type_traits>
#include <utility>
#include <vector>

/// Mixes the sounds whenever the speakers ask for samples.
class Mixer
{
public:
    Mixer() : m_device(alcLoopbackOpenDeviceSOFT(nullptr))
    {
        constexpr ALCint form[] = {ALC_FORMAT_CHANNELS_SOFT,
                                   ALC_STEREO_SOFT,
                                   ALC_FORMAT_TYPE_SOFT,
                                   ALC_SHORT_SOFT,
                                   ALC_FREQUENCY,
                                   Loudspeakers::samplesPerSecond,
                                   0};
        if (m_device) m_context = alcCreateContext(m_device, form);
    }
    ~Mixer()
    {
        if (m_context) alcDestroyContext(m_context);
        if (m_device) alcCloseDevice(m_device);
    }
    Mixer(const Mixer&) = delete;
    Mixer& operator=(const Mixer&) = delete;

    /// Returns the context of the sound library; null if the mixer can't work.
    ALCcontext* Context() const { return m_context; }
    /// Mixes the next samples. The mixer holds peaks at full scale; all samples are lowered a little further, so that a
    /// later conversion for the speakers doesn't clip them.
    void Mix(int16_t* samples, int count) const
    {
        constexpr int part = 9, whole = 10;
        alcRenderSamplesSOFT(m_device, samples, count);
        for (int16_t& sample : std::span(samples, static_cast<size_t>(count) * 2))
            sample = static_cast<int16_t>(sample * part / whole);
    }

private:
    ALCdevice* m_device;
    ALCcontext* m_context = nullptr;
};

struct SoundDeviceState
{
    enum class Phase
    {
        Closed,
        Opening,
        Open,
        Lost, // the speakers have gone, and others will be looked for
        Absent
    };
    struct Opened
    {
        std::shared_ptr<Mixer> mixer;
        std::unique_ptr<Loudspeakers> speakers;
    };
    struct ChannelUse
    {
        ALuint source = 0;
        std::shared_ptr<AudioClip> clip; // null while the channel is free
    };

    Phase phase = Phase::Closed;
    std::shared_ptr<Mixer> mixer; // exists even while there are no speakers, since it has the clips' samples
    std::unique_ptr<Loudspeakers> speakers;
    std::future<Opened> opening; // the speakers that are being opened in the background; valid until they are used
    double lostAt = 0.0;         // when the speakers were lost, on the clock of Time::UnscaledNow
    std::vector<ChannelUse> channels;
    std::vector<ALuint> ready; // channels that begin to sound together when Start is called next

    void Open();
    void Use(Opened opened);
    void Begin();
    void Lose();
    ChannelUse* Find(ALuint source);
    ChannelUse* FindFree();
    static ALuint BufferOf(AudioClip& clip);
};

static SoundDeviceState& Get()
{
    static auto* state = new SoundDeviceState;
    return *state;
}

/// Runs work with the sound server, which may hang, on a thread that nothing waits for.
template <class Work> static std::future<std::invoke_result_t<Work&>> Apart(Work work)
{
    auto task = std::make_shared<std::packaged_task<std::invoke_result_t<Work&>()>>(std::move(work));
    auto result = task->get_future();
    ThreadPool::RunApart([task = std::move(task)] { (*task)(); });
    return result;
}

void SoundDevice::Open()
{
    if (Get().phase == SoundDeviceState::Phase::Closed) Get().Open();
}

void SoundDeviceState::Open()
{
    phase = Phase::Opening;
    opening = Apart([known = mixer]() mutable {
        const auto search = known ? Loudspeakers::Search::Listed : Loudspeakers::Search::All;
        const std::shared_ptr<Mixer> mixer = known ? std::move(known) : std::make_shared<Mixer>();
        const auto mix = [mixer](int16_t* samples, int count) { mixer->Mix(samples, count); };
        return Opened{mixer, mixer->Context() ? std::make_unique<Loudspeakers>(mix, search) : nullptr};
    });
}

void SoundDeviceState::Use(Opened opened)
{
    if (!opened.speakers) {
        Log::Warning("no sounds can be mixed here; the game plays in silence");
        phase = Phase::Absent;
        return;
    }
    const bool isFirst = !std::exchange(mixer, std::move(opened.mixer));
    if (isFirst) Begin();
    if (!opened.speakers->ArePlaying()) {
        if (isFirst) Log::Info("there is no sound device; the game plays in silence until there is one");
        return Lose();
    }
    speakers = std::move(opened.speakers);
    phase = Phase::Open;
}

void SoundDeviceState::Begin()
{
    alcMakeContextCurrent(mixer->Context());
    alDistanceModel(AL_INVERSE_DISTANCE_CLAMPED);
    constexpr size_t channelCount = 64;
    while (channels.size() < channelCount) {
        ALuint source = 0;
        alGenSources(1, &source);
        if (alGetError() != AL_NO_ERROR) break;
        channels.push_back({source, nullptr});
    }
}

/// Continues all sounds silently until there are other speakers.
void SoundDeviceState::Lose()
{
    phase = Phase::Lost;
    lostAt = Time::UnscaledNow();
    speakers.reset();
    for (const ChannelUse& channel : channels)
        if (channel.clip) SoundDevice::Stop(channel.source);
}

/// Waits for the result, but not longer than `longest`. Returns whether the result is there.
template <class Result> static bool Await(const std::future<Result>& result, std::chrono::seconds longest)
{
    return result.valid() && result.wait_for(longest) == std::future_status::ready;
}

void SoundDevice::Watch()
{
    constexpr double secondsBetweenTries = 3.0;
    SoundDeviceState& state = Get();
    if (Await(state.opening, std::chrono::seconds(0))) state.Use(state.opening.get());
    if (IsOpen() && !state.speakers->ArePlaying()) state.Lose();
    if (state.phase == SoundDeviceState::Phase::Lost && Time::UnscaledNow() > state.lostAt + secondsBetweenTries)
        state.Open();
}

void SoundDevice::Close()
{
    constexpr std::chrono::seconds longest{2}; // how long the game waits for a sound server
    SoundDeviceState& state = Get();
    Await(state.opening, longest);
    state.opening = {};
    if (state.speakers) Await(Apart([speakers = std::move(state.speakers)]() mutable { speakers.reset(); }), longest);
    for (SoundDeviceState::ChannelUse& channel : state.channels) alDeleteSources(1, &channel.source);
    state.ready.clear();
    state.channels.clear(); // frees the channels' buffers, which only works before the mixer is destroyed
    alcMakeContextCurrent(nullptr);
    state.mixer.reset();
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
    alSourcei(channel, AL_SOURCE_SPATIALIZE_SOFT, isPlaced); // sounds with two channels, too, are heard from one place
    // the library's z axis points towards the listener
    alSource3f(channel, AL_POSITION, position.x, position.y, -position.z);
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
    if (buffer && Get().mixer) alDeleteBuffers(1, &buffer);
}
