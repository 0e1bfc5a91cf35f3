// Evaluates the modifiers of an ability in the current fight: whether their conditions hold, and which parameter the
// ability's effect gets.
#pragma once

#include "roster/abilities/eAbilityModifierTypes.h"

#include <optional>

class AbilityBase;
struct AbilityModifier;

struct ModifiedEffect
{
    bool isPlain = false; // a condition doesn't hold: most abilities then have their unmodified effect, or none
    float param = 0.0f;   // the parameter after the modifiers
    eOperatorType operatorType = eOperatorType::NONE;
    std::optional<float> least;
    std::optional<float> most;

    float Capped(float value) const;
};

namespace AbilityModifierRules {

/// Evaluates all modifiers of the ability, beginning with the parameter `param`. This may also start the seconds in
/// which hits count, or draw the ability that another one hides.
ModifiedEffect Evaluate(AbilityBase& ability, float param);
/// Applies one modifier to the effect so far. True if the modifiers after it needn't be evaluated.
bool Process(AbilityModifier& modifier, AbilityBase& ability, ModifiedEffect& effect);
/// Whether the modifier keeps the ability from starting. Only a modifier that asks for a team or a kind of fight, and
/// finds it in the current fight, lets the ability start.
bool KeepsFromStart(AbilityModifier& modifier, AbilityBase& ability);
/// Lets the ability's newest stack rest for some seconds, if a modifier says so.
void ArmCooldown(AbilityBase& ability);

}
