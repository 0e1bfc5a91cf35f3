// The grades that a team manager can reach.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eTeamManagerRank, NONE = -1, BRONZE, SILVER, GOLD, PLATINUM, DIAMOND)
