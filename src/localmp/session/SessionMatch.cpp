// The messages of a match, from loading its fight to its winner.
#include "localmp/session/LocalMpLog.h"
#include "localmp/session/LocalMpSessionService.h"
#include "localmp/session/MatchEndings.h"

using namespace LocalMpProtocol;
using enum LocalMpSessionState;

// Sorts the peer's messages to their handlers and carries a match from loading to its result.
// OnMessage first checks whether the sender may send this type now, then passes the message on by
// channel: control messages change the session, while fight messages carry frames, snapshots and
// presses. NotifyMatchStarted resets what belongs to the last match, and both devices then report
// that their fight is loaded. The result normally comes from the host; in lockstep a device can
// fall back on the result of its own fight. CompleteMatch is where a winner is recorded.
constexpr double LockstepLocalEndGraceSeconds = 3.0;

// --- What comes

enum class Sender : int
{
    Host,
    Joiner,
    Both
};

/// Which side may send a message of this type. If the other side sends it, it is ignored.
static Sender SenderOf(MessageType type)
{
    switch (type) {
    case MessageType::HelloAck:
    case MessageType::StartMatch:
    case MessageType::MatchTuning:
    case MessageType::MatchEnd:
    case MessageType::QteStart:
    case MessageType::QteResolve:
    case MessageType::SubmissionStart:
    case MessageType::SubmissionEnd:
    case MessageType::BigScreenNotice:
    case MessageType::HealthNumber:
    case MessageType::DamageBarStart:
    case MessageType::DamageBarCancel:
    case MessageType::SpecialPresentation:
    case MessageType::ReversalOffer:
    case MessageType::ReversalClose:
    case MessageType::FightSnapshot:
        return Sender::Host;
    case MessageType::Hello:
    case MessageType::SubmissionSet:
    case MessageType::SubmissionTap:
    case MessageType::DamageBarResult:
    case MessageType::ReversalAnswer:
        return Sender::Joiner;
    // A type without a case above is accepted from either side, so a new message that belongs to
    // one side needs its own case.
    default:
        return Sender::Both;
    }
}

static bool MaySend(MessageType type, bool isHost)
{
    Sender sender = SenderOf(type);
    // For a message of one side, both comparisons must agree: StartMatch belongs to the host, so
    // the joiner gets true == false and may not send it.
    return sender == Sender::Both || (sender == Sender::Host) == isHost;
}

/// Whether a message of this type is accepted now. Before the greeting, a device may only greet or leave. The result of
/// a match is accepted even later, since it is sent again after a lost link.
bool LocalMpSessionService::Counts(MessageType type) const
{
    bool isEarly = type == MessageType::Hello || type == MessageType::HelloAck || type == MessageType::Quit ||
                   (type == MessageType::MatchEnd && m_start);
    // Asks about the peer's role, which is the opposite of this device's, hence the negation.
    // Relay asks the same question with its own role.
    return MaySend(type, !IsHost()) && (m_greeting.isComplete || isEarly);
}

void LocalMpSessionService::OnMessage(uint8_t channel, std::string_view message)
{
    // Comes before the check below, because even a message that is then ignored proves that the
    // peer is there again.
    if (m_wait && m_wait->isBySilence && IsTalkativeLobby(m_wait->before)) NotePeerResponsive();
    if (!Counts(TypeOf(message))) return;
    try {
        if (channel == ChannelControl) OnControlMessage(message);
        if (channel == ChannelFight) OnFightMessage(message);
    } catch (const std::exception& error) {
        // Logs the faults 1, 2 and 3 and then every hundredth, so that a handler that throws on
        // each packet does not flood the log.
        if (++m_receiveFaults > 3 && m_receiveFaults % 100 != 0) return;
        LocalMpLog::Error(Text::Format("[LocalMP][recv] A handler threw on channel {0} and was CONTAINED (total={1}). "
                                       "The packet is dropped; the rest of the batch and this frame's sends continue. "
                                       "FIX THE HANDLER - this is not a transport fault.",
                                       channel, m_receiveFaults),
                          error);
    }
}

template <class Payload>
void LocalMpSessionService::Take(std::string_view message, void (LocalMpSessionService::*handler)(const Payload&))
{
    // A message that cannot be parsed is dropped without a word, and the handler is not called.
    // The payload's type follows from the handler's parameter.
    if (std::optional<Payload> payload = TryParseJson<Payload>(message)) (this->*handler)(*payload);
}

void LocalMpSessionService::OnControlMessage(std::string_view message)
{
    using Self = LocalMpSessionService;
    MessageType type = TypeOf(message);
    switch (type) {
    case MessageType::Hello:
        return Take(message, &Self::OnHello);
    case MessageType::HelloAck:
        return Take(message, &Self::OnHelloAck);
    case MessageType::Ready:
        return Take(message, &Self::OnReady);
    case MessageType::CharacterLocked:
        return Take(message, &Self::OnCharacterLocked);
    case MessageType::CharacterUnlocked:
        // Raises m_pickRound here as the sender did on its own device, which keeps the two counts
        // equal.
        return NoteUnlocked(m_remote);
    case MessageType::MatchTuning:
        // Pieces are only collected here. They are joined and checked when StartMatch arrives.
        return m_tuning.AddPiece(message);
    case MessageType::StartMatch:
        return Take(message, &Self::OnStartMatchReceived);
    case MessageType::FightReady:
        return Take(message, &Self::OnFightReady);
    case MessageType::InputFrame:
        return Take(message, &Self::OnInputFrameReceived);
    case MessageType::Pause:
    case MessageType::Resume:
        return ApplyPause(type == MessageType::Pause, false);
    case MessageType::MatchEnd:
        return Take(message, &Self::OnMatchEnd);
    case MessageType::Rematch:
        return Take(message, &Self::OnRematch);
    case MessageType::Quit:
        // A Quit that cannot be parsed still ends the session, with the default reason of an empty
        // payload.
        return OnQuit(TryParseJson<QuitPayload>(message).value_or(QuitPayload()).reason);
    default:
        // Tries the relayed events in turn and stops at the first whose payload has this message's
        // type. A type that fits none of them is ignored.
        std::apply([&](auto&... event) { (RaiseRelayed(event, message) || ...); }, m_relayed);
    }
}

void LocalMpSessionService::OnFightMessage(std::string_view message)
{
    using Self = LocalMpSessionService;
    switch (TypeOf(message)) {
    case MessageType::LockstepFrame:
        return OnLockstepMessage(message);
    case MessageType::LockstepTables:
        // The event gets its own copy of the bytes, since the message is only a view.
        if (m_isLockstep) OnLockstepTables.Raise({message.begin(), message.end()});
        return;
    case MessageType::FightSnapshot:
        return OnSnapshotMessage(message);
    case MessageType::InputBurst:
        return Take(message, &Self::OnInputBurst);
    case MessageType::PresenterHeartbeat:
        return Take(message, &Self::OnHeartbeat);
    case MessageType::PauseKeepalive:
        ++m_pauseKeepalives;
        return;
    default:
        return; // a keepalive has no content, so there is nothing to handle
    }
}

// --- Records that are shown to the other, and his answers

template <class Payload>
bool LocalMpSessionService::RaiseRelayed(const Event<const Payload&>& event, std::string_view message)
{
    // The result tells whether the type fitted, not whether the event was raised. A record that is
    // broken or belongs to another session therefore still ends the search.
    if (TypeOf(message) != Payload::type) return false;
    std::optional<Payload> payload = TryParseJson<Payload>(message);
    if (payload && IsOfThisSession(payload->sessionId)) event(*payload);
    return true;
}

bool LocalMpSessionService::IsOfThisSession(const std::string& sessionId) const
{
    // An empty id on either side counts as a match, so a record is refused only if both ids are
    // known and differ.
    return sessionId.empty() || m_info.SessionId.empty() || sessionId == m_info.SessionId;
}

bool LocalMpSessionService::Relay(MessageType type, const Json& payload)
{
    // Whether the message closes something that an earlier message has opened on the joiner's screen. It may even be
    // sent after the match.
    bool isTakingBack = type == MessageType::ReversalClose || type == MessageType::DamageBarCancel;
    if (!m_greeting.isComplete || !MaySend(type, IsHost()) || (m_state != InMatch && !isTakingBack)) return false;
    m_transport->SendReliable(ChannelControl, BuildJson(type, payload));
    return true;
}

// --- Lockstep

bool LocalMpSessionService::SendLockstepFrame(const LocalMpLockstepFrame& frame)
{
    if (!m_isLockstep || !IsInMatch()) return false;
    m_transport->SendUnreliable(ChannelFight, LocalMpLockstepCodec::Encode(frame));
    // Flushes at once, so that the frame does not wait for a later send.
    m_transport->FlushSends();
    return true;
}

void LocalMpSessionService::OnLockstepMessage(std::string_view message)
{
    std::optional<LocalMpLockstepFrame> frame = LocalMpLockstepCodec::TryDecode(message);
    // The host is player 1 and the joiner player 2. Each device accepts only the other's frames,
    // so the host drops a frame that claims to be from player 1.
    if (frame && frame->Player == (IsHost() ? 2 : 1)) OnLockstepFrame(*frame);
}

bool LocalMpSessionService::SendLockstepTables(const std::vector<uint8_t>& payload)
{
    std::string_view message(reinterpret_cast<const char*>(payload.data()), payload.size());
    // The size is checked before TypeOf reads the message, so a payload of 0 or 1 bytes never gets
    // that far.
    bool isTables = message.size() >= 2 && message.size() <= LocalMpNetConstants::MaxPayloadBytes &&
                    TypeOf(message) == MessageType::LockstepTables;
    if (!isTables || !m_isLockstep || !IsInMatch()) return false;
    if (LockstepTablesReliable())
        m_transport->SendReliable(ChannelFight, message);
    else
        m_transport->SendUnreliable(ChannelFight, message);
    // Nothing is flushed here, unlike for frames. The caller can send several tables and then call
    // FlushLockstepTables once.
    return true;
}

void LocalMpSessionService::FlushLockstepTables() { m_transport->FlushSends(); }

// --- Presses

void LocalMpSessionService::SendInputFrame(const InputFramePayload& input)
{
    if (!IsInMatch()) return;
    SendControl(input);
    m_transport->FlushSends();
}

void LocalMpSessionService::SendInputBurst(const InputBurstPayload& burst)
{
    if (!IsInMatch()) return;
    m_transport->SendUnreliable(ChannelFight, BuildJson(burst));
    m_transport->FlushSends();
}

void LocalMpSessionService::OnInputFrameReceived(const InputFramePayload& received)
{
    // A single press and a burst ask the same m_inputs with the number of the press, here held in
    // auxParam. That number decides whether it is raised, whichever way it came.
    if (!m_inputs.Accepts(received.auxParam)) return;
    InputFramePayload input = received;
    input.viaUdp = false;
    OnInputFrame(input);
}

void LocalMpSessionService::OnInputBurst(const InputBurstPayload& burst)
{
    // Each press of a burst is judged on its own, so a burst can bring new presses next to ones
    // that are refused.
    for (const InputEventPayload& event : burst.events)
        if (m_inputs.Accepts(event.seq))
            OnInputFrame({burst.playerSlot, event.button, event.pressed, event.seq, true, event.cardKey});
}

// --- The host's fight, shown to the joiner

bool LocalMpSessionService::SendSnapshot(const LocalMpSnapshot& snapshot)
{
    if (!IsHost() || !IsInMatch() || !m_transport->PeerReachable()) return false;
    m_transport->SendUnreliable(ChannelFight, LocalMpSnapshotCodec::Write(snapshot));
    return true;
}

void LocalMpSessionService::OnSnapshotMessage(std::string_view message)
{
    std::optional<LocalMpSnapshot> snapshot = LocalMpSnapshotCodec::TryRead(message);
    // Unreliable messages can overtake each other. After snapshot 12, a late 11 or a second 12 is
    // dropped, so the shown fight never jumps back.
    if (!snapshot || (m_newestSnapshot && snapshot->Sequence <= *m_newestSnapshot)) return;
    m_newestSnapshot = snapshot->Sequence;
    OnFightSnapshot(*snapshot);
}

bool LocalMpSessionService::SendPresenterHeartbeat(int64_t lastAppliedSequence, int heldMask, int64_t heldAsOfInputSeq)
{
    // The joiner may send this in any match, the host only in lockstep.
    if ((IsHost() && !m_isLockstep) || !IsInMatch() || !m_transport->PeerReachable()) return false;
    m_transport->SendUnreliable(ChannelFight, BuildJson(PresenterHeartbeatPayload{m_info.SessionId, lastAppliedSequence,
                                                                                  heldMask, heldAsOfInputSeq}));
    return true;
}

void LocalMpSessionService::OnHeartbeat(const PresenterHeartbeatPayload& heartbeat)
{
    // The mask tells which buttons were held as of a certain press. If press 7 has been accepted,
    // a mask as of press 6 is outdated and would undo it, so it is ignored.
    if (heartbeat.heldAsOfInputSeq >= m_inputs.Last()) OnPeerHeldState(heartbeat.heldMask);
}

// --- Loading

void LocalMpSessionService::NotifyMatchStarted()
{
    if (!IsLobby() && m_state != Reconnecting) return; // the session has ended while the game prepared the fight
    // Must be read before m_wait is reset. A wait that is not by silence means that the link is
    // lost.
    const bool isLinkLost = m_wait && !m_wait->isBySilence;
    // no longer waits for the other device if it was silent while loading; its silence is measured anew during the
    // match
    m_wait.reset();
    ForgetMatch();
    m_inputs = {}; // both devices number their presses from 1 again
    // Otherwise, snapshots of the new match with lower numbers than the last match's newest would
    // be dropped.
    m_newestSnapshot.reset();
    SetState(InMatch);
    ShowLoading();
    Track("localmp_start", "session_id=" + m_info.SessionId);
    // The match is entered first and then ended, so that a link lost while loading takes the same
    // way out as one lost during a fight.
    if (isLinkLost) EndWithoutWinner(MatchEndings::ConnectionLost.status);
}

void LocalMpSessionService::ShowLoading()
{
    if (m_state != InMatch) return;
    m_info.StatusMessage = !m_local.isFightLoaded    ? "Loading fight…"
                           : !m_remote.isFightLoaded ? "Waiting for opponent to load…"
                                                     : "In match";
}

void LocalMpSessionService::ReportLocalFightLoaded()
{
    // Reports once per match: the flag is set by NoteFightLoaded and cleared again by BeginStart.
    if (m_state != InMatch || m_local.isFightLoaded) return;
    SendControl(FightReadyPayload{m_info.SessionId});
    NoteFightLoaded(m_local);
}

void LocalMpSessionService::OnFightReady(const FightReadyPayload& ready)
{
    // Does not ask for InMatch, since the peer may finish loading before this device enters the
    // match. The flag is kept, and ShowLoading takes it into account once the match is entered.
    if (!m_remote.isFightLoaded && IsOfThisSession(ready.sessionId)) NoteFightLoaded(m_remote);
}

void LocalMpSessionService::NoteFightLoaded(Player& player)
{
    player.isFightLoaded = true;
    ShowLoading();
    OnFightLoadSyncChanged();
}

// --- The winner

bool LocalMpSessionService::IsUndecided() const { return !m_match.isCompleted && !m_match.isEnded; }

MatchEndPayload LocalMpSessionService::MatchEnd(bool p1Won, const std::string& reason) const
{
    return {p1Won ? 1 : 2, p1Won, reason.empty() ? "ko" : reason, m_info.SessionId};
}

// Does not check by itself whether the match is still open; the callers here ask IsUndecided
// first. The result is marked as completed before OnMatchCompleted, so a handler already sees a
// decided match.
void LocalMpSessionService::CompleteMatch(const MatchEndPayload& end, const std::string& source)
{
    // ends a pause that one of the players began just before the match's end; otherwise, that player's device would
    // stay paused
    SetPaused(false);
    m_match.isCompleted = true;
    // Drops this device's own waiting result, so that a later tick cannot settle the match again.
    m_match.localEnd.reset();
    m_greeting.isResuming = false;
    // The text for tracking also decides the status line, so "source=peer" must stay the same here
    // and in OnMatchEnd.
    bool isPeers = source == "source=peer";
    m_info.StatusMessage =
        std::string("Match over — ") + (end.p1Won ? "P1" : "P2") + " wins" + (isPeers ? " (peer)" : "");
    Track("localmp_end", std::string("reason=completed;p1_won=") + (end.p1Won ? "True" : "False") + ";" + source);
    OnMatchCompleted(end);
}

void LocalMpSessionService::NoteDecided(bool p1Won)
{
    // Keeps the result without a deadline. It takes effect through SettleLocalEnd, which the tick
    // below calls for a lockstep fight when the peer is no longer heard.
    if (m_state == InMatch && IsUndecided()) m_match.localEnd = {MatchEnd(p1Won, "ko"), Never};
}

/// Ends the match with the result of this device's fight. From now on the match has its winner, even if a player
/// leaves.
void LocalMpSessionService::SettleLocalEnd()
{
    if (!m_match.localEnd || !IsUndecided()) return;
    // Needs a copy, because CompleteMatch clears localEnd while the result is still in use.
    const MatchEndPayload end = m_match.localEnd->end;
    // The host takes the way that also tells the joiner. Otherwise the result is completed on this
    // device alone.
    IsHost() && m_state == InMatch ? ReportMatchEnd(end.p1Won, end.reason) : CompleteMatch(end, "source=local_sim");
}

void LocalMpSessionService::ReportMatchEnd(bool p1Won, const std::string& reason)
{
    if (!IsHost() || m_state != InMatch || !IsUndecided()) return;
    MatchEndPayload end = MatchEnd(p1Won, reason);
    if (m_transport->PeerReachable()) {
        // Kept because the result is sent again after a lost link.
        m_sentEnd = end;
        SendControl(end);
        CompleteMatch(end, "detail=" + end.reason);
    } else if (m_isLockstep) {
        // In lockstep this device's own fight supplies the result, so the winner stands even
        // though the peer cannot be told. Without lockstep, the match ends with no winner.
        CompleteMatch(end, "source=local_sim");
    } else {
        EndWithoutWinner(MatchEndings::ConnectionLost.status);
    }
}

void LocalMpSessionService::OnMatchEnd(const MatchEndPayload& end)
{
    // A result that comes again, or after the match has ended, changes nothing. One that comes
    // before both fights are loaded is ignored too.
    if (BothFightLoaded() && IsUndecided()) CompleteMatch(end, "source=peer");
}

void LocalMpSessionService::NoteLockstepSimEnd(bool p1Won, const std::string& reason)
{
    if (IsHost() || !IsUndecidedLockstepFight() || m_match.isEnded) return;
    // The joiner does not complete the match yet but gives the host's result time to arrive. A
    // fight that ends here at second 50 is settled at 53 at the latest, as long as ticks go on.
    m_match.localEnd = {MatchEnd(p1Won, reason), m_now + LockstepLocalEndGraceSeconds};
}

/// Waits for the host's result, which counts. After a while, or if the link is lost, the result of this device is used
/// instead.
void LocalMpSessionService::TickLockstepLocalEnd()
{
    if (!m_match.localEnd || !IsUndecidedLockstepFight()) return;
    // A running wait for the peer counts as not heard, even if the transport still calls it
    // reachable, and then the local result is used at once.
    const bool isHeard = m_transport->PeerReachable() && !m_wait;
    if (!isHeard || m_now >= m_match.localEnd->until) SettleLocalEnd();
}
