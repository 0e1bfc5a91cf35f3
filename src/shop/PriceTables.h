// What shapes prices besides the price list: products that become dearer each time, and countries by what players there
// can pay.
#pragma once

#include "core/data/DataTable.h"
#include "shop/StoreKinds.h"

#include <string>
#include <vector>

struct PriceTier
{
    std::string TierName;
    bool isMultiplier = false;    // of the first price
    std::vector<float> priceList; // from the second purchase on; the last one stays

    float GetIndexCost(int index, float baseCost) const;
    void Describe(Fields& f);
};

struct CountryTier
{
    eTierOfCountry tier = eTierOfCountry::NONE;
    std::string Countries; // "US, CA"

    void Describe(Fields& f);
};

class PriceTables
{
public:
    /// Of the store: read with it.
    static const PriceTables& Current();
    void Load();

    /// Of so many more for somebody who has bought that many. Without such a group, each costs the same.
    float GetIncrementalCost(const std::string& group, int index, int quantity, float baseCost) const;
    /// Of two letters.
    eTierOfCountry GetContryTier(const std::string& countryCode) const;

private:
    DataTable<PriceTier> m_PriceTierLst{"StoreData/incrementalpricing.txt", "m_PriceTierLst"};
    DataTable<CountryTier> m_TiersArr{"StoreData/tieredcountry.txt", "m_TiersArr"};
};
