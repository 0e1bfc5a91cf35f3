// The short notices of a fight.
#pragma once

#include "engine/base/Event.h"

#include <string>

// At rest: the screen.
class PanelGameNotification
{
public:
    // On the side of player 1 or 2, for so many seconds.
    static Event<int, const std::string&, float>& OnUpdateActionEvent;
    static Event<int, const std::string&, float>& OnUpdateMoveEvent;
    static Event<const std::string&, float>& OnUpdateTalentActionEvent;
    /// What a hit took from player 1 or 2, and whether it was critical.
    static Event<int, int, bool>& OnUpdateDamageEvent;
    /// The hits in a row of both players.
    static Event<int, int>& OnUpdateComboEvent;
    /// All notices go.
    static Event<>& OnUpdateResetEvent;
};
