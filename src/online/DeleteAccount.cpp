#include "online/DeleteAccount.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "engine/data/Json.h"
#include "engine/data/Text.h"
#include "engine/data/bytes/Encoding.h"
#include "engine/input/Browser.h"
#include "engine/net/WebAddress.h"
#include "engine/scene/SceneObject.h"
#include "online/AsyncGameManager.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/remotedata/PluginsManager.h"
#include "services/utilities/CryptoUtil.h"
#include "services/utilities/ServiceSettings.h"

bool DeleteAccount::IsEnabled()
{
    std::string isOn = PluginsManager::GetVariableValue("ENABLE_DELETE_ACCOUNT");
    return PluginsManager::hasInitilized && !WebAddress::OnlySafe(ServiceSettings::Get().accountDeletionUrl).empty() &&
           (isOn == "1" || Text::EqualsIgnoringCase(isOn, "true"));
}

Json DeleteAccount::Identities()
{
    Json accounts = Json::Object(), identities = Json::Object();
    if (QV_AsyncMultiplayer::IsInitialized()) accounts.Set("Vantorix", QV_AsyncMultiplayer::userName);
    identities.Set("UserManagementData", std::move(accounts));
    const AsyncGameManager* online = AsyncGameManager::GetInstance();
    const FacebookController* social = online ? online->Object().Get<FacebookController>() : nullptr;
    const bool isSignedIn = social && social->IsUserLoggedIn();
    identities.Set("Facebook", isSignedIn ? social->FB_ID : "");
    identities.Set("FacebookToken", isSignedIn ? social->m_AccessToken : "");
    for (const char* ofPhones : {"Apple", "AppleToken", "GameCenter", "GameCenterToken", "GPGS", "GPGSToken"})
        identities.Set(ofPhones, "");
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
           // opened without a log line, since the address must never be logged
           Browser::Open(ServiceSettings::Get().accountDeletionUrl + "?data=" + Encoding::ToUrl(*data));
}
