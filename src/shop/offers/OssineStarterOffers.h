// The two packs for players who begin. Which one a player sees is decided by his offer score.
#pragma once

#include <string_view>

namespace OssineStarterOffers {

struct Pack
{
    std::string_view name;      // at the service that scores him
    std::string_view productId; // of the store
    double priceUsd;            // where the service names none
};

inline constexpr Pack small{"starter_499", "com.quovanegames.kravix.item_bundle.bundle2023_5d_76", 4.99};
inline constexpr Pack large{"starter_999", "com.quovanegames.kravix.item_bundle.bundle2023_10d_229", 9.99};

/// Null for a name that nobody knows.
constexpr const Pack* Find(std::string_view name)
{
    return name == small.name ? &small : name == large.name ? &large : nullptr;
}
/// Nobody gets it without a score.
constexpr bool IsOssineOnlySku(std::string_view productId) { return productId == large.productId; }

}
