// Sends reports to the crash-report service, one after the other. Each report is stored in the data folder until the
// service has received it, even if the game ends meanwhile.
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
    /// Sends reports to this endpoint; if it is empty, they are only stored. After a failure, the next attempt follows
    /// after `retrySeconds`.
    explicit HttpCrashlyticsHandler(std::string endpoint, float retrySeconds = 60.0f);
    std::string Name() const override { return "Http"; }
    void Initialize(Component& host) override;
    void SetCollectionEnabled(bool isEnabled) override { m_maySend = isEnabled; }
    void OnReport(const CrashReport& report) override;

private:
    // limit for stored reports; if there are more, the oldest ones are deleted
    static constexpr size_t mostReports = 100;
    Routine SendAll();
    CrashReport Next() const;
    void Change(const std::function<void(std::deque<CrashReport>&)>& change);

    const std::string m_endpoint;
    const float m_retrySeconds;
    mutable std::mutex m_lock;
    std::deque<CrashReport> m_pending; // reports that aren't sent yet; guarded by m_lock
    std::atomic<bool> m_hasPending = false;
    std::atomic<bool> m_maySend = true;
};
