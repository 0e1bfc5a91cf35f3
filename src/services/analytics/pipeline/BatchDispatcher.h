// Sends stored events in batches, one after the other, and repeats each until the service has accepted or refused it. A
// batch that was being sent when the game ended is sent first, with its old id. The pipeline owns the dispatcher and
// runs its routine.
#pragma once

#include "services/analytics/pipeline/BackoffPolicy.h"
#include "services/analytics/pipeline/EventStore.h"
#include "services/analytics/pipeline/QVAnalyticsConfig.h"

class Component;
class Routine;
class WebTransfer;
struct WebResponse;

class BatchDispatcher
{
public:
    BatchDispatcher(Component& owner, std::shared_ptr<EventStore> store, const QVAnalyticsConfig& config);
    ~BatchDispatcher();

    Routine Run();
    /// Sends all waiting events at once, without waiting for more.
    void Flush() { m_isForced = true; }

private:
    bool CheckPending();
    Routine Send(EventBatch batch);
    Routine End(EventBatch batch, WebResponse response, size_t bytes);
    void Report(const EventBatch& batch, const WebResponse& response, size_t bytes) const;

    Component& m_owner;
    const std::shared_ptr<EventStore> m_store;
    const QVAnalyticsConfig& m_config;
    BackoffPolicy m_backoff;
    std::shared_ptr<WebTransfer> m_transfer; // the request with the current batch
    double m_pendingSince = 0.0;
    bool m_isForced = false;
};
