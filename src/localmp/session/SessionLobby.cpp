// How the players choose their fighters and agree to begin.
#include "engine/base/Random.h"
#include "engine/base/program/Guarded.h"
#include "engine/scene/Time.h"
#include "localmp/protocol/MatchTuning.h"
#include "localmp/protocol/PeerNames.h"
#include "localmp/session/FighterLimits.h"
#include "localmp/session/LocalMpLockstepCapability.h"
#include "localmp/session/LocalMpLog.h"
#include "localmp/session/LocalMpSessionService.h"
#include "roster/Warehouse.h"

#include <algorithm>

using namespace LocalMpProtocol;
using enum LocalMpSessionState;

// Takes two connected devices from choosing fighters to an agreed match start, or ends the session
// if they cannot agree. Locks, unlocks and ready flags are kept for the local and the remote
// player, and each change is sent to the other device. Once both are ready, the host plans the
// match, sends its match data and then StartMatch; the joiner checks and applies these before it
// begins too. Both sides meet in BeginStart, which raises OnStartMatch. Two tick methods watch for
// a player who takes too long and for a peer that falls silent.
constexpr double SelectWaitTimeoutSeconds = 90.0;
constexpr double FightWaitTimeoutSeconds = 30.0;
constexpr double LobbySilenceSeconds = 3.0;
constexpr const char* SelectWaitTimeoutReason = "select_timeout";
constexpr const char* FightWaitTimeoutReason = "fight_timeout";
constexpr const char* DevicesDifferStatus = "These two devices can't play together";

bool LocalMpSessionService::IsLobby() const { return IsIn({Connected, ReadyCheck, RematchLobby}); }
// Connected is also the state after a finished match, and m_after.isLobby tells the two apart.
// TryHostStartMatch does nothing in this case, so old ready flags cannot begin another match.
bool LocalMpSessionService::IsPostMatchLobby() const { return m_state == Connected && m_after.isLobby; }

// --- Picking a fighter

void LocalMpSessionService::StoreLocalFighter()
{
    FighterSpec spec = ResolveLocalFighter ? ResolveLocalFighter(IsHost()) : FighterSpec();
    // A negative character means that there is no fighter to store, so the earlier choice stays.
    if (spec.character < 0) return;
    m_local.character = spec.character;
    m_local.rarity = spec.rarity;
    m_local.spec = std::move(spec);
}

// Locking again while locked is allowed: it resolves the fighter anew and sends it again.
void LocalMpSessionService::SetCharacterLocked()
{
    if (!IsLobby()) return SetError("Connect before locking a character");
    m_local.isCharacterLocked = true;
    StoreLocalFighter();
    CharacterLockedPayload lock{m_info.LocalDeviceName, m_local.character, m_local.rarity, m_local.spec};
    // Talents are left out if the message would otherwise be too large. Only the copy in the
    // message loses them; m_local.spec keeps them.
    if (BuildJson(lock).size() > LocalMpNetConstants::MaxPayloadBytes) lock.spec.talents.clear();
    int droppedBefore = m_transport->SendsDropped();
    SendControl(lock);
    // Remembers the talents that were really handed to the transport. If the drop counter rose
    // during the send, or there is no valid fighter, the earlier value stays.
    if (lock.spec.character >= 0 && m_transport->SendsDropped() == droppedBefore) m_sentTalents = lock.spec.talents;
    OnCharacterLockChanged();
}

void LocalMpSessionService::SetCharacterUnlocked()
{
    // An unlock without a lock must not be sent, because each one raises m_pickRound on both
    // devices and the counts have to stay equal.
    if (!IsLobby() || !m_local.isCharacterLocked) return;
    SendControl(CharacterUnlockedPayload{m_info.LocalDeviceName});
    NoteUnlocked(m_local);
}

/// Cancels that the players are ready, because one of them has changed the choice of a wrestler. Both devices count
/// these changes. Every Ready message contains the count, so that an outdated message is recognised.
void LocalMpSessionService::NoteUnlocked(Player& player)
{
    player.isCharacterLocked = false;
    ++m_pickRound;
    bool wasReady = m_local.isReady || m_remote.isReady;
    m_local.isReady = m_remote.isReady = false;
    if (wasReady) OnReadyChanged();
    OnCharacterLockChanged();
}

// Negative fields mean "not given" and leave the known values alone. The peer's spec is held to
// the limits of the roster's entry for that character and rarity before it is stored, so later
// steps such as PlanMatch use the limited one.
void LocalMpSessionService::OnCharacterLocked(const CharacterLockedPayload& lock)
{
    m_remote.isCharacterLocked = true;
    if (lock.character >= 0) m_remote.character = lock.character;
    if (lock.rarity >= 0) m_remote.rarity = lock.rarity;
    if (lock.spec.character >= 0) {
        const CharMasterCollection& roster = Warehouse::Current().m_CharMasterCollection;
        m_remote.spec = HeldToLimits(lock.spec, roster.GetCharacter(static_cast<eCharacterNames>(lock.spec.character),
                                                                    static_cast<eRarity>(lock.spec.rarity)));
    }
    if (m_info.PeerDeviceName.empty()) m_info.PeerDeviceName = PeerNames::Clean(lock.deviceName);
    OnCharacterLockChanged();
}

// --- Being ready

void LocalMpSessionService::SendReady(MessageType type)
{
    SendControl(ReadyPayload{m_local.isReady, m_info.LocalDeviceName, m_local.character, m_local.rarity, m_pickRound},
                type);
}

// Taking back Ready also goes through here and also leads to ReadyCheck. The state must be set
// before TryHostStartMatch, since that method refuses to start from the lobby after a match, which
// is Connected.
void LocalMpSessionService::SetReady(bool ready)
{
    if (!IsLobby()) return SetError("Connect before Ready");
    m_local.isReady = ready;
    if (ready) LastReadyTapAt = Time::RealSinceStart();
    StoreLocalFighter();
    SendReady(MessageType::Ready);
    m_info.StatusMessage = ready ? "Ready — waiting for peer…" : "Connected — not ready";
    SetState(ReadyCheck);
    OnReadyChanged();
    TryHostStartMatch();
}

void LocalMpSessionService::OnReady(const ReadyPayload& ready)
{
    // Drops a Ready that was sent before the latest unlock was known. If this device unlocks and
    // goes from round 0 to 1, a Ready still under way with round 0 no longer counts.
    if (ready.pickRound != m_pickRound) return;
    m_remote.isReady = ready.ready;
    if (ready.character >= 0) {
        m_remote.character = ready.character;
        m_remote.rarity = ready.rarity;
    }
    OnReadyChanged();
    StoreLocalFighter();
    // The answer has its own type, which does not lead back to this method, so the two devices do
    // not keep answering each other.
    SendReady(MessageType::ReadyAck);
    TryHostStartMatch();
}

// --- The host starts the match

void LocalMpSessionService::TryHostStartMatch()
{
    // Called after each change of a ready flag on either side, so the match starts with whichever
    // Ready comes last. On the joiner it does nothing.
    if (!IsHost() || !IsLobby() || IsPostMatchLobby() || !m_local.isReady || !m_remote.isReady) return;
    StartMatchPayload start = PlanMatch();
    Result<void> agreed = LocalMpLockstepCapability::Agree(LocalHello(), m_greeting.theirs);
    // Without an agreement the match can still start without lockstep, but only while the
    // capability's switch is off; otherwise the session ends below.
    start.lockstep = start.rollback = static_cast<bool>(agreed);
    if (!agreed && LocalMpLockstepCapability::SwitchOn()) {
        LocalMpLog::Error("[LocalMP][rollback-only] StartMatch NOT sent - this pair cannot run rollback: " +
                          agreed.Error());
        return EndAsIncompatible();
    }
    if (start.lockstep) {
        start.inputDelay = LocalMpLockstepCapability::InputDelayFrames();
        start.motionTablePlan = LocalMpLockstepCapability::MotionTablePlanCode();
        // The match data has to go out before StartMatch, because the joiner joins the pieces it
        // has collected as soon as StartMatch arrives. This call also fills in the size and hash
        // that StartMatch carries.
        if (Result<void> sent = SendMatchTuning(start); !sent) return RefuseMatchSettings(sent.Error());
    }
    SendControl(start);
    BeginStart(start, agreed ? "ON" : "OFF: " + agreed.Error());
}

StartMatchPayload LocalMpSessionService::PlanMatch()
{
    StartMatchPayload start;
    if (m_start) { // a match was started before, so this is a rematch between the same two players
        // Fighters and specs are taken over from the last start, so a rematch does not ask for the
        // local fighter again.
        start = *m_start;
    } else {
        StoreLocalFighter();
        start.p1Character = m_local.character;
        start.p1Rarity = m_local.rarity;
        start.p2Character = m_remote.character;
        start.p2Rarity = m_remote.rarity;
        start.p1Spec = m_local.spec.CloneWithoutTalents();
        start.p2Spec = m_remote.spec.CloneWithoutTalents();
    }
    start.sessionId = m_info.SessionId;
    start.seed = Random::Range(1, std::numeric_limits<int>::max());
    // A copied start still holds the delay, plan, size and hash of the last match. They are
    // cleared here and filled in again only for a lockstep match.
    start.inputDelay = start.motionTablePlan = start.tuningBytes = 0;
    start.tuningHash = 0;
    return start;
}

Result<void> LocalMpSessionService::SendMatchTuning(StartMatchPayload& start)
{
    const auto& provide = LocalMpLockstepCapability::Game.MatchTuning;
    // Without a provider there is nothing to send. This counts as success, and the size and hash
    // stay 0.
    if (!provide) return {};
    std::string data;
    try {
        data = provide();
    } catch (const std::exception& error) {
        LocalMpLog::Error("[LocalMP][tuning] the match data provider threw", error);
    }
    std::vector<std::string> messages = BuildMatchTuning(data);
    // All messages are built before the first one is sent, so a failure here leaves the joiner
    // without a partial set.
    if (messages.empty())
        return Failure{"the host's match data could not be prepared (bytes=" + std::to_string(data.size()) + ")"};
    for (const std::string& message : messages) m_transport->SendReliable(ChannelControl, message);
    start.tuningBytes = static_cast<int>(data.size());
    start.tuningHash = MatchTuningHash(data);
    return {};
}

void LocalMpSessionService::BeginStart(const StartMatchPayload& start, const std::string& decision)
{
    LocalMpLockstepCapability::LastDecision = decision;
    m_isLockstep = start.lockstep;
    m_start = start;
    LastStartMatchAt = Time::RealSinceStart();
    // Cleared at the start and not when the match is entered, so that a FightReady from a faster
    // peer is not lost in between.
    m_local.isFightLoaded = m_remote.isFightLoaded = false;
    m_info.StatusMessage = "Starting match…";
    OnStartMatch(start);
}

// --- The joiner follows

Result<void> LocalMpSessionService::ApplyMatchTuning(const StartMatchPayload& start)
{
    // Takes the pieces out even if they are not needed, so that those of one start never mix with
    // those of the next.
    MatchTuningPieces pieces = std::exchange(m_tuning, {});
    const auto& apply = LocalMpLockstepCapability::Game.ApplyMatchTuning;
    if (!apply || !start.lockstep) return {};
    Result<std::string> data = pieces.Join(start.tuningBytes, start.tuningHash);
    if (!data) return data.Why();
    try {
        return apply(*data);
    } catch (const std::exception& error) {
        return Failure{"applying the host's match data threw " + std::string(error.what())};
    }
}

void LocalMpSessionService::OnStartMatchReceived(const StartMatchPayload& received)
{
    // While the session waits for the peer, the state from before the wait tells what this player
    // had agreed to.
    LocalMpSessionState agreedIn = m_wait ? m_wait->before : m_state;
    // In these states the player has not agreed to a new match, so the host's start is refused and
    // the session quits. A StartMatch during a running match is merely ignored below.
    if (agreedIn == Connected || (agreedIn == InMatch && m_match.isCompleted)) return RefuseUnagreed("StartMatch");
    if (agreedIn != ReadyCheck && agreedIn != RematchLobby) return;
    if (!received.lockstep && LocalMpLockstepCapability::SwitchOn()) return EndAsIncompatible();
    if (Result<void> applied = ApplyMatchTuning(received); !applied) return RefuseMatchSettings(applied.Error());
    BeginStart(received, received.lockstep ? "ON" : "OFF: host decided (see the host's label)");
}

// --- No match

void LocalMpSessionService::EndAsIncompatible()
{
    m_info.PeerEndReason = LocalMpLockstepCapability::RollbackIncompatibleReason;
    // tells the other device that this one leaves; otherwise, it would believe that the link is lost
    SendQuit(m_info.PeerEndReason);
    CloseLink();
    EnterEnded(DevicesDifferStatus);
}

// Used by the host if its data cannot be prepared and by the joiner if the data cannot be applied.
// The game's hook is told before the lobby ends.
void LocalMpSessionService::RefuseMatchSettings(const std::string& why)
{
    LocalMpLog::Error("[LocalMP][tuning] match NOT started: " + why);
    if (const auto& abandon = LocalMpLockstepCapability::Game.AbandonMatchTuning)
        Guarded([&] { abandon("match not started: " + why); },
                [] { return "[LocalMP][tuning] releasing the match data threw"; });
    EndLobby(ReasonOfEnd(MatchSettingsReason));
}

/// Ends the lobby with a reason, which both players read.
void LocalMpSessionService::EndLobby(const std::string& reason)
{
    // Makes a second call harmless: no further Quit is sent once the session is Idle or Ended.
    if (IsIn({Idle, Ended})) return;
    m_wait.reset();
    SendQuit(reason);
    CloseLink();
    m_info.LocalEndReason = reason;
    EnterEnded(StatusForPeerQuit(reason));
    Track("localmp_end", "reason=match_settings");
}

void LocalMpSessionService::RefuseOpponent() { EndLobby(FightersReason); }

void LocalMpSessionService::RefuseUnagreed(const std::string& what)
{
    Track("localmp_rematch", "session_id=" + m_info.SessionId + ";outcome=refused;what=" + what);
    QuitSession("rematch_refused");
}

// --- Waiting for each other

LocalMpSessionService::LobbyWait LocalMpSessionService::ClassifyLobbyWait() const
{
    if (!IsIn({Connected, ReadyCheck})) return LobbyWait::None;
    // Only the device that is ahead measures the wait. If this player is ready and the other is
    // not, it is Fight, even if the other has not locked yet; the device of the slower player gets
    // None.
    if (m_local.isReady && !m_remote.isReady) return LobbyWait::Fight;
    return m_local.isCharacterLocked && !m_remote.isCharacterLocked ? LobbyWait::Select : LobbyWait::None;
}

void LocalMpSessionService::TickLobbyWait()
{
    LobbyWait wait = ClassifyLobbyWait();
    // A new kind of wait gets a fresh deadline. A Select wait from second 10 would end at 100; if
    // the player becomes ready at 40, it turns into a Fight wait that ends at 70.
    if (std::exchange(m_lobbyWait, wait) != wait) {
        m_lobbyWaitUntil = wait == LobbyWait::None ? Never
                                                   : m_now + (wait == LobbyWait::Fight ? FightWaitTimeoutSeconds
                                                                                       : SelectWaitTimeoutSeconds);
    } else if (m_now >= m_lobbyWaitUntil) {
        m_lobbyWaitUntil = Never;
        m_info.LocalEndReason = wait == LobbyWait::Fight ? FightWaitTimeoutReason : SelectWaitTimeoutReason;
        // Passes a copy, so that the reason stays intact even if m_info changes while the session
        // quits.
        QuitSession(std::string(m_info.LocalEndReason));
    }
}

bool LocalMpSessionService::IsLobbyWaitTimeoutReason(std::string_view reason)
{
    return reason == SelectWaitTimeoutReason || reason == FightWaitTimeoutReason;
}

/// Whether the session is in the lobby before a match, where both devices keep sending messages, so that silence means
/// that something is wrong.
bool LocalMpSessionService::IsTalkativeLobby(LocalMpSessionState state) const
{
    return m_greeting.isComplete && !m_after.isLobby && (state == Connected || state == ReadyCheck);
}

void LocalMpSessionService::TickLobbySilence()
{
    // Keeps the moment at which this lobby began: the first tick turns Never into m_now, and later
    // ticks keep the smaller value. Leaving the lobby sets it back.
    m_lobbySince = IsTalkativeLobby(m_state) ? std::min(m_lobbySince, m_now) : Never;
    // Silence from before the lobby does not count. With the last packet 10 seconds ago but the
    // lobby only 1 second old, the result is 1, which is below the limit. Outside the lobby the
    // difference is negative, so nothing is reported.
    double silentSeconds = std::min<double>(m_transport->SecondsSincePeerPacket(), m_now - m_lobbySince);
    if (silentSeconds >= LobbySilenceSeconds) NotePeerUnreachable();
}
