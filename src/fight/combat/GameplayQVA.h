// A fighter's actions in one fight, counted for analytics and for the advice after a defeat. Belongs to the fighter's
// controller.
#pragma once

#include "engine/base/Heap.h"
#include "fight/kinds/eBasicMoveType.h"
#include "fight/kinds/eCardTier.h"
#include "fight/kinds/eMoveType.h"

#include <array>
#include <map>

class Card;
class MoveInfo;

class GameplayQVA : public HeapObject
{
public:
    std::map<eMoveType, int> BlockMovesQVA;      // how often the fighter has used each kind of block and dash
    std::map<eBasicMoveType, int> BasicMovesQVA; // number of hits with each kind of basic move
    // damage done with each kind of move; for blocks, the damage that still came through
    std::map<eMoveType, int> DmgMovesQVA;
    std::map<eCardTier, int> SPCardsQVA;
    std::map<eCardTier, int> DmgCardsQVA;
    std::map<eCardTier, int> reversalQVA;
    std::array<int, 4> failedSpecials{}; // how many specials came to nothing, by SpecialEvents::Failure
    std::array<int, 3> EnergyBar{};      // for each special, how often the energy has risen to its cost
    // The last move and card that were counted.
    Ptr<MoveInfo> currentMoveQVA;
    Ptr<Card> currentCardQVA;
    int critDmgCount = 0;
    int normalDmgCount = 0;
    int submissionCount = 0;
    int pinCount = 0;
    int totalDamageInFight = 0;
    int parryCount = 0;
    int dodgeCount = 0;
    int tauntCount = 0;
    bool wasFirstChargeHitCrit = false;
    int reversibleCount = 0;   // the opponent's specials that the fighter could have reversed
    int unpaidReversals = 0;   // the opponent's specials that the fighter had too little energy to reverse
    bool couldKickOut = false; // whether a press could still have broken the last count of a pin

    void Describe(Fields& f) override;
};
