#include "localmp/transports/radio/NearbyTransport.h"

#include "engine/scene/Time.h"
#include "localmp/transports/LocalJoinWire.h"
#include "localmp/transports/LocalMpInstallId.h"
#include "services/platform/Device.h"

#include <algorithm>

constexpr double GraceSeconds = 1.0; // time for the last messages to be sent
constexpr double WithdrawAdvertiseSeconds = 5.0;
constexpr double DeclinedTimeoutAfterSeconds = 28.0;
constexpr size_t MaxWithdrawnHostings = 64;

NearbyTransport::NearbyTransport(std::unique_ptr<INearbyNative> native)
    : RadioTransport(*native), m_native(std::move(native)), m_lease(m_native->Phone(), "the Nearby transport")
{}

NearbyTransport::~NearbyTransport() { CloseNow(); }

/// Takes over the phone's radio, and resets what its last user has left.
void NearbyTransport::Claim()
{
    if (m_lease.IsHeld()) return;
    m_lease.Preempt();
    while (m_native->PollEvent()) {
    }
}

NearbyTransport::Endpoint NearbyTransport::Endpoint::Read(const std::string& text)
{
    size_t tab = text.find('\t');
    if (tab == std::string::npos) return {text, {}};
    return {text.substr(0, tab), LocalMpNearbyIdentity::Parse(text.substr(tab + 1))};
}

LocalMpNearbyIdentity NearbyTransport::Identity() const
{
    return {.deviceName = m_config.DeviceName,
            .installId = LocalMpInstallId::Value(),
            .protocolVersion = m_config.ProtocolVersion,
            .appVersion = m_config.AppVersion,
            .profileIcon = m_config.ProfileIcon,
            .advertTag = m_advertTag};
}

// --- Hosting

bool NearbyTransport::StartHost(LocalTransportConfig& config)
{
    CloseNow();
    Claim();
    m_config = config;
    m_advertTag = Device::NewId().substr(0, 8);
    m_hostAddress.clear();
    m_isHosting = true;
    m_state.NoteListening();
    // always set, since the phone may remember an earlier setting
    m_native->SetQueueJoins(m_queuesJoins = QueueJoinRequests);
    SyncWithPhone();
    return true;
}

/// Updates the phone's settings: a host can be found while it has no opponent, and joiners wait if the session wants
/// that.
void NearbyTransport::SyncWithPhone()
{
    bool isFree = m_isHosting && m_dropsAt == Never && !IsIn(BtLinkPhase::Connecting) && !IsIn(BtLinkPhase::Connected);
    if (std::exchange(m_isAdvertising, isFree) != isFree)
        isFree ? m_native->StartAdvertising(Identity().Compose()) : m_native->StopAdvertising();
    bool queuesJoins = m_isHosting && QueueJoinRequests;
    if (std::exchange(m_queuesJoins, queuesJoins) != queuesJoins) m_native->SetQueueJoins(queuesJoins);
}

bool NearbyTransport::DropPeerKeepHosting()
{
    FlushSends();
    (m_isHosting ? m_dropsAt : m_closesAt) = Time::RealSinceStart() + GraceSeconds;
    m_state.NoteEnded("refused the joiner");
    return m_isHosting;
}

void NearbyTransport::Disconnect()
{
    FlushSends();
    bool wasFree = m_isAdvertising, wasConnected = IsIn(BtLinkPhase::Connected);
    if (!wasFree && !wasConnected) return CloseNow();
    for (const std::string& id : m_held) m_native->Refuse(id);
    m_held.clear();
    m_isHosting = false;
    SyncWithPhone();
    ResetStream();
    m_state.NoteEnded("disconnected locally");
    m_closesAt = Time::RealSinceStart() + GraceSeconds;
    if (!wasFree) return;
    // announces that this host has gone, so that searching devices needn't wait for the time limit
    LocalMpNearbyIdentity goodBye = Identity();
    goodBye.isWithdraw = true;
    m_native->SetQueueJoins(true);
    m_native->StartAdvertising(goodBye.Compose());
    m_closesAt = Time::RealSinceStart() + WithdrawAdvertiseSeconds;
}

void NearbyTransport::CloseNow()
{
    m_closesAt = m_dropsAt = m_awaitsSince = Never;
    m_isHosting = m_isAdvertising = m_queuesJoins = false;
    m_held.clear();
    if (m_lease.IsHeld()) m_native->Close();
    m_lease.Release();
    ResetStream();
    m_state.NoteEnded("disconnected locally");
}

// --- Those who want to join

bool NearbyTransport::AdmitJoinRequest(const std::string& requestId)
{
    return m_held.erase(requestId) > 0 && m_native->Admit(requestId);
}

void NearbyTransport::RefuseJoinRequest(const std::string& requestId, const std::string&)
{
    if (m_held.erase(requestId) > 0) m_native->Refuse(requestId);
}

// --- Joining

void NearbyTransport::SetJoinIdentity(const std::string& displayName, const std::string& profileIcon)
{
    m_joinName = displayName;
    m_joinIcon = profileIcon;
}

bool NearbyTransport::Join(const std::string& hostAddress, uint16_t)
{
    if (hostAddress.empty()) return Refuse("join: empty endpoint");
    if (m_isHosting) return Refuse("join refused: this device is hosting");
    if (m_closesAt != Never) CloseNow();
    m_hostAddress = hostAddress;
    return TryReconnect();
}

bool NearbyTransport::TryReconnect()
{
    if (!CanReconnect()) return false;
    Claim();
    ResetStream();
    m_awaitsSince = Never;
    LocalMpNearbyIdentity joiner = Identity();
    joiner.advertTag.clear();
    joiner.deviceName = m_joinName;
    joiner.profileIcon = m_joinIcon;
    m_native->RequestConnection(m_hostAddress, joiner.Compose());
    m_state.NoteConnecting(m_hostAddress);
    return true;
}

// --- Looking for hosts

void NearbyTransport::StartDiscovery()
{
    if (m_closesAt != Never) CloseNow();
    Claim();
    m_hostings.clear();
    BeginSearch();
    m_native->StopDiscovery();
    m_native->StartDiscovery();
}

void NearbyTransport::StopDiscovery()
{
    EndSearch();
    m_native->StopDiscovery();
}

/// Removes a host that has stopped hosting. The device may announce this under a new id, so the host is recognised by
/// `hosting`: the id of the game's installation there, and the tag with which the host was announced.
void NearbyTransport::WithdrawHosting(const std::string& hosting)
{
    if (m_withdrawn.size() >= MaxWithdrawnHostings) m_withdrawn.clear();
    m_withdrawn.insert(hosting);
    std::vector<std::string> gone;
    for (const auto& [id, known] : m_hostings)
        if (known == hosting) gone.push_back(id);
    for (const std::string& id : gone) {
        m_hostings.erase(id);
        RemoveHost(id);
    }
}

void NearbyTransport::OnHostFound(const Endpoint& endpoint)
{
    const LocalMpNearbyIdentity& host = endpoint.identity;
    std::string hosting = host.installId + "|" + host.advertTag;
    if (host.isWithdraw) return WithdrawHosting(hosting);
    if (m_withdrawn.contains(hosting) || endpoint.id.empty()) return;
    m_hostings[endpoint.id] = hosting;
    // removes the entry of the same device from before its restart
    std::erase_if(m_found, [&](const DiscoveredPeer& other) {
        return !host.installId.empty() && other.InstallId == host.installId;
    });
    ReportHost({.DeviceName = host.deviceName.empty() ? endpoint.id : host.deviceName,
                .SessionId = "nearby:" + endpoint.id,
                .ProtocolVersion = host.protocolVersion,
                .AppVersion = host.appVersion,
                .OsFamily = LocalOsFamily::Android,
                .HostAddress = endpoint.id,
                .InstallId = host.installId,
                .CarriesPeerVersion = host.CarriesVersion(),
                .ProfileIcon = host.profileIcon});
}

// --- The frame

void NearbyTransport::Tick()
{
    if (m_lease.IsHeld()) HandleEvents();
    double now = Time::RealSinceStart();
    if (now >= m_closesAt) CloseNow();
    if (now >= m_dropsAt) {
        m_dropsAt = Never;
        m_native->DisconnectPeer();
        ResetStream();
        m_state.NoteListening();
    }
    UpdateLink();
    SyncWithPhone();
}

/// Reads a status: "1" means that all is well, and nothing is returned. Otherwise it is a code, a tab, and the reason.
std::optional<std::string> NearbyFailureIn(const std::string& status)
{
    if (status == "1") return std::nullopt;
    return status.empty() ? "no status reported" : status.substr(status.find('\t') + 1);
}

void NearbyTransport::HandleEvent(const RadioEvent& event)
{
    const std::string& text = event.text;
    switch (static_cast<NearbyEventKind>(event.kind)) {
    case NearbyEventKind::Data:
        if (IsIn(BtLinkPhase::Connected)) m_reader.Append(text);
        return;
    case NearbyEventKind::Connected:
        m_awaitsSince = Never;
        m_isAdvertising = false; // the phone has stopped advertising by itself, because it is connected
        m_state.NoteConnected(Endpoint::Read(text).id);
        return OnConnected();
    case NearbyEventKind::Disconnected:
        ReadStream(); // reads what arrived before the disconnection
        return LosePeer(text);
    case NearbyEventKind::Error:
        m_state.NoteWriteFailed(text, Time::RealSinceStart());
        OnTransportError(text);
        if (!IsIn(BtLinkPhase::Connected)) LosePeer(text);
        return;
    case NearbyEventKind::EndpointFound:
        return OnHostFound(Endpoint::Read(text));
    case NearbyEventKind::EndpointLost:
        return RemoveHost(text);
    case NearbyEventKind::Advertising: {
        std::optional<std::string> failure = NearbyFailureIn(text);
        if (!failure || !m_isHosting || failure->find("ALREADY_ADVERTISING") != std::string::npos) return;
        m_isHosting = m_isAdvertising = false;
        OnTransportError("advertising failed: " + *failure);
        return LosePeer(*failure);
    }
    case NearbyEventKind::Discovering:
        if (std::optional<std::string> failure = NearbyFailureIn(text))
            OnTransportError("discovery failed: " + *failure);
        return;
    case NearbyEventKind::Refused:
        return OnRefused(text);
    case NearbyEventKind::JoinRequest: {
        Endpoint joiner = Endpoint::Read(text);
        if (!m_isHosting || joiner.id.empty()) return;
        m_held.insert(joiner.id);
        return OnJoinRequestQueued(
            {joiner.id, joiner.identity.deviceName, joiner.identity.profileIcon, LocalOsFamily::Android});
    }
    case NearbyEventKind::JoinWithdrawn:
        if (m_held.erase(text) > 0) OnJoinRequestWithdrawn(text);
        return;
    case NearbyEventKind::Awaiting:
        if (IsIn(BtLinkPhase::Connecting)) m_awaitsSince = Time::RealSinceStart();
        return;
    }
}

/// Handles the host's refusal. The phone doesn't tell the reason, but the time until the refusal shows it.
void NearbyTransport::OnRefused(const std::string& why)
{
    bool wasAsking = IsIn(BtLinkPhase::Connecting);
    // seconds until the refusal; negative if the host has refused without letting this device wait
    double waited = Time::RealSinceStart() - std::exchange(m_awaitsSince, Never);
    m_state.NoteEnded(why);
    if (wasAsking)
        OnRefusedByHost(waited < 0.0                           ? LocalTransportRefusal::HostBusy
                        : waited < DeclinedTimeoutAfterSeconds ? LocalTransportRefusal::Declined
                                                               : LocalTransportRefusal::DeclinedTimeout);
    OnDisconnected();
}

void NearbyTransport::LosePeer(const std::string& why)
{
    if (IsIn(BtLinkPhase::Idle) || IsIn(BtLinkPhase::Failed)) return; // a handler has ended the link
    bool hasNotAnswered = IsIn(BtLinkPhase::Connecting);
    ResetStream();
    m_awaitsSince = Never;
    m_state.NoteEnded(why);
    if (hasNotAnswered) RemoveHost(m_hostAddress);
    OnDisconnected();
}
