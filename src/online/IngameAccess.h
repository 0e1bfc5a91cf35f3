// Makes sure that an account fights on one device at a time. A player in an alliance takes a lock there for the longest
// time that a fight may last. Until it is released, other devices with the same account can't fight, and tell the
// player why.
//
//     IngameAccess::GetAccess(Bind(this, [this](bool mayFight) { ... }));
#pragma once

#include <functional>

namespace IngameAccess {

/// Asks whether the player may fight; if not, a message tells why. Always calls back, at once if no lock is needed.
/// Calls that are made while one still waits for its callback are ignored.
void GetAccess(std::function<void(bool mayFight)> callback);
/// Releases the lock, if there is one. Called after a fight, and at the start if the game ended during one.
void ReleaseAccess();

}
