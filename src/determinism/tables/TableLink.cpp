/*
 * Wraps messages about motion tables in packets with a short header, hands them to the match's
 * TableRoad, and unwraps those that arrive. The seed in the header separates this run's packets
 * from others. Traffic in both directions goes through Count, which fills the totals at once but
 * the values per second only after Start.
 */
#include "determinism/tables/TableLink.h"

#include "determinism/run/DeterminismMode.h"
#include "determinism/run/ILockstepMatch.h"
#include "determinism/tables/TableRoad.h"
#include "engine/data/Text.h"
#include "engine/data/bytes/ByteWriter.h"
#include "engine/scene/Time.h"

#include <algorithm>

bool TableLink::Send(TableMessage type, std::string_view body)
{
    ByteWriter packet;
    packet.Write(packetType);
    packet.Write(static_cast<uint8_t>(type));
    // With the two bytes before it, the seed makes up the 6 bytes of headerBytes.
    packet.Write(m_seed);
    packet.WriteBytes(body);
    const std::string& bytes = packet.Bytes();
    TableRoad* road = DeterminismMode::Match->Tables();
    // A refused packet isn't kept here; the caller has to send it again.
    if (!road || !road->SendLockstepTables({bytes.begin(), bytes.end()})) {
        ++m_refused;
        return false;
    }
    Count(m_sent, static_cast<uint8_t>(type), bytes.size());
    return true;
}

void TableLink::Flush()
{
    if (TableRoad* road = DeterminismMode::Match->Tables()) road->FlushLockstepTables();
}

std::optional<TableLink::Packet> TableLink::Open(const std::vector<uint8_t>& packet)
{
    // Ensures that the three reads below find their bytes. The first byte is skipped without a
    // comparison.
    if (packet.size() < headerBytes) return std::nullopt;
    ByteReader reader({reinterpret_cast<const char*>(packet.data()), packet.size()});
    reader.Read<uint8_t>();
    auto type = reader.Read<uint8_t>();
    if (reader.Read<int32_t>() != m_seed) {
        ++m_stale;
        return std::nullopt;
    }
    Count(m_received, type, packet.size());
    return Packet{static_cast<TableMessage>(type), reader.Rest()};
}

void TableLink::Start()
{
    if (m_start < 0.0) m_start = Time::RealSinceStart();
}
double TableLink::Since() const { return m_start < 0.0 ? -1.0 : Time::RealSinceStart() - m_start; }

void TableLink::Count(Traffic& traffic, uint8_t type, size_t bytes) const
{
    if (type >= 1 && type < traffic.packets.size()) {
        ++traffic.packets[type];
        traffic.bytes += static_cast<int>(bytes);
    }
    // -1 before Start, so nothing is entered then. Second 2.7 goes to index 2; after the first
    // minute only the totals grow.
    double second = Since();
    if (second >= 0.0 && second < static_cast<double>(traffic.bytesPerSecond.size()))
        traffic.bytesPerSecond[static_cast<size_t>(second)] += static_cast<int>(bytes);
}

std::string TableLink::Traffic::Describe() const
{
    return Text::Format("{0}/{1}/{2}/{3}", packets[1], packets[2], packets[3], packets[4]);
}

std::string TableLink::Traffic::DescribeRate() const
{
    auto last = std::find_if(bytesPerSecond.rbegin(), bytesPerSecond.rend(), [](int bytes) { return bytes > 0; });
    std::vector<std::string> seconds;
    // Stops after the last second with traffic; silent seconds before it stay. Bytes of 300, 0,
    // 217088 and then zeros give "0,0,212".
    for (auto at = bytesPerSecond.begin(); at != last.base(); ++at) seconds.push_back(std::to_string(*at / 1024));
    return seconds.empty() ? "-" : Text::Join(seconds, ",");
}
