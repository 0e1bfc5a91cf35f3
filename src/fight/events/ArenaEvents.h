// What the arena answers: its big screen, its light and its props.
#pragma once

#include "engine/base/Color.h"
#include "engine/base/Event.h"

#include <string>

enum class eCardTier : int;
enum class eRarity : int;

struct ArenaEvents
{
    enum class BigScreenState : int
    {
        NONE,
        DEFAULT,
        PLAYER1_0,
        PLAYER1_1,
        PLAYER1_2,
        PLAYER2_0,
        PLAYER2_1,
        PLAYER2_2,
        REVERSAL1,
        REVERSAL2,
        TANDEMTAG,
        LADDER
    };

    /// A text, its colour, after how many seconds it comes, and for how many it stays.
    [[clang::no_destroy]] static inline constinit Event<const std::string&, Color, float, float>
        OnSetBigScreenTextEvent;
    /// What it shows of the fight; forced even when it shows that.
    [[clang::no_destroy]] static inline constinit Event<BigScreenState, bool> OnSetBigScreenEvent;
    /// The referee's count; 0: the pin is broken.
    [[clang::no_destroy]] static inline constinit Event<int> OnSetBigScreenCountEvent;
    /// A special begins, of a fighter of that rarity, or it is over.
    [[clang::no_destroy]] static inline constinit Event<bool, eRarity, eCardTier> OnSetSPMomentEvent;
    /// The big screen breaks, and stays so for the rest of the fight.
    [[clang::no_destroy]] static inline constinit Event<> OnBigScreenShatterEvent;
    /// A clip of what the rules put around the ring, or above it.
    [[clang::no_destroy]] static inline constinit Event<const std::string&> OnAnimateModifierEvent;
    /// One of the best moves is seen again behind the results.
    [[clang::no_destroy]] static inline constinit Event<> OnReplayMoveEvent;
    /// What ends a special moment.
    static void EndSpecialMoment();
};
