// The state of both fighters: their health, the member in the ring, and the meter of ladder matches.
#pragma once

#include "engine/base/Event.h"

#include <string>

struct HealthEvents
{
    // The first value is true for player 1.
    /// The fighter's name, and the health as a fraction.
    [[clang::no_destroy]] static inline constinit Event<bool, const std::string&, float> OnHealthInitEvent;
    /// The index of the team's member, the health lost, the health as a fraction, and the rest of the additional health
    /// that an ability has given.
    [[clang::no_destroy]] static inline constinit Event<bool, int, int, float, float> OnHealthDamageEvent;
    /// A member of the team comes in and another goes out, by index.
    [[clang::no_destroy]] static inline constinit Event<bool, int, int> OnTagCharacterEvent3v3;
};
