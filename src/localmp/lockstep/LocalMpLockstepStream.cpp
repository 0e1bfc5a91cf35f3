/*
 * Runs the exchange of one lockstep match. Before each step, HoldsFixedStep makes this device's
 * presses and queued events final for a step that lies the delay ahead, sends the newest steps,
 * and then decides whether the fight may go on. Packets from the other device arrive through
 * HandleFrame and are stored by Accept in the same buffer, from which ApplyEvents later takes the
 * events of a step. All of this shares the single StreamedMatch in Current, which Begin replaces
 * and End merely stops, so that the counts and the buffer can still be read after the match.
 */
#include "localmp/lockstep/LocalMpLockstepStream.h"

#include "determinism/run/DeterminismMode.h"
#include "determinism/run/RunFailures.h"
#include "engine/scene/Time.h"
#include "localmp/LocalMpMatchContext.h"
#include "localmp/lockstep/LocalMpLockstepSynthetic.h"
#include "localmp/lockstep/LocalMpRollback.h"
#include "localmp/lockstep/LockstepSwitches.h"
#include "localmp/lockstep/timing/LocalMpLockstepJitter.h"
#include "localmp/session/LocalMpLog.h"
#include "localmp/session/LocalMpSessionService.h"

#include <deque>
#include <fmt/format.h>

// Allocated and never freed, so it stays usable while other static objects are destroyed at exit.
// The static objects in the functions below are made the same way.
Event<int>& LocalMpLockstepStream::Desynced = *new Event<int>;

namespace {

using LocalMpLockstepCodec::MaxEvents;
using LocalMpLockstepCodec::MaxFrames;

/// Neither device can be more steps ahead than this, so presses, acknowledgements and events for later steps are forged
/// or damaged.
constexpr int farthestAhead = 64;

// Developers place these files among the logs: with the first one, the devices no longer keep the same pace; with the
// second one, lost packets aren't sent again.
constexpr const char* noPacingFile = "localmp-lockstep-nopacing.on";
constexpr const char* noResendFile = "localmp-lockstep-noresend.on";

// Everything that belongs to one match. It outlives End, but its session pointer doesn't, so code
// that needs the session must check IsRunning first.
struct StreamedMatch
{
    // The first steps, up to the delay, come too early for any press to take effect, so they count
    // as final from the start. With a delay of 3, step 1 samples only step 4. `buffer` has to be
    // declared before `frozenThrough`, which reads its delay.
    StreamedMatch(LocalMpSessionService& session, int delay)
        : session(&session), buffer(std::min(delay, farthestAhead)), localPlayer(session.IsHost() ? 1 : 2),
          frozenThrough(buffer.Delay)
    {}

    LocalMpSessionService* session;
    LocalMpLockstepBuffer buffer;
    LocalMpLockstepLocalInput local;
    LocalMpLockstepHashes hashes;
    LocalMpLockstepPacing pacing;
    LocalMpLockstepRtt rtt;
    LocalMpLockstepJitter jitter;
    bool isPacing = !LockstepSwitches::IsOn(noPacingFile);
    bool isResending = !LockstepSwitches::IsOn(noResendFile);
    LocalMpLockstepStream::Counts counts;
    Connection frames;
    int localPlayer;
    bool isRunning = true;
    bool isRoundOver = false;

    int frozenThrough; // the newest step for which this device's presses are final
    int peerAck = 0;   // the newest step up to which the other device knows this device's presses
    // The last step of the newest packet from the other device; 0 until one has arrived. Steps
    // before it may still be missing, unlike with the buffer's ContiguousThrough.
    int peerLastFrame = 0;
    int remoteAdvantage = LocalMpLockstepFrame::NoAdvantage;
    // This device's own advantage as the next packet carries it; `remoteAdvantage` is the one that
    // the other device has reported.
    int8_t wireAdvantage = LocalMpLockstepFrame::NoAdvantage;
    bool isResendingGap = false;
    // Length of the wait that is going on now; 0 if the last step could run.
    int holdRun = 0;
    bool hasToldConflict = false;
    std::deque<LocalMpLockstepEvent> pendingEvents;
};
std::unique_ptr<StreamedMatch>& Current()
{
    static auto& match = *new std::unique_ptr<StreamedMatch>;
    return match;
}

std::map<uint8_t, LocalMpLockstepStream::EventHandler>& EventHandlers()
{
    static auto& handlers = *new std::map<uint8_t, LocalMpLockstepStream::EventHandler>;
    return handlers;
}

int RemotePlayer(const StreamedMatch& match) { return 3 - match.localPlayer; }

// --- What goes out

/// Takes as many of the waiting events as one step can carry.
LocalMpLockstepBuffer::Events TakePendingEvents(StreamedMatch& match, int frame)
{
    LocalMpLockstepBuffer::Events taken;
    while (!match.pendingEvents.empty() && taken.size() < MaxEvents) {
        taken.push_back(match.pendingEvents.front());
        // Only now does the event get its step, the one being frozen. Events that don't fit wait
        // for the next step, in the order in which they were queued.
        taken.back().Frame = frame;
        match.pendingEvents.pop_front();
    }
    return taken;
}

/// Makes this device's presses final for all steps up to `through`.
void Freeze(StreamedMatch& match, int through)
{
    // Samples each step exactly once and in order, since sampling moves the taps on. If step 10 is
    // held and tried again, `through` is the same as before, and nothing is sampled a second time.
    while (match.frozenThrough < through) {
        const int frame = ++match.frozenThrough;
        match.rtt.NoteFrozen(frame, Time::RealSinceStart());
        LocalMpLockstepSynthetic::BeforeSample(frame, match.local);
        match.buffer.Put(match.localPlayer, frame, match.local.Sample());
        match.buffer.PutEvents(match.localPlayer, frame, TakePendingEvents(match, frame));
    }
}

/// The first step in the next packet. Usually a packet carries the newest steps, but if the other device has missed a
/// step for too long, it begins with that step.
int FirstToSend(StreamedMatch& match)
{
    // If a packet held 10 steps and 50 were final, it would usually begin with step 41. If the
    // other device had acknowledged only 35, it would begin with step 36 instead.
    const int usual = std::max(1, match.frozenThrough - static_cast<int>(MaxFrames) + 1);
    const int gap = match.peerAck + 1;
    const bool isGap = match.isResending && gap < usual;
    // Counts a gap once, when it begins, and not for each packet that is sent until it closes.
    if (isGap && !match.isResendingGap) ++match.counts.GapResends;
    match.isResendingGap = isGap;
    return isGap ? gap : usual;
}

void Send(StreamedMatch& match)
{
    LocalMpLockstepFrame packet;
    packet.Player = static_cast<uint8_t>(match.localPlayer);
    packet.FirstFrame = FirstToSend(match);
    // Steps go out whole, each mask with its events. A step never has more than MaxEvents events,
    // so the first step always fits and the packet can't be empty because of them.
    for (int frame = packet.FirstFrame; frame <= match.frozenThrough && packet.Masks.size() < MaxFrames; ++frame) {
        const auto& events = match.buffer.EventsAt(match.localPlayer, frame);
        // this packet has no room for the step's events, so they wait for a later one
        if (packet.Events.size() + events.size() > MaxEvents) break;
        // The first steps, up to the delay, were never sampled; if the buffer has no mask for one,
        // it is sent as no buttons.
        packet.Masks.push_back(match.buffer.TryGet(match.localPlayer, frame).value_or(0));
        packet.Events.insert(packet.Events.end(), events.begin(), events.end());
    }
    // Acknowledges only steps before the first missing one, so that the other device can tell
    // where to begin sending again.
    packet.AckFrame = match.buffer.ContiguousThrough(RemotePlayer(match));
    packet.HashFrame = match.hashes.LastCheckpoint();
    packet.Hash = match.hashes.LastHash();
    packet.Advantage = match.wireAdvantage;
    match.counts.PacketsSent += match.session->SendLockstepFrame(packet);
}

// --- What comes in

/// Stores a step together with its events. A step that is known already isn't changed.
void StoreStep(StreamedMatch& match, const LocalMpLockstepFrame& packet, size_t index)
{
    const int frame = packet.FirstFrame + static_cast<int>(index);
    if (frame < 1 || frame > match.frozenThrough + farthestAhead) return;
    // Events of an unknown kind are dropped here because ApplyEvents expects a handler for each
    // stored event. Handlers must therefore be registered before the packets arrive.
    LocalMpLockstepBuffer::Events events;
    std::ranges::copy_if(packet.Events, std::back_inserter(events), [&](const LocalMpLockstepEvent& event) {
        return event.Frame == frame && EventHandlers().contains(event.Kind);
    });
    // Both are stored before either result is checked, so a conflict in the presses doesn't keep
    // the events from being stored.
    const auto presses = match.buffer.Put(RemotePlayer(match), frame, packet.Masks[index]);
    const auto decisions = match.buffer.PutEvents(RemotePlayer(match), frame, std::move(events));
    constexpr auto conflict = LocalMpLockstepBuffer::PutResult::Conflict;
    if (presses != conflict && decisions != conflict) return;
    ++match.counts.Conflicts;
    if (!std::exchange(match.hasToldConflict, true))
        LocalMpLog::Error("[LocalMP][lockstep] CONFLICT: peer sent a different mask for known frame " +
                          std::to_string(frame));
}

void Accept(const LocalMpLockstepFrame& packet)
{
    StreamedMatch& match = *Current();
    ++match.counts.PacketsReceived;
    if (packet.Player != RemotePlayer(match)) return;
    // Packets may come late or out of order, so the acknowledgement only ever grows. It also can't
    // go beyond the steps that this device has made final.
    if (packet.AckFrame > match.peerAck && packet.AckFrame <= match.frozenThrough) {
        match.peerAck = packet.AckFrame;
        match.rtt.NoteRtt(packet.AckFrame, Time::RealSinceStart());
    }
    const int last = packet.LastFrame();
    // An older packet that arrives late must not replace a newer advantage.
    if (!packet.Masks.empty() && last >= match.peerLastFrame && last <= match.frozenThrough + farthestAhead) {
        match.peerLastFrame = last;
        match.remoteAdvantage = packet.Advantage;
    }
    match.hashes.NotePeer(packet.HashFrame, packet.Hash);
    // Also keeps the step numbers that StoreStep computes from this one small.
    if (packet.FirstFrame < 1 || packet.FirstFrame > match.frozenThrough + farthestAhead) return;
    for (size_t i = 0; i < packet.Masks.size(); ++i) StoreStep(match, packet, i);
}

void HandleFrame(const LocalMpLockstepFrame& packet)
{
    // A packet that is held back here gets to Accept later, through ReleaseStalled. Those that are
    // due by now are delivered before the new one.
    if (Current()->jitter.HoldsBack(packet, Time::RealSinceStart())) return;
    LocalMpLockstepStream::ReleaseStalled();
    Accept(packet);
}

// --- Whether the next step may run

bool Hold(StreamedMatch& match)
{
    ++match.counts.HeldSteps;
    match.counts.LongestHold = std::max(match.counts.LongestHold, ++match.holdRun);
    return true;
}

void EndHoldRun(StreamedMatch& match)
{
    // Runs before each step that may go on; if there was no wait, the length is 0 and nothing is
    // counted.
    const int length = std::exchange(match.holdRun, 0);
    if (length > 0) ++match.counts.HoldRuns[length < 2 ? 0 : length < 4 ? 1 : length < 10 ? 2 : 3];
}

void ObservePace(StreamedMatch& match, int frame)
{
    constexpr int none = LocalMpLockstepFrame::NoAdvantage;
    // Before the first packet, there is nothing to compare with, so the other device is told that
    // the advantage isn't known. Pacing needs the values of both sides.
    const bool isKnown = match.peerLastFrame > 0;
    const int advantage = LocalMpLockstepPacing::LocalAdvantage(frame, match.peerLastFrame, match.buffer.Delay);
    match.wireAdvantage = isKnown ? LocalMpLockstepPacing::ToWire(advantage) : static_cast<int8_t>(none);
    if (isKnown && match.remoteAdvantage != none) match.pacing.Observe(advantage, match.remoteAdvantage);
}

bool MustWaitForPeer(StreamedMatch& match, int frame)
{
    // With rollback, a step may run on predicted presses, so the rollback decides. Without it, the
    // other player's mask for exactly this step must be there.
    if (LocalMpRollback::IsActive()) return LocalMpRollback::BeforeStep(match.buffer, frame);
    if (match.buffer.TryGet(RemotePlayer(match), frame)) return false;
    if (match.isPacing) match.pacing.OnHeld();
    return true;
}

}

// --- A match

Result<void> LocalMpLockstepStream::Begin(LocalMpSessionService* session, int delay)
{
    // Comes before the check of the session, so even a failed Begin ends the match that was
    // running.
    End();
    if (!session) return Failure{"no session"};
    // Must be set before the packets are connected and before RemotePlayer is called, since both
    // HandleFrame and LocalPlayer read it.
    Current() = std::make_unique<StreamedMatch>(*session, delay);
    StreamedMatch& match = *Current();
    match.hashes.OnDesync = [](int frame) { Desynced(frame); };
    match.jitter.Arm(LockstepSwitches::Read(LocalMpLockstepJitter::SwitchFileName), match.localPlayer);
    match.frames = session->OnLockstepFrame.Connect(HandleFrame);
    const LocalMpProtocol::StartMatchPayload* start = session->LastStartMatch();
    // Without a start message, the match runs without rollback.
    LocalMpRollback::Begin(match.buffer.Delay, RemotePlayer(), start && start->rollback);
    return {};
}

void LocalMpLockstepStream::End()
{
    if (!IsRunning()) return;
    StreamedMatch& match = *Current();
    match.isRunning = false;
    match.frames = {};
    match.session = nullptr;
    // Counts a wait that was still going on when the match ended.
    EndHoldRun(match);
    LocalMpRollback::End();
}

bool LocalMpLockstepStream::IsRunning() { return Current() && Current()->isRunning; }
int LocalMpLockstepStream::LocalPlayer() { return Current() ? Current()->localPlayer : 1; }
const LocalMpLockstepBuffer* LocalMpLockstepStream::Buffer() { return Current() ? &Current()->buffer : nullptr; }
LocalMpLockstepLocalInput* LocalMpLockstepStream::Local() { return Current() ? &Current()->local : nullptr; }

int LocalMpLockstepStream::Frame()
{
    // If the round began at 120 and the fixed frame is 125, the current step is 5, and
    // HoldsFixedStep decides about step 6.
    return DeterminismMode::RoundBeganAt < 0 ? 0 : DeterminismMode::FixedFrame - DeterminismMode::RoundBeganAt;
}

// --- Around a step

bool LocalMpLockstepStream::HoldsFixedStep()
{
    if (!IsRunning()) return false;
    StreamedMatch& match = *Current();
    const int frame = Frame() + 1;
    // A step that is run again has its presses already, so nothing is sampled, sent or waited for.
    if (LocalMpRollback::IsResimulating()) return LocalMpRollback::BeginFrame(frame), false;
    if (!LocalMpMatchContext::IsLockstepLiveOrStalled()) {
        DeterminismMode::EndRun("lockstep match ended by the session (" + EnumText(match.session->State()) + ")");
        return false;
    }
    if (DeterminismMode::RoundBeganAt < 0) return false;
    // goes on sending after the round without a new step, since the other device may still need the last ones
    if (match.isRoundOver) return Send(match), false;

    // Sending comes before the wait, and happens again on each held attempt. Otherwise two devices
    // waiting for each other would both fall silent, and a lost packet would hold the fight for
    // good. The pace is observed first so that the packet carries the current advantage.
    Freeze(match, frame + match.buffer.Delay);
    ObservePace(match, frame);
    Send(match);
    if (MustWaitForPeer(match, frame)) return Hold(match);
    // A step skipped to keep pace isn't a wait for the other device: it isn't added to the held
    // steps, and a wait that was open stays open.
    if (match.isPacing && match.pacing.ShouldSkip()) return true;
    EndHoldRun(match);
    LocalMpRollback::BeginFrame(frame);
    return false;
}

void LocalMpLockstepStream::ReleaseStalled()
{
    if (!IsRunning()) return;
    for (const LocalMpLockstepFrame& packet : Current()->jitter.Release(Time::RealSinceStart())) Accept(packet);
}

bool LocalMpLockstepStream::MayCatchUp()
{
    if (!IsRunning() || RoundOver() || DeterminismMode::RoundBeganAt < 0) return false;
    StreamedMatch& match = *Current();
    // Without rollback, the next step must be known already: at step 9, presses up to step 10 give
    // 0 and allow it, while presses up to 9 give 1 and don't. The debt is asked for last, so it
    // isn't touched if the step can't run.
    const int ahead = Frame() + 1 - match.buffer.ContiguousThrough(RemotePlayer());
    return ahead <= (LocalMpRollback::IsActive() ? LocalMpRollback::MaxPredict() : 0) && match.pacing.TryTakeDebt();
}

void LocalMpLockstepStream::NoteLocalHash(int frame, uint64_t hash)
{
    // Once the round is over, steps no longer wait for the other device's presses, so their hashes
    // aren't comparable.
    if (IsRunning() && !Current()->isRoundOver) Current()->hashes.NoteLocal(frame, hash);
}

void LocalMpLockstepStream::SetRoundOver()
{
    if (IsRunning()) Current()->isRoundOver = true;
}
bool LocalMpLockstepStream::RoundOver() { return Current() && Current()->isRoundOver; }

// --- Events

void LocalMpLockstepStream::RegisterEventHandler(uint8_t kind, EventHandler handler)
{
    // A second handler for the same kind replaces the first.
    EventHandlers()[kind] = std::move(handler);
}

bool LocalMpLockstepStream::QueueLocalEvent(uint8_t kind, int a, int b, int c)
{
    if (!IsRunning()) return false;
    // The 0 stands for a step that isn't known yet; TakePendingEvents fills it in. The event thus
    // takes effect after the same delay as a press, on this device too.
    Current()->pendingEvents.push_back({0, kind, a, b, c});
    return true;
}

void LocalMpLockstepStream::ApplyEvents(int player, int frame)
{
    if (!IsRunning()) return;
    for (const LocalMpLockstepEvent& event : Current()->buffer.EventsAt(player, frame)) {
        // Counted before the handler runs, so events whose handler fails are included.
        ++Current()->counts.EventsApplied;
        GoOnAfterFailure(fmt::format("lockstep event kind {} at R+{}", event.Kind, frame),
                         [&] { EventHandlers().at(event.Kind)(player, event); });
    }
}

// --- Whether both compute the same

void LocalMpLockstepStream::NoteFighterFingerprint(uint64_t fingerprint, bool isEnforced)
{
    if (IsRunning()) Current()->hashes.NoteFighters(fingerprint, isEnforced);
}

void LocalMpLockstepStream::DeclareDesync(int frame, const std::string& why)
{
    if (IsRunning()) Current()->hashes.ReportDesync(frame, why);
}

const LocalMpLockstepHashes& LocalMpLockstepStream::Hashes()
{
    // Lets callers read the hashes before the first match without a check for null; Counted and
    // Rtt do the same.
    static const LocalMpLockstepHashes none;
    return Current() ? Current()->hashes : none;
}

// --- How it went

const LocalMpLockstepStream::Counts& LocalMpLockstepStream::Counted()
{
    static const Counts none;
    return Current() ? Current()->counts : none;
}

int LocalMpLockstepStream::FramesAhead()
{
    if (!Current() || DeterminismMode::RoundBeganAt < 0) return 0;
    // At step 20, with the other player's presses known up to 18, this gives 3, since the step
    // about to run is counted. It is 0 if the presses reach further than that step.
    return std::max(0, Frame() + 1 - Current()->buffer.ContiguousThrough(RemotePlayer()));
}

const LocalMpLockstepRtt& LocalMpLockstepStream::Rtt()
{
    static const LocalMpLockstepRtt none;
    return Current() ? Current()->rtt : none;
}

std::string LocalMpLockstepStream::DescribePacing()
{
    if (!Current()) return {};
    const StreamedMatch& match = *Current();
    const Counts& counts = match.counts;
    // `openHold` is a wait that hasn't ended, so it isn't contained in `holdRuns` yet.
    return fmt::format("pacingOn={} {} holdRuns=1:{},2-3:{},4-9:{},10+:{} openHold={} {}{} gapResends={}{}",
                       match.isPacing ? "True" : "False", match.pacing.Describe(), counts.HoldRuns[0],
                       counts.HoldRuns[1], counts.HoldRuns[2], counts.HoldRuns[3], match.holdRun, match.rtt.Describe(),
                       match.jitter.Describe(), counts.GapResends, match.isResending ? "" : " (resend OFF)");
}

std::string LocalMpLockstepStream::Describe()
{
    if (!Current()) return {};
    const StreamedMatch& match = *Current();
    const Counts& counts = match.counts;
    // The difference between `frozen` and `peerAck` shows how many of this device's steps the
    // other one hasn't acknowledged.
    return fmt::format("local=P{} frozen={} peerContiguous={} peerAck={} held={} longestHold={} sent={} recv={} "
                       "conflicts={} hashesMatched={} hashBlips={} fighterCheck={} desyncAt={} events={}",
                       match.localPlayer, match.frozenThrough, match.buffer.ContiguousThrough(RemotePlayer()),
                       match.peerAck, counts.HeldSteps, counts.LongestHold, counts.PacketsSent, counts.PacketsReceived,
                       counts.Conflicts, match.hashes.Matched, match.hashes.Blips,
                       static_cast<int>(match.hashes.FighterCheck), match.hashes.DesyncFrame, counts.EventsApplied);
}
