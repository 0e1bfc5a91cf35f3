// The way of a report: completed with what is known of the game, looked through, filtered, and handed on in the
// background. From any thread. QVCrashlytics owns it.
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
    /// Done is called once the handlers have it, on another thread, or when it isn't wanted.
    void RecordNativeCrash(CrashReport report, std::function<void()> done);

private:
    bool IsWanted(CrashReport& report);
    void Dispatch(CrashReport report, std::function<void()> done);

    const QVCrashlyticsConfig m_config;
    const CrashContext& m_context;
    const CrashReport m_environment; // what every report says of the device and the game
    std::vector<std::shared_ptr<IReportFilter>> m_filters;
    std::atomic<bool> m_collectionEnabled;
};
