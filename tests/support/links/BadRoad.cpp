/*
 * Relays datagrams between two sockets. Take draws the fate of each arrival and files it under the
 * time it is due, and Pass sends on whatever is due by the air's clock, so tests must call Pass as
 * that clock advances.
 */
#include "support/links/BadRoad.h"

#include <gtest/gtest.h>

BadRoad::BadRoad(MemoryAir& air, uint16_t port) : m_air(air), m_target{"127.0.0.1", port}
{
    EXPECT_TRUE(m_near.Open({"127.0.0.1", 0}));
    EXPECT_TRUE(m_far.Open({"127.0.0.1", 0}));
}

void BadRoad::Take(UdpSocket& from, std::string& last, bool isThere)
{
    while (std::optional<Datagram> datagram = from.Receive()) {
        if (isThere) m_traveller = datagram->from;
        // Kept even if the datagram is then lost.
        last = datagram->bytes;
        for (int copies = 1 + m_air.Happens(m_air.weather.doubled); copies > 0; --copies) {
            if (m_air.now < m_air.silentUntil || m_air.Happens(m_air.weather.lost)) continue;
            // Each copy draws its own delay, so later datagrams can overtake earlier ones.
            double late = m_air.weather.jitterSeconds * std::uniform_real_distribution()(m_air.random);
            m_trips.emplace(m_air.now + m_air.weather.delaySeconds + late, Trip{isThere, datagram->bytes});
        }
    }
}

void BadRoad::Pass()
{
    Take(m_near, lastThere, true);
    Take(m_far, lastBack, false);
    // The map is sorted by due time, so the first trip that isn't due ends the loop.
    for (auto trip = m_trips.begin(); trip != m_trips.end() && trip->first <= m_air.now; trip = m_trips.erase(trip)) {
        const auto& [isThere, bytes] = trip->second;
        EXPECT_TRUE(isThere ? m_far.Send(m_target, bytes) : m_near.Send(m_traveller, bytes));
    }
}
