#include "fight/ai/agents/RewardSO.h"

#include "engine/base/Fields.h"

void RewardSO::Describe(Fields& f)
{
    MEMBERS(f, gotHit, gotHitCharged, gotHitSpecial, gotHitEnder, hitSuccess, hitSuccessCharged, hitBlocked,
            blockSuccess, blockSuccessEnder, farRange, p1Dodge, p1Parry, p1ChargeInterrupt, p2Dodge, p2Parry,
            p2ChargeInterrupt, positionReward, negativeBlockReward, endEpPositiveReward, endEpNegativeReward,
            inputBufferDuration);
}
