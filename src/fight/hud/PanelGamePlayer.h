// The names and the health of both fighters.
#pragma once

#include "engine/base/Event.h"

#include <string>

// At rest: the screen.
class PanelGamePlayer
{
public:
    // For player 1 when true.
    /// His name, and his health as a fraction.
    static Event<bool, const std::string&, float>& OnHealthInitEvent;
    /// A member of his team by index, and his health as a fraction.
    static Event<bool, int, float>& OnHealthDamageEvent;
    /// How much sooner he can be pinned.
    static Event<bool, float>& OnPinAdjustMultiplier;
    static Event<bool>& OnLadderResetEvent;
};
