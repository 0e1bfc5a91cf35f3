// The folders in which the services store their files.
#pragma once

#include <string>

namespace QVEngineManager {

inline constexpr const char* FOLDER_DATA = "corvandata";

/// Returns the services' data folder, which is created when something is first written to it. May be called from any
/// thread.
std::string GetQVPluginsDataFolderPath();
std::string GetStoragePathForPluginData();
std::string GetExternalQVPluginsDataFolder(); // At rest: nothing calls this yet

}
