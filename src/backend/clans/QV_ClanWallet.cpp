#include "backend/clans/QV_ClanWallet.h"

#include "backend/client/groups/VXClan.h"

void QV_ClanWallet::CopyFrom(const VXGroupWallet& wallet)
{
    const auto* clan = dynamic_cast<const VXClan*>(wallet.parent);
    if (!clan) return;
    clanID = clan->id;
    clanName = clan->name;
    for (const auto& [currency, value] : wallet.currencies) currencies[currency] = value;
}

double QV_ClanWallet::GetValue(const std::string& currency) const
{
    const auto known = currencies.find(currency);
    return known == currencies.end() ? 0.0 : known->second;
}

void QV_ClanWallet::AddNewCurrency(const std::string& currency, float value) { currencies[currency] = value; }
