// Carries a local match over Bluetooth, between phones that are paired already. All messages share one stream, so those
// that must arrive are sent first.
#pragma once

#include "localmp/transports/radio/RadioTransport.h"

#include <memory>
#include <vector>

/// One of the phone's paired devices.
struct BtPeer
{
    std::string Name;
    std::string Address;
    bool IsPhone = false;
};

/// The phone's own Bluetooth. Its events are BtNativeEventKinds.
// At rest: a game for phones, with screens that ask the player for permission, pair another phone, and show how the
// search goes.
class IBtNative : public IRadioNative
{
public:
    virtual std::vector<BtPeer> ListBonded() { return {}; }
    virtual void StartServer(const std::string& serviceName, const std::string& uuid) {}
    virtual void Connect(const std::string& address, const std::string& uuid) {}
    /// Asks the paired devices which of them are hosting.
    virtual void ProbeHosts(const std::string& uuid) {}
    virtual void CancelProbe() {}
};

enum class BtNativeEventKind : uint8_t
{
    Data,
    Connected,    // the event's text is the other phone's address
    Disconnected, // the link has ended; the event's text is the reason
    Error,
    Host,     // a phone that hosts was found; the event's text is its address, a tab, and its name
    ProbeDone // the search is over; the event's text is its result, "found=1 responded=2 expected=3"
};

class BluetoothRfcommTransport final : public RadioTransport
{
public:
    explicit BluetoothRfcommTransport(std::unique_ptr<IBtNative> native);
    ~BluetoothRfcommTransport() override;

    LocalTransportKind Kind() const override { return LocalTransportKind::Bluetooth; }
    bool StartHost(LocalTransportConfig& config) override;
    void StartClient() override { m_isHosting = false; }
    void StartDiscovery() override;
    void StopDiscovery() override;
    using ILocalTransport::Join;
    bool Join(const std::string& hostAddress, uint16_t) override;
    void Tick() override;
    void Disconnect() override;
    bool DropPeerKeepHosting() override;
    bool TryReconnect() override;

private:
    void HandleEvent(const RadioEvent& event) override;
    void ReportDevice(const std::string& address, const std::string& name);
    void OnSearchEnded(std::string_view report);
    void LosePeer(const std::string& why);

    std::unique_ptr<IBtNative> m_native;
    std::vector<BtPeer> m_bonded; // the paired devices that the search has found
};
