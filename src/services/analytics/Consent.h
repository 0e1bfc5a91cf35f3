// Whether the player agrees that anything is told of him. One answer holds for reports of what he does, adverts, where
// he came from, experiments and offers made for him: whoever sends such things asks here first.
#pragma once

#include "engine/base/Event.h"

namespace Consent {

enum class Answer : int
{
    None, // he wasn't asked, or hasn't answered yet
    Yes,
    No
};

Answer Get();
/// Only after a yes does anything leave the device.
inline bool IsGiven() { return Get() == Answer::Yes; }
/// Kept on the device. He may change his mind at any time.
void Set(Answer answer);

/// Set by whoever has an address to tell something to. Until then nobody needs to be asked.
inline bool isNeeded = false;

/// The player has answered, or answered otherwise than before.
[[clang::no_destroy]] inline constinit Event<Answer> OnChanged;

}
