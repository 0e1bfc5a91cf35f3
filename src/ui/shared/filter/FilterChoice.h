// What the player has chosen in a filter panel: the order of a list (FilterSortMap), and which entries stay in it
// (FilterTypeMap). The screen with the list keeps both.
#pragma once

#include "engine/base/NamedEnum.h"
#include "engine/base/OrderedMap.h"

#include <vector>

enum class eFilterMode : int
{
    SQUAD,        // the squad's list of wrestlers
    SQUAD_SELECT, // the list in the team builder
    INVENTORY,
    GACHA // the list of loot cases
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
    int Direction = 1; // 1: the highest value comes first; -1: the lowest
};

/// At most one entry is active, which decides the order of the list.
using FilterSortMap = OrderedMap<eFilterSort, FilterSortInfo>;
/// An entry stays in the list if it has one of the chosen values of each kind.
using FilterTypeMap = OrderedMap<eFilterType, std::vector<int>>;
