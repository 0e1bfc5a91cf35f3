// Which special the computer opponent plays, considering whether its opponent could reverse it; and how it uses
// charges.
#include "core/balancing/GameVariables.h"
#include "engine/base/Contains.h"
#include "fight/ai/AiDistances.h"
#include "fight/ai/TindraRandomAI.h"
#include "fight/cards/Card.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/AutoPlay.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/TutorialManager.h"
#include "fight/moves/MoveMapBase.h"
#include "game/GameManager.h"

namespace {

constexpr float leadInSeconds = 0.15f;
constexpr float afterLeadInSeconds = 0.1f;
constexpr int isFollowUp = 1;
constexpr int noRank = 5;
constexpr float wornHealth = 0.4f;

/// The energy that the fighter would pay, which is more for a reversal. Infinite if there is no such card.
float CostOf(const ControlsScript& fighter, eButton special, bool isReversal)
{
    const Ptr<MoveMapBase> moves = fighter.GetMyMoveMap();
    const Ptr<Card> card = moves ? moves->GetCard(special) : nullptr;
    if (!card) return std::numeric_limits<float>::infinity();
    const LevelManager* level = LevelManager::_instance.Get();
    return card->m_cost * (isReversal && level ? level->GetReversalCostMultiplier(card->m_specialTier) : 1.0f);
}

eMatchType MatchType() { return FightBase::MatchTypeOf(GameManager::CurrentFight()); }

}

// --- Energy of both fighters

bool TindraRandomAI::CanPay(eButton special) const { return CostOf(Self(), special, false) <= EnergyOf(Self()); }

bool TindraRandomAI::CanOpponentReverse(eButton special) const
{
    return reverseAllActive || CostOf(Opponent(), special, true) <= EnergyOf(Opponent());
}

bool TindraRandomAI::canPlayerReverseSignature() const
{
    return !signatureVulnerableActive && CanOpponentReverse(eButton::MOVE_2);
}
bool TindraRandomAI::canPlayerReverseSpecial() const
{
    return !specialVulnerableActive && CanOpponentReverse(eButton::MOVE_3);
}
bool TindraRandomAI::canPlayerReverseCharge() const
{
    return !chargeVulnerableActive && (reverseAllActive || Rank(Opponent(), true) < Rank(Self(), false));
}

/// Returns the rank of the dearest special that the fighter can pay for: 1 for the super, higher for cheaper specials.
int TindraRandomAI::Rank(const ControlsScript& fighter, bool isReversal)
{
    for (int i = 0; i < 3; ++i)
        if (CostOf(fighter, specialButtons[i], isReversal) <= EnergyOf(fighter)) return i + 1;
    return noRank;
}

/// Whether the computer's next attack is a special. The computer rarely waits until its opponent can't reverse it: if
/// both sides waited, neither would ever begin.
bool TindraRandomAI::BeginsWithSpecial()
{
    const bool isCareful = Chance() <= tuning.m_avoidReversalPercent;
    if (canDoSignature() && !(isCareful && canPlayerReverseSignature())) return true;
    return Chance() <= tuning.m_spAttemptPercentage && canDoSpecial() && !(isCareful && canPlayerReverseSpecial());
}

// --- Which one

/// The special that must end the match, if the win counts only with it. The fighter then plays no other special, nor a
/// charge: these might end the match, however much health the opponent has left.
eButton TindraRandomAI::SpecialToWinWith() const { return Moves().GetSpecialForCard(Moves().GetCardToWinWith()); }

eButton TindraRandomAI::ChooseSpecial()
{
    if (const eButton last = SpecialToWinWith(); last != eButton::MAX) return CanPay(last) ? last : eButton::TAP;
    const int theirs = Rank(Opponent(), true), mine = Rank(Self(), false);
    const bool isCareful = Chance() <= tuning.m_avoidReversalPercent;
    if (IsForSignatures(MatchType())) return CanPay(eButton::MOVE_2) ? eButton::MOVE_2 : eButton::TAP;
    if (MatchType() == eMatchType::SUBMISSION) {
        // In submission matches, the computer saves its energy for a hold only once the opponent is worn, since a fresh
        // opponent gets out of it. Until then, it plays other specials.
        const bool isWorn = Opponent().m_healthManager->FactorHealth() <= wornHealth;
        if (isWorn) return CanPay(eButton::MOVE_1) ? eButton::MOVE_1 : eButton::TAP;
    }
    if (mine == noRank) return eButton::CHARGE;
    // the opponent can only pay for lesser specials, and so can't reverse the dearest one
    if (theirs > mine) return specialButtons[mine - 1];
    return isCareful ? ChooseSafeSpecial() : ChooseRiskySpecial(mine);
}

eButton TindraRandomAI::ChooseSafeSpecial() const
{
    if (CanPay(eButton::MOVE_2) && !canPlayerReverseSignature()) return eButton::MOVE_2;
    if (CanPay(eButton::MOVE_3) && !canPlayerReverseSpecial()) return eButton::MOVE_3;
    return canPlayerReverseCharge() ? eButton::TAP : eButton::CHARGE;
}

/// Chooses a special without fear of a reversal. `rank` is the place of the dearest one that the fighter can pay for,
/// in the list that begins with the dearest of all. Returns that special or, half of the time, a cheaper one.
eButton TindraRandomAI::ChooseRiskySpecial(int rank)
{
    const int last = static_cast<int>(std::size(specialButtons));
    return rank == last || Chance() <= 0.5f ? specialButtons[rank - 1] : specialButtons[m_random.Range(rank, last)];
}

void TindraRandomAI::ApproachOrPlaySpecial(float leadInChance)
{
    if (Distance() > AiDistances::medium) return ExecuteDecision(eButton::RIGHT_SWIPE);
    if (!IsStunned(Opponent()) && Chance() < leadInChance)
        BeginWithLightAttack(&TindraRandomAI::PlaySpecial);
    else
        PlaySpecial();
}

/// Begins with a light attack, which the special follows.
void TindraRandomAI::BeginWithLightAttack(Plan::Deed next)
{
    ExecuteDecision(Chance() < 0.5f ? eButton::TAP : eButton::RIGHT_SWIPE);
    SetDecisionTime(leadInSeconds + afterLeadInSeconds);
    PlanLater(leadInSeconds, next, isFollowUp);
}

void TindraRandomAI::PlaySpecial(int)
{
    if (!IsFree()) return;
    const eButton special = ChooseSpecial();
    if (special == eButton::CHARGE) return SetChargeStart();
    const bool isTooMuch = IsOverwhelming(special) && m_hasOverwhelmed;
    if (isTooMuch || IsRepetition(special)) return ExecuteDecision(eButton::TAP);
    m_hasOverwhelmed = IsOverwhelming(special);
    ExecuteDecision(special);
}

/// Whether the special would be the second signature or super in a row that a beginner has no energy to reverse. The
/// computer then doesn't play it, so that beginners can learn to save energy.
bool TindraRandomAI::IsOverwhelming(eButton special) const
{
    const int untilLevel = GameVariables::Instance().GameplayVariables.AIReversalLevel;
    return TutorialManager::IsBeginner(untilLevel) && KRN::IsPerson(Opponent().playerNum) &&
           special != SpecialToWinWith() && IsOneOf(special, {eButton::MOVE_1, eButton::MOVE_2}) &&
           !CanOpponentReverse(special);
}

/// Whether the special would repeat the cheapest one. Saving energy for a greater one gives more variety.
bool TindraRandomAI::IsRepetition(eButton special) const
{
    const bool hasOthers = special == eButton::MOVE_3 && special != SpecialToWinWith();
    const Ptr<Card> card = hasOthers ? Self().GetMyMoveMap()->GetCard(special) : nullptr;
    return card && card->m_myButton == Self().lastPerformedButton;
}

// --- Charges

void TindraRandomAI::SetCharge(bool doNotCombo)
{
    if (!IsFree() || KRN::IsInSpecial() || IsStunned(Self()) || Self().stun.comboEndStunTime > 0.0f) return;
    if (!doNotCombo && !IsStunned(Opponent()) && Chance() < tuning.comboSpecialMovePercent)
        BeginWithLightAttack(&TindraRandomAI::SetChargeStart);
    else
        SetChargeStart();
}

/// Begins a charge. The fighter taps instead if the deck has no charge, or if a charge must not end the match.
/// `followsBlow` is 0 if no blow has led into the charge; only then does the computer hold it.
void TindraRandomAI::SetChargeStart(int followsBlow)
{
    if (!IsFree()) return;
    constexpr float moment = 0.05f; // seconds
    if (IsStepping(Self())) return PlanLater(moment, &TindraRandomAI::SetChargeStart, followsBlow);
    const bool mayCharge = ButtonFor(eMoveType::CHARGE) != eButton::MAX && SpecialToWinWith() == eButton::MAX;
    if (!mayCharge) return ExecuteDecision(eButton::TAP);
    ExecuteDecision(eButton::CHARGE);
    if (followsBlow == 0 && HoldsCharges()) HoldCharge();
}

/// Whether the computer holds a charge before it strikes. Agents don't, nor does the computer when it plays for a
/// person.
bool TindraRandomAI::HoldsCharges() const
{
    const bool playsForPerson = KRN::IsLocal(GetPlayer()) && AutoPlay::IsPlayerBotActive(GameManager::Mode());
    return !DecisionsTakenOverByML && !playsForPerson;
}

/// Holds the charge for a random time.
void TindraRandomAI::HoldCharge()
{
    DecideTo(Hands::Act::HoldCharge, true);
    CancelPlans(&TindraRandomAI::EndCharge);
    PlanLater(m_random.Range(0.0f, tuning.m_chargeHoldTime), &TindraRandomAI::EndCharge);
}
