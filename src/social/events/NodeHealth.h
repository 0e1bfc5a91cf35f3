// The health of a node's opponents whom several players fight.
#pragma once

class MapProgression;

namespace NodeHealth {

/// Returns the sum of all opponents' health; 0 if there is no fight.
int Full(MapProgression& map, int node);
float Left(MapProgression& map, int node);
/// Takes health from one opponent after another, but never all of it: the last part must be won in a fight.
void Take(MapProgression& map, int node, int taken);

}
