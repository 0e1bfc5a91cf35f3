// The scenes of the whole game, from the first one of the program to a fight.
#pragma once

inline constexpr const char* firstScene = "_Start";

void RegisterGameScenes();
