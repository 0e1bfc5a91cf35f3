// The two starter packs for new players. The player's offer score decides which one is shown.
#pragma once

#include <string_view>

namespace OssineStarterOffers {

struct Pack
{
    // the pack's name at the scoring service, which estimates whether a player will buy something
    std::string_view name;
    std::string_view productId; // the product in the store
    double priceUsd;            // price in dollars, if the service names none
};

inline constexpr Pack small{"starter_499", "com.quovanegames.kravix.item_bundle.bundle2023_5d_76", 4.99};
inline constexpr Pack large{"starter_999", "com.quovanegames.kravix.item_bundle.bundle2023_10d_229", 9.99};

/// Returns the pack with that name; null if there is none.
constexpr const Pack* Find(std::string_view name)
{
    return name == small.name ? &small : name == large.name ? &large : nullptr;
}
/// Whether the product is only offered to players whom the scoring service has rated.
constexpr bool IsOssineOnlySku(std::string_view productId) { return productId == large.productId; }

}
