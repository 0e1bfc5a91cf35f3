// The messages that wait to be sent or handled on a radio link that is slower than the game. Of messages that needn't
// arrive, only the newest of each kind is kept; the kind is the message's channel and first byte.
#pragma once

#include "localmp/transports/radio/BtFrame.h"

#include <deque>
#include <vector>

class BtSendQueue
{
public:
    void Enqueue(BtFrame frame);
    /// Returns the next message to send: first those that must arrive, then the others. Absent if none waits.
    std::optional<BtFrame> TryDequeue();
    /// Removes all waiting messages. The numbers of dropped and replaced messages stay.
    void Reset();

    /// Whether too many messages wait because the other device accepts no more data. The link then counts as lost.
    bool Overflowed() const { return m_overflowed; }
    int SendsDropped() const { return m_dropped; }
    int Replaced() const { return m_replaced; } // how many messages were replaced by newer ones
    size_t Pending() const { return m_reliable.size() + m_unreliable.size(); }

private:
    std::deque<BtFrame> m_reliable, m_unreliable;
    bool m_overflowed = false;
    int m_dropped = 0, m_replaced = 0;
};

/// Returns the received messages that are to be handled now. If many have piled up, outdated ones are left out.
std::vector<BtFrame> WithoutOldNews(std::vector<BtFrame> frames);
