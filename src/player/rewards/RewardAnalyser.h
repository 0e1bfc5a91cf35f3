// The only place where rewards are given to the player, whether they come from fights, levels, loot cases or the store.
//
//     RewardAnalyser::ProcessRewardList(rewards, 1.0f, "FIGHT");
//
// Rewards that couldn't be shown when they were given wait here until a screen can show them.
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
enum class eCurrency : int;
enum class eGameMode : int;
enum class eRarity : int;

namespace RewardAnalyser {

using RewardItems = std::vector<RewardItem>;

/// Gives the guaranteed ones of the rewards, with their amounts multiplied. `source` names the reason.
void ProcessRewardList(const RewardItems& rewards, float multiplier, const std::string& source);
void ProcessRewardItem(const RewardItem& reward, float multiplier, const std::string& source);
void ProcessRewardItem(const ItemInfo& item, float multiplier, const std::string& source);
void ProcessItem(const GachaItem& item, const std::string& source);
/// Highest number of items that are given at once, for categories whose items are given one by one.
inline constexpr int mostUnits = 1000;
/// Gives the player `count` copies of the item; for currencies, experience and points, this amount. Parts that a bundle
/// gives only once are left out unless `isNewPurchase`.
void ProcessItem(const ItemInfo& item, int count, const std::string& source, bool isNewPurchase = true);
/// Returns how much the player gets of a currency or of experience, with the current bonuses of boosts, passes and
/// talents.
int WithBonuses(const ItemInfo& item);
/// Whether the player keeps items of this kind for good, even after exchanging the prizes of the loot case that had
/// them.
bool IsForGood(eItemCategory kind);
/// Whether the player has the item already and needs no second one, as for managers and permanent items.
bool OwnsForGood(eItemCategory kind, int subtype1);
/// Takes an item back that the player has exchanged for another one, as far as the player still has it.
void RerollItem(const ItemInfo& item, int count, const std::string& source);

/// Puts a message with the rewards into the player's inbox until `endTimeStamp` in milliseconds since 1970; 0: for
/// ever. If the inbox already has a message with the id `inboxID`, adds none. Returns true if the inbox has the message
/// now, whether new or old. `write` is called for each language and returns the message's words.
bool AddRewardToInbox(const RewardItems& rewards, const std::function<Inbox::Words()>& write,
                      const std::string& inboxID, int64_t endTimeStamp = 0);

// --- Rewards to be shown in a mode; MAX: in any mode

struct CachedReward
{
    eGameMode Mode;
    std::string Title;
    std::string Info;
    RewardItems Rewards;
};
/// Stores rewards until a screen can show them. `mode` is QUEST for rewards of a quest, COLLECTION for those of a
/// collection (a chain of tasks of a triumph), and otherwise MAX.
void CacheRewards(eGameMode mode, const std::string& title, const std::string& info, const RewardItems& rewards);
/// Returns the rewards that this mode should show next, or else some that any mode may show (MAX), and removes them
/// from the waiting ones.
std::optional<CachedReward> TakeCachedReward(eGameMode mode);
/// Returns how much of this currency the player has got already, but will be shown later: with a new level, or with
/// cached rewards.
int64_t NotYetShown(eCurrency currency);

// --- Rewards for copies of owned characters, to be shown

struct OverdriveInfo
{
    eCharacterNames ID;
    eRarity Rarity;
    int Count = 0; // number of copies that no screen has shown yet
};
/// Returns a character of whom the player has new copies that no screen has shown yet. The copies stay noted.
std::optional<OverdriveInfo> FirstUnseenOverdrive();
/// Returns how many new copies of the character no screen has shown yet.
int OverdriveCount(eCharacterNames character, eRarity rarity);
RewardItems TakeOverdriveReward(eCharacterNames character, eRarity rarity);
void RemoveOverdrive(eCharacterNames character, eRarity rarity);
void RemoveOverdrives();

}
