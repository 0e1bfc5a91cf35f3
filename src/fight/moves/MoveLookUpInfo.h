// The fighter's move for each card and each stage of its sequence. Belongs to the fighter's move map, and is filled
// once, when the move set starts. The results are definitions, which must be copied for playing.
#pragma once

#include "engine/base/Heap.h"
#include "fight/kinds/ButtonPress.h"
#include "fight/kinds/eBasicMoveType.h"
#include "fight/kinds/eMyButton.h"
#include "fight/kinds/ePinType.h"
#include "fight/kinds/eReversalResult.h"
#include "fight/kinds/eStandUpType.h"

#include <map>
#include <vector>

class Card;
class MoveInfo;

class MoveLookUpInfo
{
public:
    using Moves = std::vector<Ptr<MoveInfo>>;

    void SetCharacterMoves(const Moves& moves);
    void ClearMoveLookUpInfo() { *this = {}; }

    // Returns the move with which the card begins; null if there is none. If several fit, it is the first.
    Ptr<MoveInfo> GetInitMoveForCard(const Card& card) const;
    Ptr<MoveInfo> GetLoopMoveForCard(const Card& card) const;
    Ptr<MoveInfo> GetSuccessMoveForCard(const Card& card) const;
    Ptr<MoveInfo> GetBasicMoveForCard(const Card& card) const;
    Ptr<MoveInfo> GetInitMoveForPin(ePinType pin) const;
    Ptr<MoveInfo> GetStandupMove(eStandUpType type) const;

    /// Whether `next` can reverse `current`. Uses no random numbers, so it can be called between steps.
    bool HasReverseReactionForCard(const Card& current, const Card& next) const;

    // The first function returns a move that begins this kind of pin, an aggressive one if `isAggressive`. The second
    // one returns a move in which the card `next` reverses the card `current`. If several moves fit, one is drawn from
    // the fight's random numbers.
    Ptr<MoveInfo> GetInitMoveForPin(ePinType pin, bool isAggressive) const;
    Ptr<MoveInfo> GetReverseMoveForCard(const Card& current, const Card& next) const;

    /// The button that begins the card's move; NONE if there is none. The result is remembered.
    ButtonPress GetInitButtonPressByCard(const Card& card);
    void AddKeyToLookUp(eMyButton card, ButtonPress button);

private:
    const Moves& MovesOfRole(eReversalResult role) const;
    ButtonPress FindButton(const Card& card) const;

    std::map<eMyButton, ButtonPress> m_myButtonLookUp;
    std::map<eReversalResult, Moves> m_movesOfRole;
    Moves m_initMovesForPin;
};
