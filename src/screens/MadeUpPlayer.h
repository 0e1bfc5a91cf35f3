// A made-up player with a few wrestlers and items, for examples of popups.
#pragma once

class PlayerData;

/// Returns the made-up player; in a running game, the real player, unchanged.
PlayerData& MadeUpPlayer();
