/*
 * Turns a motion table into the bytes of a cache file and back. The header names the table by key,
 * kind and shape; the values follow as packed differences from a guess, compressed with gzip.
 * CacheDecode unpacks only if the header fits the expected table, then repeats the same guesses to
 * restore each value. A result of false means that the file holds some other table, while a
 * Failure means that it is damaged.
 */
#include "determinism/tables/TableFile.h"

#include "engine/data/bytes/ByteWriter.h"
#include "engine/data/bytes/Compression.h"

#include <bit>

using Compression::Wrapper;

/// Predicts a value from the two before it, as if the motion went on evenly. Only the difference is stored, which is
/// mostly near zero and takes one byte.
static int64_t Guess(const int32_t* value, size_t index, size_t stride)
{
    // For the values 100, 110 and 121 of one axis, the guesses are 0, 100 and 120, so 100, 10 and
    // 1 are stored. The sums are made in 64 bits, where they can't overflow.
    if (index < stride) return 0;
    int64_t last = *(value - stride);
    return index < 2 * stride ? last : 2 * last - *(value - 2 * stride);
}

std::string TableFile::CacheEncode(std::string_view key, const MotionTable& table)
{
    ByteWriter body;
    // The index starts at 0 in each run, so the first y is not guessed from the last x.
    for (std::span<const int32_t> run : table.Runs())
        for (size_t i = 0; i < run.size(); ++i) body.WritePackedSigned(run[i] - Guess(&run[i], i, table.Stride()));

    ByteWriter file;
    file.Write(CacheMagic);
    file.Write(CacheFormat);
    file.WriteText(key);
    file.Write(static_cast<uint8_t>(table.kind));
    file.Write(int32_t{table.N});
    file.Write(table.Step);
    file.Write(table.Length);
    file.Write(int32_t{table.Bones});
    // gzip, since it contains a checksum
    file.WriteBytes(Compression::Deflate(body.Bytes(), Wrapper::Gzip, Compression::fastest));
    return file.TakeBytes();
}

/// Reads the bytes before the values, and returns whether they describe the expected table.
static Result<bool> MatchHeader(ByteReader& file, std::string_view key, const MotionTable& expected)
{
    // Reading stops at the first field that differs, so a file with another key is a mismatch and
    // not a failure.
    bool isMeant = file.Read<int32_t>() == TableFile::CacheMagic && file.Read<int32_t>() == TableFile::CacheFormat &&
                   file.ReadText() == key && file.Read<uint8_t>() == static_cast<uint8_t>(expected.kind);
    if (!file.IsWhole()) return Failure{"the table's header is cut off"};
    if (!isMeant) return false;
    auto intervals = file.Read<int32_t>();
    auto step = file.Read<float>(), length = file.Read<float>();
    auto bones = file.Read<int32_t>();
    bool isSane =
        intervals >= 0 && intervals <= TableFile::MostIntervals && bones >= 0 && bones <= TableFile::MostBones;
    if (!file.IsWhole() || !isSane) return Failure{"bad table header"};
    // The floats are compared exactly, since they were stored bit by bit.
    return intervals == expected.N && step == expected.Step && length == expected.Length && bones == expected.Bones;
}

Result<bool> TableFile::CacheDecode(std::string_view bytes, std::string_view key, MotionTable& expected)
{
    ByteReader file(bytes);
    Result<bool> isMeant = MatchHeader(file, key, expected);
    if (!isMeant || !*isMeant) return isMeant;

    constexpr size_t mostBytesOfValue = 5;
    size_t count = expected.ValueCount(), stride = expected.Stride();
    // The limit comes from the expected table and not from the file: a ClipTable with N = 60 has
    // 183 values, so at most 915 bytes.
    Result<std::string> unpacked = Compression::Inflate(file.Rest(), Wrapper::Gzip, count * mostBytesOfValue);
    if (!unpacked) return Failure{unpacked.Error()};

    ByteReader body(*unpacked);
    expected.values.resize(count);
    size_t runLength = expected.kind == TableKind::Root ? count / 3 : count;
    for (size_t i = 0; i < count; ++i) {
        int32_t& value = expected.values[i];
        // Guess looks back at values restored in earlier rounds, so the loop must run upwards. The
        // index starts anew at each run, as it did in CacheEncode.
        auto guess = static_cast<uint64_t>(Guess(&value, i % runLength, stride));
        value = static_cast<int32_t>(static_cast<uint32_t>(guess + static_cast<uint64_t>(body.ReadPackedSigned())));
    }
    if (!body.IsWhole()) return Failure{"the table ends too early"};
    if (!body.Rest().empty()) return Failure{"bytes left after the table"};
    return true;
}
