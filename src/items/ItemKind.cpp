#include "items/ItemKind.h"

#include <algorithm>
#include <iterator>

using enum eItemCategory;
using enum ItemKind::Gift;

static constexpr ItemKind kinds[] = {
    {.category = NONE, .icon = "ItemNone"},
    {.category = CHAR_LEVELUP_MATERIAL, .source = "Fight", .progress = 0.2f},
    {.category = CHAR_RANKUP_MATERIAL, .progress = 0.4f},
    {.category = HEAL_REVIVE_KIT, .progress = 0.05f, .gift = Many},
    {.category = BOOSTS, .progress = 0.08f, .gift = Many},
    {.category = GACHA, .icon = "LootBasicBase", .isFramed = false},
    {.category = GACHA_SHARDS, .icon = "ShardBase"},
    {.category = ENERGY_REFILLS, .title = "k_ITEM_ENERGY_REFILL", .source = "Store", .progress = 0.05f},
    {.category = ITEM_BUNDLE, .icon = "BundleGold", .progress = 0.2f, .isFramed = false},
    {XP, "IconXP", "k_ITEM_XP", "k_ITEM_XP_desc", "Fight", 0.0001f},
    {.category = OVERDRIVE_MATERIAL, .title = "k_ITEM_OVERDRIVE_MATERIAL", .progress = 0.4f},
    {.category = SKILL_MATERIAL_SMASH,
     .icon = "SkillMatSmash1",
     .title = "k_ITEM_SKILL_SMASH_MATERIAL",
     .progress = 0.4f},
    {.category = SKILL_MATERIAL_STYLE, .progress = 0.4f},
    {.category = ALLIANCE_HEAL_REVIVE_KIT,
     .source = "AllianceEvent",
     .progress = 0.05f,
     .gift = Many,
     .badge = "ItemBadgeAlliance"},
    {.category = SKILL_MATERIAL_STEAL, .icon = "SkillSteal", .title = "k_ITEM_SKILL_STEAL_MATERIAL"},
    {AUTO_WIN_TICKET, "EnergyRefill1", "k_ITEM_AUTO_WIN_TICKET", "k_ITEM_AUTO_WIN_TICKET_desc", "Playing", 0.1f},
    {SPONSORED_EV_POINTS, "IconSpecial", "k_ITEM_SPONSORED_EV_POINTS", "k_ITEM_SPONSORED_EV_POINTS_desc", "Event"},
    {ALLIANCE_LOYALTY_POINTS, "IconLoyalty", "k_ITEM_AL_LOYALTY", "k_ITEM_AL_LOYALTY_desc", "AllianceEvent"},
    {.category = CHAR_OUTFIT, .source = "", .gift = Unasked, .badge = "ItemBadgeOutfit"},
    {ALLIANCE_POINT_MULTIPLIER, "MultiplierAlliance", "k_ITEM_AL_MULTIPLIER", "k_ITEM_AL_MULTIPLIER_desc",
     "AllianceEvent", 0.2f},
    {.category = REWARD_BOX, .description = "k_ITEM_REWARD_BOX_desc"},
    {VERSUS_BOOST, "VersusBoostBase", "k_ITEM_VERSUS_BOOST", "k_ITEM_VERSUS_BOOST_desc", "Playing", 0.0f, Many},
    {.category = BADGE, .progress = 0.2f, .gift = Unasked},
    {.category = ICONIC_POINT, .progress = 0.002f},
    {.category = GACHA_SHARED_KEYS, .icon = "LootBasicLock", .description = "k_SHARED_KEY_desc"},
    {SEASON_PASS, "SeasonPass", "k_ITEM_SEASON_PASS", "k_ITEM_SEASON_PASS_desc", "Store"},
    {GACHA_REROLL, "GachaReroll", "k_ITEM_GACHA_REROLL", "", "", 0.0f, Unasked},
    {.category = FREE_AGENT, .icon = "KravixM", .title = "k_FREE_AGENT_MAT_NAME", .gift = Unasked},
    {.category = TEAM_MANAGER, .progress = 1.0f},
    {.category = MGR_CONTRACT_MATERIAL,
     .description = "k_ITEM_MGR_LEVEL_UP_desc",
     .source = "Collection",
     .progress = 0.2f,
     .gift = Unasked},
    {.category = MGR_RANKUP_CARDS,
     .description = "k_ITEM_MGR_RANKUP_desc",
     .source = "Collection",
     .progress = 0.4f,
     .gift = Unasked},
    {.category = TITLE, .source = "Title", .progress = 1.0f, .gift = Unasked},
    {SUBSCRIPTION_KRAVIX_PASS, "SeasonPass", "k_ITEM_SEASON_PASS", "k_ITEM_SEASON_PASS_desc", "Store"},
    {SUBSCRIPTION_VIP_PASS, "VIPPass", "k_PACK_VIP_PASS", "k_ITEM_VIP_PASS_desc", "Store"},
    {VIP_POINTS, "IconVIPPoints", "k_ITEM_VIP_POINTS", "k_ITEM_VIP_POINTS_desc", "Store", 0.0001f},
    {PROFILE_ICONS, "IconPlayer", "k_PROFILE_ICON", "k_PROFILE_ICON_DESC", "Playing", 0.0f, Unasked},
    {VH_TOKEN, "IconToken", "k_ITEM_VH_TOKEN", "k_ITEM_VH_TOKEN_desc", "Playing", 1.0f, Unasked},
    {.category = TOKEN, .progress = 1.0f},
    {.category = INSTANT_REWARD_BOX, .icon = "InstantRewardBox1", .isFramed = false},
    {.category = MAX, .progress = 1.0f},
};

const ItemKind& ItemKind::Of(eItemCategory category)
{
    static constexpr ItemKind plain{.category = NONE};
    const auto* kind = std::ranges::find(kinds, category, &ItemKind::category);
    return kind == std::end(kinds) ? plain : *kind;
}
