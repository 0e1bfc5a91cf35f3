// A made-up player with a few wrestlers and items, so that popups can be looked at without a running game.
#pragma once

class PlayerData;

/// Returns the made-up player; in a running game, the real player, unchanged.
PlayerData& MadeUpPlayer();
