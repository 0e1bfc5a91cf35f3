// Tells crash reports where in the game the player is. Main thread only.
#pragma once

#include <string>

namespace AnrContext {

/// Records the name of each loaded scene from now on.
void Start();
/// Sets a value that crash reports contain, together with its previous one.
void Set(const std::string& key, const std::string& value);

inline void OnGameState(const std::string& state) { Set("zpl_game_state", state); }
inline void OnMenuState(const std::string& state) { Set("zpl_menu", state); }
inline void OnFightUIState(const std::string& state) { Set("zpl_fight_ui", state); }

}
