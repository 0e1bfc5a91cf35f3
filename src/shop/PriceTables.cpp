/*
 * Looks up two things that influence prices: what further pieces cost after earlier purchases, and
 * the tier of a country.
 */
#include "shop/PriceTables.h"

#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "shop/StoreDataManager.h"

void PriceTier::Describe(Fields& f) { MEMBERS(f, TierName, isMultiplier, priceList); }
void CountryTier::Describe(Fields& f) { MEMBERS(f, tier, Countries); }

float PriceTier::GetIndexCost(int index, float baseCost) const
{
    if (index < 1 || priceList.empty()) return baseCost;
    // Index 1 reads the first entry, and an index past the end reads the last one: with the prices
    // 10, 20, 30, index 2 costs 20 and index 7 costs 30.
    float price = priceList[std::min(static_cast<size_t>(index), priceList.size()) - 1];
    return isMultiplier ? price * baseCost : price;
}

void PriceTables::Load()
{
    m_PriceTierLst.Load();
    m_TiersArr.Load();
}

const PriceTables& PriceTables::Current() { return StoreDataManager::Current().prices; }

float PriceTables::GetIncrementalCost(const std::string& group, int index, int quantity, float baseCost) const
{
    const PriceTier* tier = group.empty() ? nullptr : m_PriceTierLst.Find(&PriceTier::TierName, group);
    float sum = 0.0f;
    // With those prices and a base cost of 5, three pieces from index 0 cost 5 + 10 + 20 = 35.
    for (int i = 0; i < quantity; ++i) sum += tier ? tier->GetIndexCost(index + i, baseCost) : baseCost;
    return sum;
}

eTierOfCountry PriceTables::GetContryTier(const std::string& countryCode) const
{
    std::string code = Text::ToLower(Text::Trim(countryCode));
    // Case and outer blanks don't matter. The first tier that lists the country wins; an unlisted
    // country gets DEFAULT.
    for (const CountryTier& tier : m_TiersArr)
        for (const std::string& country : Text::SplitWithoutEmpty(tier.Countries, ","))
            if (Text::ToLower(Text::Trim(country)) == code) return tier.tier;
    return eTierOfCountry::DEFAULT;
}
