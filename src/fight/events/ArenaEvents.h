// Events of a fight to which the arena reacts with its big screen, its light and its props.
#pragma once

#include "engine/base/Color.h"
#include "engine/base/Event.h"
#include "engine/base/Math.h"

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
        REVERSAL1, // the opponent has reversed a special
        REVERSAL2, // the player at this device has
        TANDEMTAG,
        LADDER
    };

    /// Shows a text: on the big screen before and after the fight, on the HUD while it runs. Passes the text, its
    /// colour, the seconds until it appears, and those until it goes.
    [[clang::no_destroy]] static inline constinit Event<const std::string&, Color, float, float>
        OnSetBigScreenTextEvent;
    /// Changes the picture on the big screen. With true it begins again even if it is shown already.
    [[clang::no_destroy]] static inline constinit Event<BigScreenState, bool> OnSetBigScreenEvent;
    /// Shows a number: of the count-down on the big screen, or of the referee's count on the HUD; 0: the pin is broken.
    [[clang::no_destroy]] static inline constinit Event<int> OnSetBigScreenCountEvent;
    /// Raised when a special of a fighter of that rarity begins (true) or is over.
    [[clang::no_destroy]] static inline constinit Event<bool, eRarity, eCardTier> OnSetSPMomentEvent;
    /// Raised when player 1 or 2 begins a super, with its name. The opponent may still reverse it.
    [[clang::no_destroy]] static inline constinit Event<int, const std::string&> OnSuperEvent;
    /// Raised when a super (1) or a signature (0.5) has thrown a fighter on the mat, with the place in the world.
    [[clang::no_destroy]] static inline constinit Event<Vec3, float> OnGreatFallEvent;
    /// Raised when the big screen breaks; it stays so for the rest of the fight.
    [[clang::no_destroy]] static inline constinit Event<> OnBigScreenShatterEvent;
    /// Lets the match's props, such as the briefcase above the ring, play the clip with this name.
    [[clang::no_destroy]] static inline constinit Event<const std::string&> OnAnimateModifierEvent;
    /// Raised when one of the best moves is shown again behind the results.
    [[clang::no_destroy]] static inline constinit Event<> OnReplayMoveEvent;
    /// Raises the event that ends a special's moment.
    static void EndSpecialMoment();
};
