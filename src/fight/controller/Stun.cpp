// Blocking, and how stuns count down until the fighter can act again.
#include "engine/scene/Time.h"
#include "fight/cards/Card.h"
#include "fight/combat/FrameLink.h"
#include "fight/combat/Hit.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/events/NoticeEvents.h"
#include "fight/flow/CallBackManager.h"
#include "fight/hands/Hands.h"
#include "fight/hands/KRNController.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/physics/HitBoxesScript.h"
#include "fight/physics/PhysicsScript.h"
#include "fight/presentation/QuickCharacterController.h"
#include "services/logging/GameLog.h"

namespace {

constexpr float partBeforeBlock = 0.7f; // the part of a move that must be over before a block can interrupt it
constexpr float fallingStunSeconds = 1.0f;

void PlayPose(ControlsScript& fighter, const Ptr<BasicMoveInfo>& pose, const char* name, float blendSeconds)
{
    if (!pose->clip1)
        GameLog::Error(std::string(name) +
                       " animation not found! Make sure you have it set on Character -> Basic Moves -> " + name);
    const bool beginsAnew = !fighter.isBlocking; // a fighter who blocks already continues the pose
    fighter.myMoveSetScript->PlayBasicMove(pose, pose->name, blendSeconds, beginsAnew);
}

/// Lets the fighter take the pose of a block. Returns false if the fighter can't block now.
bool PlayBlockPose(ControlsScript& fighter)
{
    const BasicMoves& moves = *fighter.myMoveSetScript->basicMoves;
    const KRNCharacterInfo& info = *fighter.myInfo;
    const float blend = fighter.isBlocking ? info.blockBlendTime_inBlock : info.blockBlendTime_inStand;
    if (fighter.currentState == PossibleStates::Stand)
        PlayPose(fighter, moves.blockingHighPose, "Blocking High Pose", blend);
    else if (fighter.currentState == PossibleStates::Crouch)
        PlayPose(fighter, moves.blockingCrouchingPose, "Blocking Crouching Pose", blend);
    else if (!fighter.myPhysicsScript->IsGrounded() && KRN::config->blockOptions.allowAirBlock)
        PlayPose(fighter, moves.blockingAirPose, "Blocking Air Pose", blend);
    else
        return false;
    return true;
}

bool CanBranchOutOfMoveToBlock(const ControlsScript& fighter, const MoveInfo& move)
{
    // the fighter is changing places with a partner, who only comes in if the fighter's move isn't interrupted by a
    // block
    if (Hands::Of(fighter.playerNum).IsChangingPlaces()) return false;
    if (move.isForced || KRN::IsInSpecial() || KRN::IsInCinematicMode() ||
        (move.m_reversalType != eReversalResult::NONE && move.m_reversalType != eReversalResult::BASIC))
        return false;
    const Ptr<MoveInfo> theirs = fighter.opControlsScript ? fighter.opControlsScript->currentMove : nullptr;
    return !theirs || std::ranges::none_of(theirs->opponentOverride, &OpponentOverride::casted);
}

/// Interrupts a move that is nearly over. False if the fighter is still busy with it.
bool LeaveMoveForBlock(ControlsScript& fighter)
{
    const Ptr<MoveInfo> move = fighter.currentMove;
    if (!move) return true;
    const float part = static_cast<float>(move->currentFrame) / static_cast<float>(move->totalFrames);
    if (part < partBeforeBlock || !CanBranchOutOfMoveToBlock(fighter, *move)) return false;
    fighter.KillCurrentMove(false);
    return !fighter.currentMove && fighter.IsActive(); // the move's end may have begun something else
}

void OnEnterBlock(ControlsScript& fighter)
{
    if (fighter.isInSpecialMode()) fighter.OnIdle(); // the special is over, though the fighter hasn't been idle since
    const Ptr<MoveMapBase> map = fighter.GetMyMoveMap();
    const Ptr<Card> requested = map ? map->RequestingCard() : nullptr;
    if (!requested || requested->m_type != eMoveType::BLOCK) return;
    if (const Ptr<Card> card = fighter.GetCurrentCard(); card && card->m_type == eMoveType::TAUNT)
        NoticeEvents::Show(fighter.playerNum, "k_GAMEPLAY_NOTIFICATION_TAUNT_INTERRUPT");
    fighter.SetCurrentCard(requested);
    if (fighter.m_callBackMgr) fighter.m_callBackMgr->OnSetBlock();
}

void EnterBlock(ControlsScript& fighter)
{
    if (!fighter.potentialBlock || !KRN::config->hitOptions.resetAnimationOnHit) return;
    if (!LeaveMoveForBlock(fighter)) {
        fighter.potentialBlock = false;
        return;
    }
    if (!PlayBlockPose(fighter) || std::exchange(fighter.isBlocking, true)) return;
    if (QuickCharacterController* looks = fighter.m_myCharacterController()) looks->DisableAllWeapons();
    OnEnterBlock(fighter);
}

/// How a fighter gets up after a knock-down, depending on the clip of the fall.
struct StandUp
{
    std::vector<Ptr<BasicMoveInfo> BasicMoves::*> fallen;
    StandUpOptions asked;
    SubKnockdownOptions KnockDownOptions::* timing;
    Ptr<BasicMoveInfo> BasicMoves::* move;
};

const std::vector<StandUp>& WaysUpFromFloor()
{
    using M = BasicMoves;
    using T = KnockDownOptions;
    static const std::vector<StandUp> ways{
        {{&M::getHitAir, &M::fallingFromAirHit}, StandUpOptions::AirJuggleClip, &T::air, &M::standUpFromAirHit},
        {{&M::getHitKnockBack}, StandUpOptions::KnockBackClip, &T::air, &M::standUpFromKnockBack},
        {{&M::getHitHighKnockdown}, StandUpOptions::HighKnockdownClip, &T::high, &M::standUpFromStandingHighHit},
        {{&M::getHitMidKnockdown}, StandUpOptions::LowKnockdownClip, &T::highLow, &M::standUpFromStandingMidHit},
        {{&M::getHitSweep}, StandUpOptions::SweepClip, &T::sweep, &M::standUpFromSweep},
        {{&M::airWallBounce}, StandUpOptions::AirWallBounceClip, &T::wallbounce, &M::standUpFromAirWallBounce},
        {{&M::fallingFromGroundBounce, &M::groundBounce},
         StandUpOptions::GroundBounceClip,
         &T::air,
         &M::standUpFromGroundBounce}};
    return ways;
}

const std::vector<StandUp>& WaysUpFromKnees()
{
    using M = BasicMoves;
    using T = KnockDownOptions;
    static const std::vector<StandUp> ways{
        {{&M::getHitCrumple}, StandUpOptions::CrumpleClip, &T::crumple, &M::standUpFromCrumple},
        {{&M::standingWallBounceKnockdown},
         StandUpOptions::StandingWallBounceClip,
         &T::wallbounce,
         &M::standUpFromStandingWallBounce}};
    return ways;
}

bool FitsFall(const StandUp& way, const ControlsScript& fighter)
{
    if (fighter.standUpOverride == way.asked) return true;
    const BasicMoves& moves = *fighter.myMoveSetScript->basicMoves;
    for (auto fallen : way.fallen)
        for (int clip : {1, 2})
            if ((moves.*fallen)->clip1 && fighter.currentHitAnimation == (moves.*fallen)->ClipName(clip)) return true;
    return false;
}

void PlayStandUp(ControlsScript& fighter, const Ptr<BasicMoveInfo>& move, const SubKnockdownOptions& timing)
{
    if (fighter.stun.stunTime > timing.standUpTime) return;
    MoveSetScript& moveSet = *fighter.myMoveSetScript;
    if (!move->clip1) {
        GameLog::Error(
            "Stand Up animation not found! Make sure you have it set on Character -> Basic Moves -> Stand Up");
        return;
    }
    const std::string clip = move->ClipName(1);
    if (moveSet.IsAnimationPlaying(clip)) return;
    moveSet.PlayBasicMove(moveSet.basicMoves->standUp, clip);
    if (moveSet.basicMoves->standUp->autoSpeed)
        moveSet.SetAnimationSpeed(clip, moveSet.GetAnimationLengh(clip) / timing.standUpTime);
    if (timing.hideHitBoxes) fighter.myHitBoxesScript->HideHitBoxes(true);
}

void GetUp(ControlsScript& fighter)
{
    const BasicMoves& moves = *fighter.myMoveSetScript->basicMoves;
    const KnockDownOptions& options = KRN::config->knockDownOptions;
    const bool isDown = fighter.currentState == PossibleStates::Down;
    for (const StandUp& way : isDown ? WaysUpFromFloor() : WaysUpFromKnees()) {
        if (!FitsFall(way, fighter) || (isDown && !(moves.*way.move)->clip1)) continue;
        const Ptr<BasicMoveInfo> move = (moves.*way.move)->clip1 ? moves.*way.move : moves.standUp;
        PlayStandUp(fighter, move, options.*way.timing);
        return;
    }
    if (isDown) PlayStandUp(fighter, moves.standUp, options.air);
}

void CountStunDown(ControlsScript& fighter)
{
    const float step = Time::FixedDelta();
    if (fighter.hitStunDeceleration > 0.0f && !fighter.currentMove) {
        fighter.hitStunDeceleration -= step;
        fighter.myMoveSetScript->SetAnimationNormalizedSpeed(fighter.currentHitAnimation, fighter.hitStunDeceleration);
    }
    const bool isFalling = fighter.airRecoveryType == AirRecoveryType::DontRecover &&
                           !fighter.myPhysicsScript->IsGrounded() && fighter.currentSubState == SubStates::Stunned &&
                           fighter.currentState != PossibleStates::Down;
    if (isFalling)
        fighter.stun.stunTime = fallingStunSeconds;
    else if (fighter.stun.stunTime > 0.0f)
        fighter.stun.stunTime -= step;
    if (fighter.stun.gotBlockedStunTime > 0.0f) fighter.stun.gotBlockedStunTime -= step;
    if (fighter.stun.comboEndStunTime > 0.0f) fighter.stun.comboEndStunTime -= step;
}

void ForgetCombo(ControlsScript& fighter)
{
    fighter.currentHit = nullptr;
    fighter.streak.comboHits = 0;
    fighter.stun.stunTime = fighter.stun.gotBlockedStunTime = fighter.stun.comboEndStunTime = 0.0f;
    fighter.standUpOverride = StandUpOptions::None;
}

void RestoreBody(PhysicsScript& physics)
{
    physics.ResetWeight();
    physics.overrideStunAnimation = nullptr;
    physics.isWallBouncing = false;
    physics.wallBounceTimes = 0;
}

void ReleaseStun(ControlsScript& fighter)
{
    if (fighter.currentSubState != SubStates::Stunned && !fighter.stun.blockStunned) return;
    if (!fighter.isBlocking && fighter.streak.comboHits > 1 &&
        KRN::config->comboOptions.comboDisplayMode == ComboDisplayMode::ShowAfterComboExecution)
        KRN::FireAlert(KRN::config->selectedLanguage.combo, fighter.opInfo.get());
    fighter.currentSubState = SubStates::Resting;
    fighter.stun.blockStunned = false;
    ForgetCombo(fighter);
    fighter.CheckBlocking(false);
    RestoreBody(*fighter.myPhysicsScript);
    if (!fighter.myPhysicsScript->IsGrounded())
        fighter.isAirRecovering = true;
    else
        fighter.currentState = PossibleStates::Stand;
    if (!fighter.isDead) fighter.ToggleHeadLook(true);
    // reacts at once to inputs that were held during the stun
    fighter.translateInputs(*KRN::GetController(fighter.playerNum));
}

}

void ControlsScript::CheckBlocking(bool flag)
{
    if (myPhysicsScript->freeze || myPhysicsScript->isTakingOff) return;
    if (flag)
        EnterBlock(*this);
    else if (!stun.blockStunned)
        isBlocking = false;
}

void ControlsScript::ApplyStun()
{
    CountStunDown(*this);
    if (!isDead && !currentMove && myPhysicsScript->IsGrounded()) GetUp(*this);
    if (stun.stunTime <= 0.0f) ReleaseStun(*this);
}

void ControlsScript::ApplyComboEndStun(const Hit& hit)
{
    if (!hit.isComboEnder || !currentMove || currentMove->frameLinks.empty()) return;
    const int windowFrames =
        currentMove->frameLinks.front()->activeFramesEnds - currentMove->currentFrame + hit.activeFramesBegin;
    stun.stunTime = stun.comboEndStunTime = KRN::SecondsOf(windowFrames + stun.comboEndStunFrames);
    if (stun.stunTime > 0.0f) currentSubState = SubStates::Stunned;
}

void ControlsScript::ApplyComboEndStun(Ptr<CustomEventParam> param)
{
    stun.stunTime = KRN::SecondsOf(currentMove->totalFrames + param->m_intValue - currentMove->currentFrame);
    if (stun.stunTime <= 0.0f) return;
    stun.comboEndStunTime = stun.stunTime;
    currentSubState = SubStates::Stunned;
}

void ControlsScript::ResetBlockStun()
{
    Hands::Of(playerNum).ClearBlockInputs();
    isBlocking = stun.blockStunned = potentialBlock = false;
    currentSubState = SubStates::Resting;
}
