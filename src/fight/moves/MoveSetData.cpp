#include "fight/moves/MoveSetData.h"

#include "engine/base/Fields.h"

void MoveSetData::Describe(Fields& f)
{
    MEMBERS(f, combatStance, cinematicIntro, cinematicOutro, basicMoves, attackMoves);
}
