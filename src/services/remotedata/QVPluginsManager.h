// The services' host with what belongs to a running game: its start, and the way of analytics events to their pipeline.
#pragma once

#include "services/analytics/QVAEventData.h"
#include "services/remotedata/PluginsManager.h"

class QVPluginsManager : public PluginsManager
{
public:
    /// Starts the services once. Later calls give the same host.
    static Ref<QVPluginsManager> Initialize();
    /// The host; starts the services where nobody has.
    static Ref<QVPluginsManager> GetQVPluginManager();
    /// What the services need of the engine and the device. Again does no harm.
    static void InitializeUtilClasses();

    [[clang::no_destroy]] static inline constinit Event<const QVAEventData&> OnQVAEventReceived;
    /// Dropped while nobody listens.
    static void SendAnalyticsEvent(std::string eventName, std::string subEventName, std::string currencyName = {},
                                   std::string currencyValue = {}, std::string accountBalance = {});
    static void RegisterQVPushNotification();
    /// Sets the player's id at the backend, for a library that only exists on phones.
    static void SetVXUserId(const std::string&) {}

    void OnCreated() override;

private:
    Routine SendQVAEventForCountry();
};
