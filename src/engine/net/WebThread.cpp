/*
 * Runs the requests given to Send on one thread with libcurl's multi interface. Send queues a job
 * under the lock and wakes the thread; each round of Run starts waiting jobs, lets libcurl move
 * data, drops cancelled or stalled jobs, finishes ended ones and sleeps until something happens or
 * a time is up. Jobs leave through PassToMainThread, except at End, which discards what is left.
 * While Run goes on, other threads use the multi handle only to wake it.
 */
#include "engine/net/WebThread.h"

#include "engine/base/program/Log.h"
#include "engine/base/program/SignalStack.h"
#include "engine/net/MainThread.h"
#include "engine/net/WebJob.h"
#include "engine/scene/Component.h"

#include <algorithm>
#include <curl/curl.h>

WebThread& WebThread::Get()
{
    // Never deleted, so no destructor meets a thread that is still running when the program ends.
    static auto* thread = new WebThread;
    return *thread;
}

std::shared_ptr<WebTransfer> WebThread::Send(std::shared_ptr<WebJob> job)
{
    std::shared_ptr<WebTransfer> transfer = job->transfer;
    std::lock_guard guard(m_lock);
    if (m_isEnding) {
        Log::Warning("a web request was sent while the game ends");
        return transfer;
    }
    if (!m_multi) {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        m_multi = curl_multi_init();
        m_thread = std::thread([this] { Run(); });
    }
    m_waiting.push_back(std::move(job));
    curl_multi_wakeup(m_multi);
    return transfer;
}

void WebThread::SetMostAtOnce(int count)
{
    std::lock_guard guard(m_lock);
    m_mostAtOnce = static_cast<size_t>(std::max(count, 1));
    if (m_multi) curl_multi_wakeup(m_multi);
}

void WebThread::Wake()
{
    std::lock_guard guard(m_lock);
    if (m_multi) curl_multi_wakeup(m_multi);
}

void WebThread::Run()
{
    const SignalStack signalStack;
    while (StartWaiting()) {
        int stillRunning = 0;
        curl_multi_perform(m_multi, &stillRunning);
        // Drops stalled requests before FinishEnded, which may wait for the disk: after such a wait, all requests would
        // seem to have stalled.
        DropDead();
        FinishEnded();
        curl_multi_poll(m_multi, nullptr, 0, MillisecondsToRest(), nullptr);
    }
    for (const auto& job : m_running) curl_multi_remove_handle(m_multi, job->Handle());
}

/// Starts waiting requests while there are free slots. False once the thread has to end.
bool WebThread::StartWaiting()
{
    std::unique_lock guard(m_lock);
    // Cancelled requests go first, since they need no slot; those that can wait go last.
    using Job = std::shared_ptr<WebJob>;
    auto isCancelled = [](const Job& job) { return job->transfer->IsCancelled(); };
    auto others = std::stable_partition(m_waiting.begin(), m_waiting.end(), isCancelled);
    // Both partitions are stable, so requests of the same kind keep the order in which they were
    // sent.
    std::stable_partition(others, m_waiting.end(), [](const Job& job) { return !job->CanWait(); });
    // With 16 slots, requests that can wait start only while fewer than 8 run, counting all kinds;
    // with 1 slot, rounding up still leaves them that one.
    auto isNext = [&](const Job& job) {
        return isCancelled(job) || m_running.size() < (job->CanWait() ? (m_mostAtOnce + 1) / 2 : m_mostAtOnce);
    };
    while (!m_isEnding && !m_waiting.empty() && isNext(m_waiting.front())) {
        Job job = std::move(m_waiting.front());
        m_waiting.pop_front();
        // Begin runs without the lock, so it doesn't hold up a sender.
        guard.unlock();
        if (void* handle = isCancelled(job) ? nullptr : job->Begin()) {
            curl_multi_add_handle(m_multi, handle);
            m_running.push_back(std::move(job));
        } else {
            PassToMainThread(std::move(job));
        }
        guard.lock();
    }
    return !m_isEnding;
}

void WebThread::FinishEnded()
{
    int left = 0;
    while (CURLMsg* message = curl_multi_info_read(m_multi, &left)) {
        if (message->msg != CURLMSG_DONE) continue;
        auto ended = std::find_if(m_running.begin(), m_running.end(),
                                  [&](const auto& job) { return job->Handle() == message->easy_handle; });
        (*ended)->Finish(message->data.result);
        // The message is gone after this call, so its result has to be read before.
        curl_multi_remove_handle(m_multi, (*ended)->Handle());
        PassToMainThread(std::move(*ended));
        m_running.erase(ended);
    }
}

void WebThread::DropDead()
{
    auto now = WebJob::Clock::now();
    std::erase_if(m_running, [&](std::shared_ptr<WebJob>& job) {
        if (job->transfer->IsCancelled())
            job->Fail(WebFailure::Cancelled, "cancelled");
        else if (now >= job->StallsAt())
            job->Fail(WebFailure::Stalled, "nothing moved for too long");
        else
            return false;
        curl_multi_remove_handle(m_multi, job->Handle());
        PassToMainThread(std::move(job));
        return true;
    });
}

int WebThread::MillisecondsToRest() const
{
    auto next = WebJob::Clock::now() + std::chrono::seconds(1);
    for (const auto& job : m_running) next = std::min(next, job->StallsAt());
    // Rounds up, since 0.4 milliseconds cut to 0 would make the loop spin until the time has come.
    auto left = std::chrono::ceil<std::chrono::milliseconds>(next - WebJob::Clock::now());
    return std::max(0, static_cast<int>(left.count()));
}

void WebThread::PassToMainThread(std::shared_ptr<WebJob> job)
{
    // The function owns the job and so keeps it alive until the main thread has run it.
    MainThread::Post([job = std::move(job)] {
        // The request may have been cancelled after its answer was complete; this check lets
        // Cancelled win.
        if (job->transfer->IsCancelled()) job->Fail(WebFailure::Cancelled, "cancelled");
        job->transfer->m_response = std::move(job->Response());
        if (job->done && !job->owner.IsDestroyed()) job->done(job->transfer->Response());
    });
}

void WebThread::End()
{
    {
        std::lock_guard guard(m_lock);
        m_isEnding = true;
        if (!m_multi) return;
        curl_multi_wakeup(m_multi);
    }
    // Joined without the lock, which the thread needs in StartWaiting to see that it has to end.
    m_thread.join();
    // The jobs clean up their own handles, which has to come before the clean-up of the multi
    // handle.
    m_running.clear();
    m_waiting.clear();
    curl_multi_cleanup(m_multi);
    m_multi = nullptr;
    curl_global_cleanup();
}
