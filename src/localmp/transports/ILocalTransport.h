// The link between the two devices of a local match, whatever carries it: one hosts, the other joins him.
//
// All of it happens on the main thread. Events come from within Tick, or from the call that caused them; their bytes
// live as long as the call. A handler may call the transport back, but not destroy it. What can't be done is told by
// OnTransportError. Destroying a transport closes its link.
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
    /// Where the host can let joiners wait until the player has looked at them; otherwise null.
    virtual ILocalJoinQueue* JoinQueue() { return nullptr; }

    // --- Finding each other

    /// Listens for one joiner, and tells others of itself where it can. The config gets the port that was free.
    virtual bool StartHost(LocalTransportConfig& config) = 0;
    virtual void StartClient() = 0;
    virtual void StartDiscovery() = 0;
    virtual void StopDiscovery() = 0;
    /// Begins to connect: OnConnected, OnRefusedByHost or OnDisconnected follows. False when it can't even begin.
    virtual bool Join(const std::string& hostAddress, uint16_t hostPort) = 0;
    virtual bool Join(const DiscoveredPeer& peer) { return Join(peer.HostAddress, peer.HostPort); }

    // --- The link

    /// Once a frame.
    virtual void Tick() = 0;
    /// Arrives once and in order, as long as the link holds. At most LocalMpNetConstants::MaxPayloadBytes.
    virtual void SendReliable(uint8_t channel, std::string_view payload) = 0;
    /// May get lost, come twice or come late.
    virtual void SendUnreliable(uint8_t channel, std::string_view payload) = 0;
    /// Now, not with the next Tick.
    virtual void FlushSends() = 0;
    /// Ends the link, and hosting with it. OnDisconnected may follow or not.
    virtual void Disconnect() = 0;
    /// Lets the joiner go and waits for the next. Where it can't, it disconnects and says false.
    virtual bool DropPeerKeepHosting() = 0;
    /// A joiner calls his last host again.
    virtual bool TryReconnect() = 0;
    virtual bool CanReconnect() const = 0;

    // --- How it is

    virtual bool PeerReachable() const = 0;
    /// -1 when nothing ever has come.
    virtual float SecondsSincePeerPacket() const = 0;
    /// How many messages never left.
    virtual int SendsDropped() const = 0;
    /// One line for logs.
    virtual std::string DescribeLink() const = 0;

    Event<const DiscoveredPeer&> OnPeerDiscovered; // or seen again
    Event<const HostWithdrawal&> OnPeerWithdrawn;
    Event<const std::string&> OnRefusedByHost;           // a word of LocalTransportRefusal
    Event<> OnConnected, OnDisconnected;                 // the joiner or host
    Event<uint8_t, std::string_view> OnReliableReceived; // the channel and the message
    Event<uint8_t, std::string_view> OnUnreliableReceived;
    Event<const std::string&> OnTransportError;
};

/// A host's waiting joiners, and what a joiner says of himself when he asks.
class ILocalJoinQueue
{
public:
    virtual ~ILocalJoinQueue() = default;

    // The host. While he queues, each joiner is announced and waits; otherwise the first one is let in at once.
    bool QueueJoinRequests = false;
    Event<const LocalJoinRequest&> OnJoinRequestQueued;
    Event<const std::string&> OnJoinRequestWithdrawn; // its id: he has gone
    /// False when he is gone or somebody is in already.
    virtual bool AdmitJoinRequest(const std::string& requestId) = 0;
    virtual void RefuseJoinRequest(const std::string& requestId, const std::string& reason) = 0;

    // The joiner.
    virtual void SetJoinIdentity(const std::string& displayName, const std::string& profileIcon) = 0;
    virtual bool AwaitingAdmission() const = 0;
};
