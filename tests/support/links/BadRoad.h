// A bad connection to a UDP port on this machine: datagrams are lost, doubled, delayed and reordered. Time and faults
// come from a MemoryAir, the simulated connection between devices that other tests use, too.
#pragma once

#include "engine/net/UdpSocket.h"
#include "support/links/MemoryTransport.h"

class BadRoad
{
public:
    BadRoad(MemoryAir& air, uint16_t port);

    /// The port to which tests send their datagrams. They come out at the real port, and the answers go back to the
    /// sender.
    uint16_t Port() const { return m_near.LocalAddress().port; }
    void Pass();

    std::string lastThere, lastBack; // latest datagrams to the real port and back, so that tests can damage them

private:
    void Take(UdpSocket& from, std::string& last, bool isThere);

    MemoryAir& m_air;
    UdpSocket m_near, m_far;
    NetAddress m_traveller, m_target;
    struct Trip
    {
        bool isThere;
        std::string bytes;
    };
    std::multimap<double, Trip> m_trips;
};
