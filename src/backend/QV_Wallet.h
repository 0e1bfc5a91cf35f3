// A user's currencies at the backend, by the backend's names for them.
#pragma once

#include <map>
#include <string>

struct VXWallet;

struct QV_Wallet
{
    std::string userName;
    std::map<std::string, float> currencies;

    /// Returns the balance; 0 for currencies that the player never had.
    float GetValue(const std::string& currency) const;
    /// Copies the backend's balances. Currencies that it doesn't mention stay unchanged.
    void CopyFrom(const VXWallet& wallet);
};
