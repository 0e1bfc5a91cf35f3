// A made-up player with a few wrestlers and items, for examples of popups.
#pragma once

class PlayerData;

/// In a running game, this is the real player, without changes.
PlayerData& MadeUpPlayer();
