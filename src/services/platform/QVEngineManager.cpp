#include "services/platform/QVEngineManager.h"

#include "engine/data/Storage.h"

std::string QVEngineManager::GetQVPluginsDataFolderPath() { return Storage::PathOf("corvandata"); }
