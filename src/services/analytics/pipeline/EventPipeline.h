// Keeps the game's reports until the analytics service has received them. Events wait on the device until the player
// has agreed; if the player refuses, they are deleted, and no more are collected. Belongs to an object of its own that
// survives every scene load.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/Component.h"
#include "services/analytics/Consent.h"
#include "services/analytics/pipeline/BatchDispatcher.h"

struct QVAEventData;

class EventPipeline : public Component
{
public:
    // limit for events in memory; if there are more, the newest ones are lost
    static constexpr size_t mostQueued = 4096;

    static EventPipeline& Start(const QVAnalyticsConfig& config);
    void LogEvent(const QVAEventData& event);
    /// Sends all waiting events at once, without waiting for more.
    void Flush();

    void OnPause(bool isPaused) override;
    /// Writes the events in the queue to the disk before the program ends. They are sent at the next start.
    void OnQuit() override;
    void Describe(Fields& f) override;

    static std::string Path();

private:
    void ApplyConsent(Consent::Answer answer);
    Routine Run();
    Routine WriteAll();
    Routine SendAll();
    void StartSession();

    QVAnalyticsConfig m_config;
    std::vector<EventRecord> m_queue; // events that aren't in the store yet
    std::shared_ptr<EventStore> m_store;
    std::unique_ptr<BatchDispatcher> m_dispatcher;
    RoutineHandle m_run;
    std::string m_session;
    std::optional<double> m_pausedAt;
    Connection m_events, m_consent;
};
