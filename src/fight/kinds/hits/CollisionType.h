// The kinds of collisions that a box on a body takes part in.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(CollisionType, bodyCollider, hitCollider, noCollider, throwCollider)
