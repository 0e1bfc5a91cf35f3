// The health of a node's opponents whom several players fight.
#pragma once

class MapProgression;

namespace NodeHealth {

/// Returns the sum of all opponents' health; 0 if there is no fight.
int Full(MapProgression& map, int node);
float Left(MapProgression& map, int node);
/// Lowers the health of one opponent after another, but never takes all of it, since a member must win the fight for
/// the last part.
void Take(MapProgression& map, int node, int taken);

}
