// Plays the game's sounds by their keys, each on one of a few channels.
#pragma once

#include <string_view>

enum class eAudioSource : int;

// At rest: sounds.
class AudioManager
{
public:
    static AudioManager& Instance();

    void PlayAudio(eAudioSource channel, std::string_view key, bool isLooped = false) {}
    /// A line of the commentators.
    void PlayVO(std::string_view key) {}
    void PlayVO(eAudioSource channel, std::string_view key, bool isLooped, bool canOverride) {}
    void FadeVO(eAudioSource channel, float seconds) {}
    void SlowMotionAudio(bool isSlow) {}
};
