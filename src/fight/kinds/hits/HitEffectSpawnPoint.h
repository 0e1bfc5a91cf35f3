// Where the effect of a hit shows.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(HitEffectSpawnPoint, StrikingHurtBox, StrokeHitBox, InBetween)
