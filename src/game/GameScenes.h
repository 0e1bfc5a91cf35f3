// The scenes of a game as a player knows it, from the program's first one to a fight.
#pragma once

inline constexpr const char* firstScene = "_Start";

void RegisterGameScenes();
