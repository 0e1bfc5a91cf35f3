#include "localmp/session/LocalMpSessionService.h"

#include "engine/data/Text.h"
#include "online/AsyncGameManager.h"

#include <algorithm>

// a longer frame counts as this number of seconds, so that it doesn't let timers run out
constexpr double MaxTickStepSeconds = 0.25;
constexpr double EndedAcknowledgeTimeoutSeconds = 20.0;

template <class Listener, class... Args>
void LocalMpSessionService::ListenTo(Event<Args...>& event, Listener& listener, void (Listener::*handler)(Args...))
{
    m_connections.push_back(event.Connect([&listener, handler](Args... args) { (listener.*handler)(args...); }));
}

LocalMpSessionService::LocalMpSessionService(std::unique_ptr<ILocalTransport> transport, LocalMpHooks hooks,
                                             LocalMpVersionGate versionGate)
    : m_transport(std::move(transport)), m_hooks(std::move(hooks)), m_versionGate(std::move(versionGate))
{
    using Self = LocalMpSessionService;
    ListenTo(m_transport->OnPeerDiscovered, m_peers, &PeerList::Add);
    ListenTo(m_transport->OnPeerWithdrawn, m_peers, &PeerList::Withdraw);
    ListenTo(m_transport->OnRefusedByHost, *this, &Self::OnRefusedByHost);
    ListenTo(m_transport->OnConnected, *this, &Self::OnConnected);
    ListenTo(m_transport->OnDisconnected, *this, &Self::OnDisconnected);
    ListenTo(m_transport->OnReliableReceived, *this, &Self::OnMessage);
    ListenTo(m_transport->OnUnreliableReceived, *this, &Self::OnMessage);
    ListenTo(m_transport->OnTransportError, *this, &Self::SetError);
    ListenTo(AsyncGameManager::OnAsyncUserName, *this, &Self::OnLocalName);
    if (ILocalJoinQueue* queue = m_transport->JoinQueue()) {
        ListenTo(queue->OnJoinRequestQueued, *this, &Self::OnJoinRequestQueued);
        ListenTo(queue->OnJoinRequestWithdrawn, *this, &Self::OnJoinRequestWithdrawn);
    }
}

LocalMpSessionService::~LocalMpSessionService() = default;

void LocalMpSessionService::Dispose()
{
    m_isDisposed = true;
    m_connections.clear();
    m_transport->Disconnect();
}

void LocalMpSessionService::Tick(double frameSeconds)
{
    if (m_isDisposed) return;
    m_now += std::min(frameSeconds, MaxTickStepSeconds);
    TickWait();
    TickApproval();
    TickRematchWait();
    TickLobbyWait();
    TickJoinQueue();
    TickLockstepLocalEnd();
    TickEnded();
    if (m_state == LocalMpSessionState::Discovering) m_peers.DropSilent();
    TickKeepalives();
    TickPause();
    m_transport->Tick(); // messages from the other device are handled here
    if (!m_isDisposed) TickLobbySilence();
}

// --- How it stands

LocalMpRole LocalMpSessionService::Role() const
{
    return m_isLockstep ? LocalMpRole::Lockstep : IsHost() ? LocalMpRole::Simulator : LocalMpRole::Presenter;
}

bool LocalMpSessionService::IsIn(std::initializer_list<LocalMpSessionState> states) const
{
    return std::ranges::find(states, m_state) != states.end();
}

void LocalMpSessionService::SetState(LocalMpSessionState state)
{
    if (std::exchange(m_state, state) == state) return;
    SyncJoinQueue();
    OnStateChanged(state);
}

void LocalMpSessionService::SetError(const std::string& message)
{
    m_lastError = message;
    OnError(message);
}

void LocalMpSessionService::Track(std::string_view event, const std::string& fields) const
{
    if (m_hooks.Track) m_hooks.Track(event, fields);
}

std::string LocalMpSessionService::TransportLabel() const { return Text::ToLower(EnumText(m_transport->Kind())); }

// --- The end

void LocalMpSessionService::CloseLink()
{
    RefuseQueued("quit", "host_left");
    m_isClosingLink = true;
    m_transport->Disconnect();
    m_transport->StopDiscovery();
    m_isClosingLink = false;
}

void LocalMpSessionService::EnterEnded(const std::string& status)
{
    m_wait.reset(); // the wait for the other device is over
    m_after.rematchUntil = Never;
    m_info.StatusMessage = status;
    m_endedUntil = m_now + EndedAcknowledgeTimeoutSeconds;
    SetState(LocalMpSessionState::Ended);
}

void LocalMpSessionService::HoldEnded()
{
    if (m_state == LocalMpSessionState::Ended) m_endedUntil = Never;
}

void LocalMpSessionService::AcknowledgeEnded()
{
    if (m_state == LocalMpSessionState::Ended) SetState(LocalMpSessionState::Idle);
}

void LocalMpSessionService::TickEnded()
{
    if (m_now >= m_endedUntil) AcknowledgeEnded();
}
