#include "services/remotedata/PluginsManager.h"

std::string PluginsManager::GetVariableValue(std::string_view variableName)
{
    return GameBalancingPlugin::GetVariableValue(variableName);
}
std::string PluginsManager::GetFileData(const std::string& fileName, bool isLocalFileEncrypted)
{
    return GameBalancingPlugin::GetFileData(fileName, isLocalFileEncrypted);
}
std::string PluginsManager::GetFileData_Bytes(const std::string& fileName, bool isLocalFileEncrypted)
{
    return GameBalancingPlugin::GetFileData_Bytes(fileName, isLocalFileEncrypted);
}

// At rest: nothing is downloaded yet.
void PluginsManager::DeleteQVPluginsData() {}
