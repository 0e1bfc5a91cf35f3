// Where the services keep their files.
#pragma once

#include <string>

namespace QVEngineManager {

/// Writers make the folder when they first write.
std::string GetQVPluginsDataFolderPath();

}
