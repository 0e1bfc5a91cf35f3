// The rules of reversals: which special turns which other one round, and whether a fighter can pay for it.
#pragma once

#include "engine/base/Heap.h"
#include "fight/kinds/eCardTier.h"
#include "fight/kinds/eLoopType.h"

class Card;
class ControlsScript;
class MoveMapBase;

namespace MoveRelation {

/// Whether the fighter, who may have struck first, leaves the opponent's special to a beginner.
bool LetsSpecialBegin(const ControlsScript& fighter);
/// The lowest tier that turns a card of that tier round; NONE where nothing does.
eCardTier GetReversalTierFor(eCardTier tier);
/// The special with which the fighter turns the card round; absent when he has none.
Ptr<Card> GetReversalCardFor(const MoveMapBase& moves, const Ptr<Card>& card, const ControlsScript& fighter);
/// The same for what the opponent is playing, and only where the fighter has the energy for it.
Ptr<Card> CanSelfReverse(const ControlsScript& fighter);
/// With an ability that turns everything round: however little energy he has.
Ptr<Card> GetAutoReversal(const ControlsScript& fighter);
/// How many more ways there are to turn one loop into the other; -1 for what is no loop.
int GetReversalVariationCount(eLoopType source, eLoopType target);

}
