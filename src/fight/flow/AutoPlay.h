// The computer fights in the player's place, in modes with many fights on their ways. Each remembers what he has chosen
// there, for as long as the game runs, and is asked when a match begins.
#pragma once

enum class eGameMode : int;

namespace AutoPlay {

bool CheckValidPlayerBotMode(eGameMode mode);
bool IsPlayerBotActive(eGameMode mode);
/// Why he can't switch in the ring, by the key of a text; null where he can. It takes a pass and some experience to
/// begin with it there; whoever has done so before the match can always take over.
const char* ObstacleInRing();
/// From now on, in the running match too. Elsewhere he always fights himself.
void TogglePlayerAI(eGameMode mode, bool isOn);

}
