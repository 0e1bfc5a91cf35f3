/*
 * Stands in as the match that DeterminismMode knows and carries its packets over a real UDP
 * socket, spoiling some on the way. SendLockstepTables draws the faults and counts losses, damage
 * and repeats; Receive raises OnLockstepTables for each arrival, and must be called for anything
 * to come in. The former match returns with the destructor, so nested links must end in reverse
 * order.
 */
#include "support/links/BadLink.h"

#include "determinism/run/DeterminismMode.h"

#include <algorithm>
#include <gtest/gtest.h>

BadLink::BadLink(bool isHost, uint16_t hostPort)
    : m_isHost(isHost), m_usual(std::exchange(DeterminismMode::Match, this)), m_peer{"127.0.0.1", hostPort},
      m_random(isHost ? 1 : 2)
{
    EXPECT_TRUE(m_socket.Open({"127.0.0.1", 0}));
}

BadLink::~BadLink() { DeterminismMode::Match = m_usual; }

void BadLink::Receive()
{
    while (std::optional<Datagram> datagram = m_socket.Receive()) {
        m_peer = datagram->from;
        OnLockstepTables.Raise({datagram->bytes.begin(), datagram->bytes.end()});
    }
}

void BadLink::Put(const std::vector<uint8_t>& packet)
{
    EXPECT_TRUE(m_socket.Send(m_peer, {reinterpret_cast<const char*>(packet.data()), packet.size()}));
}

bool BadLink::SendLockstepTables(const std::vector<uint8_t>& payload)
{
    // A host that has heard from nobody has no address to send to yet.
    if (m_peer.port == 0) return false;
    if (Happens(0.2)) {
        ++lost;
        // The loss is reported as a success, as a sender over UDP wouldn't learn of it.
        return true;
    }
    constexpr size_t dataHeader = 16;
    bool isData = payload[1] == 3 && payload.size() > dataHeader;
    std::vector<uint8_t> packet = payload;
    if (isData && Happens(0.02)) {
        ++damaged;
        // XOR with a value other than zero is sure to change the byte.
        packet[dataHeader + m_random() % (packet.size() - dataHeader)] ^= 0x55;
    }
    Put(packet);
    if (Happens(0.1)) {
        ++repeated;
        Put(packet);
    }
    if (Happens(0.1)) { // random bytes, of which only the header is right
        packet.resize(6 + m_random() % 1018);
        std::generate(packet.begin() + 6, packet.end(), [&] { return static_cast<uint8_t>(m_random()); });
        Put(packet);
    }
    return true;
}
