// Tells crash reports where in the game the player is. Main thread only.
#pragma once

#include <string>

namespace AnrContext {

/// From then on the scene that was loaded last is known.
void Start();
/// Each value reaches the reports once, with the one before it.
void Set(const std::string& key, const std::string& value);

inline void OnGameState(const std::string& state) { Set("zpl_game_state", state); }
inline void OnMenuState(const std::string& state) { Set("zpl_menu", state); }
inline void OnFightUIState(const std::string& state) { Set("zpl_fight_ui", state); }

}
