// The names and the health of both fighters.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Heap.h"

#include <string>

class AbilityBase;
enum class eAbilityTriggerType : int;

// At rest: the screen.
class PanelGamePlayer
{
public:
    // For player 1 when true.
    /// His name, and his health as a fraction.
    static Event<bool, const std::string&, float>& OnHealthInitEvent;
    /// A member of his team by index, what he has lost, his health as a fraction, and what is left of the health that
    /// an ability has given him.
    static Event<bool, int, int, float, float>& OnHealthDamageEvent;
    /// How much sooner he can be pinned.
    static Event<bool, float>& OnPinAdjustMultiplier;
    static Event<bool>& OnLadderResetEvent;
    /// What a hit took as a fraction, and whether nothing is left.
    static Event<float, bool>& OnLadderDamageEvent;

    // Abilities of player 1 or 2: one begins, has other stacks, is ended by something else, has grown.
    static Event<int, Ptr<AbilityBase>>& OnAbilityInitEvent;
    static Event<int, Ptr<AbilityBase>>& OnActiveAbilityUpdateEvent;
    static Event<int, Ptr<AbilityBase>>& OnAbilityEndEvent;
    static Event<int, Ptr<AbilityBase>, int>& OnAbilityPowerEvent;
    /// Health beyond the full one, for player 1 when true: how much there can be, and is. Then it is gone, for 1 or 2.
    static Event<bool, float, float>& OnAbilityHealthInitEvent;
    static Event<int>& OnAbilityHealthDisableEvent;
    /// Player 1 has done something that abilities wait for.
    static Event<eAbilityTriggerType>& OnPowerStatsActionAbilityTrigger;
};
