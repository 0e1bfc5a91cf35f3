// A web request that was sent. Shared between its sender and the thread that runs it.
#pragma once

#include "engine/net/WebResponse.h"
#include "engine/scene/Routine.h"

#include <atomic>
#include <memory>

class WebTransfer : public std::enable_shared_from_this<WebTransfer>
{
public:
    /// Whether the request has ended. This only changes when Loop::HandOver is raised, once in each frame.
    bool IsDone() const { return m_response.failure != WebFailure::Unfinished; }
    const WebResponse& Response() const { return m_response; }
    /// Lets a routine wait for the answer: `co_await transfer->Finished()`.
    Until Finished();

    /// 0 to 1; stays 0 where the server doesn't tell the size.
    float Progress() const;
    /// Ends the request with the failure Cancelled, even if its answer is on its way.
    void Cancel();
    bool IsCancelled() const { return m_isCancelled; }

private:
    friend class WebThread;
    friend class WebJob;
    WebResponse m_response;
    std::atomic<int64_t> m_receivedBytes = 0;
    std::atomic<int64_t> m_totalBytes = 0; // size of the answer; 0 until the server has told it
    std::atomic<bool> m_isCancelled = false;
};
