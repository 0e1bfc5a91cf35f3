// The link between the two devices of a local match, independent of what carries it: one device hosts, the other one
// joins.
//
// Everything happens on the main thread. Events are raised within Tick, or within the call that caused them; their
// bytes are only valid during the call. A handler may call the transport, but must not destroy it. Failures are
// reported by OnTransportError. Destroying a transport closes its link.
#pragma once

#include "engine/base/Event.h"
#include "localmp/transports/DiscoveredPeer.h"
#include "localmp/transports/LocalTransportConfig.h"

#include <string_view>

class ILocalJoinQueue;

class ILocalTransport
{
public:
    virtual ~ILocalTransport() = default;

    virtual LocalTransportKind Kind() const = 0;
    /// The queue in which joiners wait until the host's player has decided; null if this kind of link has none.
    virtual ILocalJoinQueue* JoinQueue() { return nullptr; }

    // --- Finding each other

    /// Listens for one joiner, and announces the host if the link can do that. The port that was free is written into
    /// the config.
    virtual bool StartHost(LocalTransportConfig& config) = 0;
    virtual void StartClient() = 0;
    virtual void StartDiscovery() = 0;
    virtual void StopDiscovery() = 0;
    /// Starts to connect: OnConnected, OnRefusedByHost or OnDisconnected follows. False if that can't be started.
    virtual bool Join(const std::string& hostAddress, uint16_t hostPort) = 0;
    virtual bool Join(const DiscoveredPeer& peer) { return Join(peer.HostAddress, peer.HostPort); }

    // --- The link

    /// Handles what has arrived, and sends what waits. Called once a frame.
    virtual void Tick() = 0;
    /// Sends a message that arrives exactly once and in order, as long as the link exists. It can have at most
    /// LocalMpNetConstants::MaxPayloadBytes.
    virtual void SendReliable(uint8_t channel, std::string_view payload) = 0;
    /// Sends a message that may get lost, or arrive twice or late.
    virtual void SendUnreliable(uint8_t channel, std::string_view payload) = 0;
    /// Sends all waiting messages now, not with the next Tick.
    virtual void FlushSends() = 0;
    /// Ends the link. A host also stops hosting. OnDisconnected may follow or not.
    virtual void Disconnect() = 0;
    /// Disconnects the joiner, and waits for the next one. If the link can't do that, it is closed, and the result is
    /// false.
    virtual bool DropPeerKeepHosting() = 0;
    /// Lets a joiner connect to the last host again.
    virtual bool TryReconnect() = 0;
    virtual bool CanReconnect() const = 0;

    // --- How it is

    virtual bool PeerReachable() const = 0;
    /// Seconds since the other device's latest packet; -1 if none has ever arrived.
    virtual float SecondsSincePeerPacket() const = 0;
    /// How many messages couldn't be sent.
    virtual int SendsDropped() const = 0;
    /// Returns one line about the link, for logs.
    virtual std::string DescribeLink() const = 0; // At rest: nothing calls this yet

    Event<const DiscoveredPeer&> OnPeerDiscovered; // raised when a host is found, and each time it is seen again
    Event<const HostWithdrawal&> OnPeerWithdrawn;
    Event<const std::string&> OnRefusedByHost; // raised with a code word of LocalTransportRefusal
    // raised when the link to the other device, which is the joiner or the host, begins or ends
    Event<> OnConnected, OnDisconnected;
    // raised with the channel and the content of a message that has arrived
    Event<uint8_t, std::string_view> OnReliableReceived;
    Event<uint8_t, std::string_view> OnUnreliableReceived;
    Event<const std::string&> OnTransportError;
};

/// For links on which joiners wait in a queue until the host has answered.
class ILocalJoinQueue
{
public:
    virtual ~ILocalJoinQueue() = default;

    // On the host: whether each joiner is announced and waits. Otherwise, the first joiner is admitted at once.
    bool QueueJoinRequests = false;
    Event<const LocalJoinRequest&> OnJoinRequestQueued;
    Event<const std::string&> OnJoinRequestWithdrawn; // raised with the id of a joiner who has left
    /// Admits this joiner. False if the joiner has left, or another one has been admitted already.
    virtual bool AdmitJoinRequest(const std::string& requestId) = 0;
    virtual void RefuseJoinRequest(const std::string& requestId, const std::string& reason) = 0;

    // On the joiner: sets what the host's player sees of the joiner.
    virtual void SetJoinIdentity(const std::string& displayName, const std::string& profileIcon) = 0;
    virtual bool AwaitingAdmission() const = 0;
};
