// An item that the store sells: its prices by currency, the quantity, and how it is presented.
#pragma once

#include "engine/base/Enum.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>

class Fields;

class PricingItem
{
public:
    /// Returns the price in this currency, whose name may be in upper or lower case. 0 if the item isn't sold for it.
    double GetPrice(std::string_view currencyName) const;
    /// Returns the price, rounded down to a whole number.
    int GetPrice_Int(std::string_view currencyName) const;
    template <class Currency>
        requires std::is_enum_v<Currency>
    double GetPrice(Currency currency) const
    {
        return GetPrice(EnumText(currency));
    }
    template <class Currency>
        requires std::is_enum_v<Currency>
    int GetPrice_Int(Currency currency) const
    {
        return GetPrice_Int(EnumText(currency));
    }
    void SetPrice(std::string currencyName, double price);

    /// Returns one of the item's additional texts by its name; empty if there is none.
    std::string GetExtra(std::string_view name) const;
    void SetExtra(std::string name, std::string value);
    /// Returns one of the item's additional texts "Extra_1" to "Extra_11".
    std::string GetExtra(int number) const { return GetExtra("Extra_" + std::to_string(number)); }

    void Describe(Fields& f);

    std::string categoryName;
    std::string itemName; // the name by which the item was last looked up
    std::string discountAmount;
    bool isNewItem = false;
    bool isHotSale = false;
    bool isOnSale = false;
    bool isDiscounted = false;
    int quantity = 0;
    int itemOrder = 0;
    std::string currencies; // prices by currency, as a JSON text
    std::string extras;     // additional texts by name, as a JSON text

private:
    using Prices = std::map<std::string, double, std::less<>>;
    using Extras = std::map<std::string, std::string, std::less<>>;
    // Returns the prices by currency. Their text is converted at the first call.
    Prices& CurrenciesDict() const;
    Extras& ExtrasDict() const;
    mutable std::optional<Prices> m_currenciesDict;
    mutable std::optional<Extras> m_extrasDict;
};
