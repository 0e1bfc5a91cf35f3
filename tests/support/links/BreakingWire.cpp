/*
 * Stands between a test's client and the real server, accepting connections and dialling the
 * target for each. Every Pass moves the waiting bytes in both directions, then closes and forgets
 * pairs of which one end has closed. BreakOne only marks a pair; the break comes when Carry next
 * has bytes for it.
 */
#include "support/links/BreakingWire.h"

#include <gtest/gtest.h>

BreakingWire::BreakingWire(uint16_t port) : m_target(port) { EXPECT_TRUE(m_listener.Open({"127.0.0.1", 0})); }

void BreakingWire::Pass()
{
    while (auto near = m_listener.Accept())
        m_pairs.push_back({near, TcpConnection::Connect("127.0.0.1", m_target), false});
    for (Pair& pair : m_pairs) {
        Carry(pair, *pair.near, *pair.far);
        Carry(pair, *pair.far, *pair.near);
        if (!pair.near->IsClosed() && !pair.far->IsClosed()) continue;
        pair.near->Close();
        pair.far->Close();
    }
    std::erase_if(m_pairs, [](const Pair& pair) { return pair.near->IsClosed(); });
}

void BreakingWire::Carry(Pair& pair, TcpConnection& from, TcpConnection& to)
{
    const std::string bytes = from.Receive();
    if (bytes.empty()) return;
    // With 10 bytes waiting, a breaking pair lets 0 to 9 through, so at least the last byte is
    // lost.
    const size_t through = pair.isToBreak ? m_random() % bytes.size() : bytes.size();
    (void)to.Send(bytes.substr(0, through));
    if (pair.isToBreak) to.Close();
}

bool BreakingWire::BreakOne()
{
    std::vector<Pair*> whole;
    for (Pair& pair : m_pairs)
        if (!pair.isToBreak && pair.far->IsOpen()) whole.push_back(&pair);
    if (whole.empty()) return false;
    whole[m_random() % whole.size()]->isToBreak = true;
    return true;
}
