// What the player has chosen in a filter panel. The screen with the list keeps both maps.
#pragma once

#include "engine/base/NamedEnum.h"
#include "engine/base/OrderedMap.h"

#include <vector>

enum class eFilterMode : int
{
    SQUAD,        // the squad
    SQUAD_SELECT, // the team builder
    INVENTORY,
    GACHA // loot cases
};

enum class eFilterSort : int
{
    LEVEL,
    RANK,
    RATING,
    TIER, // for wrestlers: their stars
    TYPE
};

NAMED_ENUM(eFilterType, NONE, CLASS, TIER,
           TYPE, // for wrestlers: their shows
           GENDER, FEATURED, SEARCH)

struct FilterSortInfo
{
    bool Active = false;
    int Direction = 1; // -1: the lowest first
};

/// At most one entry is active, which decides the order of the list.
using FilterSortMap = OrderedMap<eFilterSort, FilterSortInfo>;
/// An entry stays in the list if it has one of the chosen values of each kind.
using FilterTypeMap = OrderedMap<eFilterType, std::vector<int>>;
