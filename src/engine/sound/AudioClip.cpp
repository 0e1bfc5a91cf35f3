#include "engine/sound/AudioClip.h"

#include "engine/sound/SoundDevice.h"

#include <array>
#include <cstring>
#include <string_view>
#include <vorbis/vorbisfile.h>

constexpr size_t mostSamples = size_t{32} << 20; // six minutes in the best quality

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
            if (samples.empty()) return nullptr;
            std::memcpy(samples.data(), chunk.data(), samples.size() * 2);
            return std::make_shared<AudioClip>(channelCount, samplesPerSecond, std::move(samples));
        }
        at += 8 + chunk.size() + chunk.size() % 2;
    }
    return nullptr;
}

/// Hands the decoder the next bytes of the text that it reads.
static size_t ReadSome(void* into, size_t one, size_t count, void* text)
{
    auto& rest = *static_cast<std::string_view*>(text);
    size_t size = rest.copy(static_cast<char*>(into), one * count);
    rest.remove_prefix(size);
    return size;
}

std::shared_ptr<AudioClip> AudioClip::DecodeOgg(const std::string& bytes)
{
    std::string_view rest = bytes;
    OggVorbis_File file{};
    if (ov_open_callbacks(&rest, &file, nullptr, 0, {.read_func = ReadSome}) != 0) return nullptr;
    std::unique_ptr<OggVorbis_File, decltype(&ov_clear)> owner(&file, ov_clear);
    int channelCount = file.vi->channels, samplesPerSecond = static_cast<int>(file.vi->rate);
    if (!CanPlay(channelCount, samplesPerSecond)) return nullptr;

    std::vector<int16_t> samples;
    std::array<int16_t, 4096> piece{};
    int section = 0;
    while (long size = ov_read(&file, reinterpret_cast<char*>(piece.data()), sizeof piece, 0, 2, 1, &section)) {
        if (size == OV_HOLE) continue; // what is missing is left out
        // Each section may be recorded in its own way, which a clip can't be.
        if (size < 0 || section != 0 || samples.size() > mostSamples) return nullptr;
        samples.insert(samples.end(), piece.begin(), piece.begin() + size / 2);
    }
    return samples.empty() ? nullptr : std::make_shared<AudioClip>(channelCount, samplesPerSecond, std::move(samples));
}
