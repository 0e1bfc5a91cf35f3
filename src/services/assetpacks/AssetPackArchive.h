// Packs of content as a server offers them: folders in a gzipped tar file.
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
    int64_t size = 0;   // size of the download in bytes
    std::string digest; // SHA-256 of the downloaded file, in hexadecimal digits

    /// Whether the pack's size is allowed, and its name and digest can be parts of a folder's name.
    bool IsSound() const;
    void Describe(Fields& f);
};

namespace AssetPackArchive {

/// Unpacks the file if it is exactly the one that the server has announced, and needs no more than `room` bytes. Files
/// outside the folder are refused, and so are files that would change the servers' addresses. May be used from any
/// thread.
[[nodiscard]] Result<void> Unpack(const QVAssetPack& pack, const std::string& file, const std::string& folder,
                                  size_t room);
/// Called for each file of a pack that would be unpacked. If it returns a failure, the pack is refused.
using Taker = std::function<Result<void>(const std::string& path, std::string_view contents)>;
/// Passes each file of a pack to `take`. Fails if games would refuse the pack, or if `take` does.
[[nodiscard]] Result<void> Read(const std::string& file, const Taker& take);

}
