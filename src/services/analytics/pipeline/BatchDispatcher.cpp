/*
 * Takes batches from the event store and sends them one at a time. Run begins with the batches
 * that an earlier run left in flight, then loops: CheckPending decides when to lease a batch, Send
 * repeats the request with pauses, and End has the store confirm, quarantine or release it.
 * Leasing, building and ending a batch happen on background threads while the routine waits for
 * the results. The next batch is leased only after End has finished, so one backoff and one
 * transfer are enough.
 */
#include "services/analytics/pipeline/BatchDispatcher.h"

#include "engine/data/Json.h"
#include "engine/data/Text.h"
#include "engine/net/WebAddress.h"
#include "engine/scene/Time.h"
#include "services/analytics/pipeline/BackgroundResult.h"
#include "services/analytics/pipeline/BatchBuilder.h"
#include "services/analytics/pipeline/HttpTransport.h"
#include "services/analytics/pipeline/QVALog.h"
#include "services/logging/WireLog.h"

constexpr float secondsAfterFailure = 2.0f;

// The config stays a reference, so it must outlive the dispatcher.
BatchDispatcher::BatchDispatcher(Component& owner, std::shared_ptr<EventStore> store, const QVAnalyticsConfig& config)
    : m_owner(owner), m_store(std::move(store)), m_config(config), m_backoff(config.MaxRetrySeconds)
{}

BatchDispatcher::~BatchDispatcher()
{
    if (m_transfer) m_transfer->Cancel();
}

/// Follows how many events wait, and for how long. Returns whether to send them now: a few wait for others, but only
/// for a limited time.
bool BatchDispatcher::CheckPending()
{
    const int pending = m_store->PendingCount();
    if (pending == 0) {
        // As long as nothing waits, this time moves along, so that MaxFlushSeconds counts from
        // about when the first event arrives.
        m_pendingSince = Time::RealSinceStart();
        return false;
    }
    // If MinBatchSize is 10, for example, 3 events go only after a Flush or when MaxFlushSeconds
    // have passed.
    return m_isForced || pending >= m_config.MinBatchSize ||
           Time::RealSinceStart() - m_pendingSince >= m_config.MaxFlushSeconds;
}

Routine BatchDispatcher::Run()
{
    const auto inflight = RunInBackground(m_owner, [store = m_store] { return store->ReadInflight(); });
    co_await inflight.WaitUntilDone();
    if (!*inflight) QVALog::Error("EventStore.ReadInflight", inflight->Error());
    for (EventBatch& batch : std::move(*inflight).ValueOr({})) co_await Send(std::move(batch));

    for (;;) {
        co_await Until([this] { return CheckPending(); });
        m_isForced = false;
        // The work holds its own pointer to the store, which therefore survives if the dispatcher
        // is deleted in the meantime.
        const auto batch = RunInBackground(
            m_owner, [store = m_store, most = m_config.MaxBatchSize] { return store->LeaseBatch(most); });
        co_await batch.WaitUntilDone();
        // CheckPending doesn't run during Send. Without a new start here, events that arrive
        // meanwhile would seem to have waited as long as those just leased. If some events stay
        // behind, they keep the old time.
        if (m_store->PendingCount() == 0) m_pendingSince = Time::RealSinceStart();
        if (!*batch) {
            QVALog::Error("EventStore.LeaseBatch", batch->Error());
            co_await RealSeconds(secondsAfterFailure);
        } else if (!(*batch)->events.empty()) {
            co_await Send(std::move(**batch));
        }
    }
}

/// Sends a batch until the service has accepted or refused it. After too many failures, its events return to the
/// waiting ones.
Routine BatchDispatcher::Send(EventBatch batch)
{
    // The events are copied, since End still needs the batch for its id and for the report.
    const auto body = RunInBackground(m_owner, [events = batch.events, topic = m_config.LogIngestTopic] {
        return BatchBuilder::Build(events, topic);
    });
    co_await body.WaitUntilDone();
    const size_t bytes = body->json.size();
    // answer for a batch without valid events, which isn't sent at all
    WebResponse response{.failure = WebFailure::None};
    while (body->included > 0) {
        m_transfer = HttpTransport::RequestFor(m_config, body->json).Send();
        co_await m_transfer->Finished();
        // Clears the member too, so that the destructor cancels a request only while it is under
        // way.
        response = std::exchange(m_transfer, nullptr)->Response();
        WireLog::Write("analytics", m_config.Endpoint, {{"batch", body->json}}, response, response.seconds);
        if (HttpTransport::ResultOf(response) != HttpTransport::SendResult::Retryable) break;
        // Next must come before the check, because it counts the attempt. With a limit of 4 and no
        // delay named by the server, the pauses are about 3, 6 and 12 seconds, unless
        // MaxRetrySeconds is less, and the fourth failure ends the loop.
        const double wait = m_backoff.Next(response.headers);
        QVALog::Trace("HttpTransport.SendAsync", HttpTransport::ReasonOf(response));
        if (m_backoff.Attempts() >= m_config.MaxAttemptsBeforeRequeue) break;
        co_await RealSeconds(static_cast<float>(wait));
    }
    co_await End(std::move(batch), std::move(response), bytes);
    // Not earlier, since Report, which End may call, reads the number of attempts.
    m_backoff.Reset();
}

Routine BatchDispatcher::End(EventBatch batch, WebResponse response, size_t bytes)
{
    using enum HttpTransport::SendResult;
    const HttpTransport::SendResult result = HttpTransport::ResultOf(response);
    if (result == Permanent) Report(batch, response, bytes);
    const auto end = result == Ok          ? &EventStore::ConfirmBatch
                     : result == Permanent ? &EventStore::QuarantineBatch
                                           : &EventStore::ReleaseBatchToPending;
    const auto ended =
        RunInBackground(m_owner, [store = m_store, id = batch.id, end] { return (store.get()->*end)(id); });
    co_await ended.WaitUntilDone();
    // if the store fails here, the batch is sent again at the next start
    if (!*ended) QVALog::Error("EventStore", ended->Error());
    m_isForced = result == Retryable;
}

// Logs a batch that the service has refused for good. Just its first event and its last number are
// named, and long texts are cut, so that the entry stays small however many events there are.
void BatchDispatcher::Report(const EventBatch& batch, const WebResponse& response, size_t bytes) const
{
    const auto shorten = [](const std::string& text) {
        return Text::Substring(text, 0, QuarantineReport::longestText);
    };
    const std::optional<WebAddress> address = WebAddress::Parse(m_config.Endpoint);
    const EventRecord& first = batch.events.front();
    QVALog::Quarantine(
        {.HttpStatus = response.status,
         .EndpointHost = address ? address->host : "",
         .ReasonTruncated = shorten(HttpTransport::ReasonOf(response)),
         .BatchId = batch.id,
         .EventCount = batch.events.size(),
         .PayloadBytes = bytes,
         .FirstEventName = first.Name,
         .FirstSubeventTruncated = shorten(Json::Parse(first.PayloadJson).ValueOr({})["Subevent"].Text()),
         .LastEventSeq = batch.events.back().Seq,
         .Attempts = m_backoff.Attempts()});
}
