// What a map costs an alliance: each further group of members that takes it in the same set pays the next price.
#pragma once

#include "social/alliance/AllianceWallet.h"

#include <vector>

struct MapCost
{
    eCurrency currency = eCurrency::None;
    std::vector<int64_t> cost;

    void Describe(Fields& f);
};

struct MapCosting
{
    int index = -1; // of the map
    std::vector<MapCost> costing;

    /// For one more group, where so many have it already.
    AllianceWallet::Price GetCost(int taken) const;
    /// For so many groups together.
    AllianceWallet::Price GetTotalCost(int mapsCount) const;
    void Describe(Fields& f);
};

/// Of all maps.
struct BattleGroupsCosting
{
    std::vector<MapCosting> costingData;

    static BattleGroupsCosting Load();
    /// Nothing for a map that isn't listed.
    AllianceWallet::Price GetTotalCost(int map, int mapsCount) const;
    AllianceWallet::Price GetCost(int map, int taken) const;
    void Describe(Fields& f);
};
