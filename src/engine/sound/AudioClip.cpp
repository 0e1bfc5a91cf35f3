#include "engine/sound/AudioClip.h"

#include "engine/sound/SoundDevice.h"

#include <stb/stb_vorbis.h>

#include <cstdlib>
#include <cstring>
#include <string_view>

AudioClip::AudioClip(int channelCount, int samplesPerSecond, std::vector<int16_t> samples)
    : m_channelCount(channelCount), m_samplesPerSecond(samplesPerSecond),
      m_lengthSeconds(static_cast<float>(samples.size()) / static_cast<float>(channelCount * samplesPerSecond)),
      m_samples(std::move(samples))
{}

AudioClip::~AudioClip() { SoundDevice::Forget(m_buffer); }

static bool CanPlay(int channelCount, int samplesPerSecond)
{
    return (channelCount == 1 || channelCount == 2) && samplesPerSecond >= 1000 && samplesPerSecond <= 192000;
}

/// Numbers in wav files have their lowest byte first, as on every machine the game runs on.
template <class T> static T ReadAt(std::string_view bytes, size_t at)
{
    T value{};
    if (at + sizeof(T) <= bytes.size()) std::memcpy(&value, bytes.data() + at, sizeof(T));
    return value;
}

std::shared_ptr<AudioClip> AudioClip::DecodeWav(const std::string& bytes)
{
    std::string_view all = bytes;
    if (all.substr(0, 4) != "RIFF" || all.size() < 12 || all.substr(8, 4) != "WAVE") return nullptr;
    int channelCount = 0, samplesPerSecond = 0, bits = 0;
    for (size_t at = 12; at + 8 <= all.size();) {
        std::string_view name = all.substr(at, 4);
        std::string_view chunk = all.substr(at + 8, ReadAt<uint32_t>(all, at + 4));
        if (name == "fmt ") {
            bool isPlain = ReadAt<uint16_t>(chunk, 0) == 1;
            channelCount = ReadAt<uint16_t>(chunk, 2);
            samplesPerSecond = static_cast<int>(ReadAt<uint32_t>(chunk, 4));
            bits = isPlain ? ReadAt<uint16_t>(chunk, 14) : 0;
        } else if (name == "data") {
            if (bits != 16 || !CanPlay(channelCount, samplesPerSecond)) return nullptr;
            std::vector<int16_t> samples(chunk.size() / 2);
            std::memcpy(samples.data(), chunk.data(), samples.size() * 2);
            return std::make_shared<AudioClip>(channelCount, samplesPerSecond, std::move(samples));
        }
        at += 8 + chunk.size() + chunk.size() % 2;
    }
    return nullptr;
}

std::shared_ptr<AudioClip> AudioClip::DecodeOgg(const std::string& bytes)
{
    int channelCount = 0, samplesPerSecond = 0;
    short* decoded = nullptr;
    int count = stb_vorbis_decode_memory(reinterpret_cast<const unsigned char*>(bytes.data()),
                                         static_cast<int>(bytes.size()), &channelCount, &samplesPerSecond, &decoded);
    std::unique_ptr<short, decltype(&std::free)> owner(decoded, std::free);
    if (count <= 0 || !CanPlay(channelCount, samplesPerSecond)) return nullptr;
    return std::make_shared<AudioClip>(channelCount, samplesPerSecond,
                                       std::vector<int16_t>(decoded, decoded + ptrdiff_t{count} * channelCount));
}
