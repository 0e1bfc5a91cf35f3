// How good a computer opponent is at everything: his behaviour's row of the balance table at his difficulty. Chances go
// from 0 to 1, times are seconds.
#pragma once

struct OpponentBalanceInfo;

struct AiTuning
{
    /// Between the easy end of the row and its hard one.
    static AiTuning Of(const OpponentBalanceInfo& row, float hardShare);

    float m_decisionFrequency = 0.0f; // between two attacks of his own
    float m_decisionFrequencyVariance = 0.0f;
    float m_spAttemptPercentage = 0.0f; // begins with a special
    float m_counterDelayVariance = 0.0f;
    float m_spReversalPercentage = 0.0f;
    float m_spReversalPercentFullEnergy = 1.0f;
    float m_avoidReversalPercent = 0.0f; // prefers what can't be turned round
    float m_idleAfterSpecial = 0.0f;
    float m_idleAfterStart = 0.0f;
    float m_chargeHoldTime = 0.0f; // the longest
    float m_blockHoldTime = 0.5f;
    float parryAttemptPercent = 0.0f;
    float percentSpamExploitCounter = 0.0f; // notices that the same attack comes again
    float comboSpecialMovePercent = 0.0f;   // leads into a special with a light attack
    float m_abilityDecisionPercent = 0.0f;  // follows what his abilities prefer
    float m_abilityOpportunityPercent = 0.0f;
};
