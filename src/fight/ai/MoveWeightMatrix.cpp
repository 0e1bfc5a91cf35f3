/*
 * Chooses the computer's answer to an attack and measures or changes how often that answer is a
 * block. Each attack has a row of weighted answers, which drawing, measuring and changing all
 * share, so a changed weight affects the next draw. The Set functions overwrite the weights of a
 * whole row, while the Adjust functions first measure the present share of blocks and then rewrite
 * only the blocking answers.
 */
#include "fight/ai/MoveWeightMatrix.h"

namespace {

constexpr float leastWeight = 1.0f; // moves with a smaller weight are never chosen
constexpr eMoveType lightAttacks[] = {eMoveType::TAP, eMoveType::SWIPE};

bool IsBlock(eMoveType move) { return move == eMoveType::BLOCK || move == eMoveType::DASH_BACKWARD; }

/// Returns `rate` times `factor` in percent, rounded down.
float Part(float rate, float factor) { return static_cast<float>(static_cast<int>(rate * factor * 100.0f)); }

}

eMoveType MoveWeightMatrix::GetMoveByHash(eMoveType move, bool isUnblockable, IRandomSource& random) const
{
    const eMoveType row = isUnblockable ? eMoveType::UNBLOCKABLE : move;
    return Draw(AnswersTo(static_cast<int>(row)), leastWeight, random);
}

float MoveWeightMatrix::BlockRate(std::initializer_list<eMoveType> moves) const
{
    float total = 0.0f, blocks = 0.0f;
    for (eMoveType move : moves)
        for (const MoveWeightContainer& answer : AnswersTo(static_cast<int>(move))) {
            // Answers too light to be drawn are left out of the total as well, so that the rate
            // matches what Draw can choose. Weights of 30 for BLOCK, 20 for DASH_BACKWARD and 50
            // for IDLE give 0.5.
            if (answer.m_weight < leastWeight) continue;
            total += answer.m_weight;
            if (IsBlock(answer.m_moveClass)) blocks += answer.m_weight;
        }
    return total > 0.0f ? blocks / total : 0.0f;
}

float MoveWeightMatrix::GetT2TBlockRate() const { return BlockRate({eMoveType::TAP, eMoveType::SWIPE}); }
float MoveWeightMatrix::GetChargeParryRate() const { return BlockRate({eMoveType::SPECIAL_MOVE}); }

void MoveWeightMatrix::SetT2TBlockRate(float rate)
{
    for (eMoveType attack : lightAttacks) {
        Answers* answers = Row(static_cast<int>(attack));
        if (!answers) continue;
        // The two blocking moves share the rate: 60 gives 30 to each and 40 to IDLE. Other answers
        // get 0 and are no longer drawn.
        for (MoveWeightContainer& answer : *answers)
            answer.m_weight = answer.m_moveClass == eMoveType::IDLE ? 100.0f - rate
                              : IsBlock(answer.m_moveClass)         ? rate / 2.0f
                                                                    : 0.0f;
    }
}

void MoveWeightMatrix::SetChargeParryRate(float rate)
{
    if (Answers* answers = Row(static_cast<int>(eMoveType::SPECIAL_MOVE)))
        for (MoveWeightContainer& answer : *answers)
            answer.m_weight = answer.m_moveClass == eMoveType::BLOCK ? rate : 0.0f;
}

void MoveWeightMatrix::AdjustT2TBlockRate(float factor)
{
    for (eMoveType attack : lightAttacks) {
        // The share must be measured before the loop overwrites the weights it is based on. A
        // share of 0.5 and a factor of 0.5 make 25, so each blocking move gets 12.5.
        const float weight = Part(BlockRate({attack}), factor) / 2.0f;
        if (Answers* answers = Row(static_cast<int>(attack)))
            for (MoveWeightContainer& answer : *answers)
                if (IsBlock(answer.m_moveClass)) answer.m_weight = weight;
    }
}

void MoveWeightMatrix::AdjustChargeParryRate(float factor)
{
    const float weight = Part(GetChargeParryRate(), factor);
    if (Answers* answers = Row(static_cast<int>(eMoveType::SPECIAL_MOVE)))
        for (MoveWeightContainer& answer : *answers)
            if (answer.m_moveClass == eMoveType::BLOCK) answer.m_weight = weight;
}
