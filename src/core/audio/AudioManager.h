// Plays the game's sounds by their keys, each on one of a few channels, where it takes the place of the last. It lives
// as long as the program.
#pragma once

#include "core/audio/AudioManagerGroup.h"
#include "engine/scene/Component.h"

#include <map>
#include <string_view>

class AudioSource;

// At rest: music in layers, sounds that wait for others.
class AudioManager : public Component
{
public:
    /// Made when it is first asked for.
    static AudioManager& Instance();

    /// Of a file below 14_AudioAssets. Keys that are known already keep their sounds.
    void LoadAudioGroups(const std::string& path);
    /// All but those of the menus.
    void UnloadAudioGroups();

    /// Silence for a key that isn't known. Both fighters share their sounds, but not their channels.
    void PlayAudio(eAudioSource channel, std::string_view key, bool isLooped = false);
    void StopAudio(eAudioSource channel);
    bool IsPlaying(eAudioSource channel) const;
    void FadeAudio(eAudioSource channel, float seconds);
    void FadeInAudio(eAudioSource channel, float seconds, float volume);

    /// A line of the commentators, who don't interrupt themselves unless they must.
    void PlayVO(std::string_view key);
    void PlayVO(eAudioSource channel, std::string_view key, bool isLooped, bool isForced);
    void FadeVO(eAudioSource channel, float seconds) { FadeAudio(channel, seconds); }

    /// The game stands still, and is heard from afar.
    void PauseAudio(bool isPaused);
    void SlowMotionAudio(bool isSlow);
    /// While a pin is counted, the count stands out.
    void PinAudio(bool isCounting);

    void Describe(Fields& f) override;

private:
    using Groups = std::map<std::string, AudioGroup, std::less<>>;

    const AudioGroup* Find(eAudioSource channel, std::string_view key) const;
    AudioSource& SourceOf(eAudioSource channel);
    std::shared_ptr<AudioClip> NextLine(const AudioGroup& group);
    void Play(eAudioSource channel, const AudioGroup& group, std::shared_ptr<AudioClip> clip, bool isLooped);

    std::map<eAudioSource, Groups> m_groups;
    std::map<eAudioSource, Ref<AudioSource>> m_sources;
    std::map<std::string, int> m_lastLines; // by group, for as long as the program runs
};
