// The one thread that runs all web requests. Internal to this folder.
#pragma once

#include "engine/net/WebRequest.h"

#include <deque>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

class WebJob;

class WebThread
{
public:
    static WebThread& Get();

    std::shared_ptr<WebTransfer> Send(std::shared_ptr<WebJob> job);
    void SetMostAtOnce(int count);
    /// Wakes the thread, so that it notices a change, such as a cancelled request.
    void Wake();
    void End();

private:
    void Run();
    bool StartWaiting();
    void FinishEnded();
    void DropDead();
    int MillisecondsToRest() const;
    /// Gives the response to the main thread, which also destroys the job.
    static void PassToMainThread(std::shared_ptr<WebJob> job);

    std::mutex m_lock;
    // requests that wait for a slot. The lock guards them, and also m_mostAtOnce, m_isEnding and m_thread.
    std::deque<std::shared_ptr<WebJob>> m_waiting;
    size_t m_mostAtOnce = 16;
    bool m_isEnding = false;
    std::thread m_thread;
    void* m_multi = nullptr;                        // libcurl's handle for all transfers, made with the thread
    std::vector<std::shared_ptr<WebJob>> m_running; // the running requests; only used by the web thread
};
