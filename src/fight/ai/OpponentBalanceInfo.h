// A behaviour of the computer opponent: the value of each habit at the lowest difficulty and at the highest. Chances go
// from 0 to 1, times are in seconds.
#pragma once

#include "fight/kinds/eAIMatrix.h"
#include "roster/kinds/eAiBalanceInfo.h"

#include <string>

class Fields;

struct OpponentBalanceInfo
{
    eAiBalanceInfo m_key = eAiBalanceInfo::NONE;
    bool m_DEBUG_disableAllDecisions = false;
    bool m_DEBUG_disableMakeDecisions = false;
    bool m_DEBUG_disableCounterDecisions = false;
    bool m_DEBUG_disableReactionDecisions = false;
    eAICounterMatrix m_matrixCounterEasy = eAICounterMatrix::Normal_Easy;
    eAICounterMatrix m_matrixCounterHard = eAICounterMatrix::Normal_Hard;
    eAIDecisionMatrix m_matrixDecisionEasy = eAIDecisionMatrix::Normal_Easy;
    eAIDecisionMatrix m_matrixDecisionHard = eAIDecisionMatrix::Normal_Hard;
    float m_decisionFrequencyEasy = 0.0f; // seconds between two attacks that aren't reactions
    float m_decisionFrequencyVarianceEasy = 0.0f;
    float m_decisionFrequencyHard = 0.0f;
    float m_decisionFrequencyVarianceHard = 0.0f;
    float m_counterDelayVarianceEasy = 0.0f;
    float m_counterDelayVarianceHard = 0.0f;
    float m_spAttemptProbabilityEasy = 0.0f; // chance to try a special before any other attack
    float m_spAttemptProbabilityHard = 0.0f;
    float m_spReversalProbabilityEasy = 0.0f;
    float m_spReversalProbabilityHard = 0.0f;
    float m_idleAfterSpecialEasy = 0.0f;
    float m_idleAfterSpecialHard = 0.0f;
    float m_idleAfterStartEasy = 0.0f;
    float m_idleAfterStartHard = 0.0f;
    float m_chargeHoldTimeEasy = 0.0f;
    float m_chargeHoldTimeHard = 0.0f;
    float m_blockHoldTimeEasy = 0.0f;
    float m_blockHoldTimeHard = 0.0f;
    float m_avoidReversalPercentEasy = 0.0f; // chance to avoid moves that the opponent could reverse
    float m_avoidReversalPercentHard = 0.0f;
    float m_spReversalPercentFullEasy = 0.0f; // chance to reverse with full energy
    float m_spReversalPercentFullHard = 0.0f;
    // chance to prefer moves that start the fighter's own abilities, and to avoid those that start the opponent's
    float m_abilityDecisionPercent = 0.0f;
    // chance to follow a success with the move that an ability makes stronger, or else with one that starts an ability
    float m_abilityOpportunityPercent = 0.0f;
    float m_parryAttemptPercentEasy = 0.0f;
    float m_parryAttemptPercentHard = 0.0f;
    float m_percentSpamExploitCounterEasy = 0.0f; // chance to notice that the same attack is repeated
    float m_percentSpamExploitCounterHard = 0.0f;
    float m_comboSpecialMoveEasy = 0.0f; // chance to lead into a special with a light attack
    float m_comboSpecialMoveHard = 0.0f;

    std::string matrixCounterEasy() const { return CounterName(m_matrixCounterEasy); }
    std::string matrixCounterHard() const { return CounterName(m_matrixCounterHard); }
    std::string matrixDecisionEasy() const { return DecisionName(m_matrixDecisionEasy); }
    std::string matrixDecisionHard() const { return DecisionName(m_matrixDecisionHard); }

    void Describe(Fields& f);

private:
    static std::string CounterName(eAICounterMatrix matrix);
    static std::string DecisionName(eAIDecisionMatrix matrix);
};
