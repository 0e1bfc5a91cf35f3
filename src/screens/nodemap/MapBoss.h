// Whoever waits at the end of a map: the cards of difficulties, seasons and chapters show him.
#pragma once

class EpisodeDifficulty;
class Picture;

namespace MapBoss {

/// Nobody where the map has no fight, or the roster doesn't know him. Null for no map.
void Show(Picture& where, EpisodeDifficulty* map);

}
