// The state of both fighters' specials.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Heap.h"

class Card;
enum class eButton : int;
enum class eMoveType : int;
enum class eRefusal : int;

struct SpecialEvents
{
    /// Raised when specials must be shown again. The values tell whether those of player 1, and those of player 2.
    [[clang::no_destroy]] static inline constinit Event<bool, bool> OnSpecialResetEvent;
    /// Raised with the button that reverses the running special, and for how many seconds it does; MAX: no button any
    /// more.
    [[clang::no_destroy]] static inline constinit Event<eButton, float> OnSpecialReversalEvent;
    /// Raised when the player can reverse the opponent's special. The first value is the card that does it, the second
    /// one the seconds in which it can be played. A null card means that the chance is over.
    // At rest: nothing listens to this event yet
    [[clang::no_destroy]] static inline constinit Event<Ptr<Card>, float> OnDisplayReversalEvent;
    enum class Failure
    {
        Missed,
        Blocked,
        Reversed,
        Interrupted // interrupted by a strike
    };
    /// Raised when a special of player 1 or 2 has failed, though it was paid for.
    [[clang::no_destroy]] static inline constinit Event<int, Failure> OnSpecialFailedEvent;
    /// Raises OnSpecialFailedEvent and shows a notice.
    static void RaiseFailed(int player, Failure failure);
    /// Raised with the reason when a press of this device's player has no effect.
    [[clang::no_destroy]] static inline constinit Event<eButton, eRefusal> OnPressLostEvent;
    /// Shows (true) or hides the specials of player 1 or 2; 0: those of both.
    [[clang::no_destroy]] static inline constinit Event<bool, int> OnSpecialShowEvent;
    // Raised when a kind of special is forbidden for player 1 (true) or 2.
    [[clang::no_destroy]] static inline constinit Event<eMoveType, bool> OnDeactivateSPMove;
    [[clang::no_destroy]] static inline constinit Event<eMoveType, bool> OnActivateSPMove;
};
