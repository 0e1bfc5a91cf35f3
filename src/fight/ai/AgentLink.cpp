// How the computer opponent's fixed rules and a learned agent work together. While the agent leads, it chooses the
// buttons, and the rules press them. The rules also propose specials, which are pressed instead of the agent's choice.
#include "engine/base/Contains.h"
#include "fight/ai/TindraRandomAI.h"
#include "fight/ai/agents/MLUtility.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"

#include <algorithm>

namespace {

constexpr float lockSeconds = 0.8f; // seconds after a charge or special in which the agent can't press anything
constexpr float stopBlockSeconds = 1.0f;
constexpr float secondBlowSeconds = 0.1f;
constexpr float parryPityStep = 0.22f;

}

void TindraRandomAI::MLUpdateMethods(float seconds)
{
    if (!DecisionsTakenOverByML || OwnHands().IsTagging()) return;
    // The rules propose every special that the fighter can pay for, even if the opponent could reverse it.
    tuning.m_avoidReversalPercent = 0.0f;
    tuning.m_spAttemptPercentage = 1.0f;
    if (KRN::IsInCinematicMode()) {
        doSpecial = mlInputButton = eButton::MAX;
        return;
    }
    if (!chargeInputDisable) return ProcessMLInputs();
    if ((chargeResetTime -= seconds) > 0.0f) return;
    chargeInputDisable = false;
}

void TindraRandomAI::LockAgent()
{
    chargeInputDisable = true;
    chargeResetTime = lockSeconds;
}

void TindraRandomAI::ProcessMLInputs()
{
    const eButton wanted = std::exchange(mlInputButton, eButton::MAX);
    const eButton proposed = std::exchange(doSpecial, eButton::MAX);
    if (wanted == eButton::MAX) return;
    if (proposed != eButton::MAX && (!IsSpecial(proposed) || CanPay(proposed))) {
        using enum eAiCustEnum;
        // after these situations, a special would run into the opponent's next blow
        if (IsOneOf(lastSituation, {HitBlocked, GotHit, GotHitEnder})) return;
        LockAgent();
        return AttemptDecision(proposed, 0.0f);
    }
    if (wanted != eButton::CHARGE) return AttemptDecision(wanted, 0.0f);
    LockAgent();
    SetCharge(true);
}

/// Keeps the special or the taunt that the rules would have pressed, as a proposal for the agent.
void TindraRandomAI::Propose(eButton decision)
{
    if (IsSpecial(decision) || decision == eButton::TAUNT) doSpecial = decision;
}

bool TindraRandomAI::CanMLBlock()
{
    if (m_StopMLBlock) return false;
    if (Chance() <= 1.0f - m_aiBlockSynergyPercent) return true;
    m_StopMLBlock = true;
    PlanLater(stopBlockSeconds, &TindraRandomAI::ResetStopMLBlock);
    return false;
}

/// Decides by chance whether a fighter whom an agent leads parries. The probability rises until the fighter has
/// parried.
bool TindraRandomAI::ParriesForAgent()
{
    const MLUtility* board = MLUtility::Instance.Get();
    if (!DecisionsTakenOverByML || !board) return false;
    const bool parries = m_random.Range(0.0f, parryPity) < board->parryPercentage;
    parryPity = parries ? 1.0f : std::max(parryPity - parryPityStep, 0.0f);
    return parries;
}

void TindraRandomAI::ParryNow() { DecideTo(Hands::Act::Parry); }

// --- Rules that an agent needn't learn

void TindraRandomAI::ForcePunish()
{
    if (!DecisionsTakenOverByML || OwnHands().IsTagging()) return;
    LockAgent();
    ResetBlock();
    const float chance = Chance();
    if (chance < 0.7f) {
        const eButton proposed = std::exchange(doSpecial, eButton::MAX);
        return IsSpecial(proposed) && CanPay(proposed) ? AttemptDecision(proposed, 0.0f) : SetCharge(true);
    }
    const float blows = Chance();
    const eButton blow = blows >= 0.25f && blows <= 0.7f ? eButton::RIGHT_SWIPE : eButton::TAP;
    PressBlows(blow, blows < 0.25f ? eButton::MAX : blow);
}

void TindraRandomAI::StopLongBlock()
{
    if (OwnHands().IsTagging()) return;
    DecideTo(Hands::Act::ShakeOffStun);
    LockAgent();
    ResetBlock();
    const float chance = Chance();
    if (chance < 0.35f) return PressBlows(eButton::RIGHT_SWIPE_FAR, eButton::MAX);
    if (chance < 0.65f) return PressBlows(eButton::DASH_FORWARD_FAR, eButton::RIGHT_SWIPE_FAR);
    chance < 0.85f ? PressBlows(eButton::TAP, eButton::MAX) : SetCharge(false);
}

void TindraRandomAI::PressBlows(eButton first, eButton second)
{
    ExecuteDecision(first);
    if (second != eButton::MAX) PlanLater(secondBlowSeconds, &TindraRandomAI::DelayDecision, static_cast<int>(second));
}
