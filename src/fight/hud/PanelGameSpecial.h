// The specials that a player can choose, and the energy they cost.
#pragma once

#include "engine/base/Event.h"

// At rest: the screen.
class PanelGameSpecial
{
public:
    /// Whether player 1's are shown anew, and player 2's.
    static Event<bool, bool>& OnSpecialResetEvent;
    static Event<bool, int>& OnSpecialShowEvent;
};
