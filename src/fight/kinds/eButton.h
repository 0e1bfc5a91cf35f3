// What a player can do in a fight, by button, key or gesture. A fighter's move map says which move follows.
#pragma once

#include "engine/base/NamedEnum.h"

#include <algorithm>

NAMED_ENUM(eButton, RIGHT_SWIPE, TAP, MOVE_1, MOVE_2, MOVE_3, CHARGE, DUMMY_1, BLOCK, DASH_BACK, DASH_FORWARD,
           RIGHT_SWIPE_FAR, DASH_FORWARD_FAR, TAUNT, TAG, MAX)

/// The buttons of the super, the signature and the special.
constexpr eButton specialButtons[] = {eButton::MOVE_1, eButton::MOVE_2, eButton::MOVE_3};
constexpr bool IsSpecial(eButton button)
{
    return std::ranges::find(specialButtons, button) != std::end(specialButtons);
}
