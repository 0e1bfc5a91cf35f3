// Pauses, silence, lost links, and players who leave.
#include "engine/data/Text.h"
#include "localmp/session/LocalMpQaSwitches.h"
#include "localmp/session/LocalMpSessionService.h"
#include "localmp/session/MatchEndings.h"

using namespace LocalMpProtocol;
using enum LocalMpSessionState;

constexpr double PauseTimeoutSeconds = 60.0;
constexpr double PauseKeepaliveIntervalSeconds = 0.25;
constexpr double LobbyKeepaliveIntervalSeconds = 0.5;
constexpr double LobbyGiveUpSeconds = 15.0;
constexpr double GiveUpSeconds = 60.0;

// --- Pauses

void LocalMpSessionService::SetPaused(bool paused)
{
    // Whether the fight is over on this device, which then only waits for the host's result.
    const bool isOverHere = m_match.localEnd.has_value();
    if (!CanPause(paused) || (paused && isOverHere)) return;
    SendControl(PausePayload{paused, m_info.LocalDeviceName}, paused ? MessageType::Pause : MessageType::Resume);
    m_transport->FlushSends();
    ApplyPause(paused, true);
}

/// Whether the match can be paused now, or the pause can end. No player can pause a match that is decided.
bool LocalMpSessionService::CanPause(bool paused) const
{
    return m_match.isPaused != paused && (paused ? m_state == InMatch && IsUndecided() : !m_match.isEnded);
}

void LocalMpSessionService::ApplyPause(bool paused, bool isHere)
{
    if (!CanPause(paused)) return;
    m_match.isPaused = paused;
    if (paused) {
        m_match.isPausedHere = isHere;
        m_match.pausedAt = DateTime::UtcNow();
        m_match.keepalivesAtPause = m_pauseKeepalives;
    }
    m_info.StatusMessage = !paused ? "In match" : isHere ? "Paused" : "Paused (peer)";
    ReportPause(paused);
}

void LocalMpSessionService::ReportPause(bool paused)
{
    if (m_hooks.OnPauseChanged) m_hooks.OnPauseChanged(paused);
    OnPauseChanged(paused);
}

double LocalMpSessionService::PauseSecondsLeft() const
{
    if (!m_match.isPaused) return 0.0;
    // Seconds since the pause began, including the time in which the game was asleep.
    double elapsed = (DateTime::UtcNow() - m_match.pausedAt).TotalSeconds();
    return std::clamp(PauseTimeoutSeconds - elapsed, 0.0, PauseTimeoutSeconds);
}

void LocalMpSessionService::TickPause()
{
    if (!m_match.isPaused || !IsUndecided() || !IsIn({InMatch, Reconnecting}) || PauseSecondsLeft() > 0.0) return;
    Track("localmp_pause_timeout", m_match.isPausedHere ? "who=local" : "who=remote");
    SendQuit(PauseTimeoutReason);
    EndByPause();
}

void LocalMpSessionService::EndByPause()
{
    if (m_match.localEnd) return QuitDecidedMatch();
    m_match.hasPauseTimedOut = true;
    EndWithoutWinner((m_match.isPausedHere ? MatchEndings::PausedTooLong : MatchEndings::OpponentPausedTooLong).status);
}

// --- Leaving

std::string LocalMpSessionService::StatusForPeerQuit(std::string_view reason)
{
    struct Status
    {
        std::string_view reason;
        const char* text;
    };
    static constexpr Status all[] = {
        {"declined", "Host declined the match"},
        {"host_busy", "The host is busy with another request"},
        {"declined_timeout", "The host did not answer"},
        {MatchSettingsReason, MatchEndings::SettingsDiffer.status},
        {DesyncReason, MatchEndings::SyncLost.status},
        {FightersReason, MatchEndings::VersionsDiffer.status},
        {"timeout", MatchEndings::TookTooLong.status},
        {"fight_timeout", MatchEndings::ChoseTooLong.status},
        {"select_timeout", MatchEndings::ChoseTooLong.status},
    };
    for (const Status& status : all)
        if (status.reason == reason) return status.text;
    return MatchEndings::OpponentLeft.status;
}

void LocalMpSessionService::SendQuit(const std::string& reason)
{
    if (!m_transport->PeerReachable()) return;
    SendControl(QuitPayload{m_info.LocalDeviceName, reason});
    m_transport->FlushSends();
}

void LocalMpSessionService::QuitMatch()
{
    if (m_match.isEnded) return;
    if (m_match.localEnd) return QuitDecidedMatch();
    if (m_match.isCompleted) return CloseAfterMatch(); // the match has a winner already, who stays the winner
    bool wasWaiting = m_wait.has_value();
    SendQuit("quit");
    EndWithoutWinner("You left — no winner", true, wasWaiting);
}

/// Leaves a match that is decided. The winner's device may be a few steps behind, so the loser's device tells it about
/// the win.
void LocalMpSessionService::QuitDecidedMatch()
{
    const bool isBeaten = m_match.localEnd->end.p1Won != IsHost();
    SettleLocalEnd();
    if (isBeaten) SendQuit(BeatenReason);
    m_after.peerClosed = isBeaten;
    CloseAfterMatch();
}

void LocalMpSessionService::QuitSession(const std::string& reason)
{
    if (m_state == InMatch && !m_match.isEnded) return QuitMatch();
    if (IsIn({Idle, Ended})) return;
    m_wait.reset();
    SendQuit(reason);
    CloseLink();
    EnterEnded("Session ended");
    Track("localmp_quit", "who=local");
    Track("localmp_end", "reason=quit");
}

void LocalMpSessionService::OnQuit(const std::string& reason)
{
    if (IsIn({Idle, Ended})) return;
    if (IsIn({Hosting, AwaitingApproval})) return NoteLeftBeforeAnswer();
    m_info.PeerEndReason = reason;
    if (reason == BeatenReason && BothFightLoaded()) NoteDecided(IsHost());
    SettleLocalEnd();
    if (QuitAfterMatch()) return;
    if (reason == PauseTimeoutReason) return EndByPause();
    EndWithoutWinner(StatusForPeerQuit(reason));
}

void LocalMpSessionService::EndWithoutWinner(const std::string& status, bool isLocalQuit, bool onLostLink)
{
    if (std::exchange(m_match.isEnded, true)) return;
    m_match.isPaused = false;
    m_wait.reset();
    m_local.isReady = m_remote.isReady = false;
    m_info.StatusMessage = status;
    m_info.LocalEndedMatch = isLocalQuit;
    m_info.LocalEndedOnLostLink = isLocalQuit && onLostLink;
    OnOpponentLeft(status);
    if (m_hooks.OnMatchEnded) m_hooks.OnMatchEnded({m_info.SessionId, LocalMpMatchEndReason::Quit, false});
    Track("localmp_quit", isLocalQuit ? "who=local" : "who=remote");
    Track("localmp_end", "reason=quit;has_winner=false");
    // code that was told of the end has begun a new session already, and the link now belongs to that one
    if (!m_match.isEnded) return;
    CloseLink();
    EnterEnded(status);
}

void LocalMpSessionService::EndMatchByTimeout(double seconds)
{
    if (!IsHost() || m_state != InMatch || !IsUndecided() || m_match.localEnd) return;
    Track("localmp_timeout", Text::Format("seconds={0:0}", seconds));
    SendQuit("timeout");
    EndWithoutWinner(StatusForPeerQuit("timeout"));
}

void LocalMpSessionService::EndLockstepMatchDesync(int frame) { EndLockstepMatch("desync", frame, DesyncReason); }
void LocalMpSessionService::EndLockstepMatchFightersDiffer() { EndLockstepMatch("fighters_differ", 0, FightersReason); }

void LocalMpSessionService::RefuseMatch()
{
    if (m_state != InMatch) return EndLobby(ReasonOfEnd(MatchSettingsReason));
    EndLockstepMatch("refused", 0, MatchSettingsReason);
}

/// The reason that the players are told for the session's end. If the two devices have different versions of the game,
/// it is always that, since another attempt wouldn't help.
std::string LocalMpSessionService::ReasonOfEnd(const std::string& reason) const
{
    const HelloPayload own = LocalHello(), &theirs = m_greeting.theirs;
    const bool areAlike = own.buildGuid == theirs.buildGuid && own.packages == theirs.packages;
    return areAlike ? reason : FightersReason;
}

void LocalMpSessionService::EndLockstepMatch(const std::string& event, int frame, const std::string& why)
{
    if (!m_isLockstep || m_state != InMatch || !IsUndecided() || m_match.localEnd) return;
    Track("localmp_lockstep_" + event, "frame=" + std::to_string(frame));
    const std::string reason = ReasonOfEnd(why);
    m_info.LocalEndReason = reason;
    SendQuit(reason);
    EndWithoutWinner(StatusForPeerQuit(reason));
}

// --- Staying in touch

/// Whether the fight stands still until messages arrive from the other device again.
bool LocalMpSessionService::IsFrozen() const { return m_wait && m_wait->isBySilence && IsUndecidedLockstepFight(); }

void LocalMpSessionService::TickKeepalives()
{
    bool isInLobby = IsTalkativeLobby(m_wait && m_wait->isBySilence ? m_wait->before : m_state);
    bool isPaused = m_match.isPaused && m_isLockstep && !m_match.isEnded && m_transport->PeerReachable();
    SendKeepalive(isInLobby, m_nextLobbyKeepaliveAt, LobbyKeepaliveIntervalSeconds, MessageType::LobbyKeepalive);
    SendKeepalive(isPaused || IsFrozen(), m_nextPauseKeepaliveAt, PauseKeepaliveIntervalSeconds,
                  MessageType::PauseKeepalive);
}

void LocalMpSessionService::SendKeepalive(bool isOwed, double& next, double interval, MessageType type)
{
    if (!isOwed) next = 0.0;
    if (!isOwed || m_now < next) return;
    next = m_now + interval;
    m_transport->SendUnreliable(ChannelFight, Build(type));
}

void LocalMpSessionService::NotePeerUnreachable()
{
    if (!m_isDisposed && !m_match.isEnded && !m_wait && (IsLobby() || m_state == InMatch)) BeginWait(true);
}

void LocalMpSessionService::NotePeerResponsive()
{
    if (!m_wait || !m_wait->isBySilence) return;
    LocalMpSessionState before = m_wait->before;
    m_wait.reset();
    if (m_state != Reconnecting) return;
    if (before == InMatch) m_info.StatusMessage = "In match";
    SetState(before);
}

// --- A lost link

bool LocalMpSessionService::IsUndecidedLockstepFight() const
{
    return m_isLockstep && !m_match.isCompleted && (m_state == InMatch || StalledFromMatch());
}

void LocalMpSessionService::BeginWait(bool isBySilence)
{
    bool isFightLive = m_state == InMatch && IsFightLiveProbe && IsFightLiveProbe();
    double seconds = isFightLive ? Never : IsTalkativeLobby(m_state) ? LobbyGiveUpSeconds : GiveUpSeconds;
    m_wait = {.before = m_state,
              .until = m_now + seconds,
              .isBySilence = isBySilence,
              .beganPaused = m_match.isPaused,
              .nextRedialAt = m_now + LocalMpQaSwitches::Get().ReconnectRetrySeconds};
    m_info.StatusMessage =
        isFightLive ? "Reconnecting…" : Text::Format("Waiting for opponent… (up to {0:0}s)", seconds);
    Track("localmp_disconnect", "during_reconnect=true;window_s=" + (isFightLive ? "none" : Text::Exact(seconds)));
    SetState(Reconnecting);
}

void LocalMpSessionService::TickWait()
{
    if (!m_wait) return;
    if (m_now >= m_wait->until) return GiveUpWaiting();
    if (LocalMpQaSwitches::Get().AutoReconnectEnabled && CanReconnect() && m_now >= m_wait->nextRedialAt) {
        m_wait->nextRedialAt = m_now + LocalMpQaSwitches::Get().ReconnectRetrySeconds;
        RequestReconnect();
    }
}

void LocalMpSessionService::GiveUpWaiting()
{
    if (StalledFromMatch() && m_match.isCompleted) return CloseAfterMatch();
    if (StalledFromMatch())
        return EndWithoutWinner(
            (m_wait->beganPaused ? MatchEndings::OpponentGoneInPause : MatchEndings::ConnectionLost).status);
    m_wait.reset();
    EndLost("Reconnect timed out");
}

void LocalMpSessionService::EndLost(const std::string& status)
{
    m_local.isReady = m_remote.isReady = false;
    Track("localmp_end", "reason=disconnect_timeout");
    CloseLink();
    EnterEnded(status);
}

void LocalMpSessionService::OnDisconnected()
{
    if (m_isClosingLink || IsIn({Idle, Ended}) || m_match.isEnded) return;
    // if the fight has ended on this device, its result now becomes that of the match: the lost link doesn't matter any
    // more
    TickLockstepLocalEnd();
    if (IsUndecidedLockstepFight()) { // a lockstep match can't go on, since the players' latest presses are lost
        Track("localmp_disconnect",
              std::string("during_reconnect=") + (m_wait ? "true" : "false") + ";lockstep_end=true");
        EndWithoutWinner(MatchEndings::ConnectionLost.status);
    } else if (m_wait) {
        // Until now, this device has only waited for a message. As the link is lost, a message can't end the wait any
        // more: the link must be established again.
        m_wait->isBySilence = false;
    } else if (m_after.peerClosed) {
        return;
    } else if (AdmittingJoinRequest()) {
        FailAdmission();
    } else if (IsIn({Hosting, AwaitingApproval})) {
        NoteLeftBeforeAnswer();
    } else if (IsLobby() || m_state == InMatch) {
        BeginWait(false);
        // closes the link after a lockstep match with a winner: both players know the winner, and a host without an
        // opponent would let others join
        if (m_isLockstep && m_match.isCompleted) CloseLink();
    } else {
        Track("localmp_disconnect", "during_reconnect=false");
        EndLost("Disconnected");
    }
}

/// Continues a match when the other device is connected again. Only a fight that the host alone computes can go on.
void LocalMpSessionService::ResumeLink()
{
    bool wasInMatch = StalledFromMatch(), wasLockstep = IsUndecidedLockstepFight();
    m_wait.reset();
    Track("localmp_disconnect", "during_reconnect=true;recovered=true");
    if (wasInMatch && m_match.isCompleted && IsHost() && m_sentEnd.sessionId == m_info.SessionId)
        SendControl(m_sentEnd);
    if (wasInMatch && m_match.isCompleted) {
        // the other device also notices that the link has ended, so it won't return to the lobby
        m_after.peerClosed = true;
        return CloseAfterMatch();
    }
    if (wasLockstep) return EndWithoutWinner(MatchEndings::ConnectionLost.status);
    m_greeting.isResuming = wasInMatch;
    m_greeting.isSent = m_greeting.isComplete = false;
    m_local.isReady = m_remote.isReady = false;
    SetState(IsHost() ? Hosting : Connecting);
    OnConnected();
    m_info.StatusMessage = "Reconnected — handshaking…";
}

bool LocalMpSessionService::RequestReconnect()
{
    return !m_isDisposed && !IsUndecidedLockstepFight() && m_transport->TryReconnect();
}

bool LocalMpSessionService::RequestLinkRetry()
{
    if (IsFrozen()) m_nextPauseKeepaliveAt = 0.0; // asks for a sign of life at once, since the link may still work
    return CanReconnect() && RequestReconnect();
}
