// The prices of maps for an alliance. Each further group that plays the same map in a set costs the next price of the
// list.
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
    int index = -1; // index of the map
    std::vector<MapCost> costing;

    /// Returns what the alliance pays for giving this map to one more battle group, if `taken` groups have it already.
    AllianceWallet::Price GetCost(int taken) const;
    /// Returns the price for this many groups together.
    AllianceWallet::Price GetTotalCost(int mapsCount) const;
    void Describe(Fields& f);
};

/// The prices of all maps.
struct BattleGroupsCosting
{
    std::vector<MapCosting> costingData;

    static BattleGroupsCosting Load();
    /// Returns the price of the map for this many groups together; empty if the map isn't listed.
    AllianceWallet::Price GetTotalCost(int map, int mapsCount) const;
    AllianceWallet::Price GetCost(int map, int taken) const;
    void Describe(Fields& f);
};
