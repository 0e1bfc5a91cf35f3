// The colours of a map's open ways and nodes.
#pragma once

#include "engine/base/Color.h"
#include "modes/story/eStatus.h"

namespace NodeColors {

constexpr Color travelled{5 / 255.0f, 128 / 255.0f, 1 / 255.0f, 1.0f};
constexpr Color closed{128 / 255.0f, 21 / 255.0f, 19 / 255.0f, 1.0f};

/// Returns the colour of an open way or node; green if the player has come through there before.
constexpr Color Open(eStatus status, bool isTravelled)
{
    return isTravelled ? travelled : status == eStatus::INVALID ? closed : Color{1.0f, 1.0f, 1.0f, 1.0f};
}

}
