#include "localmp/match/LocalMpDualFightCoordinator.h"

#include "engine/base/EnumTable.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/UnscaledWait.h"
#include "engine/ui/widgets/Label.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/FightPause.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/LocalMpDualFightBootstrap.h"
#include "game/GameManager.h"
#include "localmp/LocalMpMatchContext.h"
#include "localmp/diagnosis/LocalMpFightEndAnalytics.h"
#include "localmp/diagnosis/LocalMpFightLog.h"
#include "localmp/lockstep/LocalMpLockstepStream.h"
#include "localmp/match/LocalMpExhibition.h"
#include "localmp/match/LocalMpFightBridge.h"
#include "localmp/match/LocalMpMatchTuning.h"
#include "localmp/match/LocalMpTablesReady.h"
#include "localmp/notices/LocalMpLinkWatch.h"
#include "localmp/notices/LocalMpRematchRequest.h"
#include "localmp/presenter/LocalMpPresenterFight.h"
#include "localmp/session/LocalMpLog.h"
#include "localmp/session/LocalMpSessionRuntime.h"
#include "localmp/session/LocalMpSessionService.h"
#include "localmp/session/MatchEndings.h"
#include "ui/framework/PanelLoading.h"
#include "ui/framework/UIManager.h"

#include <fmt/format.h>

using LocalMpProtocol::StartMatchPayload;
using Outcome = LocalMpMatchContext::FightOutcome;

namespace {

constexpr double leaveSeconds = 45.0; // seconds that the game may take to leave the scene of an earlier fight
// Seconds that the menu may take to open before the first fight, and between two fights.
constexpr double menuSeconds = 20.0, menuAgainSeconds = 30.0;
constexpr double dataSeconds = 120.0;
constexpr double fightersSeconds = 90.0;
constexpr double arenaSeconds = 30.0;
constexpr double otherSeconds = 90.0;
constexpr double longestHold = 180.0; // longest time for which the loading screen stays, in seconds
constexpr double longestCurtain = 45.0;
// seconds in which this device's own fight must end after the host has reported the end
constexpr double lastStepsSeconds = 3.0;

// since when the loading screen is kept open, on the clock of Time::UnscaledNow; 0: it isn't kept open
double heldSince = 0.0;

bool IsInFight() { return GameManager::m_state == eGameState::GAME; }

bool IsMenuSettled()
{
    const UIManager* screens = UIManager::GetInstance();
    const bool isCovered = screens && screens->_pnlLoading && screens->_pnlLoading->GetActive();
    return GameManager::m_state == eGameState::MENU && UIManager::GetState() == UIManager::UIState::MENU &&
           (!isCovered || LocalMpMatchContext::RematchReturnInProgress) && Scenes::Active().Name() == "_Menu";
}

bool AreFightersCreated() { return KRN::gameRunning && KRN::p1ControlsScript && KRN::p2ControlsScript; }

bool HaveIntrosEnded()
{
    return AreFightersCreated() && KRN::p1ControlsScript->introPlayed && KRN::p2ControlsScript->introPlayed;
}

bool IsReadyToStartRound()
{
    const LevelManager* level = LevelManager::_instance.Get();
    return level && level->IsArenaReady() && HaveIntrosEnded();
}

void ShowLoading()
{
    if (UIManager* screens = UIManager::GetInstance()) screens->ShowLoading();
}
void HideLoading()
{
    if (UIManager* screens = UIManager::GetInstance()) screens->HideLoading();
}

/// Makes the loading screen tell the player that the other device is still loading.
void SayWhoIsWaitedFor()
{
    const UIManager* screens = UIManager::GetInstance();
    auto* loading = screens && screens->_pnlLoading ? screens->_pnlLoading->Object().Get<PanelLoading>() : nullptr;
    if (loading) loading->labelTip->SetText(Texts::Get("k_MP_REMATCH_WAITING"));
}

void WarnOfMenu(const char* who, double seconds)
{
    if (!IsMenuSettled())
        LocalMpLog::Error(fmt::format("{}: menu never settled within {:.1f}s — gameState={} activeScene={}. Proceeding "
                                      "anyway; expect the fight boot to be unreliable.",
                                      who, seconds, EnumText(GameManager::m_state), Scenes::Active().Name()));
}

}

void LocalMpDualFightCoordinator::AutoSpawn()
{
    if (Scenes::FindComponent<LocalMpDualFightCoordinator>()) return;
    SceneObject& object = SceneObject::Create("[LocalMP]");
    Scenes::KeepAcrossLoads(object);
    object.Add<LocalMpLinkWatch>();
    object.Add<LocalMpRematchRequest>();
    object.Add<LocalMpFightLog>();
    object.Add<LocalMpDualFightCoordinator>();
    UIManager::KeepsLoading = HoldsFightLoadingScreen;
}

bool LocalMpDualFightCoordinator::IsEntering()
{
    const LocalMpDualFightCoordinator* coordinator = Scenes::FindComponent<LocalMpDualFightCoordinator>();
    return coordinator && coordinator->m_isEntering;
}

bool LocalMpDualFightCoordinator::HoldsFightLoadingScreen()
{
    if (heldSince > 0.0 && Time::UnscaledNow() - heldSince > longestHold) heldSince = 0.0;
    return heldSince > 0.0;
}

void LocalMpDualFightCoordinator::Describe(Fields& f)
{
    SKIPPED(f, m_session, m_hears, m_roundEnds, m_matchStarted, m_isEntering, m_whyOver, m_returnedToLobby, m_timedOut,
            m_toldWinner, m_lastStepsUntil, m_curtainUntil, m_idle);
}

// --- The session

void LocalMpDualFightCoordinator::Bind(LocalMpSessionService* session)
{
    StopAllRoutines();
    m_isEntering = false;
    m_whyOver.reset();
    LocalMpMatchTuning::EndMatch();
    m_hears.clear();
    m_roundEnds = {};
    m_toldWinner = 0;
    ClearRoundStartHold();
    m_matchStarted = LocalMpMatchContext::FightIsLive = false;
    m_session = LocalMpMatchContext::Session = session;
    LocalMpSessionService::IsFightLiveProbe = nullptr;
    if (!session) return;
    using Self = LocalMpDualFightCoordinator;
    m_hears.push_back(session->OnStartMatch.Connect(::Bind(this, &Self::HandleStartMatch)));
    m_hears.push_back(session->OnOpponentLeft.Connect(::Bind(this, &Self::HandleOpponentLeft)));
    m_hears.push_back(session->OnStateChanged.Connect(::Bind(this, &Self::HandleState)));
    m_hears.push_back(session->OnRematchLobby.Connect(::Bind(this, &Self::HandleRematchLobby)));
    m_hears.push_back(session->OnMatchCompleted.Connect(::Bind(this, &Self::HandleMatchCompleted)));
    m_hears.push_back(KRN::OnDecided.Connect([session](int winner) {
        if (FightPause::IsShared()) session->NoteDecided(winner == 1);
    }));
    m_hears.push_back(session->OnPauseChanged.Connect([](bool paused) {
        if (FightPause::IsShared()) FightPause::Apply(paused);
    }));
    LocalMpSessionService::IsFightLiveProbe = [] { return LocalMpMatchContext::FightIsLive; };
}

void LocalMpDualFightCoordinator::OnFrame()
{
    if (LocalMpSessionService* session = LocalMpSessionRuntime::Current(); session != m_session) Bind(session);
    if (!m_session) return;
    TickMatchTimeout();
    TickLastSteps();
    TickPostMatchLobbyReturn();
    EndLoneSession();
}

void LocalMpDualFightCoordinator::OnLateFrame() { TickCurtain(); }
void LocalMpDualFightCoordinator::OnDestroyed()
{
    if (m_session) Bind(nullptr);
}

// --- Into the fight

void LocalMpDualFightCoordinator::HandleStartMatch(const StartMatchPayload& start)
{
    if (std::exchange(m_matchStarted, true)) return;
    m_returnedToLobby = m_timedOut = LocalMpMatchContext::FightIsLive = false;
    KRN::RoundStartGate = [] { return false; }; // the round can't begin until both devices are ready
    LocalMpMatchContext::LastFightOutcome = Outcome::NoWinner;
    LocalMpFightEndAnalytics::ArmForNewMatch();
    auto filled = std::make_shared<StartMatchPayload>(start);
    LocalMpExhibition::FillDefaultCharacters(*filled);
    StartRoutine(EnterMatch(filled));
}

/// Handles a player who leaves the lobby after both were ready, before this device has begun to load the fight.
void LocalMpDualFightCoordinator::HandleState(LocalMpSessionState state)
{
    const bool isOver = state == LocalMpSessionState::Idle || state == LocalMpSessionState::Ended;
    if (!isOver || !m_matchStarted || m_isEntering) return;
    EndFight();
    LocalMpMatchTuning::EndMatch();
}

Routine LocalMpDualFightCoordinator::EnterMatch(std::shared_ptr<StartMatchPayload> start)
{
    co_await Within(leaveSeconds, [] { return !IsInFight(); });
    co_await Within(menuSeconds, IsMenuSettled);
    WarnOfMenu("fight boot", menuSeconds);
    co_await Within(dataSeconds, LocalMpDualFightBootstrap::IsGameReadyForFight);
    if (!LocalMpDualFightBootstrap::IsGameReadyForFight()) co_return GiveUp("Timed out waiting for game ready");
    if (!m_matchStarted) co_return;

    m_isEntering = true;
    co_await LoadFight(start);
    OnSceneLoaded();
}

/// Called when a scene was loaded. If the match ended during the loading, the player is now told why.
void LocalMpDualFightCoordinator::OnSceneLoaded()
{
    m_isEntering = false;
    if (m_whyOver) HandleOpponentLeft(*std::exchange(m_whyOver, {}));
}

/// Loads the fight and begins the match. Ends early if the match is over before that.
Routine LocalMpDualFightCoordinator::LoadFight(std::shared_ptr<StartMatchPayload> start)
{
    // the loading screen now covers everything until the fight is ready, so the cover between a match and its rematch
    // can go
    LocalMpMatchContext::RematchReturnInProgress = false;
    heldSince = Time::UnscaledNow();
    ShowLoading();
    m_session->RememberStartMatch(*start);
    m_session->NotifyMatchStarted();
    if (Result<void> begun = LocalMpExhibition::Start(*start, m_session->IsHost()); !begun)
        co_return GiveUp(begun.Error());
    co_await Within(fightersSeconds, AreFightersCreated);
    m_roundEnds = KRN::OnRoundEnds.Connect([this](auto* winner, auto*) { HandleLocalMatchEnd(winner); });
    co_await Within(arenaSeconds, [this] { return !m_matchStarted || IsReadyToStartRound(); });
    if (!m_matchStarted) co_return;
    if (!AreFightersCreated()) co_return GiveUp("The fight can't be made");
    co_await LocalMpTablesReady::Wait();
    if (!m_matchStarted) co_return;

    m_session->ReportLocalFightLoaded();
    if (!m_session->BothFightLoaded()) SayWhoIsWaitedFor();
    co_await Within(otherSeconds, [this] { return !m_matchStarted || m_session->BothFightLoaded(); });
    // Waits until the fighters' intros are over on this device. If it is slow, they may last longer than the wait
    // above. If the round were released before, the end of the intros would begin it: in the middle of a step on this
    // device, but between two steps on the other one.
    co_await Within(otherSeconds, [this] { return !m_matchStarted || HaveIntrosEnded(); });
    if (!m_matchStarted) co_return;
    ReleaseRoundStart();
    LocalMpMatchContext::FightIsLive = true;
    if (!m_session->IsLockstepMatch()) LocalMpPresenterFight::Begin(*m_session);
    m_idle.Reset();
}

/// Ends the match and tells the other device, whose player would otherwise stand in the ring alone.
void LocalMpDualFightCoordinator::GiveUp(const std::string& reason)
{
    LocalMpLog::Error("[LocalMP-dual] " + reason);
    EndFight();
    LocalMpMatchTuning::EndMatch();
    // tells the other device to leave the fight, which it may have loaded already
    if (m_session) m_session->RefuseMatch();
}

void LocalMpDualFightCoordinator::ReleaseRoundStart()
{
    ClearRoundStartHold();
    if (IsInFight() && AreFightersCreated()) KRN::CastNewRound();
}

void LocalMpDualFightCoordinator::ClearRoundStartHold()
{
    KRN::RoundStartGate = nullptr;
    const bool wasOnWayToNext = std::exchange(LocalMpMatchContext::RematchReturnInProgress, false);
    if (std::exchange(heldSince, 0.0) > 0.0 || wasOnWayToNext) HideLoading();
}

// --- The end

void LocalMpDualFightCoordinator::EndFight()
{
    m_matchStarted = LocalMpMatchContext::FightIsLive = false;
    ClearRoundStartHold();
}

/// Handles the result of this device's own fight.
void LocalMpDualFightCoordinator::HandleLocalMatchEnd(const KRNCharacterInfo* winner)
{
    LocalMpMatchContext::FightIsLive = false;
    const LevelManager* level = LevelManager::_instance.Get();
    if (!m_session || (level && level->m_fightQuit)) return;
    const bool hasHostWon = winner && winner == KRN::GetPlayer1();
    m_session->IsHost() ? m_session->ReportMatchEnd(hasHostWon, "ko") : m_session->NoteLockstepSimEnd(hasHostWon, "ko");
}

static void EndRound(int winner) { KRN::OnRoundEnds(KRN::GetPlayer(winner).get(), KRN::GetPlayer(3 - winner).get()); }

/// Handles the result that the host has reported.
void LocalMpDualFightCoordinator::HandleMatchCompleted(const LocalMpProtocol::MatchEndPayload& end)
{
    EndFight();
    const bool hasWon = m_session->IsHost() == end.p1Won;
    LocalMpMatchContext::LastFightOutcome = hasWon ? Outcome::Won : Outcome::Lost;
    KRN::fight.LocalMpForceLocalPlayerWon = hasWon;
    LocalMpFightEndAnalytics::ReportCompleted(*m_session, hasWon);
    const int winner = end.p1Won ? 1 : 2;
    // a device that only shows the host's fight can't find out by itself that the fight has ended
    if (LocalMpMatchContext::IsPresenter()) return EndRound(winner);
    m_toldWinner = winner;
    m_lastStepsUntil = Time::UnscaledNow() + lastStepsSeconds;
}

/// Ends this device's fight after a while, even if steps are missing. If the host has left, they never arrive.
void LocalMpDualFightCoordinator::TickLastSteps()
{
    const bool isMissingSteps = LocalMpLockstepStream::IsRunning() && !LocalMpLockstepStream::RoundOver();
    if (m_toldWinner == 0 || (isMissingSteps && Time::UnscaledNow() < m_lastStepsUntil)) return;
    const int winner = std::exchange(m_toldWinner, 0);
    if (!isMissingSteps) return;
    LocalMpLog::Error("[LocalMP-dual] The last steps never came: the match ends by the host's word");
    LocalMpLockstepStream::SetRoundOver();
    EndRound(winner);
}

/// Tells the player why the match is over. A notice wouldn't survive a change of scenes, so during one the player is
/// told in the next scene. If the opponent leaves in the lobby, the lobby tells the player; a fight against another
/// opponent goes on.
void LocalMpDualFightCoordinator::HandleOpponentLeft(const std::string& reason)
{
    if (m_isEntering) {
        m_matchStarted = false;
        m_whyOver = reason;
        return;
    }
    if (m_session) LocalMpFightEndAnalytics::ReportNoWinner(*m_session);
    const bool isElsewhere = !FightPause::IsShared() && !LocalMpMatchContext::RematchReturnInProgress;
    EndFight();
    LocalMpMatchTuning::EndMatch();
    m_roundEnds = {};
    if (isElsewhere) return;
    const auto leave = ::Bind(this, [this] {
        if (IsInFight()) StartRoutine(LeaveFightToMenu());
    });
    LocalMpLinkWatch* watch = Scenes::FindComponent<LocalMpLinkWatch>();
    if ((m_session && m_session->Info().LocalEndedMatch) || !watch) return leave();
    watch->HoldFightExitUntilNoticeClosed(reason, leave);
}

Routine LocalMpDualFightCoordinator::ReturnToMenu()
{
    GameManager::SetMode(eGameMode::LOCAL_MULTIPLAYER); // makes the menu show the screen for matches between devices
    co_await Within(leaveSeconds, [] {
        if (IsInFight()) GameManager::m_instance->AttemptChangeState(eGameState::MENU, false);
        return !IsInFight();
    });
}

Routine LocalMpDualFightCoordinator::LeaveFightToMenu()
{
    if (KRN::isPaused()) KRN::PauseGame(false);
    LocalMpFightBridge::EndLocalMpFightShipped();
    co_await ReturnToMenu();
}

/// Ends a match in which nobody does anything. Only steps that both devices know count, so a lost link doesn't end a
/// match.
void LocalMpDualFightCoordinator::TickMatchTimeout()
{
    if (m_timedOut || !LocalMpMatchContext::FightIsLive || !m_session->IsHost()) return;
    const bool isLockstep = LocalMpLockstepStream::IsRunning();
    const int idle =
        isLockstep ? m_idle.Advance(LocalMpLockstepStream::Buffer()) : LocalMpPresenterFight::StepsWithoutPress;
    if (static_cast<float>(idle) * Time::FixedDelta() < MatchIdleTimeoutSeconds) return;
    m_timedOut = true;
    const int steps = isLockstep ? m_idle.ScannedThrough : LocalMpPresenterFight::Steps;
    m_session->EndMatchByTimeout(static_cast<double>(steps) * static_cast<double>(Time::FixedDelta()));
}

/// Returns to the lobby once the player has left the results.
void LocalMpDualFightCoordinator::TickPostMatchLobbyReturn()
{
    if (m_returnedToLobby || !m_session->MatchCompleted() || IsInFight() || !GameManager::m_instance) return;
    m_returnedToLobby = true;
    GameManager::SetMode(eGameMode::LOCAL_MULTIPLAYER);
    m_session->DeclineRematch(false);
    m_session->EndMatchReturnToLobby();
    // puts this device's own balancing numbers back; after a lockstep match, that has happened already
    LocalMpMatchTuning::EndMatch();
}

/// Ends the session if this device is neither in the lobby nor in a fight: the other player would wait in vain.
void LocalMpDualFightCoordinator::EndLoneSession()
{
    using enum LocalMpSessionState;
    const bool isOnTheWay = m_matchStarted || m_isEntering || LocalMpMatchContext::RematchReturnInProgress;
    const bool isFighting = IsInFight() && KRN::fight.isBetweenDevices;
    if (m_session->State() == Idle || LocalMpMatchContext::lobby || isOnTheWay || isFighting) return;
    m_session->QuitSession("quit");
    m_session->AcknowledgeEnded();
    LocalMpMatchTuning::EndMatch();
}

// --- The rematch

void LocalMpDualFightCoordinator::HandleRematchLobby()
{
    if (!LocalMpMatchContext::RematchReturnInProgress) StartRoutine(RematchReturnToMenu());
}

Routine LocalMpDualFightCoordinator::RematchReturnToMenu()
{
    EndFight();
    m_roundEnds = {};
    m_curtainUntil = Time::UnscaledNow() + longestCurtain;
    LocalMpMatchContext::RematchReturnInProgress = true;
    m_returnedToLobby = m_isEntering = true;
    ShowLoading();
    co_await ReturnToMenu();
    co_await Within(menuAgainSeconds, IsMenuSettled);
    WarnOfMenu("rematch return", menuAgainSeconds);
    if (m_whyOver) co_return OnSceneLoaded();
    m_isEntering = false;
    if (m_session && m_session->IsHost()) m_session->StartRematchNow();
}

/// Removes the curtain, which covers the menu between two fights, when its time is over.
void LocalMpDualFightCoordinator::TickCurtain()
{
    if (!LocalMpMatchContext::RematchReturnInProgress) return;
    if (Time::UnscaledNow() < m_curtainUntil) return ShowLoading();
    LocalMpLog::Error(
        fmt::format("[LocalMP][rematch] The rematch never started within {:.0f}s - dropping the curtain so "
                    "the menu is usable. gameState={}",
                    longestCurtain, EnumText(GameManager::m_state)));
    HandleOpponentLeft(MatchEndings::ConnectionLost.status);
    LocalMpMatchContext::RematchReturnInProgress = false;
    HideLoading();
}
