// Opens the player's loot cases before his eyes.
#pragma once

enum class GachaType : int;

namespace LootClaim {

/// False where he has none of that kind that opens.
bool Show(GachaType type);
/// As many as the game opens in a row.
bool ShowAll();

}
