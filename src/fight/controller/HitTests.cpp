// Whether a move's hits reach the opponent, and whether they are blocked, parried or land.
#include "core/balancing/GameVariables.h"
#include "engine/scene/SceneObject.h"
#include "fight/abilities/RunningAbilities.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/Hit.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/flow/CallBackManager.h"
#include "fight/flow/MoveRelation.h"
#include "fight/hands/Hands.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/physics/HitBoxesScript.h"
#include "fight/physics/PhysicsScript.h"
#include "roster/CharacterDetails.h"

namespace {

constexpr float cornerDistance = 2.0f;

void PlaceHurtBoxes(const ControlsScript& fighter, Hit& hit)
{
    for (HurtBox& box : hit.hurtBoxes) box.position = fighter.myHitBoxesScript->GetPosition(box.bodyPart);
}

/// Begins a throw, or its defence if both fighters try one. False if the hit is no throw.
bool TryThrow(ControlsScript& fighter, const Hit& hit)
{
    if (hit.hitConfirmType != HitConfirmType::Throw) return false;
    ControlsScript& opponent = *fighter.opControlsScript;
    const Ptr<MoveInfo> theirs = opponent.currentMove;
    const bool isUndone = hit.techable && theirs && theirs->IsThrow(true);
    fighter.didMoveHit = true;
    fighter.CastMove(isUndone ? hit.techMove : hit.throwMove, true);
    if (isUndone) opponent.CastMove(theirs->GetTechMove(), true);
    return true;
}

/// Whether passive abilities make the attacker's charges unblockable. Lights up those that do.
bool ShowUnblockableCharge(const ControlsScript& attacker)
{
    bool has = false;
    ForEachRunning(*attacker.m_CharacterDetailsRef, eAbilityCategoryType::CHARGE_UNBLOCKABLE,
                   [&](AbilityBase& ability) {
                       has = true;
                       ability.Glow();
                   });
    return has;
}

/// Whether the attack breaks the block. A charge breaks every block that hasn't begun just before the charge lands.
bool BreaksBlock(const ControlsScript& attacker, const ControlsScript& defender)
{
    const Ptr<Card> card = attacker.GetCurrentCard();
    if (!card) return false;
    if (card->m_specialTier != eCardTier::SP_CHARGE)
        return card->m_blockableType == eCardBlockableType::UNBLOCKABLE && card->isSpecial();
    const GAMEPLAY_VARIABLES& variables = GameVariables::Instance().GameplayVariables;
    return variables.parryChargeEnabled &&
           (ShowUnblockableCharge(attacker) || Hands::Of(defender.playerNum).GuardAge() > variables.parryChargeTime);
}

bool Blocks(const ControlsScript& defender, const ControlsScript& attacker, const Hit& hit)
{
    return defender.currentSubState != SubStates::Stunned && !defender.stun.IsInPhysicalStun_Anim() &&
           !defender.currentMove && defender.isBlocking && defender.TestBlockStances(hit.hitType) && !hit.unblockable &&
           !BreaksBlock(attacker, defender);
}

bool IsInBlockMove(const ControlsScript& fighter)
{
    return fighter.isBlockMove || (fighter.currentMove && fighter.currentMove->isBlockMove);
}

/// Pulls the attacker to the struck part of the opponent's body.
void PullSelfIn(ControlsScript& fighter, const PullIn& pull)
{
    if (pull.enemyBodyPart == BodyPart::none || pull.characterBodyPart == BodyPart::none) return;
    const Vec3 enemy = fighter.opHitBoxesScript->GetPosition(pull.enemyBodyPart);
    if (enemy == Vec3(0.0f)) return;
    fighter.StartPullIn(pull, fighter.myHitBoxesScript->GetPosition(pull.characterBodyPart), enemy);
}

/// Applies the hit. Returns false if it has no effect: a hit of a hold only counts while the opponent plays the move
/// for being held, which is marked as a block move.
bool ApplyHit(ControlsScript& fighter, MoveInfo& move, const Ptr<Hit>& hit, std::span<const Vec3> places,
              bool isSubmission)
{
    ControlsScript& opponent = *fighter.opControlsScript;
    const int framesLeft = move.totalFrames - move.currentFrame;
    if (Blocks(opponent, fighter, *hit)) {
        move.hitConfirmOnBlock = true;
        opponent.GetHitBlocking(hit, framesLeft, places);
        fighter.AddGauge(static_cast<float>(move.gaugeGainOnBlock));
        opponent.AddGauge(static_cast<float>(move.opGaugeGainOnBlock));
        return true;
    }
    if (opponent.potentialParry > 0.0f && !opponent.currentMove && opponent.TestParryStances(hit->hitType)) {
        fighter.didMoveHit = move.hitConfirmOnParry = true;
        opponent.AddGauge(static_cast<float>(move.opGaugeGainOnParry));
        return true;
    }
    if (isSubmission && !IsInBlockMove(opponent)) return false;
    fighter.didMoveHit = true;
    opponent.GetHit(hit, framesLeft, places);
    fighter.AddGauge(static_cast<float>(move.gaugeGainOnHit));
    opponent.AddGauge(static_cast<float>(move.opGaugeGainOnHit));
    PullSelfIn(fighter, hit->pullSelfIn);
    move.hitConfirmOnStrike = !(opponent.currentMove && opponent.currentMove->m_IsInDodge);
    return true;
}

/// Moves the attacker back if the opponent is in a corner and can't be pushed.
void PushOutOfCorner(const ControlsScript& fighter, const Hit& hit)
{
    const StageOptions& stage = *KRN::config->selectedStage;
    const float x = fighter.opponent->Position().x;
    const bool isInCorner = x >= stage.rightBoundary - cornerDistance || x <= stage.leftBoundary + cornerDistance;
    if (!isInCorner || KRN::config->comboOptions.neverCornerPush || !hit.cornerPush) return;
    const float push = hit.pushForce.x + fighter.opPhysicsScript->airTime * fighter.opInfo->physics.friction;
    fighter.myPhysicsScript->ResetForces(hit.resetPreviousHorizontalPush, false);
    fighter.myPhysicsScript->AddForce({push, 0.0f}, fighter.m_mirror);
}

/// Lets the attacker stand still for a moment, as the struck fighter does, to make the blow felt.
void FreezeAttackerToo(ControlsScript& fighter, const Hit& hit)
{
    if (!fighter.opPhysicsScript->freeze) return;
    fighter.HitPause(fighter.GetHitAnimationSpeed(hit.hitStrength) * 0.01f);
    KRN::DelaySynchronizedAction({&fighter, &ControlsScript::HitUnpause}, fighter.GetHitFreezingTime(hit.hitStrength));
}

void PushByHit(ControlsScript& fighter, Hit& hit)
{
    fighter.myPhysicsScript->ResetForces(hit.resetPreviousHorizontal, hit.resetPreviousVertical);
    fighter.myPhysicsScript->AddForce(hit.appliedForce, -fighter.m_mirror);
    PushOutOfCorner(fighter, hit);
    FreezeAttackerToo(fighter, hit);
    if (!hit.continuousHit) hit.disabled = true;
}

eAbilityTriggerType MissTrigger(const Card& card)
{
    if (card.m_type == eMoveType::TAP || card.m_type == eMoveType::SWIPE) return eAbilityTriggerType::T2T_MISS;
    switch (card.m_specialTier) {
    case eCardTier::SP_CHARGE:
        return eAbilityTriggerType::CHARGE_MISS;
    case eCardTier::SP_SHARED:
        return eAbilityTriggerType::SHARED_SP_MISS;
    case eCardTier::SP_SIGNATURE:
        return eAbilityTriggerType::SIGNATURE_MISS;
    default:
        return eAbilityTriggerType::NONE;
    }
}

/// If the hit has missed, takes the energy that a miss costs, and starts the abilities that wait for one. A move misses
/// only once, however many hits it has.
void CountMiss(ControlsScript& fighter, MoveInfo& move, const Hit& hit)
{
    const Ptr<Card> card = fighter.GetCurrentCard();
    if (move.currentFrame < hit.activeFramesEnds || hit.damageOnHit <= 0.0f || !card || card->m_type < eMoveType::TAP ||
        std::exchange(move.m_IsHitMiss, true))
        return;
    if (EnergySystem* energy = fighter.MyEnergySystem(); energy && !KRN::IsInSpecial()) energy->ConsumeEnergyOnMiss();
    if (card->isSpecial()) CharacterAbilities::ResetHighLowStatus(fighter.playerNum);
    const eAbilityTriggerType trigger = MissTrigger(*card);
    if (trigger != eAbilityTriggerType::NONE) fighter.TriggerAbilities(trigger);
}

bool IsWithin(int frame, int begin, int end) { return frame >= begin && frame < end; }

void ApplyInvincibility(ControlsScript& fighter, const InvincibleBodyParts& window, int frame)
{
    if (frame < window.activeFramesBegin) return;
    const bool isOn = frame < window.activeFramesEnds;
    HitBoxesScript& boxes = *fighter.myHitBoxesScript;
    if (window.completelyInvincible)
        boxes.HideHitBoxes(isOn);
    else
        boxes.HideHitBoxes(boxes.GetHitBoxes(window.bodyParts), isOn);
    fighter.ignoreCollisionMass = isOn && window.ignoreBodyColliders;
}

/// Makes the opponent raise a guard when an attack comes near.
void WarnOpponent(ControlsScript& fighter, MoveInfo& move)
{
    BlockArea& area = move.blockableArea;
    ControlsScript& opponent = *fighter.opControlsScript;
    if (area.bodyPart == BodyPart::none || move.currentFrame < area.activeFramesBegin) return;
    const BlockType block = KRN::config->blockOptions.blockType;
    if (move.currentFrame >= area.activeFramesEnds) {
        if (block == BlockType::HoldBack || block == BlockType::AutoBlock) opponent.CheckBlocking(false);
        return;
    }
    area.position = fighter.myHitBoxesScript->GetPosition(area.bodyPart);
    fighter.myHitBoxesScript->blockableArea = area;
    if (!opponent.isBlocking && !opponent.stun.blockStunned && opponent.currentSubState != SubStates::Stunned &&
        !fighter.opHitBoxesScript->TestCollision(area).empty())
        opponent.CheckBlocking(true);
}

bool ValidateHit(const ControlsScript& fighter, const Hit& hit)
{
    const bool isGrounded = fighter.myPhysicsScript->IsGrounded();
    if (fighter.streak.comboHits >= KRN::config->comboOptions.maxCombo || !(isGrounded ? hit.groundHit : hit.airHit) ||
        (!hit.crouchingHit && fighter.currentState == PossibleStates::Crouch) ||
        (!hit.stunHit && fighter.currentSubState == SubStates::Stunned) ||
        (!hit.downHit && fighter.currentState == PossibleStates::Down))
        return false;
    return MoveSetScript::ValidadeBasicMove(hit.opponentConditions, fighter) &&
           MoveSetScript::ValidateMoveStances(hit.opponentConditions, fighter);
}

}

void ControlsScript::CheckHits(MoveInfo& move, bool isSubmission)
{
    for (const Ptr<Hit>& hit : std::vector(move.hits)) { // a copy, since the hit's effects may end the move
        if (move.currentFrame < hit->activeFramesBegin || move.currentFrame > hit->activeFramesEnds ||
            hit->hurtBoxes.empty()) {
            myHitBoxesScript->activeHurtBoxes.clear();
            continue;
        }
        if (hit->disabled || !ValidateHit(*opControlsScript, *hit) || MoveRelation::LetsSpecialBegin(*this)) continue;
        PlaceHurtBoxes(*this, *hit);
        const HitBoxesScript::Contact contact = opHitBoxesScript->TestCollision(hit->hurtBoxes, hit->hitConfirmType);
        if (contact.empty()) {
            CountMiss(*this, move, *hit);
        } else {
            CancelCustomDash();
            if (TryThrow(*this, *hit) || !ApplyHit(*this, move, hit, contact, isSubmission)) return;
            PushByHit(*this, *hit);
        }
        myHitBoxesScript->activeHurtBoxes = hit->hurtBoxes;
    }
}

void ControlsScript::CheckBlockDodgeCollisions(MoveInfo& move)
{
    for (const DodgeFrames& window : move.dodgeFramesConfigs)
        move.m_IsInDodge =
            IsWithin(move.currentFrame, window.activeFramesBegin, window.activeFramesEnds) && !m_isOnArenaEdge;
    for (const InvincibleBodyParts& window : move.invincibleBodyParts)
        ApplyInvincibility(*this, window, move.currentFrame);
    WarnOpponent(*this, move);
}
