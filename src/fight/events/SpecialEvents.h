// The state of both fighters' specials.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Heap.h"

class Card;
enum class eButton : int;
enum class eMoveType : int;

struct SpecialEvents
{
    /// Raised when specials must be shown again: those of player 1, and those of player 2.
    [[clang::no_destroy]] static inline constinit Event<bool, bool> OnSpecialResetEvent;
    /// The button that reverses the running special, and for how many seconds; MAX: none any more.
    [[clang::no_destroy]] static inline constinit Event<eButton, float> OnSpecialReversalEvent;
    /// The special that can reverse the opponent's, and for how many seconds; null: none any more.
    [[clang::no_destroy]] static inline constinit Event<Ptr<Card>, float> OnDisplayReversalEvent;
    /// This device's player has requested a special or a charge that can't begin, for lack of energy or because the
    /// fighter is busy.
    [[clang::no_destroy]] static inline constinit Event<eButton> OnSpecialIgnoredEvent;
    enum class Failure
    {
        Missed,
        Blocked,
        Reversed,
        Interrupted // interrupted by a strike
    };
    /// A special of player 1 or 2 has failed, though it was paid for.
    [[clang::no_destroy]] static inline constinit Event<int, Failure> OnSpecialFailedEvent;
    /// Raises OnSpecialFailedEvent and shows a notice.
    static void TellFailed(int player, Failure failure);
    /// In a match between two devices: a press of this device's player has no effect.
    [[clang::no_destroy]] static inline constinit Event<eButton> OnPressLostEvent;
    /// Shows (true) or hides the specials of player 1 or 2; 0: those of both.
    [[clang::no_destroy]] static inline constinit Event<bool, int> OnSpecialShowEvent;
    // A kind of special is forbidden, or allowed again; true for player 1.
    [[clang::no_destroy]] static inline constinit Event<eMoveType, bool> OnDeactivateSPMove;
    [[clang::no_destroy]] static inline constinit Event<eMoveType, bool> OnActivateSPMove;
};
