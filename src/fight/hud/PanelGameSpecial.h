// The specials that a player can choose, and the energy they cost.
#pragma once

#include "engine/base/Event.h"

enum class eMoveType : int;

// At rest: the screen.
class PanelGameSpecial
{
public:
    /// Whether player 1's are shown anew, and player 2's.
    static Event<bool, bool>& OnSpecialResetEvent;
    static Event<bool, int>& OnSpecialShowEvent;
    // A kind of special can't be played, and can again; for player 1 when true.
    static Event<eMoveType, bool>& OnDeactivateSPMove;
    static Event<eMoveType, bool>& OnActivateSPMove;
};
