// Evaluates the modifiers of an ability in the current fight: whether their conditions hold, and which parameter the
// ability's effect gets.
#pragma once

#include "roster/abilities/eAbilityModifierTypes.h"

#include <optional>

class AbilityBase;
struct AbilityModifier;

struct ModifiedEffect
{
    // true if a modifier's condition doesn't hold; depending on its kind, the ability then has its usual effect or none
    bool isPlain = false;
    float param = 0.0f; // the ability's parameter, as the modifiers have changed it
    eOperatorType operatorType = eOperatorType::NONE;
    std::optional<float> least;
    std::optional<float> most;

    float Capped(float value) const;
};

namespace AbilityModifierRules {

/// Evaluates all modifiers of the ability, beginning with the parameter `param`. Modifiers may also have lasting
/// effects: one starts the time in which the fighter's hits are counted, another gives the fighter a further ability,
/// which is drawn and kept secret.
ModifiedEffect Evaluate(AbilityBase& ability, float param);
/// Applies one modifier to the effect so far. True if the modifiers after it needn't be evaluated.
bool Process(AbilityModifier& modifier, AbilityBase& ability, ModifiedEffect& effect);
/// Returns false if the modifier asks for a team or a kind of fight, and the current fight has it: then the ability may
/// start. Returns true for all other modifiers.
bool KeepsFromStart(AbilityModifier& modifier, AbilityBase& ability);
/// Lets the ability's newest stack rest for some seconds, if a modifier says so.
void StartCooldown(AbilityBase& ability);
}
