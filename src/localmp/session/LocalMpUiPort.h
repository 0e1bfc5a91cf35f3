// What a lobby's screen hears of its session: a handful of events. What the player wants, it asks of the session
// itself.
#pragma once

#include "localmp/session/LocalMpSessionService.h"

class LocalMpUiPort
{
public:
    explicit LocalMpUiPort(LocalMpSessionService& session);

    LocalMpSessionService& Session;
    /// As they were when PeerListChanged came.
    const std::vector<DiscoveredPeer>& DiscoveredPeers() const { return m_peers; }

    Event<> StateChanged; // anything that the screen shows
    Event<> PeerListChanged;
    Event<> JoinRequested, JoinRequestsChanged, JoinAdmitFailed;
    Event<const std::string&> OpponentLeft, JoinDeclined; // why

private:
    std::vector<DiscoveredPeer> m_peers;
    std::vector<Connection> m_connections;
};
