#include "player/Donations.h"

#include "core/data/iCDNEngineJSON.h"
#include "core/helpers/StringIdentifier.h"
#include "engine/base/Fields.h"
#include "items/ItemNames.h"
#include "player/PlayerWallet.h"
#include "services/pricing/PricingItem.h"
#include "services/pricing/PricingPlugin.h"

namespace {

/// Returns the item's price. If it has prices in several currencies, the first one in the list below counts. Without
/// any price, it costs 999 cash.
Currency PriceOf(const PricingItem& item)
{
    for (eCurrency currency : {eCurrency::Cash, eCurrency::Gold, eCurrency::Reward, eCurrency::Respect,
                               eCurrency::Special, eCurrency::Hustle, eCurrency::MatchChips})
        if (const double price = item.GetPrice(currency); price > 0.0) return {currency, static_cast<float>(price)};
    return {eCurrency::Cash, 999.0f};
}

}

Donations Donations::Load()
{
    return iCDNEngineJSON().GetObject<Donations>("Alliance/DonationData.txt").value_or(Donations());
}

std::vector<std::pair<std::string, std::string>> Donations::KnownToServers() const
{
    std::vector<std::pair<std::string, std::string>> known = {{"GIFT_ITEM", "Whatever members give each other"}};
    for (const ItemRequestData& band : ItemRequestData_)
        for (const ItemRequest& request : band.ItemRequests) {
            const RewardItem& item = request.Item;
            const std::string category = EnumText(item.m_ItemCategory);
            const std::string between(1, StringIdentifier::ITEM_DONATION_DELIMETER);
            known.emplace_back(Text::Format("{0}{1}{2}{1}{3}", category, between, item.m_subType1, item.m_subType2),
                               Text::Format("{0}|{1}{2}", category, item.m_subType1, item.m_subType2));
        }
    return known;
}

std::vector<ItemRequestData> Donations::GetDonationRequestItems() const
{
    std::vector<ItemRequestData> priced = ItemRequestData_;
    for (ItemRequestData& band : priced)
        for (ItemRequest& request : band.ItemRequests) request.Item = SetPricing(request.Item);
    return priced;
}

RewardItem Donations::SetPricing(RewardItem item)
{
    const std::shared_ptr<PricingItem> price =
        item.m_Weight == 0.0f
            ? PricingPlugin::GetItem(Utility::GetProductId(item.m_ItemCategory, item.m_subType1, item.m_subType2))
            : nullptr;
    const Currency cost = price ? PriceOf(*price) : Currency();
    if (cost.Type == eCurrency::None || cost.Type == eCurrency::Reward) return item;
    item.XpLevelRequired = static_cast<int>(cost.Type);
    item.m_quantity = static_cast<int>(cost.Amount);
    return item;
}

bool Donations::CanShowGifting() const
{
    return !ItemRequestData_.empty() && !ItemRequestData_.front().ItemRequests.empty();
}

/// At rest: gifts for which the giver gets something. Until there are such gifts, both values are 0.
void DonorReward::Describe(Fields& f) { MEMBERS(f, XPEarned, LoyaltyEarned); }
void ItemRequest::Describe(Fields& f)
{
    f("Item", Item);
    f("DonorReward", DonorReward_);
}
void ItemRequestData::Describe(Fields& f) { MEMBERS(f, DonationFilter, MinValue, MaxValue, ItemRequests); }
void DonorConfig::Describe(Fields& f) { MEMBERS(f, MaxGifts); }
void Donations::Describe(Fields& f)
{
    f("DonorConfig", DonorConfig_);
    f("ItemRequestData", ItemRequestData_);
}
