// The ladders of ranks that characters climb.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eRankConfigName, None, RankConfig_Star_1, RankConfig_Star_2, RankConfig_Star_3, RankConfig_Star_4,
           RankConfig_Hero, RankConfig_Star_5, RankConfig_Star_6, RankConfig_Star_7, RankConfig_RisingStar)
