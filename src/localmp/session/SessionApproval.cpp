// How a host decides who may join.
#include "localmp/protocol/PeerNames.h"
#include "localmp/session/LocalMpLockstepCapability.h"
#include "localmp/session/LocalMpSessionService.h"

#include <algorithm>

using namespace LocalMpProtocol;
using enum LocalMpSessionState;

constexpr double JoinApprovalTimeoutSeconds = 30.0;
constexpr double AdmittedJoinTimeoutSeconds = 15.0;
constexpr const char* LeftBeforeAnswerStatus = "The other player left before you answered";

void LocalMpSessionService::TrackJoinRequest(const std::string& answer) const
{
    Track("localmp_join_request", "answer=" + answer);
}

// Takes effect at once: if asking is switched off while others wait outside, SyncJoinQueue refuses
// them, unless one of them is being admitted.
void LocalMpSessionService::SetRequireJoinApproval(bool asks)
{
    m_asksBeforeJoin = asks;
    SyncJoinQueue();
}

void LocalMpSessionService::TickApproval()
{
    if (m_now >= m_greeting.approvalUntil) DeclineJoinRequest("declined_timeout");
    // One deadline serves two waits: for the greeting of a joiner who has just connected, and for
    // an admitted player to come in. OnHello lifts it when an acceptable greeting arrives.
    if (m_now < m_greeting.until) return;
    if (AdmittingJoinRequest())
        FailAdmission();
    else
        // the joiner hasn't sent a greeting in time, so the host waits for another joiner
        DropPeerAndHost(HostingStatus());
}

// --- One who has come in, and waits for the player's answer

void LocalMpSessionService::BeginApproval()
{
    const std::string& name = m_info.PeerDeviceName;
    m_greeting.approvalUntil = m_now + JoinApprovalTimeoutSeconds;
    m_info.StatusMessage = (name.empty() ? "Someone" : name) + " wants to play";
    SetState(AwaitingApproval);
    TrackJoinRequest("pending");
    OnJoinRequest();
}

bool LocalMpSessionService::AcceptJoinRequest()
{
    if (m_state != AwaitingApproval) return false;
    m_greeting.approvalUntil = Never;
    // The joiner stays in Connecting until this answer arrives, so it is sent before this device
    // enters the lobby.
    AnswerHello();
    CompleteHandshake();
    TrackJoinRequest("accepted");
    return true;
}

// The reason must not be empty: AnswerHello takes an empty one for a yes, and the joiner would
// enter the lobby.
bool LocalMpSessionService::DeclineJoinRequest(const std::string& reason)
{
    if (m_state != AwaitingApproval) return false;
    AnswerHello(reason);
    TrackJoinRequest(reason);
    return DropPeerAndHost(HostingStatus());
}

void LocalMpSessionService::RefuseForRollback(const std::string& why)
{
    // A copy, since DropPeerAndHost clears the name before RollbackRefused needs it.
    std::string name = m_info.PeerDeviceName;
    AnswerHello(LocalMpLockstepCapability::RollbackIncompatibleReason);
    TrackJoinRequest(LocalMpLockstepCapability::RollbackIncompatibleReason);
    DropPeerAndHost(HostingStatus());
    LocalMpLockstepCapability::RollbackRefused(name, why);
}

void LocalMpSessionService::NoteLeftBeforeAnswer()
{
    // If the player hasn't been asked yet, nobody needs to hear that the joiner has left, so the
    // usual hosting status returns.
    if (m_state != AwaitingApproval) return static_cast<void>(DropPeerAndHost(HostingStatus()));
    TrackJoinRequest("withdrawn");
    DropPeerAndHost(LeftBeforeAnswerStatus);
}

// Sends the joiner away and goes back to hosting in the same session. False if the transport
// couldn't go on hosting; the session has then ended.
bool LocalMpSessionService::DropPeerAndHost(const std::string& status)
{
    // While this is set, OnDisconnected returns at once. Otherwise a disconnect reported during
    // the call would be handled as a lost link.
    m_isClosingLink = true;
    bool goesOn = m_transport->DropPeerKeepHosting();
    m_isClosingLink = false;
    m_greeting = {};
    m_wait.reset();
    m_remote = {};
    m_info.PeerDeviceName = m_info.PeerAccountDisplayName = m_info.PeerEndReason = m_info.LocalEndReason = "";
    if (goesOn) {
        m_info.StatusMessage = status;
        SetState(Hosting);
        // Comes after the state and the greeting have been reset, since both decide whether
        // requests may queue again.
        SyncJoinQueue();
    } else {
        EnterEnded("Stopped hosting");
    }
    return goesOn;
}

// --- Those who wait outside, where the link has room for them

void LocalMpSessionService::SyncJoinQueue()
{
    ILocalJoinQueue* queue = m_transport->JoinQueue();
    if (!queue) return;
    // Requests may wait only while the host is free to choose. As TickJoinQueue calls this too, a
    // host that leaves Hosting in some other way also refuses those who still wait.
    queue->QueueJoinRequests = IsHost() && m_asksBeforeJoin && m_state == Hosting && !AdmittingJoinRequest();
    if (!queue->QueueJoinRequests && !AdmittingJoinRequest()) RefuseQueued("quit", "host_left");
}

std::vector<LocalJoinRequest> LocalMpSessionService::JoinRequests() const
{
    std::vector<LocalJoinRequest> requests;
    for (const QueuedJoin& queued : m_joinRequests) requests.push_back(queued.Request);
    return requests;
}

void LocalMpSessionService::OnJoinRequestQueued(const LocalJoinRequest& request)
{
    // A request that is announced again keeps its first deadline.
    if (request.Id.empty() || FindRequest(request.Id) != m_joinRequests.end()) return;
    if (!m_transport->JoinQueue()->QueueJoinRequests)
        return m_transport->JoinQueue()->RefuseJoinRequest(request.Id, "host_busy");
    m_joinRequests.push_back({request, m_now + JoinApprovalTimeoutSeconds});
    m_joinRequests.back().Request.DisplayName = PeerNames::Clean(request.DisplayName);
    TrackJoinRequest("pending");
    JoinRequestsChanged();
}

void LocalMpSessionService::OnJoinRequestWithdrawn(const std::string& requestId)
{
    auto gone = FindRequest(requestId);
    if (gone == m_joinRequests.end()) return;
    m_joinRequests.erase(gone);
    TrackJoinRequest("withdrawn");
    JoinRequestsChanged();
}

std::vector<LocalMpSessionService::QueuedJoin>::iterator LocalMpSessionService::FindRequest(const std::string& id)
{
    return std::ranges::find(m_joinRequests, id, [](const QueuedJoin& queued) { return queued.Request.Id; });
}

bool LocalMpSessionService::AcceptQueuedJoinRequest(const std::string& requestId)
{
    ILocalJoinQueue* queue = m_transport->JoinQueue();
    auto chosen = FindRequest(requestId);
    if (!queue || !queue->QueueJoinRequests || chosen == m_joinRequests.end()) return false;
    // A copy, because the caller's string may belong to the entry that is erased below.
    std::string id = requestId;
    // OnHello finds this id when the admitted player's greeting arrives, and then doesn't ask the
    // host a second time.
    m_greeting.admittedId = id;
    m_greeting.until = m_now + AdmittedJoinTimeoutSeconds;
    m_info.PeerDeviceName = chosen->Request.DisplayName;
    m_joinRequests.erase(chosen);
    // The chosen request has left the list by now, so it isn't refused along with the others.
    RefuseQueued("declined", "declined_other");
    SyncJoinQueue();
    if (!queue->AdmitJoinRequest(id)) {
        FailAdmission();
        return false;
    }
    TrackJoinRequest("accepted");
    JoinRequestsChanged();
    return true;
}

void LocalMpSessionService::DeclineAllQueuedJoinRequests() { RefuseQueued("declined", "declined"); }

void LocalMpSessionService::RefuseQueued(const std::string& reason, const std::string& answer,
                                         const std::function<bool(const QueuedJoin&)>& which)
{
    // The requests are taken off the list before the transport and the listeners are told, so that
    // neither finds a refused request in it or disturbs this loop by changing it.
    std::vector<QueuedJoin> refused;
    std::ranges::copy_if(m_joinRequests, std::back_inserter(refused), which);
    // TickJoinQueue comes here even when no deadline has passed, and listeners should hear of real
    // changes only.
    if (refused.empty()) return;
    std::erase_if(m_joinRequests, which);
    for (const QueuedJoin& queued : refused) {
        m_transport->JoinQueue()->RefuseJoinRequest(queued.Request.Id, reason);
        TrackJoinRequest(answer);
    }
    JoinRequestsChanged();
}

void LocalMpSessionService::TickJoinQueue()
{
    SyncJoinQueue();
    // A request queued at second 100 has the deadline 130 and is refused in the first tick at or
    // after it.
    RefuseQueued("declined_timeout", "declined_timeout",
                 [now = m_now](const QueuedJoin& queued) { return now >= queued.Deadline; });
}

void LocalMpSessionService::FailAdmission()
{
    TrackJoinRequest("admit_failed");
    // If hosting has stopped as well, the session has ended, and there is no queue left to report
    // on.
    if (!DropPeerAndHost(LeftBeforeAnswerStatus)) return;
    JoinRequestsChanged();
    JoinAdmitFailed();
}

bool LocalMpSessionService::AwaitingHostApproval() const
{
    ILocalJoinQueue* queue = m_transport->JoinQueue();
    // The joiner may have asked in two ways: by its greeting over an open link, or by a request
    // that waits in the host's queue.
    bool hasAsked = m_greeting.isSent || (queue && queue->AwaitingAdmission());
    return !IsHost() && m_state == Connecting && !m_greeting.isComplete && hasAsked;
}
