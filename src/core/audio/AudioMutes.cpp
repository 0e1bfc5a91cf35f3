#include "core/audio/AudioMutes.h"

#include "core/audio/eAudioSource.h"
#include "engine/data/Resources.h"

#include <algorithm>
#include <array>
#include <vector>

static const std::shared_ptr<AudioMixer>& Mixer()
{
    static auto& mixer = *new auto(Resources::Load<AudioMixer>("sounds/mixers/Master"));
    return mixer;
}

/// Returns the mixer's group for a channel. The crowd and the hall have a group of their own, which gets quieter while
/// somebody speaks.
static const char* GroupOf(eAudioSource channel)
{
    switch (channel) {
    case eAudioSource::MUSIC:
        return "Music";
    case eAudioSource::AMBIENT:
    case eAudioSource::CROWD:
        return "Crowd";
    case eAudioSource::VOICE_COMM1:
    case eAudioSource::VOICE_COMM2:
        return "Commentary";
    default:
        return "Effects";
    }
}

static std::vector<const char*> GroupsOf(AudioMutes::Kind kind)
{
    if (kind == AudioMutes::Kind::Effects) return {"Effects", "Crowd"};
    return {kind == AudioMutes::Kind::Music ? "Music" : "Commentary"};
}

namespace {

struct Loudness
{
    bool isMuted = false;
    float volume = 1.0f;
};

/// Returns the player's settings for sounds of this kind. A pause makes sounds quieter without changing them.
Loudness& LoudnessOf(AudioMutes::Kind kind)
{
    static std::array<Loudness, 3> all{};
    return all[static_cast<size_t>(kind)];
}

void Apply(AudioMutes::Kind kind)
{
    const Loudness& wanted = LoudnessOf(kind);
    for (const char* group : GroupsOf(kind))
        if (Mixer()) Mixer()->SetVolume(group, wanted.isMuted ? 0.0f : wanted.volume);
}

}

bool AudioMutes::IsMuted(Kind kind) { return LoudnessOf(kind).isMuted; }

void AudioMutes::SetMuted(Kind kind, bool isMuted)
{
    LoudnessOf(kind).isMuted = isMuted;
    Apply(kind);
}

float AudioMutes::VolumeOf(Kind kind) { return LoudnessOf(kind).volume; }

void AudioMutes::SetVolume(Kind kind, float volume)
{
    LoudnessOf(kind).volume = std::clamp(volume, 0.0f, 1.0f);
    Apply(kind);
}

AudioOutput AudioMutes::OutputOf(eAudioSource channel) { return {Mixer(), GroupOf(channel)}; }
