// How the computer opponent reacts to a blow: one that it landed, one that hit it, and one that was blocked.
#include "fight/ai/TindraRandomAI.h"
#include "fight/cards/Card.h"
#include "fight/combat/Hit.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/moves/MoveInfo.h"

#include "determinism/run/DeterminismMode.h"
#include "engine/scene/Time.h"

namespace {

constexpr int maxBlockHits = 3; // blocked hits before the computer sees through the attack
constexpr float beforeForgettingSeconds = 0.05f;
constexpr float afterBlockedSpecialSeconds = 0.07f;

bool IsInit(const Ptr<MoveInfo>& move)
{
    return move && (move->m_reversalType == eReversalResult::INIT_1 || move->m_reversalType == eReversalResult::INIT_2);
}

}

bool TindraRandomAI::CanReact() const
{
    return IsFree() && !m_DEBUG_disableReactionDecisions && !m_DEBUG_disableAllDecisions;
}

// True for the first tap or swipe of a series: a move with earlier moves behind it doesn't count,
// nor does any other type of card.
bool TindraRandomAI::OpponentOpensSeries() const
{
    const Ptr<MoveInfo>& move = Opponent().currentMove;
    const Ptr<Card> card = Opponent().GetCurrentCard();
    return move && move->previousMoves.empty() && card &&
           (card->m_type == eMoveType::TAP || card->m_type == eMoveType::SWIPE);
}

// --- The computer's own fighter

void TindraRandomAI::OnSelfIdle()
{
    if (m_BufferedDecision == eButton::MAX) m_spAttempt = false;
    // Becoming idle makes the fighter active again, unless it is blocking. OnSelfSetMove() ends
    // that, and until the next idle moment IsOpenFor() lets only a few reactions through.
    m_isActive = !m_isInBlock;
    timeLastDecision = Time::UnscaledNow();
    ConsiderTag();
}

void TindraRandomAI::OnSelfSetMove(Ptr<MoveInfo> move)
{
    if (move->m_reversalType == eReversalResult::INIT_1) ForgetDecisions();
    m_isActive = false;
}

void TindraRandomAI::OnSelfHit(Ptr<Hit> hit)
{
    ResetAll();
    // Reported here because AttemptDecisionForCustomType() leaves out GotHit, and because a hit
    // counts even if the computer can't react to it.
    Report(eAiCustEnum::GotHit);
    TakeDecisionForGotHit(hit->isComboEnder);
    ValidateTagPossibility();
    spamExploitCheck = OpponentOpensSeries();
}

void TindraRandomAI::OnSelfBlockHit(Ptr<Hit> hit)
{
    // While the answer to a stun or to a blocked special is under way, further blocked hits
    // neither count as spam nor start another reaction.
    if (m_isInSpecialCounterDecision) return;
    TakeDecisionForBlockSuccess(hit->isComboEnder, IsInit(Opponent().currentMove),
                                Chance() <= tuning.percentSpamExploitCounter);
}

void TindraRandomAI::TakeDecisionForGotHit(bool isComboEnder)
{
    if (KRN::IsInSpecial() || KRN::IsInCinematicMode()) return ResetBlock();
    m_spAttempt = false;
    if (CanReact()) AttemptDecisionForCustomType(isComboEnder ? eAiCustEnum::GotHitEnder : eAiCustEnum::GotHit, 0.0f);
}

void TindraRandomAI::TakeDecisionForBlockSuccess(bool isComboEnder, bool isSpecial, bool countSpam)
{
    if (!CanReact()) return;
    if (isSpecial) {
        ForgetDecisions();
        PlanLater(beforeForgettingSeconds, &TindraRandomAI::CancelAllPlans);
        return AttemptDecisionForCustomType(eAiCustEnum::BlockSuccessSpecial, afterBlockedSpecialSeconds);
    }
    // A blocked hit counts only if the caller's roll succeeded. With a chance of 0.5, the third
    // counted hit comes after about six blocked ones; it sets stopSpam and starts the count again
    // from 0.
    if (countSpam && ++blockHits == maxBlockHits) {
        blockHits = 0;
        stopSpam = true;
    }
    AttemptDecisionForCustomType(isComboEnder ? eAiCustEnum::BlockSuccessEnder : eAiCustEnum::BlockSuccess, 0.0f);
}

// --- The other side

void TindraRandomAI::OnOpponentHit(Ptr<Hit> hit)
{
    Report(eAiCustEnum::HitSuccess);
    ValidateTagPossibility();
    TakeDecisionForHitSuccess(hit->isComboEnder);
}

void TindraRandomAI::OnOpponentBlockHit(Ptr<Hit> hit) { TakeDecisionForHitBlocked(hit->isComboEnder); }

void TindraRandomAI::TakeDecisionForHitSuccess(bool isComboEnder)
{
    // These two come before the check, so that a landed hit ends the suspicion of spam even if the
    // computer can't react now.
    stopSpam = false;
    blockHits = 0;
    if (!CanReact()) return;
    // After the last hit of a combo there is nothing to follow up, so the flags are cleared and
    // later decisions aren't held back by them.
    if (isComboEnder)
        m_isInSpecialCounterDecision = m_isInReactionDecision = false;
    else
        AttemptDecisionForCustomType(eAiCustEnum::HitSuccess, 0.0f);
}

void TindraRandomAI::TakeDecisionForHitBlocked(bool isComboEnder)
{
    if (CanReact() && !isComboEnder) AttemptDecisionForCustomType(eAiCustEnum::HitBlocked, 0.0f);
}

void TindraRandomAI::TakeDecisionForOpponentStun()
{
    // Nothing may be decided anew while the match is simulated again, nor while a model makes the
    // decisions.
    if (DeterminismMode::IsResimulating() || DeterminismMode::SilencesAi() || !IsFree() || DecisionsTakenOverByML)
        return;
    if (Self().currentSubState == SubStates::Blocking && Self().stun.blockStunned) DecideTo(Hands::Act::ShakeOffStun);
    ForgetDecisions();
    ResetAll();
    AttemptDecisionForCustomType(eAiCustEnum::OppStun, 0.0f);
}
