// Where the services keep their files, and the component on which they start their routines.
#pragma once

#include "engine/base/Ref.h"

#include <string>

class Component;

namespace QVEngineManager {

inline constexpr const char* FOLDER_DATA = "corvandata";

/// The services' host component. Absent until they have started.
void Initialize(Ref<Component> pluginManager);
Ref<Component> PluginManager();

/// Writers make the folder when they first write. From any thread.
std::string GetQVPluginsDataFolderPath();
std::string GetStoragePathForPluginData();
std::string GetExternalQVPluginsDataFolder();

}
