/*
 * Turns the bytes of wav and ogg files into clips of 16-bit samples. A wav file is copied out at
 * once; of an ogg file only the format and the length are read at first, and a task decodes the
 * samples from its own copy of the bytes. Both decoders ask CanPlay before they make a clip, and
 * return null for what they refuse. OggFile lets the ogg library read from memory through
 * callbacks that move a position within the bytes.
 */
#include "engine/sound/AudioClip.h"

#include "engine/sound/SoundDevice.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <cstring>
#include <string_view>
#include <vorbis/vorbisfile.h>

constexpr size_t mostSamples = size_t{32} << 20; // most samples of a clip: six minutes in the best quality

// `sampleCount` counts the samples of all channels together: 88200 samples in two channels at
// 44100 per second last 1 second. Neither of the other two numbers may be 0.
AudioClip::AudioClip(int channelCount, int samplesPerSecond, size_t sampleCount, Ahead<std::vector<int16_t>> samples)
    : m_channelCount(channelCount), m_samplesPerSecond(samplesPerSecond),
      m_lengthSeconds(static_cast<float>(sampleCount) / static_cast<float>(channelCount * samplesPerSecond)),
      m_samples(std::move(samples))
{}

AudioClip::AudioClip(int channelCount, int samplesPerSecond, std::vector<int16_t> samples)
    // braces evaluate the arguments in order, so the size is read before the samples are moved
    : AudioClip{channelCount, samplesPerSecond, samples.size(), Ahead(std::move(samples))}
{}

// A clip that was never played has buffer 0, which Forget ignores.
AudioClip::~AudioClip() { SoundDevice::Forget(m_buffer); }

static bool CanPlay(int channelCount, int samplesPerSecond)
{
    // These limits also keep the length's divisor above 0 and within an int.
    return (channelCount == 1 || channelCount == 2) && samplesPerSecond >= 1000 && samplesPerSecond <= 192000;
}

/// Numbers in wav files have their lowest byte first, as on every machine the game runs on.
template <class T> static T ReadAt(std::string_view bytes, size_t at)
{
    T value{};
    // A number that isn't wholly inside the bytes reads as 0, so a format chunk that is cut short
    // fails the checks later.
    if (at + sizeof(T) <= bytes.size()) std::memcpy(&value, bytes.data() + at, sizeof(T));
    return value;
}

std::shared_ptr<AudioClip> AudioClip::DecodeWav(const std::string& bytes)
{
    std::string_view all = bytes;
    // The size is tested before the second substr, which throws if it begins beyond the end.
    if (all.substr(0, 4) != "RIFF" || all.size() < 12 || all.substr(8, 4) != "WAVE") return nullptr;
    int channelCount = 0, samplesPerSecond = 0, bits = 0;
    for (size_t at = 12; at + 8 <= all.size();) {
        std::string_view name = all.substr(at, 4);
        // substr shortens a chunk whose stated size goes past the end, so a file that was cut off
        // plays as far as it goes.
        std::string_view chunk = all.substr(at + 8, ReadAt<uint32_t>(all, at + 4));
        if (name == "fmt ") {
            bool isPlain = ReadAt<uint16_t>(chunk, 0) == 1;
            channelCount = ReadAt<uint16_t>(chunk, 2);
            samplesPerSecond = static_cast<int>(ReadAt<uint32_t>(chunk, 4));
            // Other encodings get 0 bits, which the data chunk then refuses. The same happens if
            // the data comes before the format.
            bits = isPlain ? ReadAt<uint16_t>(chunk, 14) : 0;
        } else if (name == "data") {
            if (bits != 16 || !CanPlay(channelCount, samplesPerSecond)) return nullptr;
            std::vector<int16_t> samples(chunk.size() / 2);
            if (samples.empty()) return nullptr;
            std::memcpy(samples.data(), chunk.data(), samples.size() * 2);
            return std::make_shared<AudioClip>(channelCount, samplesPerSecond, std::move(samples));
        }
        // Chunks begin at even offsets: after one with 5 bytes, the next is 8 + 5 + 1 = 14 bytes
        // further on.
        at += 8 + chunk.size() + chunk.size() % 2;
    }
    return nullptr;
}

namespace {

/// An ogg file in memory.
class OggFile
{
public:
    explicit OggFile(std::string_view bytes) : m_bytes(bytes)
    {
        // The library keeps this object's address for its callbacks, so the object must stay where
        // it is. There is no callback for closing, as the bytes belong to the caller and must
        // outlive this object.
        m_isOpen = ov_open_callbacks(this, &m_file, nullptr, 0, {Read, Seek, nullptr, Tell}) == 0;
    }
    ~OggFile()
    {
        if (m_isOpen) ov_clear(&m_file);
    }
    OggFile(const OggFile&) = delete;
    OggFile& operator=(const OggFile&) = delete;

    bool IsOpen() const { return m_isOpen; }
    // The format may only be asked for if the file is open.
    int ChannelCount() const { return m_file.vi->channels; }
    int SamplesPerSecond() const { return static_cast<int>(m_file.vi->rate); }
    /// Returns the number of samples. 0 if it is unknown, or if the file's sections may have different formats, since a
    /// clip has only one.
    size_t SampleCount()
    {
        // The library counts samples per channel, and returns a negative number if it fails.
        const ogg_int64_t count = ov_streams(&m_file) == 1 ? ov_pcm_total(&m_file, -1) : 0;
        return static_cast<size_t>(std::max<ogg_int64_t>(count, 0)) * static_cast<size_t>(ChannelCount());
    }
    std::vector<int16_t> ReadSamples()
    {
        std::vector<int16_t> samples;
        samples.reserve(SampleCount());
        std::array<int16_t, 4096> piece{};
        int section = 0;
        // The size is in bytes, two for each sample, and 0 at the end of the file.
        while (long size = ov_read(&m_file, reinterpret_cast<char*>(piece.data()), sizeof piece, 0, 2, 1, &section)) {
            // OV_HOLE is negative too, so it must be tested before the errors that end the
            // reading.
            if (size == OV_HOLE) continue; // skips a gap in the data
            if (size < 0 || samples.size() > mostSamples) break;
            samples.insert(samples.end(), piece.begin(), piece.begin() + size / 2);
        }
        return samples;
    }

private:
    static size_t Read(void* into, size_t one, size_t count, void* file)
    {
        auto& self = *static_cast<OggFile*>(file);
        // Copies fewer bytes near the end and none at the end, which tells the library that the
        // file is over.
        const size_t size = self.m_bytes.substr(self.m_at).copy(static_cast<char*>(into), one * count);
        self.m_at += size;
        return size;
    }
    static int Seek(void* file, ogg_int64_t offset, int from)
    {
        auto& self = *static_cast<OggFile*>(file);
        const size_t begin = from == SEEK_SET ? 0 : from == SEEK_CUR ? self.m_at : self.m_bytes.size();
        const ogg_int64_t at = static_cast<ogg_int64_t>(begin) + offset;
        // The end itself is a valid position. After a refused move the old position stays, so m_at
        // never exceeds the size.
        if (at < 0 || at > static_cast<ogg_int64_t>(self.m_bytes.size())) return -1;
        self.m_at = static_cast<size_t>(at);
        return 0;
    }
    static long Tell(void* file) { return static_cast<long>(static_cast<OggFile*>(file)->m_at); }

    std::string_view m_bytes;
    size_t m_at = 0;
    OggVorbis_File m_file{};
    bool m_isOpen = false;
};

}

std::shared_ptr<AudioClip> AudioClip::DecodeOgg(const std::string& bytes)
{
    OggFile file(bytes);
    if (!file.IsOpen() || !CanPlay(file.ChannelCount(), file.SamplesPerSecond())) return nullptr;
    const size_t count = file.SampleCount();
    if (count == 0 || count > mostSamples) return nullptr;
    // The count gives the clip its length before anything is decoded. The task copies `bytes`,
    // since the caller's string may be gone when it runs.
    return std::make_shared<AudioClip>(file.ChannelCount(), file.SamplesPerSecond(), count,
                                       Ahead<std::vector<int16_t>>([bytes] { return OggFile(bytes).ReadSamples(); }));
}
