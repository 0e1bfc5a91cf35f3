/*
 * Carries analytics events from the moment they happen until they are sent. LogEvent puts them
 * into a queue in memory, WriteAll moves the queue into the event store, and SendAll lets the
 * dispatcher send from there; both routines start once Run has opened the store. Consent governs
 * all of it: a refusal stops the routines and deletes the queue and the store's files, while
 * without an answer events are stored but not sent. A pause flushes the dispatcher and may lead to
 * a new session, and quitting saves what is still queued.
 */
#include "services/analytics/pipeline/EventPipeline.h"

#include "engine/base/Fields.h"
#include "engine/data/DateTime.h"
#include "engine/data/Files.h"
#include "engine/data/Storage.h"
#include "engine/data/Text.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "services/analytics/QVAEventData.h"
#include "services/analytics/pipeline/BackgroundResult.h"
#include "services/analytics/pipeline/BatchBuilder.h"
#include "services/analytics/pipeline/QVALog.h"
#include "services/analytics/pipeline/QVARemoteConfigService.h"
#include "services/platform/Device.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/remotedata/QVPluginsManager.h"

#include <ctime>

constexpr const char* compactTime = "yyyyMMddHHmmssfff";

static std::string TimeZoneName()
{
    // The result is the zone's abbreviation, such as "CET", or "UTC" if the local time can't be
    // determined.
    const std::time_t now = DateTime::UtcNow().UnixSeconds();
    std::tm local{};
    return localtime_r(&now, &local) && local.tm_zone ? local.tm_zone : "UTC";
}

EventPipeline& EventPipeline::Start(const QVAnalyticsConfig& config)
{
    SceneObject& object = SceneObject::Create("[QVAnalytics]");
    Scenes::KeepAcrossLoads(object);
    auto& pipeline = object.Add<EventPipeline>();
    pipeline.m_config = config;
    // Config and session must be set before consent is applied, since that may start Run and let
    // events in, which are stamped with the session.
    pipeline.StartSession();
    pipeline.m_consent =
        Consent::OnChanged.Connect([&pipeline](Consent::Answer answer) { pipeline.ApplyConsent(answer); });
    // The signal only tells of changes, so the present answer is applied by hand.
    pipeline.ApplyConsent(Consent::Get());
    return pipeline;
}

std::string EventPipeline::Path() { return Storage::PathOf("QVAnalytics/qva_events.db"); }

void EventPipeline::ApplyConsent(Consent::Answer answer)
{
    if (answer != Consent::Answer::No) {
        if (!m_events)
            m_events =
                QVPluginsManager::OnQVAEventReceived.Connect([this](const QVAEventData& event) { LogEvent(event); });
        // A player who hasn't answered yet may have come after one who had agreed: then nothing is sent any more.
        if (answer == Consent::Answer::None) StopAllRoutines();
        // A change from no answer to yes needs no restart, since SendAll is already waiting for
        // it. After the stop above, Run starts again with the open store, and its new dispatcher
        // replaces the old one, which cancels any request under way.
        if (!m_run.IsRunning()) m_run = StartRoutine(Run());
        return;
    }
    // The routines have to stop first, because they use the dispatcher and the store that are
    // released below.
    StopAllRoutines();
    m_events = {};
    m_queue.clear();
    m_dispatcher.reset();
    m_store.reset();
    // SQLite keeps recent changes beside the database in files with these endings, so they have to
    // go as well.
    for (const char* ending : {"", "-wal", "-shm"}) Files::Delete(Path() + ending);
}

void EventPipeline::StartSession()
{
    m_session = DeviceInfoManager::GetDeviceUniqueIdentifier() + DateTime::Now().ToText(compactTime);
}

// --- Events come

void EventPipeline::LogEvent(const QVAEventData& event)
{
    // Limits the memory used while the disk can't be written: when the queue is full, new events
    // are dropped and the older ones stay.
    if (m_queue.size() >= mostQueued) return;
    const DateTime now = DateTime::Now();
    // Id, session and time are fixed now, so a long wait in the queue or the store doesn't alter
    // them.
    m_queue.push_back({.EventId = Device::NewId(),
                       .SessionId = m_session,
                       .Name = event.EventName,
                       .Timestamp = now.ToText(compactTime),
                       .TimestampTZ = now.ToText("yyyy-MM-ddTHH:mm:ss.fffzzz"),
                       .TimezoneId = TimeZoneName(),
                       .PayloadJson = BatchBuilder::SerializeEvent(event)});
}

/// Stores the collected events and sends them. If the disk is full or can't be read, events wait in memory until it can
/// be used.
Routine EventPipeline::Run()
{
    constexpr float secondsToNextAttempt = 30.0f;
    while (!m_store) {
        auto opened = RunInBackground(
            *this, [path = Path(), most = m_config.MaxDbSizeBytes] { return EventStore::Open(path, most); });
        co_await opened.WaitUntilDone();
        if (*opened) {
            m_store = std::move(**opened);
        } else {
            QVALog::Error("EventStore.Open", opened->Error());
            co_await RealSeconds(secondsToNextAttempt);
        }
    }
    m_dispatcher = std::make_unique<BatchDispatcher>(*this, m_store, m_config);
    // Runs beside WriteAll, so events are still stored while sending waits for consent, for the
    // service or for a pause to end.
    StartRoutine(SendAll());
    co_await WriteAll();
}

Routine EventPipeline::WriteAll()
{
    constexpr float secondsToNextAttempt = 2.0f;
    for (;;) {
        co_await Until([this] { return !m_queue.empty(); });
        // Empties the queue in one step: events that arrive during the write gather in a new one.
        // The list is shared with the background work, so it is still here if the write fails.
        const auto events = std::make_shared<const std::vector<EventRecord>>(std::exchange(m_queue, {}));
        const auto written = RunInBackground(*this, [store = m_store, events] { return store->Insert(*events); });
        co_await written.WaitUntilDone();
        if (*written) {
            if (**written > 0) QVALog::Warn("EventStore.Insert", Text::Format("{0} old events had to go", **written));
            continue;
        }
        QVALog::Error("EventStore.Insert", written->Error());
        // Puts the events back before the newer ones, which keeps their order. The queue may then
        // exceed `mostQueued`, and LogEvent drops events until it has been written.
        m_queue.insert(m_queue.begin(), events->begin(), events->end());
        co_await RealSeconds(secondsToNextAttempt);
    }
}

// --- Events go

Routine EventPipeline::SendAll()
{
    // Comes before the fetch, so that not even the remote config is requested without consent.
    co_await Until([] { return Consent::IsGiven(); });
    auto remote = std::make_shared<QVARemoteConfigService::Answer>();
    co_await QVARemoteConfigService::Fetch(remote);
    // The dispatcher refers to this same config, so the changes must be made before its Run reads
    // the limits.
    QVARemoteConfigService::Apply(*remote, m_config);
    if (remote->isEnabled) co_await m_dispatcher->Run();
    m_events = {}; // the service wants no events: deletes them, and collects none until the game ends
    const auto purged = RunInBackground(*this, [store = m_store] { return store->PurgeAll(); });
    co_await purged.WaitUntilDone();
}

void EventPipeline::Flush()
{
    if (m_dispatcher) m_dispatcher->Flush();
}

void EventPipeline::OnPause(bool isPaused)
{
    const double now = Time::RealSinceStart();
    if (isPaused) {
        m_pausedAt = now;
        Flush();
    } else if (m_pausedAt && now - *std::exchange(m_pausedAt, std::nullopt) >= m_config.NewSessionAfterPausedSeconds) {
        // If the limit is 300 seconds, a pause from 100 to 400 starts a new session and one from
        // 100 to 250 doesn't. The condition also clears the time, so that each pause is judged
        // once.
        StartSession();
    }
}

void EventPipeline::OnQuit()
{
    if (m_queue.empty()) return;
    // The work takes copies and opens the store by its path, so it needs nothing from this object,
    // which may be gone by then. After a refusal the queue is empty, and the deleted file isn't
    // created again here.
    ThreadPool::Run([path = Path(), most = m_config.MaxDbSizeBytes, events = std::exchange(m_queue, {})] {
        if (const auto store = EventStore::Open(path, most)) (void)(*store)->Insert(events);
    });
}

void EventPipeline::Describe(Fields& f) { SKIPPED(f, *this); } // leaves this object out of the saved states of fights
