/*
 * Trades motion tables with the other device, driven by Tick and by packets that the road's event
 * passes to OnPacket. Tick offers this fighter's tables to the sender as soon as they exist, lets
 * the receiver work through the other side's list, and sends data and reports. The exchange is
 * over when the receiver is done, the other device is done or no longer waited for, all bursts of
 * "done" are sent and no bakes are left. A timeout or an exception in Tick leads to GiveUp, after
 * which only fallback bakes run.
 */
#include "determinism/tables/TableExchange.h"

#include "determinism/run/DeterminismMode.h"
#include "determinism/tables/TableKeys.h"
#include "determinism/tables/TableLibrary.h"
#include "determinism/tables/TableLog.h"
#include "determinism/tables/TableRoad.h"
#include "engine/anim/Animator.h"
#include "engine/base/TypeName.h"
#include "engine/data/Text.h"
#include "engine/data/bytes/ByteWriter.h"
#include "engine/scene/Time.h"

#include <stdexcept>

// seconds for which this device waits for the other device's tables; then it makes them itself
constexpr double XTimeoutSeconds = 35.0;
// seconds after which a device that needs nothing more no longer waits for the other one
constexpr double peerDoneSeconds = 40.0;
// Least time between two sendings of this device's list.
constexpr double XManifestSeconds = 0.25;
// Least time between two requests while no data is coming in, and between the late repeats of
// "done".
constexpr double XWantIdleSeconds = 0.2;
constexpr int XDoneBurst = 5; // how often the message "done" is sent, so that at least one arrives

/// Returns how many packets may be on their way at the same time.
static int WindowOf(const TableRoad& road)
{
    constexpr int XWindowPackets = 48, XWindowPacketsNearby = 160, XWindowPacketsWifi = 100;
    if (!road.LockstepTablesReliable()) return XWindowPacketsWifi;
    return road.LockstepTablesOnNearby() ? XWindowPacketsNearby : XWindowPackets;
}

// The packet handler is connected after the link, the sender and the receiver are built, since it
// uses all three. Members are initialized in the order of their declaration, so m_packets must
// stay below them in the class.
TableExchange::TableExchange(TableRoad& road)
    : m_seat(road.IsHost() ? 1 : 2), m_isReliable(road.LockstepTablesReliable()),
      m_link(static_cast<int32_t>(DeterminismMode::Seed)), m_sender(WindowOf(road), m_isReliable),
      m_packets(road.OnLockstepTables.Connect([this](const std::vector<uint8_t>& packet) { OnPacket(packet); }))
{}

void TableExchange::MarkMoment(double& moment) const
{
    // Only the first call counts; later ones leave the moment as it is.
    if (moment < 0.0) moment = m_link.Since();
}

// --- Messages of the peer

void TableExchange::OnPacket(const std::vector<uint8_t>& bytes)
{
    std::optional<TableLink::Packet> packet = m_link.Open(bytes);
    if (!packet) return;
    try {
        // A message that Read rejects adds 1, and so does one that throws. Neither ends the
        // exchange.
        m_bad += !Read(*packet);
    } catch (const std::exception&) {
        ++m_bad;
    }
}

bool TableExchange::Read(const TableLink::Packet& packet)
{
    ByteReader body(packet.body);
    switch (packet.type) {
    case TableMessage::Manifest:
        return m_receiver.OnManifest(body);
    case TableMessage::Want:
        return m_sender.OnWant(body, Time::RealSinceStart());
    case TableMessage::Data:
        MarkMoment(m_firstDataAt);
        return m_receiver.OnData(body, Time::RealSinceStart());
    case TableMessage::Done:
        return OnDone(body);
    }
    return true; // messages of later versions are ignored
}

/// Handles the message "done", by which the other device tells that it needs nothing more. Both devices must know each
/// other's list of tables exactly: with different tables, their fights would differ.
bool TableExchange::OnDone(ByteReader done)
{
    // SendDone writes the hash of the list it received first and that of its own list second. Seen
    // from here, the first one is therefore this device's list.
    auto ours = done.Read<uint64_t>(), theirs = done.Read<uint64_t>();
    bool canCompare = done.IsWhole() && theirs != 0 && m_receiver.ListHash() != 0;
    if (m_hasGivenUp) return true; // this device doesn't wait for a list any more
    // The list held here isn't the one that the other device now names as its own, so it is
    // dropped.
    if (canCompare && theirs != m_receiver.ListHash()) m_receiver.ForgetList();
    // Before the own list is final, or if the other device knows a different one, the message
    // counts as bad and doesn't mark the other device as done.
    if (!m_sender.IsFinal() || ours != m_sender.ListHash()) return false;
    // this message comes too early; the other device will repeat it
    if (!canCompare || !m_receiver.IsListSettled()) return true;
    // Repeats are normal, since "done" is sent several times; only the first one has an effect.
    if (std::exchange(m_isPeerDone, true)) return true;
    MarkMoment(m_peerDoneAt);
    m_sender.OnDone();
    if (m_receiver.IsDone()) m_doneBursts = XDoneBurst; // the other device may still wait for this one's message "done"
    return true;
}

// --- A tick

void TableExchange::Tick(std::span<const BakeJob> jobs, size_t handled)
{
    // After the end, a tick does nothing but repeat "done", so that a finished exchange never
    // starts offering or baking again.
    if (IsDone()) return RepeatDoneMessage();
    m_link.Start();
    try {
        if (m_hasGivenUp)
            m_receiver.RunFallbackBakes();
        else
            Advance(jobs, handled);
    } catch (const std::exception& failure) {
        // An exception is turned into giving up, so the fight gets its tables from the clips
        // instead of waiting for an exchange that can't go on.
        GiveUp("threw " + TypeName(typeid(failure)));
    }
    // The summary is logged once. The moment is marked before Describe runs, which prints it.
    if (!IsDone() || std::exchange(m_isNoted, true)) return;
    MarkMoment(m_doneAt);
    TableLog::Note("tablesExchange", Describe() + " F=" + std::to_string(DeterminismMode::FixedFrame));
}

void TableExchange::Advance(std::span<const BakeJob> jobs, size_t handled)
{
    // The receiver is told once which clips to expect: those of the other fighter.
    if (!m_receiver.IsExpecting()) {
        std::vector<BakeJob> expected;
        for (const BakeJob& job : jobs)
            if (Skips(job)) expected.push_back(job);
        m_receiver.Expect(std::move(expected));
    }
    OfferOwn(jobs, handled);
    m_receiver.SettleListed();
    if (m_receiver.IsListSettled()) MarkMoment(m_listSettledAt);
    // Comes before the fallback bakes, so that a timeout noticed now already counts for them in
    // this tick.
    LimitWaiting();
    m_receiver.RunFallbackBakes();

    int sent = m_sender.SendData(m_link, Time::RealSinceStart());
    // Data may go out at every call, but reports only once per frame, even if Tick is called more
    // often.
    if (std::exchange(m_lastFrame, Time::FrameCount()) != Time::FrameCount()) sent += SendReports();
    if (sent > 0) m_link.Flush();
}

void TableExchange::OfferOwn(std::span<const BakeJob> jobs, size_t handled)
{
    if (m_sender.IsFinal()) return;
    // m_offered only moves forward, so each clip is looked at once: if `handled` grows from 3 to
    // 5, this tick looks at clips 3 and 4. The list is closed only after the last clip.
    for (; m_offered < handled; ++m_offered)
        if (!Skips(jobs[m_offered])) Offer(jobs[m_offered]);
    if (m_offered < jobs.size()) return;
    constexpr size_t mostTables = 65534;
    // Tick catches this and gives up the exchange.
    if (m_sender.Count() > mostTables) throw std::length_error("too many tables for one manifest");
    m_sender.EndOffers();
    MarkMoment(m_ownBakedAt);
}

void TableExchange::Offer(const BakeJob& job)
{
    const TableFigure& figure = *job.figure;
    if (!figure.animator) return;
    // Without a key, the other device couldn't tell which clip a table belongs to, so neither the
    // root table nor the bone table is offered.
    auto rootKey = TableKeys::RootKey(*figure.animator, figure.controller.get(), job.clip);
    if (!rootKey) {
        ++m_noKey;
        return;
    }
    if (auto root = TableLibrary::Find(TableKind::Root, job.clip, 0)) m_sender.Offer(*rootKey, root);
    int variant = TableLibrary::Variant(job.Mirror, job.RootMotion);
    auto bones = TableLibrary::Find(TableKind::Bones, job.clip, variant);
    if (bones) m_sender.Offer(*TableKeys::BoneKey(figure, job.clip, variant), bones);
}

void TableExchange::LimitWaiting()
{
    // After 35 s without all tables, this device gives up. If it has them all and only the other
    // one's "done" is missing, it waits until 40 s and then goes on with the tables it received.
    if (!m_receiver.IsDone() && m_link.Since() > XTimeoutSeconds) GiveUp("timeout");
    if (m_receiver.IsDone() && !m_isPeerDone && m_link.Since() > peerDoneSeconds) {
        m_isPeerDone = true;
        m_notes += " peerDoneTimeout";
    }
}

int TableExchange::SendReports()
{
    double now = Time::RealSinceStart();
    int sent = 0;
    // The list is no longer sent once the other device is done, as it needs nothing more.
    if (!m_isPeerDone && m_sender.HasNews() && now - m_lastManifest > XManifestSeconds) {
        sent += m_sender.SendManifest(m_link);
        m_lastManifest = now;
    }
    // Runs once, when the receiver finishes. IsDone requires m_receivedAt, so the exchange can't
    // end before these bursts are planned.
    if (m_receiver.IsDone() && m_receivedAt < 0.0) {
        MarkMoment(m_receivedAt);
        m_doneBursts = XDoneBurst;
    }
    // While data comes in, requests go out in every frame, otherwise every 0.2 s. Once all is
    // received, "done" takes their place.
    if (m_receiver.HasNews() && (m_receiver.IsReceiving() || now - m_lastWant > XWantIdleSeconds)) {
        sent += m_receiver.IsDone() ? SendDone() : m_receiver.SendWant(m_link);
        m_lastWant = now;
    }
    if (m_doneBursts > 0) {
        sent += SendDone();
        --m_doneBursts;
    }
    return sent;
}

int TableExchange::SendDone()
{
    // OnDone on the other device reads the two hashes in this order.
    ByteWriter done;
    done.Write(m_receiver.ListHash());
    done.Write(m_sender.ListHash());
    return m_link.Send(TableMessage::Done, done.Bytes());
}

/// Repeats the message "done" for some seconds: if it got lost, the other device would wait in vain.
void TableExchange::RepeatDoneMessage()
{
    constexpr double secondsLong = 5.0;
    double now = Time::RealSinceStart();
    // A reliable road loses no messages and needs no repeats. Elsewhere they go on for 5 s after
    // the end, at most about 25 at 0.2 s each. m_lastWant can serve as their timer, since no
    // requests are sent any more.
    if (m_isReliable || m_hasGivenUp || m_link.Since() - m_doneAt > secondsLong) return;
    if (now - m_lastWant <= XWantIdleSeconds) return;
    m_lastWant = now;
    if (SendDone() > 0) m_link.Flush();
}

// Fulfils the conditions of IsDone that this class holds itself, so that the end depends only on
// the receiver and its remaining bakes. Only the first reason is noted.
void TableExchange::GiveUp(const std::string& why)
{
    if (m_hasGivenUp) return;
    m_hasGivenUp = true;
    m_notes += " gaveUp:" + why;
    m_receiver.GiveUp();
    MarkMoment(m_receivedAt);
    m_isPeerDone = true;
    m_doneBursts = 0;
}

std::string TableExchange::Describe() const
{
    const TableReceiver::Counts& got = m_receiver.GetCounts();
    const TableSender::Counts& gave = m_sender.GetCounts();
    // Moments that haven't come are shown as "-".
    auto at = [](double moment) { return moment < 0.0 ? "-" : Text::Format("{0:0.0}", moment); };
    std::string text = Text::Format(
        "exchange: v3 {0} seat={1} own={2} ownNoKey={3} peerEntries={4} matchedLocal={5} received={6} bad={7} "
        "unknown={8} unlisted={9} fallbackBakes={10}",
        m_isReliable ? "reliable" : "unreliable+repair", m_seat, m_sender.Count(), m_noKey, m_receiver.Total(),
        got.matchedLocal, got.received, m_bad + got.bad, got.unknown, got.unlisted, got.fallbackBakes);
    text += Text::Format(" | tx m/w/d/done={0} txKB={1} firstChunks={2} repairs={3} tailRepairs={4} refused={5} "
                         "windowWaitMs={6:0} window={7}",
                         m_link.Sent().Describe(), m_link.Sent().bytes / 1024, gave.firstChunks, gave.repairs,
                         gave.tailRepairs, m_link.Refused(), gave.stallMs, m_sender.Window());
    text += Text::Format(" | rx m/w/d/done={0} rxKB={1} dupChunks={2} maxDataGapMs={3:0} stale={4}",
                         m_link.Received().Describe(), m_link.Received().bytes / 1024, got.dupChunks, got.maxGapMs,
                         m_link.Stale());
    text += Text::Format(" | txKBps={0} rxKBps={1}", m_link.Sent().DescribeRate(), m_link.Received().DescribeRate());
    text += Text::Format(" | peerDone={0} gaveUp={1} doneMs={2:0} at(s): ownBaked={3} peerFinal={4} firstData={5} "
                         "recvDone={6} peerDone={7}",
                         int{m_isPeerDone}, int{m_hasGivenUp}, m_doneAt < 0.0 ? -1.0 : m_doneAt * 1000.0,
                         at(m_ownBakedAt), at(m_listSettledAt), at(m_firstDataAt), at(m_receivedAt), at(m_peerDoneAt));
    return m_notes.empty() ? text : text + " notes=" + Text::Trim(m_notes);
}
