// The moves with which a computer opponent counters each kind of move.
#pragma once

#include "fight/ai/WeightMatrix.h"

class MoveWeightMatrix : public WeightMatrix
{
public:
    MoveWeightMatrix() : WeightMatrix(NamesOf(eMoveType())) {}

    /// Draws a move that counters `move`; MAX if there is none.
    eMoveType GetMoveByHash(eMoveType move, bool isUnblockable, IRandomSource& random) const;

    /// Returns how often the computer meets light attacks with a block or a step back, from 0 to 1. The function below
    /// does so for specials.
    float GetT2TBlockRate() const;
    float GetChargeParryRate() const;
    /// Sets how often the computer meets light attacks with a block or a step back, in percent.
    void SetT2TBlockRate(float rate);
    void SetChargeParryRate(float rate);
    /// Multiplies the rate at which the computer blocks light attacks by the factor.
    void AdjustT2TBlockRate(float factor);
    void AdjustChargeParryRate(float factor);

private:
    float BlockRate(std::initializer_list<eMoveType> moves) const;
};
