// One ability of a fighter on the screen.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Heap.h"

class AbilityBase;

// At rest: the widget.
class PanelGamePlayerAbilityObject
{
public:
    /// Whether it glows, and for how many seconds.
    static Event<bool, Ptr<AbilityBase>, bool, bool, float>& OnPassiveGlowConditionsMet;
};
