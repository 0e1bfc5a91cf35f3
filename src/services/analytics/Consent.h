// Whether the player agrees that data about them is sent. One answer applies to analytics, adverts, attribution,
// experiments and personal offers: all code that sends such data must ask here first.
// At rest: the player's age range, which some phones tell; a desktop doesn't. Some phones also ask about tracking
// themselves; here only the game asks. No remote variable can agree for the player, in any country.
#pragma once

#include "engine/base/Event.h"

namespace Consent {

enum class Answer : int
{
    None, // the player wasn't asked, or hasn't answered yet
    Yes,
    No
};

Answer Get();
/// Returns whether the player has agreed. Data about the player may only leave the device if this is true.
inline bool IsGiven() { return Get() == Answer::Yes; }
/// Stores the player's answer among their data on this device. The player may change it at any time.
void Set(Answer answer);

/// True once a service has an address to send data to. Before that, the player isn't asked.
inline bool isNeeded = false;

/// Raised when the player has answered or has changed the answer, and when another player with another answer has come.
[[clang::no_destroy]] inline constinit Event<Answer> OnChanged;

}
