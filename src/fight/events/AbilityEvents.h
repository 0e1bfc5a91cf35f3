// What becomes of the fighters' abilities while a fight runs.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Heap.h"

class AbilityBase;
enum class eAbilityTriggerType : int;

struct AbilityEvents
{
    // Abilities of player 1 or 2: one begins, has other stacks, is ended by something else, has grown.
    [[clang::no_destroy]] static inline constinit Event<int, Ptr<AbilityBase>> OnAbilityInitEvent;
    [[clang::no_destroy]] static inline constinit Event<int, Ptr<AbilityBase>> OnActiveAbilityUpdateEvent;
    [[clang::no_destroy]] static inline constinit Event<int, Ptr<AbilityBase>> OnAbilityEndEvent;
    [[clang::no_destroy]] static inline constinit Event<int, Ptr<AbilityBase>, int> OnAbilityPowerEvent;
    /// An icon of the left side, 1, or the right one, 2, has gone.
    [[clang::no_destroy]] static inline constinit Event<int> OnAbilityRefreshEvent;
    /// A passive ability takes effect: whether it glows, whether it goes on, and flashes, and for how many seconds.
    [[clang::no_destroy]] static inline constinit Event<bool, Ptr<AbilityBase>, bool, bool, float>
        OnPassiveGlowConditionsMet;
    /// Health beyond the full one, for player 1 when true: how much there can be, and is. Then it is gone, for 1 or 2.
    [[clang::no_destroy]] static inline constinit Event<bool, float, float> OnAbilityHealthInitEvent;
    [[clang::no_destroy]] static inline constinit Event<int> OnAbilityHealthDisableEvent;
    /// Player 1 has done something that abilities wait for.
    [[clang::no_destroy]] static inline constinit Event<eAbilityTriggerType> OnPowerStatsActionAbilityTrigger;
    /// Player 1 has struck so many times in a row that his manager takes note.
    [[clang::no_destroy]] static inline constinit Event<> OnPowerStatsActionTrigger;
};
