// Whether the player may use alliances at all, which depends on the remote switch and the player's country. Players who
// have once opened the page of alliances may always use them.
#pragma once

namespace AllianceAccess {

bool IsAllowed();
/// Whether the player has reached the level for alliances or opened their page, in this version or an older one.
bool HasViewed();
void NoteView();

}
