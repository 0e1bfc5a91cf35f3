// What a box on a body meets.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(CollisionType, bodyCollider, hitCollider, noCollider, throwCollider)
