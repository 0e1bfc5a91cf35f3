// What is left of a node's opponents, of whom others take some, too.
#pragma once

class MapProgression;

namespace NodeHealth {

/// Of all of them together; 0 without a fight.
int Full(MapProgression& map, int node);
float Left(MapProgression& map, int node);
/// From one after the other. Nobody loses all of it like that: somebody has to beat him.
void Take(MapProgression& map, int node, int taken);

}
