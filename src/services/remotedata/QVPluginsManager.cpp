#include "services/remotedata/QVPluginsManager.h"

#include "engine/scene/Scenes.h"

static Ref<QVPluginsManager> s_instance;

// At rest: the services' start-up and the player's id.
Ref<QVPluginsManager> QVPluginsManager::Initialize()
{
    if (s_instance) return s_instance;
    SceneObject& object = SceneObject::Create("QVPluginManager");
    Scenes::KeepAcrossLoads(object);
    return s_instance = object.Add<QVPluginsManager>();
}
void QVPluginsManager::SetVXUserId(const std::string&) {}

void QVPluginsManager::SendAnalyticsEvent(std::string eventName, std::string subEventName, std::string currencyName,
                                          std::string currencyValue, std::string accountBalance)
{
    OnQVAEventReceived.Raise({std::move(eventName), std::move(subEventName), std::move(currencyName),
                              std::move(currencyValue), std::move(accountBalance)});
}
