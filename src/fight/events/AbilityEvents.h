// What becomes of the fighters' abilities while a fight runs.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Heap.h"

class AbilityBase;
enum class eAbilityTriggerType : int;

struct AbilityEvents
{
    // The first event is raised when an ability of player 1 or 2 begins. The next ones: its number of stacks has
    // changed; it was ended before its time was over; its strength has changed.
    [[clang::no_destroy]] static inline constinit Event<int, Ptr<AbilityBase>> OnAbilityInitEvent;
    [[clang::no_destroy]] static inline constinit Event<int, Ptr<AbilityBase>> OnActiveAbilityUpdateEvent;
    [[clang::no_destroy]] static inline constinit Event<int, Ptr<AbilityBase>> OnAbilityEndEvent;
    [[clang::no_destroy]] static inline constinit Event<int, Ptr<AbilityBase>, int> OnAbilityPowerEvent;
    /// Raised when an ability's icon has disappeared on the left side (1) or the right side (2).
    [[clang::no_destroy]] static inline constinit Event<int> OnAbilityRefreshEvent;
    /// Raised when a passive ability takes effect. The arguments: whether its icon glows, the ability, whether the icon
    /// stays lit, whether it flashes, and for how many seconds.
    [[clang::no_destroy]] static inline constinit Event<bool, Ptr<AbilityBase>, bool, bool, float>
        OnPassiveGlowConditionsMet;
    /// Raised when an ability gives player 1 (true) or 2 additional health, with the maximum and the current amount.
    /// The event below tells that player 1 or 2 has lost all of it.
    [[clang::no_destroy]] static inline constinit Event<bool, float, float> OnAbilityHealthInitEvent;
    [[clang::no_destroy]] static inline constinit Event<int> OnAbilityHealthDisableEvent;
    /// Raised when player 1 has done something that abilities wait for.
    [[clang::no_destroy]] static inline constinit Event<eAbilityTriggerType> OnPowerStatsActionAbilityTrigger;
    /// Raised when this device's player has struck often enough in a row to get points for the manager's power.
    [[clang::no_destroy]] static inline constinit Event<> OnPowerStatsActionTrigger;
};
