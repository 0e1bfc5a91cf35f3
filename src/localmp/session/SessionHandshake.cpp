// How two devices find and greet each other.
#include "engine/data/Text.h"
#include "localmp/protocol/PeerNames.h"
#include "localmp/session/LocalMpAccountGate.h"
#include "localmp/session/LocalMpLockstepCapability.h"
#include "localmp/session/LocalMpQaSwitches.h"
#include "localmp/session/LocalMpSessionService.h"

using namespace LocalMpProtocol;
using enum LocalMpSessionState;

constexpr double GreetingTimeoutSeconds = 15.0;

// --- A new attempt

Result<void> LocalMpSessionService::BeginAttempt(bool isHost)
{
    // Checked before anything is reset: without an account, the attempt fails and the former
    // session's data stay, apart from the status and the error.
    Result<std::string> account = LocalMpAccountGate::TryGetLoggedInAccount();
    if (!account) {
        m_info.StatusMessage = account.Error();
        SetError(account.Error());
        return account.Why();
    }
    // Those who wait have asked to join the session that is now being replaced, so they are
    // refused while their requests are still known.
    RefuseQueued("quit", "host_left");
    m_lastError.clear();
    m_greeting = {};
    m_wait.reset();
    m_local = m_remote = {};
    m_sentTalents.clear();
    m_pickRound = 0;
    m_start.reset();
    m_isLockstep = false;
    ForgetMatch();

    m_config = LocalTransportConfig::CreateDefault();
    m_config.TransportKind = m_transport->Kind();
    m_config.DeviceName = PeerNames::Clean(*account);
    if (ResolveLocalProfileIcon) m_config.ProfileIcon = ResolveLocalProfileIcon();
    // Replaces the whole record, so names and end reasons of the last session vanish. A joiner has
    // no session id yet: it comes from the chosen host in JoinPeer or from the host's answer in
    // OnHelloAck.
    m_info = {.SessionId = isHost ? m_config.SessionId : "",
              .LocalDeviceName = m_config.DeviceName,
              .LocalAccountDisplayName = m_config.DeviceName,
              .TransportKind = m_config.TransportKind,
              .AppVersion = m_versionGate.LocalAppVersion,
              .ProtocolVersion = m_versionGate.LocalProtocolVersion,
              .IsHost = isHost};
    return {};
}

/// Ends an attempt to connect. The reason may already be known from the transport.
Failure LocalMpSessionService::FailAttempt(const std::string& what)
{
    if (m_lastError.empty()) SetError(what);
    SetState(Idle);
    return {m_lastError};
}

Result<void> LocalMpSessionService::Host()
{
    if (Result<void> begun = BeginAttempt(true); !begun) return begun;
    if (!m_transport->StartHost(m_config)) return FailAttempt("Host bind failed");
    m_info.HostConnectPort = m_config.ConnectPort;
    // HostingStatus reads the port from m_info, so the port is stored first.
    m_info.StatusMessage = HostingStatus();
    SetState(Hosting);
    return {};
}

std::string LocalMpSessionService::HostingStatus() const
{
    if (m_transport->Kind() == LocalTransportKind::Bluetooth) return "Hosting — waiting for a joiner over Bluetooth";
    return Text::Format("Hosting — waiting for joiner (port {0})", m_info.HostConnectPort);
}

Result<void> LocalMpSessionService::BeginDiscover()
{
    if (Result<void> begun = BeginAttempt(false); !begun) return begun;
    // The old list is dropped only once the attempt has begun; without an account it stays as it
    // was.
    m_peers.Clear();
    m_transport->StartClient();
    m_transport->StartDiscovery();
    bool isBluetooth = m_transport->Kind() == LocalTransportKind::Bluetooth;
    m_info.StatusMessage = isBluetooth ? "Listing paired devices…" : "Discovering hosts on LAN…";
    SetState(Discovering);
    return {};
}

Result<void> LocalMpSessionService::JoinPeer(const DiscoveredPeer& peer)
{
    const DiscoveredPeer host = peer; // a copy, since the peer may be an entry of the list that changes now
    // A host that announces its version is checked before a link is opened. For one that doesn't,
    // the check waits for the greeting in AcceptHello.
    if (Result<void> fits = m_versionGate.TryValidate(host.ProtocolVersion); host.CarriesPeerVersion && !fits) {
        m_info.PeerDeviceName = host.DeviceName;
        BlockVersion(fits.Error(), host.AppVersion, host.ProtocolVersion);
        return fits;
    }
    return BeginJoin(host.DisplayLabel(), [&] {
        // Set inside the callback because BeginJoin first calls BeginAttempt, which replaces
        // m_info. Names stored before that would be lost.
        m_info.PeerDeviceName = host.DeviceName;
        m_info.SessionId = host.SessionId;
        return m_transport->Join(host);
    });
}

Result<void> LocalMpSessionService::JoinAddress(const std::string& hostAddress, uint16_t hostPort)
{
    return BeginJoin(hostAddress + ":" + std::to_string(hostPort),
                     [&] { return m_transport->Join(hostAddress, hostPort); });
}

// The common path of both ways to join. The callback starts the transport's join and returns false
// if that fails; it runs after the reset and after the queue has been given this player's name and
// icon.
Result<void> LocalMpSessionService::BeginJoin(const std::string& label, const std::function<bool()>& join)
{
    if (Result<void> begun = BeginAttempt(false); !begun) return begun;
    if (ILocalJoinQueue* queue = m_transport->JoinQueue())
        queue->SetJoinIdentity(m_config.DeviceName, m_config.ProfileIcon);
    if (!join()) {
        CloseLink(); // closes the link that this device may have used for hosting
        return FailAttempt("Join failed");
    }
    m_info.StatusMessage = "Connecting to " + label + "…";
    SetState(Connecting);
    return {};
}

Result<void> LocalMpSessionService::TryJoinDiscoveredLocalhost()
{
    const DiscoveredPeer* host = FindDiscoveredLocalHost();
    // If no host on this device has been discovered, tries the loopback address with the default
    // port.
    return host ? JoinPeer(*host) : JoinAddress("127.0.0.1", LocalMpNetConstants::DefaultConnectPort);
}

// Clears away a session that would be in the way of a new one. True if there was one to end; in
// other states, such as Hosting or InMatch, it does nothing.
bool LocalMpSessionService::EndStaleSessionForNewAttempt()
{
    if (!IsIn({Connected, ReadyCheck, RematchLobby, Reconnecting})) return false;
    if (IsPostMatchLobby())
        CloseAfterMatch();
    else
        QuitSession("quit");
    AcknowledgeEnded();
    return true;
}

// --- The greeting

void LocalMpSessionService::OnConnected()
{
    // A link that comes back during a wait continues the old session. ResumeLink resets m_wait
    // before it calls this method again, so the second call goes on to the greeting.
    if (m_wait) return ResumeLink();
    if (!IsIn({Hosting, Connecting})) return;
    m_info.StatusMessage = "Transport connected — handshake…";
    // The joiner speaks first. The host sets a deadline, and TickApproval drops a joiner who stays
    // silent beyond it.
    if (IsHost())
        m_greeting.until = m_now + GreetingTimeoutSeconds;
    else
        SendHello();
}

HelloPayload LocalMpSessionService::LocalHello() const
{
    HelloPayload hello{.protocolVersion = m_versionGate.LocalProtocolVersion,
                       .appVersion = m_versionGate.LocalAppVersion,
                       .sessionId = m_info.SessionId,
                       .isHost = m_info.IsHost,
                       .osFamily = static_cast<int>(m_config.OsFamily)};
    LocalMpLockstepCapability::FillHello(hello);
    // The room goes 256, 128, 64 and so on down to 1 and then 0, where the loop ends with empty
    // names, whatever the size.
    for (size_t room = 256;; room /= 2) { // the name is shortened until the greeting fits into a message
        hello.deviceName = PeerNames::CutTo(room, m_info.LocalDeviceName);
        hello.accountDisplayName = PeerNames::CutTo(room, m_info.LocalAccountDisplayName);
        if (BuildJson(hello).size() <= LocalMpNetConstants::MaxPayloadBytes || room == 0) return hello;
    }
}

void LocalMpSessionService::SendHello()
{
    // Sends the greeting once per link; ResumeLink clears the flag, so that a link that has come
    // back is greeted again.
    if (!std::exchange(m_greeting.isSent, true)) SendControl(LocalHello());
}

// An empty reason means yes. The joiner reads the declined flag in OnHelloAck and either enters
// the lobby or ends the attempt.
void LocalMpSessionService::AnswerHello(const std::string& declineReason)
{
    HelloPayload answer = LocalHello();
    answer.declined = !declineReason.empty();
    answer.declineReason = declineReason;
    SendControl(answer, MessageType::HelloAck);
}

void LocalMpSessionService::BlockVersion(const std::string& why, const std::string& appVersion, int protocolVersion)
{
    m_info.PeerAppVersion = PeerNames::Clean(appVersion);
    m_info.PeerProtocolVersion = protocolVersion;
    m_info.StatusMessage = why;
    SetError(why);
    SetState(VersionBlocked);
    Track("localmp_end", "reason=version_block;detail=" + why);
}

/// Handles the other device's greeting. False if the two devices can't play together.
bool LocalMpSessionService::AcceptHello(const HelloPayload& hello)
{
    const HelloPayload own = LocalHello();
    Result<void> fits = m_versionGate.TryValidate(hello.protocolVersion);
    // The contents are compared only if the protocol versions fit, so a version conflict is the
    // reason that is shown first.
    if (fits) fits = LocalMpLockstepCapability::CompareContent(own, hello);
    if (!fits) {
        if (IsHost()) AnswerHello(); // answers even if no match is possible, so that both players read the reason
        m_info.PeerDeviceName = PeerNames::Clean(hello.deviceName);
        BlockVersion(fits.Error(), hello.appVersion, hello.protocolVersion);
        CloseLink();
        return false;
    }
    // Kept beyond the greeting: ReasonOfEnd compares builds and packages with it, and IsLostPlayer
    // compares the name.
    m_greeting.theirs = hello;
    m_greeting.hasSameTables = own.tables == hello.tables && own.packages == hello.packages;
    StoreNames(hello);
    return true;
}

/// Takes over the other player's name. A device greets the other one again when its player's name has changed.
void LocalMpSessionService::StoreNames(const HelloPayload& hello)
{
    m_info.PeerDeviceName = PeerNames::Clean(hello.deviceName);
    m_info.PeerAccountDisplayName = PeerNames::Clean(hello.accountDisplayName);
    // Stored as it was sent, not cleaned, since IsLostPlayer compares it with the name in a later
    // greeting, which is not cleaned either.
    m_greeting.theirs.accountDisplayName = hello.accountDisplayName;
}

void LocalMpSessionService::OnLocalName(const std::string&)
{
    const std::string name = PeerNames::Clean(LocalMpAccountGate::TryGetLoggedInAccount().ValueOr(""));
    // An empty name, as after a logout, doesn't replace the one in use.
    if (name.empty() || name == m_info.LocalDeviceName) return;
    m_config.DeviceName = m_info.LocalDeviceName = m_info.LocalAccountDisplayName = name;
    // Until the greetings are complete, the new name is only stored; LocalHello puts it into the
    // next greeting that is sent.
    if (!m_greeting.isComplete || !m_transport->PeerReachable()) return;
    // Each side uses its own message type. The host answers a joiner's new Hello, but the joiner
    // only stores a HelloAck, so the exchange comes to an end.
    SendControl(LocalHello(), IsHost() ? MessageType::HelloAck : MessageType::Hello);
}

// The joiner learned the session's id from the host, so a player who returns sends the same id and
// the same account name as before.
bool LocalMpSessionService::IsLostPlayer(const HelloPayload& hello) const
{
    return hello.sessionId == m_info.SessionId && hello.accountDisplayName == m_greeting.theirs.accountDisplayName;
}

void LocalMpSessionService::OnHello(const HelloPayload& hello)
{
    if (m_greeting.isComplete) {
        StoreNames(hello);
        return AnswerHello();
    }
    if (!IsIn({Hosting, AwaitingApproval})) return;
    // Must come before AcceptHello, which overwrites the stored greeting that IsLostPlayer
    // compares with.
    bool isSomebodyElse = m_greeting.isResuming && !IsLostPlayer(hello);
    if (isSomebodyElse && LocalMpQaSwitches::Get().StrictResumeIdentity)
        return static_cast<void>(m_transport->DropPeerKeepHosting());
    if (!AcceptHello(hello)) return;
    // Somebody else can't take over the interrupted match, and goes through the same checks as a
    // new joiner.
    m_greeting.isResuming &= !isSomebodyElse;
    // The greeting has arrived, so its 15 seconds no longer count. Otherwise they would cut short
    // the 30 seconds that the host has to answer.
    m_greeting.until = Never;
    // Reads and clears the id in one step, so that one admission lets in one greeting.
    bool isAdmitted = !std::exchange(m_greeting.admittedId, "").empty();
    if (m_greeting.isResuming) {
        AnswerHello();
        CompleteHandshake();
    } else if (Result<void> accepted = LocalMpLockstepCapability::Accept(LocalHello(), hello); !accepted) {
        RefuseForRollback(accepted.Error());
    } else if (m_asksBeforeJoin && !isAdmitted) {
        // A greeting that is repeated while the host is being asked doesn't start the 30 seconds
        // anew.
        if (m_state != AwaitingApproval) BeginApproval();
    } else {
        AnswerHello();
        CompleteHandshake();
    }
}

void LocalMpSessionService::OnHelloAck(const HelloPayload& hello)
{
    // After the greetings, a HelloAck from the host just brings a changed name.
    if (m_greeting.isComplete && !IsHost()) return StoreNames(hello);
    if (m_state != Connecting || !AcceptHello(hello)) return;
    // Needed above all after JoinAddress, which knows no session id. The id is also what lets this
    // player be recognised after a lost link.
    if (!hello.sessionId.empty()) m_info.SessionId = hello.sessionId;
    if (hello.declined)
        EndAsDeclined(hello.declineReason);
    else if (!LocalMpLockstepCapability::Accept(LocalHello(), hello))
        EndAsDeclined(LocalMpLockstepCapability::RollbackIncompatibleReason);
    else
        CompleteHandshake();
}

// Both devices come here once they agree. A resumed match returns to the fight; otherwise the
// lobby begins.
void LocalMpSessionService::CompleteHandshake()
{
    m_greeting.isComplete = true;
    m_inputs = {};
    bool isResumed = std::exchange(m_greeting.isResuming, false);
    const std::string& name = m_info.PeerDeviceName;
    if (isResumed) {
        m_info.StatusMessage = "Reconnected — resuming the fight…";
        SetState(InMatch);
        m_match.isPaused = false;
        // Reported directly, even if the match wasn't paused: ApplyPause would do nothing when the
        // pause flag is already false.
        ReportPause(false);
    } else {
        m_info.StatusMessage = name.empty() ? "Connected — press Ready" : "Connected to " + name + " — press Ready";
        EnterLobby();
    }
    Track("localmp_connect", "transport=" + TransportLabel() + (isResumed ? ";resumed=true" : "") +
                                 ";session_id=" + m_info.SessionId + ";peer=" + name);
}

/// Begins the lobby after the greetings. After a lost link, each device forgets what the other one had chosen before:
/// another player may be using that device now, or its game may have been restarted.
void LocalMpSessionService::EnterLobby()
{
    m_remote = {};
    m_pickRound = 0;
    m_start.reset();
    SetState(Connected);
    // This player's own choice outlives a lost link, but the other device has forgotten it, so it
    // is locked again once the lobby has begun.
    if (m_local.isCharacterLocked) SetCharacterLocked();
}

void LocalMpSessionService::OnRefusedByHost(const std::string& reason)
{
    // A refusal counts only while the joiner is still waiting to be let in; one that arrives after
    // the greetings is ignored.
    if (!IsHost() && m_state == Connecting && !m_greeting.isComplete)
        EndAsDeclined(reason.empty() ? "host_busy" : reason);
}

void LocalMpSessionService::EndAsDeclined(const std::string& reason)
{
    m_info.PeerEndReason = reason.empty() ? "declined" : reason;
    Track("localmp_end", "reason=" + m_info.PeerEndReason);
    CloseLink();
    EnterEnded(StatusForPeerQuit(m_info.PeerEndReason));
    // Passes a copy, because a listener may begin a new attempt, and that replaces m_info together
    // with the reason.
    OnJoinDeclined(std::string(m_info.PeerEndReason));
}
