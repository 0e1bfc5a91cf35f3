// Makes sure that an account fights on one device at a time. A player in an alliance takes a lock there for the longest
// time that a fight may last. Meanwhile, other devices with the same account are refused and tell the player so.
//
//     IngameAccess::GetAccess(Bind(this, [this](bool mayFight) { ... }));
#pragma once

#include <functional>

namespace IngameAccess {

/// Always calls back, at once if no lock is needed. Further calls before that are ignored. If the player may not fight,
/// a message tells why.
void GetAccess(std::function<void(bool mayFight)> callback);
/// Called after a fight, and at the start if the game ended in one. May also be called if the lock wasn't granted.
void ReleaseAccess();

}
