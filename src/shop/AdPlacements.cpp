/*
 * Maps a product's category to the placement name of its video, and counts the video as available
 * only if that name exists, its reward is above zero and a video is ready.
 */
#include "shop/AdPlacements.h"

#include "items/tables/Consumables.h"
#include "player/ads/AdMonetizationVariables.h"
#include "player/ads/QVAdSupportManager.h"
#include "shop/StoreDataItem.h"

std::string AdPlacements::PlacementOf(const StoreDataItem& product)
{
    if (!product.m_IsAvailableOnAds) return {};
    switch (product.m_ItemCategory) {
    case eItemCategory::BOOSTS:
        return "FreeBoost";
    case eItemCategory::HEAL_REVIVE_KIT:
        return HealReviveKit::GetHealKitRevive(static_cast<eHealKitType>(product.m_subType1)) ? "FreeReviveKit"
                                                                                              : "FreeHealthKit";
    case eItemCategory::ENERGY_REFILLS:
        return "FreeEnergy";
    case eItemCategory::CURRENCY:
        // Gold is the only currency with a placement; for the others the empty name makes
        // IsAvailable() return false.
        return product.m_subType1 == static_cast<int>(eCurrency::Gold) ? "FreeGold" : "";
    default:
        return {};
    }
}

bool AdPlacements::IsAvailable(const StoreDataItem& product)
{
    const std::string placement = PlacementOf(product);
    // The empty name is ruled out first, so the two lookups after it aren't made without a
    // placement.
    return !placement.empty() && AdMonetizationVariables::GetAdMonetizationItem(placement) > 0.0f &&
           QVAdSupportManager::IsVideoAvailable(placement);
}
