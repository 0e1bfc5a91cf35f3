// The place where the effect of a hit is shown.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(HitEffectSpawnPoint, StrikingHurtBox, StrokeHitBox, InBetween)
