// How often the player has bought what may be bought only so often, and whom the products showed him that offer one of
// several characters.
#pragma once

#include "engine/base/OrderedMap.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

class StoreDataProgression
{
public:
    /// Products count with and without the application's name in front.
    static std::string StripKey(const std::string& productId);

    /// Under a new limit, they are counted anew.
    void SetPurchaseCount(const std::string& productId, int count, int64_t purchaseLimitId);
    int GetPurchaseCount(const std::string& productId, int64_t purchaseLimitId) const;
    bool HasEverPurchased(const std::string& productId) const;
    /// The end of the time in which purchases count together, when such times have that many hours.
    static int64_t GetPurchaseExpireTime(int hours);
    /// Forgets products of which any number may be bought.
    void ValidateData(const std::function<bool(const std::string& key)>& isUnlimited);

    /// Until when the product keeps showing the same, which it does for so many hours; 0 where it doesn't.
    int64_t GetRefreshCharCooldownExpire(const std::string& productId, float hours) const;
    void SetRefreshCharCooldown(const std::string& productId, float hours);
    /// One of so many characters: each comes once before one comes again. -1 for none.
    int GetNextUniqueCharIndex(const std::string& productId, int poolCount);
    int GetRefreshCharCurrentIndex(const std::string& productId) const; // -1: none yet

    std::string Pack() const;
    /// Both: false where some of it made no sense.
    bool Load(const std::string& text);
    std::string PackRefreshChar() const;
    bool LoadRefreshChar(const std::string& text);

private:
    struct PurchaseData
    {
        int purchaseCount = 0;
        int64_t purchaseLimitId = 0;
    };
    struct RefreshCharData
    {
        int64_t cooldownExpireTime = 0;
        std::vector<int> usedIndices;
        int currentIndex = -1;
    };
    OrderedMap<std::string, PurchaseData> m_PurchaseCount;
    OrderedMap<std::string, RefreshCharData> m_RefreshCharData;
};
