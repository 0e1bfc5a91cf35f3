// The short notices of a fight.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Heap.h"

#include <string>

class AbilityBase;
enum class eAbilityCategoryType : int;
enum class eCharacterNames : int;

// At rest: the screen.
class PanelGameNotification
{
public:
    // On the side of player 1 or 2, for so many seconds.
    static Event<int, const std::string&, float>& OnUpdateActionEvent;
    static Event<int, const std::string&, float>& OnUpdateMoveEvent;
    static Event<const std::string&, float>& OnUpdateTalentActionEvent;
    /// What a hit took from player 1 or 2, and whether it was critical.
    static Event<int, int, bool>& OnUpdateDamageEvent;
    /// The hits in a row of both players.
    static Event<int, int>& OnUpdateComboEvent;
    /// An ability that works on player 1 or 2, whose it is, and for how many seconds it is shown.
    static Event<int, eCharacterNames, Ptr<AbilityBase>, float>& OnUpdateAbilityEvent;
    /// Player 1 or 2 has lost his abilities of a category. NONE: all debuffs; MAX: all buffs.
    static Event<int, eAbilityCategoryType>& OnRemoveAbilityEvent;
    /// All notices go.
    static Event<>& OnUpdateResetEvent;
};
