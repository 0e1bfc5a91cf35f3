// The mode of a fight.
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eGameMode, NONE, STORY_MODE, PVE_EVENT, PVP_DEFENSE, PVP_EVENT, PVP_RIVAL, QUEST, ALLIANCE_DEFENSE,
           ALLIANCE_EVENT, ALLIANCE_RIVAL, PVP_SEASONS, ALLIANCE_SEASONS, ALLIANCE_WAR, ALLIANCE_WAR_SEASONS,
           COLLECTION, PVP_RAID, CAMPAIGN_EVENT, VEXHOLD, ROAD_TO_GLORY, TRAINING, LOCAL_MULTIPLAYER, MAX)

/// Whether the mode is an event with a map of fights.
constexpr bool IsEventOnMap(eGameMode mode)
{
    using enum eGameMode;
    return mode == PVE_EVENT || mode == CAMPAIGN_EVENT || mode == ROAD_TO_GLORY || mode == ALLIANCE_EVENT;
}

/// Whether the members of an alliance fight together on a map: in an event, or in a war.
constexpr bool IsOfAlliance(eGameMode mode)
{
    return mode == eGameMode::ALLIANCE_EVENT || mode == eGameMode::ALLIANCE_WAR;
}
