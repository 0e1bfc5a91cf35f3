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

/// Returns the members of a JSON object that was received as text. The text is only read at the first call.
template <class Map, class Read> static Map& Unpacked(std::optional<Map>& map, const std::string& text, Read read)
{
    if (map) return *map;
    map.emplace();
    Result<Json> json = Json::Parse(text.empty() ? "{}" : text);
    if (!json) Debug::LogFormat("PricingItem->>Exception: {0}", json.Error());
    for (const auto& [key, value] : json ? json->AllMembers() : Json::Members()) (*map)[key] = read(value);
    return *map;
}

PricingItem::Prices& PricingItem::CurrenciesDict() const
{
    auto read = [](const Json& value) { return Convert::ToDouble(value).value_or(0.0); };
    return Unpacked(m_currenciesDict, currencies, read);
}
PricingItem::Extras& PricingItem::ExtrasDict() const { return Unpacked(m_extrasDict, extras, Convert::ToText); }

/// Returns the value that the map has for this key. The key is looked up as it is written, then in lower case, then in
/// upper case.
template <class Map> static typename Map::mapped_type FindValue(const Map& map, std::string_view key)
{
    auto found = map.find(key);
    if (found == map.end()) found = map.find(Text::ToLower(key));
    if (found == map.end()) found = map.find(Text::ToUpper(key));
    return found == map.end() ? typename Map::mapped_type{} : found->second;
}

double PricingItem::GetPrice(std::string_view currencyName) const { return FindValue(CurrenciesDict(), currencyName); }
int PricingItem::GetPrice_Int(std::string_view currencyName) const { return Json(GetPrice(currencyName)).Int(); }
void PricingItem::SetPrice(std::string currencyName, double price)
{
    CurrenciesDict()[std::move(currencyName)] = price;
}
std::string PricingItem::GetExtra(std::string_view name) const { return FindValue(ExtrasDict(), name); }
void PricingItem::SetExtra(std::string name, std::string value) { ExtrasDict()[std::move(name)] = std::move(value); }
