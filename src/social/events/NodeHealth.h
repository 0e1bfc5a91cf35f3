// The health of a node's opponents whom several players fight.
#pragma once

class EpisodeDifficulty;
class MapProgression;
class ModeProgression;

namespace NodeHealth {

/// Returns the sum of all opponents' health; 0 if there is no fight.
int FullHealth(MapProgression& map, int node);
/// Returns their health as the map says it. The mode may make them stronger; null if it doesn't.
int FullHealth(EpisodeDifficulty& written, int node, const ModeProgression* mode = nullptr);
float RemainingHealth(MapProgression& map, int node);
/// Returns the most points that a member can win at a node of this map. It is rounded up generously, since it only
/// limits what other games have written. The mode may make the opponents stronger; null if it doesn't.
int MostPoints(const EpisodeDifficulty& written, int node, const ModeProgression* mode = nullptr);
/// Sets the opponents' health to what is left after the damage of all players together (`taken`), one opponent after
/// another. None loses all of it, since a member must win the fight for the last part.
void ApplyDamage(MapProgression& map, int node, int taken);
}
