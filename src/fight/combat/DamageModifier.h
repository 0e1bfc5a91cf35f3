// Changes the initial damage of the hits that a fighter takes, such as the shield of a partner's assist. Belongs to the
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
    float EndTime = 0.0f;                    // when the change ends, in seconds of the fight's clock; 0: never
    std::vector<eBasicMoveType> AnyOneMoves; // the kinds of moves whose damage is changed; empty: all

    bool IsValid() const;
    bool IsMatched(eBasicMoveType move) const;
    float Apply(float damage) const;

    void Describe(Fields& f);
};
