/*
 * Controls one main voice and any number of one-shots, which Sound plays. Settings are kept here
 * and copied to the voices whenever volume or pitch is set, and once in each late frame, when
 * fades and the object's movement are taken in. The voices are shared with Sound, so dropping one
 * here doesn't silence it; it has to be stopped first.
 */
#include "engine/sound/AudioSource.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "engine/sound/AudioClip.h"

#include <cmath>

void AudioSource::Describe(Fields& f)
{
    f("clip", m_clip);
    f("mixer", m_output.mixer);
    f("group", m_output.group);
    f("volume", m_volume);
    f("pitch", m_pitch);
    f("isLooping", m_isLooping);
    MEMBERS(f, isPlaced, nearDistance, farDistance, &AudioSource::Play, &AudioSource::Stop);
    SKIPPED(f, m_voice, m_oneShots, m_fade);
}

void AudioSource::OnLateFrame()
{
    // The fade goes first, so that the voices get this frame's volume.
    ContinueFade();
    ApplyToVoices();
}

void AudioSource::OnDeactivated() { Stop(); }

void AudioSource::SetClip(std::shared_ptr<AudioClip> clip)
{
    if (m_voice) Sound::Stop(*m_voice);
    m_voice.reset();
    m_clip = std::move(clip);
}

void AudioSource::SetVolume(float volume)
{
    // A fade that went on would overwrite the new volume in the next frame.
    m_fade.reset();
    m_volume = volume;
    ApplyToVoices();
}

void AudioSource::SetPitch(float pitch)
{
    m_pitch = pitch;
    ApplyToVoices();
}

std::shared_ptr<Voice> AudioSource::MakeVoice(std::shared_ptr<AudioClip> clip) const
{
    auto voice = std::make_shared<Voice>();
    voice->clip = std::move(clip);
    voice->output = m_output;
    return voice;
}

void AudioSource::Play()
{
    if (m_voice) Sound::Stop(*m_voice);
    m_voice.reset();
    if (!m_clip || !IsActive()) return;
    m_voice = MakeVoice(m_clip);
    m_voice->isLooping = m_isLooping;
    // The voice needs its settings before Begin, which may hand them to the device at once.
    ApplyToVoices();
    Sound::Begin(m_voice);
}

void AudioSource::PlayOnce(std::shared_ptr<AudioClip> clip, float volume)
{
    if (!clip || !IsActive()) return;
    m_oneShots.push_back({MakeVoice(std::move(clip)), volume});
    // This removes one-shots that have ended, but not the new one, so it is still the last.
    ApplyToVoices();
    Sound::Begin(m_oneShots.back().voice);
}

void AudioSource::Stop()
{
    if (m_voice) Sound::Stop(*m_voice);
    for (const OneShot& shot : m_oneShots) Sound::Stop(*shot.voice);
    m_voice.reset();
    m_oneShots.clear();
}

void AudioSource::SetPaused(bool isPaused)
{
    if (m_voice) Sound::SetPaused(*m_voice, isPaused);
    for (const OneShot& shot : m_oneShots) Sound::SetPaused(*shot.voice, isPaused);
}

void AudioSource::FadeTo(float volume, float seconds, bool stopsThen)
{
    // The speed is fixed here: from 1 to 0 in 2 seconds is 0.5 per second. The lower limit
    // prevents a division by 0.
    m_fade = {volume, std::abs(volume - m_volume) / std::max(seconds, 0.001f), stopsThen};
}

void AudioSource::ContinueFade()
{
    if (!m_fade) return;
    const float step = m_fade->perSecond * Time::UnscaledDelta();
    const float rest = m_fade->volume - m_volume;
    if (rest == 0.0f) {
        // The fade reached its volume one frame ago, so its last part could be heard. A sound that was to fade out
        // stops now.
        const bool stopsNow = m_fade->stopsThen;
        m_fade.reset();
        if (stopsNow) Stop();
    } else {
        // The last step sets the target itself, so that the rest becomes exactly 0 in the next
        // frame. With 0.03 left and a step of 0.05, it doesn't overshoot.
        m_volume = std::abs(rest) > step ? m_volume + std::copysign(step, rest) : m_fade->volume;
    }
}

/// Passes the source's settings and position on to all sounds that it plays.
void AudioSource::ApplyToVoices()
{
    std::erase_if(m_oneShots, [](const OneShot& shot) { return shot.voice->hasEnded; });
    auto pass = [this](Voice& voice, float volume) {
        // The position stays empty unless the source is placed.
        voice.settings = {volume, m_pitch, {}, nearDistance, farDistance};
        if (isPlaced) voice.settings.position = Object().Position();
    };
    if (m_voice) pass(*m_voice, m_volume);
    for (const OneShot& shot : m_oneShots) pass(*shot.voice, m_volume * shot.volume);
}
