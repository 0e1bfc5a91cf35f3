/*
 * Turns a wrestler and a rarity into the id of a product that can be bought now: it finds the
 * table row, tries its ids in order, looks each up in the store and then among the running offers,
 * and otherwise answers with a word for the reason.
 */
#include "shop/offers/UnownedCharacterOffers.h"

#include "core/helpers/Utility.h"
#include "engine/data/Text.h"
#include "shop/StoreDataManager.h"
#include "shop/offers/OfferManager.h"

void UnOwnedCharacterOffer::Describe(Fields& f) { MEMBERS(f, charName, rarity, offerId); }

const UnownedCharacterOffers& UnownedCharacterOffers::Current() { return OfferManager::Instance().forUnowned; }

/// Returns the product from the store or from a running offer.
static std::optional<StoreDataItem> ProductOf(const std::string& id)
{
    if (const StoreDataItem* product = StoreDataManager::Current().GetStoreDataItem(id)) return *product;
    return OfferManager::Instance().GetActiveIngameOfferByProductId(id);
}

std::string UnownedCharacterOffers::GetValidPayload(eCharacterNames character, eRarity rarity) const
{
    const UnOwnedCharacterOffer* offer =
        m_listCharacterOffer.Find(&UnOwnedCharacterOffer::charName, character, &UnOwnedCharacterOffer::rarity, rarity);
    std::string whyNot = "NA";
    for (const std::string& id : offer ? offer->offerId : std::vector<std::string>()) {
        whyNot = "NA";
        if (id.empty()) continue;
        // An entry without the app's bundle identifier counts as a hold, and ends the search even
        // if later ids could be bought.
        if (!Text::Contains(id, Utility::GetBundleIdentifier())) return "OFFER_HOLD";
        std::optional<StoreDataItem> product = ProductOf(id);
        if (product && product->GetItemValid()) return id;
        whyNot = product ? "OFFER_NA" : "OFFER_INVALID";
    }
    return whyNot;
}
