#include "fight/moves/MoveSetData.h"

#include "engine/base/Fields.h"
#include "fight/moves/BasicMoves.h"
#include "fight/moves/MoveInfo.h"

void MoveSetData::Describe(Fields& f)
{
    MEMBERS(f, combatStance, cinematicIntro, cinematicOutro, basicMoves, attackMoves);
}
