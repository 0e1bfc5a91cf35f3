// All tables of items that can be owned, given and opened. They are read while the game starts and never change
// afterwards. Don't keep pointers into them: look items up by their numbers.
#pragma once

#include "core/data/DataTable.h"
#include "engine/base/OrderedMap.h"
#include "engine/scene/Routine.h"
#include "items/tables/Boosts.h"
#include "items/tables/Collectables.h"
#include "items/tables/Consumables.h"
#include "items/tables/Gacha.h"
#include "items/tables/Materials.h"
#include "items/tables/Passes.h"
#include "items/tables/RewardTables.h"

// Holds one object for the whole game, which Current creates on first use and never deletes.
// LoadRules reads the tables of stackable items and gathers their limits and values in m_rules,
// where Rules finds them by ItemId. InitializeNow then reads the other tables, which are searched
// by type or level. The members are public for reading, but a change to a stacked table doesn't
// reach m_rules until LoadRules runs again.
class ItemTables
{
public:
    /// Returns the tables. If they aren't loaded yet, they are read at once.
    static ItemTables& Current();

    /// Loads all tables, and the small files with which the server changes single loot cases.
    Routine Initialize();
    // Reads everything before it returns, but without the server's changes to loot cases, which
    // only Initialize merges. Initialize calls this even if Current has loaded the tables already,
    // and the second run clears and rebuilds m_rules.
    void InitializeNow();

    // --- Things that are kept in stacks

    /// Returns the rules for the item, such as how many a player may hold. Null if no table contains the item.
    const ItemRules* Rules(const ItemId& id) const;

    // A table in this section must also be listed in LoadRules, or it stays unread and Rules
    // returns null for its items.
    DataTable<LevelUpMaterial> m_LevelUpmaterialCollection{"ItemCollections/LevelUpMaterials/LevelUpCollection.txt",
                                                           "m_LevelUpMaterialCollection"};
    // The id is made of tier and m_MatType, so two records that share both also share the rules of
    // the first.
    DataTable<RankUpMaterial> m_RankUpCollection{"ItemCollections/RankUpMaterials/RankUpCollection.txt",
                                                 "m_rankUpMatCollection"};
    // The id holds only rarity and class. Records that differ just in m_iOverDriveLevels therefore
    // get one common entry in m_rules.
    DataTable<OverDriveMaterial> m_OverDriveMatCollection{"ItemCollections/OverDriveMaterials/OverDriveCollection.txt",
                                                          "m_ODMatCollection"};
    // The three skill tables have records with the same fields. Their ids differ by the category,
    // which SkillMaterial sets from its template argument.
    DataTable<SmashingSkillMaterial> m_SmashingSkillMatCollection{"ItemCollections/Skills/SmashingSkillsCollection.txt",
                                                                  "m_SmashingSkillsCollection"};
    DataTable<StyleSkillMaterial> m_StyleSkillMaterialCollection{"ItemCollections/Skills/StyleSkillsCollection.txt",
                                                                 "m_StyleSkillsCollection"};
    DataTable<StealSkillMaterial> m_StealSkillMaterialCollection{"ItemCollections/Skills/StealSkillsCollection.txt",
                                                                 "m_StealSkillsCollection"};
    DataTable<MgrContractMaterial> m_MgrContractMaterialCollection{
        "ItemCollections/TeamManager/MgrContractMaterialCollection.txt", "m_MgrContractMaterialList"};
    DataTable<MgrRankUpCard> m_MgrRankUpCardCollection{"ItemCollections/TeamManager/MgrRankUpCardCollection.txt",
                                                       "m_MgrRankUpCardList"};
    // Shares its file with m_outfitLimit: this table reads the list of outfits, the record below
    // reads the count beside it.
    DataTable<CharOutfit> m_CharOutfits{"CharacterFiles/CharOutFits/CharOutFitCollection.txt", "m_OutFitCollection"};
    // Applies to every outfit alike. LoadRules copies the count into the rules of all outfits, so
    // it must be loaded before that loop.
    DataRecord<OutfitLimit> m_outfitLimit{"CharacterFiles/CharOutFits/CharOutFitCollection.txt"};
    DataTable<HealReviveKit> m_HealthKitCollection{"ItemCollections/HealReviveKits/HealReviveCollection.txt",
                                                   "m_HealReviveList"};
    DataTable<AllianceHealReviveKit> m_AllianceHealthKitCollection{
        "ItemCollections/AllianceHealReviveKits/AllianceHealReviveCollection.txt", "m_AllianceHealReviveList"};
    DataTable<EnergyRefills> m_EnergyRefillsCollection{"ItemCollections/EnergyRefills/EnergyRefillsCollection.txt",
                                                       "m_ListEnergyRefills"};
    DataTable<AutoWinTicket> m_AutoWinTicketCollection{"ItemCollections/AutoWinTicket/AutoWinTicketCollection.txt",
                                                       "m_autoWinTicketCollection"};
    DataTable<VH_Token> m_VH_TokenCollection{"Event System/VexholdToken/VHTokenCollection.txt", "m_VH_TokenCollection"};
    DataTable<AlliancePointMultiplierItem> m_AlliancePointMultiplierCollection{
        "ItemCollections/AllianceData/AlliancePointMultiplier.txt", "m_ListAlliancePointMultiplierItems"};
    DataTable<BoostBase> m_BoostCollection{"ItemCollections/Boosts/BoostCollection.txt", "m_BoostList"};
    DataTable<VersusBoostBase> m_VsBoostCollection{"ItemCollections/Boosts/VersusBoostCollection.txt", "m_BoostList"};

    // --- Things to collect, bundles and passes

    DataTable<Title> m_TitleCollection{"TitleSystem/TitleCollection.txt", "m_TitleCollection"};
    // Neither this table nor the others in this section pass through LoadStacked, so they add
    // nothing to m_rules.
    DataTable<ProfileIcon> m_ProfileIconCollection{"ProfileIconSystem/ProfileIconCollection.txt",
                                                   "m_ProfileIconCollection"};
    DataTable<BadgeData> m_BadgeDataCollection{"ItemCollections/Badges/BadgeDataCollection.txt", "m_BadgeList"};
    DataTable<SponsorRwdItem> m_SponsorRwds{"ItemCollections/SponsoredEvents/SponsorEvents/SponsorRwdCollection.txt",
                                            "m_SponsorRwdItemCollection"};
    DataTable<BundlePack> m_BundleCollection{"Bundle/bundle_collection.txt", "m_BundlePackCollectionList"};
    DataTable<BasketItem> m_BasketCollection{"Basket/basket_collection.txt", "m_BasketCollection"};
    DataTable<SeasonPass> m_SeasonPassCollection{"SeasonPass/SeasonPassCollection.txt", "m_SeasonPassCollectionList"};
    DataTable<SubscriptionKravixPass> m_subscriptionKravixPassCollection{
        "SeasonPass/SubscriptionKravixPassCollection.txt", "m_SubscriptionKravixPassCollectionList"};
    DataTable<SubscriptionVipPass> m_subscriptionVipPassCollection{"VIPSystem/SubscriptionVipPass.txt",
                                                                   "m_SubscriptionVipPassCollectionList"};
    DataTable<VipPerks> m_VipPerksDataCollection{"VipPassSystem/VipPerks.txt", "m_VipPerksList"};
    DataTable<VipPointStageData> m_VipPointsStages{"VipPassSystem/VipPointsStagesRewards.txt", "m_VipPointStageData"};
    DataRecord<VIPCalendar> m_vipCalendar{"VIPSystem/VIPCalendarData.txt"};

    // --- Loot cases

    const Gacha* GetGacha(GachaType type) const; // returns the loot case of this type; null if there is none
    // Searches by m_eGachaPoolType, in the same way as GetGacha does for loot cases.
    const GachaPool* GetPool(eGachaItemPoolType type) const;
    const GachaSharedKeys* GetSharedKeys(eGachaSharedKeysType kind) const;

    // Initialize merges the server's small file into this table, with m_eGachaCollectionType as
    // the key. It may have to wait for that file, so a loot case looked up earlier can differ from
    // the same one looked up later.
    DataTable<Gacha> m_GachaCollection{"Gacha/GachaCollection.txt", "m_GachaCollectionList"};
    DataTable<GachaPool> m_GachaPoolCollection{"Gacha/GachaPoolCollection.txt", "m_GachaPoolCollectionList"};
    DataTable<GachaSharedKeys> m_GachaSharedKeysCollection{"Gacha/GachaSharedKeysCollection.txt",
                                                           "m_GachaSharedKeysCollectionList"};
    DataTable<GachaFilter> m_GachaFilterCollection{"Gacha/GachaFilterCollection.txt", "m_GachaFilterCollectionList"};

    // --- Rewards

    /// Returns the rewards for players of that level; if there are none, the table's first entry. Null for an empty
    /// table.
    static const XPLevelRewardData* ForLevel(const DataTable<XPLevelRewardData>& table, int playerLevel);
    // An empty table gives no rewards. With rows for levels 1 to 10 and 11 to 20, level 12 gets
    // the second row, and so does level 25, as the last row serves levels that no row covers.
    std::vector<RewardItem> GetXpLevelUpRewards(int level) const;
    /// Returns the contents of a box of that tier: what is always given, and random rewards until there are `quantity`.
    static std::vector<RewardItem> GetRewardOfTier(const DataTable<RewardBox>& boxes, int tier, int quantity);
    // Each pool is rolled separately and adds at most one reward, so the result can be empty.
    // Every call rolls anew: keep the result if the same rewards are to be shown and then paid
    // out.
    std::vector<RewardItem> FetchAdsRewards() const;

    // ForLevel searches rows of this type. Both ends of a row's range count, and the first match
    // wins: with rows 1 to 10 and 10 to 20, level 10 gets the first.
    DataTable<XPLevelRewardData> m_StoryRewards{"Reward/StoryModeRewardCollection.txt", "m_RewardList"};
    DataTable<XPLevelRewardData> m_PvEEventRewards{"Reward/PvEEventRewardCollection.txt", "m_RewardList"};
    DataTable<XPLevelRewardData> m_AllianceEventRewards{"Reward/AllianceEventRewardCollection.txt", "m_RewardList"};
    DataRecord<PvPRewardData> m_PvP1v1Rewards{"Reward/PVP_1v1_Rewards.txt"};
    DataRecord<PvPRewardData> m_PvPTagRewards{"Reward/PVP_Tag_Rewards.txt"};
    DataTable<RewardList> m_PvPRivalsRewards{"Reward/PvPRivalsRewards.txt", "m_ListOfRewardList"};
    DataTable<XpLevelUpRewardGroup> m_XpLevelUp_RewardData{"Reward/XpLevelUpRewards.txt", "m_ListOfLevelUpRewardGroup"};
    DataRecord<TutorialSkipRewardData> m_TutorialSkipRewardData{"19_FTUE/TutorialSkipRewardData.txt"};
    DataRecord<OverDriveRwdData> m_OverDriveRwdData{"OverDriveRewards/OverDriveRewards.txt"};
    // In GetRewardOfTier, a probability of exactly 1 means always given, even beyond the quantity:
    // three such rewards and a quantity of 2 give three. Values between 0 and 1 are weights for
    // the random draws that fill the rest, and other values are left out.
    DataTable<RewardBox> m_rewardBoxData{"ItemCollections/RewardBox/RewardBoxData.txt", "m_rewardBoxList"};
    DataTable<RewardBox> m_rewardBoxDataInstant{"ItemCollections/RewardBox/RewardBoxDataInstant.txt",
                                                "m_rewardBoxList"};
    DataTable<RewardPool> m_RewardPoolCollection{"Reward/RewardPoolCollection.txt", "m_RewardPoolCollectionList"};
    DataTable<HomeAdsRewardPool> m_HomeScreenAdsRewards{"HomeScreenAds/HomeScreenAdsReward.txt",
                                                        "m_HomeAdsRewardPoolList"};

private:
    // Starts from an empty map, so pointers returned by Rules before are invalid afterwards.
    // Outfits must be stacked before their limit is applied, because that step goes through the
    // entries already in m_rules.
    void LoadRules();
    // Works for tables whose records have a Rules method. Its body is in the .cpp file, so it can
    // only be used there.
    template <class Table> void LoadStacked(Table& table);

    // Derived from the stacked tables and never read from a file itself.
    OrderedMap<ItemId, ItemRules> m_rules;
    // Becomes true when loading begins, not when it ends, so it doesn't prove that the tables are
    // filled.
    bool m_isLoaded = false;
};
