// Whether the player may use alliances at all, which depends on the remote switch and the player's country. Players who
// have once opened the page of alliances may always use them.
#pragma once

namespace AllianceAccess {

bool IsAllowed();
/// Whether the game's part for alliances has been unlocked for this player: by reaching its level, or by opening the
/// page of alliances once, even in an older version.
bool HasViewed();
void MarkAsViewed();
}
