// Finds the task that is nearest to its prize, among all lists of tasks.
#pragma once

#include "screens/quests/PanelMenuTaskObject.h"

#include <optional>

struct NearestPrize
{
    TaskView task;
    std::function<void()> openList; // opens the task's list, where the prize can be collected

    /// Returns the task that is nearest to its prize; absent if no task is left. A task whose prize can be collected
    /// counts as the nearest.
    static std::optional<NearestPrize> Find();
};
