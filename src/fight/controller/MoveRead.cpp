// Goes through a move's frames, and handles its end.
#include "core/components/ParticlesTrigger.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/services/Det.h"
#include "engine/base/Missing.h"
#include "engine/scene/Time.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/camera/CameraScript.h"
#include "fight/cards/Card.h"
#include "fight/combat/FrameLink.h"
#include "fight/combat/HealthManager.h"
#include "fight/combat/Hit.h"
#include "fight/controller/ControlsScript.h"
#include "fight/controller/Counts.h"
#include "fight/controller/MoveFrames.h"
#include "fight/effects/VFXManager.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/events/NoticeEvents.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/hands/Hands.h"
#include "fight/hands/IComputerOpponent.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/physics/HitBoxesScript.h"
#include "fight/presentation/QuickCharacterController.h"
#include "fight/presentation/SpecialGuestController.h"
#include "fight/presentation/TagAnimController.h"
#include "roster/CharacterDetails.h"
#include "services/logging/GameLog.h"

namespace {

constexpr const char* introName = "Intro";

bool IsSubmissionLoop(const ControlsScript& fighter)
{
    const Ptr<Card> card = fighter.GetCurrentCard();
    const Ptr<MoveInfo>& move = fighter.currentMove;
    return card && card->m_isSubmission && move->m_reversalType == eReversalResult::LOOP && move->m_isPinType;
}

/// Returns whether commentators speak now, during a hold: only within a range of its timer, and not too soon after
/// their last line. If they do, their next pause begins. The timer may differ between two devices, so this must not
/// affect the fight.
bool TryToComment()
{
    LevelManager* level = KRN::MyLevelManager.Get();
    const Vec2 limits = KRN::config->SubmissionLoopVOLimits;
    const float left = QuickTimeEvents::s_matchTimer;
    if (!level || DeterminismMode::IsResimulating() || left < limits.x || left > limits.y ||
        level->lastSubmissionLoopPlayTime > 0.0f)
        return false;
    level->lastSubmissionLoopPlayTime = KRN::config->GapBetweenSubmissionLoops;
    return true;
}

/// Tells abilities that a ground special follows an aerial one, which makes it stronger from its first frame on.
void TriggerLanding(const ControlsScript& fighter)
{
    const Ptr<Card> card = fighter.GetCurrentCard();
    if (card && card->isSpecial() && card->m_icon != eCardIcon::AERIAL &&
        CharacterAbilities::CheckLastMoveWasAerial(fighter.playerNum))
        CharacterAbilities::UpdateHighLowStatus(fighter.playerNum);
}

/// Handles the current frame of the move. The order matters: effects of a frame come before its hits.
void ReadFrame(ControlsScript& fighter, MoveInfo& move)
{
    const bool isSubmission = IsSubmissionLoop(fighter);
    MoveFrames::StartReadMove(fighter, move);
    MoveFrames::HandleFrameData(fighter, move);
    MoveFrames::ChooseChargeClip(fighter, move);
    MoveFrames::CheckSpeedKeyFrames(fighter, move);
    MoveFrames::CheckParticleEffects(fighter, move);
    MoveFrames::CheckAppliedForces(fighter, move);
    MoveFrames::CheckSlowMoEffects(fighter, move);
    MoveFrames::CheckSoundEffects(fighter, move);
    TriggerLanding(fighter);
    MoveFrames::CheckVoiceOverEffects(fighter, move, isSubmission, isSubmission && TryToComment());
    MoveFrames::HandleSpecificMoveConditions(fighter, move);
    MoveFrames::CheckOpponentOverride(fighter, move);
    fighter.HandleCameraMovement(move);
    fighter.CheckBlockDodgeCollisions(move);
    MoveFrames::CheckFrameLinks(fighter, move);
    fighter.CheckHits(move, isSubmission);
}

void EndOfFrames(ControlsScript& fighter, const MoveInfo& move)
{
    if (move.moveName == introName) {
        fighter.introPlayed = true;
        Det::Scheduler().Schedule(&fighter, "CastNewRound", {&fighter, &ControlsScript::CastNewRound},
                                  Time::FixedDelta());
    }
    if (!move.hits.empty()) fighter.didMoveHit ? fighter.CancelCustomDash() : fighter.SetHitStreakDamagePercent(0.0f);
    fighter.didMoveHit = false;
    fighter.KillCurrentMove(false);
}

/// Reports a special that has missed, though it was paid for.
void ReportMiss(const ControlsScript& fighter)
{
    const Ptr<Card> card = fighter.GetCurrentCard();
    if (!card || !IsSpecial(card->m_specialTier) || fighter.opControlsScript->m_hitWasBlocked) return;
    Counts::FailSpecial(fighter, SpecialEvents::Failure::Missed);
}

/// Ends a grip that has failed; a partner who was called for doesn't come in.
void EndMissedGrip(ControlsScript& fighter, const MoveInfo& move)
{
    if (move.m_blockableType != eCardBlockableType::TAG_TRANSITION) {
        ReportMiss(fighter);
        return fighter.PlayMyIdleMove();
    }
    Hands::Of(fighter.playerNum).EndTagUntil(Hands::TagStage::FlowSuccess);
}

void Reset(ControlsScript& fighter, MoveInfo& move)
{
    move.currentFrame = 0;
    move.currentTick = 0.0f;
    fighter.myHitBoxesScript->activeHurtBoxes.clear();
    fighter.myHitBoxesScript->blockableArea = {};
    fighter.ignoreCollisionMass = false;
    // the move may have ended before the frame that makes these parts of the body vulnerable again
    if (!move.invincibleBodyParts.empty()) fighter.myHitBoxesScript->HideHitBoxes(false);
    const BlockType block = KRN::config->blockOptions.blockType;
    if (block == BlockType::HoldBack || block == BlockType::AutoBlock) fighter.opControlsScript->CheckBlocking(false);
}

void TurnToUsualSide(ControlsScript& fighter, const MoveInfo& move)
{
    if (move.disableHeadLook) fighter.ToggleHeadLook(true);
    const bool looksRight = fighter.m_mirror == -1;
    if (looksRight ? move.invertRotationLeft : move.invertRotationRight)
        fighter.standardYRotation = -fighter.standardYRotation;
    if (looksRight && move.forceMirrorLeft) fighter.ForceMirror(false);
    if (!looksRight && move.forceMirrorRight) fighter.ForceMirror(KRN::config->characterRotationOptions.autoMirror);
    fighter.testCharacterRotation(ControlsScript::atOnce);
}

void StunAndChangeStance(ControlsScript& fighter, const MoveInfo& move)
{
    ControlsScript& opponent = *fighter.opControlsScript;
    if (fighter.stun.stunTime > 0.0f) {
        fighter.standUpOverride = move.standUpOptions;
        if (move.standUpOptions != StandUpOptions::None) fighter.currentState = PossibleStates::Down;
    }
    if (move.m_physicalStun && (!move.m_physicalStunOnBlock || opponent.m_hitWasBlocked)) fighter.SetStunState(0.0f);
    if (move.m_isSwitchStanceMove && (!move.m_switchStanceOnBlock || opponent.m_hitWasBlocked) &&
        fighter.myInfo->currentCombatStance != move.m_targetStance)
        fighter.ChangeStance(move.m_targetStance);
    opponent.m_hitWasBlocked = false;
}

void EndAbilities(ControlsScript& fighter, const MoveInfo& move)
{
    if (fighter.IsInTagTransitionTandemSuccess(move)) return;
    if (move.IsWonPin() && KRN::MyLevelManager && fighter.opControlsScript->m_healthManager->m_CurrentHealth <= 0.0f)
        KRN::MyLevelManager->TransitionToOutro = true;
    fighter.CheckForAbilityTriggersAtMoveEnd();
}

void ResetPlacesIfAsked(ControlsScript& fighter, const MoveInfo& move)
{
    if (!move.m_isResetPositionOnEnd) return;
    if (!fighter.CurrentMoveContainsActiveChainForPin() &&
        !fighter.opControlsScript->CurrentMoveContainsActiveChainForPin())
        fighter.ResetData(false);
    if (fighter.cameraScript) fighter.cameraScript->ResetCam();
}

/// Ends getting up: both fighters stand again, and each faces the usual side.
void EndStandUp(ControlsScript& fighter)
{
    for (ControlsScript* one : {&fighter, fighter.opControlsScript.Get()}) {
        one->ResetMirrorsOnAnimEnd();
        one->myHitBoxesScript->ResetHit();
        one->ignoreCollisionMass = false;
        one->currentState = PossibleStates::Stand;
        one->currentSubState = SubStates::Resting;
    }
    fighter.SetHighCharacterScale();
}

/// After a special by both partners, moves the fighter to the lying opponent for a pin. The partner only takes over
/// once both fighters stand again.
void TurnToPin(ControlsScript& fighter)
{
    const MoveInfo& pin = *fighter.currentMove->frameLinks.front()->linkableMoves.front();
    const float apart = pin.opponentOverride.empty() ? 0.0f : pin.opponentOverride.front().position.x;
    const Vec3 lying = fighter.opControlsScript->Object().Position();
    fighter.Object().SetPosition(lying + Vec3(apart * static_cast<float>(fighter.m_mirror), 0.0f, 0.0f));
    if (fighter.cameraScript) fighter.cameraScript->ResetCam(); // a cut hides that the fighter changes places
}

void EndTag(ControlsScript& fighter, const MoveInfo& move)
{
    LevelManager* level = KRN::MyLevelManager.Get();
    if (!level) return;
    if (fighter.IsInTagTransitionTandemInit1(move, fighter.GetCurrentCard()) && !move.hitConfirmOnStrike)
        level->NewTagOutInit1Cancelled(fighter, false);
    if (fighter.IsInTagTransitionTandemSuccess(move))
        fighter.CurrentMoveContainsActiveChainForPin() ? TurnToPin(fighter) : level->NewTagOutKill3v3(fighter);
    if (move.m_basicType == eBasicMoveType::TAG_TRANSITION_OUT) level->KillingTagOut(fighter);
    if (move.m_basicType == eBasicMoveType::TAG_TRANSITION_IN) level->KillingTagIn(fighter);
}

void SendHelperAway(const ControlsScript& fighter)
{
    const Ptr<Card> card = fighter.GetCurrentCard();
    const LevelManager* level = KRN::MyLevelManager.Get();
    if (card && card->m_isGuestInvolved && level && level->m_guestController)
        level->m_guestController->StopGuest(*card);
    if (card && card->m_isTandemTagMove) TagAnimController::StopTandemAction(fighter);
}

void RestComputerOpponent()
{
    if (IComputerOpponent* computer = IComputerOpponent::Of(2)) computer->RestAfterSpecial();
}

/// Lets the computer pause for a moment after a near fall, the peak of a match, once the pinned fighter stands again.
void BreatheAfterNearFall()
{
    constexpr float seconds = 0.6f;
    for (const int player : {1, 2})
        if (IComputerOpponent* computer = IComputerOpponent::Of(player)) computer->OnlyDefendFor(seconds);
}

/// Whether the opponent will be held next. False if something has interrupted the sequence.
bool IsHoldNext(const ControlsScript& fighter) { return fighter.storedMove && fighter.storedMove->m_isPinType; }

void StartPinEvent(ControlsScript& fighter, const MoveInfo& move)
{
    const Ptr<Card>& card = fighter.m_currentCard;
    if (card && (!fighter.special.m_isForcePin || card->m_isSubmission)) {
        const bool isOpponent = fighter.playerNum == 2;
        const bool endsLoop = card->m_loopDamageMove && card->m_loopDamagePin == move.m_pinType;
        using Type = QTEInfo::EventType;
        QuickTimeEvents::OnQTEInit(
            endsLoop
                ? QTEInfo(fighter, isOpponent, fighter.special.m_isForcePin ? Type::PIN_FORCE_END : Type::PIN, *card)
                : QTEInfo::ForCard(fighter, *card, fighter.special.m_isForcePin, isOpponent));
        if (IComputerOpponent* ai = IComputerOpponent::Of(2)) ai->CheckDifficultyArcAfterSpecial();
    }
    if (!fighter.isReplaying) QuickTimeEvents::OnQTEDisplay(fighter);
}

void FightOnLadder(ControlsScript& fighter)
{
    const Ptr<Card>& card = fighter.m_currentCard;
    if (!card || card->m_isMatchSpecificMove != eMatchType::LADDER) return;
    if (fighter.opControlsScript->m_healthManager->IsBeaten()) {
        fighter.special.m_qteResult = eReversalResult::SUCCESS;
        fighter.SetFlowToSuccess();
        return;
    }
    const bool isOpponent = fighter.playerNum == 2;
    using Type = QTEInfo::EventType;
    QuickTimeEvents::OnQTEInit(
        QTEInfo(fighter, isOpponent, isOpponent ? Type::LADDER_DEFENSE : Type::LADDER_OFFENSE, *card));
    fighter.special.m_qteResult = eReversalResult::NONE;
    QuickTimeEvents::OnQTEDisplay(fighter);
}

/// Ends a special whose sequence was interrupted. Others end when both fighters get up.
void EndLostSpecial(ControlsScript& fighter)
{
    const ControlsScript& opponent = *fighter.opControlsScript;
    const bool goesOn = fighter.currentMove || fighter.storedMove || opponent.currentMove || opponent.storedMove;
    if ((fighter.special.isInSpecialMoveFlow || opponent.special.isInSpecialMoveFlow) && !goesOn &&
        !KRN::config->lockMovements)
        MoveFrames::EndSpecial(fighter);
}

/// Begins what follows the move, depending on its role in a special.
void BeginNextMove(ControlsScript& fighter, const MoveInfo& move)
{
    switch (move.m_reversalType) {
    case eReversalResult::SUCCESS:
        SendHelperAway(fighter);
        fighter.myMoveSetScript->ResetDamageBarQTEParamsOnSuccessMove();
        if (!fighter.CurrentMoveContainsActiveChainForPin()) RestComputerOpponent();
        break;
    case eReversalResult::PIN:
        RestComputerOpponent();
        break;
    case eReversalResult::COUNTER:
        fighter.myMoveSetScript->ResetDamageBarQTEParamsOnSuccessMove();
        if (move.m_isPinType) BreatheAfterNearFall();
        break;
    case eReversalResult::INIT_1:
        if (move.m_isPinType && IsHoldNext(fighter)) StartPinEvent(fighter, move);
        break;
    case eReversalResult::INIT_2:
        FightOnLadder(fighter);
        break;
    case eReversalResult::BASIC:
        if (move.m_basicType == eBasicMoveType::TAUNT && fighter.m_myCharacterController())
            fighter.m_myCharacterController()->DisableTauntWeaponsOnAnimEnd();
        break;
    default:
        break;
    }
}

}

void ControlsScript::ReadMove(Ptr<MoveInfo> move)
{
    if (!move) return;
    potentialParry = 0.0f;
    potentialBlock = false;
    try {
        ReadFrame(*this, *move);
    } catch (const Missing& missing) {
        GameLog::Error("A frame of the move " + move->name + " ended early", missing);
    }
    // Ends the move after its last frame, unless a hit has ended it already.
    if (currentMove == move && move->currentFrame >= move->totalFrames) EndOfFrames(*this, *move);
    MoveFrames::CheckForModifiers(*this, *move);
    MoveFrames::CheckForRopes(*this, *move);
}

void ControlsScript::KillCurrentMove(bool stopAFX)
{
    if (stopAFX)
        for (const Ref<ParticlesTrigger>& trigger : particlesTriggers)
            if (trigger) trigger->Stop();
    if (!currentMove) return;
    const Ptr<MoveInfo> move = currentMove;
    const bool isOver = move->currentFrame > move->totalFrames - 1;
    if (move->m_reversalType == eReversalResult::INTRO) KRN::StopSounds();
    if (move->m_reversalType == eReversalResult::INIT_1 && isOver) EndMissedGrip(*this, *move);
    if (!move->slowMoEffects.empty()) VFXManager::SetTrailVFXSpeed(1.0f);

    Reset(*this, *move);
    TurnToUsualSide(*this, *move);
    StunAndChangeStance(*this, *move);
    if (m_currentCard && m_currentCard->m_specialTier == eCardTier::SP_SUPER) NoticeEvents::OnHideCinematicEvent(false);
    EndAbilities(*this, *move);
    ResetPlacesIfAsked(*this, *move);
    ReleaseCam();
    if (cameraScript) cameraScript->disableFixedUpdate = false;
    EndTag(*this, *move);
    BeginNextMove(*this, *move);
    if (move->m_isStandupType && move->m_standType != eStandUpType::NONE) EndStandUp(*this);
    const bool awaitsPartner = AwaitsPartner(*move);
    if (!awaitsPartner) CheckForAutoTagAbilityTrigger();
    SetMove(nullptr);
    if (awaitsPartner && KRN::MyLevelManager) KRN::MyLevelManager->NewTagOutKill3v3(*this);
    EndLostSpecial(*this);
}
