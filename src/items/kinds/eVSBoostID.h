// Boosts for versus fights.
#pragma once

#include "engine/base/NamedEnum.h"

// The order matters: `VersusBoostBase::GetBoostTier` derives tiers from these numbers.
NAMED_ENUM(eVSBoostID, NONE, VS_BOOST_1, VS_BOOST_2, VS_BOOST_3, VS_BOOST_4, VS_BOOST_5, VS_BOOST_6, VS_BOOST_7,
           VS_BOOST_8, VS_BOOST_9, MAX)
