// A road with bad weather to a UDP port on this machine: datagrams get lost, come twice, late and in another order.
// Time and weather are those of a MemoryAir.
#pragma once

#include "engine/net/UdpSocket.h"
#include "support/links/MemoryTransport.h"

class BadRoad
{
public:
    BadRoad(MemoryAir& air, uint16_t port);

    /// Whoever sends something here reaches the other port, and its answers reach him.
    uint16_t Port() const { return m_near.LocalAddress().port; }
    void Pass();

    std::string lastThere, lastBack; // the latest datagrams, for whoever wants to damage some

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
