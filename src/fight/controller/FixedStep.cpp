// The fighter's part of a fixed step.
#include "core/balancing/GameVariables.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/services/Det.h"
#include "engine/anim/Clip.h"
#include "engine/render/Camera.h"
#include "engine/render/models/SkinnedMesh.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/cards/Card.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/events/HealthEvents.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/course/LadderMeter.h"
#include "fight/hands/Hands.h"
#include "fight/hands/KRNController.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/physics/HeadLookScript.h"
#include "fight/physics/HitBoxesScript.h"
#include "fight/physics/PhysicsScript.h"
#include "fight/teams/TagManager.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

namespace {

// Both factors are shares of the overlap that one push removes, so fighters slide apart over
// several steps instead of jumping.
constexpr float overlapPush = 0.1f;
constexpr float massPush = 0.5f;
// an opponent at the ring's right edge is moved back into the ring by this part of the overlap
constexpr float edgePush = -0.2f;
constexpr float arrivalDistance = 0.5f;
constexpr int reportedFrames = 2;
constexpr float roundEndsAgainSeconds = 1.0f;

/// Gives the second fighter an alternative colour if both are the same character.
void TintSecondOfSameCharacter(const ControlsScript& fighter)
{
    // Player 1 keeps the normal colour. The comparison needs opInfo, so the opponent must be
    // connected before this runs.
    const KRNCharacterInfo& info = *fighter.myInfo;
    if (!info.enableAlternativeColor || fighter.playerNum == 1 || info.characterName != fighter.opInfo->characterName)
        return;
    for (const Ref<SkinnedMesh>& mesh : fighter.m_skinnedMeshes) mesh->tint = info.alternativeColor;
}

void ConnectToOpponent(ControlsScript& fighter)
{
    fighter.SetOpponentAfterTagComplete(*fighter.opponent->Get<ControlsScript>());
    TintSecondOfSameCharacter(fighter);
    fighter.PlayMyIdleMove();
}

/// The part of the set-up that needs the opponent. Runs once.
void FinishSetUp(ControlsScript& fighter)
{
    if (fighter.isSetUp) return;
    // Set before the work below, so later steps skip it. The health manager must exist before the
    // health event, which reads its factor.
    fighter.isSetUp = true;
    // a partner who waited outside has a health manager already, and may be hurt
    if (!fighter.m_healthManager) fighter.InitHealthManager();
    HealthEvents::OnHealthInitEvent(fighter.playerNum == 1, fighter.m_CharacterDetailsRef->NameDisplay(),
                                    fighter.m_healthManager->FactorHealth());
    fighter.SetEnergySystemValues();
    CharacterAbilities::ResetPityValueForAbilities(*fighter.m_CharacterDetailsRef);
    fighter.SetHighCharacterScale();
}

/// Notes whether the fighter has the ropes behind them, and so can't step back.
void UpdateArenaEdge(ControlsScript& fighter)
{
    // Player 2 is tested against the right ropes, the other fighter against the left ones. With
    // boundaries at -5 and 5, the zones begin at -4.4 and 4.4.
    constexpr float fromRopes = 0.6f;
    const StageOptions& stage = *KRN::config->selectedStage;
    const float x = fighter.Object().Position().x;
    fighter.m_isOnArenaEdge =
        fighter.playerNum == 2 ? x > stage.rightBoundary - fromRopes : x <= stage.leftBoundary + fromRopes;
}

void TriggerIntervalAbilities(ControlsScript& fighter)
{
    if (!fighter.abilityTimeInterval) return;
    fighter.abilityTimeIntervalTracker += Time::FixedDelta();
    if (fighter.abilityTimeIntervalTracker < GameVariables::Instance().AbilityVariables.ABILITY_TIME_INTERVAL) return;
    CharacterAbilities::CheckForAbilityTriggers(*fighter.m_CharacterDetailsRef, fighter.playerNum,
                                                eAbilityTriggerType::TIME_INTERVAL);
    // The tracker starts again from zero, so time beyond the interval is dropped. With an interval
    // of 1 and steps of 0.4, the trigger comes at 1.2, and the next one 1.2 seconds later.
    fighter.abilityTimeIntervalTracker = 0.0f;
}

/// Raises KRN::OnInput with the buttons that were pressed in the last frames.
void ReportInputs(const ControlsScript& fighter, const KRNController& controller)
{
    // Without listeners the list isn't built. With listeners, CastInput is called in each step,
    // even if the list is empty.
    if (!KRN::OnInput.Any()) return;
    std::vector<Ptr<InputReferences>> pressed;
    const float longest = KRN::SecondsOf(reportedFrames);
    for (const Ptr<InputReferences>& reference : controller.GetInputReferences())
        if (reference->heldDown > 0.0f && reference->heldDown <= longest) pressed.push_back(reference);
    KRN::CastInput(pressed, fighter.playerNum);
}

void FollowClip(ControlsScript& fighter)
{
    // Without root motion the model is held at the origin of the fighter's object, which alone
    // carries the position. This also removes the offset that ShakeModel left in the step before.
    if (!(fighter.currentMove && fighter.currentMove->applyRootMotion) && !fighter.applyRootMotion) {
        fighter.character->SetLocalPosition(Vec3(0.0f));
        return;
    }
    const Vec3 place = fighter.Object().Position() + Vec3(fighter.myMoveSetScript->GetDeltaPosition(), 0.0f);
    // A clip may yield a delta that is not a number. Adding it would spoil the position for good,
    // since each later position builds on this one, so the fighter stays in place for this step.
    if (!std::isnan(place.x) && !std::isnan(place.y)) fighter.Object().SetPosition(place);
}

bool IsCharging(const MoveSetScript& moveSet)
{
    return moveSet.IsAnimationPlaying("Charge_1_Loop") || moveSet.IsAnimationPlaying("Charge_2_Loop") ||
           moveSet.IsAnimationPlaying("Charge_3_Loop");
}

bool IsAxisRested(const ControlsScript& fighter, const AbstractInputController& controller)
{
    // A fighter who is down, or whose movement is locked, counts as having a rested axis, whatever
    // the stick says.
    if (fighter.currentState == PossibleStates::Down || KRN::config->lockMovements) return true;
    return std::ranges::none_of(controller.GetInputReferences(), [&](const Ptr<InputReferences>& reference) {
        return reference->inputType != InputType::Button && controller.GetAxisRaw(reference) != 0.0f;
    });
}

bool IsStandingFree(const ControlsScript& fighter, const KRNController& controller)
{
    const PhysicsScript& physics = *fighter.myPhysicsScript;
    const MoveSetScript& moveSet = *fighter.myMoveSetScript;
    // True only if the idle clip still has to be started. A fighter who already plays it gives
    // false, so the clip isn't restarted in each step.
    return !physics.freeze && !fighter.isDead && fighter.currentSubState != SubStates::Stunned && fighter.introPlayed &&
           physics.IsGrounded() && !physics.IsMoving() && !fighter.currentMove &&
           !moveSet.IsBasicMovePlaying(*moveSet.basicMoves->idle) && !moveSet.IsAnimationPlaying("fallStraight") &&
           IsAxisRested(fighter, controller) && !physics.isTakingOff && !physics.isLanding &&
           !fighter.stun.blockStunned && fighter.currentState != PossibleStates::Crouch && !fighter.isBlocking;
}

void ArmAutoBlock(ControlsScript& fighter)
{
    if (KRN::config->blockOptions.blockType == BlockType::AutoBlock) fighter.potentialBlock = true;
}

void Rest(ControlsScript& fighter)
{
    fighter.PlayMyIdleMove();
    fighter.currentState = PossibleStates::Stand;
    fighter.currentSubState = SubStates::Resting;
    ArmAutoBlock(fighter);
}

/// Whether a block is over: a person's when the button is released, the computer's when the last blow on it is over.
/// The button may have been released while the fighter was stunned and got no input.
bool IsBlockOver(const ControlsScript& fighter, const KRNController& controller)
{
    // HasLeftBlock ends the block at once, even during a stun. The other way needs both an elapsed
    // stunTime and a released Button5: a button let go with 0.3 seconds of stun left takes effect
    // when those are over.
    if (fighter.isBlocking && Hands::Of(fighter.playerNum).HasLeftBlock()) return true;
    return (fighter.isBlocking || fighter.stun.blockStunned) && fighter.stun.stunTime <= 0.0f &&
           !controller.GetButton(ButtonPress::Button5);
}

void LeaveBlock(ControlsScript& fighter, const KRNController& controller)
{
    if (!IsBlockOver(fighter, controller)) return;
    // Both flags are cleared even when a move is running; only the return to the idle pose is left
    // out then.
    fighter.isBlocking = fighter.stun.blockStunned = false;
    if (!fighter.currentMove) Rest(fighter); // a special that has begun during the block goes on
}

void ForceStand(ControlsScript& fighter)
{
    Rest(fighter);
    fighter.CheckRepeatMoveTrigger();
}

void StandOrLeaveBlock(ControlsScript& fighter, const KRNController& controller)
{
    // The block is checked in the other case because IsStandingFree is false for a fighter who
    // blocks or is block-stunned. A charging loop is left alone, as Rest would replace it with the
    // idle clip.
    if (!IsStandingFree(fighter, controller))
        LeaveBlock(fighter, controller);
    else if (!IsCharging(*fighter.myMoveSetScript))
        ForceStand(fighter);
}

/// Changes the animation of an idle fighter now and then.
void VaryIdling(ControlsScript& fighter)
{
    fighter.afkTimer += Time::FixedDelta();
    const Ptr<BasicMoveInfo> idle = fighter.myMoveSetScript->basicMoves->idle;
    if (fighter.afkTimer < idle->restingClipInterval) return;
    // The timer is reset before the clip is looked up, so a fighter who lacks the chosen clip
    // waits a whole interval for the next try. The number is drawn in either case, so the count of
    // draws doesn't depend on which clips exist.
    fighter.afkTimer = 0.0f;
    const std::string clip = "idle_" + std::to_string(Det::Rng().Range(2, 6));
    if (fighter.myMoveSetScript->AnimationExists(clip)) fighter.myMoveSetScript->PlayBasicMove(idle, clip, false);
}

/// Whether the fighter is idle. Checks the move, too, since the idle clip still plays in the step in which a move
/// begins.
bool IsIdling(const ControlsScript& fighter)
{
    return !fighter.currentMove && fighter.myMoveSetScript->IsAnimationPlaying("idle") && !KRN::config->lockInputs &&
           !KRN::config->lockMovements && !fighter.myPhysicsScript->freeze;
}

void Push(ControlsScript& fighter, float inside, float strength)
{
    // Zero or less means that the fighters don't overlap. Otherwise the fighter moves away from
    // the opponent: an overlap of 0.4 at strength 0.1 moves a fighter on the left by -0.04. At
    // equal positions the fighter goes right.
    if (inside <= 0.0f) return;
    SceneObject& mine = fighter.Object();
    SceneObject& theirs = *fighter.opponent;
    const float side = mine.Position().x < theirs.Position().x ? -1.0f : 1.0f;
    mine.SetPosition(mine.Position() + Vec3(inside * strength * side, 0.0f, 0.0f));
    // An opponent who stands exactly on the right boundary gives way too: for an overlap of 0.4
    // they move by -0.08.
    if (theirs.Position().x == KRN::config->selectedStage->rightBoundary)
        theirs.SetPosition(theirs.Position() + Vec3(inside * edgePush, 0.0f, 0.0f));
}

void PushFightersApart(ControlsScript& fighter)
{
    const float distance = glm::distance(fighter.Object().Position(), fighter.opponent->Position());
    // Updated before the return below, so the distance stays current while collisions are ignored.
    fighter.normalizedDistance = std::clamp(distance / KRN::config->cameraOptions.maxDistance, 0.0f, 1.0f);
    if (fighter.ignoreCollisionMass || fighter.opControlsScript->ignoreCollisionMass) return;
    Push(fighter, fighter.myHitBoxesScript->TestCollision(fighter.opHitBoxesScript->hitBoxes), overlapPush);
    // Measured again, because the first push may have moved the fighters. With a
    // groundCollisionMass of 1 and a gap of 0.8, the overlap is 0.2 and the fighter moves by 0.1.
    const float gap = glm::distance(fighter.Object().Position(), fighter.opponent->Position());
    Push(fighter, fighter.myInfo->physics.groundCollisionMass - gap, massPush);
}

void ShakeModel(const ControlsScript& fighter)
{
    const float density = fighter.shaking.shakeDensity;
    // The offset is set, not added, so it can't build up over several steps. At density 0.5 it
    // lies between -0.05 and 0.1.
    fighter.character->SetLocalPosition({Det::Rng().Range(-0.1f * density, 0.2f * density), 0.0f, 0.0f});
}

void ShakeCamera(float density)
{
    // Drawn before the camera is looked up, so the random sequence advances equally with and
    // without a camera. The one value serves both axes, which makes the shaking diagonal.
    const float offset = Det::Rng().Range(-0.2f * density, 0.2f * density);
    if (Camera* camera = Camera::Main())
        camera->Object().SetPosition(camera->Object().Position() + Vec3(offset, offset, 0.0f));
}

void Shake(ControlsScript& fighter)
{
    Shaking& shaking = fighter.shaking;
    if (shaking.shakeDensity > 0.0f) {
        // The strength fades as the time runs out. From 0.05 with steps of 0.02 it goes to 0.03,
        // 0.01 and -0.01, and the step after that clears the whole state.
        shaking.shakeDensity -= Time::FixedDelta();
        const PhysicsScript& physics = *fighter.myPhysicsScript;
        // While a struck fighter is frozen, the blow's own flags decide what shakes. Afterwards
        // only bounces shake the camera, by the options in the config; a ground and a wall bounce
        // at once shake it twice.
        if (fighter.myHitBoxesScript->isHit && physics.freeze) {
            if (shaking.shakeCharacter) ShakeModel(fighter);
            if (shaking.shakeCamera) ShakeCamera(shaking.shakeDensity);
        } else {
            if (physics.isGroundBouncing && KRN::config->groundBounceOptions.shakeCamOnBounce)
                ShakeCamera(shaking.shakeDensity);
            if (physics.isWallBouncing && KRN::config->wallBounceOptions.shakeCamOnBounce)
                ShakeCamera(shaking.shakeDensity);
        }
    } else if (shaking.shakeDensity < 0.0f) {
        shaking = {};
    }
}

void CountTimersDown(ControlsScript& fighter)
{
    const float step = Time::FixedDelta();
    // This timer stands still while the fighter is in a physical stun whose animation isn't
    // playing.
    if (fighter.stun.IsInPhysicalStun_Anim() && fighter.stun.m_fPhysicalStunTimer > 0.0f)
        fighter.stun.m_fPhysicalStunTimer -= step;
    fighter.blockSeconds = fighter.isBlocking ? fighter.blockSeconds + step : 0.0f;
    fighter.potentialParry = std::max(fighter.potentialParry - step, 0.0f);
    // The percentage is dropped one step after the timeout has run out, since that branch needs a
    // timeout of zero or less at the start of the step.
    if (fighter.streak.hitStreakTimeOut > 0.0f)
        fighter.streak.hitStreakTimeOut -= step;
    else if (fighter.streak.hitStreakPercent > 0.0f)
        fighter.SetHitStreakDamagePercent(0.0f);
}

void LookAtOpponent(const ControlsScript& fighter)
{
    if (fighter.headLookScript)
        fighter.headLookScript->target = fighter.opHitBoxesScript->GetPosition(fighter.myInfo->headLook.target);
}

bool IsStunned(const ControlsScript& fighter)
{
    // A frozen fighter isn't treated as stunned, so ApplyStun isn't called until the freeze ends.
    return fighter.stun.stunTime > 0.0f && !fighter.myPhysicsScript->freeze && !fighter.isDead;
}

/// Begins the fighter's intro: player 1's fighter walks in first, then the opponent.
void ScheduleIntro(ControlsScript& fighter)
{
    constexpr const char* key = "PlayIntroAnimationWithDelay";
    if (fighter.introPlayed || fighter.currentMove || !fighter.IsActive()) return;
    if (fighter.playerNum == 2 && !fighter.opControlsScript->introPlayed) return;
    // This runs in each step until the intro has been played, so the check keeps a second call
    // from being scheduled beside the waiting one.
    if (!Det::Scheduler().IsScheduled(&fighter, key))
        Det::Scheduler().Schedule(&fighter, key, {&fighter, &ControlsScript::PlayIntroAnimationWithDelay},
                                  Time::FixedDelta());
}

void WalkToTarget(ControlsScript& fighter)
{
    OrderedWalk& walk = fighter.walk;
    if (!walk.m_customMove) return;
    const StageOptions& stage = *KRN::config->selectedStage;
    const Vec3 way = walk.m_targetPosition - fighter.Object().Position();
    const float distance = glm::length(way);
    // A step that would reach or pass the target ends on it. Zero distance is caught here too, as
    // the direction would need a division by zero.
    const Vec3 place = distance <= walk.m_moveSpeed || distance == 0.0f
                           ? walk.m_targetPosition
                           : fighter.Object().Position() + way / distance * walk.m_moveSpeed;
    fighter.Object().SetPosition(place);
    // Being near is enough: from 2.4 towards 3 with a moveSpeed of 0.2, the fighter gets to 2.6
    // and the walk ends there. The boundaries end it as well, so a target outside the ring can't
    // keep the fighter walking.
    if (glm::distance(place, walk.m_targetPosition) <= arrivalDistance || place.x <= stage.leftBoundary ||
        place.x >= stage.rightBoundary)
        walk.m_customMove = false;
}

bool AreBothGrounded(const ControlsScript& fighter)
{
    return fighter.opPhysicsScript->IsGrounded() && fighter.myPhysicsScript->IsGrounded();
}

bool IsLastRound(const ControlsScript& loser)
{
    // Besides the round number, an empty life bar on either side makes this the last round.
    return KRN::config->currentRound == KRN::config->roundOptions.totalRounds ||
           loser.myInfo->currentLifePoints == 0.0f || loser.opInfo->currentLifePoints == 0.0f;
}

void ClimbLadder(ControlsScript& fighter)
{
    const Ptr<MoveMapBase> map = fighter.GetMyMoveMap();
    const Ptr<Card> card = map ? map->GetCardFromDeckByMyButton(eMyButton::Ladder_Attempt) : nullptr;
    const Ptr<MoveInfo> climb = card ? map->MyMoveLookUp().GetInitMoveForCard(*card) : nullptr;
    // Without a move map, a ladder card or its first move there is nothing to climb with, so the
    // round ends instead.
    if (!climb) {
        fighter.EndRound();
        return;
    }
    LadderMeter::Empty();
    LadderMeter::s_turnsLeft = GameVariables::Instance().GameplayVariables.REVERSE_COUNT_LADDER;
    // Both fighters drop their moves, cards and forces before the climb is set. Done later, this
    // would wipe out the new card and move.
    for (ControlsScript* one : {&fighter, fighter.opControlsScript.Get()}) {
        one->storedMove = nullptr;
        one->KillCurrentMove(one == &fighter);
        one->m_currentCard = nullptr;
        one->SetFlow_OFF();
        one->myPhysicsScript->ResetForces(true, true);
    }
    // Inputs and requests from before the climb are forgotten, so they can't choose a card in its
    // place.
    ControlsScript::ForgetInputs();
    if (const Ptr<MoveMapBase> theirs = fighter.opControlsScript->GetMyMoveMap()) theirs->ForgetRequests();
    fighter.SetCurrentCard(card);
    map->Decide(card);
    fighter.SetMove(fighter.myMoveSetScript->InstantiateMove(climb));
}

}

void ControlsScript::DoFixedUpdate()
{
    // Nothing runs until the controllers are ready and there is an opponent; the steps below use
    // both without further checks.
    if (!KRN::IsControllerReady() || !opponent) return;
    KRNController& controller = *KRN::GetController(playerNum);
    // The steps below read the opponent's scripts, so the connection has to be made first.
    if (!opHitBoxesScript) ConnectToOpponent(*this);
    FinishSetUp(*this);
    UpdateArenaEdge(*this);
    TriggerIntervalAbilities(*this);

    resolveMove();
    translateInputs(controller);
    validateRotation();
    ReportInputs(*this, controller);
    FollowClip(*this);
    StandOrLeaveBlock(*this, controller);
    // The climb replaces the fighter's move, so the rest of this step, with its pushes, stun and
    // forces, is skipped.
    if (LadderMeter::LetsClimb(*this)) return ClimbLadder(*this);
    if (!IsIdling(*this))
        afkTimer = 0.0f;
    else
        VaryIdling(*this);

    PushFightersApart(*this);
    // Must come after FollowClip, which would otherwise set the shaken model back to its origin in
    // the same step.
    Shake(*this);
    CountTimersDown(*this);
    LookAtOpponent(*this);
    // currentMove is tested here, not at the start, because the steps above can begin or end a
    // move.
    if (currentMove) ReadMove(currentMove);
    if (IsStunned(*this)) ApplyStun();
    myPhysicsScript->ApplyForces(currentMove);
    ScheduleIntro(*this);
    WalkToTarget(*this);
    CharacterAbilities::AbilitiesUpdate_Revamp(*m_CharacterDetailsRef, playerNum);
}

void ControlsScript::OnLateFrame()
{
    // While DrivesRenderTickers is set, a late frame does nothing, so DeterminismEndOfStep must
    // not count on being called from here.
    if (!DeterminismMode::DrivesRenderTickers) DeterminismEndOfStep();
}

void ControlsScript::PlayMyIdleMove()
{
    if (outroPlayed) return;
    MoveSetScript& moveSet = *myMoveSetScript;
    const Ptr<BasicMoveInfo> idle = moveSet.basicMoves->idle;
    // A stun with its animation takes the place of the idle clip. It is started only if it isn't
    // playing yet, and the fighter isn't reported as idle.
    if (stun.m_isInStunAnim) {
        if (const std::string& clip = idle->stunClip->Name(); !moveSet.IsAnimationPlaying(clip))
            moveSet.PlayBasicMove(idle, clip);
        return;
    }
    moveSet.PlayBasicMove(idle, idle->name, idle->overrideBlendingIn ? idle->blendingIn : 0.0f);
    // In a physical stun the idle clip plays, but the fighter doesn't count as idle and
    // LevelManager isn't told.
    if (stun.m_isInPhysicalStun) return;
    m_isInIdle = true;
    LevelManager::OnWrestlerWentIdle();
}

void ControlsScript::EndRound()
{
    // Called on the loser. While the opponent's winning move is still running, the round stays
    // open and nothing is locked.
    if (opControlsScript->currentMove && opControlsScript->currentMove->m_reversalType == eReversalResult::WIN) return;
    // Locked before the check below, so no new input acts while the fighters are still in the air.
    // The method then calls itself again after each delay until both have landed, and only then
    // counts the win.
    KRN::config->lockInputs = KRN::config->lockMovements = true;
    if (!AreBothGrounded(*this)) {
        KRN::DelaySynchronizedAction({this, &ControlsScript::EndRound}, roundEndsAgainSeconds);
        return;
    }
    KillCurrentMove(true);
    opControlsScript->KillCurrentMove(true);
    ++opControlsScript->roundsWon;
    inRound = {};
    if (IsLastRound(*this)) {
        if (!KRN::MyLevelManager || !KRN::MyLevelManager->m_fightQuit) opControlsScript->SetMoveToOutro(false);
        SetSkinnedMeshRenderer(false);
    } else {
        KRN::DelaySynchronizedAction({this, &ControlsScript::NewRound}, KRN::config->roundOptions.newRoundDelay);
    }
    // The winner comes first. The returns above skip this, so waiting for a landing doesn't
    // announce the end repeatedly.
    KRN::FireRoundEnds(opInfo.get(), myInfo.get());
}
