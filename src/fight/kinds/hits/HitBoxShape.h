// The shape of a box on a body.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(HitBoxShape, circle, rectangle)
