// A connection to a TCP port on this machine that breaks when the test wants, even within a word.
#pragma once

#include "engine/net/TcpListener.h"

#include <list>
#include <random>

class BreakingWire
{
public:
    explicit BreakingWire(uint16_t port);

    /// The port to which tests connect. Connections are passed on to the real one.
    uint16_t Port() const { return m_listener.Port(); }
    void Pass();
    /// Makes one of the connections break within its next bytes. Returns false if there is none.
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
