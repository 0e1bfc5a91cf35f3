// What influences prices besides the price list: products that cost more with each purchase, and countries grouped by
// what players there can pay.
#pragma once

#include "core/data/DataTable.h"
#include "shop/StoreKinds.h"

#include <string>
#include <vector>

struct PriceTier
{
    std::string TierName;
    bool isMultiplier = false;    // whether priceList contains factors for the product's own price, not prices
    std::vector<float> priceList; // the prices from the second purchase on; the last one applies to all later purchases

    float GetIndexCost(int index, float baseCost) const;
    void Describe(Fields& f);
};

struct CountryTier
{
    eTierOfCountry tier = eTierOfCountry::NONE;
    std::string Countries; // codes of the countries in this group: "US, CA"

    void Describe(Fields& f);
};

class PriceTables
{
public:
    /// The tables of the current store; loaded together with it.
    static const PriceTables& Current();
    void Load();

    /// Returns the price of `quantity` further pieces for a player who has bought `index` pieces already. If the group
    /// of prices doesn't exist, each piece costs `baseCost`.
    float GetIncrementalCost(const std::string& group, int index, int quantity, float baseCost) const;
    /// Returns the group of the country that has this code of two letters.
    eTierOfCountry GetContryTier(const std::string& countryCode) const;

private:
    DataTable<PriceTier> m_PriceTierLst{"StoreData/incrementalpricing.txt", "m_PriceTierLst"};
    DataTable<CountryTier> m_TiersArr{"StoreData/tieredcountry.txt", "m_TiersArr"};
};
