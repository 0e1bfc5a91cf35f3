#include "determinism/tables/TableSender.h"

#include "determinism/tables/TableFile.h"
#include "determinism/tables/TableKeys.h"
#include "determinism/tables/TableLink.h"
#include "engine/base/Fnv1a.h"
#include "engine/data/bytes/ByteWriter.h"
#include "engine/net/ThreadPool.h"

#include <algorithm>

constexpr size_t XEntriesPerPart = 62;
constexpr int XMaxManifestPacketsPerTick = 8;
constexpr int64_t XReorderMargin = 4; // a packet counts as lost when so many later ones have arrived
constexpr double XTailRepairSeconds = 0.3;
constexpr double XBytesPerSecond = 4 << 20;
constexpr double XBurstBytes = 64 << 10;
constexpr double dataBytes = 16 + TableLink::XChunkBytes; // number of bytes in a full packet

void TableSender::Offer(const std::string& key, std::shared_ptr<const MotionTable> table)
{
    uint64_t hash = TableKeys::Fnv(key);
    if (!m_offered.insert(hash).second) return;
    m_tables.push_back(std::make_shared<Table>(
        Table{.keyHash = hash, .contentHash = table->ContentHash(), .key = key, .table = table}));
}

uint64_t TableSender::ListHash() const
{
    uint64_t hash = m_isFinal ? Fnv1a::Offset64 : 0;
    for (size_t i = 0; m_isFinal && i < m_tables.size(); ++i)
        hash = Fnv1a::Step64(Fnv1a::Step64(hash, m_tables[i]->keyHash), m_tables[i]->contentHash);
    return hash;
}

int TableSender::SendManifest(TableLink& link) const
{
    size_t first = std::min(m_peerKnown, m_tables.size());
    int sent = 0;
    do {
        size_t count = std::min(XEntriesPerPart, m_tables.size() - first);
        ByteWriter manifest;
        manifest.Write(static_cast<uint16_t>(first));
        manifest.Write(static_cast<uint16_t>(count));
        manifest.Write(m_isFinal ? static_cast<uint16_t>(m_tables.size()) : TableLink::XNoTotal);
        for (size_t i = first; i < first + count; ++i) {
            manifest.Write(m_tables[i]->keyHash);
            manifest.Write(m_tables[i]->contentHash);
        }
        sent += link.Send(TableMessage::Manifest, manifest.Bytes());
        first += count;
    } while (first < m_tables.size() && sent < XMaxManifestPacketsPerTick);
    return sent;
}

void TableSender::EncodeLater(const std::shared_ptr<Table>& table)
{
    if (std::exchange(table->isEncoding, true)) return;
    ThreadPool::Run(
        nullptr, [key = table->key, values = table->table] { return TableFile::CacheEncode(key, *values); },
        [table](std::string bytes) {
            table->chunks.resize((bytes.size() + TableLink::XChunkBytes - 1) / TableLink::XChunkBytes);
            table->bytes = std::move(bytes);
        });
}

// --- What the peer wants

static bool IsSet(std::string_view bits, size_t index)
{
    return index / 8 < bits.size() && (static_cast<uint8_t>(bits[index / 8]) >> index % 8 & 1) != 0;
}

bool TableSender::OnWant(ByteReader want, double now)
{
    int64_t sequence = want.Read<uint32_t>();
    size_t known = want.Read<uint16_t>();
    bool knowsTotal = want.Read<uint8_t>() != 0;
    std::string_view wanted = want.Take((known + 7) / 8);
    int gapCount = want.Read<uint8_t>();
    if (!want.IsWhole() || known > m_tables.size()) return false;

    m_isAsked = true;
    m_peerSequence = std::max(m_peerSequence, std::min(sequence, m_nextSequence - 1));
    // how many tables the peer has in its list; the number falls if the list was damaged on the way and must be sent
    // again
    m_peerKnown = known;
    m_peerKnowsTotal = knowsTotal;
    std::vector<Gaps> gaps(known);
    for (; gapCount > 0; --gapCount) {
        size_t table = want.Read<uint16_t>(), chunks = want.Read<uint16_t>();
        std::string_view missing = want.Take((chunks + 7) / 8);
        if (!want.IsWhole()) break;
        if (table < known) gaps[table] = missing;
    }
    for (size_t i = 0; i < known; ++i) {
        Table& table = *m_tables[i];
        table.isWanted = IsSet(wanted, i);
        if (!table.isWanted)
            for (Chunk& chunk : table.chunks) chunk.isLost = false;
        else if (table.bytes.empty())
            EncodeLater(m_tables[i]);
        else
            MarkOvertaken(table, gaps[i]);
    }
    TailRepair(gaps, now);
    return true;
}

void TableSender::MarkOvertaken(Table& table, const Gaps& gaps) const
{
    auto isOvertaken = [&](const Chunk& chunk) {
        return chunk.lastSequence > 0 && m_peerSequence >= chunk.lastSequence + XReorderMargin;
    };
    if (gaps) {
        for (size_t i = 0; i < table.chunks.size(); ++i)
            if (IsSet(*gaps, i) && isOvertaken(table.chunks[i])) table.chunks[i].isLost = true;
    } else if (table.IsAllSent() && std::all_of(table.chunks.begin(), table.chunks.end(), isOvertaken)) {
        for (Chunk& chunk : table.chunks) chunk.isLost = true;
    }
}

/// Sends the last pieces of the tables again if no answer comes for a while. That an earlier piece got lost is noticed
/// when later ones arrive, but nothing follows the last ones.
void TableSender::TailRepair(const std::vector<Gaps>& gaps, double now)
{
    for (size_t i = 0; i < gaps.size(); ++i)
        if (m_tables[i]->isWanted && !m_tables[i]->IsAllSent()) return;
    for (size_t i = 0; i < gaps.size(); ++i) {
        if (!m_tables[i]->isWanted) continue;
        std::vector<Chunk>& chunks = m_tables[i]->chunks;
        for (size_t k = 0; k < chunks.size(); ++k) {
            bool isMissing = !gaps[i] || IsSet(*gaps[i], k);
            if (!isMissing || chunks[k].isLost || now - chunks[k].sentAt < XTailRepairSeconds) continue;
            chunks[k].isLost = true;
            ++m_counts.tailRepairs;
        }
    }
}

void TableSender::OnDone()
{
    m_isDone = true;
    for (const auto& table : m_tables) table->isWanted = false;
}

// --- Sending

void TableSender::Refill(double now)
{
    if (m_budgetAt < 0.0) m_budgetAt = now;
    m_budget = std::min(XBurstBytes, m_budget + (now - m_budgetAt) * XBytesPerSecond);
    m_budgetAt = now;
}

/// Counts unanswered packets as lost if they have held up sending for a while, so that it goes on.
void TableSender::GiveUpUnanswered(double now)
{
    if (!IsWindowFull()) return;
    if (m_stallSince < 0.0) m_stallSince = now;
    if (!m_isLinkReliable && now - m_stallSince >= XTailRepairSeconds) m_peerSequence = m_nextSequence - 1;
}

int TableSender::SendData(TableLink& link, double now)
{
    if (!m_isAsked || m_isDone) return 0;
    Refill(now);
    int sent = 0;
    for (size_t pass = 0; pass < 2 * m_tables.size(); ++pass) {
        GiveUpUnanswered(now);
        if (IsWindowFull()) return sent;
        if (m_budget < dataBytes) break;
        if (m_cursor >= m_tables.size()) m_cursor = 0;
        const std::shared_ptr<Table>& table = m_tables[m_cursor];
        if (table->isWanted && table->bytes.empty()) EncodeLater(table);
        std::optional<size_t> chunk = table->isWanted ? table->NextChunk() : std::nullopt;
        if (!chunk) {
            ++m_cursor;
            continue;
        }
        if (!SendChunk(link, *table, *chunk, now)) break;
        ++sent;
    }
    if (m_stallSince >= 0.0) m_counts.stallMs += (now - std::exchange(m_stallSince, -1.0)) * 1000.0;
    return sent;
}

std::optional<size_t> TableSender::Table::NextChunk() const
{
    auto lost = std::find_if(chunks.begin(), chunks.end(), [](const Chunk& chunk) { return chunk.isLost; });
    size_t next = lost != chunks.end() ? static_cast<size_t>(lost - chunks.begin()) : nextUnsent;
    return next < chunks.size() ? std::optional(next) : std::nullopt;
}

bool TableSender::SendChunk(TableLink& link, Table& table, size_t index, double now)
{
    ByteWriter data;
    data.Write(static_cast<uint32_t>(m_nextSequence));
    data.Write(static_cast<uint16_t>(m_cursor));
    data.Write(static_cast<uint16_t>(index));
    data.Write(static_cast<uint16_t>(table.chunks.size()));
    data.WriteBytes(std::string_view(table.bytes).substr(index * TableLink::XChunkBytes, TableLink::XChunkBytes));
    if (!link.Send(TableMessage::Data, data.Bytes())) return false;

    Chunk& chunk = table.chunks[index];
    ++(chunk.isLost ? m_counts.repairs : m_counts.firstChunks);
    if (!chunk.isLost) ++table.nextUnsent;
    chunk = {m_nextSequence++, now, false};
    m_budget -= static_cast<double>(TableLink::headerBytes + data.Bytes().size());
    return true;
}
