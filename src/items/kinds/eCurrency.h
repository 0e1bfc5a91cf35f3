// What the wallet holds and things cost.
#pragma once

#include "engine/base/Enum.h"

enum class eCurrency : int
{
    None = -1,
    Gold,
    Cash,
    Hustle,
    MatchChips,
    InApp,
    Respect,
    Reward,
    Special,
    Special2,
    Special3,
    Special4,
    Special5,
    Special6,
    Currency1,
    Max
};
const EnumTable& NamesOf(eCurrency);
