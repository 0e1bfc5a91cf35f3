/*
 * Condenses the session's events for a screen: four of them merge into StateChanged, the others
 * are raised again one to one.
 */
#include "localmp/session/LocalMpUiPort.h"

LocalMpUiPort::LocalMpUiPort(LocalMpSessionService& session) : Session(session), m_peers(session.DiscoveredPeers())
{
    // Keeps only a reference to the target, which must outlive the connection; here, each target
    // is a member of this port.
    auto pass = [this]<class... Args>(Event<Args...>& from, const Event<Args...>& to) {
        m_connections.push_back(from.Connect([&to](Args... args) { to(args...); }));
    };
    // Drops the arguments, even an error's text.
    auto tell = [this]<class... Args>(Event<Args...>& from) {
        m_connections.push_back(from.Connect([this](Args...) { StateChanged(); }));
    };
    tell(session.OnStateChanged);
    tell(session.OnError);
    tell(session.OnReadyChanged);
    tell(session.OnCharacterLockChanged);
    pass(session.OnOpponentLeft, OpponentLeft);
    pass(session.OnJoinRequest, JoinRequested);
    pass(session.OnJoinDeclined, JoinDeclined);
    pass(session.JoinRequestsChanged, JoinRequestsChanged);
    pass(session.JoinAdmitFailed, JoinAdmitFailed);
    m_connections.push_back(session.OnPeerListChanged.Connect([this](const DiscoveredPeer*) {
        // Copied first, so that handlers of PeerListChanged find the new list.
        m_peers = Session.DiscoveredPeers();
        PeerListChanged();
    }));
}
