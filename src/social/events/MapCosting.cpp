/*
 * Looks up what an alliance pays for giving a map to its battle groups. The prices are read from a
 * data file, searched by the map's index, and then added up over a range of the price list. A
 * single further group and several groups together use the same sum, with different ranges.
 */
#include "social/events/MapCosting.h"

#include "core/data/iCDNEngineJSON.h"
#include "engine/base/Fields.h"

#include <algorithm>

/// Adds up the prices in the lists, from index `from` up to, but not including, index `to`. If a currency has several
/// lists, only the first one counts.
static AllianceWallet::Price SumOf(const std::vector<MapCost>& costing, int from, int to)
{
    AllianceWallet::Price price;
    for (const MapCost& each : costing) {
        if (each.currency == eCurrency::None || price.contains(each.currency)) continue;
        int64_t sum = 0;
        // The range is cut to the list, so indexes outside it add nothing. With the prices 0, 100
        // and 200, the range from 0 to 2 gives 100.
        for (int i = std::max(from, 0); i < std::min(to, static_cast<int>(each.cost.size())); ++i)
            sum += each.cost[static_cast<size_t>(i)];
        // A currency in which nothing is to be paid gets no entry, so an empty price means that
        // the map is free.
        if (sum > 0) price[each.currency] = static_cast<int>(sum);
    }
    return price;
}

// The range holds just the index `taken`: if two groups have the map already, the third price of
// the list applies.
AllianceWallet::Price MapCosting::GetCost(int taken) const { return SumOf(costing, taken, taken + 1); }
AllianceWallet::Price MapCosting::GetTotalCost(int mapsCount) const { return SumOf(costing, 0, mapsCount); }

BattleGroupsCosting BattleGroupsCosting::Load()
{
    // Starts with an empty list, for which both lookups return an empty price.
    BattleGroupsCosting prices;
    (void)iCDNEngineJSON().GetObject("Alliance/AllianceBattleGroupsCostingData.txt", prices);
    return prices;
}

static const MapCosting* CostingOf(const std::vector<MapCosting>& prices, int map)
{
    // Returns the first entry with this index. The pointer leads into `prices`, so it is valid
    // only as long as that list isn't changed.
    const auto found = std::ranges::find(prices, map, &MapCosting::index);
    return found == prices.end() ? nullptr : &*found;
}

AllianceWallet::Price BattleGroupsCosting::GetTotalCost(int map, int mapsCount) const
{
    const MapCosting* costing = CostingOf(costingData, map);
    return costing ? costing->GetTotalCost(mapsCount) : AllianceWallet::Price();
}

AllianceWallet::Price BattleGroupsCosting::GetCost(int map, int taken) const
{
    const MapCosting* costing = CostingOf(costingData, map);
    return costing ? costing->GetCost(taken) : AllianceWallet::Price();
}

void MapCost::Describe(Fields& f) { MEMBERS(f, currency, cost); }
void MapCosting::Describe(Fields& f) { MEMBERS(f, index, costing); }
void BattleGroupsCosting::Describe(Fields& f) { MEMBERS(f, costingData); }
