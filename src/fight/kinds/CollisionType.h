// What a box on a body meets.
#pragma once

#include "engine/base/Enum.h"

enum class CollisionType : int
{
    bodyCollider,
    hitCollider,
    noCollider,
    throwCollider
};
const EnumTable& NamesOf(CollisionType);
