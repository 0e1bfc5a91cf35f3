#include "backend/DeleteAccount.h"

#include "engine/data/Encoding.h"
#include "engine/data/Json.h"
#include "engine/data/Text.h"
#include "engine/input/Browser.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/remotedata/PluginsManager.h"
#include "services/utilities/CryptoUtil.h"
#include "services/utilities/ServiceSettings.h"

bool DeleteAccount::IsEnabled()
{
    std::string isOn = PluginsManager::GetVariableValue("ENABLE_DELETE_ACCOUNT");
    return PluginsManager::hasInitilized && ServiceSettings::Get().accountDeletionUrl.starts_with("https://") &&
           (isOn == "1" || Text::EqualsIgnoringCase(isOn, "true"));
}

// At rest: what servers and social networks call him.
static Json Identities()
{
    Json identities = Json::Object();
    identities.Set("UserManagementData", Json::Object());
    for (const char* key :
         {"Facebook", "FacebookToken", "Apple", "AppleToken", "GameCenter", "GameCenterToken", "GPGS", "GPGSToken"})
        identities.Set(key, "");
    return identities;
}

bool DeleteAccount::Send()
{
    std::string device = DeviceInfoManager::GetDeviceUniqueIdentifier();
    if (!IsEnabled() || PluginsManager::gameId.empty() || device.empty()) return false;
    Json request = Json::Object();
    request.Set("devData", Identities());
    request.Set("gameName", DeviceInfoManager::GetApplicationName());
    request.Set("buildVersion", DeviceInfoManager::GetBuildVersion());
    request.Set("gameId", PluginsManager::gameId);
    request.Set("deviceId", device);
    request.Set("env", "Prod");
    std::optional<std::string> data = CryptoUtil::EncryptData(request.Write());
    return data &&
           Browser::Open(ServiceSettings::Get().accountDeletionUrl + "?data=" + Encoding::ToUrl(*data)); // never logged
}
