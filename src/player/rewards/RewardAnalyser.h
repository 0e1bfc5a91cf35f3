// The one place where rewards become the player's own, whoever gives them: fights, levels, loot cases, the store.
//
//     RewardAnalyser::ProcessRewardList(rewards, 1.0f, "FIGHT");
//
// What nobody could see when it was given waits here until a screen has time to show it.
#pragma once

#include "items/ItemInfo.h"
#include "items/RewardItem.h"
#include "services/liveops/Inbox.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

class GachaItem;
enum class eCharacterNames : int;
enum class eGameMode : int;
enum class eRarity : int;

namespace RewardAnalyser {

using RewardItems = std::vector<RewardItem>;

/// What is sure to be given, in amounts that many times as large. The source says what it is for.
void ProcessRewardList(const RewardItems& rewards, float multiplier, const std::string& source);
void ProcessRewardItem(const RewardItem& reward, float multiplier, const std::string& source);
void ProcessRewardItem(const ItemInfo& item, float multiplier, const std::string& source);
void ProcessItem(const GachaItem& item, const std::string& source);
/// Of what comes one by one, no more than these are given at once.
inline constexpr int mostUnits = 1000;
/// The count is the amount for currencies, experience and points. What a bundle gives only once isn't given again where
/// its purchase is no new one.
void ProcessItem(const ItemInfo& item, int count, const std::string& source, bool isNewPurchase = true);
/// So much experience or currency, with what boosts, passes and talents add to it now.
int WithBonuses(const ItemInfo& item);
/// Nobody takes it back again.
bool IsForGood(eItemCategory kind);
/// Whether he needs no other one: a manager, or what nobody takes back.
bool HasForGood(eItemCategory kind, int subtype1);
/// Takes back what was given, as far as it is still there.
void RerollItem(const ItemInfo& item, int count, const std::string& source);

/// It waits in the player's inbox until he claims it, for ever where the end is 0 (in milliseconds since 1970). Each id
/// lies there once. True once it does. What it says is asked for in each language.
bool AddRewardToInbox(const RewardItems& rewards, const std::function<Inbox::Words()>& write,
                      const std::string& inboxID, int64_t endTimeStamp = 0);

// --- Rewards to be shown in that mode; of MAX, in any

struct CachedReward
{
    eGameMode Mode;
    std::string Title;
    std::string Info;
    RewardItems Rewards;
};
/// Only quests, collections and MAX have such.
void CacheRewards(eGameMode mode, const std::string& title, const std::string& info, const RewardItems& rewards);
/// The next one; it is no longer there then.
std::optional<CachedReward> TakeCachedReward(eGameMode mode);
void RemoveCachedRewards(eGameMode mode);

// --- Copies of characters whom he has: what they brought, to be shown

struct OverdriveInfo
{
    eCharacterNames ID;
    eRarity Rarity;
    int Count = 0; // copies
};
/// The next character with such copies; he is still there then.
std::optional<OverdriveInfo> NextOverdrive();
/// How many copies of him there are.
int OverdriveCount(eCharacterNames character, eRarity rarity);
RewardItems TakeOverdriveReward(eCharacterNames character, eRarity rarity);
void RemoveOverdrive(eCharacterNames character, eRarity rarity);
void RemoveOverdrives();

}
