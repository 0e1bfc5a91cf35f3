// The kinds of loot cases. Their names are also keys of their texts.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(GachaType, HOURLY, DAILY, STORY_SHARDS, EVENT_SHARDS, VERSUS_SHARDS, ALLIANCE_SHARDS,
           MAIN_EVENT, // loot cases that the store sells
           PREMIUM_SHARDS = 11, FTUE1 = 13, FTUE2, HOURLY_UPGRADED = 1191, DAILY_UPGRADED, DAILY_QUEST_SHARDS1 = 1555,
           DAILY_QUEST_SHARDS2, DAILY_QUEST_SHARDS3, // cases that are assembled from the shards of daily tasks
           RANDOM1068 = 1844,
           CHAMPIONS_SHARED = 2001,              // loot case that opens with keys
           COLLECTION_TORVEL, COLLECTION_SKELDA, // loot cases with wrestlers of one show
           PICKER_STYLE, CHOICE_WRESTLERS, MAX = 2781)
