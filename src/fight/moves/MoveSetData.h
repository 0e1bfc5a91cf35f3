// A fighter's moves in one stance.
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
    Ptr<MoveInfo> otherIntro; // used if the first fighter has come in with the same intro
    Ptr<MoveInfo> cinematicOutro;
    Ptr<BasicMoves> basicMoves;
    std::vector<Ptr<MoveInfo>> attackMoves;

    void Describe(Fields& f);
};
