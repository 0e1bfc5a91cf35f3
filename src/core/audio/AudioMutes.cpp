#include "core/audio/AudioMutes.h"

#include "core/audio/eAudioSource.h"
#include "engine/data/Resources.h"

#include <array>

static const std::shared_ptr<AudioMixer>& Mixer()
{
    static auto& mixer = *new auto(Resources::Load<AudioMixer>("sounds/mixers/Master"));
    return mixer;
}

static const char* GroupOf(AudioMutes::Kind kind)
{
    static constexpr std::array groups{"Music", "Effects", "Commentary"};
    return groups[static_cast<size_t>(kind)];
}

/// What the player wants. A pause turns groups down by itself.
static bool& MuteOf(AudioMutes::Kind kind)
{
    static std::array<bool, 3> mutes{};
    return mutes[static_cast<size_t>(kind)];
}

bool AudioMutes::IsMuted(Kind kind) { return MuteOf(kind); }

void AudioMutes::Mute(Kind kind, bool isMuted)
{
    MuteOf(kind) = isMuted;
    if (Mixer()) Mixer()->SetVolume(GroupOf(kind), isMuted ? 0.0f : 1.0f);
}

AudioOutput AudioMutes::OutputOf(eAudioSource channel)
{
    bool isCommentary = channel == eAudioSource::VOICE_COMM1 || channel == eAudioSource::VOICE_COMM2;
    Kind kind = isCommentary ? Kind::Commentary : channel == eAudioSource::MUSIC ? Kind::Music : Kind::Effects;
    return {Mixer(), GroupOf(kind)};
}
