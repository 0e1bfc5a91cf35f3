// A wire to a TCP port on this machine that breaks whenever a test wants, also within a word.
#pragma once

#include "engine/net/TcpListener.h"

#include <list>
#include <random>

class BreakingWire
{
public:
    explicit BreakingWire(uint16_t port);

    /// Whoever connects to it is connected to the other port.
    uint16_t Port() const { return m_listener.Port(); }
    void Pass();
    /// One of the connections ends within the next bytes on it. False where there is none.
    bool BreakOne();

private:
    struct Pair
    {
        std::shared_ptr<TcpConnection> near, far;
        bool isToBreak = false;
    };
    void Carry(Pair& pair, TcpConnection& from, TcpConnection& to);

    const uint16_t m_target;
    TcpListener m_listener;
    std::list<Pair> m_pairs;
    std::minstd_rand m_random;
};
