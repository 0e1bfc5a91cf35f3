// Packaged files that somebody will need are read before he asks for them: the system keeps them in memory, and he
// doesn't wait for a slow disk. For background work.
//
//     ThreadPool::Run([] { Resources::WarmUp("animations"); });
#pragma once

#include <string>

namespace Resources {

/// The files of the folder, and of those in it.
void WarmUp(const std::string& folder);

}
