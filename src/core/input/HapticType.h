// How a device shakes in the player's hands.
#pragma once

#include "engine/base/Enum.h"

enum class HapticType : int
{
    SelectionChange,
    ImpactLight,
    ImpactMedium,
    ImpactHeavy,
    Success,
    Warning,
    Failure,
    None
};
const EnumTable& NamesOf(HapticType);
