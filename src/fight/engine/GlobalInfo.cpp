#include "fight/engine/GlobalInfo.h"

#include "engine/base/Fields.h"

void KRNCharacterInfo::Describe(Fields& f)
{
    MEMBERS(f, characterName, lifePoints, currentLifePoints, currentGaugePoints, currentCombatStance);
}

void GlobalInfo::Describe(Fields& f)
{
    MEMBERS(f, fps, player1Character, player2Character, currentRound, lockInputs, lockMovements);
}
