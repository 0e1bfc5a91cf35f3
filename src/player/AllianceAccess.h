// Whether the player may be in an alliance at all: the remote switch and his country decide it. Whoever has seen their
// page once keeps it.
#pragma once

namespace AllianceAccess {

bool IsAllowed();
/// The player has reached the level of alliances or looked at their page, in this version or an older one.
bool HasViewed();
void NoteView();

}
