// What an ability's modifiers say in the current fight. Code that applies the ability's effect evaluates each stack of
// conditions at once, and gets the resulting parameter.
#pragma once

#include "roster/abilities/eAbilityModifierTypes.h"

#include <optional>

class AbilityBase;
struct AbilityModifier;

struct ModifiedEffect
{
    bool isPlain = false; // a condition doesn't hold, so most abilities have their plain effect, or none
    float param = 0.0f;   // the parameter after the modifiers
    eOperatorType operatorType = eOperatorType::NONE;
    std::optional<float> least;
    std::optional<float> most;

    float Capped(float value) const;
};

namespace AbilityModifierRules {

/// Evaluates all modifiers, beginning with `param`. This may start a time in which hits count, or draw the ability that
/// another one hides behind.
ModifiedEffect Evaluate(AbilityBase& ability, float param);
/// Applies one modifier to the effect so far. False if the modifier decides nothing.
bool Process(AbilityModifier& modifier, AbilityBase& ability, ModifiedEffect& effect);
/// Whether the modifier keeps the ability from starting: it asks for another team or kind of fight than this one, or
/// for neither.
bool KeepsFromStart(AbilityModifier& modifier, AbilityBase& ability);
/// Lets the newest stack rest for a while, if a modifier says so.
void ArmCooldown(AbilityBase& ability);

}
