// The services' host with what belongs to analytics: events on their way to the pipeline, and whose they are.
#pragma once

#include "services/analytics/QVAEventData.h"
#include "services/remotedata/PluginsManager.h"

class QVPluginsManager : public PluginsManager
{
public:
    /// Starts the services once. Later calls give the same host.
    static Ref<QVPluginsManager> Initialize();

    static inline auto& OnQVAEventReceived = *new Event<const QVAEventData&>;
    /// Dropped while nobody listens.
    static void SendAnalyticsEvent(std::string eventName, std::string subEventName, std::string currencyName = {},
                                   std::string currencyValue = {}, std::string accountBalance = {});
    /// The player's id at the backend.
    static void SetVXUserId(const std::string& userId);
};
