/*
 * Decides whether a change of damage still holds and fits a move, and calculates its result;
 * `Apply` tests neither, so call `IsMatched` first.
 */
#include "fight/combat/DamageModifier.h"

#include "determinism/services/Det.h"
#include "engine/base/Contains.h"
#include "engine/base/Fields.h"

#include <algorithm>

bool DamageModifier::IsValid() const
{
    // `None` and `Max` only mark the ends of the list and are refused. A modifier stops counting
    // at the very moment of `EndTime`, not after it.
    return Operation > eOperation::None && Operation < eOperation::Max &&
           (EndTime <= 0.0f || Det::Clock().Time() < EndTime);
}

bool DamageModifier::IsMatched(eBasicMoveType move) const
{
    return IsValid() && (AnyOneMoves.empty() || Contains(AnyOneMoves, move));
}

float DamageModifier::Apply(float damage) const
{
    switch (Operation) {
    case eOperation::Add:
        return damage + Value;
    case eOperation::Sub:
        return std::max(damage - Value, 0.0f); // never below 0, since a shield doesn't heal
    case eOperation::Mul:
        return damage * Value;
    case eOperation::Set:
        return Value;
    default:
        return damage;
    }
}

void DamageModifier::Describe(Fields& f) { MEMBERS(f, Operation, Value, EndTime, AnyOneMoves); }
