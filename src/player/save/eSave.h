// The sections of a player's save, one bit each. ALL stands for all of them and has a bit of its own.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eSave, NONE = 0, MY_PLAYER = 2, MY_CHARACTERS = 4, XP_LEVEL = 8, WALLET = 16, STORY_MODE = 32,
           PROGRESSION = 64, DAILY_REWARD = 128, ACHIEVEMENT = 256, ALLIANCE = 512, GIFT = 1024,
           EXISTING_EVENT_DATA = 2048, PENDING_REWARDS = 4096, COLLECTION_SYS_DATA = 8192, DAILY_QUEST_DATA = 16384,
           BEGINNER_QUEST_DATA = 32768, TALENT_PROGRESS_DATA = 65536, RTG_PROGRESS_DATA = 131072, ALL = 262144)

constexpr eSave operator|(eSave a, eSave b) { return static_cast<eSave>(static_cast<int>(a) | static_cast<int>(b)); }
constexpr bool Has(eSave sections, eSave one) { return (static_cast<int>(sections) & static_cast<int>(one)) != 0; }
