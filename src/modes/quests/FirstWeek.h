// What new players get: tasks from the first lesson on, and their calendar once they know how to play.
#pragma once

namespace FirstWeek {

/// Gives the player the beginners' tasks, so that the lessons already count for them.
void GiveTasks();
/// Gives a new player everything to begin with: two wrestlers if they have none yet, hourly loot cases, the beginners'
/// calendar, and the beginners' tasks.
void Begin();

}
