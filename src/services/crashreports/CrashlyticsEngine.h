// Processes a report: completes it with the game's state, checks it for secrets, filters it, and passes it on in the
// background. May be used from any thread. It belongs to QVCrashlytics.
#pragma once

#include "services/crashreports/QVCrashlyticsConfig.h"

#include <atomic>

class Component;
class CrashContext;

class CrashlyticsEngine
{
public:
    CrashlyticsEngine(QVCrashlyticsConfig config, const CrashContext& context);
    void InitializeHandlers(Component& host);

    const QVCrashlyticsConfig& Config() const { return m_config; }
    bool CollectionEnabled() const { return m_collectionEnabled; }
    void SetCollectionEnabled(bool isEnabled);

    void Record(CrashReport report);
    /// Reports a crash that ended the game before its last start. `done` is called on another thread when the handlers
    /// have the report, or when the report isn't wanted.
    void RecordNativeCrash(CrashReport report, std::function<void()> done);

private:
    bool IsWanted(CrashReport& report);
    void Dispatch(CrashReport report, std::function<void()> done);

    const QVCrashlyticsConfig m_config;
    const CrashContext& m_context;
    const CrashReport m_environment; // what every report contains about the device and the game
    std::vector<std::shared_ptr<IReportFilter>> m_filters;
    std::atomic<bool> m_collectionEnabled;
};
