// Packaged files that somebody will need are read before he asks for them: the system keeps them in memory, and he
// doesn't wait for a slow disk. For background work.
//
//     ThreadPool::Run([] { Resources::WarmUp("animations"); });
#pragma once

#include <cstdint>
#include <string>

namespace Resources {

/// The files of the folder, and of those in it. Returns one number for their names and all that they hold.
uint32_t WarmUp(const std::string& folder);

}
