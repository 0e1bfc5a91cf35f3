// The computer fights in the player's place, in modes with many fights on their ways. Each remembers what he has chosen
// there, for as long as the game runs.
#pragma once

enum class eGameMode : int;

namespace AutoPlay {

bool CheckValidPlayerBotMode(eGameMode mode);
bool IsPlayerBotActive();
/// Elsewhere he always fights himself.
void TogglePlayerAI(bool isOn);
/// As it was chosen for that mode.
void SetPlayerBotFromMode(eGameMode mode);
void ToggleModePlayerBot(eGameMode mode, bool isOn);

}
