// What the player has chosen in a filter panel. The screen whose list it is keeps both maps.
#pragma once

#include "engine/base/NamedEnum.h"
#include "engine/base/OrderedMap.h"

#include <vector>

enum class eFilterMode : int
{
    SQUAD,        // the roster
    SQUAD_SELECT, // the team builder
    INVENTORY,
    GACHA // loot cases
};

enum class eFilterSort : int
{
    LEVEL,
    RANK,
    RATING,
    TIER, // of wrestlers: their stars
    TYPE
};

NAMED_ENUM(eFilterType, NONE, CLASS, TIER,
           TYPE, // of wrestlers: their shows
           GENDER, FEATURED, SEARCH)

struct FilterSortInfo
{
    bool Active = false;
    int Direction = 1; // -1: the lowest first
};

/// At most one is active: the list has its order.
using FilterSortMap = OrderedMap<eFilterSort, FilterSortInfo>;
/// Something stays in the list that has one of the chosen values of each kind.
using FilterTypeMap = OrderedMap<eFilterType, std::vector<int>>;
