// The computer fights in the player's place, in modes with many fights on a map. The choice is kept for each mode as
// long as the game runs, and is applied when a match begins.
#pragma once

enum class eGameMode : int;

namespace AutoPlay {

bool CheckValidPlayerBotMode(eGameMode mode);
bool IsPlayerBotActive(eGameMode mode);
/// Whether the computer has fought for the player in this match, even if only for a while.
bool DidUsePlayerBot();
/// Why the player can't switch to the computer during a match, as the key of a text; null if it is possible. To switch
/// in the ring, the player needs a pass and some experience; a player who chose the computer before the match can
/// always switch.
const char* ObstacleInRing();
/// Sets whether the computer plays for the player in this mode. Takes effect at once, also in the running match. Modes
/// without this choice ignore it.
void TogglePlayerAI(eGameMode mode, bool isOn);
/// Must be called when a match begins.
void BeginMatch();

}
