// One account fights on one device at a time: who is in an alliance takes a lock there for as long as his fight may
// last. Another device with the same account asks in vain meanwhile, and is told so.
//
//     IngameAccess::GetAccess(Bind(this, [this](bool mayFight) { ... }));
#pragma once

#include <functional>

namespace IngameAccess {

/// The answer always comes, at once where nobody needs a lock. Whoever asks again before that gets none of his own. The
/// player hears why he may not.
void GetAccess(std::function<void(bool mayFight)> callback);
/// The player is back from his fight, or was in one when the game ended. Also where none has come of his asking.
void ReleaseAccess();

}
