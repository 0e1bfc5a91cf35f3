// A made-up player with a few wrestlers and items, so that popups can be looked at without a running game.
#pragma once

class PlayerData;

/// Returns a player with a few wrestlers and items, for tools and tests that show a popup without starting the game. In
/// a running game, returns the real player, unchanged.
PlayerData& MadeUpPlayer();
