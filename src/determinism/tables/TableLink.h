// The connection to the other device for motion tables: sends the packets of one run, and counts them. Packets may get
// lost, come twice or come late.
#pragma once

#include "engine/data/bytes/ByteReader.h"

#include <array>
#include <optional>
#include <vector>

enum class TableMessage : uint8_t
{
    Manifest = 1, // a list of the sender's tables
    Want,         // a list of the tables that the sender still needs, and how much of them has arrived
    Data,         // a piece of a table
    Done          // tells that the sender needs nothing more; contains hashes of both devices' lists of tables
};

class TableLink
{
public:
    // the number by which devices recognize packets with motion tables among all their messages
    static constexpr uint8_t packetType = 41;
    static constexpr size_t headerBytes = 6;
    static constexpr size_t XChunkBytes = 1000; // bytes of a table in one packet; the last one may be shorter
    // stands in the list of tables instead of their number, while that isn't known yet
    static constexpr uint16_t XNoTotal = 65535;

    /// `seed` is the run's seed, by which packets of earlier runs are recognized.
    explicit TableLink(int32_t seed) : m_seed(seed) {}

    /// Sends a message to the other device. Returns false if the session can't take one at the moment.
    bool Send(TableMessage type, std::string_view body);
    void Flush();
    struct Packet
    {
        TableMessage type;
        std::string_view body;
    };
    /// Returns the message in a packet; absent if the packet doesn't belong to this run. The packet must outlive the
    /// result, which points into it.
    std::optional<Packet> Open(const std::vector<uint8_t>& packet);

    /// Returns the seconds since the first call of Start; -1 before it.
    double Since() const;
    void Start();

    struct Traffic
    {
        std::array<int, 5> packets{}; // number of packets of each TableMessage
        int bytes = 0;
        std::array<int, 60> bytesPerSecond{}; // bytes in each second of the first minute
        std::string Describe() const;         // Returns the number of packets of each kind for the log: "1/24/310/5".
        std::string DescribeRate() const;     // Returns the kilobytes of each second: "0,212,40".
    };
    const Traffic& Sent() const { return m_sent; }
    const Traffic& Received() const { return m_received; }
    int Refused() const { return m_refused; }
    int Stale() const { return m_stale; }

private:
    void Count(Traffic& traffic, uint8_t type, size_t bytes) const;

    int32_t m_seed;
    double m_start = -1.0;
    Traffic m_sent, m_received;
    int m_refused = 0;
    int m_stale = 0; // number of received packets that belong to other runs
};
