// Of all tasks in the player's many lists, the one that lacks least to its prize.
#pragma once

#include "screens/quests/PanelMenuTaskObject.h"

#include <optional>

struct NearestPrize
{
    TaskView task;
    std::function<void()> openList; // where it stands, and where the prize is collected

    /// Absent where nothing is left to be done. A prize that waits to be collected is the nearest.
    static std::optional<NearestPrize> Find();
};
