// The skills of a computer opponent: the row of the balance table for its behaviour, at its difficulty. Chances go from
// 0 to 1, times are in seconds.
#pragma once

struct OpponentBalanceInfo;

struct AiTuning
{
    /// Returns the skills in a row of the balance table, mixed from its easy and its hard values.
    static AiTuning FromRow(const OpponentBalanceInfo& row, float hardShare);

    float m_decisionFrequency = 0.0f; // seconds between two attacks that aren't reactions
    float m_decisionFrequencyVariance = 0.0f;
    float m_spAttemptPercentage = 0.0f; // chance to try a special before any other attack
    float m_counterDelayVariance = 0.0f;
    float m_spReversalPercentage = 0.0f;
    float m_spReversalPercentFullEnergy = 1.0f;
    float m_avoidReversalPercent = 0.0f; // chance to prefer moves that can't be reversed
    float m_idleAfterSpecial = 0.0f;
    float m_idleAfterStart = 0.0f;
    float m_chargeHoldTime = 0.0f; // most seconds for which the computer holds a charge
    float m_blockHoldTime = 0.5f;
    float parryAttemptPercent = 0.0f;
    float percentSpamExploitCounter = 0.0f; // chance to notice that the same attack is repeated
    float comboSpecialMovePercent = 0.0f;   // chance to lead into a special with a light attack
    // chance to prefer moves that start the fighter's own abilities, and to avoid those that start the opponent's
    float m_abilityDecisionPercent = 0.0f;
    float m_abilityOpportunityPercent = 0.0f;
};
