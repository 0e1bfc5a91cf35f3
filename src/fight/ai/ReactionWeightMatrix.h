// What a computer opponent does next, by what has just happened.
#pragma once

#include "fight/ai/WeightMatrix.h"
#include "fight/kinds/eAiCustEnum.h"

class ReactionWeightMatrix : public WeightMatrix
{
public:
    ReactionWeightMatrix() : WeightMatrix(NamesOf(eAiCustEnum())) {}

    /// Draws what the computer does in the situation; MAX if the matrix has no answer to it.
    eMoveType GetMoveByHash(eAiCustEnum situation, IRandomSource& random) const
    {
        constexpr float anyWeight = 1e-6f;
        return Draw(AnswersTo(static_cast<int>(situation)), anyWeight, random);
    }
};
