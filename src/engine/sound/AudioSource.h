// Plays sounds from the position of its object, or equally everywhere. It falls silent when the object is deactivated.
#pragma once

#include "engine/scene/Component.h"
#include "engine/sound/Sound.h"

#include <optional>
#include <vector>

class AudioSource : public Component
{
public:
    bool isPlaced = false;     // whether the sound is heard from the object's position, not equally everywhere
    float nearDistance = 3.0f; // metres up to which the sound has its full volume
    float farDistance = 60.0f; // metres from which on the sound gets no quieter

    void Describe(Fields& f) override;
    void OnLateFrame() override;
    void OnDeactivated() override;

    const std::shared_ptr<AudioClip>& Clip() const { return m_clip; }
    /// Sets another clip, and stops the current one.
    void SetClip(std::shared_ptr<AudioClip> clip);
    float Volume() const { return m_volume; }
    /// Sets the volume, and ends a fade.
    void SetVolume(float volume);
    float Pitch() const { return m_pitch; } // for tests
    void SetPitch(float pitch);
    bool IsLooping() const { return m_isLooping; }
    /// Sets whether clips repeat. As with SetOutput, the change only takes effect when a clip is next played.
    void SetLooping(bool isLooping) { m_isLooping = isLooping; }
    const AudioOutput& Output() const { return m_output; } // for tests
    void SetOutput(AudioOutput output) { m_output = std::move(output); }
    /// Plays the clip from its beginning. Does nothing without a clip.
    void Play();
    /// Plays a clip in addition to the current one, with `volume` times that of the source.
    void PlayOnce(std::shared_ptr<AudioClip> clip, float volume = 1.0f);
    /// Stops the clip, and also those started by PlayOnce.
    void Stop();
    void SetPaused(bool isPaused);
    bool IsPaused() const { return m_voice && m_voice->isPaused; }
    /// True from the start of a clip until its end, even while it is paused.
    bool IsPlaying() const { return m_voice && !m_voice->hasEnded; }
    float Seconds() const { return m_voice ? m_voice->seconds : 0.0f; }
    /// Changes the volume gradually, in real time. With `stopsThen`, the source stops at the end of the fade.
    void FadeTo(float volume, float seconds, bool stopsThen = false);

private:
    std::shared_ptr<Voice> MakeVoice(std::shared_ptr<AudioClip> clip) const;
    void ContinueFade();
    void ApplyToVoices();

    std::shared_ptr<AudioClip> m_clip;
    AudioOutput m_output;
    float m_volume = 1.0f;
    float m_pitch = 1.0f;
    bool m_isLooping = false;

    std::shared_ptr<Voice> m_voice;
    struct OneShot
    {
        std::shared_ptr<Voice> voice;
        float volume = 1.0f;
    };
    std::vector<OneShot> m_oneShots;
    struct RunningFade
    {
        float volume;
        float perSecond;
        bool stopsThen;
    };
    std::optional<RunningFade> m_fade;
};
