// The effects of a blocked blow on the defender and on the attacker.
#include "core/balancing/GameVariables.h"
#include "determinism/services/Det.h"
#include "fight/cards/Card.h"
#include "fight/combat/GameplayQVA.h"
#include "fight/combat/HealthManager.h"
#include "fight/combat/Hit.h"
#include "fight/controller/ControlsScript.h"
#include "fight/controller/Counts.h"
#include "fight/controller/HitEffects.h"
#include "fight/controller/VoiceLines.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/events/NoticeEvents.h"
#include "fight/flow/CallBackManager.h"
#include "fight/flow/TutorialManager.h"
#include "fight/hands/Hands.h"
#include "fight/hands/IComputerOpponent.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/physics/HitBoxesScript.h"
#include "fight/physics/PhysicsScript.h"
#include "roster/CharacterDetails.h"
#include "services/logging/GameLog.h"

namespace {

// Passed to PlayBasicMove as the time for blending into the animation of a blocked hit.
constexpr float blendSeconds = 0.2f;

/// Whether a block in the fighter's posture can stop such a hit.
bool BlockCovers(const ControlsScript& fighter, HitType hit, bool isAllowedInAir)
{
    // Every state but Crouch counts as standing here. A Low hit therefore gets past an airborne
    // fighter even if isAllowedInAir is set, since the posture is tested before the air rule. Hits
    // of other types than the four named pass the posture tests in any state.
    const bool isGrounded = fighter.myPhysicsScript->IsGrounded();
    const bool isCrouching = fighter.currentState == PossibleStates::Crouch;
    if ((hit == HitType::Overhead || hit == HitType::HighKnockdown) && isCrouching) return false;
    if ((hit == HitType::Low || hit == HitType::Sweep) && !isCrouching) return false;
    return isGrounded || isAllowedInAir;
}

/// Stuns the attacker for this many frames, in addition to earlier stuns by blocks.
void StunAttacker(ControlsScript& attacker, int frames)
{
    // gotBlockedStunTime keeps the sum over several blocks, and that sum goes into stunTime, not
    // just the new share. From zero, two calls worth 0.5 s each leave gotBlockedStunTime at 1.0
    // and stunTime at 0.5 + 1.0 = 1.5.
    attacker.stun.gotBlockedStunTime += KRN::SecondsOf(frames);
    attacker.stun.stunTime += attacker.stun.gotBlockedStunTime;
    // The animation gets only the time of this call, not the accumulated one.
    attacker.SetStunStateStunAnim(KRN::SecondsOf(frames));
}

/// Whether the block has begun just before the blow.
bool IsParry(const ControlsScript& fighter)
{
    // The exclusions come first, so neither a fighter caught spamming the block nor the GAMEPLAY_1
    // tutorial gets a parry, even with auto parry active. Auto parry in turn skips the timing:
    // without it, the block may be at most parryTime seconds old and the hands must have recorded
    // an attempt.
    const Hands& hands = Hands::Of(fighter.playerNum);
    const bool isTaught = TutorialManager::Tutorial() != eTutorial::GAMEPLAY_1;
    if (hands.GetBlockSpamExploit() || !isTaught) return false;
    if (hands.IsAutoParryActive()) return true;
    const bool isInTime = fighter.blockSeconds <= GameVariables::Instance().GameplayVariables.parryTime;
    return isInTime && hands.GetParryAttempted();
}

// Reads the opponent's currentMove for the event, so GetHitBlocking must reach this before it
// kills that move.
void ReportParry(const ControlsScript& fighter)
{
    NoticeEvents::Show(fighter.playerNum, "k_PARRY");
    KRN::FireParry(nullptr, fighter.opControlsScript->currentMove, fighter.myInfo.get());
    fighter.TriggerAbilities(eAbilityTriggerType::PARRY_SUCCESS);
}

/// Lets the commentators mention the parry. Must be called before the attacker is stunned, or they would speak of the
/// stun.
void SayParry(const ControlsScript& fighter) { VoiceLines::SayAny(fighter, KRN::config->ParryVOEffects); }

// Runs before PunishAttacker in the same blow, so a combo ender that is parried stuns the attacker
// twice, and the second stun builds on the sum of the first.
void Parry(ControlsScript& fighter)
{
    SayParry(fighter);
    // The _AI count is used whoever attacks; PunishAttacker, by contrast, chooses by the kind of
    // attacker.
    StunAttacker(*fighter.opControlsScript, fighter.stun.blockedStunFrames_AI);
    ReportParry(fighter);
    // Only player 2 can be run by the computer, and Of(2) gives null if it isn't.
    if (fighter.playerNum == 2)
        if (IComputerOpponent* ai = IComputerOpponent::Of(2)) ai->TakeDecisionForOpponentStun();
    ++fighter.m_GameplayQVA->parryCount;
    Counts::LogDeed(fighter, "PARRY");
}

/// Stuns a charging fighter who runs into a block that comes up in time.
void StopCharge(ControlsScript& fighter)
{
    // Reached only if the block was no parry. It measures the age of the guard against
    // parryChargeTime, a limit of its own, and returns without any effect if one condition fails;
    // the blow is then an ordinary block.
    ControlsScript& attacker = *fighter.opControlsScript;
    const Ptr<Card> card = attacker.GetCurrentCard();
    const GAMEPLAY_VARIABLES& variables = GameVariables::Instance().GameplayVariables;
    const Hands& hands = Hands::Of(fighter.playerNum);
    if (!card || card->m_specialTier != eCardTier::SP_CHARGE || !variables.parryChargeEnabled ||
        hands.GuardAge() > variables.parryChargeTime || hands.GetBlockSpamExploit())
        return;
    SayParry(fighter);
    // Adds up like StunAttacker, but takes the frames for initial grips and enters the stun
    // through SetStunState.
    const float seconds = KRN::SecondsOf(fighter.stun.initBlockStunFrames_AI);
    attacker.stun.gotBlockedStunTime += seconds;
    attacker.stun.stunTime += attacker.stun.gotBlockedStunTime;
    attacker.SetStunState(seconds);
    ReportParry(fighter);
}

// Accepts null, as the attacker may have no move. The answer decides three things in a block:
// whether the attacker is stunned, whether the defender is held, and whether the attacker's move
// ends at once.
bool IsInitialGrip(const Ptr<MoveInfo>& move) { return move && move->m_reversalType == eReversalResult::INIT_1; }

/// Stuns the attacker after a blocked attack; the computer for longer than a person.
void PunishAttacker(ControlsScript& fighter, const Hit& hit)
{
    ControlsScript& attacker = *fighter.opControlsScript;
    const bool isComputer = !KRN::IsPerson(attacker.playerNum);
    // The two tests are independent: a combo ender that is also an initial grip adds both stuns.
    if (hit.isComboEnder)
        StunAttacker(attacker, isComputer ? fighter.stun.blockedStunFrames_AI : fighter.stun.blockedStunFrames);
    if (IsInitialGrip(attacker.currentMove) && !hit.unblockable)
        StunAttacker(attacker, isComputer ? fighter.stun.initBlockStunFrames_AI : fighter.stun.initBlockStunFrames);
    // stunTime may be positive although neither test above held, because Parry or StopCharge has
    // already filled it.
    if (attacker.stun.stunTime > 0.0f) attacker.currentSubState = SubStates::Stunned;
    attacker.ApplyStun();
}

// Attacks that PunishAttacker answers with a stun for the attacker, combo enders and initial
// grips, leave the defender's stun as it is.
void HoldInBlock(ControlsScript& fighter, const Hit& hit, int remainingFrames)
{
    if (IsInitialGrip(fighter.opControlsScript->currentMove) || hit.isComboEnder) return;
    // A reset still pending from an earlier stun would otherwise cut the new one short. ResetStun
    // has to come before the new values, or it would wipe them.
    Det::Scheduler().Cancel(&fighter, "ResetStun");
    fighter.ResetStun();
    fighter.stun.blockStunned = true;
    switch (hit.hitStunType) {
    case HitStunType::Frames:
        // The cast drops fractions and the minimum is one frame, so 12.7 gives 12 frames and 0
        // gives 1.
        fighter.stun.stunTime = KRN::SecondsOf(std::max(static_cast<int>(hit.hitStunOnBlock), 1));
        break;
    case HitStunType::Seconds:
        fighter.stun.stunTime = hit.hitStunOnBlock;
        break;
    case HitStunType::FrameAdvantage:
        // The defender stays stunned for the rest of the attacker's move, shifted by the
        // advantage. With 10 frames remaining, an advantage of -4 gives 6 frames, so the defender
        // is free 4 frames earlier; -15 would give -5 and is raised to 1.
        fighter.stun.stunTime = KRN::SecondsOf(std::max(hit.frameAdvantageOnBlock + remainingFrames, 1));
        break;
    }
}

// Must run after the defender's stun time is final, since the deceleration is computed from it.
void PlayBlockedHit(ControlsScript& fighter, const Hit& hit)
{
    MoveSetScript& moveSet = *fighter.myMoveSetScript;
    const BasicMoves& moves = *moveSet.basicMoves;
    const Ptr<HitBox> struck = fighter.myHitBoxesScript->GetStrokeHitBox();
    // The low reaction needs both a struck box of type low and a clip for it; without the clip the
    // high reaction is played. Crouching takes precedence over either.
    const bool isLow = struck && struck->type == HitBoxType::low && moves.blockingLowHit->clip1;
    const Ptr<BasicMoveInfo> reaction = fighter.currentState == PossibleStates::Crouch ? moves.blockingCrouchingHit
                                        : isLow                                        ? moves.blockingLowHit
                                                                                       : moves.blockingHighHit;
    fighter.currentHitAnimation = fighter.GetHitAnimation(*reaction, hit);
    // A missing animation is only logged; the call below is made all the same.
    if (!moveSet.AnimationExists(fighter.currentHitAnimation))
        GameLog::Error(
            "Blocking High Hit animation not found! Make sure you have it set on Character -> Basic Moves -> "
            "Blocking Animations");
    moveSet.PlayBasicMove(reaction, fighter.currentHitAnimation, blendSeconds);
    if (!KRN::config->hitOptions.useHitStunDeceleration) return;
    // Avoids a division by zero, which is the usual case for people, as GetHitBlocking clears
    // their stun. A clip of 0.6 s then gives 0.6 / 1 + 0 = 0.6, while a stun of 0.5 s gives 0.6 /
    // 0.5 + 0.25 = 1.45.
    const float stun = fighter.stun.stunTime == 0.0f ? 1.0f : fighter.stun.stunTime;
    fighter.hitStunDeceleration =
        moveSet.GetAnimationLengh(fighter.currentHitAnimation) / stun + fighter.stun.stunTime * 0.5f;
}

float PauseFactor(Sizes space)
{
    switch (space) {
    case Sizes::Small:
        return 1.1f;
    case Sizes::Medium:
        return 1.3f;
    case Sizes::High:
        return 1.7f;
    default:
        return 1.0f;
    }
}

// Reads the attacker's current card, so it must run before that card is cleared.
void ReportBlockedSpecial(const ControlsScript& attacker)
{
    const Ptr<Card> card = attacker.GetCurrentCard();
    if (!card || !IsSpecial(card->m_specialTier)) return;
    Counts::FailSpecial(attacker, SpecialEvents::Failure::Blocked);
}

void ResetHitLater(const ControlsScript& fighter, const Hit& hit)
{
    const HitTypeOptions& effects = KRN::config->blockOptions.blockHitEffects;
    // With autoHitStop the time depends on the strength of the hit, otherwise it is the fixed one
    // from the options.
    const float seconds = effects.autoHitStop ? fighter.GetHitFreezingTime(hit.hitStrength) : effects.hitStop;
    KRN::DelaySynchronizedAction({fighter.myHitBoxesScript, &HitBoxesScript::ResetHit},
                                 seconds * PauseFactor(hit.spaceBetweenHits));
}

// Earlier forces are reset as the hit demands, even if the options forbid the new push. Only the
// horizontal part of the push is used, so a blocked hit doesn't lift the fighter. An attacker who
// faces right has mirror -1, which gives direction 1: to the right, away from the attacker.
void PushBack(ControlsScript& fighter, const Hit& hit)
{
    fighter.myPhysicsScript->ResetForces(hit.resetPreviousHorizontalPush, hit.resetPreviousVerticalPush);
    if (!KRN::config->blockOptions.ignoreAppliedForceBlock)
        fighter.myPhysicsScript->AddForce({hit.pushForce.x, 0.0f}, -fighter.opControlsScript->m_mirror);
}

}

bool ControlsScript::TestBlockStances(HitType hitType) const
{
    const BlockOptions& options = KRN::config->blockOptions;
    return options.blockType != BlockType::None && BlockCovers(*this, hitType, options.allowAirBlock);
}

bool ControlsScript::TestParryStances(HitType hitType) const
{
    const BlockOptions& options = KRN::config->blockOptions;
    return options.parryType != ParryType::None && BlockCovers(*this, hitType, options.allowAirParry);
}

void ControlsScript::GetHitBlocking(Ptr<Hit> hit, int remainingFrames, std::span<const Vec3> location)
{
    ControlsScript& attacker = *opControlsScript;
    // the damage on block would be deadly, so the block doesn't count
    if (hit->damageOnBlock >= m_healthManager->m_CurrentHealth) {
        // Damage equal to the remaining health counts as deadly too. The return comes before the
        // block triggers, so abilities don't see a successful block.
        GetHit(hit, remainingFrames, location);
        return;
    }
    TriggerAbilities(eAbilityTriggerType::BLOCK_SUCCESS);
    TriggerAbilities(eAbilityTriggerType::ALL);
    DamageMeBlocking(hit->damageOnHit, hit);
    // Keeps the attacker's animation from carrying the attacker further forward.
    if (attacker.currentMove && hit->bDisableRootMotionOnHit) attacker.currentMove->applyRootMotion = false;
    // Kept in a variable because the answer is needed again below, once the stuns have been set.
    const bool isParried = IsParry(*this);
    if (isParried)
        Parry(*this);
    else
        StopCharge(*this);
    PunishAttacker(*this, *hit);
    myHitBoxesScript->isHit = true;
    currentSubState = SubStates::Blocking;
    HoldInBlock(*this, *hit, remainingFrames);
    // A person, or whoever parried, may act again at once; only a computer's fighter with a plain
    // block stays held. HoldInBlock still has to run first, as it also cancels the pending reset.
    if (isParried || KRN::IsPerson(playerNum)) {
        stun.stunTime = 0.0f;
        stun.blockStunned = false;
    }
    KRN::FireBlock(myHitBoxesScript->GetStrokeHitBox().Get(), attacker.currentMove, myInfo.get());
    Counts::GamePlayQVABlockData(*this);
    HitEffects::ShowBlock(*this, *hit, location);
    PlayBlockedHit(*this, *hit);
    ResetHitLater(*this, *hit);
    PushBack(*this, *hit);
    m_hitWasBlocked = true;
    if (m_callBackMgr) m_callBackMgr->OnBlockHit(hit);
    // A blocked initial grip is over, so its move and card are dropped. This comes last because
    // the steps above, from the stuns to the block event, still read the attacker's current move.
    if (!IsInitialGrip(attacker.currentMove)) return;
    ReportBlockedSpecial(attacker);
    attacker.KillCurrentMove(false);
    attacker.SetCurrentCard(nullptr);
}

// Applies the results of a parry without a blow: no condition of IsParry is tested, the
// commentators stay silent and parryCount doesn't change.
void ControlsScript::ForceParry()
{
    StunAttacker(*opControlsScript, stun.blockedStunFrames_AI);
    ReportParry(*this);
    if (IComputerOpponent* ai = IComputerOpponent::Of(2)) ai->TakeDecisionForOpponentStun();
    stun.stunTime = 0.0f;
    stun.blockStunned = false;
}
