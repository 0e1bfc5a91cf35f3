// How hits take health from a fighter, and how fighters are stunned.
#include "determinism/services/Det.h"
#include "engine/anim/Clip.h"
#include "engine/base/Fields.h"
#include "engine/scene/StepRoutine.h"
#include "engine/scene/Time.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/FrameLink.h"
#include "fight/combat/HealthManager.h"
#include "fight/combat/Hit.h"
#include "fight/controller/ControlsScript.h"
#include "fight/controller/VoiceLines.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/episodes/FightBase.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "roster/CharacterDetails.h"

namespace {

// The stun with an animation has a key of its own, apart from the "ResetStun" of StayStunned,
// because the two timers end different kinds of stun.
constexpr const char* resetStunKey = "ResetStunAnim";
constexpr float beforeStunSeconds = 0.1f;
// Once this much time has been spent waiting, the stun is applied even if the fighter is still
// busy or down.
constexpr float longestWaitSeconds = 15.0f;
constexpr float healthTickSeconds = 0.1f;

bool CanBeStunned(const ControlsScript& fighter)
{
    return !fighter.currentMove && fighter.currentState != PossibleStates::Down;
}

/// A stun that waits until the fighter has reacted to the opponent. A newer one replaces it.
struct StunAfterReaction : StepRoutine
{
    Ref<ControlsScript> fighter;
    float stunSeconds = 0.0f;
    // The value of `m_sigStunWaitGeneration` when this wait began. If the fighter's counter has
    // moved on, the wait is outdated.
    int generation = 0;
    // Kept as a member, since Step returns at each wait and a local variable would lose the sum.
    float waitedSeconds = 0.0f;

    Wait Step() override
    {
        ROUTINE_BEGIN;
        ROUTINE_WAIT(Seconds(beforeStunSeconds));
        while (!CanBeStunned(*fighter) && waitedSeconds < longestWaitSeconds) {
            // Checked in each step, so an outdated wait ends early. If this one has number 4 and a
            // new request raises the counter to 5, only the new one goes on.
            if (generation != fighter->stun.m_sigStunWaitGeneration) return Wait::Done();
            waitedSeconds += Time::FixedDelta();
            ROUTINE_WAIT(FixedStep());
        }
        // The check is needed again here: the counter may have changed during the first delay, and
        // the loop may not have run at all.
        if (generation == fighter->stun.m_sigStunWaitGeneration) fighter->SetStunStateStunAnim(stunSeconds);
        ROUTINE_END;
    }
    void Describe(Fields& f) override
    {
        StepRoutine::Describe(f);
        MEMBERS(f, fighter, stunSeconds, generation, waitedSeconds);
    }
};

/// Health that is lost or gained bit by bit.
struct GradualHealthChange : StepRoutine
{
    Ref<ControlsScript> fighter;
    float amount = 0.0f; // health that each tick adds; below 0: takes away
    int ticksLeft = 0;

    Wait Step() override
    {
        ROUTINE_BEGIN;
        // The first change comes at once and the pause follows it. 20 ticks therefore fall at 0,
        // 0.1 and so on up to 1.9 seconds.
        for (; ticksLeft > 0; --ticksLeft) {
            fighter->m_healthManager->ApplyDirectDamage(amount);
            ROUTINE_WAIT(Seconds(healthTickSeconds));
        }
        ROUTINE_END;
    }
    void Describe(Fields& f) override
    {
        StepRoutine::Describe(f);
        MEMBERS(f, fighter, amount, ticksLeft);
    }
};

LifeBarTrainingMode LifeBarOf(const ControlsScript& fighter)
{
    // Outside the training room the bar is normal, so the exceptions in TakeDamage for endless or
    // refilled life can't apply to a real match.
    if (KRN::gameMode != KRN::GameMode::TrainingRoom) return LifeBarTrainingMode::Normal;
    const TrainingModeOptions& options = KRN::config->trainingModeOptions;
    return fighter.playerNum == 1 ? options.p1Life : options.p2Life;
}

bool IsRoundOver(const ControlsScript& fighter)
{
    // Either fighter being out of life points is enough. The timer is looked at only if the round
    // has one.
    return fighter.myInfo->currentLifePoints <= 0.0f || fighter.opInfo->currentLifePoints <= 0.0f ||
           (KRN::config->roundOptions.hasTimer && KRN::timer <= 0.0f);
}

void RefillLater(ControlsScript& fighter)
{
    const Action refill(&fighter, &ControlsScript::RefillLife);
    const float seconds = KRN::config->trainingModeOptions.refillTime;
    // First tries to give a refill that is already waiting the new delay, and queues one only if
    // that fails. Several hits in a row thus don't pile up refills.
    if (!KRN::FindAndUpdateDelaySynchronizedAction(refill, seconds)) KRN::DelaySynchronizedAction(refill, seconds);
}

/// Lets both sides gain or lose energy by the hit. `damage` is what blocks and abilities have left of the hit.
void ShareEnergy(ControlsScript& fighter, float damage, bool isBlocking)
{
    EnergySystem* mine = fighter.MyEnergySystem();
    EnergySystem* theirs = fighter.opControlsScript->MyEnergySystem();
    // During a special nobody gains or loses energy by hits, and both fighters need an energy
    // system for the exchange.
    if (KRN::IsInSpecial() || !mine || !theirs) return;
    if (!isBlocking) {
        theirs->AddEnergyOnHit();
        mine->AddEnergyGotHit();
    } else if (damage <= 1.0f) {
        ++fighter.inRound.blockCount;
        theirs->ConsumeEnergyOnBlock();
        mine->AddEnergyOnBlock();
    }
}

/// Whether something else decides what happens to a fighter without health: a special, a move that goes on, or the
/// rules of a submission match.
bool GoesOnWithoutHealth(const ControlsScript& fighter)
{
    const Ptr<MoveInfo>& attack = fighter.opControlsScript->currentMove;
    const FightBase* fight = GameManager::CurrentFight();
    return (attack && attack->GoesOn()) || (fight && fight->m_matchType == eMatchType::SUBMISSION) ||
           fighter.special.isInSpecialMoveFlow || fighter.isInSpecialMode();
}

/// Lets the abilities begin that wait until the fighter has no health left. One of them may bring in a partner.
void TriggerZeroHealthAbilities(ControlsScript& fighter)
{
    fighter.opControlsScript->CheckForAutoTagAbilityTrigger();
    // Reads and clears the flag in one step, so one loss of all health can't start these abilities
    // twice. The check for the automatic tag above runs regardless of it.
    if (!std::exchange(fighter.held.m_eSavedTriggerForZeroHealth, false)) return;
    CharacterAbilities::CheckForAbilityTriggers(*fighter.m_CharacterDetailsRef, fighter.playerNum,
                                                eAbilityTriggerType::ZERO_HEALTH);
}

/// Whether an ability brings in a partner for the fighter. An ability that lasts for the whole fight does so only the
/// first time; later the fighter may be stunned.
bool IsSavedByAutoTag(const ControlsScript& fighter, bool isFirstTime)
{
    const Ptr<AbilityBase> help =
        CharacterAbilities::GetRunningAbilityByCategory(*fighter.m_CharacterDetailsRef, eAbilityCategoryType::AUTO_TAG);
    return help && help->IsActive() && (isFirstTime || !help->isPassive);
}

/// Lets the opponent stun a fighter who has no health left, once in a fight.
void StunWithoutHealth(ControlsScript& fighter)
{
    // The chance is used up even if the opponent's ability then fails to stun.
    if (std::exchange(fighter.stun.didNoHealthStun, true)) return;
    const ControlsScript& opponent = *fighter.opControlsScript;
    const bool isStunned =
        CharacterAbilities::attemptTriggerStunAbility(*opponent.m_CharacterDetailsRef, opponent.playerNum);
    EnergySystem* energy = opponent.MyEnergySystem();
    // The opponent's energy is filled only after a successful stun, and only while the remote
    // switch allows it.
    if (isStunned && energy && RemoteSwitches::Get().LowHealthStunEnergyGain) energy->fillEnergy();
}

void EndStun(ControlsScript& fighter)
{
    // Another substate, entered in the meantime, is left as it is.
    if (fighter.currentSubState == SubStates::Stunned) fighter.currentSubState = SubStates::Resting;
    fighter.stun.m_isInPhysicalStun = fighter.stun.m_isInStunAnim = false;
    fighter.stun.stunTime = fighter.stun.gotBlockedStunTime = fighter.stun.comboEndStunTime = 0.0f;
}

}

void ControlsScript::DamageMe(float damage, bool doesntKill, Ptr<Hit> hit)
{
    // Leaves the fighter 1 health: at 30 health, a hit of 50 becomes one of 29.
    if (doesntKill && damage >= m_healthManager->m_CurrentHealth) damage = m_healthManager->m_CurrentHealth - 1.0f;
    TakeDamage(damage, hit, false);
}

// Passes the hit to the health manager, then updates life points, energy and the consequences of
// having no health. The early returns set how far a hit reaches: endless life or a finished round
// stops it before energy is shared, and a refilled bar stops it before the handling of zero
// health.
void ControlsScript::TakeDamage(float damage, Ptr<Hit> hit, bool isBlocking)
{
    // Must be read before the damage is done, as it is needed below to see whether this hit took
    // the last health.
    const float before = m_healthManager->m_CurrentHealth;
    m_healthManager->DamageMe(damage, opControlsScript->currentMove, hit, isBlocking, true, false, false);
    const LifeBarTrainingMode lifeBar = LifeBarOf(*this);
    if (lifeBar == LifeBarTrainingMode::Infinite || IsRoundOver(*this)) return;
    KRN::SetLifePoints(myInfo->currentLifePoints, myInfo.get());
    if (lifeBar == LifeBarTrainingMode::Refill) RefillLater(*this);
    ShareEnergy(*this, damage, isBlocking);
    if (lifeBar != LifeBarTrainingMode::Normal) return;

    const float after = m_healthManager->m_CurrentHealth;
    // Only the life points are raised. The tests below keep using the health manager's value,
    // which still shows that the health is gone.
    if (after < MINIMUM_HEALTH) myInfo->currentLifePoints = MINIMUM_HEALTH;
    // True only for the hit that crosses zero: from 5 to -3 it is, from -3 to -10 it isn't.
    const bool isFirstTime = before > 0.0f && after <= 0.0f;
    // Set before the return below, so the trigger stays saved if a special or a continuing attack
    // postpones it.
    if (isFirstTime) held.m_eSavedTriggerForZeroHealth = true;
    if (after > 0.0f || isBlocking || GoesOnWithoutHealth(*this)) return;
    // The abilities have to start first, because the next line asks whether one of them is running
    // and brings in a partner.
    if (isFirstTime) TriggerZeroHealthAbilities(*this);
    if (!IsSavedByAutoTag(*this, isFirstTime)) StunWithoutHealth(*this);
}

// --- Stuns

void ControlsScript::SetStunState(float stunSeconds)
{
    // A stun with an animation takes precedence; a plain one neither shortens nor replaces it.
    if (stun.m_isInStunAnim) return;
    storedMove = nullptr;
    stun.m_isInPhysicalStun = true;
    // 0 stands for the duration given by the fighter's current move. Without a move it stays 0.
    // The voice line below goes by the argument, not by this duration.
    const float seconds = stunSeconds == 0.0f && currentMove ? currentMove->m_physicalStunDuration : stunSeconds;
    isCinematic = false;
    myMoveSetScript->PlayBasicMove(myMoveSetScript->basicMoves->idle);
    currentState = PossibleStates::Stand;
    currentSubState = SubStates::Resting;
    StayStunned(seconds);
    if (stunSeconds >= spokenStunSeconds) VoiceLines::SayAny(*this, KRN::config->StunnedVOEffects);
}

void ControlsScript::StayStunned(float seconds)
{
    Det::Scheduler().Schedule(this, "ResetStun", {this, &ControlsScript::ResetStun}, seconds);
}

void ControlsScript::SetStunStateStunAnim(float stunSeconds)
{
    stun.m_isInPhysicalStun = stun.m_isInStunAnim = true;
    storedMove = nullptr;
    // The longest stun wins: with 3 seconds stored, a request for 1 keeps 3 and a request for 5
    // makes it 5. The reset is then scheduled with the stored value.
    stun.m_fPhysicalStunTimer = std::max(stun.m_fPhysicalStunTimer, stunSeconds);
    if (stunSeconds == 0.0f && currentMove)
        stun.m_fPhysicalStunTimer = std::max(stun.m_fPhysicalStunTimer, currentMove->m_physicalStunDuration);
    isCinematic = false;
    const Ptr<BasicMoveInfo> idle = myMoveSetScript->basicMoves->idle;
    // Without a stun clip no animation is started, but the fighter is stunned all the same.
    if (idle->stunClip) myMoveSetScript->PlayBasicMove(idle, idle->stunClip->Name());
    currentState = PossibleStates::Stand;
    currentSubState = SubStates::Resting;
    Det::Scheduler().Schedule(this, resetStunKey, {this, &ControlsScript::ResetStunAnim}, stun.m_fPhysicalStunTimer);
    if (stunSeconds >= spokenStunSeconds) VoiceLines::SayAny(*this, KRN::config->StunnedVOEffects);
}

void ControlsScript::ResetStunAnim()
{
    if (!stun.m_isInStunAnim) return;
    EndStun(*this);
    // Without this, the maximum taken in SetStunStateStunAnim would carry over, and a stun of 1
    // second after one of 3 would last 3 again.
    stun.m_fPhysicalStunTimer = 0.0f;
}

void ControlsScript::ResetStun()
{
    // If an animated stun has begun since this timer was set, it is left to ResetStunAnim. A plain
    // stun of 2 seconds thus can't cut short an animated one of 5.
    if (!stun.m_isInStunAnim) EndStun(*this);
}

void ControlsScript::SetStunAfterDelay(float stunSeconds)
{
    // Unlike StartStunAfterOpponentReaction, this waits a fixed time and doesn't look at what the
    // fighter is doing or at newer requests.
    KRN::DelaySynchronizedAction({this, &ControlsScript::SetStunStateStunAnim, stunSeconds}, beforeStunSeconds);
}

void ControlsScript::StartStunAfterOpponentReaction(float stunSeconds)
{
    auto routine = KRN::Objects().Make<StunAfterReaction>();
    routine->fighter = this;
    routine->stunSeconds = stunSeconds;
    // Raising the counter makes any earlier wait outdated, so at most the latest request leads to
    // a stun.
    routine->generation = ++stun.m_sigStunWaitGeneration;
    Det::StartCoroutine(this, routine);
}

// --- Health and time

void ControlsScript::StartGradualHealthChange(float healthPercentage, float seconds)
{
    const int ticks = static_cast<int>(seconds / healthTickSeconds);
    // Under a tenth of a second there is no tick. Returning here also avoids the division by zero
    // below.
    if (ticks < 1) return;
    auto routine = KRN::Objects().Make<GradualHealthChange>();
    routine->fighter = this;
    // The percentage is a fraction of the opponent's full health: 0.2 over 2 seconds with 1000
    // health makes 20 ticks of 10 each.
    routine->amount = healthPercentage / static_cast<float>(ticks) * opControlsScript->m_healthManager->m_FullHealth;
    routine->ticksLeft = ticks;
    Det::StartCoroutine(this, routine);
}

void ControlsScript::RefillLife()
{
    myInfo->currentLifePoints = static_cast<float>(myInfo->lifePoints);
    KRN::SetLifePoints(myInfo->currentLifePoints, myInfo.get());
}

void ControlsScript::RefillGauge() { AddGauge(static_cast<float>(myInfo->maxGaugePoints)); }

// --- Questions about hits

std::string ControlsScript::GetHitAnimation(const BasicMoveInfo& hitMove, const Hit& hit) const
{
    const int strength = static_cast<int>(hit.hitStrength);
    // Medium and heavy hits use their own clip if there is one. Otherwise the number of the
    // strength picks the clip, and numbers below the first clip's fall back to the move's own
    // name.
    if (hit.hitStrength == HitStrengh::Medium && hitMove.clip2) return hitMove.ClipName(2);
    if (hit.hitStrength == HitStrengh::Heavy && hitMove.clip3) return hitMove.ClipName(3);
    return strength >= BasicMoveInfo::firstNumberOfClip ? hitMove.ClipName(strength) : hitMove.name;
}

int ControlsScript::GetFramesTilCurrentHit(Ptr<MoveInfo> move) const
{
    // Negative results are markers: -2 for no move, -1 for a move without hits. Otherwise the
    // result is the frame at which the first hit becomes active, without subtracting the current
    // frame.
    if (!move) return -2;
    return move->hits.empty() ? -1 : move->hits.front()->activeFramesBegin;
}

float ControlsScript::GetTimeTilBranch() const
{
    if (!currentMove) return -1.0f;
    // Without links the end of the move serves as the branch; with several, the latest start
    // counts. At 60 frames per second, links at 20 and 45 and current frame 15 give 30 / 60 = 0.5
    // seconds. A branch already passed gives 0, which keeps it distinct from the -1 for no move.
    int branch = currentMove->frameLinks.empty() ? currentMove->totalFrames : 0;
    for (const Ptr<FrameLink>& link : currentMove->frameLinks) branch = std::max(branch, link->activeFramesBegins);
    return std::max(static_cast<float>(branch - currentMove->currentFrame) / static_cast<float>(KRN::config->fps),
                    0.0f);
}
