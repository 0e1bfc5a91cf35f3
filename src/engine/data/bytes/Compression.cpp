/*
 * Packs and unpacks whole buffers with zlib, LZMA and LZF, and gzipped files piece by piece. The
 * zlib and LZMA loops share one pattern: check the limit, let GiveRoom enlarge the output and
 * point the stream at its free part, run the coder, and repeat until it reports something other
 * than OK. The output is then cut to the number of bytes written. LZF has no stream state, so its
 * unpacking starts over with a larger buffer instead.
 */
#include "engine/data/bytes/Compression.h"

#include "engine/base/program/Log.h"

#include <algorithm>
#include <cerrno>
#include <fstream>
#include <liblzf/lzf.h>
#include <limits>
#include <lzma.h>
#include <zlib.h>

namespace {

constexpr size_t chunkBytes = 64 << 10;

// Translates the wrapper into zlib's convention: 16 added to the window bits selects gzip, and
// negative bits select raw data without header or checksum.
int WindowBits(Compression::Wrapper wrapper)
{
    switch (wrapper) {
    case Compression::Wrapper::Gzip:
        return MAX_WBITS + 16;
    case Compression::Wrapper::None:
        return -MAX_WBITS;
    default:
        return MAX_WBITS;
    }
}

Failure TooLarge(size_t maxBytes)
{
    return {"the unpacked data is larger than " + std::to_string(maxBytes) + " bytes"};
}

/// A decoder's state, closed when it is destroyed.
struct InflateStream : z_stream
{
    explicit InflateStream(int windowBits) : z_stream{} { isReady = inflateInit2(this, windowBits) == Z_OK; }
    // After a failed start the state is null, and inflateEnd just returns an error.
    ~InflateStream() { inflateEnd(this); }
    InflateStream(const InflateStream&) = delete;
    InflateStream& operator=(const InflateStream&) = delete;
    bool isReady = false;
};

// zlib sets no message when it merely can't go on for lack of input, hence the fallback text.
Failure WhyNot(const InflateStream& stream) { return {stream.msg ? stream.msg : "the packed data ends too early"}; }

struct LzmaStream : lzma_stream
{
    LzmaStream() : lzma_stream(LZMA_STREAM_INIT) {}
    ~LzmaStream() { lzma_end(this); }
    LzmaStream(const LzmaStream&) = delete;
    LzmaStream& operator=(const LzmaStream&) = delete;
};

/// Makes room for the next piece of output, up to one byte beyond the limit: that byte shows that the limit was
/// exceeded.
template <class Stream> void GiveRoom(Stream& stream, std::string& bytes, size_t filled, size_t maxBytes)
{
    // Doubles the buffer, from 64 KB on. With a limit of 100000 bytes, the sizes are 65536 and
    // then 100001.
    size_t size = std::min(std::max(bytes.size() * 2, chunkBytes), maxBytes + 1);
    bytes.resize(std::max(size, filled));
    stream.next_out = reinterpret_cast<unsigned char*>(bytes.data()) + filled;
    // zlib counts the room in 32 bits, so one step offers at most 64 MB, and the cast can't cut
    // the number off.
    stream.avail_out = static_cast<decltype(stream.avail_out)>(std::min(bytes.size() - filled, chunkBytes * 1024));
}

}

std::string Compression::Deflate(std::string_view bytes, Wrapper wrapper, int level)
{
    z_stream stream{};
    ASSERT(deflateInit2(&stream, level, Z_DEFLATED, WindowBits(wrapper), 8, Z_DEFAULT_STRATEGY) == Z_OK,
           "zlib knows the levels 0 to 9");
    // deflateBound needs the initialized stream, as the bound depends on level and wrapper. With
    // that much room, a single call with Z_FINISH packs everything.
    std::string packed(deflateBound(&stream, bytes.size()), '\0');
    ASSERT(std::max(bytes.size(), packed.size()) <= std::numeric_limits<uInt>::max(), "pack less than 4 GB at once");
    // zlib's field isn't const, but deflate just reads from it.
    stream.next_in = reinterpret_cast<unsigned char*>(const_cast<char*>(bytes.data()));
    stream.avail_in = static_cast<uInt>(bytes.size());
    stream.next_out = reinterpret_cast<unsigned char*>(packed.data());
    stream.avail_out = static_cast<uInt>(packed.size());
    deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

Result<std::string> Compression::Inflate(std::string_view packed, Wrapper wrapper, size_t maxBytes, size_t* used)
{
    InflateStream stream(WindowBits(wrapper));
    if (!stream.isReady || packed.size() > std::numeric_limits<uInt>::max()) return Failure{"too much packed data"};
    stream.next_in = reinterpret_cast<unsigned char*>(const_cast<char*>(packed.data()));
    stream.avail_in = static_cast<uInt>(packed.size());

    std::string bytes;
    int state = Z_OK;
    while (state == Z_OK) {
        // Must come before GiveRoom: once the extra byte is written, no room would be left to
        // offer. At exactly maxBytes the loop goes on, since the stream may still have its end to
        // read.
        if (stream.total_out > maxBytes) return TooLarge(maxBytes);
        GiveRoom(stream, bytes, stream.total_out, maxBytes);
        // Truncated data ends the loop as well: without input or progress, inflate returns
        // Z_BUF_ERROR.
        state = inflate(&stream, Z_NO_FLUSH);
    }
    if (state != Z_STREAM_END) return WhyNot(stream);
    // The last call may have written the extra byte and reached the end at once.
    if (stream.total_out > maxBytes) return TooLarge(maxBytes);
    bytes.resize(stream.total_out);
    if (used) *used = packed.size() - stream.avail_in;
    return bytes;
}

Result<void> Compression::InflateFile(const std::string& path, size_t maxBytes, const Taker& take)
{
    InflateStream stream(WindowBits(Wrapper::Gzip));
    std::ifstream file(path, std::ios::binary);
    std::string packed(chunkBytes, '\0'), bytes(chunkBytes, '\0');
    for (int state = Z_OK; state != Z_STREAM_END;) {
        // Reads on only when the input is used up; the output buffer may have been what stopped
        // the last call.
        if (stream.avail_in == 0) {
            file.read(packed.data(), chunkBytes);
            stream.next_in = reinterpret_cast<unsigned char*>(packed.data());
            // At the end of the file this is 0, and so it is for a file that can't be opened. An
            // unfinished stream then fails with Z_BUF_ERROR.
            stream.avail_in = static_cast<uInt>(file.gcount());
        }
        stream.next_out = reinterpret_cast<unsigned char*>(bytes.data());
        stream.avail_out = chunkBytes;
        state = inflate(&stream, Z_NO_FLUSH);
        if (state != Z_OK && state != Z_STREAM_END) return WhyNot(stream);
        if (stream.total_out > maxBytes) return TooLarge(maxBytes);
        // The piece lies in a buffer that the next round overwrites, so `take` has to copy what it
        // wants to keep. Damage further on shows up only after earlier pieces were delivered, so
        // the caller must be able to discard them.
        if (Result<void> taken = take({bytes.data(), chunkBytes - stream.avail_out}); !taken) return taken;
    }
    return {};
}

std::string Compression::PackLzma(std::string_view bytes)
{
    LzmaStream stream;
    lzma_options_lzma options;
    lzma_lzma_preset(&options, LZMA_PRESET_DEFAULT);
    ASSERT(lzma_alone_encoder(&stream, &options) == LZMA_OK, "out of memory");
    stream.next_in = reinterpret_cast<const uint8_t*>(bytes.data());
    stream.avail_in = bytes.size();

    std::string packed;
    lzma_ret state = LZMA_OK;
    while (state == LZMA_OK) {
        // One below the largest number, because GiveRoom adds one to the limit, which would
        // otherwise wrap around to 0.
        GiveRoom(stream, packed, stream.total_out, std::numeric_limits<size_t>::max() - 1);
        state = lzma_code(&stream, LZMA_FINISH);
    }
    packed.resize(stream.total_out);
    // Adds the length of the unpacked bytes, which the encoder doesn't write, but some readers need.
    for (size_t i = 0; i < 8; ++i) packed[5 + i] = static_cast<char>(uint64_t{bytes.size()} >> 8 * i);
    return packed;
}

Result<std::string> Compression::UnpackLzma(std::string_view packed, size_t maxBytes)
{
    // a file whose header asks for more memory than this is refused
    constexpr uint64_t mostMemory = uint64_t{256} << 20;
    LzmaStream stream;
    if (lzma_alone_decoder(&stream, mostMemory) != LZMA_OK) return Failure{"no memory"};
    stream.next_in = reinterpret_cast<const uint8_t*>(packed.data());
    stream.avail_in = packed.size();

    std::string bytes;
    lzma_ret state = LZMA_OK;
    while (state == LZMA_OK) {
        if (stream.total_out > maxBytes) return TooLarge(maxBytes);
        GiveRoom(stream, bytes, stream.total_out, maxBytes);
        // All input is there from the start, so LZMA_FINISH is right in every round.
        state = lzma_code(&stream, LZMA_FINISH);
    }
    // Headers that ask for too much memory end up here too: the decoder reads the header during
    // lzma_code, not when it is created.
    if (state != LZMA_STREAM_END) return Failure{"the packed data is damaged or ends too early"};
    if (stream.total_out > maxBytes) return TooLarge(maxBytes);
    bytes.resize(stream.total_out);
    return bytes;
}

std::string Compression::PackLzf(std::string_view bytes)
{
    // lzf_compress returns 0 for failure, so empty input has to be handled before the assertion
    // below.
    if (bytes.empty()) return {};
    // Data that can't be packed grows by one byte in thirty-two.
    std::string packed(bytes.size() + bytes.size() / 32 + 16, '\0');
    ASSERT(packed.size() <= std::numeric_limits<unsigned>::max(), "pack less than 4 GB at once");
    unsigned size = lzf_compress(bytes.data(), static_cast<unsigned>(bytes.size()), packed.data(),
                                 static_cast<unsigned>(packed.size()));
    ASSERT(size > 0, "there was room for the worst case");
    packed.resize(size);
    return packed;
}

Result<std::string> Compression::UnpackLzf(std::string_view packed, size_t maxBytes)
{
    if (packed.empty()) return std::string();
    std::string bytes;
    // Without a stored length, the size is guessed: 100 KB of packed data get 400 KB, then 1600
    // KB, and so on up to the limit.
    for (size_t room = std::max(packed.size() * 4, chunkBytes);; room *= 4) {
        bytes.resize(std::min({room, maxBytes, size_t{std::numeric_limits<unsigned>::max()}}));
        unsigned size = lzf_decompress(packed.data(), static_cast<unsigned>(packed.size()), bytes.data(),
                                       static_cast<unsigned>(bytes.size()));
        if (size > 0) {
            bytes.resize(size);
            return bytes;
        }
        // E2BIG means that the buffer was too small; other errors wouldn't go away with more room.
        if (errno != E2BIG) return Failure{"the packed data is damaged"};
        // The buffer was capped below the wanted room, so a further round couldn't offer more.
        if (bytes.size() < room) return TooLarge(maxBytes);
    }
}
