// Where the effect of a hit shows.
#pragma once

#include "engine/base/Enum.h"

enum class HitEffectSpawnPoint : int
{
    StrikingHurtBox,
    StrokeHitBox,
    InBetween
};
const EnumTable& NamesOf(HitEffectSpawnPoint);
