#include "fight/flow/SpecialAdvice.h"

#include "fight/cards/Card.h"
#include "fight/controller/ControlsScript.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/Reversals.h"
#include "fight/flow/TaughtFight.h"
#include "fight/hands/Presses.h"
#include "fight/moves/MoveMapBase.h"
#include "game/GameManager.h"

/// Advises the greatest special that suits and that the opponent can't reverse. If there is none, names the smallest.
static SpecialAdvice BestOf(const ControlsScript& fighter, const auto& suits)
{
    SpecialAdvice advice;
    for (const eButton special : specialButtons) {
        const Ptr<Card> card = fighter.GetMyMoveMap()->GetCard(special);
        if (!card || !suits(*card) || !Presses::CanPay(fighter, special) || Presses::ForbiddenBy(fighter, special) ||
            TaughtFight::Forbids(special))
            continue;
        if (!Reversals::CouldReverse(*fighter.opControlsScript, card)) return {SpecialAdvice::What::Begin, special};
        advice = {SpecialAdvice::What::Wait, special};
    }
    return advice;
}

SpecialAdvice SpecialAdvice::AdviceFor(const ControlsScript& fighter)
{
    return BestOf(fighter, [](const Card&) { return true; });
}

SpecialAdvice SpecialAdvice::ToEndMatch(const ControlsScript& fighter)
{
    const bool endsByHold = FightBase::MatchTypeOf(GameManager::CurrentFight()) == eMatchType::SUBMISSION;
    return BestOf(fighter, [endsByHold](const Card& card) { return card.m_isSubmission == endsByHold; });
}
