// Sends reports to the crash-report service, one after the other. Each is kept in the data folder until the service has
// taken it, also when the game ends in between.
#pragma once

#include "engine/scene/Routine.h"
#include "services/crashreports/CrashReport.h"
#include "services/crashreports/ICrashlyticsHandler.h"

#include <atomic>
#include <deque>
#include <mutex>

class HttpCrashlyticsHandler : public ICrashlyticsHandler
{
public:
    /// Without an endpoint reports only wait. After a failure it tries again when that time has passed.
    explicit HttpCrashlyticsHandler(std::string endpoint, float retrySeconds = 60.0f);
    std::string Name() const override { return "Http"; }
    void Initialize(Component& host) override;
    void SetCollectionEnabled(bool isEnabled) override { m_maySend = isEnabled; }
    void OnReport(const CrashReport& report) override;

private:
    static constexpr size_t mostReports = 100; // of more, the oldest go
    Routine SendAll();
    CrashReport Next() const;
    void Change(const std::function<void(std::deque<CrashReport>&)>& change);

    const std::string m_endpoint;
    const float m_retrySeconds;
    mutable std::mutex m_lock;
    std::deque<CrashReport> m_pending; // under the lock
    std::atomic<bool> m_hasPending = false;
    std::atomic<bool> m_maySend = true;
};
