// Carries a local match between two iOS devices: a control connection for messages that must arrive, and beside it a
// connection for datagrams, which opens once the host has admitted the joiner.
#pragma once

#include "localmp/transports/radio/ApplePeerDirectory.h"
#include "localmp/transports/radio/RadioTransport.h"

#include <map>
#include <memory>

/// The device's own part of the link. Its events are ApplePeerEventKinds.
// At rest: a game for iOS devices, with a screen that shows how the search goes, and what to allow in the settings.
class IApplePeerNative : public IRadioNative
{
public:
    Result<void> CanWork() const override { return Unavailable("not an iOS device"); }
    virtual void StartAdvertising(const std::string& instanceName, const std::string& txtRecord) {}
    virtual void StopAdvertising() {}
    virtual void StartBrowsing() {}
    virtual void StopBrowsing() {}

    /// Opens the control connection. The one for datagrams follows at once, or when OpenFight is called.
    virtual void Dial(const std::string& instanceName, bool opensFight) {}
    virtual void OpenFight() {}
    virtual void DropPeer() {}
    virtual bool SendUnreliable(std::string_view framed) { return false; }
    virtual int InFlightUnreliable() const { return 0; }
    virtual void SetKeepAliveHz(int hz) {}

    virtual void SetQueueJoins(bool on) {}
    virtual bool AdmitHeld(int id) { return false; }
    virtual void RefuseHeld(int id, std::string_view framed) {}
};

enum class ApplePeerEventKind : uint8_t
{
    ReliableData,
    UnreliableData, // a datagram has arrived; the event's text is the datagram
    // a host was found; the event's text is "c" or "f" for the service, a tab, and the host's name; a tab and the
    // host's record may follow
    PeerFound,
    PeerLost,
    Advertising, // the event's text is "1" if the host is announced; otherwise "0", a tab, and the reason
    Browsing,
    TcpConnected, // the control connection is open
    UdpConnected, // the connection for datagrams is open, too
    Disconnected, // the link has ended; the event's text is the reason
    Error,
    SendCompleted,
    JoinHeld, // a joiner waits; the event's text is the joiner's number
    // a waiting joiner has sent something; the event's text is the joiner's number in four bytes, and what was sent
    JoinHeldData,
    JoinHeldClosed
};

class ApplePeerTransport final : public RadioTransport, public ILocalJoinQueue
{
public:
    explicit ApplePeerTransport(std::unique_ptr<IApplePeerNative> native);
    ~ApplePeerTransport() override;

    LocalTransportKind Kind() const override { return LocalTransportKind::ApplePeer; }
    ILocalJoinQueue* JoinQueue() override { return this; }
    bool StartHost(LocalTransportConfig& config) override;
    void StartClient() override { Disconnect(); }
    void StartDiscovery() override;
    void StopDiscovery() override;
    using ILocalTransport::Join;
    bool Join(const std::string& hostAddress, uint16_t) override;
    void Tick() override;
    void SendUnreliable(uint8_t channel, std::string_view payload) override;
    void Disconnect() override;
    bool DropPeerKeepHosting() override;
    bool TryReconnect() override;

    bool AdmitJoinRequest(const std::string& requestId) override;
    void RefuseJoinRequest(const std::string& requestId, const std::string& reason) override;
    void SetJoinIdentity(const std::string& displayName, const std::string& profileIcon) override;
    bool AwaitingAdmission() const override { return m_awaitsAdmission; }

private:
    struct HeldJoin
    {
        double since;
        BtFrameReader reader;
        bool isListed = false;
    };

    void Take(const BtFrame& frame) override;
    void HandleEvent(const RadioEvent& event) override;
    void HandleDatagram(const std::string& datagram);
    void OnServiceChanged(const std::string& text, bool isThere);
    void StopHosting(const std::string& why);
    const char* WhatIsLate() const;
    void OnControlConnected();
    void OnHeldData(const std::string& text);
    void OnHeldClosed(int id);
    bool Dial(const std::string& instanceName, bool asksToJoin);
    bool SendBeforeAdmission(const std::string& payload);
    void RefuseHeld(int id, std::string_view reason);
    void TickHeldJoins(double now);
    void SyncWithDevice();
    void LosePeer(const std::string& why);

    std::unique_ptr<IApplePeerNative> m_native;
    LocalTransportConfig m_config = LocalTransportConfig::CreateDefault();
    ApplePeerDirectory m_directory;
    std::map<std::string, double> m_lost; // hosts that have disappeared, with the time until which they may return
    bool m_isAdvertising = false, m_isSearching = false, m_queuesJoins = false;
    int m_keepAliveHz = 0;
    std::string m_joinName, m_joinIcon;
    bool m_asksToJoin = false, m_awaitsAdmission = false;
    bool m_hasControl = false;  // whether the joiner's control connection is open
    double m_connectBy = Never; // time by which the next part of the connection must be open
    double m_dropsAt = Never;
    std::map<int, HeldJoin> m_held;
};
