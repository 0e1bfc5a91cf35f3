#include "services/remotedata/GameBalancingPlugin.h"

#include "services/utilities/CryptoUtil.h"
#include "services/utilities/Util.h"

// At rest: the server's answers. Every variable is unset, and files are the packaged ones.

void GameBalancingPlugin::Initialize(std::string, bool, std::function<void()> callback, bool)
{
    OnGameBalancingInitializeComplete.Raise();
    if (callback) callback();
}
bool GameBalancingPlugin::IsInitialized() { return true; }
bool GameBalancingPlugin::IsBuildVersionChanged() { return false; }

std::string GameBalancingPlugin::GetVariableValue(std::string_view) { return {}; }

int GameBalancingPlugin::GetVariableValue(std::string_view variableName, int defaultValue)
{
    return Util::ConvertStringToInt(GetVariableValue(variableName), defaultValue);
}
int64_t GameBalancingPlugin::GetVariableValue(std::string_view variableName, int64_t defaultValue)
{
    return Util::ConvertStringToLong(GetVariableValue(variableName), defaultValue);
}
std::string GameBalancingPlugin::GetVariableValue(std::string_view variableName, std::string_view defaultValue)
{
    std::string value = GetVariableValue(variableName);
    return value.empty() ? std::string(defaultValue) : value;
}

std::string GameBalancingPlugin::GetFileData(const std::string& fileName, bool isLocalFileEncrypted)
{
    return fileName.find('.') == std::string::npos ? "" : GetDefaultFileData(fileName, isLocalFileEncrypted);
}
std::string GameBalancingPlugin::GetFileData_Bytes(const std::string& fileName, bool)
{
    return GetFileData(fileName, false);
}

std::string GameBalancingPlugin::GetDefaultFileData(const std::string& fileName, bool isLocalFileEncrypted)
{
    std::string text =
        Util::ReadFileFromResourceFolder("QuovaneGamesData/game_variable_api_files/cdn_files/" + fileName).value_or("");
    return isLocalFileEncrypted ? CryptoUtil::DecryptData(text).value_or("") : text;
}
