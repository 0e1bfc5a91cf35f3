#include "services/remotedata/QVPluginsManager.h"

#include "engine/scene/SceneObject.h"
#include "services/analytics/Reports.h"
#include "services/liveops/QVPushNotification.h"
#include "services/liveops/QVTimer.h"
#include "services/logging/Debug.h"
#include "services/platform/QVEngineMainThreadHelper.h"
#include "services/platform/android/AndroidNativeManager.h"
#include "services/remotedata/QVCountryUtil.h"
#include "services/utilities/ProjectManager.h"
#include "services/utilities/QVPlayerPref.h"

Ref<QVPluginsManager> QVPluginsManager::Initialize()
{
    if (_instance) {
        Debug::Log("QVPluginsManagerInitialize()->>Already Initialized");
        return GetQVPluginManager();
    }
    InitializeUtilClasses();
    return SceneObject::Create("QVPluginManager").Add<QVPluginsManager>();
}

Ref<QVPluginsManager> QVPluginsManager::GetQVPluginManager()
{
    return _instance ? static_cast<QVPluginsManager*>(_instance.Get()) : Initialize();
}

void QVPluginsManager::InitializeUtilClasses()
{
    QVEngineMainThreadHelper::CreateInstance();
    QVTimer::Initialize();
    QVPlayerPref::CreateInstance();
    AndroidNativeManager::SetNativeLogs(Debug::IsDebugLogEnabled());
}

void QVPluginsManager::OnCreated()
{
    QVPushNotification::SetIsGameInBackground(false);
    PluginsManager::OnCreated();
    QVPushNotification::AddScriptWithPluginManager();
    StartRoutine(SendQVAEventForCountry());
}

Routine QVPluginsManager::SendQVAEventForCountry()
{
    co_await RealSeconds(5.0f); // the answer to the request for the player's country should arrive in this time
    Reports::Record("OnCountryKnown",
                    {{"country", QVCountryUtil::GetCountry()}, {"code", QVCountryUtil::GetCountryCode()}});
}

void QVPluginsManager::SendAnalyticsEvent(std::string eventName, std::string subEventName, std::string currencyName,
                                          std::string currencyValue, std::string accountBalance)
{
    OnQVAEventReceived.Raise({std::move(eventName), std::move(subEventName), std::move(currencyName),
                              std::move(currencyValue), std::move(accountBalance)});
}

void QVPluginsManager::RegisterQVPushNotification()
{
    QVPushNotification::RegisterForPushNotification(gameId, ProjectManager::GetInstance().pushNotificationUrl);
}
