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
    /// Has the thread look at what was changed.
    void Wake();
    void End();

private:
    void Run();
    bool StartWaiting();
    void FinishEnded();
    void DropDead();
    int MillisecondsToRest() const;
    /// Gives the response to the main thread, which also lets the job go.
    static void HandOver(std::shared_ptr<WebJob> job);

    std::mutex m_lock;
    std::deque<std::shared_ptr<WebJob>> m_waiting; // under the lock, like the next three
    size_t m_mostAtOnce = 16;
    bool m_isEnding = false;
    std::thread m_thread;
    void* m_multi = nullptr;                        // made with the thread
    std::vector<std::shared_ptr<WebJob>> m_running; // only used by the web thread
};
