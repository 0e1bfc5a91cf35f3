// After a match: the rematch, or the end of the session.
#include "localmp/session/LocalMpSessionService.h"

using namespace LocalMpProtocol;
using enum LocalMpSessionState;

constexpr double RematchWaitTimeoutSeconds = 30.0;
constexpr const char* RematchRejectedReason = "rejected";

/// Deletes the state of the last match. The lobby, its fighters and the plan of the match stay.
void LocalMpSessionService::ForgetMatch()
{
    m_match = {};
    m_after = {};
    for (Player* player : {&m_local, &m_remote}) player->wantsRematch = player->declinedRematch = false;
}

void LocalMpSessionService::TrackRematch(const std::string& fields) const
{
    Track("localmp_rematch", "session_id=" + m_info.SessionId + ";" + fields);
}

void LocalMpSessionService::EndMatchReturnToLobby()
{
    // Whether the link to the other device is lost. The match is over, so the session then ends at once, instead of
    // waiting for the link.
    const bool isAlone = StalledFromMatch();
    if ((m_state != InMatch && !isAlone) || !m_match.isCompleted || m_match.isEnded) return;
    if (isAlone || m_local.declinedRematch || m_after.peerClosed) return CloseAfterMatch();
    ForgetMatch();
    m_after.isLobby = true;
    m_info.StatusMessage = "Match over — rematch or leave";
    SetState(Connected);
}

void LocalMpSessionService::CloseAfterMatch()
{
    if (!m_after.peerClosed) SendQuit(MatchOverReason);
    m_info.LocalEndReason = MatchOverReason;
    m_after = {};
    m_local.isReady = m_remote.isReady = false;
    CloseLink();
    EnterEnded("Match over");
    AcknowledgeEnded(); // the player needn't be told why the session ended
}

/// Lets the other player leave after a match that has a winner, for whatever reason. Returns false if there is no such
/// match.
bool LocalMpSessionService::QuitAfterMatch()
{
    if (IsPostMatchLobby()) {
        m_after.peerClosed = true;
        CloseAfterMatch();
        return true;
    }
    if ((m_state != InMatch && !StalledFromMatch()) || !m_match.isCompleted || m_match.isEnded) return false;
    m_after.peerClosed = true;
    m_remote.wantsRematch = false;
    m_remote.declinedRematch = true;
    CloseLink(); // closes the link, since a host without an opponent would let others join
    if (m_local.wantsRematch) ResolveRematchWait("declined");
    OnReadyChanged();
    return true;
}

// --- Asking

void LocalMpSessionService::SendRematch(RematchPayload rematch)
{
    rematch.deviceName = m_info.LocalDeviceName;
    rematch.sessionId = m_info.SessionId;
    SendControl(rematch);
    m_transport->FlushSends();
}

void LocalMpSessionService::RequestRematch()
{
    if (m_wait) return SetError("Cannot rematch while reconnecting");
    if (!IsLobby() && m_state != InMatch) return SetError("Rematch only on a live session");
    m_after.rematchDeclineReason.clear();
    if (m_remote.declinedRematch) return ResolveRematchWait("declined");
    m_local.wantsRematch = true;
    m_after.rematchUntil = m_remote.wantsRematch ? Never : m_now + RematchWaitTimeoutSeconds;
    SendRematch({.wantsRematch = true});
    if (m_hooks.OnRematchRequested) m_hooks.OnRematchRequested(m_info.SessionId);
    TrackRematch("who=local");
    m_info.StatusMessage = m_remote.wantsRematch ? "Rematch — both agreed" : "Rematch requested — waiting for peer…";
    OnReadyChanged();
    EnterRematchLobbyIfBothWant();
}

void LocalMpSessionService::DeclineRematch(bool rejected)
{
    if (!m_greeting.isComplete) return;
    m_local.wantsRematch = false;
    m_local.declinedRematch = true;
    m_after.rematchUntil = Never;
    SendRematch({.rejected = rejected});
    TrackRematch(rejected ? "who=local;wants=false;rejected=true" : "who=local;wants=false");
    if (IsPostMatchLobby()) CloseAfterMatch();
}

void LocalMpSessionService::TickRematchWait()
{
    if (m_now < m_after.rematchUntil) return;
    ResolveRematchWait("timeout");
    SendRematch({.withdrawn = true});
    TrackRematch("who=local;wants=false;withdrawn=true");
}

/// Ends the wait for the other player's answer: there will be no rematch.
void LocalMpSessionService::ResolveRematchWait(const std::string& reason)
{
    if (!m_after.rematchDeclineReason.empty()) return;
    m_after.rematchDeclineReason = reason;
    m_after.rematchUntil = Never;
    m_local.wantsRematch = false;
    m_info.StatusMessage = reason == "timeout"               ? "No answer — they did not rematch"
                           : reason == RematchRejectedReason ? "Rematch rejected"
                                                             : "Opponent left — no rematch";
    TrackRematch("outcome=" + reason);
    OnReadyChanged();
}

// --- Being asked

void LocalMpSessionService::OnRematch(const RematchPayload& rematch)
{
    if (!rematch.wantsRematch) return OnNoRematch(rematch);
    if (m_state == Connected || m_local.declinedRematch) return RefuseUnagreed("Rematch");
    m_remote.declinedRematch = false;
    m_remote.wantsRematch = true;
    TrackRematch("who=remote");
    m_info.StatusMessage = m_local.wantsRematch ? "Rematch — both agreed" : "Peer wants rematch — press REMATCH";
    OnReadyChanged();
    EnterRematchLobbyIfBothWant();
}

void LocalMpSessionService::OnNoRematch(const RematchPayload& rematch)
{
    if (m_state == RematchLobby) {
        TrackRematch(std::string("outcome=abandoned;withdrawn=") + (rematch.withdrawn ? "True" : "False"));
        SendQuit("rematch_refused");
        return EndWithoutWinner(StatusForPeerQuit("rematch_refused"));
    }
    m_remote.wantsRematch = false;
    if (rematch.withdrawn) return OnReadyChanged();
    m_remote.declinedRematch = true;
    if (m_local.wantsRematch) ResolveRematchWait(rematch.rejected ? RematchRejectedReason : "declined");
}

// --- Both want it

void LocalMpSessionService::EnterRematchLobbyIfBothWant()
{
    if (!m_local.wantsRematch || !m_remote.wantsRematch) return;
    ForgetMatch();
    m_wait.reset();
    m_local.isReady = m_remote.isReady = true;
    ReportPause(false);
    m_info.StatusMessage = "Rematch agreed — restarting fight…";
    SetState(RematchLobby);
    OnRematchLobby();
    OnReadyChanged();
}

void LocalMpSessionService::StartRematchNow()
{
    if (!IsHost() || !IsLobby()) return;
    ForgetMatch();
    m_local.isReady = m_remote.isReady = true;
    SetState(ReadyCheck);
    TryHostStartMatch();
}
