// What opens a link to the next move.
#pragma once

#include "engine/base/Enum.h"

enum class LinkType : int
{
    HitConfirm,
    CounterMove,
    NoConditions,
    Distance
};
const EnumTable& NamesOf(LinkType);
