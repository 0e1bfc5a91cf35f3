// A recorded sound: 16-bit samples, one or two channels. Comes from .wav and .ogg files.
#pragma once

#include "engine/data/Asset.h"
#include "engine/net/Ahead.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class AudioClip final : public Asset
{
public:
    /// Makes a clip of samples. If there are two channels, their samples take turns.
    AudioClip(int channelCount, int samplesPerSecond, std::vector<int16_t> samples);
    AudioClip(int channelCount, int samplesPerSecond, size_t sampleCount, Ahead<std::vector<int16_t>> samples);
    ~AudioClip() override;
    AudioClip(const AudioClip&) = delete;
    AudioClip& operator=(const AudioClip&) = delete;

    /// Reads a wav file; null if the bytes are no such file, or have a form that can't be played.
    static std::shared_ptr<AudioClip> DecodeWav(const std::string& bytes);
    /// Reads an ogg file, whose samples are decoded in the background. A damaged file ends where the damage begins.
    static std::shared_ptr<AudioClip> DecodeOgg(const std::string& bytes);

    int ChannelCount() const { return m_channelCount; }
    int SamplesPerSecond() const { return m_samplesPerSecond; }
    float LengthSeconds() const { return m_lengthSeconds; }
    /// The clip's samples; empty once the sound device has copied them.
    const std::vector<int16_t>& Samples() const { return m_samples.Get(); }

private:
    friend struct SoundDeviceState;
    int m_channelCount;
    int m_samplesPerSecond;
    float m_lengthSeconds;
    Ahead<std::vector<int16_t>> m_samples;
    unsigned m_buffer = 0; // number of the sound device's buffer with the samples; 0: none yet
};
