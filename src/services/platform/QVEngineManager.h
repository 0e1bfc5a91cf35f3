// Where the services keep their files.
#pragma once

#include <string>

namespace QVEngineManager {

inline constexpr const char* FOLDER_DATA = "corvandata";

/// Writers make the folder when they first write. From any thread.
std::string GetQVPluginsDataFolderPath();
std::string GetStoragePathForPluginData();
std::string GetExternalQVPluginsDataFolder();

}
