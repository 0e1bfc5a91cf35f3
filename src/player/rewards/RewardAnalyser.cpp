#include "player/rewards/RewardAnalyser.h"

#include "core/balancing/GameVariables.h"
#include "core/helpers/OfPlayer.h"
#include "engine/base/Contains.h"
#include "engine/base/Rounding.h"
#include "engine/data/Texts.h"
#include "game/GameManager.h"
#include "game/kinds/eGameMode.h"
#include "items/ItemKind.h"
#include "items/kinds/eBundleCollectionType.h"
#include "items/kinds/eCurrency.h"
#include "items/tables/ItemTables.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/inbox/PlayerInbox.h"
#include "player/inventory/PlayerInventory.h"
#include "player/inventory/StackKind.h"
#include "player/passes/VipPassManager.h"
#include "player/rewards/Givable.h"
#include "player/rewards/PendingRewards.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/managers/TeamManager.h"
#include "roster/talents/TalentTreeManager.h"
#include "services/analytics/Reports.h"
#include "services/logging/GameLog.h"

#include <algorithm>

using enum eItemCategory;

namespace {

/// Returns `count`, but not too many of an item that is given one by one: the number may come from a server, and each
/// item takes some time.
int UnitsOf(int count, const ItemInfo& item)
{
    if (count <= RewardAnalyser::mostUnits) return std::max(count, 0);
    GameLog::Error("Of a reward, only a part was given: " + item.ToString());
    return RewardAnalyser::mostUnits;
}

int WithTalent(int amount, eTalentType talent)
{
    float more = TalentTreeManager::Current().GetTalentParamValue(talent);
    return more == 0.0f ? amount : RoundUp(static_cast<float>(amount) * (1.0f + more));
}

/// Returns the amount of the currency that the player really gets, with the bonuses of boosts and passes. If a reward
/// is taken back, the player loses as much.
int PaidOut(const PlayerData& player, eCurrency currency, int amount)
{
    if (currency == eCurrency::Cash) return player.m_inventory->SellingPrice(amount);
    return currency == eCurrency::Hustle ? RoundDown(amount, player.m_vipPassManager->GetHustlePayoutMultiplier())
                                         : amount;
}

int CurrencyOf(const PlayerData& player, eCurrency currency, int amount)
{
    const int paid = PaidOut(player, currency, amount);
    return IsOneOf(currency, {eCurrency::Gold, eCurrency::Cash})
               ? WithTalent(paid, eTalentType::INCREASE_CASH_AND_GOLD_REWARD)
               : paid;
}

/// Returns the experience with all bonuses. The pass and a boost multiply the amount; while a boost runs, talents add a
/// part of the plain amount.
int XpOf(const PlayerData& player, int amount)
{
    float pass =
        PlayerData::HasSeasonPass() ? GameVariables::Instance().m_SeasonPassVariable.m_BonusXPPercentage : 0.0f;
    float boost = player.m_inventory->GetActiveBoostFactor(eBoostType::XP_BOOST);
    int xp = RoundDown(amount, (1.0f + pass) * boost);
    if (boost != 1.0f)
        xp += RoundDown(amount, TalentTreeManager::Current().GetTalentParamValue(eTalentType::INCREASE_XP_GAIN));
    return xp;
}

void GiveToken(int kind, int count)
{
    constexpr int talentPoints = 1;
    if (kind != talentPoints) return;
    TalentTreeManager::Current().AddTalentPoints(count);
    PlayerSaveData::MarkDirty(eSave::TALENT_PROGRESS_DATA);
}

/// Gives the player's alliance boosts that multiply its points. A player without an alliance gets a currency instead.
void GiveToAlliance(int count, const std::string& source)
{
    Reports::Record("Alliance_Event_Point_Multiplier_Earned", {{"source", source}, {"count", count}});
    if (PendingRewards::Current().AddAlliancePointMultipliers(count, source)) return;
    const AllianceMultiplierConversionValue& value = GameVariables::Instance().m_AllianceMultiplierConversionValue;
    std::vector<RewardItem> instead{
        {CURRENCY, value.m_AllianceMultiplierCurrencyType, -1, count * value.m_AllianceMultiplierCurrencyValue}};
    RewardAnalyser::ProcessRewardList(instead, 1.0f, source.empty() ? "REWARD_ALLIANCE" : source);
    RewardAnalyser::CacheRewards(eGameMode::MAX, Texts::Get("k_REWARD_CONVERTED_ALLIANCE"),
                                 Texts::Get("k_REWARD_CONVERTED_INFO"), instead);
}

/// Gives the contents of a bundle. If `isNewPurchase` is false, the player has got them before, and only gets the
/// passes among them again. Bundles may contain bundles, but only a few levels deep, so that this always ends.
void GiveBundle(int bundle, int count, const std::string& source, bool isNewPurchase)
{
    static int depth = 0;
    constexpr int deepest = 4;
    const BundlePack* pack = ItemTables::Current().m_BundleCollection.Find(&BundlePack::m_eBundleCollectionType,
                                                                           static_cast<eBundleCollectionType>(bundle));
    if (!pack || depth >= deepest) return GameLog::Error("A bundle couldn't be given: " + std::to_string(bundle));
    // counts how deep bundles are nested; a destructor counts down, so that this also happens after an exception
    struct Deeper
    {
        Deeper() { ++depth; }
        ~Deeper() { --depth; }
    } deeper;
    for (int i = 0; i < count; ++i)
        for (const GachaItem& item : pack->m_BundleItems)
            if (isNewPurchase || item.isSubscriptionPass) RewardAnalyser::ProcessItem(item, source);
}

std::vector<RewardAnalyser::OverdriveInfo>& Overdrives()
{
    static const OfPlayer<std::vector<RewardAnalyser::OverdriveInfo>> waiting;
    return *waiting;
}

auto FindOverdrive(eCharacterNames character, eRarity rarity)
{
    return std::ranges::find_if(Overdrives(), [&](const RewardAnalyser::OverdriveInfo& it) {
        return it.ID == character && it.Rarity == rarity;
    });
}

/// Returns the reward for another copy of a character that the player owns; null if there is none.
const Reward* OverdriveRewardOf(eCharacterNames name, eRarity rarity)
{
    const CharacterDetails* character = Warehouse::Current().m_CharMasterCollection.GetCharacter(name, rarity);
    return character
               ? ItemTables::Current().m_OverDriveRwdData->GetRewardForRarity(rarity, character->m_characterColors)
               : nullptr;
}

void ProcessOverdrive(const PlayerData& player, eCharacterNames name, eRarity rarity, int count)
{
    const PlayerData::OwnedCharacter owned = player.GetOwnedCharacter(name, rarity);
    int copies = owned && owned->GetQuantity() > 0 ? count : count - 1;
    const Reward* reward = OverdriveRewardOf(name, rarity);
    if (copies < 1 || !reward) return;
    RewardAnalyser::ProcessRewardList(reward->m_ItemList, static_cast<float>(copies), "REWARD_OVERDIRIVE");
    if (owned)
        Reports::Record("OnCharacter_Overdrive", {{"who", *owned->m_character}, {"rewards", reward->m_ItemList}});
    auto known = FindOverdrive(name, rarity);
    if (known == Overdrives().end())
        Overdrives().push_back({name, rarity, copies});
    else
        known->Count += copies;
}

void GiveCharacter(PlayerData& player, const ItemInfo& item, int count, const std::string& source)
{
    auto name = static_cast<eCharacterNames>(item.Subtype1);
    auto rarity = static_cast<eRarity>(item.Subtype2);
    ProcessOverdrive(player, name, rarity, count);
    if (player.AddedCharactersToOwnedList(name, rarity, count, source)) PlayerSaveData::RefreshProfile();
    PlayerSaveData::MarkDirty(eSave::MY_CHARACTERS);
}

/// Returns what another copy of an owned manager gives: the cards for the manager's next promotion, or nothing if the
/// manager has reached the highest rank.
RewardAnalyser::RewardItems RewardForManagerCopy(const TeamManager& manager, int count)
{
    RewardAnalyser::RewardItems cards;
    if (manager.m_currentRank >= manager.MaxRank()) return cards;
    for (const ManagerRankUp& needed :
         *manager.m_managerRankList[static_cast<size_t>(manager.m_currentRank)].m_mgrRrankUpReq)
        cards.emplace_back(MGR_RANKUP_CARDS, static_cast<int>(needed.m_tier), -1, count * needed.m_quantity);
    return cards;
}

void GiveManager(PlayerData& player, eTeamManagerName name, int count)
{
    const OwnedTeamManagers::Owned before = player.m_ownedTeamManagers.GetOwnedTeamManager(name);
    player.m_ownedTeamManagers.AddedTeamMangersToOwnedList(name, count);
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    if (!before) return;
    const std::string who = before->m_TeamManager->GetNameDisplay();
    const RewardAnalyser::RewardItems cards = RewardForManagerCopy(*before->m_TeamManager, count);
    RewardAnalyser::ProcessRewardList(cards, 1.0f, "REWARD_MANAGER");
    RewardAnalyser::CacheRewards(eGameMode::QUEST, Texts::Format("k_COPY_TITLE", who),
                                 Texts::Format("k_COPY_INFO_REWARD", who), cards);
}

/// Reports what a running boost has added to the amount of cash, without the bonuses of passes and talents.
void ReportCashBonus(const PlayerInventory& inventory, int amount)
{
    const BoostBase* boost = inventory.GetActiveBoostOfType(eBoostType::CASH_MULTIPLIER_BOOST);
    const int bonus = boost ? RoundDown(amount, boost->Factor()) - amount : 0;
    if (bonus > 0)
        Reports::Record("Cash_Multiplier_Bonus", {{"bonus", bonus},
                                                  {"amount", amount},
                                                  {"boost", boost->m_eBoostID},
                                                  {"percent", boost->m_Param1},
                                                  {"seconds", boost->m_ActiveDuration}});
}

/// Gives the player an item. Returns the `amount` with which GameManager::UpdateProgression counts it for the player's
/// overall progress.
int Give(PlayerData& player, const ItemInfo& item, int count, const std::string& source, bool isNewPurchase)
{
    PlayerInventory& inventory = *player.m_inventory;
    ItemInventory& items = inventory.m_ItemsInventory;
    auto forEach = [&](const auto& give) {
        for (int i = UnitsOf(count, item); i > 0; --i) give();
    };
    switch (item.Item) {
    case CHARACTERS:
        GiveCharacter(player, item, UnitsOf(count, item), source);
        break;
    case CURRENCY: {
        auto currency = static_cast<eCurrency>(item.Subtype1);
        int amount = CurrencyOf(player, currency, count);
        if (currency == eCurrency::Cash) ReportCashBonus(inventory, count);
        player.m_wallet.AttemptCredit(currency, amount, source.empty() ? "UNKNOWN_REWARD" : source);
        return currency == eCurrency::Gold ? amount : count;
    }
    case XP:
        player.m_XpLevels.AddXp(XpOf(player, count));
        PlayerSaveData::MarkDirty(eSave::XP_LEVEL);
        return 0;
    case GACHA:
        items.m_LootCases.AddGacha(static_cast<GachaType>(item.Subtype1), count);
        break;
    case GACHA_SHARDS:
        items.m_LootCases.AddGachaShards(static_cast<GachaType>(item.Subtype1), count);
        return 0;
    case GACHA_SHARED_KEYS:
        items.m_LootCases.AddGachaSharedKeys(static_cast<eGachaSharedKeysType>(item.Subtype1), count);
        return 0;
    case ITEM_BUNDLE:
        GiveBundle(item.Subtype1, UnitsOf(count, item), source, isNewPurchase);
        break;
    case CONTAINER:
        GiveBundle(item.Value, UnitsOf(count, item), source, isNewPurchase);
        break;
    case BADGE:
        items.AddBadge(item.Subtype1);
        return 1;
    case TITLE:
        forEach([&] { items.AddTitles(static_cast<eTitle>(item.Subtype1), source); });
        PlayerSaveData::RefreshProfile();
        break;
    case PROFILE_ICONS:
        forEach([&] { items.AddProfileIcons(static_cast<eProfileIcon>(item.Subtype1), source); });
        PlayerSaveData::RefreshProfile();
        break;
    case SEASON_PASS:
        inventory.AllotSeasonPass(static_cast<eSeasonPassType>(item.Subtype1));
        return 0;
    case GACHA_REROLL:
        forEach([&] { inventory.AddGachaReRoll(static_cast<eSeasonPassType>(item.Subtype1)); });
        return 0;
    case SUBSCRIPTION_KRAVIX_PASS:
        inventory.AllotSubscriptionKravixPass(static_cast<eSubscriptionKravixPassType>(item.Subtype1));
        return 0;
    case SUBSCRIPTION_VIP_PASS:
        player.m_vipPassManager->AllotSubscriptionVipPass(static_cast<eSubscriptionVipPassType>(item.Subtype1));
        return 0;
    case VIP_POINTS:
        RewardAnalyser::ProcessRewardList(player.m_vipPassManager->AddVipPoints(count), 1.0f, "REWARD_LEVELUP");
        return 0;
    case TOKEN:
        GiveToken(item.Subtype1, count);
        break;
    case ALLIANCE_POINT_MULTIPLIER:
        GiveToAlliance(UnitsOf(count, item), source);
        return 0;
    case TEAM_MANAGER:
        GiveManager(player, static_cast<eTeamManagerName>(item.Subtype1), UnitsOf(count, item));
        break;
    default:
        if (!StackKind::Of(item.Item)) return 0;
        forEach([&] { inventory.Add(item.Id()); });
    }
    return count;
}

/// Puts an unknown item into the inbox. It may come from newer content that only the player's other device has, which
/// will show it there.
void KeepForOtherDevice(const ItemInfo& item, int count)
{
    GameLog::Error("What this content lacks waits in the inbox: " + item.ToString());
    RewardAnalyser::AddRewardToInbox(
        {RewardItem(item.Item, item.Subtype1, item.Subtype2, count)},
        [] { return Inbox::Words{Texts::Get("k_POP_INBOX_REWARDS_TITLE"), Texts::Get("k_INBOX_GIFT_MESSAGE")}; }, {});
}

}

// --- Giving rewards

void RewardAnalyser::ProcessItem(const ItemInfo& item, int count, const std::string& source, bool isNewPurchase)
{
    if (!PlayerData::Exists() || count < 1) return;
    // a bundle isn't checked here, since each of its parts is checked when it is given
    if (item.Item != ITEM_BUNDLE && !IsGivable(item.Id())) return KeepForOtherDevice(item, count);
    int amount = Give(PlayerData::Current(), item, count, source, isNewPurchase);
    const bool isConsumable = item.Item == HEAL_REVIVE_KIT || item.Item == BOOSTS || item.Item == ENERGY_REFILLS ||
                              item.Item == ALLIANCE_HEAL_REVIVE_KIT;
    if (isConsumable) Reports::Record("OnAdded_To_Inventory", {{"item", item}, {"count", count}});
    int subtype = item.Item == CHARACTERS ? item.Subtype2 : item.Subtype1;
    if (amount > 0) GameManager::m_instance->UpdateProgression(item.Item, subtype, static_cast<float>(amount));
}

void RewardAnalyser::ProcessItem(const GachaItem& item, const std::string& source)
{
    ProcessItem(ItemInfo(item), item.m_quantity, source);
}

void RewardAnalyser::ProcessRewardItem(const RewardItem& reward, float multiplier, const std::string& source)
{
    ProcessItem(ItemInfo(reward), RoundDown(reward.m_quantity, multiplier), source);
}

void RewardAnalyser::ProcessRewardItem(const ItemInfo& item, float multiplier, const std::string& source)
{
    ProcessItem(item, RoundDown(ItemKind::Of(item.Item).isAmount ? item.Value : item.Quantity, multiplier), source);
}

void RewardAnalyser::ProcessRewardList(const RewardItems& rewards, float multiplier, const std::string& source)
{
    for (const RewardItem& reward : rewards)
        if (reward.m_probability >= 1.0f) ProcessRewardItem(reward, multiplier, source);
}

int RewardAnalyser::WithBonuses(const ItemInfo& item)
{
    const PlayerData& player = PlayerData::Current();
    int sum = 0;
    for (const int part : item.Parts.empty() ? std::vector{item.Value} : item.Parts)
        sum += item.Item == XP ? XpOf(player, part) : CurrencyOf(player, static_cast<eCurrency>(item.Subtype1), part);
    return sum;
}

bool RewardAnalyser::AddRewardToInbox(const RewardItems& rewards, const std::function<Inbox::Words()>& write,
                                      const std::string& inboxID, int64_t endTimeStamp)
{
    if (rewards.empty()) return false;
    const bool expires = endTimeStamp > 0;
    Inbox::Reward message{.rewardData = InboxMessage::RewardData(rewards, expires),
                          .expiredTimeStamp = expires ? endTimeStamp : -1,
                          .uniqueIdForDev = inboxID};
    message.SetTexts(write);
    const std::string name = message.rewardName;
    if (!PlayerInbox::Current().PushLocalRewardData(std::move(message))) return false;
    Reports::Record("OnRewardToInbox", {{"reward", name}, {"id", inboxID}});
    return true;
}

// --- Taking rewards back

static void RemoveCurrency(PlayerData& player, eCurrency currency, int count, const std::string& source)
{
    const int64_t left = player.m_wallet.Balance(currency);
    const int taken = static_cast<int>(std::min<int64_t>(PaidOut(player, currency, count), left));
    player.m_wallet.AttemptDebit(currency, taken, source);
}

static void RemoveManager(PlayerData& player, eTeamManagerName name, int count)
{
    const OwnedTeamManagers::Owned owned = player.m_ownedTeamManagers.GetOwnedTeamManager(name);
    // the player keeps other copies, so the manager stays, with all training
    if (owned && owned->GetQuantity() > count) {
        owned->SetQuantity(owned->GetQuantity() - count);
        for (const RewardItem& card : RewardForManagerCopy(*owned->m_TeamManager, count))
            RewardAnalyser::RerollItem(ItemInfo(card), card.m_quantity, "");
    } else {
        player.m_ownedTeamManagers.RemoveTeamManagersFromOwnedList(name);
    }
    PlayerSaveData::RefreshProfile();
}

static void RemoveCharacter(PlayerData& player, const ItemInfo& item, int count)
{
    auto name = static_cast<eCharacterNames>(item.Subtype1);
    auto rarity = static_cast<eRarity>(item.Subtype2);
    int before = player.ReturnCharacterCount(name, rarity);
    player.RemoveCharacterFromOwnedList(name, rarity, count);
    int left = player.ReturnCharacterCount(name, rarity);
    if (const Reward* reward = left > 0 ? OverdriveRewardOf(name, rarity) : nullptr)
        for (const RewardItem& item : reward->m_ItemList)
            RewardAnalyser::RerollItem(ItemInfo(item), item.m_quantity * (before - left), "");
    RewardAnalyser::RemoveOverdrive(name, rarity);
    PlayerSaveData::RefreshProfile();
}

bool RewardAnalyser::IsForGood(eItemCategory kind)
{
    return kind == TITLE || kind == PROFILE_ICONS || kind == CHAR_OUTFIT;
}

bool RewardAnalyser::OwnsForGood(eItemCategory kind, int subtype1)
{
    const PlayerData& player = PlayerData::Current();
    if (kind == TEAM_MANAGER)
        return player.m_ownedTeamManagers.IsTeamManagerOwned(static_cast<eTeamManagerName>(subtype1));
    return IsForGood(kind) && player.m_inventory->m_ItemsInventory.Count({kind, subtype1}) > 0;
}

void RewardAnalyser::RerollItem(const ItemInfo& item, int count, const std::string& source)
{
    if (count < 1) return;
    PlayerData& player = PlayerData::Current();
    ItemInventory& items = player.m_inventory->m_ItemsInventory;
    auto lootCase = static_cast<GachaType>(item.Subtype1);
    if (item.Item == CHARACTERS) RemoveCharacter(player, item, count);
    if (item.Item == TEAM_MANAGER) RemoveManager(player, static_cast<eTeamManagerName>(item.Subtype1), count);
    if (item.Item == CURRENCY) RemoveCurrency(player, static_cast<eCurrency>(item.Subtype1), count, source);
    if (item.Item == GACHA)
        for (int i = UnitsOf(count, item); i > 0; --i) items.m_LootCases.RemoveGacha(lootCase);
    if (item.Item == GACHA_SHARDS) items.m_LootCases.RemoveGachaShards(lootCase, count);
    if (StackKind::Of(item.Item) && !IsForGood(item.Item)) items.Remove(item.Id(), count);
}

// --- Rewards that wait to be shown

static std::vector<RewardAnalyser::CachedReward>& CachedRewards()
{
    static const OfPlayer<std::vector<RewardAnalyser::CachedReward>> waiting;
    return *waiting;
}

void RewardAnalyser::CacheRewards(eGameMode mode, const std::string& title, const std::string& info,
                                  const RewardItems& rewards)
{
    bool isShownLater = mode == eGameMode::QUEST || mode == eGameMode::COLLECTION || mode == eGameMode::MAX;
    if (isShownLater && !rewards.empty()) CachedRewards().push_back({mode, title, info, rewards});
}

std::optional<RewardAnalyser::CachedReward> RewardAnalyser::TakeCachedReward(eGameMode mode)
{
    std::vector<CachedReward>& waiting = CachedRewards();
    auto next = std::ranges::find(waiting, mode, &CachedReward::Mode);
    if (next == waiting.end()) next = std::ranges::find(waiting, eGameMode::MAX, &CachedReward::Mode);
    if (next == waiting.end()) return std::nullopt;
    CachedReward taken = std::move(*next);
    waiting.erase(next);
    return taken;
}

int64_t RewardAnalyser::NotYetShown(eCurrency currency)
{
    RewardItems waiting = PlayerData::Current().m_XpLevels.levelUpRewards;
    for (const CachedReward& each : CachedRewards())
        waiting.insert(waiting.end(), each.Rewards.begin(), each.Rewards.end());
    int64_t sum = 0;
    for (const RewardItem& each : waiting)
        if (each.m_ItemCategory == CURRENCY && each.m_subType1 == static_cast<int>(currency))
            sum += WithBonuses(ItemInfo(each));
    return sum;
}

int RewardAnalyser::OverdriveCount(eCharacterNames character, eRarity rarity)
{
    auto waiting = FindOverdrive(character, rarity);
    return waiting == Overdrives().end() ? 0 : waiting->Count;
}

RewardAnalyser::RewardItems RewardAnalyser::TakeOverdriveReward(eCharacterNames character, eRarity rarity)
{
    RewardItems all;
    const Reward* reward = OverdriveRewardOf(character, rarity);
    for (int i = reward ? OverdriveCount(character, rarity) : 0; i > 0; --i)
        all.insert(all.end(), reward->m_ItemList.begin(), reward->m_ItemList.end());
    RemoveOverdrive(character, rarity);
    return all;
}

std::optional<RewardAnalyser::OverdriveInfo> RewardAnalyser::FirstUnseenOverdrive()
{
    return Overdrives().empty() ? std::nullopt : std::optional(Overdrives().front());
}

void RewardAnalyser::RemoveOverdrive(eCharacterNames character, eRarity rarity)
{
    if (auto waiting = FindOverdrive(character, rarity); waiting != Overdrives().end()) Overdrives().erase(waiting);
}

void RewardAnalyser::RemoveOverdrives() { Overdrives().clear(); }
