// A match's result for others, such as a whole alliance, is sent to the servers as soon as the match is over. If the
// game's settings demand it, the results wait for the confirmation. If there is no answer, the player can try again or
// leave; the game then sends it later by itself.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Routine.h"

namespace ScoreInMatch {

enum class State : int
{
    Told, // the result has been sent, or there is none to send
    OnItsWay,
    Failed
};
/// Whether the result has been sent; set by the code that sends it.
inline State state = State::Told;
[[clang::no_destroy]] inline constinit Event<> OnTryAgain;

/// Waits until the result has been sent. `goesOn` is false if the player has left, and then no results are shown.
Routine WaitUntilSent(bool& goesOn);

enum class Tries : int
{
    Left,
    WithNetwork, // the player can only try again with a network
    UsedUp       // the player can only leave
};
/// Asks the player whether to send the result again.
Routine AskToTryAgain(bool& does, Tries tries);

}
