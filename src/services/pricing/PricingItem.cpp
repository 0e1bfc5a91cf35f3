#include "services/pricing/PricingItem.h"

#include "engine/data/JsonRecords.h"
#include "engine/data/Text.h"
#include "services/logging/Debug.h"
#include "services/utilities/Convert.h"

void PricingItem::Describe(Fields& f)
{
    MEMBERS(f, categoryName, discountAmount, isNewItem);
    f("isHotSale", isHotSale).Key("isHotSell");
    f("isOnSale", isOnSale).Key("isOnSell");
    MEMBERS(f, isDiscounted, quantity, itemOrder, currencies, extras);
    SKIPPED(f, itemName, m_currenciesDict, m_extrasDict);
}

/// The members of a JSON object that came as a text.
template <class Map, class Read> static void Unpack(const std::string& text, std::optional<Map>& map, Read read)
{
    if (map) return;
    map.emplace();
    if (text.empty()) return;
    Result<Json> json = Json::Parse(text);
    if (!json) return Debug::LogFormat("PricingItem->>Exception: {0}", json.Error());
    for (const auto& [key, value] : json->AllMembers()) (*map)[key] = read(value);
}

/// As written, else in lower case, else in upper case.
template <class Map> static typename Map::mapped_type Look(const Map& map, std::string_view key)
{
    auto found = map.find(key);
    if (found == map.end()) found = map.find(Text::ToLower(key));
    if (found == map.end()) found = map.find(Text::ToUpper(key));
    return found == map.end() ? typename Map::mapped_type{} : found->second;
}

double PricingItem::GetPrice(std::string_view currencyName) const
{
    Unpack(currencies, m_currenciesDict, [](const Json& value) { return Convert::ToDouble(value).value_or(0.0); });
    return Look(*m_currenciesDict, currencyName);
}

std::string PricingItem::GetExtra(std::string_view name) const
{
    Unpack(extras, m_extrasDict, [](const Json& value) { return value.IsNull() ? "" : Convert::ToText(value); });
    return Look(*m_extrasDict, name);
}
