#include "screens/localmp/LocalMpLobby.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"
#include "localmp/LocalMpMatchContext.h"
#include "localmp/match/LocalMpDualFightCoordinator.h"
#include "localmp/match/LocalMpTransportSelection.h"
#include "localmp/notices/PanelPopupMultiplayerStatus.h"
#include "localmp/session/LocalMpLockstepCapability.h"
#include "localmp/session/LocalMpLog.h"
#include "localmp/session/LocalMpSessionRuntime.h"
#include "localmp/session/LocalMpSessionService.h"
#include "localmp/transports/LocalTransportFactory.h"
#include "online/IngameAccess.h"
#include "screens/localmp/PanelMenuLocalMpPreFight.h"
#include "screens/team/builder/PanelMenuSquadSelectTeam.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/popups/Popups.h"

using enum LocalMpSessionState;
using MenuState = UIManager::MenuState;

void LocalMpLobby::Describe(Fields& f)
{
    SKIPPED(f, m_session, m_isHintRead, m_step, m_met, m_wasReady, m_hasOtherPicked, m_talk, m_talkSince, m_dialog,
            m_notice, m_radiosAtStart, m_nextRadioReadAt, m_losses, m_hears);
}

LocalMpLobby* LocalMpLobby::Get() { return Scenes::FindComponent<LocalMpLobby>(); }

void LocalMpLobby::OpenLobby(eMultiplayerConnectionType card)
{
    if (LocalMpSessionService* session = LocalMpSessionRuntime::Current()) {
        session->EndStaleSessionForNewAttempt();
        session->AcknowledgeEnded();
    }
    LocalMpTransportSelection::Apply(card);
    if (LocalMpLobby* before = Get()) before->Object().DestroyNow();
    SceneObject::Create("LocalMpLobby").Add<LocalMpLobby>();
}

void LocalMpLobby::OnCreated()
{
    LocalMpMatchContext::lobby = this;
    m_session = &LocalMpSessionRuntime::EnsureCreated();
    m_session->SetRequireJoinApproval(true);
    m_hears.Add(m_session->OnPeerListChanged(), this, [this](const DiscoveredPeer*) { ShowDevices(); });
    m_hears.Add(m_session->JoinRequestsChanged, this, &LocalMpLobby::ShowRequests);
    m_hears.Add(LocalMpLockstepCapability::RollbackRefused, this, &LocalMpLobby::ShowRefusedPlayer);
    m_hears.Add(UIManager::BackEvent(MenuState::LOCAL_MULTIPLAYER_HOST_JOIN), this, &LocalMpLobby::OnBack);
}

/// Whether the screen belongs to the lobby. Once both players are there, this includes the screens for improving the
/// fighter: squad, items and store.
static bool IsInLobby(MenuState state, bool isPaired)
{
    switch (state) {
    case MenuState::LOCAL_MULTIPLAYER_HOST_JOIN:
    case MenuState::LOCAL_MULTIPLAYER_PREFIGHT:
    case MenuState::LOCAL_MULTIPLAYER_CHARACTER_SELECT:
        return true;
    case MenuState::SQUAD:
    case MenuState::ITEMS:
    case MenuState::STORE:
    case MenuState::ENERGY:
    case MenuState::SETTINGS:
    case MenuState::SOCIAL:
    case MenuState::OBJECTIVES:
    case MenuState::COLLECTION:
        return isPaired;
    default:
        return false;
    }
}

void LocalMpLobby::OnFrame()
{
    if (LocalMpDualFightCoordinator::IsEntering())
        return OpenDialogFor(
            Talk::None); // closes the lobby's dialog, since the ring's scene shows all messages from now on
    if (m_session != LocalMpSessionRuntime::Current()) return Object().Destroy();
    if (m_session->State() == Ended) return IsReading() ? m_session->HoldEnded() : OnEnded();
    // tells the player if the two versions of the game don't fit; some devices send theirs only after connecting
    if (m_session->State() == VersionBlocked) return ShowVersions();
    if (m_session->State() == InMatch) return OpenDialogFor(Talk::None); // both players go into the ring
    if (!IsInLobby(UIManager::GetStateMenu(), m_step != Step::None)) return Quit(), Object().Destroy();
    if (!IsReading()) OpenNextStep();
    OpenDialogFor(DialogForState());
    CheckTime();
    CheckNetwork();
}

/// Ends the session, unless its match is about to begin or running. If the player begins a match of another mode, the
/// session ends, too.
void LocalMpLobby::OnDestroyed()
{
    for (MenuState state : {MenuState::LOCAL_MULTIPLAYER_CHARACTER_SELECT, MenuState::LOCAL_MULTIPLAYER_PREFIGHT})
        UIManager::ForgetWayBackTo(state);
    const bool isTheirs = LocalMpDualFightCoordinator::IsEntering() || LocalMpMatchContext::IsMatchLiveOrStalled();
    if (m_session != LocalMpSessionRuntime::Current() || isTheirs) return;
    m_session->QuitSession("quit");
    m_session->AcknowledgeEnded();
}

// --- Finding each other

void LocalMpLobby::Host()
{
    if (CheckLink([this] { Host(); })) Begin([this] { return m_session->Host(); });
}
void LocalMpLobby::Join()
{
    if (CheckLink([this] { Join(); })) Begin([this] { return m_session->BeginDiscover(); });
}
void LocalMpLobby::JoinAddress(const std::string& address, uint16_t port)
{
    Begin([&] { return m_session->JoinAddress(address, port); });
}

void LocalMpLobby::Begin(const std::function<Result<void>()>& attempt)
{
    m_radiosAtStart = LocalRadioProbe::Read(m_session->Link().Kind());
    const Result<void> begun = attempt();
    if (begun) return;
    LocalMpLog::Error("Local Multiplayer: it can't begin (" + begun.Error() + ")");
    if (m_session->State() == VersionBlocked) return ShowVersions();
    Quit();
    ShowMessage("k_MP_POPUP_TITLE", Texts::Get("k_MP_COULD_NOT_START"));
}

/// Returns whether the device can connect to others. If not, tells the player why. If that is only a warning, the
/// player can try anyway, which calls `again`.
bool LocalMpLobby::CheckLink(const std::function<void()>& again)
{
    const LocalTransportBlock block = LocalTransportFactory::Block();
    const bool isHint = LocalTransportFactory::IsAdvisory(block);
    if (!LocalTransportFactory::IsBlocked() || (isHint && m_isHintRead)) return true;
    PanelPopupMultiplayerStatus::Message message{.title = Texts::Get("k_MP_LOCAL_VERSUS_TITLE"),
                                                 .text = Texts::Get(LocalTransportFactory::DescribeBlockTerm(block))};
    if (isHint) {
        message.no.caption = "k_BUTTON_CANCEL";
        message.yes = {"k_BUTTON_RETRY", Bind(this, [this, again] {
                           m_isHintRead = true;
                           again();
                       })};
    }
    m_notice = Popups::Open<PanelPopupMultiplayerStatus>(message);
    return false;
}

/// Returns the message that this device has lost its network since the attempt began. Null if it hasn't.
const char* LocalMpLobby::MessageOfLostNetwork() const
{
    const LocalTransportKind kind = m_session->Link().Kind();
    const LocalOwnLinkLoss loss = LocalRadioProbe::Decide(kind, m_radiosAtStart, LocalRadioProbe::Read(kind));
    if (loss == LocalOwnLinkLoss::None) return nullptr;
    return loss == LocalOwnLinkLoss::Bluetooth ? "k_MP_LINK_BLUETOOTH_OFF" : "k_MP_LINK_WIFI_LOST";
}

/// Tells the player if the device has lost its network. Two checks in a row must find none, since devices change from
/// one network to another.
void LocalMpLobby::CheckNetwork()
{
    constexpr double pollSeconds = 0.5;
    const bool isTrying = m_step == Step::None && m_talk != Talk::None;
    if (!isTrying) m_losses = 0;
    if (!isTrying || Time::UnscaledNow() < m_nextRadioReadAt) return;
    m_nextRadioReadAt = Time::UnscaledNow() + pollSeconds;
    const char* loss = MessageOfLostNetwork();
    m_losses = loss ? m_losses + 1 : 0;
    if (m_losses < 2) return;
    LocalMpLog::Error("Local Multiplayer: this device has lost its network");
    Quit();
    ShowMessage("k_POP_NETWORK_HEADER", Texts::Get(loss));
}

// --- Both are there

void LocalMpLobby::OpenNextStep()
{
    if (m_session->State() != Connected && m_session->State() != ReadyCheck) return;
    const LocalMpSessionService::Player &own = m_session->Local(), &other = m_session->Remote();
    const bool areFixed = own.isCharacterLocked && other.isCharacterLocked && DialogForState() != Talk::Mixed;
    const Step step = !own.isCharacterLocked              ? Step::Pick
                      : areFixed || m_step == Step::Fight ? Step::Fight
                                                          : Step::Wait;
    const bool isNewFace = areFixed && m_met != other.spec;
    if (areFixed) m_met = other.spec;
    // whether "ready" was taken back, so that the player must press the button again
    const bool isAskedAgain = std::exchange(m_wasReady, own.isReady) && !own.isReady;
    auto* builder = PanelMenuSquadSelectTeam::Get();
    const bool hasOtherPicked = other.isCharacterLocked;
    if (std::exchange(m_hasOtherPicked, hasOtherPicked) != hasOtherPicked && builder) builder->ShowRule(PickRule());
    // whether to show the other player's new fighter now; if this player is improving a fighter, the new one is shown
    // afterwards
    const bool isShownNow = isNewFace && IsInLobby(UIManager::GetStateMenu(), false);
    if (std::exchange(m_step, step) == step && !isShownNow && !isAskedAgain) return;
    if (step == Step::Wait) return;
    const MenuState state =
        step == Step::Pick ? MenuState::LOCAL_MULTIPLAYER_CHARACTER_SELECT : MenuState::LOCAL_MULTIPLAYER_PREFIGHT;
    if (UIManager::GetStateMenu() != state) return UIManager::OnMenuUITransitionEvent(state);
    MenuScreens::Use<PanelMenuLocalMpPreFight>([](PanelMenuLocalMpPreFight& screen) { screen.ShowStep(); });
}

void LocalMpLobby::SetCharacterLocked() { m_session->SetCharacterLocked(); }
void LocalMpLobby::SetReady() { m_session->SetReady(true); }

/// Lets the player choose another fighter.
void LocalMpLobby::ChooseAgain() { m_session->SetCharacterUnlocked(); }
void LocalMpLobby::CancelReady() { m_session->SetReady(false); }

// --- The end

void LocalMpLobby::Quit()
{
    OpenDialogFor(Talk::None);
    m_session->QuitSession("quit");
    m_session->AcknowledgeEnded();
    m_step = Step::None;
    // the servers were told that the player fights; this lets the player's other devices in again
    IngameAccess::ReleaseAccess();
}

void LocalMpLobby::Leave()
{
    Quit();
    UIManager::OnMenuUITransitionEvent(MenuState::LOCAL_MULTIPLAYER);
}

/// Whether the player is looking at another popup. The lobby then waits, and doesn't change the screen.
bool LocalMpLobby::IsReading() const
{
    const Ref<PopUpBase> shown = PopupManager::GetInstance()->Shown();
    return shown && shown != m_dialog && shown != m_notice;
}

void LocalMpLobby::OnEnded()
{
    const std::string why = WhyEnded();
    const bool wasPaired = m_step != Step::None;
    Quit();
    if (!why.empty()) ShowMessage("k_MP_POPUP_TITLE", why);
    if (wasPaired) UIManager::OnMenuUITransitionEvent(MenuState::LOCAL_MULTIPLAYER);
}

void LocalMpLobby::OnBack()
{
    auto* builder = PanelMenuSquadSelectTeam::Get();
    if (m_step == Step::None) return Leave();
    if (m_step == Step::Pick && builder && builder->ListActive()) return builder->OnButton_Back();
    m_notice = Popups::Open<PanelPopupMultiplayerStatus>(
        PanelPopupMultiplayerStatus::Message{.title = Texts::Get("k_MP_POPUP_TITLE"),
                                             .text = Texts::Get("k_MP_LEAVE_MATCH_CONFIRM"),
                                             .no = {"k_BUTTON_NO"},
                                             .yes = {"k_BUTTON_YES", Bind(this, &LocalMpLobby::Leave)}});
}
