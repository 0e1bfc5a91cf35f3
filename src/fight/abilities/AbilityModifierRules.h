// What the modifiers of an ability say in the fight as it is. Whoever applies the ability's effect asks for each stack
// of conditions at once, and gets the parameter that comes of them.
#pragma once

#include "roster/abilities/eAbilityModifierTypes.h"

#include <optional>

class AbilityBase;
struct AbilityModifier;

struct ModifiedEffect
{
    bool isPlain = false; // a condition doesn't hold: most abilities then have their plain effect, or none
    float param = 0.0f;   // of the modifiers
    eOperatorType operatorType = eOperatorType::NONE;
    std::optional<float> least;
    std::optional<float> most;

    float Capped(float value) const;
};

namespace AbilityModifierRules {

/// Beginning with that parameter. It may open a time in which hits count, or draw the ability that another hides
/// behind.
ModifiedEffect Evaluate(AbilityBase& ability, float param);
/// One modifier by itself, on the effect so far. False where it decides nothing.
bool Process(AbilityModifier& modifier, AbilityBase& ability, ModifiedEffect& effect);
/// True where the modifier asks for a team or a kind of fight, and this is another one; and where it asks for neither.
bool KeepsFromStart(AbilityModifier& modifier, AbilityBase& ability);
/// The newest stack rests for a while, where a modifier says so.
void ArmCooldown(AbilityBase& ability);

}
