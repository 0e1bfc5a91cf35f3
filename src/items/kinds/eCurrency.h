// The currencies in which the player has money and things have prices.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eCurrency, None = -1, Gold, Cash, Hustle, MatchChips, InApp, Respect, Reward, Special, Special2, Special3,
           Special4, Special5, Special6, Currency1, Max)
