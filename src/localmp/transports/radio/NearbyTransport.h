// Carries a local match between phones that find and reach each other by any radio they have. The phone itself lets
// joiners wait until the host's player has chosen one.
#pragma once

#include "localmp/transports/radio/LocalMpNearbyIdentity.h"
#include "localmp/transports/radio/NearbyPluginLease.h"
#include "localmp/transports/radio/RadioTransport.h"

#include <map>
#include <memory>
#include <set>

/// The part of the link that the phone itself provides. Its events are NearbyEventKinds. In their texts, a device is
/// described by its id, a tab character, and its name as a LocalMpNearbyIdentity.
// At rest: a game for phones, with screens that ask the player for permissions, lead to the settings where the player
// grants them, and show how the search goes.
class INearbyNative : public IRadioNative
{
public:
    /// Identifies the phone's radio: all objects that belong to the same phone share it.
    virtual const void* Phone() const { return nullptr; }
    virtual void StartAdvertising(const std::string& localName) {}
    virtual void StopAdvertising() {}
    virtual void StartDiscovery() {}
    virtual void StopDiscovery() {}
    /// Asks the host to let this device join. The host sees `localName`.
    virtual void RequestConnection(const std::string& endpointId, const std::string& localName) {}
    virtual void DisconnectPeer() {}

    virtual void SetQueueJoins(bool on) {}
    virtual bool Admit(const std::string& endpointId) { return false; }
    virtual void Refuse(const std::string& endpointId) {}
};

enum class NearbyEventKind : uint8_t
{
    Data,
    Connected,    // the event's text is the other device's id and name
    Disconnected, // the link has ended; the event's text is the reason
    Error,
    EndpointFound, // a host was found; the event's text is the host's id and name
    EndpointLost,  // a host has disappeared; the event's text is the host's id
    Advertising,   // the event's text is "1" if the phone advertises; otherwise the reason why it doesn't
    Discovering,
    Refused,
    JoinRequest,   // a device asks to join; the event's text is the device's id and name
    JoinWithdrawn, // a device doesn't want to join any more; the event's text is the device's id
    Awaiting       // the host's player hasn't answered yet, so this device waits
};
/// Reads the text of an event about advertising or discovering: the reason why the phone doesn't do it, absent if it
/// does.
std::optional<std::string> NearbyFailureIn(const std::string& status);

class NearbyTransport final : public RadioTransport, public ILocalJoinQueue
{
public:
    explicit NearbyTransport(std::unique_ptr<INearbyNative> native);
    ~NearbyTransport() override;

    LocalTransportKind Kind() const override { return LocalTransportKind::Nearby; }
    ILocalJoinQueue* JoinQueue() override { return this; }
    bool StartHost(LocalTransportConfig& config) override;
    void StartClient() override { Disconnect(); }
    void StartDiscovery() override;
    void StopDiscovery() override;
    using ILocalTransport::Join;
    bool Join(const std::string& hostAddress, uint16_t) override;
    void Tick() override;
    void Disconnect() override;
    bool DropPeerKeepHosting() override;
    bool TryReconnect() override;

    bool AdmitJoinRequest(const std::string& requestId) override;
    void RefuseJoinRequest(const std::string& requestId, const std::string& reason) override;
    void SetJoinIdentity(const std::string& displayName, const std::string& profileIcon) override;
    bool AwaitingAdmission() const override { return m_awaitsSince != Never; }

private:
    struct Endpoint
    {
        std::string id;
        LocalMpNearbyIdentity identity;
        static Endpoint Read(const std::string& text);
    };

    LocalMpNearbyIdentity Identity() const;
    void Claim();
    void SyncWithPhone();
    void HandleEvent(const RadioEvent& event) override;
    void OnHostFound(const Endpoint& endpoint);
    void WithdrawHosting(const std::string& hosting);
    void OnRefused(const std::string& why);
    void LosePeer(const std::string& why);
    void CloseNow();

    std::unique_ptr<INearbyNative> m_native;
    NearbyPluginLease m_lease;
    LocalTransportConfig m_config = LocalTransportConfig::CreateDefault();
    std::string m_advertTag;
    bool m_isAdvertising = false, m_queuesJoins = false;
    std::string m_joinName, m_joinIcon;
    double m_awaitsSince = Never;
    double m_dropsAt = Never; // when the refused joiner is disconnected
    /// When the link is closed. Until this time, the last messages and the announcement that hosting has ended are
    /// sent.
    double m_closesAt = Never;
    std::set<std::string> m_held;
    // The present hosting of each host that was found, by the phone's id for the host. A hosting is written as the
    // host's installId and advertTag, with a "|" between them.
    std::map<std::string, std::string> m_hostings;
    std::set<std::string> m_withdrawn; // hostings, written as in m_hostings, that have ended
};
