/*
 * Turns the matrix kinds of a balance row into the names of the matrices, and lists the members of
 * such a row for a Fields object. Counter and decision matrices follow one naming scheme and
 * differ only in the word put into the name.
 */
#include "fight/ai/OpponentBalanceInfo.h"

#include "engine/base/Fields.h"

namespace {

/// Returns the name of a matrix, such as "ai_Normal_CounterEasy", "ai_PerfectCounter" or "ai_Class_Brawler_Counter".
std::string NameOf(eAIMatrix matrix, const std::string& kind)
{
    // Values outside the enum fall back to the easy normal matrix, so a name always results.
    if (matrix < eAIMatrix::Normal_Easy || matrix >= eAIMatrix::MAX) matrix = eAIMatrix::Normal_Easy;
    if (matrix == eAIMatrix::Perfect_Easy || matrix == eAIMatrix::Perfect_Hard) return "ai_Perfect" + kind;
    if (matrix == eAIMatrix::Test) return "ai_Test" + kind;
    std::string name = EnumText(matrix);
    // This relies on the class matrices standing last in the enum. They have no easy and hard
    // forms, so the kind goes at the end.
    if (matrix >= eAIMatrix::AI_Class_Brawler) return "ai_" + name.substr(3) + "_" + kind;
    if (name.starts_with("AI_")) name.erase(0, 3);
    // The kind goes in front of the last part: "Normal_Easy" is split after the underscore and
    // becomes "ai_Normal_CounterEasy".
    const size_t end = name.rfind('_');
    return "ai_" + name.substr(0, end + 1) + kind + name.substr(end + 1);
}

}

std::string OpponentBalanceInfo::CounterName(eAICounterMatrix matrix) { return NameOf(matrix, "Counter"); }
std::string OpponentBalanceInfo::DecisionName(eAIDecisionMatrix matrix) { return NameOf(matrix, "Decision"); }

void OpponentBalanceInfo::Describe(Fields& f)
{
    // A new setting must be added here too, since only the members named in this list are passed
    // to `f`.
    MEMBERS(f, m_key, m_DEBUG_disableAllDecisions, m_DEBUG_disableMakeDecisions, m_DEBUG_disableCounterDecisions,
            m_DEBUG_disableReactionDecisions, m_matrixCounterEasy, m_matrixCounterHard, m_matrixDecisionEasy,
            m_matrixDecisionHard, m_decisionFrequencyEasy, m_decisionFrequencyVarianceEasy, m_decisionFrequencyHard,
            m_decisionFrequencyVarianceHard, m_counterDelayVarianceEasy, m_counterDelayVarianceHard,
            m_spAttemptProbabilityEasy, m_spAttemptProbabilityHard, m_spReversalProbabilityEasy,
            m_spReversalProbabilityHard, m_idleAfterSpecialEasy, m_idleAfterSpecialHard, m_idleAfterStartEasy,
            m_idleAfterStartHard, m_chargeHoldTimeEasy, m_chargeHoldTimeHard, m_blockHoldTimeEasy, m_blockHoldTimeHard,
            m_avoidReversalPercentEasy, m_avoidReversalPercentHard, m_spReversalPercentFullEasy,
            m_spReversalPercentFullHard, m_abilityDecisionPercent, m_abilityOpportunityPercent,
            m_parryAttemptPercentEasy, m_parryAttemptPercentHard, m_percentSpamExploitCounterEasy,
            m_percentSpamExploitCounterHard, m_comboSpecialMoveEasy, m_comboSpecialMoveHard);
}
