// The player's properties for the analytics vendor, sent once after each start of the program.
#include "backend/clans/QV_Clan.h"
#include "engine/data/Text.h"
#include "game/reports/fields/ItemFields.h"
#include "game/vendors/ZOZEvent.h"
#include "items/kinds/eGachaSharedKeysType.h"
#include "items/kinds/eHealKitType.h"
#include "items/kinds/eRankUpMaterialTypes.h"
#include "items/tables/Gacha.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/passes/VipPassManager.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/vendors/VendorSdk.h"
#include "social/alliance/AllianceManager.h"

#include <cmath>
#include <fmt/format.h>

namespace {

// The order here is the order of the values in the summary, and each name becomes part of two
// keys, such as "Total_Star_5" and "Total_Star_5_Maxed_Out". A rarity added here therefore adds
// two values.
constexpr std::pair<eRarity, const char*> stars[] = {
    {eRarity::STAR_1, "Star_1"}, {eRarity::STAR_2, "Star_2"}, {eRarity::STAR_3, "Star_3"}, {eRarity::STAR_4, "Star_4"},
    {eRarity::STAR_5, "Star_5"}, {eRarity::STAR_6, "Star_6"}, {eRarity::STAR_7, "Star_7"}, {eRarity::HERO, "Hero"}};

// Adds up what the player has of several materials of one tier. An item is addressed by category,
// tier and type, in this order.
int Materials(int tier, std::initializer_list<eRankUpMaterialTypes> types)
{
    int count = 0;
    for (eRankUpMaterialTypes type : types)
        count += QVA::GetItemQuantity({eItemCategory::CHAR_RANKUP_MATERIAL, tier, static_cast<int>(type)});
    return count;
}

// Sums the six materials that belong to classes. BASIC and ADVANCED are left out, because the
// properties count them separately.
int MaterialsOfClasses(int tier)
{
    using enum eRankUpMaterialTypes;
    return Materials(tier, {BRAWLER, WILDCARD, TECHNICAL, POWERHOUSE, HIGHFLYER, SHOWMAN});
}

/// How many kits with this name the player has, for healing or reviving, including those for alliance events.
std::string Kits(std::string_view name)
{
    // The kinds are chosen by their names: each kind whose enum text contains the given name
    // counts, in both categories. A new kind is thus included without a change here if its name
    // contains "HEAL" or "REVIVE", and a kind with both words would count in both sums.
    int count = 0;
    for (int i = 0; i < static_cast<int>(eHealKitType::MAX_COUNT); ++i)
        if (Text::Contains(EnumText(static_cast<eHealKitType>(i)), name))
            for (const eItemCategory category :
                 {eItemCategory::HEAL_REVIVE_KIT, eItemCategory::ALLIANCE_HEAL_REVIVE_KIT})
                count += QVA::GetItemQuantity({category, i});
    // The sum is sent as text, while the counts of materials are sent as numbers.
    return std::to_string(count);
}

}

// Gathers everything into one event, "Player_Summary", and sends it through SendEvent, which adds
// the alliance. The rating is cut to a whole number: 1234.9 becomes 1234.
void ZOZEvent::PlayerSummarySnapShot()
{
    const PlayerData& player = PlayerData::Current();
    const LootCases& cases = player.m_inventory->m_ItemsInventory.m_LootCases;
    Json::Members values{{"Total_Rating", static_cast<int64_t>(player.GetTotalRating())},
                         {"Top_5_Rating", player.GetTotalTopCharacterRating(5)}};
    for (const auto& [rarity, name] : stars)
        values.emplace_back(fmt::format("Total_{}", name), player.GetCharCount(rarity));
    // A second pass over the same table, so the counts of all rarities come before the counts of
    // the maxed ones.
    for (const auto& [rarity, name] : stars)
        values.emplace_back(fmt::format("Total_{}_Maxed_Out", name), player.GetFullyMaxedOutCharCount(rarity));
    using enum eGachaSharedKeysType;
    // The number is put into the key: "5" gives "Num_5_Star_Shared_Keys".
    for (const auto& [keys, name] :
         {std::pair(STAR5_S_KEYS, "5"), std::pair(STAR6_S_KEYS, "6"), std::pair(STAR7_S_KEYS, "7")})
        values.emplace_back(fmt::format("Num_{}_Star_Shared_Keys", name), cases.GetGachaSharedKeysCount(keys));
    values.emplace_back("Gold_Balance", player.m_wallet.Gold());
    SendEvent("Player_Summary", std::move(values));
}

/// The player's name and account aren't included, since nobody may get them.
void ZOZEvent::SendCustomUserProperties()
{
    const PlayerData& player = PlayerData::Current();
    const PlayerInventory& inventory = *player.m_inventory;
    const auto clan = AllianceManager::MyClan();
    using enum eRankUpMaterialTypes;
    // The whole list is built before the first call, then each entry is sent by itself: its name
    // is the property and its content the single field "value". This bypasses SendEvent, so
    // nothing is added. In the short names starting with T, the digit is the tier; C stands for
    // the sum over the six classes, B for BASIC and A for ADVANCED. The ratings are truncated but
    // stay floating-point numbers, so 1234.9 is sent as 1234.0, and the gold is converted
    // likewise. Renaming an entry starts a new property at the vendor.
    for (const auto& [name, value] :
         Json::Members{{"QVID", DeviceInfoManager::GetDeviceUniqueIdentifier()},
                       {"Alliance", clan ? clan->name : "None"},
                       {"KravixPass", PlayerData::HasSeasonPass()},
                       {"VIP", player.m_vipPassManager->CheckSubscriptionVipPass()},
                       {"NumZaruveroze", player.m_ownedCharacters.size()},
                       {"TotalRating", std::trunc(player.GetTotalRating())},
                       {"Top5Rating", std::trunc(static_cast<double>(player.GetTotalTopCharacterRating(5)))},
                       {"NumStars6", player.GetCharCount(eRarity::STAR_6)},
                       {"NumStars5", player.GetCharCount(eRarity::STAR_5)},
                       {"NumStars7", player.GetCharCount(eRarity::STAR_7)},
                       {"Gold", static_cast<double>(player.m_wallet.Gold())},
                       {"T6C", MaterialsOfClasses(6)},
                       {"T6B", Materials(6, {BASIC})},
                       {"T3A", Materials(3, {ADVANCED})},
                       {"T5C", MaterialsOfClasses(5)},
                       {"T5B", Materials(5, {BASIC})},
                       {"T2A", Materials(2, {ADVANCED})},
                       {"OwnedLootcases",
                        inventory.m_ItemsInventory.m_LootCases.GetAllGachaClaimStateQuantity(eGachaTabType::ALL)},
                       {"PlayerXPLevel", PlayerData::Level()},
                       {"Revive", Kits("REVIVE")},
                       {"Heal", Kits("HEAL")}})
        VendorSdk::Of(eVendor::ANALYTICS).Call(eVendorCall::PROPERTY, name, {{"value", value}});
}
