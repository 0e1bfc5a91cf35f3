// What a user has at the backend, by the backend's names of currencies.
#pragma once

#include <map>
#include <string>

struct VXWallet;

struct QV_Wallet
{
    std::string userName;
    std::map<std::string, float> currencies;

    /// 0 for one that he never had.
    float GetValue(const std::string& currency) const;
    /// What the backend doesn't name stays.
    void CopyFrom(const VXWallet& wallet);
};
