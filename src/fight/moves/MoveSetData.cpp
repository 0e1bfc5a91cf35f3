/*
 * Names the six members of a move set for Fields.
 */
#include "fight/moves/MoveSetData.h"

#include "engine/base/Fields.h"

void MoveSetData::Describe(Fields& f)
{
    MEMBERS(f, combatStance, cinematicIntro, otherIntro, cinematicOutro, basicMoves, attackMoves);
}
