/*
 * Builds a computer opponent's skills by mixing the easy and the hard value of each skill in one
 * table row, all by the same share. The two ability chances have a single value in the row and are
 * copied unchanged.
 */
#include "fight/ai/AiTuning.h"

#include "fight/ai/OpponentBalanceInfo.h"

#include <cmath>

AiTuning AiTuning::FromRow(const OpponentBalanceInfo& row, float hardShare)
{
    // A share of 0 gives the easy value and 1 the hard one; with 2.0 and 1.0, a share of 0.25
    // gives 1.75. The share isn't limited here, so one outside 0 to 1 goes beyond both values.
    const auto between = [&](float easy, float hard) { return std::lerp(easy, hard, hardShare); };
    // Designated initializers must follow the order of the fields in AiTuning. A field left out
    // here would silently keep its default.
    return {
        .m_decisionFrequency = between(row.m_decisionFrequencyEasy, row.m_decisionFrequencyHard),
        .m_decisionFrequencyVariance =
            between(row.m_decisionFrequencyVarianceEasy, row.m_decisionFrequencyVarianceHard),
        .m_spAttemptPercentage = between(row.m_spAttemptProbabilityEasy, row.m_spAttemptProbabilityHard),
        .m_counterDelayVariance = between(row.m_counterDelayVarianceEasy, row.m_counterDelayVarianceHard),
        .m_spReversalPercentage = between(row.m_spReversalProbabilityEasy, row.m_spReversalProbabilityHard),
        .m_spReversalPercentFullEnergy = between(row.m_spReversalPercentFullEasy, row.m_spReversalPercentFullHard),
        .m_avoidReversalPercent = between(row.m_avoidReversalPercentEasy, row.m_avoidReversalPercentHard),
        .m_idleAfterSpecial = between(row.m_idleAfterSpecialEasy, row.m_idleAfterSpecialHard),
        .m_idleAfterStart = between(row.m_idleAfterStartEasy, row.m_idleAfterStartHard),
        .m_chargeHoldTime = between(row.m_chargeHoldTimeEasy, row.m_chargeHoldTimeHard),
        .m_blockHoldTime = between(row.m_blockHoldTimeEasy, row.m_blockHoldTimeHard),
        .parryAttemptPercent = between(row.m_parryAttemptPercentEasy, row.m_parryAttemptPercentHard),
        .percentSpamExploitCounter = between(row.m_percentSpamExploitCounterEasy, row.m_percentSpamExploitCounterHard),
        .comboSpecialMovePercent = between(row.m_comboSpecialMoveEasy, row.m_comboSpecialMoveHard),
        .m_abilityDecisionPercent = row.m_abilityDecisionPercent,
        .m_abilityOpportunityPercent = row.m_abilityOpportunityPercent,
    };
}
