// What the analytics vendor hears of matches, wrestlers and loot cases, with a name for each value.
#pragma once

namespace ZOZEvent {

/// From now on it follows the game by itself.
void Start();

}
