// The state of both fighters: their health, the member in the ring, and the meter of ladder matches.
#pragma once

#include "engine/base/Event.h"

#include <string>

struct HealthEvents
{
    // In the events below, the first value is true for player 1.
    /// Raised with the fighter's name, and the health as a fraction, when a fighter's health is set up.
    [[clang::no_destroy]] static inline constinit Event<bool, const std::string&, float> OnHealthInitEvent;
    /// Raised when a fighter has lost health: the index of the team's member, the health lost, the health as a
    /// fraction, and what is left of the additional health that an ability has given.
    [[clang::no_destroy]] static inline constinit Event<bool, int, int, float, float> OnHealthDamageEvent;
    /// Raised when a member of the team comes in and another goes out, with the indices of both.
    [[clang::no_destroy]] static inline constinit Event<bool, int, int> OnTagCharacterEvent3v3;
};
