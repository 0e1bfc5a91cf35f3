// The player whom examples of popups show: he has a few wrestlers and things.
#pragma once

class PlayerData;

/// In a running game, its own player as he is.
PlayerData& MadeUpPlayer();
