// How both fighters stand: their health, who of their teams is in the ring, and the meter of ladder matches.
#pragma once

#include "engine/base/Event.h"

#include <string>

struct HealthEvents
{
    // For player 1 when true.
    /// His name, and his health as a fraction.
    [[clang::no_destroy]] static inline constinit Event<bool, const std::string&, float> OnHealthInitEvent;
    /// A member of his team by index, what he has lost, his health as a fraction, and what is left of the health that
    /// an ability has given him.
    [[clang::no_destroy]] static inline constinit Event<bool, int, int, float, float> OnHealthDamageEvent;
    /// One of a team comes in, another one goes out, by index.
    [[clang::no_destroy]] static inline constinit Event<bool, int, int> OnTagCharacterEvent3v3;
};
