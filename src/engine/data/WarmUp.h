// Packaged files that somebody will need are read before he asks for them: the system keeps them in memory, and he
// doesn't wait for a slow disk. For background work.
//
//     ThreadPool::Run([] { Resources::WarmUp("animations"); });
#pragma once

#include <cstdint>
#include <string>

namespace Resources {

/// What was read, as one number: of the game's own files, and with what packages have brought or replaced.
struct WarmFiles
{
    uint32_t own = 0;
    uint32_t all = 0;
};
/// The files of the folder, and of those in it.
WarmFiles WarmUp(const std::string& folder);

}
