#include "core/audio/AudioMutes.h"

#include "core/audio/eAudioSource.h"
#include "engine/data/Resources.h"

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

/// Returns the player's setting whether sounds of this kind are off. A pause makes sounds quieter without changing it.
static bool& MuteOf(AudioMutes::Kind kind)
{
    static std::array<bool, 3> mutes{};
    return mutes[static_cast<size_t>(kind)];
}

bool AudioMutes::IsMuted(Kind kind) { return MuteOf(kind); }

void AudioMutes::SetMuted(Kind kind, bool isMuted)
{
    MuteOf(kind) = isMuted;
    for (const char* group : GroupsOf(kind))
        if (Mixer()) Mixer()->SetVolume(group, isMuted ? 0.0f : 1.0f);
}

AudioOutput AudioMutes::OutputOf(eAudioSource channel) { return {Mixer(), GroupOf(channel)}; }
