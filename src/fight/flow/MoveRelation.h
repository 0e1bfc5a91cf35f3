// The rules of reversals: which special can reverse which, and whether a fighter can pay for it.
#pragma once

#include "engine/base/Heap.h"
#include "fight/kinds/eCardTier.h"
#include "fight/kinds/eLoopType.h"

class Card;
class ControlsScript;
class MoveMapBase;

namespace MoveRelation {

/// Whether the fighter (the computer) lets a beginner's special begin, even if its own strike came first.
bool LetsSpecialBegin(const ControlsScript& fighter);
/// The lowest tier that can reverse a card of that tier; NONE if none can.
eCardTier GetReversalTierFor(eCardTier tier);
/// The special with which the fighter can reverse the card; null if there is none.
Ptr<Card> GetReversalCardFor(const MoveMapBase& moves, const Ptr<Card>& card, const ControlsScript& fighter);
/// The special that can reverse the opponent's current one; null if the fighter lacks the energy.
Ptr<Card> CanSelfReverse(const ControlsScript& fighter);
/// The reversal by an ability that reverses everything, which needs no energy.
Ptr<Card> GetAutoReversal(const ControlsScript& fighter);
/// Returns how many variations there are, besides the usual one, of the reversal that leads from the position `source`
/// to the position `target`. In both, a special holds the opponent. Returns -1 if one of them is no such position.
int GetReversalVariationCount(eLoopType source, eLoopType target);

}
