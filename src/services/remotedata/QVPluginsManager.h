// Starts and owns the online services of a running game, and passes analytics events to the analytics pipeline.
#pragma once

#include "services/analytics/QVAEventData.h"
#include "services/remotedata/PluginsManager.h"

class QVPluginsManager : public PluginsManager
{
public:
    /// Starts the services. Later calls return the same host.
    static Ref<QVPluginsManager> Initialize();
    /// Returns the host, and starts the services if necessary.
    static Ref<QVPluginsManager> GetQVPluginManager();
    /// Prepares what the services need from the engine and the device. Further calls have no effect.
    static void InitializeUtilClasses();

    [[clang::no_destroy]] static inline constinit Event<const QVAEventData&> OnQVAEventReceived;
    /// Passes an event to the analytics pipeline. It is lost if the pipeline isn't listening.
    static void SendAnalyticsEvent(std::string eventName, std::string subEventName, std::string currencyName = {},
                                   std::string currencyValue = {}, std::string accountBalance = {});
    static void RegisterQVPushNotification(); // At rest: a phone version
    /// Sets the player's id at the backend, for a library that only exists on phones.
    static void SetVXUserId(const std::string&) {} // At rest: a phone version

    void OnCreated() override;

private:
    Routine SendQVAEventForCountry();
};
