#include "backend/QV_Wallet.h"

#include "backend/client/VXUser.h"

float QV_Wallet::GetValue(const std::string& currency) const
{
    const auto amount = currencies.find(currency);
    return amount == currencies.end() ? 0.0f : amount->second;
}

// Only a copy: PlayerWallet pays, and tells the backend.
void QV_Wallet::CopyFrom(const VXWallet& wallet)
{
    userName = wallet.owner->UserName();
    for (const auto& [name, amount] : wallet.currencies) currencies[name] = amount;
}
