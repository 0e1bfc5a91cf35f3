// The moves with which a computer opponent counters each kind of move.
#pragma once

#include "fight/ai/WeightMatrix.h"

class MoveWeightMatrix : public WeightMatrix
{
public:
    MoveWeightMatrix() : WeightMatrix(NamesOf(eMoveType())) {}

    /// Draws a move that counters `move`; MAX if there is none.
    eMoveType GetMoveByHash(eMoveType move, bool isUnblockable, IRandomSource& random) const;

    /// How often light attacks are met by a block or a step back; likewise specials, below. From 0 to 1.
    float GetT2TBlockRate() const;
    float GetChargeParryRate() const;
    /// Sets the rate, in percent.
    void SetT2TBlockRate(float rate);
    void SetChargeParryRate(float rate);
    /// Multiplies the rate by the factor.
    void AdjustT2TBlockRate(float factor);
    void AdjustChargeParryRate(float factor);

private:
    float BlockRate(std::initializer_list<eMoveType> moves) const;
};
