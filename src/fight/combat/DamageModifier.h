// Changes what a fighter's coming hits begin with, such as the shield that a partner's assist gives him. A value of his
// health manager.
#pragma once

#include "fight/kinds/eBasicMoveType.h"

#include <vector>

class Fields;

struct DamageModifier
{
    enum class eOperation : int
    {
        None,
        Add,
        Sub,
        Mul,
        Set,
        Max
    };

    eOperation Operation = eOperation::None;
    float Value = 0.0f;
    float EndTime = 0.0f;                    // seconds of the fight's clock; 0: none
    std::vector<eBasicMoveType> AnyOneMoves; // empty: every move

    bool IsValid() const;
    bool IsMatched(eBasicMoveType move) const;
    float Apply(float damage) const;

    void Describe(Fields& f);
};
