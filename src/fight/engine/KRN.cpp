/*
 * Drives the fight in fixed steps and keeps what its parts share as static state: the fighters,
 * their controllers, the round's clock and a queue of delayed actions. A step moves the camera,
 * the clock, the fighters and their helpers in a set order, then runs the actions that are due and
 * lets the controllers take their step. When time is over, the clock locks the fight and queues
 * the end of the round, which the same steps carry out later. Work for each frame goes through
 * OnFrame instead.
 */
#include "fight/engine/KRN.h"

#include "determinism/run/DeterminismMode.h"
#include "engine/base/Fields.h"
#include "engine/base/program/TimeScope.h"
#include "engine/scene/Time.h"
#include "engine/sound/AudioSource.h"
#include "fight/abilities/assist/AssistAbilityManager.h"
#include "fight/camera/CameraFade.h"
#include "fight/camera/CameraScript.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/hands/Hands.h"
#include "fight/hands/KRNController.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/LegacyControl.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/physics/HeadLookScript.h"
#include "fight/physics/ProjectileMoveScript.h"
#include "fight/presentation/ModifierManager.h"
#include "fight/presentation/QuickCharacterController.h"
#include "fight/presentation/SpecialGuestController.h"
#include "fight/presentation/TagAnimController.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"
#include "game/GameManager.h"

#include <algorithm>
#include <cmath>

using Player = KRN::Player;

namespace {

// Time between the clock's end and the queued NewRound or EndRound.
constexpr float afterTimeOverSeconds = 3.0f;
// additional time for each partner who can come in, whose health has to be fought down, too
constexpr float partnerSeconds = 50.0f;

/// Puts the heads back into the poses of their clips, from which every step starts. Heads only turn between the steps.
void UndoHeadLook()
{
    for (const ControlsScript* fighter : {KRN::p1ControlsScript.Get(), KRN::p2ControlsScript.Get()})
        if (fighter && fighter->headLookScript) fighter->headLookScript->Undo();
}

void StepProjectiles(ControlsScript& fighter)
{
    // Missing and destroyed projectiles go first, because the loop below uses each reference
    // unchecked. A projectile's step must not change this list while the loop runs over it.
    std::erase_if(fighter.projectiles,
                  [](const Ref<ProjectileMoveScript>& each) { return !each || each->IsDestroyed(); });
    for (const Ref<ProjectileMoveScript>& each : fighter.projectiles) each->DoFixedUpdate();
}

void StepFighter(const Ref<ControlsScript>& fighter)
{
    if (!fighter) return;
    TimeScope scope("Fighter");
    if (const MoveSetScript* moveSet = fighter->myMoveSetScript.Get()) {
        if (moveSet->animatorControl) moveSet->animatorControl->DoFixedUpdate();
        if (moveSet->legacyControl) moveSet->legacyControl->DoFixedUpdate();
    }
    StepProjectiles(*fighter);
    // A puppeteer replaces only the fighter's own step; animation and projectiles have already
    // advanced as usual.
    KRN::fight.puppeteer ? KRN::fight.puppeteer(*fighter) : fighter->DoFixedUpdate();
}

/// Runs one step of the fighters' weapons, of their partners, and of the characters whom cards bring into the ring for
/// one move.
void StepHelpers()
{
    for (const ControlsScript* fighter : {KRN::p1ControlsScript.Get(), KRN::p2ControlsScript.Get()})
        if (QuickCharacterController* looks = fighter ? fighter->m_myCharacterController() : nullptr) {
            looks->StepWeapons(*fighter);
            TagAnimController::Step(*fighter);
        }
    const LevelManager* level = KRN::MyLevelManager.Get();
    if (level && level->m_modifierManager) level->m_modifierManager->Step(Time::FixedDelta());
    if (level && level->m_guestController) level->m_guestController->Step();
}

/// Counts down the delayed actions, and runs those that are due, the newest first. Actions that these add are counted
/// from the next run on.
void RunDelayed(std::vector<DelayedAction>& queue)
{
    for (size_t i = queue.size(); i-- > 0;) {
        // Counts before it tests: 180 steps come due in the 180th run, and 1 or less in the very
        // next one.
        if (--queue[i].steps >= 1) continue;
        const Action action = queue[i].action; // a copy, since the action may delay others, which moves the queue
        action();
        if (i < queue.size()) queue.erase(queue.begin() + static_cast<ptrdiff_t>(i));
    }
}

int StepsFor(float seconds)
{
    // Part of a step is dropped: at 0.02 s a step, 0.05 s give 2 steps. Without a positive step
    // length the delay is a single step, which also avoids a division by zero.
    const float step = Time::FixedDelta();
    // corrects rounding: 3 s are 180 steps, not 179
    return step > 0.0f ? static_cast<int>(std::floor(seconds / step + 0.001f)) : 1;
}

// A fighter who is missing or has no health manager counts as having no health left.
float LifeLeft(const ControlsScript* fighter)
{
    return fighter && fighter->m_healthManager ? fighter->m_healthManager->FactorHealth() : 0.0f;
}

// Adds up the same measure over every member in the team's list; without a tag player the sum is
// 0.
float TeamsLife(const ControlsScript* fighter)
{
    float life = 0.0f;
    if (fighter && fighter->m_myTagPlayer)
        for (const Ptr<TagPlayer>& member : fighter->m_myTagPlayer->m_myTeam->m_playerList)
            life += LifeLeft(member->m_controlScript.Get());
    return life;
}

void CountRoundDown()
{
    const bool isFrozen = KRN::gameMode == KRN::GameMode::TrainingRoom && KRN::config->trainingModeOptions.freezeTime;
    // The factor makes timerSpeed a percentage: at 100 the clock loses one second per second, at
    // 50 half of one.
    if (!isFrozen) KRN::timer -= Time::FixedDelta() * KRN::config->roundOptions.timerSpeed * 0.01f;
    // Tells listeners about once a second. From 60 and 60, the first step takes the timer just
    // below 60, so intTimer becomes 59, and the next call comes when the timer falls below 59.
    if (KRN::timer < static_cast<float>(KRN::intTimer)) {
        --KRN::intTimer;
        KRN::OnTimer(KRN::timer);
    }
    // The last step can take the timer below 0 and intTimer to -1. RunRoundClock compares the
    // timer with exactly 0, so it has to be set back.
    KRN::timer = std::max(KRN::timer, 0.0f);
    KRN::intTimer = std::max(KRN::intTimer, 0);
}

/// Ends the round when its time is over: the fighter with less health left loses; if both are equal, their partners
/// decide. If the match has a time limit of its own, the player loses.
void EndOnTime()
{
    KRN::PauseTimer();
    // Locked movements also keep RunRoundClock from coming here again while the timer stands at 0.
    KRN::config->lockInputs = KRN::config->lockMovements = true;
    KRN::FireTimeOver();

    ControlsScript* p1 = KRN::p1ControlsScript.Get();
    ControlsScript* p2 = KRN::p2ControlsScript.Get();
    const FightBase* fight = GameManager::CurrentFight();
    const bool hadToWin = fight && fight->m_matchTime > 0;
    float first = LifeLeft(p1), second = LifeLeft(p2);
    if (first == second) first = TeamsLife(p1), second = TeamsLife(p2);
    // A draw has no loser and leads to a new round, but not in a match with its own time limit,
    // where the player loses whatever the health.
    if (!hadToWin && first == second) {
        KRN::DelaySynchronizedAction({p1, &ControlsScript::NewRound}, afterTimeOverSeconds);
        return;
    }
    ControlsScript& loser = *(hadToWin || first < second ? p1 : p2);
    // Gives the other side's number: if 2 loses, 1 wins.
    KRN::FireDecided(3 - loser.playerNum);
    KRN::DelaySynchronizedAction({&loser, &ControlsScript::EndRound}, afterTimeOverSeconds);
    // A fighter who is down already doesn't perform the defeat move.
    if (loser.currentState != PossibleStates::Down)
        loser.CastMove(loser.myMoveSetScript->GetMoveByName("Defeat"), true);
}

void RunRoundClock()
{
    const FightBase* fight = GameManager::CurrentFight();
    if (!KRN::gameRunning || !KRN::config->roundOptions.hasTimer || KRN::pauseTimer || KRN::fight.puppeteer) return;
    if (fight && !FightBase::HasClock(fight->m_matchType)) return;
    if (KRN::timer > 0.0f) CountRoundDown();
    // the end waits while a fighter holds the other, who may still lose, and while partners change places
    const bool isOpen = KRN::config->lockMovements || KRN::IsInSpecial() || KRN::IsInCinematicMode() ||
                        Hands::Of(1).IsChangingPlaces() || Hands::Of(2).IsChangingPlaces();
    // The timer stays at 0 while the end has to wait, so the question is asked again in every step
    // until nothing holds it up.
    if (KRN::timer == 0.0f && KRN::p1ControlsScript && !isOpen) EndOnTime();
}

}

void DelayedAction::Describe(Fields& f) { MEMBERS(f, action, steps); }

// --- Questions

KRNController* KRN::GetController(int player)
{
    return player == 1 ? p1Controller.Get() : player == 2 ? p2Controller.Get() : nullptr;
}

ControlsScript* KRN::GetControlsScript(int player)
{
    return player == 1 ? p1ControlsScript.Get() : player == 2 ? p2ControlsScript.Get() : nullptr;
}

ControlsScript* KRN::GetWinner()
{
    // The winner is known by his outro, so the result is null until one has been played.
    for (ControlsScript* fighter : {p1ControlsScript.Get(), p2ControlsScript.Get()})
        if (fighter && fighter->outroPlayed) return fighter;
    return nullptr;
}

std::shared_ptr<KRNCharacterInfo> KRN::GetPlayer(int player)
{
    if (!config) return nullptr;
    return player == 1 ? config->player1Character : player == 2 ? config->player2Character : nullptr;
}

// The pointer is borrowed: the shared pointer in config keeps the character alive.
Player KRN::GetPlayer1() { return GetPlayer(1).get(); }
Player KRN::GetPlayer2() { return GetPlayer(2).get(); }

void KRN::SetCPU(int player, bool isCpu)
{
    if (KRNController* controller = GetController(player)) controller->isCPU = isCpu;
}

bool KRN::GetCPU(int player)
{
    const KRNController* controller = GetController(player);
    return controller && controller->isCPU;
}

// Goes by the side and the kind of match, not by the controller's isCPU.
bool KRN::IsPerson(int player) { return player == 1 || DeterminismMode::InLinkedMatch(); }

bool KRN::IsControllerReady()
{
    return p1Controller && p2Controller && p1Controller->IsReady() && p2Controller->IsReady();
}

// Relies on PauseGame setting the scale to exactly 0; slow motion doesn't count as a pause.
bool KRN::isPaused() { return Time::Scale() == 0.0f; }

bool KRN::IsInCinematicMode()
{
    // With either fighter missing, the answer is false whatever the other one does.
    return p1ControlsScript && p2ControlsScript && (p1ControlsScript->isCinematic || p2ControlsScript->isCinematic);
}

bool KRN::IsInSpecial()
{
    auto isInSpecial = [](const ControlsScript& fighter) {
        return fighter.special.isInSpecialMoveFlow || fighter.isInSpecialMode();
    };
    return p1ControlsScript && p2ControlsScript && (isInSpecial(*p1ControlsScript) || isInSpecial(*p2ControlsScript));
}

// At 60 frames a second, 30 frames give 0.5 s. Needs config, with fps other than 0.
float KRN::SecondsOf(int frames) { return static_cast<float>(frames) / static_cast<float>(config->fps); }

// --- The fighters

void KRN::SetCurrentCharacters()
{
    const TagManager& teams = TagManager::Current();
    p1ControlsScript = teams.GetActivePlayerControlScript();
    p2ControlsScript = teams.GetActiveOpponentControlScript();
}

// A side without a fighter keeps the character that config already holds.
void KRN::SetCurrentCharacterConfigs()
{
    if (p1ControlsScript) config->player1Character = p1ControlsScript->myInfo;
    if (p2ControlsScript) config->player2Character = p2ControlsScript->myInfo;
}

// Call this only when both controllers exist, since neither is checked.
void KRN::SetReady() { p1Controller->IsControlScriptReady = p2Controller->IsControlScriptReady = true; }

// --- Events

void KRN::FireGameBegins()
{
    // Without a listener nothing is started: gameRunning stays as it was, and the round's clock
    // only runs while it is set.
    if (!OnGameBegin.Any()) return;
    gameRunning = true;
    // Has to come before the event, whose two players are read from config.
    SetCurrentCharacterConfigs();
    OnGameBegin(GetPlayer1(), GetPlayer2(), config->selectedStage.get());
}

void KRN::FireGameEnds(Player winner, Player loser)
{
    // Ends slow motion or a pause that was still in force, even when there is no config left.
    Time::SetScale(config ? config->gameSpeed : 1.0f);
    gameRunning = false;
    newRoundCasted = false;
    OnGameEnds(winner, loser);
    // Listeners hear of one end only and have to register again for the next game.
    OnGameEnds.Clear();
}

void KRN::FireDecided(int winner)
{
    // The winner is captured by value, since the call may come after this function has returned.
    DeterminismMode::CallWhenCertain([winner] { OnDecided(winner); });
}

// --- Delayed actions

void KRN::DelaySynchronizedAction(const Action& action, float seconds)
{
    DelaySynchronizedSteps(action, StepsFor(seconds));
}

void KRN::DelaySynchronizedSteps(const Action& action, int steps)
{
    delayedSynchronizedActions.push_back({action, steps});
}

// Restarts the delay of the first equal action in the queue. False means that none was waiting,
// and nothing is added then.
bool KRN::FindAndUpdateDelaySynchronizedAction(const Action& action, float seconds)
{
    for (DelayedAction& delayed : delayedSynchronizedActions) {
        if (!(delayed.action == action)) continue;
        delayed.steps = StepsFor(seconds);
        return true;
    }
    return false;
}

// --- The round's clock, and pauses

void KRN::SetTimer(float seconds)
{
    timer = seconds;
    // Cuts off the fraction: 99.5 gives 99, so the next call of OnTimer comes when the timer falls
    // below 99.
    intTimer = static_cast<int>(seconds);
    OnTimer(timer);
}

/// Sets the round's time: the match's own time, or the usual time and some more for each partner.
void KRN::ResetTimer()
{
    const TagManager& teams = TagManager::Current();
    // The larger team decides, and the 1 keeps the extra time from becoming negative. Teams of 3
    // and 2 add 100 s to the usual time.
    const int members = std::max({teams.GetPlayerTeamSize(), teams.GetOpponentTeamSize(), 1});
    const FightBase* fight = GameManager::CurrentFight();
    const float usual = config->roundOptions.timer + partnerSeconds * static_cast<float>(members - 1);
    SetTimer(fight && fight->m_matchTime > 0 ? static_cast<float>(fight->m_matchTime) : usual);
}

void KRN::PauseGame(bool pause)
{
    // A second pause is dropped, while a resume is let through even if nothing was paused.
    if (pause && isPaused()) return;
    ControlsScript* fighter = p1ControlsScript.Get();
    DeterminismMode::NoteLockstepEvent(pause ? "pause" : "resume",
                                       fighter && fighter->isBlocking ? "p1Blocking=True" : "p1Blocking=False");
    Time::SetScale(pause ? 0.0f : config->gameSpeed);
    if (!pause && !DeterminismMode::IsLockstep()) Hands::ReleaseAll();
    OnGamePaused(pause);
}

// --- Steps

void KRN::DeterminismRunFixedStep()
{
    // Own references, so that the calls at the end reach the controllers from the step's beginning
    // even if the static ones are changed on the way.
    const Ref<KRNController> first = p1Controller, second = p2Controller;
    if (!IsControllerReady() || DeterminismMode::HoldsFixedStep()) return;

    TimeScope scope("Fight");
    UndoHeadLook();
    DeterminismMode::OnFixedStepBegin();
    Decisions::BeginStep();
    QuickTimeEvents::HurtHeld(Time::FixedDelta());
    if (cameraScript) cameraScript->DoFixedUpdate();
    CameraFade::DoFixedUpdate();
    RunRoundClock();
    StepFighter(p1ControlsScript);
    StepFighter(p2ControlsScript);
    StepHelpers();
    AssistAbilityManager::Step();
    // Comes after the fighters and helpers, so an action that they delay by 1 step still runs in
    // this step. One that a controller delays below waits for the next.
    RunDelayed(delayedSynchronizedActions);
    first->DoFixedUpdate();
    second->DoFixedUpdate();
    DeterminismMode::OnFixedStepEnd();
}

void KRN::OnFrame()
{
    // Held for the same reason as in the fixed step: the first update may change the static
    // references.
    const Ref<KRNController> first = p1Controller, second = p2Controller;
    if (!IsControllerReady()) return;
    first->DoUpdate();
    second->DoUpdate();
}

// Static members belong to no object, so they are listed apart from the instance's own field in
// Describe.
void KRN::DescribeStatics(Fields& f)
{
    MEMBERS(f, timer, intTimer, pauseTimer, newRoundCasted, delayedSynchronizedActions, freeCamera, freezePhysics,
            p1ControlsScript, p2ControlsScript);
}

void KRN::Describe(Fields& f) { MEMBERS(f, KRN_Config); }
