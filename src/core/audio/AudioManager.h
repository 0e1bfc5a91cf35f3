// Plays the game's sounds by their keys, each on one of a few channels. Short sounds ring out; music, hall and
// commentators have one sound at a time. It lives as long as the program.
//
// Most of the music is one piece in four layers that always play together. How loud each is follows the game:
//
//     AudioManager::Instance().PlayMusicInit(false);
//     AudioManager::Instance().SetMusicIntensity(2, 1.5f, false); // all layers, within a second and a half
#pragma once

#include "core/audio/AudioManagerGroup.h"
#include "engine/scene/Component.h"

#include <map>
#include <set>
#include <string_view>

class AudioMixer;
class AudioSource;

class AudioManager : public Component
{
public:
    /// Returns the game's audio manager, which is created at the first call.
    static AudioManager& Instance();

    /// Reads groups of sounds from a file below 14_AudioAssets. Keys that are already known keep their sounds. Files
    /// directly in that folder needn't be loaded: they are as soon as one of their sounds is played. To load them
    /// earlier saves that moment.
    void LoadAudioGroups(const std::string& path);
    /// Removes all groups of sounds from memory, except those of the menus.
    void UnloadAudioGroups(); // At rest: a device with too little memory for all sounds
    /// Whether sounds that aren't loaded are looked for, and the log names those that are missing. False in a fight
    /// without menus, which needs no music and no commentators.
    bool looksForMissing = true;

    /// Plays the key's sound on the channel, and ends a looping sound there. The key may belong to another channel,
    /// since both fighters share their sounds.
    void PlayAudio(eAudioSource channel, std::string_view key, bool isLooped = false);
    /// When a sound begins that is to be played later, and how it fades. All values are seconds of real time, even in
    /// slow motion.
    struct Queued
    {
        float delay = 0.0f;
        float fadeOfLast = 0.0f; // seconds in which the channel's previous sound fades out
        float fadeIn = 0.0f;
        float fadeOut = 0.0f; // seconds in which the new sound fades out at its end
    };
    /// Plays a sound later. If another sound waits on the channel already, this one takes its place.
    void PlayAudioQueued(eAudioSource channel, std::string_view key, bool isLooped, const Queued& when);
    /// Stops the sounds of the channel, except short ones, which ring out.
    void StopAudio(eAudioSource channel);
    bool IsPlaying(eAudioSource channel) const;
    void FadeAudio(eAudioSource channel, float seconds);

    /// Starts the layered music quietly from its beginning; its fourth layer only plays in the ring. Any other sound on
    /// the channel MUSIC ends this music.
    void PlayMusicInit(bool isMenu);
    /// Fades to another intensity of the layered music, from 0 to 2. At 2, all layers play.
    void SetMusicIntensity(int index, float seconds, bool isMenu);

    /// Lets the commentators say a line. Unless it is forced, they don't interrupt themselves, and don't repeat a line
    /// too soon.
    void PlayVO(std::string_view key, bool isForced = false);
    void PlayVO(eAudioSource channel, std::string_view key, bool isLooped, bool isForced);
    /// Returns the length in seconds of the longest line that the commentators may say for this key.
    float LongestVoiceLine(std::string_view key);
    void FadeVO(eAudioSource channel, float seconds) { FadeAudio(channel, seconds); }

    /// Makes the game's sounds seem far away during a pause.
    void PauseAudio(bool isPaused);
    void SlowMotionAudio(bool isSlow);
    /// Lowers other sounds while a pin is counted, so that the counting voice stands out.
    void PinAudio(bool isCounting);

    void Describe(Fields& f) override;
    void OnFrame() override;
    /// Silences the game while its window is minimised.
    void OnPause(bool isPaused) override;

private:
    using Groups = std::map<std::string, AudioGroup, std::less<>>;

    void Add(const AudioManagerGroup& file);
    const AudioGroup* FindLoaded(eAudioSource channel, std::string_view key);
    const AudioGroup* Find(eAudioSource channel, std::string_view key);
    void WarnOfMissing(const std::string& sound);
    std::shared_ptr<AudioClip> ClipOf(const AudioGroup& group, int number);
    std::shared_ptr<AudioClip> RandomClip(const AudioGroup& group);
    bool WasJustSaid(const AudioGroup& group) const;
    std::shared_ptr<AudioClip> NextLine(const AudioGroup& group);
    /// Returns the channel's source, which is created at the first call. For music, `number` chooses the layer.
    AudioSource& SourceOf(eAudioSource channel, size_t number = 0);
    AudioSource& FreeSource(eAudioSource channel, const std::shared_ptr<AudioClip>& clip);
    AudioSource& Play(eAudioSource channel, const AudioGroup& group, std::shared_ptr<AudioClip> clip, bool isLooped);
    Routine DelayedPlay(eAudioSource channel, AudioGroup group, bool isLooped, Queued when);
    void BlendLayers(std::string snapshot, float seconds);
    /// Begins or ends a state of the mixer, such as the lower music during speech. Several can apply at once.
    void Hold(std::string_view state, bool isHeld, float seconds);
    void ForgetQueued(eAudioSource channel) { m_queued[channel].Stop(); }

    std::map<eAudioSource, Groups> m_groups;
    std::map<eAudioSource, std::vector<Ref<AudioSource>>> m_sources;
    std::map<eAudioSource, RoutineHandle> m_queued;
    std::shared_ptr<AudioMixer> m_layers;
    std::string m_intensity; // the mixer's state that sets how loud each layer of the music is
    std::set<std::string_view> m_states;
    struct LastLine
    {
        int number = 0;
        double at = 0.0; // when the commentators said the line, by Time::UnscaledNow
    };
    // the last line that commentators have said from each group
    std::map<std::string, LastLine> m_lastLines;
    std::set<std::string> m_missing; // missing sounds of which the log tells already
};
