// Packs of content as they come from a server: folders in a gzipped tar file.
//
//     tar czf NightGear.tar.gz -C NightGear .
#pragma once

#include "engine/base/Result.h"

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

class Fields;

struct QVAssetPack
{
    std::string name;
    int64_t size = 0;   // bytes to load
    std::string digest; // SHA-256 of the file, in hex

    /// Its name and digest are fit for the name of a folder.
    bool IsSound() const;
    void Describe(Fields& f);
};

namespace AssetPackArchive {

/// Where it is just what the server has named, and takes no more room than there is. Nothing in it leads out of the
/// folder, and no pack says which servers the game talks to. From any thread.
[[nodiscard]] Result<void> Unpack(const QVAssetPack& pack, const std::string& file, const std::string& folder,
                                  size_t room);
/// Hears each file that it would put there, and refuses it with a failure.
using Taker = std::function<Result<void>(const std::string& path, std::string_view contents)>;
/// Fails where games would refuse it, or the taker does.
[[nodiscard]] Result<void> Read(const std::string& file, const Taker& take);

}
