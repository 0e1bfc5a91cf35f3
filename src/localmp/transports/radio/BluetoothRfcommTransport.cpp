#include "localmp/transports/radio/BluetoothRfcommTransport.h"

#include "engine/scene/Time.h"

#include <cstdlib>

constexpr const char* ServiceName = "ZPLKravixLocalMP";
constexpr const char* ServiceUuid = "d9e6a1c2-5b47-4f0a-9c3e-7a1b2c3d4e5f";

BluetoothRfcommTransport::BluetoothRfcommTransport(std::unique_ptr<IBtNative> native)
    : RadioTransport(*native), m_native(std::move(native))
{}

BluetoothRfcommTransport::~BluetoothRfcommTransport() { m_native->Close(); }

bool BluetoothRfcommTransport::StartHost(LocalTransportConfig& config)
{
    m_hostAddress.clear();
    m_isHosting = true;
    ResetStream();
    m_native->StartServer(ServiceName, ServiceUuid);
    m_state.NoteListening();
    return true;
}

bool BluetoothRfcommTransport::Join(const std::string& hostAddress, uint16_t)
{
    if (hostAddress.empty()) return Refuse("join: empty address");
    if (m_isHosting) return Refuse("join refused: this device is hosting");
    m_hostAddress = hostAddress;
    return TryReconnect();
}

bool BluetoothRfcommTransport::TryReconnect()
{
    if (!CanReconnect()) return false;
    ResetStream();
    m_native->Connect(m_hostAddress, ServiceUuid);
    m_state.NoteConnecting(m_hostAddress);
    return true;
}

void BluetoothRfcommTransport::Disconnect()
{
    FlushSends(); // sends the messages that still wait
    m_isHosting = false;
    m_native->Close();
    ResetStream();
    m_state.NoteEnded("disconnected locally");
}

/// Closes the link and returns false, since the phone can't disconnect a joiner and go on listening.
bool BluetoothRfcommTransport::DropPeerKeepHosting()
{
    Disconnect();
    return false;
}

// --- Looking for hosts

void BluetoothRfcommTransport::StartDiscovery()
{
    BeginSearch();
    m_bonded = m_native->ListBonded();
    m_native->ProbeHosts(ServiceUuid);
}

void BluetoothRfcommTransport::StopDiscovery()
{
    EndSearch();
    m_native->CancelProbe();
}

void BluetoothRfcommTransport::ReportDevice(const std::string& address, const std::string& name)
{
    if (address.empty()) return;
    ReportHost({.DeviceName = name.empty() ? address : name,
                .SessionId = "bt:" + address,
                .OsFamily = LocalOsFamily::Android,
                .HostAddress = address});
}

static int CountAfter(std::string_view key, std::string_view report)
{
    size_t at = report.find(key);
    return at == report.npos ? 0 : std::atoi(std::string(report.substr(at + key.size())).c_str());
}

/// Handles the end of a search. If none of the paired phones has answered, the player may try any of them.
void BluetoothRfcommTransport::OnSearchEnded(std::string_view report)
{
    if (CountAfter("expected=", report) == 0 || CountAfter("responded=", report) > 0) return;
    for (const BtPeer& peer : m_bonded)
        if (peer.IsPhone) ReportDevice(peer.Address, peer.Name);
}

// --- The frame

void BluetoothRfcommTransport::Tick()
{
    HandleEvents();
    UpdateLink();
}

void BluetoothRfcommTransport::HandleEvent(const RadioEvent& event)
{
    switch (static_cast<BtNativeEventKind>(event.kind)) {
    case BtNativeEventKind::Data:
        return m_reader.Append(event.text);
    case BtNativeEventKind::Connected:
        m_state.NoteConnected(event.text);
        return OnConnected();
    case BtNativeEventKind::Disconnected:
        ReadStream(); // reads what arrived before the disconnection
        return LosePeer(event.text);
    case BtNativeEventKind::Error:
        m_state.NoteWriteFailed(event.text, Time::RealSinceStart());
        OnTransportError(event.text);
        if (!IsIn(BtLinkPhase::Connected)) LosePeer(event.text);
        return;
    case BtNativeEventKind::Host: {
        size_t tab = event.text.find('\t');
        return ReportDevice(event.text.substr(0, tab), tab == std::string::npos ? "" : event.text.substr(tab + 1));
    }
    case BtNativeEventKind::ProbeDone:
        return OnSearchEnded(event.text);
    }
}

void BluetoothRfcommTransport::LosePeer(const std::string& why)
{
    // the link has been ended already by code that was told of an earlier event, so nothing is left to do
    if (IsIn(BtLinkPhase::Idle) || IsIn(BtLinkPhase::Failed)) return;
    ResetStream();
    m_state.NoteEnded(why);
    OnDisconnected();
}
