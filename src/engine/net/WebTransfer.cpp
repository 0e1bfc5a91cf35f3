/*
 * Lets the sender wait for, measure and cancel a request that the web thread runs.
 */
#include "engine/net/WebTransfer.h"

#include "engine/net/WebThread.h"

#include <algorithm>

Until WebTransfer::Finished()
{
    // The condition holds a reference, so the transfer outlives the wait.
    return Until([self = shared_from_this()] { return self->IsDone(); });
}

float WebTransfer::Progress() const
{
    if (IsDone()) return m_response.IsSuccess() ? 1.0f : 0.0f;
    int64_t total = m_totalBytes;
    return total > 0 ? std::min(1.0f, static_cast<float>(m_receivedBytes) / static_cast<float>(total)) : 0.0f;
}

void WebTransfer::Cancel()
{
    m_isCancelled = true;
    WebThread::Get().Wake();
}
