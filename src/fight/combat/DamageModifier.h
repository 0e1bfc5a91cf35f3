// Changes the initial damage of a fighter's coming hits, such as the shield of a partner's assist. Belongs to the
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
    std::vector<eBasicMoveType> AnyOneMoves; // the moves that it changes; empty: every move

    bool IsValid() const;
    bool IsMatched(eBasicMoveType move) const;
    float Apply(float damage) const;

    void Describe(Fields& f);
};
