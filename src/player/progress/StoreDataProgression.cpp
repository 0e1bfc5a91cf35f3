/*
 * Remembers purchases of limited products and the characters that changing offers have shown. Both
 * maps use the key from `StripKey`, so the methods that take a product id find the same entry with
 * or without the application's name. For changing offers, `GetNextUniqueCharIndex` picks a
 * character and `SetRefreshCharCooldown` separately sets how long it stays. The two maps are saved
 * as separate texts, each with its own pair of methods.
 */
#include "player/progress/StoreDataProgression.h"

#include "core/data/PackedText.h"
#include "core/helpers/Utility.h"
#include "game/GameManager.h"

std::string StoreDataProgression::StripKey(const std::string& productId)
{
    // If the bundle identifier is "com.example.game", "com.example.game.gold_pack" becomes
    // "gold_pack"; an id without it stays as it is.
    return Text::Replace(productId, Utility::GetBundleIdentifier() + ".", "");
}

// --- Purchases

void StoreDataProgression::SetPurchaseCount(const std::string& productId, int count, int64_t purchaseLimitId)
{
    PurchaseData& data = m_PurchaseCount[StripKey(productId)];
    // A new limit starts again from 0 before the purchases are added: (2, 7) with one purchase
    // under limit 8 becomes (1, 8).
    if (data.purchaseLimitId != purchaseLimitId) data = {0, purchaseLimitId};
    data.purchaseCount += count;
}

int StoreDataProgression::GetPurchaseCount(const std::string& productId, int64_t purchaseLimitId) const
{
    auto data = m_PurchaseCount.find(StripKey(productId));
    // Purchases under another limit count as 0 here, although `HasEverPurchased` still sees them.
    bool counts = data != m_PurchaseCount.end() && data->second.purchaseLimitId == purchaseLimitId;
    return counts ? data->second.purchaseCount : 0;
}

bool StoreDataProgression::HasEverPurchased(const std::string& productId) const
{
    auto data = m_PurchaseCount.find(StripKey(productId));
    return data != m_PurchaseCount.end() && data->second.purchaseCount > 0;
}

int64_t StoreDataProgression::GetPurchaseExpireTime(int hours)
{
    // Widening before the multiplication keeps large numbers of hours from overflowing an int.
    int64_t seconds = int64_t{hours} * 3600;
    // Periods are counted from time 0, not from the purchase. With 24 hours and a time of 100000,
    // one period of 86400 seconds is complete, so the current one ends at 172800. At exactly
    // 172800 the next period has begun, and the result is 259200. Without a positive length there
    // is no period, and the result is 0.
    return seconds > 0 ? (GameManager::TimeInSeconds() / seconds + 1) * seconds : 0;
}

void StoreDataProgression::ValidateData(const std::function<bool(const std::string&)>& isUnlimited)
{
    // `erase` returns the entry after the removed one, so the loop steps forward itself only when
    // it keeps an entry.
    for (auto entry = m_PurchaseCount.begin(); entry != m_PurchaseCount.end();)
        entry = isUnlimited(entry->first) ? m_PurchaseCount.erase(entry) : entry + 1;
}

// --- Offered characters

int64_t StoreDataProgression::GetRefreshCharCooldownExpire(const std::string& productId, float hours) const
{
    auto data = m_RefreshCharData.find(StripKey(productId));
    const int64_t left =
        data == m_RefreshCharData.end() ? 0 : data->second.cooldownExpireTime - GameManager::TimeInSeconds();
    // false if more time seems to be left than `hours`: then the clock was ahead when the wait began
    const bool isWaiting = 0 < left && left <= ToInt(hours * 3600.0f);
    // With `hours` at 1, an end 3000 seconds ahead is returned, but one 4000 seconds ahead gives
    // 0, so a clock that was set back can't prolong the wait.
    return isWaiting ? data->second.cooldownExpireTime : 0;
}

void StoreDataProgression::SetRefreshCharCooldown(const std::string& productId, float hours)
{
    // Hours may be fractions: 0.5 gives 1800 seconds. Zero or less stores 0, which ends a wait
    // that is still running.
    int64_t seconds = ToInt(hours * 3600.0f);
    m_RefreshCharData[StripKey(productId)].cooldownExpireTime =
        seconds > 0 ? GameManager::TimeInSeconds() + seconds : 0;
}

int StoreDataProgression::GetNextUniqueCharIndex(const std::string& productId, int poolCount)
{
    // Returning here avoids making an entry for a product without characters, and ensures that
    // `left` has at least one index when one is drawn.
    if (poolCount < 1) return -1;
    RefreshCharData& data = m_RefreshCharData[StripKey(productId)];
    std::vector<int> left;
    auto findLeft = [&] {
        // Only indices below the present `poolCount` are tried, so remembered ones from a formerly
        // larger pool do no harm.
        for (int i = 0; i < poolCount; ++i)
            if (std::ranges::count(data.usedIndices, i) == 0) left.push_back(i);
    };
    findLeft();
    // All have been shown, so a new round begins: with a pool of 3 and (2, 0, 1) used, all three
    // are available again. The first pick of the new round may therefore equal the last of the old
    // one.
    if (left.empty()) {
        data.usedIndices.clear();
        findLeft();
    }
    data.currentIndex = left[static_cast<size_t>(Random::Range(0, static_cast<int>(left.size())))];
    data.usedIndices.push_back(data.currentIndex);
    return data.currentIndex;
}

int StoreDataProgression::GetRefreshCharCurrentIndex(const std::string& productId) const
{
    // A product that has only had its wait set also gives -1, the default of `currentIndex`.
    auto data = m_RefreshCharData.find(StripKey(productId));
    return data == m_RefreshCharData.end() ? -1 : data->second.currentIndex;
}

// --- Saves

/// Returns the purchases as text: for each product its key, the number of purchases, and the id of the limit. "29;" and
/// "30;" only separate them: "gold_pack29;230;029;chain_a29;130;7" means (gold_pack, 2, 0) and (chain_a, 1, 7).
std::string StoreDataProgression::Pack() const
{
    std::vector<std::string> parts;
    for (const auto& [key, data] : m_PurchaseCount) {
        parts.push_back(key);
        parts.push_back(Text::Format("{0}30;{1}", data.purchaseCount, data.purchaseLimitId));
    }
    return Text::Join(parts, "29;");
}

bool StoreDataProgression::Load(const std::string& text)
{
    bool isSound = true;
    m_PurchaseCount.clear();
    std::vector<std::string> parts = Text::Split(text, "29;");
    // Keys and numbers alternate, so the loop takes two parts at a time. A last key without
    // numbers is ignored here and reported by the check of the count below.
    for (size_t i = 0; i + 1 < parts.size(); i += 2) {
        PackedText numbers(parts[i + 1], "30;");
        // If a key occurs twice, the later numbers replace the earlier ones.
        PurchaseData& data = m_PurchaseCount[parts[i]];
        numbers(data.purchaseCount, 0);
        numbers(data.purchaseLimitId, 0);
        isSound &= numbers.IsSound();
    }
    return isSound && (text.empty() || parts.size() % 2 == 0);
}

/// Writes which characters each product has offered: the product, the end of the wait, the characters shown before, and
/// the current one. "32;" to "35;" only separate them: "hero_pick32;90033;334;035;0" means hero_pick, 900, (3, 0) and
/// 0.
std::string StoreDataProgression::PackRefreshChar() const
{
    std::vector<std::string> entries;
    for (const auto& [key, data] : m_RefreshCharData) {
        std::vector<std::string> used;
        for (int index : data.usedIndices) used.push_back(std::to_string(index));
        entries.push_back(Text::Format("{0}32;{1}33;{2}35;{3}", key, data.cooldownExpireTime, Text::Join(used, "34;"),
                                       data.currentIndex));
    }
    return Text::Join(entries, "31;");
}

bool StoreDataProgression::LoadRefreshChar(const std::string& text)
{
    bool isSound = true;
    m_RefreshCharData.clear();
    for (const std::string& entry : Text::SplitWithoutEmpty(text, "31;")) {
        std::vector<std::string> keyAndRest = Text::Split(entry, "32;");
        isSound &= keyAndRest.size() == 2;
        // Without a separator after the key there is nothing to read, so the entry is left out,
        // but those after it are still loaded.
        if (keyAndRest.size() < 2) continue;
        RefreshCharData data;
        // The rest is cut in stages, from the outer separator to the inner one. "90033;334;035;0"
        // gives 900 and "334;035;0"; the second gives "334;0" and the current index 0; "334;0"
        // gives the used indices 3 and 0.
        PackedText parts(keyAndRest[1], "33;");
        std::string indices, used;
        parts(data.cooldownExpireTime, 0);
        parts(indices);
        PackedText usedAndCurrent(indices, "35;");
        usedAndCurrent(used);
        usedAndCurrent(data.currentIndex, -1);
        // An empty list must not be read as numbers, since the loop would otherwise risk adding an
        // index that was never shown.
        PackedText numbers(used, "34;");
        while (!used.empty() && numbers.HasMore()) numbers(data.usedIndices.emplace_back());
        isSound &= parts.IsSound() && usedAndCurrent.IsSound() && numbers.IsSound();
        // Here the first entry of a product stays if its key is repeated, unlike in `Load`.
        m_RefreshCharData.try_emplace(keyAndRest[0], std::move(data));
    }
    return isSound;
}
