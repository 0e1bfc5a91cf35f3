/*
 * Gets motion tables from the other device and finds out which ones this device must bake itself.
 * Expect files the needed tables under the hashes of their keys, OnManifest takes in the peer's
 * list, and SettleListed compares it with the local tables. SendWant then reports what is missing,
 * and OnData gathers the pieces until Assemble can check and install a table. Clips that aren't
 * listed, and tables that arrive damaged, end in m_toBake, which RunFallbackBakes works through.
 * The work on lists and bakes is spread over several calls by a time limit.
 */
#include "determinism/tables/TableReceiver.h"

#include "determinism/tables/TableCache.h"
#include "determinism/tables/TableFile.h"
#include "determinism/tables/TableKeys.h"
#include "determinism/tables/TableLibrary.h"
#include "determinism/tables/TableLink.h"
#include "engine/anim/Animator.h"
#include "engine/base/Fnv1a.h"
#include "engine/base/program/Stopwatch.h"
#include "engine/data/Text.h"
#include "engine/data/bytes/ByteWriter.h"

#include <algorithm>

constexpr double mostMilliseconds = 4.0; // a frame spends at most so many milliseconds on the tables

// --- What is needed

std::shared_ptr<MotionTable> TableReceiver::Target::MakeTable() const
{
    // The size comes from this device's own clip and figure, not from the peer.
    float length = job.clip->Length();
    if (kind == TableKind::Root) return std::make_shared<ClipTable>(length);
    return std::make_shared<BoneTable>(length, static_cast<int>(job.figure->Paths.size()));
}

void TableReceiver::Expect(std::vector<BakeJob> jobs)
{
    m_jobs = std::move(jobs);
    m_isExpecting = true;
    for (const BakeJob& job : m_jobs) {
        const TableFigure& figure = *job.figure;
        if (!figure.animator) continue;
        auto root = TableKeys::RootKey(*figure.animator, figure.controller.get(), job.clip);
        // Such a job gets no target but stays in m_jobs, so SettleRest finds its clip unlisted and
        // has it baked.
        if (!root) continue;
        int variant = TableLibrary::Variant(job.Mirror, job.RootMotion);
        AddTarget({job, TableKind::Root, 0, *root});
        // The bone key can be read without a test: it is absent only if the clip's source is
        // unknown, and then there was no root key either.
        if (!figure.Paths.empty())
            AddTarget({job, TableKind::Bones, variant, *TableKeys::BoneKey(figure, job.clip, variant)});
    }
}

// Copies of the same clip can have equal keys; their targets share one entry and later one table.
void TableReceiver::AddTarget(Target target) { m_targets[TableKeys::Fnv(target.key)].push_back(std::move(target)); }

const TableReceiver::Targets* TableReceiver::TargetsOf(const Table& table) const
{
    auto found = m_targets.find(table.keyHash);
    return found == m_targets.end() ? nullptr : &found->second;
}

void TableReceiver::Install(const Targets& targets, const std::shared_ptr<const MotionTable>& received)
{
    for (const Target& target : targets) TableLibrary::Install(target.job.clip, target.variant, received);
}

// --- The peer's list

bool TableReceiver::OnManifest(ByteReader manifest)
{
    // A list that comes late or twice is no error, hence true; false is kept for malformed ones.
    if (m_isListSettled) return true;
    // The declarations are evaluated from left to right, which keeps the reads in the order of the
    // packet.
    size_t first = manifest.Read<uint16_t>(), count = manifest.Read<uint16_t>(), total = manifest.Read<uint16_t>();
    constexpr size_t entryBytes = 16;
    bool isWhole = manifest.IsWhole() && manifest.Rest().size() >= count * entryBytes;
    // With first=60, count=62 and total=100 the entries would end at 122, so the packet is
    // rejected before the list grows.
    if (!isWhole || (total != TableLink::XNoTotal && total < first + count)) return false;

    m_hasNews = true;
    m_tables.resize(std::max(m_tables.size(), first + count));
    for (size_t i = first; i < first + count; ++i) {
        auto keyHash = manifest.Read<uint64_t>(), contentHash = manifest.Read<uint64_t>();
        // The first packet that names an entry counts. The hashes are read before this test, so
        // that the reader moves on to the next entry.
        if (m_tables[i].isKnown) continue;
        m_tables[i].isKnown = true;
        m_tables[i].keyHash = keyHash;
        m_tables[i].contentHash = contentHash;
    }
    if (total == TableLink::XNoTotal) return true;
    if (m_total >= 0) return m_total == static_cast<int>(total);
    m_total = static_cast<int>(total);
    // Makes room for entries whose packets haven't arrived; they stay unknown, and SettleListed
    // waits for them.
    m_tables.resize(std::max(m_tables.size(), total));
    return true;
}

void TableReceiver::SettleListed()
{
    if (m_isListSettled || !m_isExpecting) return;
    Stopwatch watch;
    // Stops at the first gap in the list and continues there at the next call. The time is checked
    // between entries, so a single slow one can exceed the limit.
    while (m_settled < m_tables.size() && m_tables[m_settled].isKnown) {
        if (watch.Milliseconds() > mostMilliseconds) return;
        CheckWhetherNeeded(m_tables[m_settled++]);
    }
    if (m_total >= 0 && m_settled >= static_cast<size_t>(m_total)) SettleRest();
}

/// Returns the table if this device has it already; otherwise null.
std::shared_ptr<const MotionTable> TableReceiver::Local(const Target& target)
{
    if (auto known = TableLibrary::Find(target.kind, target.job.clip, target.variant)) return known;
    std::shared_ptr<MotionTable> read = target.MakeTable();
    // After a failed read the table is dropped, and nothing is baked here.
    return TableCache::CacheRead(target.key, *read) ? read : nullptr;
}

void TableReceiver::CheckWhetherNeeded(Table& table)
{
    const Targets* targets = TargetsOf(table);
    // a list should name each table once, so repeated ones are skipped
    if (!targets || !m_listedKeys.insert(table.keyHash).second) {
        // Counts as done, so that SendWant doesn't ask for a table that has no use here.
        table.isDone = true;
        ++m_counts.unknown;
        return;
    }
    // One listed table is enough for a clip to count as listed.
    for (const Target& target : *targets) m_listed.insert(target.job.clip);
    std::shared_ptr<const MotionTable> local = Local(targets->front());
    // The same key isn't enough: if the local values differ from the peer's, the peer's table is
    // requested, so that both devices use the same values.
    if (local && local->ContentHash() == table.contentHash) {
        Install(*targets, local);
        table.isDone = true;
        ++m_counts.matchedLocal;
    } else {
        table.isWanted = true;
    }
}

uint64_t TableReceiver::ListHash() const
{
    // 0 stands for a list that isn't settled. The order of the tables affects the hash.
    uint64_t hash = m_isListSettled ? Fnv1a::Offset64 : 0;
    for (size_t i = 0; m_isListSettled && i < m_tables.size(); ++i)
        hash = Fnv1a::Step64(Fnv1a::Step64(hash, m_tables[i].keyHash), m_tables[i].contentHash);
    return hash;
}

void TableReceiver::ForgetList()
{
    // Jobs and targets stay, so a new list can be handled without another call of Expect.
    m_tables.clear();
    m_listed.clear();
    m_listedKeys.clear();
    m_settled = 0;
    m_total = -1;
    m_isListSettled = m_isDone = false;
}

/// Called when the other device's list is complete. If it doesn't contain a clip, this device makes the clip's tables
/// itself.
void TableReceiver::SettleRest()
{
    m_isListSettled = true;
    for (const BakeJob& job : m_jobs) {
        if (m_listed.contains(job.clip)) continue;
        m_toBake.push_back(job);
        ++m_counts.unlisted;
    }
    CheckReceiveDone();
}

void TableReceiver::CheckReceiveDone()
{
    // Once true, it stays true until ForgetList. An empty list is done as soon as it is settled.
    m_isDone = m_isDone || (m_isListSettled && std::all_of(m_tables.begin(), m_tables.end(),
                                                           [](const Table& table) { return table.isDone; }));
}

// --- Data

int TableReceiver::SendWant(TableLink& link) const
{
    // The largest bitmap just fits: 4 + 2 + 1 bytes before it, 1010 for 8080 tables and 1 for the
    // number of gaps make 1018.
    constexpr size_t mostBitmapBytes = 1010, mostBytes = 1018, mostPartial = 255;
    size_t known = std::min(m_settled, mostBitmapBytes * 8);
    auto bitmap = [](size_t count, auto isSet) {
        // Ten entries need two bytes; entry 9 is bit 1 of the second one.
        std::string bits((count + 7) / 8, '\0');
        for (size_t i = 0; i < count; ++i)
            if (isSet(i)) bits[i / 8] = static_cast<char>(bits[i / 8] | 1 << i % 8);
        return bits;
    };

    ByteWriter want;
    want.Write(m_lastSequence);
    want.Write(static_cast<uint16_t>(known));
    want.Write(static_cast<uint8_t>(m_total >= 0));
    want.WriteBytes(bitmap(known, [&](size_t i) { return !m_tables[i].isDone; }));

    ByteWriter gaps;
    uint8_t gapCount = 0;
    for (size_t i = 0; i < known && gapCount < mostPartial; ++i) {
        const Table& table = m_tables[i];
        // Tables of which nothing has arrived need no list of gaps; their bit in the first bitmap
        // says enough.
        if (table.isDone || table.chunkCount == 0) continue;
        std::string missing = bitmap(table.chunks.size(), [&](size_t k) { return table.chunks[k].empty(); });
        // The 1 is for gapCount, which is written later, the 4 for the two numbers before the
        // bitmap. Tables left out here are still marked as needed.
        if (want.Bytes().size() + 1 + gaps.Bytes().size() + 4 + missing.size() > mostBytes) break;
        gaps.Write(static_cast<uint16_t>(i));
        gaps.Write(static_cast<uint16_t>(table.chunks.size()));
        gaps.WriteBytes(missing);
        ++gapCount;
    }
    want.Write(gapCount);
    want.WriteBytes(gaps.Bytes());
    return link.Send(TableMessage::Want, want.Bytes());
}

/// Returns the greatest number of pieces in which a table of the expected size can arrive; all pieces but the last are
/// equally large.
static size_t MostChunks(const std::string& key, const MotionTable& expected)
{
    // A key of 100 bytes and 500 values give 3200 bytes, so at most 4 pieces.
    size_t mostBytes = 100 + key.size() + expected.ValueCount() * 6;
    return mostBytes / TableLink::XChunkBytes + 1;
}

bool TableReceiver::OnData(ByteReader data, double now)
{
    if (!m_isExpecting) return true;
    auto sequence = data.Read<uint32_t>();
    size_t index = data.Read<uint16_t>(), chunk = data.Read<uint16_t>(), count = data.Read<uint16_t>();
    std::string_view bytes = data.Rest();
    // Each piece but the last must be full, and none may be empty, because an empty entry in
    // `chunks` means that the piece is missing.
    bool hasRightSize = chunk + 1 < count ? bytes.size() == TableLink::XChunkBytes
                                          : !bytes.empty() && bytes.size() <= TableLink::XChunkBytes;
    if (index >= m_tables.size() || chunk >= count || !hasRightSize) return false;

    // Packets can overtake each other, so an older number mustn't replace a newer one.
    m_lastSequence = std::max(m_lastSequence, sequence);
    if (m_lastDataAt >= 0.0 && !m_isDone)
        m_counts.maxGapMs = std::max(m_counts.maxGapMs, (now - m_lastDataAt) * 1000.0);
    m_lastDataAt = now;

    Table& table = m_tables[index];
    // The sizes are compared first, so that `chunk` is a valid index into the pieces.
    bool isHeld = count == table.chunks.size() && !table.chunks[chunk].empty();
    if (table.isDone || !table.isWanted || isHeld) {
        ++m_counts.dupChunks;
        return true;
    }
    // True for the first piece, and also if the peer changes the number of pieces; then those
    // gathered so far are dropped.
    if (count != table.chunks.size()) {
        // Only tables with targets become wanted, so the pointer can't be null here.
        const Target& target = TargetsOf(table)->front();
        // Checked before the list is allocated, so that the peer's number can't demand more room
        // than the expected table justifies.
        if (count > MostChunks(target.key, *target.MakeTable())) return false;
        table.chunks.assign(count, {});
        table.chunkCount = 0;
    }
    table.chunks[chunk] = bytes;
    if (++table.chunkCount == count) Assemble(table);
    return true;
}

void TableReceiver::Assemble(Table& table)
{
    std::string bytes = Text::Join(std::exchange(table.chunks, {}), "");
    // Set even if the check below fails: the table is then baked here and not requested again.
    table.isDone = true;
    const Targets& targets = *TargetsOf(table);
    std::shared_ptr<MotionTable> received = targets.front().MakeTable();
    Result<bool> isMeant = TableFile::CacheDecode(bytes, targets.front().key, *received);
    // The bytes must be readable, belong to this key and have the announced content. The key is
    // compared in full, as two keys could share a hash.
    if (isMeant && *isMeant && received->ContentHash() == table.contentHash) {
        Install(targets, received); // the table is used for this match only, and isn't written to this device's disk
        ++m_counts.received;
    } else {
        for (const Target& target : targets) m_toBake.push_back(target.job);
        ++m_counts.bad;
    }
    CheckReceiveDone();
}

// --- Tables that the peer doesn't send

void TableReceiver::GiveUp()
{
    for (const BakeJob& job : m_jobs) {
        int variant = TableLibrary::Variant(job.Mirror, job.RootMotion);
        // A job counts as provided only if both its root table and its bone table are settled; a
        // failed attempt counts as settled too.
        bool isThere = TableLibrary::IsSettled(TableKind::Root, job.clip, 0) &&
                       TableLibrary::IsSettled(TableKind::Bones, job.clip, variant);
        if (!isThere) m_toBake.push_back(job);
    }
    // Ends the exchange even if the list is incomplete: from now on OnManifest and SettleListed
    // return at once.
    m_isListSettled = m_isDone = true;
}

void TableReceiver::RunFallbackBakes()
{
    // Keeps these bakes out of lazyBakesInRound.
    TableLibrary::PrebakeScope prebaking;
    Stopwatch watch;
    while (HasBakes() && watch.Milliseconds() < mostMilliseconds)
        if (m_toBake[m_nextBake++].Run()) ++m_counts.fallbackBakes;
}
