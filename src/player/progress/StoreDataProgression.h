// How often the player has bought products with a limit, and which characters the player was shown by products that
// offer one of several.
#pragma once

#include "engine/base/OrderedMap.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

class StoreDataProgression
{
public:
    /// Returns the product's id without the application's name, with which some ids begin. Ids that differ only in this
    /// name stand for the same product.
    static std::string StripKey(const std::string& productId);

    /// Adds `count` purchases of the product. If the limit has another id than before, the old purchases don't count
    /// any more.
    void SetPurchaseCount(const std::string& productId, int count, int64_t purchaseLimitId);
    int GetPurchaseCount(const std::string& productId, int64_t purchaseLimitId) const;
    bool HasEverPurchased(const std::string& productId) const;
    /// Returns the time at which the current period ends. Purchases within a period, which lasts `hours`, are counted
    /// together.
    static int64_t GetPurchaseExpireTime(int hours);
    /// Forgets how often the player has bought those products that may now be bought without limit.
    void ValidateData(const std::function<bool(const std::string& key)>& isUnlimited);

    /// Returns the time until which the product keeps showing the same character; 0 if it may show another one now.
    /// `hours`: how long each character is shown.
    int64_t GetRefreshCharCooldownExpire(const std::string& productId, float hours) const;
    void SetRefreshCharCooldown(const std::string& productId, float hours);
    /// Chooses the next character to show, notes that it was shown, and returns its index below `poolCount`. No
    /// character is repeated before all have been shown. -1 if there are none.
    int GetNextUniqueCharIndex(const std::string& productId, int poolCount);
    // The index of the character that is shown now; -1 if none was shown yet.
    int GetRefreshCharCurrentIndex(const std::string& productId) const;

    std::string Pack() const;
    /// Reads the saved purchases. Returns false if some of the text was invalid.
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
