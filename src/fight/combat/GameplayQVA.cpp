/*
 * Lists a fighter's counters for `Fields`, along with the last counted move and card; a counter
 * added to the class must be added here too.
 */
#include "fight/combat/GameplayQVA.h"

#include "engine/base/Fields.h"

void GameplayQVA::Describe(Fields& f)
{
    MEMBERS(f, BlockMovesQVA, BasicMovesQVA, DmgMovesQVA, SPCardsQVA, DmgCardsQVA, reversalQVA, failedSpecials,
            EnergyBar, currentMoveQVA, currentCardQVA, critDmgCount, normalDmgCount, submissionCount, pinCount,
            totalDamageInFight, parryCount, dodgeCount, tauntCount, wasFirstChargeHitCrit, reversibleCount,
            unpaidReversals, couldKickOut);
}
