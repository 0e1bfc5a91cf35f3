#include "services/assetpacks/AssetPackArchive.h"

#include "engine/base/Fields.h"
#include "engine/data/Files.h"
#include "engine/data/Text.h"
#include "engine/data/bytes/Compression.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <limits>

constexpr size_t mostPackedBytes = size_t{256} << 20;

void QVAssetPack::Describe(Fields& f) { MEMBERS(f, name, size, digest); }

static bool IsPlain(const std::string& text)
{
    return std::ranges::all_of(text, [](char letter) {
        return (letter >= '0' && letter <= '9') || (letter >= 'a' && letter <= 'z') ||
               (letter >= 'A' && letter <= 'Z') || letter == '_' || letter == '-';
    });
}

bool QVAssetPack::IsSound() const
{
    constexpr size_t longestName = 60, digestLength = 64;
    return !name.empty() && name.size() <= longestName && digest.size() == digestLength && IsPlain(name) &&
           IsPlain(digest) && size > 0 && size <= static_cast<int64_t>(mostPackedBytes);
}

using AssetPackArchive::Taker;

namespace {

/// Returns a field of a file's header. It ends with a zero, or fills its whole length.
std::string FieldOf(std::string_view header, size_t from, size_t length)
{
    return std::string(header.substr(from, length).substr(0, header.substr(from, length).find('\0')));
}

/// Returns the path from the records that many programs write before a file. Each record begins with its length: "24
/// path=folder/robe.txt" and a line break.
std::string PathIn(std::string_view records)
{
    size_t length = 0;
    for (; !records.empty(); records.remove_prefix(length)) {
        const auto [end, error] = std::from_chars(records.data(), records.data() + records.size(), length);
        const auto begin = static_cast<size_t>(end - records.data());
        if (error != std::errc() || length <= begin || length > records.size()) break;
        const std::string_view record = records.substr(begin, length - begin - 1);
        constexpr std::string_view key = " path=";
        if (record.starts_with(key)) return std::string(record.substr(key.size()));
    }
    return {};
}

/// Whether the file contains the servers' addresses, which packs must not change.
bool NamesServers(const std::string& path)
{
    return path.starts_with("services/") || path.starts_with("QuovaneGamesData/qv_plugins_config_info/");
}

/// Reads a tar archive piece by piece, as it arrives. In memory, it only keeps the file that isn't complete yet.
class TarReader
{
public:
    explicit TarReader(const Taker& take) : m_take(take) {}
    Result<void> Add(std::string_view piece);
    Result<void> End() const { return m_isOver ? Result<void>() : Failure{"it ends too early"}; }

private:
    static constexpr size_t block = 512;

    Result<void> ReadEntry(std::string_view header, std::string_view contents);
    Result<void> PassOnFile(const std::string& path, char type, std::string_view contents);

    const Taker& m_take;
    std::string m_rest;     // bytes of the archive that have arrived, but aren't processed yet
    std::string m_longPath; // the path of the next file, if it is too long for the file's header
    int m_count = 0;
    bool m_isOver = false; // true at the end of the archive, after which only zeros follow
};

Result<void> TarReader::Add(std::string_view piece)
{
    constexpr int octal = 8;
    if (m_isOver) return {};
    m_rest += piece;
    std::string_view rest = m_rest;
    while (!rest.empty()) {
        m_isOver = rest.starts_with('\0');
        if (m_isOver) return {};
        if (rest.size() < block) break;
        const std::string digits = Text::Trim(FieldOf(rest, 124, 12));
        size_t size = 0;
        const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), size, octal);
        if (error != std::errc()) return Failure{"one of its files has no sound length"};
        const size_t whole = block + (size + block - 1) / block * block;
        if (rest.size() < whole) break;
        if (Result<void> taken = ReadEntry(rest.substr(0, block), rest.substr(block, size)); !taken) return taken;
        rest.remove_prefix(whole);
    }
    m_rest.erase(0, m_rest.size() - rest.size());
    return {};
}

Result<void> TarReader::ReadEntry(std::string_view header, std::string_view contents)
{
    constexpr int mostFiles = 20'000;
    const char type = header[156];
    if (type == 'g') return {}; // skips records for the whole archive, which contain no paths
    if (type == 'L' || type == 'x') {
        m_longPath = type == 'x' ? PathIn(contents) : std::string(contents.substr(0, contents.find('\0')));
        return {};
    }
    if (++m_count > mostFiles) return Failure{"it has too many files"};
    const std::string folder = FieldOf(header, 345, 155);
    const std::string path = (folder.empty() ? "" : folder + "/") + FieldOf(header, 0, 100);
    return PassOnFile(m_longPath.empty() ? path : std::exchange(m_longPath, {}), type, contents);
}

Result<void> TarReader::PassOnFile(const std::string& named, char type, std::string_view contents)
{
    const std::string path = std::filesystem::path(named).lexically_normal().generic_string();
    if (type == '5') return {}; // skips folders, which are created together with their files
    if (type != '0' && type != '\0') return Failure{path + " is no file"};
    if (!Files::IsInside(path) || NamesServers(path)) return Failure{path + " has no place in a pack"};
    return m_take(path, contents);
}

Result<void> ReadWithin(size_t room, const std::string& file, const Taker& take)
{
    // Limits the unpacked size, since the player has only agreed to the download's size. Each file may unpack to
    // `usual` bytes, and a larger one to `densest` times its packed size.
    constexpr size_t usual = size_t{64} << 20, densest = 20;
    std::error_code isMissing;
    const size_t packed = std::filesystem::file_size(file, isMissing);
    if (isMissing) return Failure{file + ": there is no such file"};
    TarReader tar(take);
    const Result<void> read = Compression::InflateFile(file, std::min(room, std::max(usual, packed * densest)),
                                                       [&](std::string_view piece) { return tar.Add(piece); });
    return read ? tar.End() : read;
}

}

Result<void> AssetPackArchive::Unpack(const QVAssetPack& pack, const std::string& file, const std::string& folder,
                                      size_t room)
{
    const Result<std::string> digest = Digest::Sha256OfFile(file);
    if (!digest) return digest.Why();
    if (Encoding::ToHex(*digest) != pack.digest) return Failure{"it isn't what the server has named"};
    return ReadWithin(room, file, [&](const std::string& path, std::string_view contents) -> Result<void> {
        if (!Files::Write(folder + "/" + path, contents)) return Failure{path + " can't be written"};
        return {};
    });
}

Result<void> AssetPackArchive::Read(const std::string& file, const Taker& take)
{
    return ReadWithin(std::numeric_limits<size_t>::max(), file, take);
}
