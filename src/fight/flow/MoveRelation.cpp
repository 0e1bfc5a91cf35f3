#include "fight/flow/MoveRelation.h"

#include "core/balancing/GameVariables.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/ModeProgression.h"
#include "fight/flow/TutorialManager.h"
#include "fight/moves/MoveMapBase.h"
#include "player/save/TutorialProgressionData.h"

namespace {

float EnergyOf(const ControlsScript& fighter)
{
    const EnergySystem* energy = fighter.MyEnergySystem();
    return energy ? energy->m_energy : -1.0f;
}

bool IsPaidBy(float energy, const Ptr<Card>& card, eCardTier tier)
{
    return card && card->m_cost * KRN::MyLevelManager->GetReversalCostMultiplier(tier) <= energy;
}

bool CanPay(const ControlsScript& fighter, const Ptr<Card>& card, eCardTier tier)
{
    return IsPaidBy(EnergyOf(fighter), card, tier);
}

/// Returns the tier of a reversal, raised if the fighter has the energy for a higher one.
eCardTier RaisedByEnergy(eCardTier tier, const MoveMapBase& moves, const ControlsScript& fighter)
{
    if (tier != eCardTier::SP_SHARED && tier != eCardTier::SP_SIGNATURE) return tier;
    if (CanPay(fighter, moves.GetCard(eButton::MOVE_1), eCardTier::SP_SUPER)) return eCardTier::SP_SUPER;
    const bool hasSignature = CanPay(fighter, moves.GetCard(eButton::MOVE_2), eCardTier::SP_SIGNATURE);
    return hasSignature ? eCardTier::SP_SIGNATURE : tier;
}

/// Whether the computer plays this fighter against a beginner, whom the match spares: a player below the level
/// `untilLevel`.
bool SparesPlayer(const ControlsScript& fighter, int untilLevel)
{
    const ModeProgression* mode = ModeProgression::current.get();
    return TutorialManager::IsBeginner(untilLevel) && !KRN::IsPerson(fighter.playerNum) &&
           !KRN::MyLevelManager->m_isForShow && (!mode || mode->SparesBeginners());
}

/// Whether the computer lets the card succeed instead of reversing it, because its opponent is a beginner. Players are
/// spared up to a higher level in two cases: if the card is itself a reversal, and if the computer has just reversed
/// another one.
bool SparesBeginner(const ControlsScript& fighter, const Card& card)
{
    if (card.m_loopDamageMove || card.m_loopType == eLoopType::LADDER_VORK) return false;
    const GAMEPLAY_VARIABLES& variables = GameVariables::Instance().GameplayVariables;
    const bool isLater = fighter.opControlsScript->special.bHasReversed || fighter.special.hasTurnedLast;
    return SparesPlayer(fighter, isLater ? variables.AIRevOfReversalLevel : variables.AIReversalLevel) &&
           TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1);
}

}

bool MoveRelation::LetsSpecialBegin(const ControlsScript& fighter)
{
    const ControlsScript& opponent = *fighter.opControlsScript;
    const Ptr<Card> card = opponent.IsInSpecialMoveStart() ? opponent.GetCurrentCard() : nullptr;
    // IsSpecial is false for charges: the computer defends itself against those of beginners, too
    return card && IsSpecial(card->m_specialTier) &&
           SparesPlayer(fighter, GameVariables::Instance().GameplayVariables.AIReversalLevel);
}

eCardTier MoveRelation::GetReversalTierFor(eCardTier tier)
{
    switch (tier) {
    case eCardTier::SP_CHARGE:
    case eCardTier::SP_SHARED:
        return eCardTier::SP_SHARED;
    case eCardTier::SP_SIGNATURE:
    case eCardTier::SP_SUPER:
        return tier;
    case eCardTier::TAG_TRANSITION:
        return GameVariables::Instance().GameplayVariables.m_IsNewTagReversible ? eCardTier::SP_SHARED
                                                                                : eCardTier::NONE;
    default:
        return eCardTier::NONE;
    }
}

Ptr<Card> MoveRelation::GetReversalCardFor(const MoveMapBase& moves, const Ptr<Card>& card,
                                           const ControlsScript& fighter)
{
    if (!card || SparesBeginner(fighter, *card)) return nullptr;
    const eCardTier tier = RaisedByEnergy(GetReversalTierFor(card->m_specialTier), moves, fighter);
    return moves.GetReversalCardFromCurrentList(tier, *card);
}

/// Chooses the reversal. A charge can be reversed with any special that this much energy pays for.
static Ptr<Card> Choose(const ControlsScript& fighter, float energy)
{
    const Ptr<Card> played = fighter.opControlsScript->GetCurrentCard();
    const Ptr<MoveMapBase> moves = fighter.GetMyMoveMap();
    if (!played || !moves) return nullptr;
    if (played->m_specialTier == eCardTier::SP_CHARGE)
        for (eButton button : {eButton::MOVE_1, eButton::MOVE_2})
            if (Ptr<Card> card = moves->GetCard(button);
                IsPaidBy(energy, card, card ? card->m_specialTier : eCardTier::NONE))
                return card;
    return MoveRelation::GetReversalCardFor(*moves, played, fighter);
}

Ptr<Card> MoveRelation::CanSelfReverse(const ControlsScript& fighter)
{
    const Ptr<Card> card = Choose(fighter, EnergyOf(fighter));
    return card && CanPay(fighter, card, card->m_specialTier) ? card : nullptr;
}

Ptr<Card> MoveRelation::GetAutoReversal(const ControlsScript& fighter)
{
    // the energy that the reversal may cost: the cost of the opponent's card plus `more`; only `least` if that card
    // costs no more than `least`
    constexpr float least = 5.0f, more = 1.5f;
    const Ptr<Card> played = fighter.opControlsScript->GetCurrentCard();
    return played ? Choose(fighter, played->m_cost > least ? played->m_cost + more : least) : nullptr;
}

int MoveRelation::GetReversalVariationCount(eLoopType source, eLoopType target)
{
    using enum eLoopType;
    if (source == NONE || source == MAX || target == NONE || target == MAX) return -1;
    const bool hasMore = (source == STANDING_DAZED && (target == CRAB_START || target == TOP_ROPE_GROUND)) ||
                         (source == LADDER_VORK && target == LADDER_VORK);
    return hasMore ? 1 : 0;
}
