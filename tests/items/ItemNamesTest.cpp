/*
 * Turns an item's category and two subtypes into text names and checks them against a table, then
 * checks two neighbours of that code: reading an item from backend text, and scaling reward lists.
 * The key, the purchase type and the purchase id are looked up separately, and the product id is
 * built from the type and the key. A category without a name for some use answers with "Invalid"
 * and the category, and this text goes through to the product id.
 */
#include "items/ItemNames.h"
#include "backend/QV_Item.h"
#include "core/helpers/Utility.h"
#include "items/ItemInfo.h"
#include "items/RewardItem.h"

#include <gtest/gtest.h>

TEST(ItemNames, NamesItemsByTheirCategoryAndSubtypes)
{
    struct Case
    {
        eItemCategory category;
        int subtype1, subtype2;
        const char *key, *type, *id;
    };
    // Subtypes are named by category: 40 is title_temp_01 for TITLE, 89 is profile_90 for
    // PROFILE_ICONS (one higher), and 77 stays "77" for CHAR_OUTFIT. A category outside the enum
    // is named by its number, as in "Invalid 99".
    const Case cases[] = {
        {eItemCategory::CHAR_RANKUP_MATERIAL, 2, 2, "char_rankup_material.tier_2.brawler",
         "char_rankup_material.tier_2", "brawler"},
        {eItemCategory::BOOSTS, 9, 0, "boosts.atk_boost_1", "boosts", "atk_boost_1"},
        {eItemCategory::CURRENCY, 1, -1, "currency.cash", "Invalid CURRENCY", "Invalid CURRENCY"},
        {eItemCategory::ENERGY_REFILLS, 0, 1, "energy_refills.energy_refills_units.alliance_events",
         "energy_refills.energy_refills_units", "alliance_events"},
        {eItemCategory::TITLE, 40, 0, "title.title_temp_01", "title", "title_temp_01"},
        {eItemCategory::PROFILE_ICONS, 89, 0, "profile_icons.profile_90", "profile_icons", "profile_90"},
        {eItemCategory::CHAR_OUTFIT, 77, 0, "char_outfit.77", "char_outfit", "77"},
        {eItemCategory::XP, 1, 1, "Invalid XP", "Invalid XP", "Invalid XP"},
        {static_cast<eItemCategory>(99), 1, 1, "Invalid 99", "Invalid 99", "Invalid 99"},
    };
    std::string application = Utility::GetBundleIdentifier() + ".";
    for (const Case& item : cases) {
        EXPECT_EQ(Utility::GetItemKey(item.category, item.subtype1, item.subtype2), item.key);
        EXPECT_EQ(Utility::GetZOZPurchaseType(item.category, item.subtype1, item.subtype2), item.type);
        EXPECT_EQ(Utility::GetZOZPurchaseId(item.category, item.subtype1, item.subtype2), item.id);
        // The bundle identifier is put only before valid names. Currency has a key,
        // "currency.cash", but no purchase type, so its product id is expected to be just "Invalid
        // CURRENCY".
        std::string product = std::string(item.type).starts_with("Invalid") ? item.type : application + item.key;
        EXPECT_EQ(Utility::GetProductId(item.category, item.subtype1, item.subtype2), product);
    }
    // The same numbers as in the table, but given as an ItemInfo the product id ends at the first
    // subtype, without ".alliance_events".
    ItemInfo refill(RewardItem(eItemCategory::ENERGY_REFILLS, 0, 1, 5));
    EXPECT_EQ(Utility::GetProductId(refill), application + "energy_refills.energy_refills_units");

    std::string first, second;
    Utility::SetSubtypeStrings(RewardItem(eItemCategory::CHARACTERS, 300, 2, 1), first, second);
    // For CHARACTERS the second subtype 2 becomes "star_3", one higher; for BADGE both stay plain
    // numbers.
    EXPECT_EQ(first + "/" + second, "300/star_3");
    Utility::SetSubtypeStrings(RewardItem(eItemCategory::BADGE, 3, 4, 1), first, second);
    EXPECT_EQ(first + "/" + second, "3/4");
}

TEST(ItemNames, ReadsWhatTheBackendSaysOfAnItem)
{
    ItemInfo item = Utility::GetItemInfoFromQVItem({"CURRENCY`1`-1", 250});
    EXPECT_EQ(item.Item, eItemCategory::CURRENCY);
    EXPECT_EQ(item.Subtype2, -1);
    EXPECT_EQ(item.Value, 250); // 250 of a currency count as one item with this value
    EXPECT_EQ(item.Quantity, 1);
    // With fewer than three parts between the backticks the whole item is refused.
    EXPECT_EQ(Utility::GetItemInfoFromQVItem({"CURRENCY`1", 250}).Item, eItemCategory::NONE);
}

TEST(ItemNames, SureRewardsAreScaledAsCopies)
{
    std::vector<RewardItem> rewards{
        {eItemCategory::XP, 0, 0, 10}, {eItemCategory::XP, 0, 0, 5, 0.5f}, {eItemCategory::XP, 0, 0, 3}};
    // The second pass would start from 15 and not 10 if the first had scaled the rewards in place.
    for (int time = 0; time < 2; ++time) {
        // 10 * 1.5 gives 15, and 3 * 1.5 = 4.5 becomes 4. The entry with 0.5f is left out, so the
        // third reward moves to index 1.
        std::vector<RewardItem> valid = Utility::GenerateValidRewardList(rewards, 1.5f);
        ASSERT_EQ(valid.size(), 2u);
        EXPECT_EQ(valid[0].m_quantity, 15);
        EXPECT_EQ(valid[1].m_quantity, 4);
    }
    EXPECT_EQ(rewards[0].m_quantity, 10);
}
