/*
 * Sorts a fighter's moves by role and finds the one that fits a card at a given stage.
 * SetCharacterMoves must run first: it fills one group per role and keeps moves that begin a pin
 * in a list of their own. The searches then filter a single group. Those built on First return the
 * earliest fit in the order the moves were given, while those built on Any draw among the fits.
 * The button lookup uses the first kind and stores its results by m_myButton.
 */
#include "fight/moves/MoveLookUpInfo.h"

#include "determinism/services/Det.h"
#include "engine/base/Contains.h"
#include "fight/cards/Card.h"
#include "fight/moves/MoveInfo.h"

#include <algorithm>

namespace {

using Moves = MoveLookUpInfo::Moves;

template <class Matches> Ptr<MoveInfo> First(const Moves& moves, Matches matches)
{
    auto found = std::find_if(moves.begin(), moves.end(), matches);
    return found == moves.end() ? nullptr : *found;
}

/// One of the fitting moves at random. If there is none: null, without drawing a random number.
template <class Matches> Ptr<MoveInfo> Any(const Moves& moves, Matches matches)
{
    // Collects all fits before drawing, so that each of them can be chosen, not just the first.
    Moves fitting;
    std::copy_if(moves.begin(), moves.end(), std::back_inserter(fitting), matches);
    if (fitting.empty()) return nullptr;
    // With three fitting moves this calls Range(0, 3) and needs an index from 0 to 2, so the upper
    // bound must be exclusive. The call is made even if only one move fits.
    return fitting[static_cast<size_t>(Det::Rng().Range(0, static_cast<int>(fitting.size())))];
}

auto LeadsBetween(const Card& current, const Card& next)
{
    // Copies both loop types, so the predicate doesn't depend on the cards after this function
    // returns. The direction matters: a move from A to B fits current A and next B, but not the
    // reverse.
    return [source = current.m_loopType, target = next.m_loopType](Ptr<MoveInfo> move) {
        return move->m_sourceLoopType == source && move->m_targetLoopType == target;
    };
}

bool IsOf(const Card& card, const MoveInfo& move)
{
    // A move without buttons fits no card. This is tested first, so CardButton isn't called for
    // such a move.
    return !move.myButton.empty() && move.CardButton() == card.m_myButton;
}

}

void MoveLookUpInfo::SetCharacterMoves(const Moves& moves)
{
    // Refills the groups from scratch, so a second call doesn't add to the first. Remembered
    // buttons stay; ClearMoveLookUpInfo drops those as well.
    m_movesOfRole = {};
    m_initMovesForPin = {};
    for (Ptr<MoveInfo> move : moves) {
        // Only a pin move with the role INIT_1 goes to the pin list, so GetInitMoveForCard can't
        // return it. A pin move with another role stays in that role's group.
        const bool beginsPin = move->m_isPinType && move->m_reversalType == eReversalResult::INIT_1;
        (beginsPin ? m_initMovesForPin : m_movesOfRole[move->m_reversalType]).push_back(move);
    }
}

const Moves& MoveLookUpInfo::MovesOfRole(eReversalResult role) const
{
    // A shared empty list lets this return a reference even for a role without moves, and find
    // adds no entry to the map.
    static const Moves none;
    auto found = m_movesOfRole.find(role);
    return found == m_movesOfRole.end() ? none : found->second;
}

Ptr<MoveInfo> MoveLookUpInfo::GetInitMoveForCard(const Card& card) const
{
    return First(MovesOfRole(eReversalResult::INIT_1), [&](Ptr<MoveInfo> move) {
        return move->m_targetLoopType == card.m_loopType && move->m_blockableType == card.m_blockableType;
    });
}

Ptr<MoveInfo> MoveLookUpInfo::GetLoopMoveForCard(const Card& card) const
{
    return First(MovesOfRole(eReversalResult::LOOP),
                 [&](Ptr<MoveInfo> move) { return move->m_sourceLoopType == card.m_loopType; });
}

Ptr<MoveInfo> MoveLookUpInfo::GetSuccessMoveForCard(const Card& card) const
{
    // A submission succeeds by going into a pin, so its pin type decides and neither loop type nor
    // button is compared.
    if (card.m_isSubmission) return GetInitMoveForPin(card.m_pinType);
    return First(MovesOfRole(eReversalResult::SUCCESS),
                 [&](Ptr<MoveInfo> move) { return move->m_sourceLoopType == card.m_loopType && IsOf(card, *move); });
}

Ptr<MoveInfo> MoveLookUpInfo::GetBasicMoveForCard(const Card& card) const
{
    return First(MovesOfRole(eReversalResult::BASIC), [&](Ptr<MoveInfo> move) { return IsOf(card, *move); });
}

Ptr<MoveInfo> MoveLookUpInfo::GetInitMoveForPin(ePinType pin) const
{
    return First(m_initMovesForPin, [&](Ptr<MoveInfo> move) { return move->m_pinType == pin; });
}

Ptr<MoveInfo> MoveLookUpInfo::GetStandupMove(eStandUpType type) const
{
    // Moves for standing up share the BASIC group with the moves for buttons, so the flag must be
    // tested along with the type.
    return First(MovesOfRole(eReversalResult::BASIC),
                 [&](Ptr<MoveInfo> move) { return move->m_isStandupType && move->m_standType == type; });
}

Ptr<MoveInfo> MoveLookUpInfo::GetInitMoveForPin(ePinType pin, bool isAggressive) const
{
    return Any(m_initMovesForPin,
               [&](Ptr<MoveInfo> move) { return move->m_pinType == pin && move->m_isAgressivePin == isAggressive; });
}

Ptr<MoveInfo> MoveLookUpInfo::GetReverseMoveForCard(const Card& current, const Card& next) const
{
    return Any(MovesOfRole(eReversalResult::REVERSE), LeadsBetween(current, next));
}

bool MoveLookUpInfo::HasReverseReactionForCard(const Card& current, const Card& next) const
{
    // Asks the REACTION_REVERSE group, whereas GetReverseMoveForCard draws from REVERSE, so the
    // two answers are independent.
    return std::ranges::any_of(MovesOfRole(eReversalResult::REACTION_REVERSE), LeadsBetween(current, next));
}

ButtonPress MoveLookUpInfo::GetInitButtonPressByCard(const Card& card)
{
    // The key is m_myButton, so cards that share it share one button. A stored entry comes before
    // the rule for blocks below.
    auto known = m_myButtonLookUp.find(card.m_myButton);
    if (known != m_myButtonLookUp.end()) return known->second;
    if (!card.isSpecial() && card.m_key == "block") return ButtonPress::Button5;
    const ButtonPress button = FindButton(card);
    AddKeyToLookUp(card.m_myButton, button);
    return button;
}

ButtonPress MoveLookUpInfo::FindButton(const Card& card) const
{
    // A special is matched by loop type and blockable type, any other card by its button alone.
    const Ptr<MoveInfo> move = card.isSpecial() ? GetInitMoveForCard(card) : GetBasicMoveForCard(card);
    return move ? move->EngineButton() : ButtonPress::NONE;
}

void MoveLookUpInfo::AddKeyToLookUp(eMyButton card, ButtonPress button)
{
    // NONE isn't stored, so a card without a move is searched for again on the next call.
    if (button != ButtonPress::NONE) m_myButtonLookUp[card] = button;
}
