// Reads packaged files ahead, so that the system has them in memory and the game doesn't wait for a slow disk later.
// For background work.
//
//     ThreadPool::Run([] { Resources::WarmUp("animations"); });
#pragma once

#include <cstdint>
#include <string>

namespace Resources {

/// Checksums of the files that were read: `own` of the game's own files, `all` with those that packages add or replace.
struct WarmFiles
{
    uint32_t own = 0;
    uint32_t all = 0;
};
/// Reads all files in the folder and its subfolders.
WarmFiles WarmUp(const std::string& folder);

}
