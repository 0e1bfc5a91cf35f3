// What the specials of both fighters can do just now.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Heap.h"

class Card;
enum class eButton : int;
enum class eMoveType : int;

struct SpecialEvents
{
    /// Whether player 1's are shown anew, and player 2's.
    [[clang::no_destroy]] static inline constinit Event<bool, bool> OnSpecialResetEvent;
    /// Which button turns the running special round, and for how many seconds; MAX: none any more.
    [[clang::no_destroy]] static inline constinit Event<eButton, float> OnSpecialReversalEvent;
    /// The special that can turn the opponent's round, and for how many seconds; absent: none any more.
    [[clang::no_destroy]] static inline constinit Event<Ptr<Card>, float> OnDisplayReversalEvent;
    /// The player at this device has asked for one, or for a charge, that doesn't begin: it isn't paid for, or he is
    /// held up.
    [[clang::no_destroy]] static inline constinit Event<eButton> OnSpecialIgnoredEvent;
    enum class Failure
    {
        Missed,
        Blocked,
        Reversed,
        Interrupted // by a strike
    };
    /// One of player 1 or 2 has come to nothing, though it was paid for.
    [[clang::no_destroy]] static inline constinit Event<int, Failure> OnSpecialFailedEvent;
    /// And a notice says so.
    static void TellFailed(int player, Failure failure);
    /// Nothing comes of what the player at this device has pressed, in a match between two.
    [[clang::no_destroy]] static inline constinit Event<eButton> OnPressLostEvent;
    /// Of player 1 or 2; 0: both.
    [[clang::no_destroy]] static inline constinit Event<bool, int> OnSpecialShowEvent;
    // A kind of special can't be played, and can again; for player 1 when true.
    [[clang::no_destroy]] static inline constinit Event<eMoveType, bool> OnDeactivateSPMove;
    [[clang::no_destroy]] static inline constinit Event<eMoveType, bool> OnActivateSPMove;
};
