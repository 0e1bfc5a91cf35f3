// A loot case: options, each with a probability in percent, and the items that they give by weight. Some cases are
// assembled from shards, some are opened with keys, and two become available again after some time.
#pragma once

#include "engine/base/Color.h"
#include "items/GachaItem.h"
#include "items/ItemInfo.h"
#include "items/StoreItem.h"
#include "items/kinds/GachaType.h"
#include "items/kinds/eGachaItemPoolType.h"
#include "items/kinds/eGachaSharedKeysType.h"

#include <algorithm>
#include <vector>

enum class eDifficulty : int;
enum class eGameMode : int;

enum class eGachaCategory : int
{
    SPECIAL,
    PROMO,
    TIME_BASED // becomes available again after some time
};
/// The tab on which the vault shows the case.
enum class eGachaTabType : int
{
    MAIN,
    SHARDS,
    ALL,
    COLLECTION
};
/// At rest: which items a loot case counts as owned by the player, so that it gives others first.
enum class eGachaContentType : int
{
    NOT_APPLICABLE, // a case without outfits: the characters that the player got lately count
    OUTFITS         // outfits that the player has
};
enum class eGachaItemOptionType : int
{
    OPTION_ITEM, // the option, which is one of a loot case's possible prizes, has a list of items of its own
    OPTION_POOL
};

struct GachaItemOption
{
    eGachaItemOptionType m_eGachaItemOptionType = eGachaItemOptionType::OPTION_ITEM;
    eItemCategory m_ItemCategory = eItemCategory::NONE;
    eGachaItemPoolType m_eGachaItemPoolType{};
    int m_probablity = 0; // probability of the option, in percent
    int m_priority = 0;   // place of the option's drop rates in the list that players see
    // How valuable this possible prize is. If the player pays to exchange a prize for another, the new one is worth at
    // least as much.
    int m_value = -1;
    bool m_probabilityShown = false;
    std::vector<GachaItem> m_GachaItem;

    /// Returns the items that the option may give: its own list, or that of its pool.
    const std::vector<GachaItem>& Items() const;
    /// Returns the items that the option may give players of that level. If there are none, returns its first item.
    std::vector<const GachaItem*> ItemsFor(int playerLevel) const;
    int WeightOf(const GachaItem& item) const
    {
        return m_eGachaItemOptionType == eGachaItemOptionType::OPTION_POOL ? item.m_Weight : item.m_probability;
    }
    void Describe(Fields& f);
};

struct GachaPool
{
    eGachaItemPoolType m_eGachaPoolType{};
    eItemCategory m_ePoolItemCategoryType = eItemCategory::NONE;
    std::vector<GachaItem> m_GachaItem; // the pool's items, of which one is drawn by their m_Weight

    void Describe(Fields& f);
};

/// Keys that can open several kinds of cases.
struct GachaSharedKeys
{
    eGachaSharedKeysType m_eGachaSharedKeysType{};
    std::vector<GachaType> CompatibleGachas;
    std::string m_PathShardBase, m_PathShardOverlay1, m_PathShardOverlay2;
    Color m_ColorBase, m_ColorOverlay;
    bool m_ConvertAllToPremium = false;
    float m_ConvertPremiumValue = 0.0f;

    void Describe(Fields& f);
};

/// A filter in the vault, and the cases that it shows.
struct GachaFilter
{
    std::string FilterText;
    std::vector<int> m_GachaTypeList;

    void Describe(Fields& f);
};

/// An item in a case, and its probability in percent, as players are told.
struct GachaItemInfo
{
    ItemInfo Info;
    float Probability = 0.0f;
};
struct GachaItemInfoGroup
{
    int Index = -1; // index of the loot case's option that contains the group's items; -1 for the items of a pool
    eItemCategory Item = eItemCategory::NONE;
    int Subtype = -2;
    float Probability = 0.0f; // probability that the case contains any item of the group, in percent
    int Priority = 0;
    bool Featured = false; // whether the group highlights items that are also listed in another group
    bool ShowItemProbability = false;
    std::vector<GachaItemInfo> Info;
};

class Gacha : public StoreItem
{
public:
    Gacha() : StoreItem(eItemCategory::GACHA) {}

    bool ValidTab(eGachaTabType tab) const;
    /// Whether the case can't be opened now, because its time hasn't come or never will.
    bool IsLocked(int64_t now) const { return OpensAt() < 0 || OpensAt() > now; }
    /// When the case can be opened; 0: always; below 0: never.
    int64_t OpensAt() const
    {
        const int64_t unlocks = m_UnlockAtSpecificTime ? m_EpochTimeToUnlockLootCaseAt : 0;
        return m_OpenEpocTime < 0 ? m_OpenEpocTime : std::max({m_OpenEpocTime, unlocks, int64_t{0}});
    }
    /// Whether the player chooses an item, instead of getting a random one.
    bool IsChosenFrom() const { return m_ChoiceCase || m_Picker; }
    /// Returns the better version of this case, whose animation is played after an upgrade; this case if there is none.
    const Gacha& Upgraded() const;

    // What players of that level may find in the case.
    std::vector<ItemInfo> GetGachaInfo(int playerLevel) const;
    std::vector<const GachaItem*> GetGacha3StarCharactersItems(int playerLevel) const;
    std::vector<GachaItemInfoGroup> GetGachaProbabilityInfo(int playerLevel) const;

    /// The case whose shards are given by fights of that mode.
    static GachaType GetGachaType(eGameMode mode);
    /// How many shards a won fight gives; 0 in modes that give none.
    static int GetFightRewardShards(eGameMode mode, eDifficulty difficulty);

    void Describe(Fields& f);

    std::vector<GachaItemOption> m_GachaOption;
    GachaType m_eGachaCollectionType{};
    eGachaCategory m_eGachaCategory = eGachaCategory::SPECIAL;
    eGachaTabType m_eGachaTab = eGachaTabType::MAIN;
    int m_MaxShardLimit = 0; // number of shards that make a case, or of keys that open it
    bool m_IsShardGacha = false;
    bool m_UsesOnlySharedKeys = false;
    eGachaSharedKeysType m_UsesSharedKeyType{};
    int64_t m_TimeInSecond = 0; // seconds from one case to the next, if the player gets them at intervals
    bool m_UnlockAtSpecificTime = false;
    int64_t m_EpochTimeToUnlockLootCaseAt = 0;
    int m_UpgradesLeft = 0;
    bool HideInMenu = false; // whether the vault shows the case only to players who have one, or shards of it
    bool AvoidDuplicates = true;
    bool PityTimer = false; // whether the case gives a better character after many weak ones
    bool HideRates = false;
    bool HideItems = false;
    int64_t m_OpenEpocTime = 0; // when the case can be opened; 0: always, -1: never
    bool m_ShowTicker = false;
    bool m_ConvertToPremium = false;
    float m_ConvertPremiumValue = 0.0f;
    bool m_ConvertAllToPremium = false;
    bool AvailableForReRoll = false;
    int m_DisplayOrder = 0;    // the case's place in lists: higher numbers come first
    bool m_ChoiceCase = false; // whether the player chooses an item from the case
    bool m_Picker = false;
    int m_OptionCount = 0;
    bool m_ConvertToSharedKeys = false;
    eGachaSharedKeysType m_ConvertToSharedKeyType = eGachaSharedKeysType::NONE;
    float m_ConvertSharedKeyValue = 0.0f;
    std::string m_Path2DBase, m_Path2DOverlay1, m_Path2DOverlay2, m_Path3D;
    Color m_ColorBase, m_ColorOverlay, m_Color3D, m_Color3DOverlay;
    std::string m_PathShardBase, m_PathShardOverlay1, m_PathShardOverlay2;
    eGachaContentType m_eGachaContentType = eGachaContentType::NOT_APPLICABLE; // At rest: cases of outfits
};
