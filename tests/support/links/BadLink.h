// A match in lockstep between two processes over a bad network: packets are lost, doubled or damaged, and random bytes
// come between them.
#pragma once

#include "determinism/run/ILockstepMatch.h"
#include "determinism/tables/TableRoad.h"
#include "engine/net/UdpSocket.h"

#include <random>

class BadLink final : public TableRoad, public ILockstepMatch
{
public:
    /// The host needs no port: it learns the joiner's address from the first packet.
    explicit BadLink(bool isHost, uint16_t hostPort = 0);
    ~BadLink() override;

    uint16_t Port() const { return m_socket.LocalAddress().port; }
    /// Hands the packets that have arrived over to the match.
    void Receive();

    bool IsHost() const override { return m_isHost; }
    bool SendLockstepTables(const std::vector<uint8_t>& payload) override;
    bool LockstepTablesReliable() const override { return false; }

    int lost = 0, repeated = 0, damaged = 0;

private:
    bool IsRunning() const override { return true; }
    bool IsLockstep() const override { return true; }
    TableRoad* Tables() override { return this; }

    bool Happens(double probability) { return std::bernoulli_distribution(probability)(m_random); }
    void Put(const std::vector<uint8_t>& packet);

    bool m_isHost;
    ILockstepMatch* m_usual;
    UdpSocket m_socket;
    NetAddress m_peer;
    std::mt19937 m_random;
};
