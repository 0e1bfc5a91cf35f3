// The money of a clan, which its members have put together, by currency.
#pragma once

#include "engine/base/OrderedMap.h"

#include <string>

struct VXGroupWallet;

class QV_ClanWallet
{
public:
    std::string clanName, clanID;
    OrderedMap<std::string, double> currencies{{"QV_currency", 0.0}};

    /// Copies the backend's balances; currencies that it doesn't mention stay unchanged. Does nothing if the group is
    /// no clan.
    void CopyFrom(const VXGroupWallet& wallet);
    /// Returns the balance; 0 if the clan doesn't have the currency.
    double GetValue(const std::string& currency) const;
    void AddNewCurrency(const std::string& currency, float value); // At rest: a clan that gets money in a new currency
};
