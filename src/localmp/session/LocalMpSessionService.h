// The session between two devices, from the search for an opponent to the rematch. One device hosts, and its player is
// player 1; the other one joins.
//
//     session.Host();                              // or BeginDiscover, and JoinPeer with one of DiscoveredPeers
//     session.SetCharacterLocked();                // once State is Connected; then SetReady(true)
//     session.OnStartMatch                         // both are ready: load the fight, NotifyMatchStarted first
//     session.ReportLocalFightLoaded();            // and wait for BothFightLoaded
//     session.SendLockstepFrame(frame);            // OnLockstepFrame receives those of the other device
//     session.ReportMatchEnd(true, "ko");          // OnMatchCompleted is raised on both
//
// Events report what has happened, and Info describes it as text. Everything happens on the main thread, most of it
// within Tick. A handler may call any function of the session, but must not destroy it (see LocalMpSessionRuntime).
#pragma once

#include "determinism/tables/TableRoad.h"
#include "engine/base/Result.h"
#include "engine/data/DateTime.h"
#include "localmp/protocol/FightMessages.h"
#include "localmp/protocol/LobbyMessages.h"
#include "localmp/protocol/LocalMpLockstepFrame.h"
#include "localmp/protocol/LocalMpSnapshot.h"
#include "localmp/protocol/MatchTuning.h"
#include "localmp/session/InputWindow.h"
#include "localmp/session/LocalMpHooks.h"
#include "localmp/session/LocalMpSessionInfo.h"
#include "localmp/session/LocalMpSessionState.h"
#include "localmp/session/LocalMpVersionGate.h"
#include "localmp/session/PeerList.h"
#include "localmp/transports/ILocalTransport.h"

#include <algorithm>
#include <limits>
#include <memory>
#include <tuple>

class LocalMpSessionService final : public TableRoad
{
public:
    explicit LocalMpSessionService(std::unique_ptr<ILocalTransport> transport, LocalMpHooks hooks = {},
                                   LocalMpVersionGate versionGate = {});
    ~LocalMpSessionService() override;
    /// Closes the link without a message. Afterwards, the session does nothing any more.
    void Dispose();

    /// Called once a frame, also while a fight loads: otherwise, the other device would believe that this one has gone.
    void Tick(double frameSeconds);

    // The functions below are set by the game.
    static inline auto& ResolveLocalFighter = *new std::function<LocalMpProtocol::FighterSpec(bool isHost)>;
    static inline auto& ResolveLocalProfileIcon = *new std::function<std::string()>;
    /// Whether a fight runs. If so, a match whose link is lost waits without a time limit.
    static inline auto& IsFightLiveProbe = *new std::function<bool()>;

    // --- How it stands

    LocalMpSessionState State() const { return m_state; }
    const LocalMpSessionInfo& Info() const { return m_info; }
    bool IsHost() const override { return m_info.IsHost; }
    LocalMpRole Role() const;
    bool IsLockstepMatch() const { return m_isLockstep; }
    /// Whether both devices have the same tables. False if a server has given one of them newer ones.
    bool HasSameTables() const { return m_greeting.hasSameTables; }
    /// The session's own clock. It doesn't run while the game stands still.
    double TickedSeconds() const { return m_now; }
    const ILocalTransport& Link() const { return *m_transport; }

    Event<LocalMpSessionState> OnStateChanged;
    Event<const std::string&> OnError;

    // --- Finding each other. The results say only whether it has begun.

    Result<void> Host();
    Result<void> BeginDiscover();
    Result<void> JoinPeer(const DiscoveredPeer& peer);
    Result<void> JoinAddress(const std::string& hostAddress, uint16_t hostPort);
    /// The host that runs as another copy of the game on this device; null until it has been found.
    const DiscoveredPeer* FindDiscoveredLocalHost() const { return m_peers.FindLocalHost(); }
    /// Joins the other copy of the game on this device, whether it has been found or not.
    Result<void> TryJoinDiscoveredLocalhost();
    /// Ends a session that is left over from an earlier attempt to connect. False if there was none.
    bool EndStaleSessionForNewAttempt();

    const std::vector<DiscoveredPeer>& DiscoveredPeers() const { return m_peers.All(); }
    bool HasLastHostFoundOpponent() const { return m_peers.HasLastFoundOpponent(); }
    Event<const DiscoveredPeer*>& OnPeerListChanged() { return m_peers.OnChanged; }

    // Sets whether the host's player is asked before somebody may join. Some links let joiners wait in a queue; on the
    // others, the player is asked about the first joiner, in the state AwaitingApproval.
    void SetRequireJoinApproval(bool asks);
    bool AcceptJoinRequest();
    /// Refuses the joiner who waits for an answer. Returns whether hosting goes on.
    bool DeclineJoinRequest(const std::string& reason);
    std::vector<LocalJoinRequest> JoinRequests() const;
    bool AcceptQueuedJoinRequest(const std::string& requestId);
    void DeclineAllQueuedJoinRequests();
    /// Whether a joiner has been accepted, but hasn't connected yet.
    bool AdmittingJoinRequest() const { return !m_greeting.admittedId.empty(); }
    /// Whether this device has asked to join, and waits for the host's answer.
    bool AwaitingHostApproval() const;

    Event<> OnJoinRequest, JoinRequestsChanged, JoinAdmitFailed;
    // raised when the host has refused this device; passes the reason's code word
    Event<const std::string&> OnJoinDeclined;

    // --- The lobby

    /// What each player has done in the lobby and in the match.
    struct Player
    {
        bool isCharacterLocked = false;
        bool isReady = false;
        bool isFightLoaded = false;
        bool wantsRematch = false;
        bool declinedRematch = false;
        int character = -1; // the chosen wrestler; -1 until it is known
        int rarity = -1;
        LocalMpProtocol::FighterSpec spec;
    };
    const Player& Local() const { return m_local; }
    const Player& Remote() const { return m_remote; }

    void SetCharacterLocked();
    void SetCharacterUnlocked();
    void SetReady(bool ready);
    /// The talents as they were sent to the other device.
    const std::string& LocalSentFighterTalents() const { return m_sentTalents; }

    Event<> OnCharacterLockChanged, OnReadyChanged;
    Event<const LocalMpProtocol::StartMatchPayload&> OnStartMatch;
    /// Times at which the player last pressed "ready" and the last match started, in real seconds since the start of
    /// the program; -1 if never.
    double LastReadyTapAt = -1.0, LastStartMatchAt = -1.0;

    // --- The match

    /// Called when the game starts to load the fight. Has no effect if the session has ended in the meantime.
    void NotifyMatchStarted();
    void ReportLocalFightLoaded();
    bool BothFightLoaded() const { return m_local.isFightLoaded && m_remote.isFightLoaded; }
    /// The message that has started the latest match; null before the first one.
    const LocalMpProtocol::StartMatchPayload* LastStartMatch() const { return m_start ? &*m_start : nullptr; }
    void RememberStartMatch(const LocalMpProtocol::StartMatchPayload& start) { m_start = start; }
    Event<> OnFightLoadSyncChanged;

    bool SendLockstepFrame(const LocalMpLockstepFrame& frame);
    Event<const LocalMpLockstepFrame&> OnLockstepFrame;

    bool SendLockstepTables(const std::vector<uint8_t>& payload) override;
    void FlushLockstepTables() override;
    bool LockstepTablesReliable() const override { return m_transport->Kind() != LocalTransportKind::Wifi; }
    bool LockstepTablesOnNearby() const override { return m_transport->Kind() == LocalTransportKind::Nearby; }

    /// Sends a record of FightMessages.h: from the host what the joiner should see, from the joiner the answers. False
    /// if this device may not send the record now.
    template <class Payload> bool Send(Payload payload)
    {
        payload.sessionId = m_info.SessionId;
        return Relay(Payload::type, ToJson(payload));
    }
    /// Raised when a record of this type has arrived: session.On<QteStartPayload>().Connect(...)
    template <class Payload> Event<const Payload&>& On() { return std::get<Event<const Payload&>>(m_relayed); }

    void SendInputFrame(const LocalMpProtocol::InputFramePayload& input);
    void SendInputBurst(const LocalMpProtocol::InputBurstPayload& burst);
    /// Raised once for each press, even if it was sent in several ways.
    Event<const LocalMpProtocol::InputFramePayload&> OnInputFrame;
    int64_t LastReceivedInputSeq() const { return m_inputs.Last(); }

    bool SendSnapshot(const LocalMpSnapshot& snapshot);
    // raised with the latest snapshot of the host's fight; older ones are dropped
    Event<const LocalMpSnapshot&> OnFightSnapshot;
    bool SendPresenterHeartbeat(int64_t lastAppliedSequence, int heldMask = 0, int64_t heldAsOfInputSeq = 0);
    Event<int> OnPeerHeldState; // raised with the buttons that the other player holds

    // --- Pauses

    /// Pauses the match for both players. After a minute, the match ends.
    void SetPaused(bool paused);
    bool MatchPaused() const { return m_match.isPaused; }
    bool PausedLocally() const { return m_match.isPausedHere; }
    bool PauseTimedOut() const { return m_match.hasPauseTimedOut; }
    double PauseSecondsLeft() const;
    /// How many signs of life the other device has sent since the pause began.
    int PauseKeepalivesSincePause() const { return m_pauseKeepalives - m_match.keepalivesAtPause; }
    Event<bool> OnPauseChanged;

    // --- The end of a match, and another one

    /// Called when the fight is decided: it goes on to its end, but presses can no longer change who wins. If a player
    /// leaves or the link is lost from now on, the match still has this winner.
    void NoteDecided(bool p1Won);
    /// Called when the fight is over. Only the host ends the match with this result, for both devices.
    void ReportMatchEnd(bool p1Won, const std::string& reason);
    /// Notes the result of the lockstep fight on the joiner's device; the host's result should follow.
    void NoteLockstepSimEnd(bool p1Won, const std::string& reason);
    bool MatchCompleted() const { return m_match.isCompleted; }
    Event<const LocalMpProtocol::MatchEndPayload&> OnMatchCompleted;

    // The following functions end the match without a winner.
    void QuitMatch();
    void EndMatchByTimeout(double seconds);
    void EndLockstepMatchDesync(int frame);
    void EndLockstepMatchFightersDiffer();
    /// Ends a match that this device can't start, and tells the other device why.
    void RefuseMatch();
    /// Ends a match because this version of the game doesn't know the other player's wrestler.
    void RefuseOpponent();
    Event<const std::string&> OnOpponentLeft; // raised with the status whenever a match ends without a winner

    void EndMatchReturnToLobby();
    void RequestRematch();
    void DeclineRematch(bool rejected);
    void StartRematchNow();
    /// Why there is no rematch, as a code word. "timeout": the other player hasn't answered in time; "rejected": the
    /// other player was asked and said no; "declined": the other player has left the results instead.
    const std::string& RematchDeclineReason() const { return m_after.rematchDeclineReason; }
    Event<> OnRematchLobby;

    // --- The end of the session

    void QuitSession(const std::string& reason);
    static std::string StatusForPeerQuit(std::string_view reason);
    static bool IsLobbyWaitTimeoutReason(std::string_view reason); // At rest: nothing calls this yet
    /// An ended session soon becomes idle again, unless it is held until the player has read why it ended.
    void HoldEnded();
    void AcknowledgeEnded();

    // --- A lost link

    // Begins the wait for a silent device. Called by the code that watches the fight, which notices the silence first.
    void NotePeerUnreachable();
    void NotePeerResponsive();
    bool StalledFromMatch() const { return m_wait && m_wait->before == LocalMpSessionState::InMatch; }
    /// How many seconds the session still waits for the lost device: infinite without a time limit, 0 if it doesn't
    /// wait. At rest: nothing calls this yet.
    double ReconnectSecondsRemaining() const { return m_wait ? std::max(m_wait->until - m_now, 0.0) : 0.0; }
    bool ReconnectHasNoAutoEnd() const { return m_wait && m_wait->until == Never; } // At rest: nothing calls this yet
    bool CanReconnect() const { return !m_isDisposed && m_transport->CanReconnect(); }
    bool CanRetryLink() const { return !m_isDisposed && (IsHost() || m_transport->CanReconnect()); }
    /// Tries at once to connect to the other device again. False if that can't be started.
    bool RequestLinkRetry();

    /// How many handlers have failed while a message was handled.
    int ReceiveFaults() const { return m_receiveFaults; } // At rest: nothing calls this yet

private:
    using MessageType = LocalMpProtocol::MessageType;
    // a time on the session's clock that is never reached
    static constexpr double Never = std::numeric_limits<double>::infinity();
    static constexpr const char* MatchOverReason = "match_over";
    // the reason in the message of a player who leaves after losing the match
    static constexpr const char* BeatenReason = "beaten";
    static constexpr const char* MatchSettingsReason = "match_settings";
    static constexpr const char* PauseTimeoutReason = "pause_timeout";
    static constexpr const char* DesyncReason = "lockstep_desync";
    static constexpr const char* FightersReason = "lockstep_fighters";

    /// What this device's player waits for in the lobby. If it takes too long, the session ends.
    enum class LobbyWait : int
    {
        None,
        Select, // waits for the other player to choose a wrestler
        Fight   // waits for the other player to be ready
    };
    struct Greeting // The state of the greetings, between the connection and the lobby.
    {
        bool isSent = false;
        bool isComplete = false;
        bool isResuming = false;      // a match is being resumed after a lost link
        std::string admittedId;       // the id of the joiner whom the host has admitted from the queue
        double until = Never;         // time by which the joiner must have sent the player's name
        double approvalUntil = Never; // time by which the host's player must have answered the joiner's request
        LocalMpProtocol::HelloPayload theirs;
        bool hasSameTables = true;
    };
    struct QueuedJoin
    {
        LocalJoinRequest Request;
        double Deadline;
    };
    struct LocalEnd
    {
        LocalMpProtocol::MatchEndPayload end;
        double until; // when this device stops waiting for the host's result
    };
    struct Match
    {
        bool isPaused = false;
        bool isPausedHere = false;
        bool hasPauseTimedOut = false;
        DateTime pausedAt;
        int keepalivesAtPause = 0;
        bool isCompleted = false; // the match has a winner
        bool isEnded = false;     // the match has ended without a winner
        std::optional<LocalEnd> localEnd;
    };
    struct Aftermath
    {
        bool isLobby = false;
        bool peerClosed = false;
        double rematchUntil = Never;
        std::string rematchDeclineReason;
    };
    struct Wait // a wait for a silent or disconnected device
    {
        LocalMpSessionState before;
        double until;
        // true: the device is silent, and any message ends the wait; false: the link must be established again
        bool isBySilence;
        bool beganPaused;
        double nextRedialAt;
    };

    template <class Listener, class... Args>
    void ListenTo(Event<Args...>& event, Listener& listener, void (Listener::*handler)(Args...));
    bool IsIn(std::initializer_list<LocalMpSessionState> states) const;
    void SetState(LocalMpSessionState state);
    void SetError(const std::string& message);
    void CloseLink();
    void EnterEnded(const std::string& status);
    void TickEnded();
    void Track(std::string_view event, const std::string& fields) const;
    std::string TransportLabel() const;
    template <class Payload> void SendControl(const Payload& payload, MessageType type = Payload::type)
    {
        m_transport->SendReliable(LocalMpProtocol::ChannelControl, LocalMpProtocol::BuildJson(payload, type));
    }

    // The functions from here on are implemented in SessionHandshake.cpp
    Result<void> BeginAttempt(bool isHost);
    Failure FailAttempt(const std::string& what);
    Result<void> BeginJoin(const std::string& label, const std::function<bool()>& join);
    std::string HostingStatus() const;
    void OnConnected();
    void OnRefusedByHost(const std::string& reason);
    LocalMpProtocol::HelloPayload LocalHello() const;
    void SendHello();
    void AnswerHello(const std::string& declineReason = {});
    bool AcceptHello(const LocalMpProtocol::HelloPayload& hello);
    void StoreNames(const LocalMpProtocol::HelloPayload& hello);
    void OnLocalName(const std::string& name);
    bool IsLostPlayer(const LocalMpProtocol::HelloPayload& hello) const;
    void OnHello(const LocalMpProtocol::HelloPayload& hello);
    void OnHelloAck(const LocalMpProtocol::HelloPayload& hello);
    void CompleteHandshake();
    void EnterLobby();
    void BlockVersion(const std::string& why, const std::string& appVersion, int protocolVersion);
    void EndAsDeclined(const std::string& reason);

    // The functions from here on are implemented in SessionApproval.cpp
    void TrackJoinRequest(const std::string& answer) const;
    void BeginApproval();
    void TickApproval();
    void RefuseForRollback(const std::string& why);
    void NoteLeftBeforeAnswer();
    bool DropPeerAndHost(const std::string& status);
    void OnJoinRequestQueued(const LocalJoinRequest& request);
    void OnJoinRequestWithdrawn(const std::string& requestId);
    std::vector<QueuedJoin>::iterator FindRequest(const std::string& id);
    void RefuseQueued(
        const std::string& reason, const std::string& answer,
        const std::function<bool(const QueuedJoin&)>& which = [](const QueuedJoin&) { return true; });
    void SyncJoinQueue();
    void TickJoinQueue();
    void FailAdmission();

    // The functions from here on are implemented in SessionLobby.cpp
    bool IsLobby() const;
    bool IsPostMatchLobby() const;
    bool IsTalkativeLobby(LocalMpSessionState state) const;
    void StoreLocalFighter();
    void OnCharacterLocked(const LocalMpProtocol::CharacterLockedPayload& lock);
    void NoteUnlocked(Player& player);
    void SendReady(MessageType type);
    void OnReady(const LocalMpProtocol::ReadyPayload& ready);
    void TryHostStartMatch();
    LocalMpProtocol::StartMatchPayload PlanMatch();
    Result<void> SendMatchTuning(LocalMpProtocol::StartMatchPayload& start);
    Result<void> ApplyMatchTuning(const LocalMpProtocol::StartMatchPayload& start);
    void OnStartMatchReceived(const LocalMpProtocol::StartMatchPayload& received);
    void BeginStart(const LocalMpProtocol::StartMatchPayload& start, const std::string& decision);
    void EndAsIncompatible();
    void RefuseMatchSettings(const std::string& why);
    void EndLobby(const std::string& reason);
    void RefuseUnagreed(const std::string& what);
    LobbyWait ClassifyLobbyWait() const;
    void TickLobbyWait();
    void TickLobbySilence();

    // The functions from here on are implemented in SessionMatch.cpp
    bool IsInMatch() const { return m_greeting.isComplete && m_state == LocalMpSessionState::InMatch; }
    bool Counts(MessageType type) const;
    void OnMessage(uint8_t channel, std::string_view message);
    void OnControlMessage(std::string_view message);
    void OnFightMessage(std::string_view message);
    template <class Payload>
    void Take(std::string_view message, void (LocalMpSessionService::*handler)(const Payload&));
    template <class Payload> bool RaiseRelayed(const Event<const Payload&>& event, std::string_view message);
    bool Relay(MessageType type, const Json& payload);
    bool IsOfThisSession(const std::string& sessionId) const;
    void OnLockstepMessage(std::string_view message);
    void OnInputFrameReceived(const LocalMpProtocol::InputFramePayload& received);
    void OnInputBurst(const LocalMpProtocol::InputBurstPayload& burst);
    void OnSnapshotMessage(std::string_view message);
    void OnHeartbeat(const LocalMpProtocol::PresenterHeartbeatPayload& heartbeat);
    void ShowLoading();
    void OnFightReady(const LocalMpProtocol::FightReadyPayload& ready);
    void NoteFightLoaded(Player& player);
    bool IsUndecided() const;
    LocalMpProtocol::MatchEndPayload MatchEnd(bool p1Won, const std::string& reason) const;
    void OnMatchEnd(const LocalMpProtocol::MatchEndPayload& end);
    void CompleteMatch(const LocalMpProtocol::MatchEndPayload& end, const std::string& source);
    void TickLockstepLocalEnd();
    void SettleLocalEnd();

    // The functions from here on are implemented in SessionRematch.cpp
    void TrackRematch(const std::string& fields) const;
    void ForgetMatch();
    void CloseAfterMatch();
    bool QuitAfterMatch();
    void SendRematch(LocalMpProtocol::RematchPayload rematch);
    void OnRematch(const LocalMpProtocol::RematchPayload& rematch);
    void OnNoRematch(const LocalMpProtocol::RematchPayload& rematch);
    void ResolveRematchWait(const std::string& reason);
    void TickRematchWait();
    void EnterRematchLobbyIfBothWant();

    // The functions from here on are implemented in SessionLink.cpp
    bool CanPause(bool paused) const;
    void ApplyPause(bool paused, bool isHere);
    void ReportPause(bool paused);
    void TickPause();
    void EndByPause();
    void SendQuit(const std::string& reason);
    void QuitDecidedMatch();
    void OnQuit(const std::string& reason);
    void EndWithoutWinner(const std::string& status, bool isLocalQuit = false, bool onLostLink = false);
    std::string ReasonOfEnd(const std::string& reason) const;
    void EndLockstepMatch(const std::string& event, int frame, const std::string& why);
    bool IsFrozen() const;
    void TickKeepalives();
    void SendKeepalive(bool isOwed, double& next, double interval, MessageType type);
    bool IsUndecidedLockstepFight() const;
    void BeginWait(bool isBySilence);
    void TickWait();
    void GiveUpWaiting();
    void EndLost(const std::string& status);
    void OnDisconnected();
    void ResumeLink();
    bool RequestReconnect();

    PeerList m_peers;
    std::unique_ptr<ILocalTransport> m_transport;
    LocalMpHooks m_hooks;
    LocalMpVersionGate m_versionGate;
    std::vector<Connection> m_connections;
    bool m_isDisposed = false;
    // whether this device is closing the link itself, so that it needn't react to the link's end
    bool m_isClosingLink = false;

    LocalMpSessionState m_state = LocalMpSessionState::Idle;
    LocalMpSessionInfo m_info;
    LocalTransportConfig m_config;
    std::string m_lastError;
    double m_now = 0.0;
    double m_endedUntil = Never; // when the state changes from Ended to Idle

    bool m_asksBeforeJoin = false;
    std::vector<QueuedJoin> m_joinRequests;
    Greeting m_greeting;

    Player m_local, m_remote;
    std::string m_sentTalents;
    int m_pickRound = 0; // how often either player has changed the choice of a wrestler
    LobbyWait m_lobbyWait = LobbyWait::None;
    double m_lobbyWaitUntil = Never;
    double m_lobbySince = Never; // since when the other device must send messages in the lobby
    double m_nextLobbyKeepaliveAt = 0.0, m_nextPauseKeepaliveAt = 0.0;

    LocalMpProtocol::MatchTuningPieces m_tuning;
    std::optional<LocalMpProtocol::StartMatchPayload> m_start;
    bool m_isLockstep = false;
    Match m_match;
    Aftermath m_after;
    std::optional<Wait> m_wait;
    LocalMpProtocol::MatchEndPayload m_sentEnd;
    int m_pauseKeepalives = 0;

    InputWindow m_inputs;
    std::optional<uint32_t> m_newestSnapshot; // number of the newest snapshot in the current match
    int m_receiveFaults = 0;

    template <class... Payloads> using EventsOf = std::tuple<Event<const Payloads&>...>;
    EventsOf<LocalMpProtocol::QteStartPayload, LocalMpProtocol::QteVerdictPayload, LocalMpProtocol::QteResolvePayload,
             LocalMpProtocol::QteCountPayload, LocalMpProtocol::SubmissionStartPayload,
             LocalMpProtocol::SubmissionSetPayload, LocalMpProtocol::SubmissionEndPayload,
             LocalMpProtocol::SubmissionTapPayload, LocalMpProtocol::BigScreenNoticePayload,
             LocalMpProtocol::HealthNumberPayload, LocalMpProtocol::DamageBarStartPayload,
             LocalMpProtocol::DamageBarResultPayload, LocalMpProtocol::DamageBarCancelPayload,
             LocalMpProtocol::SpecialPresentationPayload, LocalMpProtocol::ReversalOfferPayload,
             LocalMpProtocol::ReversalAnswerPayload, LocalMpProtocol::ReversalClosePayload>
        m_relayed;
};
