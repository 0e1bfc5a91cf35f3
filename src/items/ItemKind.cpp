#include "items/ItemKind.h"

#include "items/kinds/GachaType.h"
#include "items/kinds/eAllianceHealKitType.h"
#include "items/kinds/eBasketCollectionType.h"
#include "items/kinds/eBoostID.h"
#include "items/kinds/eBundleCollectionType.h"
#include "items/kinds/eCharOutFitIDs.h"
#include "items/kinds/eCharacterColors.h"
#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eCurrency.h"
#include "items/kinds/eDifficulty.h"
#include "items/kinds/eEnergyMode.h"
#include "items/kinds/eEnergyRefillsTypes.h"
#include "items/kinds/eGachaSharedKeysType.h"
#include "items/kinds/eHealKitType.h"
#include "items/kinds/eMgrContractMatTier.h"
#include "items/kinds/eMgrRankUpTier.h"
#include "items/kinds/ePasses.h"
#include "items/kinds/eProfileIcon.h"
#include "items/kinds/eRankUpMaterialTypes.h"
#include "items/kinds/eRarity.h"
#include "items/kinds/eTeamManagerName.h"
#include "items/kinds/eTierType.h"
#include "items/kinds/eTitle.h"
#include "items/kinds/eVSBoostID.h"

#include <algorithm>
#include <iterator>

using enum eItemCategory;

template <class E> static const EnumTable& Names() { return NamesOf(E{}); }

static constexpr ItemKind kinds[] = {
    {.category = NONE, .icon = "ItemNone"},
    {.category = CHARACTERS, .subtypes = {Names<eCharacterNames>, Names<eRarity>}},
    {.category = CHAR_LEVELUP_MATERIAL, .progress = 0.2f, .subtypes = {Names<eTierType>, Names<eCharacterColors>}},
    {.category = CHAR_RANKUP_MATERIAL, .progress = 0.4f, .subtypes = {Names<eTierType>, Names<eRankUpMaterialTypes>}},
    {.category = HEAL_REVIVE_KIT, .progress = 0.05f, .subtypes = {Names<eHealKitType>}},
    {.category = BOOSTS, .source = "Store", .progress = 0.08f, .subtypes = {Names<eBoostID>}},
    {.category = GACHA,
     .icon = "LootBasicBase",
     .title = "k_LOOT_{0}",
     .progress = 0.1f,
     .isFramed = false,
     .subtypes = {Names<GachaType>}},
    {.category = GACHA_SHARDS, .icon = "ShardBase", .progress = 0.0001f, .subtypes = {Names<GachaType>}},
    {.category = ENERGY_REFILLS,
     .title = "k_ITEM_ENERGY_REFILL",
     .source = "Store",
     .progress = 0.05f,
     .subtypes = {Names<eEnergyRefillsTypes>, Names<eEnergyMode>}},
    {.category = ITEM_BUNDLE,
     .icon = "BundleGold",
     .progress = 0.2f,
     .isFramed = false,
     .subtypes = {Names<eBundleCollectionType>}},
    {.category = CURRENCY, .isAmount = true, .subtypes = {Names<eCurrency>}},
    {.category = XP, .icon = "IconXP", .title = "k_ITEM_XP", .progress = 0.0001f, .isAmount = true},
    {.category = OVERDRIVE_MATERIAL,
     .title = "k_ITEM_OVERDRIVE_MATERIAL",
     .source = "Store",
     .progress = 0.4f,
     .subtypes = {Names<eRarity>, Names<eCharacterColors>}},
    {.category = SKILL_MATERIAL_SMASH,
     .icon = "SkillMatSmash1",
     .title = "k_ITEM_SKILL_SMASH_MATERIAL",
     .progress = 0.4f,
     .subtypes = {Names<eRarity>, Names<eCharacterColors>}},
    {.category = SKILL_MATERIAL_STYLE, .progress = 0.4f, .subtypes = {Names<eRarity>, Names<eCharacterColors>}},
    {.category = ALLIANCE_HEAL_REVIVE_KIT,
     .source = "AllianceEvent",
     .progress = 0.05f,
     .badge = "ItemBadgeAlliance",
     .subtypes = {Names<eAllianceHealKitType>}},
    {.category = SKILL_MATERIAL_STEAL,
     .icon = "SkillSteal",
     .title = "k_ITEM_SKILL_STEAL_MATERIAL",
     .subtypes = {Names<eRarity>, Names<eCharacterColors>}},
    {.category = AUTO_WIN_TICKET,
     .icon = "EnergyRefill1",
     .title = "k_ITEM_AUTO_WIN_TICKET",
     .progress = 0.1f,
     .subtypes = {Names<eDifficulty>}},
    {.category = SPONSORED_EV_POINTS,
     .icon = "IconSpecial",
     .title = "k_ITEM_SPONSORED_EV_POINTS",
     .source = "Event",
     .isAmount = true},
    {.category = ALLIANCE_LOYALTY_POINTS,
     .icon = "IconLoyalty",
     .title = "k_ITEM_AL_LOYALTY",
     .source = "AllianceEvent",
     .isAmount = true},
    {.category = CHAR_OUTFIT,
     .title = "k_OUTFIT_{0}",
     .source = "",
     .badge = "ItemBadgeOutfit",
     .subtypes = {Names<eCharOutFitIDs>}},
    {.category = ALLIANCE_POINT_MULTIPLIER,
     .icon = "MultiplierAlliance",
     .title = "k_ITEM_AL_MULTIPLIER",
     .source = "AllianceEvent",
     .progress = 0.2f},
    {.category = REWARD_BOX, .title = "k_ITEM_REWARD_BOX_{0}", .description = "k_ITEM_REWARD_BOX_desc"},
    {.category = VERSUS_BOOST,
     .icon = "VersusBoostBase",
     .title = "k_ITEM_VERSUS_BOOST",
     .source = "Store",
     .subtypes = {Names<eVSBoostID>}},
    {.category = BADGE, .progress = 0.2f},
    {.category = ICONIC_POINT, .progress = 0.002f, .isAmount = true},
    {.category = GACHA_SHARED_KEYS,
     .icon = "LootBasicLock",
     .title = "k_SHARED_KEYS_{0}",
     .description = "k_SHARED_KEY_desc",
     .source = "Calendar",
     .subtypes = {Names<eGachaSharedKeysType>, nullptr, false}},
    {.category = SEASON_PASS,
     .icon = "SeasonPass",
     .title = "k_ITEM_SEASON_PASS",
     .source = "Store",
     .subtypes = {Names<eSeasonPassType>, nullptr, false}},
    {.category = GACHA_REROLL,
     .icon = "GachaReroll",
     .title = "k_ITEM_GACHA_REROLL",
     .description = "k_USE_GACHA_REROLL",
     .source = "",
     .subtypes = {Names<eSeasonPassType>, nullptr, false}},
    {.category = FREE_AGENT, .icon = "KravixM", .title = "k_FREE_AGENT_MAT_NAME", .source = "Store"},
    {.category = TEAM_MANAGER, .progress = 1.0f, .subtypes = {Names<eTeamManagerName>}},
    {.category = MGR_CONTRACT_MATERIAL,
     .description = "k_ITEM_MGR_LEVEL_UP_desc",
     .progress = 0.2f,
     .subtypes = {Names<eMgrContractMatTier>}},
    {.category = MGR_RANKUP_CARDS,
     .description = "k_ITEM_MGR_RANKUP_desc",
     .source = "Manager",
     .progress = 0.4f,
     .subtypes = {Names<eMgrRankUpTier>}},
    {.category = TITLE,
     .title = "k_{0}",
     .description = "k_USE_TITLE",
     .source = "Title",
     .progress = 1.0f,
     .subtypes = {Names<eTitle>}},
    {.category = SUBSCRIPTION_KRAVIX_PASS,
     .icon = "SeasonPass",
     .title = "k_ITEM_SEASON_PASS",
     .source = "Store",
     .subtypes = {Names<eSubscriptionKravixPassType>, nullptr, false}},
    {.category = SUBSCRIPTION_VIP_PASS,
     .icon = "VIPPass",
     .title = "k_PACK_VIP_PASS",
     .description = "k_ITEM_VIP_PASS_desc",
     .source = "Store",
     .subtypes = {Names<eSubscriptionVipPassType>, nullptr, false}},
    {.category = VIP_POINTS,
     .icon = "IconVIPPoints",
     .title = "k_ITEM_VIP_POINTS",
     .source = "Store",
     .progress = 0.0001f,
     .isAmount = true},
    {.category = BASKET, .subtypes = {Names<eBasketCollectionType>}},
    {.category = PROFILE_ICONS,
     .icon = "IconPlayer",
     .title = "k_PROFILE_ICON",
     .description = "k_PROFILE_ICON_DESC",
     .subtypes = {Names<eProfileIcon>}},
    {.category = VH_TOKEN, .icon = "IconToken", .title = "k_ITEM_VH_TOKEN", .source = "Store", .progress = 1.0f},
    {.category = TOKEN, .progress = 1.0f, .isAmount = true},
    {.category = INSTANT_REWARD_BOX, .icon = "InstantRewardBox1", .isFramed = false},
    {.category = MAX, .progress = 1.0f},
};

const ItemKind& ItemKind::Of(eItemCategory category)
{
    static constexpr ItemKind plain{.category = NONE};
    const auto* kind = std::ranges::find(kinds, category, &ItemKind::category);
    return kind == std::end(kinds) ? plain : *kind;
}
