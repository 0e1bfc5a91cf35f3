// The names and descriptions of items. Their texts are in content/texts/Items.json.
#include "core/balancing/GameVariables.h"
#include "engine/base/Contains.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "items/ItemKind.h"
#include "items/ItemNames.h"
#include "items/kinds/GachaType.h"
#include "items/kinds/eBoostID.h"
#include "items/kinds/eCharacterColors.h"
#include "items/kinds/eGachaSharedKeysType.h"
#include "items/kinds/eHealKitType.h"
#include "items/kinds/eMgrContractMatTier.h"
#include "items/kinds/eMgrRankUpTier.h"
#include "items/kinds/eRarity.h"
#include "items/kinds/eTeamManagerName.h"
#include "items/tables/Consumables.h"
#include "items/tables/ItemTables.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <algorithm>
#include <array>

using enum eItemCategory;

namespace {

/// Returns the beginning of the keys of a currency's texts, to which "_desc" and others are added. Empty if it has no
/// texts.
std::string KeyOfCurrency(int type)
{
    switch (static_cast<eCurrency>(type)) {
    case eCurrency::None:
    case eCurrency::InApp:
    case eCurrency::Reward:
    case eCurrency::Max:
        return {};
    case eCurrency::MatchChips:
        return "k_ITEM_CURRENCY_MATCH_CHIPS";
    default:
        return "k_ITEM_CURRENCY_" + Text::ToUpper(EnumText(static_cast<eCurrency>(type)));
    }
}

constexpr int kitSizes = 4;

std::string KeyOfKit(int type, bool isOfAlliance)
{
    static constexpr std::array kits{"HEALTH", "REVIVE", "TEAM_HEALTH", "TEAM_REVIVE"};
    static constexpr std::array ends{"", "_XL", "_XXL", "_3XL"};
    if (type < 0 || type >= static_cast<int>(eHealKitType::MAX_COUNT)) return {};
    return std::string(isOfAlliance ? "k_ITEM_ALLIANCE_" : "k_ITEM_") + kits[static_cast<size_t>(type / kitSizes)] +
           ends[static_cast<size_t>(type % kitSizes)];
}

std::string KeyOfBoost(int boost)
{
    static constexpr std::array keys{"SUPER_BOOST_BRAWLER",
                                     "SUPER_BOOST_WILDCARD",
                                     "SUPER_BOOST_TECHNICAL",
                                     "SUPER_BOOST_POWERHOUSE",
                                     "SUPER_BOOST_HIGHFLYER",
                                     "SUPER_BOOST_SHOWMAN",
                                     "XP_BOOST",
                                     "HP_BOOST",
                                     "ATK_BOOST",
                                     "SUPER_BOOST",
                                     "XP_BOOST_XL",
                                     "HP_BOOST_XL",
                                     "ATK_BOOST_XL",
                                     "SUPER_BOOST_XL"};
    if (boost <= 0 || boost >= static_cast<int>(eBoostID::MAX)) return {};
    auto index = static_cast<size_t>(boost - 1);
    return std::string("k_ITEM_") + (index < keys.size() ? keys[index] : "CASH_BOOST");
}

std::string KeyOfShards(int type)
{
    switch (static_cast<GachaType>(type)) {
    case GachaType::STORY_SHARDS:
        return "k_ITEM_SHARD_STORY";
    case GachaType::EVENT_SHARDS:
        return "k_ITEM_SHARD_EVENT";
    case GachaType::VERSUS_SHARDS:
        return "k_ITEM_SHARD_VERSUS";
    case GachaType::ALLIANCE_SHARDS:
        return "k_ITEM_SHARD_ALLIANCE";
    case GachaType::PREMIUM_SHARDS:
        return "k_ITEM_SHARD_PREMIUM";
    case GachaType::COLLECTION_TORVEL:
        return "k_ITEM_SHARD_COLLECTION_TORVEL";
    case GachaType::COLLECTION_SKELDA:
        return "k_ITEM_SHARD_COLLECTION_SKELDA";
    case GachaType::DAILY_QUEST_SHARDS1:
    case GachaType::DAILY_QUEST_SHARDS2:
    case GachaType::DAILY_QUEST_SHARDS3:
    case GachaType::RANDOM1068:
        return "k_ITEM_SHARD_KEY";
    default:
        return "k_ITEM_SHARD";
    }
}

/// Returns the key of the item's title; empty if its kind has none.
std::string KeyOfTitle(eItemCategory item, int subtype1)
{
    const std::string name = Utility::GetSubtypeName(item, 1, subtype1);
    return Text::Format(ItemKind::Of(item).title, name.empty() ? std::to_string(subtype1) : Text::ToUpper(name));
}

std::string KeyOfContract(int tier)
{
    static constexpr std::array sizes{"L", "XL", "XXL", "3XL", "4XL"};
    if (tier < 0 || tier >= static_cast<int>(sizes.size())) return {};
    return std::string("k_ITEM_MGR_LEVEL_UP_") + sizes[static_cast<size_t>(tier)];
}

/// Returns the text with this key; empty if there is none, since some items of future versions have no texts yet.
std::string TextOf(const std::string& key, const char* end = "")
{
    return !key.empty() && Texts::Has(key + end) ? Texts::Get(key + end) : "";
}

constexpr const char* ofAnyClass = "k_CLASS_BASIC";

/// Returns a name such as "Brawler training gear I", or "Training gear I" if the item suits every class.
std::string ForClass(const std::string& classKey, const std::string& itemKey)
{
    const std::string item = Texts::GetPlain(itemKey);
    if (classKey == ofAnyClass) return Text::ToUpper(Text::Substring(item, 0, 1)) + Text::Substring(item, 1);
    return Texts::Format("k_ITEM_OF_CLASS", Texts::GetPlain(classKey), item);
}

std::string KeyOfClass(int type)
{
    auto color = static_cast<eCharacterColors>(type);
    bool hasName = color > eCharacterColors::TRANSPERENT && color < eCharacterColors::MAX;
    return hasName ? "k_CLASS_" + EnumText(color) : ofAnyClass;
}

/// Returns the key of the class that a rank-up material is for. The first two kinds suit all wrestlers, the others
/// belong to one class each.
std::string KeyOfRankUpClass(int type) { return KeyOfClass(type > 1 ? type - 1 : 0); }

const TeamManager* Manager(int name)
{
    return Warehouse::Current().m_TeamManagerCollection.GetTeamManager(EnumText(static_cast<eTeamManagerName>(name)));
}

constexpr int managerCardGrades = 4;

std::string GradeOfManagerCard(int card)
{
    static constexpr std::array grades{"SILVER", "GOLD", "PLATINUM", "DIAMOND"};
    bool isKnown = card >= 0 && card < static_cast<int>(eMgrRankUpTier::MAX);
    return isKnown ? grades[static_cast<size_t>(card % managerCardGrades)] : "";
}

}

// --- Titles

std::string PanelMenuItemObject::GetTitle(eItemCategory item, int subType1, int subType2)
{
    const std::string number = std::to_string(subType1);
    switch (item) {
    case CHARACTERS: {
        const CharacterDetails* details = Warehouse::Current().m_CharMasterCollection.GetCharacter(
            static_cast<eCharacterNames>(subType1), static_cast<eRarity>(subType2));
        return details ? details->GetNameDisplay() : "";
    }
    case CHAR_LEVELUP_MATERIAL:
        return ForClass(KeyOfClass(subType2), "k_ITEM_CHAR_LEVELUP_T" + number);
    case CHAR_RANKUP_MATERIAL:
        return ForClass(KeyOfRankUpClass(subType2), "k_ITEM_CHAR_RANKUP_T" + number);
    case OVERDRIVE_MATERIAL:
    case SKILL_MATERIAL_SMASH:
    case SKILL_MATERIAL_STEAL:
        return Texts::Format(ItemKind::Of(item).title, Texts::GetPlain(KeyOfClass(subType2)));
    case CURRENCY:
        return TextOf(KeyOfCurrency(subType1));
    case HEAL_REVIVE_KIT:
    case ALLIANCE_HEAL_REVIVE_KIT:
        return TextOf(KeyOfKit(subType1, item == ALLIANCE_HEAL_REVIVE_KIT));
    case BOOSTS:
        return TextOf(KeyOfBoost(subType1));
    case GACHA_SHARDS:
        // shards are named after the loot case that they open
        return Texts::Format(KeyOfShards(subType1), GetTitle(GACHA, subType1, -1));
    case TEAM_MANAGER: {
        const TeamManager* manager = Manager(subType1);
        return manager ? manager->GetNameDisplay() : "";
    }
    case MGR_CONTRACT_MATERIAL:
        return TextOf(KeyOfContract(subType1), "_Title");
    case MGR_RANKUP_CARDS: {
        const std::string grade = GradeOfManagerCard(subType1),
                          name = GetTitle(TEAM_MANAGER, subType1 / managerCardGrades, -1);
        return grade.empty() ? "" : Texts::Format("k_MGR_" + grade + "_RANKUP_CARDS", name);
    }
    case TOKEN:
        return subType1 == 1 ? Texts::Get("k_ITEM_TOKEN_TALENT_POINT") : "";
    default:
        return TextOf(KeyOfTitle(item, subType1));
    }
}

// --- The use of items

/// Says by how much the boost helps, and for how long.
static std::string DescriptionOfBoost(int id)
{
    constexpr float inMinute = 60.0f;
    const BoostBase* boost = ItemTables::Current().m_BoostCollection.Find(&BoostBase::m_eBoostID, eBoostID(id));
    const std::string effect = TextOf(KeyOfBoost(id), "_desc");
    if (!boost) return effect;
    return effect + "\n" + Texts::Format("k_ITEM_BOOST_NUMBERS", boost->m_Param1, boost->m_ActiveDuration / inMinute);
}

static std::string DescriptionOfVersusBoost(int id)
{
    constexpr float inMinute = 60.0f;
    const auto* boost =
        ItemTables::Current().m_VsBoostCollection.Find(&VersusBoostBase::m_eVSBoostID, static_cast<eVSBoostID>(id));
    const std::string effect = Texts::Get("k_ITEM_VERSUS_BOOST_desc");
    if (!boost) return effect;
    return effect + "\n" + Texts::Format("k_ITEM_BOOST_NUMBERS", boost->m_Param1, boost->m_ActiveDuration / inMinute);
}

/// Returns the names of the wrestlers who can have a free agent's contract; the tables call them "authority".
static std::string NamesOfAuthority()
{
    std::vector<std::string> names;
    for (const auto& [key, details] : Warehouse::Current().m_CharMasterCollection.CharacterDictionary())
        if (details->m_IsAuthority && !Contains(names, details->NameDisplay())) names.push_back(details->NameDisplay());
    return Text::Join(names, " / ");
}

/// Says who can have a free agent's contract, how long it works, and how long it rests after that.
static std::string DescriptionOfFreeAgent()
{
    constexpr int64_t inMinute = 60;
    const FreeAgentConfigData& rules = GameVariables::Instance().m_FreeAgentConfigData;
    return Texts::Format("k_ITEM_FREE_AGENT_desc", rules.FreeAgentActiveTimeDurationInSecs / inMinute,
                         rules.FreeAgentInactiveTimeDurationInSecs / inMinute, NamesOfAuthority());
}

/// Describes keys, and lists the loot cases that they open.
static std::string DescriptionOfKeys(eGachaSharedKeysType kind)
{
    const GachaSharedKeys* keys = ItemTables::Current().GetSharedKeys(kind);
    std::string cases;
    for (const GachaType type : keys ? keys->CompatibleGachas : std::vector<GachaType>())
        cases += (cases.empty() ? "\n" : " / ") + PanelMenuItemObject::GetTitle(GACHA, static_cast<int>(type), -1);
    return Texts::Get("k_SHARED_KEY_desc") + cases;
}

/// Describes shards, names the loot case that the player gets for them, and tells how many there are already.
static std::string DescriptionOfShards(GachaType type)
{
    const Gacha* gacha = ItemTables::Current().GetGacha(type);
    if (!gacha) return {};
    const int owned = PlayerData::Current().m_inventory->m_ItemsInventory.m_LootCases.GetGachaShards(type);
    return Texts::Format("k_ITEM_SHARD_desc", gacha->m_MaxShardLimit,
                         PanelMenuItemObject::GetTitle(GACHA, static_cast<int>(type), -1)) +
           "\n" + Texts::Format("k_ITEM_SHARD_owned", owned);
}

/// Returns the text with this key, after inserting the stars and the class of the wrestlers who can use the item.
static std::string ForStars(const std::string& key, const ItemInfo& item)
{
    return Texts::Format(key, Texts::GetPlain("k_RARITY_" + EnumText(static_cast<eRarity>(item.Subtype1))),
                         Texts::GetPlain(KeyOfClass(item.Subtype2)));
}

std::string PanelMenuItemObject::GetShortTitle(const ItemInfo& item)
{
    static constexpr std::string_view key = "k_ITEM_SHARD_KEY";
    const bool isKey = item.Item == GACHA_SHARDS && KeyOfShards(item.Subtype1) == key;
    return isKey ? Texts::Get("k_ITEM_KEY") : GetTitle(item);
}

std::string PanelMenuItemObject::GetDesc(const ItemInfo& item, bool alt)
{
    switch (item.Item) {
    case CHAR_LEVELUP_MATERIAL:
        if (KeyOfClass(item.Subtype2) == ofAnyClass) return Texts::Format("k_ITEM_CHAR_LEVELUP_ANY_desc", item.Value);
        return Texts::Format("k_ITEM_CHAR_LEVELUP_desc", Texts::GetPlain(KeyOfClass(item.Subtype2)), item.Value);
    case CHAR_RANKUP_MATERIAL:
        if (KeyOfRankUpClass(item.Subtype2) == ofAnyClass) return Texts::Get("k_ITEM_CHAR_RANKUP_ANY_desc");
        return Texts::Format("k_ITEM_CHAR_RANKUP_desc", Texts::GetPlain(KeyOfRankUpClass(item.Subtype2)));
    case OVERDRIVE_MATERIAL:
    case SKILL_MATERIAL_SMASH:
    case SKILL_MATERIAL_STEAL: {
        const char* end = alt && item.Item != OVERDRIVE_MATERIAL ? "_desc2" : "_desc";
        return ForStars(std::string(ItemKind::Of(item.Item).title) + end, item);
    }
    case CURRENCY:
        return TextOf(KeyOfCurrency(item.Subtype1), "_desc");
    case HEAL_REVIVE_KIT:
    case ALLIANCE_HEAL_REVIVE_KIT: {
        // larger kits, which heal more, have the same texts as the smallest one
        const int plain = item.Subtype1 / kitSizes * kitSizes;
        std::string key = KeyOfKit(plain, item.Item == ALLIANCE_HEAL_REVIVE_KIT);
        if (key.empty()) return {};
        return Texts::Format(key + "_desc", Texts::Fill(item.Subtype2 == 0 ? "{0}%" : "{0}", item.Value));
    }
    case BOOSTS:
        return DescriptionOfBoost(item.Subtype1);
    case VERSUS_BOOST:
        return DescriptionOfVersusBoost(item.Subtype1);
    case ENERGY_REFILLS:
        return Texts::Get(item.Subtype2 == 1 || item.Subtype2 == 2 ? "k_ITEM_ALLIANCE_ENERGY_REFILL_desc"
                                                                   : "k_ITEM_ENERGY_REFILL_desc");
    case TEAM_MANAGER: {
        const TeamManager* manager = Manager(item.Subtype1);
        return manager ? manager->GetManagerInfo() + "\n" + manager->GetManagerStatsDescription() : "";
    }
    case CHAR_OUTFIT:
        return TextOf(KeyOfTitle(CHAR_OUTFIT, item.Subtype1), "_INFO") + "\n" + Texts::Get("k_USE_CHAR_OUTFIT");
    case GACHA_SHARDS:
        return DescriptionOfShards(static_cast<GachaType>(item.Subtype1));
    case GACHA_SHARED_KEYS:
        return DescriptionOfKeys(static_cast<eGachaSharedKeysType>(item.Subtype1));
    case FREE_AGENT:
        return DescriptionOfFreeAgent();
    case TOKEN:
        return item.Subtype1 == 1 ? Texts::Get("k_ITEM_TOKEN_TALENT_POINT_desc") : "";
    default: {
        const char* own = ItemKind::Of(item.Item).description;
        return *own ? TextOf(own) : TextOf(KeyOfTitle(item.Item, item.Subtype1), "_desc");
    }
    }
}

/// Returns a short text about the item's use: the item's own text, the one of its kind, or else the first line of its
/// description.
std::string PanelMenuItemObject::GetUse(const ItemInfo& item)
{
    if (IsOneOf(item.Item, {SKILL_MATERIAL_SMASH, SKILL_MATERIAL_STEAL}))
        return ForStars("k_USE_" + EnumText(item.Item), item);
    const bool revives =
        item.Item == HEAL_REVIVE_KIT && HealReviveKit::GetHealKitRevive(static_cast<eHealKitType>(item.Subtype1));
    const std::string ofKind = TextOf(revives ? "k_USE_REVIVE_KIT" : "k_USE_" + EnumText(item.Item));
    return ofKind.empty() ? Text::Split(GetDesc(item), "\n").front() : ofKind;
}

// --- The sources of items

static const char* SourceOfShards(GachaType type)
{
    switch (type) {
    case GachaType::STORY_SHARDS:
        return "FightStory";
    case GachaType::EVENT_SHARDS:
        return "FightEvent";
    case GachaType::VERSUS_SHARDS:
        return "FightVersus";
    case GachaType::ALLIANCE_SHARDS:
        return "AllianceEvent";
    case GachaType::DAILY_QUEST_SHARDS1:
    case GachaType::DAILY_QUEST_SHARDS2:
    case GachaType::DAILY_QUEST_SHARDS3:
    case GachaType::RANDOM1068:
        return "Tasks";
    case GachaType::COLLECTION_TORVEL:
    case GachaType::COLLECTION_SKELDA:
        return "Show";
    default:
        return "Calendar";
    }
}

/// Returns the player's level that brings the item; 0 if none does.
static int LevelThatBrings(const ItemInfo& item)
{
    for (const XpLevelUpRewardGroup& group : ItemTables::Current().m_XpLevelUp_RewardData.All())
        for (const RewardItem& reward : group.m_RewardList.GetAlwaysGiven(group.m_minLevel))
            if (reward.m_ItemCategory == item.Item && reward.m_subType1 == item.Subtype1) return group.m_minLevel;
    return 0;
}

/// Tells which loot cases can contain the item, and whether new levels bring it, too. Empty if no case contains it.
static std::string SourceAmongCases(const ItemInfo& item)
{
    constexpr int grown = 60; // at this level, cases contain everything that they ever do
    const auto contains = [&](GachaType type) {
        const Gacha* one = ItemTables::Current().GetGacha(type);
        return one && std::ranges::any_of(one->GetGachaInfo(grown), [&](const ItemInfo& other) {
                   return other.Item == item.Item && other.Subtype1 == item.Subtype1 &&
                          std::max(other.Subtype2, 0) == std::max(item.Subtype2, 0);
               });
    };
    // what is in the story's cases is in most others, too
    if (contains(GachaType::STORY_SHARDS)) return LevelThatBrings(item) > 0 ? "GachaAndLevels" : "Gacha";
    return contains(GachaType::HOURLY) ? "GachaHourly" : contains(GachaType::MAIN_EVENT) ? "GachaMain" : "";
}

/// Returns the ending of the key of the text that says where the item comes from.
static std::string SourceOf(const ItemInfo& item)
{
    switch (item.Item) {
    case CHAR_LEVELUP_MATERIAL: {
        const bool isFromQuickMatch = item.Subtype1 == static_cast<int>(eTierType::TIER_1);
        return item.Subtype2 <= 0 ? SourceAmongCases(item) : isFromQuickMatch ? "QuickAndDaily" : "EventDaily";
    }
    case CHAR_RANKUP_MATERIAL: {
        const bool isForClass = item.Subtype2 > 1;
        const std::string cases = SourceAmongCases(item);
        return !isForClass ? cases : cases.empty() ? "EventDaily" : "GachaAndDaily";
    }
    case MGR_CONTRACT_MATERIAL:
        return item.Subtype1 <= static_cast<int>(eMgrContractMatTier::CONTRACT_XL) ? "Store" : SourceAmongCases(item);
    // overdrive stones for one class come with further copies of a wrestler, the others from the store
    case OVERDRIVE_MATERIAL:
        return item.Subtype2 > 0 ? "Playing" : "Store";
    case CURRENCY:
        if (item.Subtype1 == static_cast<int>(eCurrency::Gold)) return "Gold";
        return item.Subtype1 == static_cast<int>(eCurrency::Cash) ? "Fight" : "Event";
    case HEAL_REVIVE_KIT: {
        const std::string cases = SourceAmongCases(item);
        if (!cases.empty()) return cases;
        return item.Subtype1 == static_cast<int>(eHealKitType::HEAL_KIT_XL) ? "Episode" : "Store";
    }
    case SKILL_MATERIAL_STEAL:
        return SourceAmongCases(item);
    case GACHA_SHARDS:
        return SourceOfShards(static_cast<GachaType>(item.Subtype1));
    default:
        return ItemKind::Of(item.Item).source;
    }
}

std::string PanelMenuItemObject::GetOwned(const ItemInfo& who, int justCome)
{
    const PlayerData& player = PlayerData::Current();
    const auto name = static_cast<eCharacterNames>(who.Subtype1);
    const auto stars = static_cast<eRarity>(who.Subtype2);
    if (player.ReturnCharacterCount(name, stars) > justCome) return Texts::Get("k_REROLL_COPY");
    const bool hasOther = std::ranges::any_of(player.m_ownedCharacters, [=](const auto& entry) {
        return entry.second->m_CharacterName == name && entry.second->m_character->m_characterRarity != stars;
    });
    return hasOther ? Texts::Get("k_REROLL_STARS") : "";
}

std::string PanelMenuItemObject::GetSource(const ItemInfo& item)
{
    const bool isOfLevels = item.Item == TITLE || item.Item == PROFILE_ICONS || item.Item == TEAM_MANAGER;
    const int level = isOfLevels ? LevelThatBrings(item) : 0;
    if (item.Item == TEAM_MANAGER)
        return level > PlayerData::Level() ? Texts::Format("k_MGR_FREE_AT_LEVEL", level) : "";
    if (level > 0) return Texts::Format("k_SOURCE_Level", level);
    std::string source = SourceOf(item);
    return source.empty() ? "" : Texts::Get("k_SOURCE_" + source);
}

// --- Short ones

std::string PanelMenuItemObject::GetTier(int tier) { return Texts::Format("k_TIER_VAL", tier); }

std::string PanelMenuItemObject::GetTimer(int64_t seconds)
{
    constexpr int64_t inMinute = 60, inHour = 3600;
    return Text::Format("{0:D2}:{1:D2}:{2:D2}", seconds / inHour, seconds % inHour / inMinute, seconds % inMinute);
}
