// What a newcomer gets: tasks from his first lesson on, and his calendar once he knows how to play.
#pragma once

namespace FirstWeek {

/// What he does in his lessons counts, too.
void GiveTasks();
/// With two wrestlers where he has none yet.
void Begin();

}
