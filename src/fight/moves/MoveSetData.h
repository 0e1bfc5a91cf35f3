// The moves that a fighter has in one stance.
#pragma once

#include "engine/base/Heap.h"
#include "fight/kinds/CombatStances.h"

class BasicMoves;
class Fields;
class MoveInfo;

struct MoveSetData
{
    CombatStances combatStance = CombatStances::Stance1;
    Ptr<MoveInfo> cinematicIntro;
    Ptr<MoveInfo> otherIntro; // where the one before him has come in like that
    Ptr<MoveInfo> cinematicOutro;
    Ptr<BasicMoves> basicMoves;
    std::vector<Ptr<MoveInfo>> attackMoves;

    void Describe(Fields& f);
};
