// A complete price list. Some items have variants for certain groups of players, the cohorts.
#pragma once

#include "services/pricing/PricingItem.h"

#include <vector>

struct PricingItemCollection
{
    static constexpr const char* forEverybody = "0";

    std::vector<int> userCohortIds; // the groups to which this player belongs, the best one first
    double serverItemVersion = 0.0;
    bool isError = false;
    // whether the list contains only changes to the one that is stored on this device
    bool shouldMergeWithLocalData = false;
    std::map<std::string, std::map<std::string, PricingItem>> items; // items by name, and their variants by cohort

    bool IsValid() const { return !isError && !items.empty(); }
    /// Returns the item's variant for this player; null if there is none.
    PricingItem* GetItem(const std::string& itemName);
    /// Takes over the items, the version and the cohorts of the newer list.
    void Merge(PricingItemCollection newer);

    void Describe(Fields& f);
};
