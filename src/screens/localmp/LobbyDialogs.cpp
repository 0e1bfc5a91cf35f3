// The lobby's dialogs: which one opens while two players are being connected, and what it says if that fails.
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/scene/Time.h"
#include "localmp/match/LocalMpGenderRule.h"
#include "localmp/notices/PanelPopupMultiplayerStatus.h"
#include "localmp/protocol/PeerNames.h"
#include "localmp/session/LocalMpSessionService.h"
#include "screens/localmp/LocalMpLobby.h"
#include "screens/localmp/PanelPopupJoinRequests.h"
#include "screens/localmp/PanelPopupSelectDevice.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>
#include <limits>

using Message = PanelPopupMultiplayerStatus::Message;

/// A dialog for waiting, or for a temporary problem. A single button ends it.
struct LocalMpLobby::Waiting
{
    Talk talk;
    const char* title;
    // key of a text that contains the other player's name, or this player's own name while nobody else is there
    const char* text;
    const char* button;
    void (LocalMpLobby::*stop)();
    double seconds = std::numeric_limits<double>::infinity(); // after so many seconds, the lobby stops waiting
    const char* tooLate = "";
};

const LocalMpLobby::Waiting* LocalMpLobby::WaitingFor(Talk talk)
{
    using Self = LocalMpLobby;
    constexpr const char *own = "k_MP_POPUP_TITLE", *connecting = "k_MP_CONNECTING_TITLE", *cancel = "k_BUTTON_CANCEL";
    static const Waiting all[] = {
        {Talk::HostWaits, connecting, "k_MP_CONNECTING_PICK_DEVICE", cancel, &Self::Quit, 120.0,
         "k_MP_HOST_NO_OPPONENT"},
        {Talk::Admits, connecting, "k_MP_CONNECTING_TO_DEVICE", cancel, &Self::Quit},
        {Talk::Dials, connecting, "k_MP_CONNECTING_TO_DEVICE", cancel, &Self::Quit, 10.0, "k_MP_DEVICE_UNREACHABLE"},
        {Talk::HostDecides, own, "k_MP_WAITING_HOST_ACCEPT", cancel, &Self::Quit, 35.0, "k_MP_HOST_NO_ANSWER"},
        {Talk::OtherPicks, own, "k_MP_WAIT_OPPONENT_SELECT", cancel, &Self::ChooseAgain},
        {Talk::Mixed, LocalMpGenderRule::TitleKey, LocalMpGenderRule::BodyKey, "k_BUTTON_OK", &Self::ChooseAgain},
        {Talk::OtherGetsReady, own, "k_MP_WAIT_OPPONENT_FIGHT", cancel, &Self::CancelReady},
        {Talk::LinkLost, "k_MP_LINK_WAITING_TITLE", "k_MP_LINK_PEER_NOT_RESPONDING", "k_MP_BUTTON_END_MATCH",
         &Self::Leave},
    };
    const Waiting* found = std::ranges::find(all, talk, &Waiting::talk);
    return found == std::end(all) ? nullptr : found;
}

LocalMpLobby::Talk LocalMpLobby::DialogForState() const
{
    using enum LocalMpSessionState;
    const LocalMpSessionService::Player &own = m_session->Local(), &other = m_session->Remote();
    switch (m_session->State()) {
    case Hosting:
        if (m_session->AdmittingJoinRequest()) return Talk::Admits;
        return m_session->JoinRequests().empty() ? Talk::HostWaits : Talk::Requests;
    case AwaitingApproval:
        return Talk::Invitation;
    case Discovering:
        return Talk::Devices;
    case Connecting:
        return m_session->AwaitingHostApproval() ? Talk::HostDecides : Talk::Dials;
    case Reconnecting:
        return Talk::LinkLost;
    case Connected:
    case ReadyCheck:
        if (!own.isCharacterLocked) return Talk::None;
        if (!other.isCharacterLocked) return Talk::OtherPicks;
        if (LocalMpGenderRule::Evaluate(other.character, other.rarity) == LocalMpGenderRule::Verdict::CrossGender)
            return Talk::Mixed;
        return own.isReady && !other.isReady ? Talk::OtherGetsReady : Talk::None;
    default:
        return Talk::None;
    }
}

void LocalMpLobby::OpenDialogFor(Talk talk)
{
    if (m_notice && talk == Talk::HostWaits) talk = Talk::None;
    // if the player still has to read that the two fighters can't meet, that message stays open, even if the other
    // player chooses again
    if (m_talk == Talk::Mixed && talk == Talk::OtherPicks) return;
    if (talk == m_talk) return;
    const Talk before = std::exchange(m_talk, talk);
    m_talkSince = Time::UnscaledNow();
    if (m_dialog) m_dialog->ClosePopup(true);
    if (talk == Talk::None) return;
    const bool hasAsked = before == Talk::Invitation || before == Talk::Requests || before == Talk::Admits;
    if (hasAsked && talk == Talk::HostWaits) {
        m_talk = Talk::None; // lets the waiting dialog open again when the player has read the message
        return ShowMessage("k_MP_POPUP_TITLE", Texts::Get("k_MP_JOIN_REQUEST_GONE"));
    }
    if (m_notice) m_notice->ClosePopup(true);
    Open(talk);
}

std::string LocalMpLobby::PickRule() const
{
    const LocalMpSessionService::Player& other = m_session->Remote();
    if (!other.isCharacterLocked) return Texts::Get("k_MP_PICK_RULE");
    const bool isMan = LocalMpGenderRule::IsMan(other.character);
    return Texts::Format(isMan ? "k_MP_PICK_MAN" : "k_MP_PICK_WOMAN", m_session->Info().OpponentName());
}

void LocalMpLobby::ShowMessage(const char* title, const std::string& text)
{
    if (m_notice) m_notice->ClosePopup(true); // closes an earlier message, which isn't important any more
    m_notice = Popups::Open<PanelPopupMultiplayerStatus>(Message{.title = Texts::Get(title), .text = text});
}

/// Tells the player that somebody tried to join whose game isn't compatible.
void LocalMpLobby::ShowRefusedPlayer(const std::string& name, const std::string&)
{
    OpenDialogFor(Talk::None);
    const std::string text = Texts::Get("k_MP_ROLLBACK_INCOMPATIBLE");
    ShowMessage("k_MP_POPUP_TITLE", name.empty() ? text : PeerNames::Colored(name) + ": " + text);
}

/// Shows both versions, so that the player with the lower one knows to update.
void LocalMpLobby::ShowVersions()
{
    const LocalMpSessionInfo& info = m_session->Info();
    const auto line = [](const std::string& name, const std::string& game, int protocol) {
        return Text::Format("\n{0}: {1} ({2})", name, game.empty() ? "?" : game, protocol);
    };
    const std::string text = Texts::Get("k_MP_VERSION_MISMATCH") + "\n" +
                             line(m_session->Info().OpponentName(), info.PeerAppVersion, info.PeerProtocolVersion) +
                             line(PeerNames::Colored(info.LocalDeviceName), info.AppVersion, info.ProtocolVersion);
    Quit();
    ShowMessage("k_MP_POPUP_TITLE", text);
}

void LocalMpLobby::Open(Talk talk)
{
    const auto answer = [this](std::function<void()> action) {
        return Bind(this, [this, action] {
            // marks the dialog as answered; otherwise OpenDialogFor() would say that the other player has left
            m_talk = Talk::None;
            action();
        });
    };
    if (const Waiting* waiting = WaitingFor(talk)) {
        const std::string name = talk == Talk::HostWaits ? PeerNames::Colored(m_session->Info().LocalDeviceName)
                                                         : m_session->Info().OpponentName();
        const char* loss = talk == Talk::LinkLost ? MessageOfLostNetwork() : nullptr;
        m_dialog = Popups::Open<PanelPopupMultiplayerStatus>(
            Message{.title = Texts::Get(loss ? "k_POP_NETWORK_HEADER" : waiting->title),
                    .text = loss ? Texts::Get(loss) : Texts::Format(waiting->text, name),
                    .isWaiting = talk != Talk::Mixed,
                    .no = {waiting->button, answer([this, waiting] { (this->*waiting->stop)(); })}});
    } else if (talk == Talk::Invitation) {
        m_dialog = Popups::Open<PanelPopupMultiplayerStatus>(
            Message{.title = Texts::Get("k_MP_POPUP_TITLE"),
                    .text = Texts::Format("k_MP_INVITE_REQUEST", m_session->Info().OpponentName()),
                    .no = {"k_BUTTON_NO", answer([this] { m_session->DeclineJoinRequest("declined"); })},
                    .yes = {"k_BUTTON_YES", answer([this] { m_session->AcceptJoinRequest(); })}});
    } else if (talk == Talk::Devices) {
        const auto stop = answer([this] { Quit(); });
        m_dialog = Popups::Ask<PanelPopupSelectDevice>(
            "", [stop](auto&&...) { stop(); },
            Bind(this, [this](const DiscoveredPeer& host) { Begin([&] { return m_session->JoinPeer(host); }); }),
            Bind(this, [this] { Begin([this] { return m_session->BeginDiscover(); }); }));
        ShowDevices();
    } else if (talk == Talk::Requests) {
        const auto refuse = answer([this] { m_session->DeclineAllQueuedJoinRequests(); });
        m_dialog = Popups::Ask<PanelPopupJoinRequests>(
            "", [refuse](auto&&...) { refuse(); },
            Bind(this, [this](const std::string& id) { m_session->AcceptQueuedJoinRequest(id); }));
        ShowRequests();
    }
}

void LocalMpLobby::ShowDevices()
{
    if (m_talk == Talk::Devices && m_dialog)
        static_cast<PanelPopupSelectDevice&>(*m_dialog).SetDevices(m_session->DiscoveredPeers(),
                                                                   m_session->HasLastHostFoundOpponent());
}
void LocalMpLobby::ShowRequests()
{
    if (m_talk == Talk::Requests && m_dialog)
        static_cast<PanelPopupJoinRequests&>(*m_dialog).SetRequests(m_session->JoinRequests());
}

/// Ends the session if the player has waited too long for the other player, and says so.
void LocalMpLobby::CheckTime()
{
    const Waiting* waiting = WaitingFor(m_talk);
    if (!waiting || Time::UnscaledNow() < m_talkSince + waiting->seconds) return;
    const std::string text = Texts::Format(waiting->tooLate, m_session->Info().OpponentName());
    Quit();
    ShowMessage("k_MP_POPUP_TITLE", text);
}

/// Returns the reason why the session has ended; empty if the player has ended it.
std::string LocalMpLobby::WhyEnded() const
{
    const LocalMpSessionInfo& info = m_session->Info();
    if (info.LocalEndedMatch) return {};
    // whether the players had met in the lobby; if not, the message only says that the request or the host is gone
    const bool isPaired = m_step != Step::None, isHost = m_session->IsHost();
    const char* gone = isPaired ? "k_MP_OPPONENT_LEFT" : isHost ? "k_MP_JOIN_REQUEST_GONE" : "k_MP_HOSTS_DISAPPEARED";
    struct Reason
    {
        std::string_view word;
        const char* text;
    };
    const Reason here[] = {{"select_timeout", "k_MP_SELECT_TIMEOUT"},
                           {"fight_timeout", "k_MP_FIGHT_TIMEOUT"},
                           {"match_settings", "k_MP_END_MATCH_SETTINGS"},
                           {"lockstep_fighters", "k_MP_END_VERSIONS_DIFFER"}};
    const Reason there[] = {{"", "k_MP_CONNECTION_LOST"},
                            {"quit", gone},
                            {"declined", "k_MP_HOST_DECLINED"},
                            {"declined_timeout", "k_MP_HOST_NO_ANSWER"},
                            {"host_busy", "k_MP_HOST_BUSY"},
                            {"rollback_incompatible", "k_MP_ROLLBACK_INCOMPATIBLE"},
                            {"select_timeout", "k_MP_MATCH_TIMED_OUT"},
                            {"fight_timeout", "k_MP_MATCH_TIMED_OUT"},
                            {"match_settings", "k_MP_END_MATCH_SETTINGS"},
                            {"lockstep_fighters", "k_MP_END_VERSIONS_DIFFER"}};
    if (const Reason* reason = std::ranges::find(here, info.LocalEndReason, &Reason::word); reason != std::end(here))
        return Texts::Get(reason->text);
    const Reason* reason = std::ranges::find(there, info.PeerEndReason, &Reason::word);
    const char* unknown = isPaired || isHost ? gone : "k_MP_HOST_DECLINED";
    return Texts::Format(reason == std::end(there) ? unknown : reason->text, m_session->Info().OpponentName());
}
