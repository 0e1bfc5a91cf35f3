// What a match has brought to others, to a whole alliance for example, is told to the servers as soon as it is over.
// Where the game's makers want it, the results wait until they know it. Where no answer comes, the player may try again
// or leave: the game tells it later by itself.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Routine.h"

namespace ScoreInMatch {

enum class State : int
{
    Told, // or there is nothing to tell
    OnItsWay,
    Failed
};
/// Kept by whoever tells it.
inline State state = State::Told;
[[clang::no_destroy]] inline constinit Event<> OnTryAgain;

/// False: he has left, and sees no results.
Routine Wait(bool& goesOn);

enum class Tries : int
{
    Left,
    WithNetwork, // he can't try before there is one
    UsedUp       // he can only leave
};
/// The server doesn't know it yet.
Routine AskToTryAgain(bool& does, Tries tries);

}
