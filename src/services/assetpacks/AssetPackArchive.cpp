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
#include <functional>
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

struct TarEntry
{
    std::string path;
    char type = '0';
    std::string_view contents;
};

/// A field of the header ends with a zero or with its room.
std::string FieldOf(std::string_view header, size_t from, size_t length)
{
    return std::string(header.substr(from, length).substr(0, header.substr(from, length).find('\0')));
}

/// Takes the next entry off the front of the archive.
Result<TarEntry> NextEntry(std::string_view& tar)
{
    constexpr size_t block = 512, octal = 8;
    if (tar.size() < block) return Failure{"it ends too early"};
    const std::string_view header = tar.substr(0, block);
    const std::string digits = Text::Trim(FieldOf(header, 124, 12)), folder = FieldOf(header, 345, 155);
    size_t size = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), size, octal);
    tar.remove_prefix(block);
    if (error != std::errc() || size > tar.size()) return Failure{"one of its files has no sound length"};
    TarEntry entry{(folder.empty() ? "" : folder + "/") + FieldOf(header, 0, 100), header[156], tar.substr(0, size)};
    tar.remove_prefix(std::min(tar.size(), (size + block - 1) / block * block));
    return entry;
}

/// Many packers put records before a file, each with its own length: "24 path=folder/robe.txt" and the line's end.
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

/// There stand the servers' addresses.
bool NamesServers(const std::string& path)
{
    return path.starts_with("services/") || path.starts_with("QuovaneGamesData/qv_plugins_config_info/");
}

Result<void> Take(const TarEntry& entry, const Taker& take)
{
    const std::string path = std::filesystem::path(entry.path).lexically_normal().generic_string();
    if (entry.type == '5') return {}; // folders are made for their files
    if (entry.type != '0' && entry.type != '\0') return Failure{path + " is no file"};
    if (!Files::IsInside(path) || NamesServers(path)) return Failure{path + " has no place in a pack"};
    return take(path, entry.contents);
}

Result<void> ReadTar(std::string_view tar, const Taker& take)
{
    constexpr int mostFiles = 20'000;
    std::string longPath;
    for (int count = 0; !tar.starts_with('\0');) {
        Result<TarEntry> entry = NextEntry(tar);
        if (!entry) return entry.Why();
        if (entry->type == 'g') continue;               // says nothing of paths
        if (entry->type == 'L' || entry->type == 'x') { // the path of the next one, which is too long for its header
            longPath = entry->type == 'x' ? PathIn(entry->contents)
                                          : std::string(entry->contents.substr(0, entry->contents.find('\0')));
            continue;
        }
        if (++count > mostFiles) return Failure{"it has too many files"};
        if (!longPath.empty()) entry->path = std::exchange(longPath, {});
        if (Result<void> taken = Take(*entry, take); !taken) return taken;
    }
    return {};
}

Result<void> ReadWithin(size_t room, const QVAssetPack& pack, const std::string& file, const Taker& take)
{
    constexpr size_t usual = size_t{64} << 20, densest = 20; // the player was asked about what he loads
    const Result<std::string> packed = Files::Read(file, mostPackedBytes);
    if (!packed) return packed.Why();
    if (static_cast<int64_t>(packed->size()) != pack.size || Encoding::ToHex(Digest::Sha256(*packed)) != pack.digest)
        return Failure{"it isn't what the server has named"};
    const Result<std::string> tar = Compression::Inflate(*packed, Compression::Wrapper::Gzip,
                                                         std::min(room, std::max(usual, packed->size() * densest)));
    if (!tar) return tar.Why();
    return ReadTar(*tar, take);
}

}

Result<void> AssetPackArchive::Unpack(const QVAssetPack& pack, const std::string& file, const std::string& folder,
                                      size_t room)
{
    return ReadWithin(room, pack, file, [&](const std::string& path, std::string_view contents) -> Result<void> {
        if (!Files::Write(folder + "/" + path, contents)) return Failure{path + " can't be written"};
        return {};
    });
}

Result<void> AssetPackArchive::Read(const QVAssetPack& pack, const std::string& file, const Taker& take)
{
    return ReadWithin(std::numeric_limits<size_t>::max(), pack, file, take);
}
