// Everything that the player owns in stacks, each kind up to its limit. PlayerInventory owns this and moves to the
// stash what exceeds the limits.
//
//     int kits = inventory.Count({eItemCategory::HEAL_REVIVE_KIT, static_cast<int>(eHealKitType::HEAL_KIT)});
#pragma once

#include "engine/base/OrderedMap.h"
#include "player/inventory/LootCases.h"
#include "player/inventory/OwnedStack.h"

#include <array>
#include <vector>

class CharOutfit;
class CharacterDetails;
enum class eBoostType : int;
enum class eCharacterNames : int;
enum class eProfileIcon : int;
enum class eRarity : int;
enum class eTitle : int;
class Title;

/// The running boost of one type.
struct BoostSlot
{
    std::shared_ptr<OwnedStack> running;
    // a boost that seems to have ended; it is kept in case the clock is wrong, see GameManager::LastDayOfPlay
    std::shared_ptr<OwnedStack> ended;
    int64_t before = -1; // the boost's end before the clock was corrected, see QVAsyncTimer::CorrectExpiry

    /// Updates the slot to the clock. Returns whether the boost has ended, or is running again because the clock was
    /// wrong.
    bool UpdateByClock();
};

class ItemInventory
{
public:
    using Stack = std::shared_ptr<OwnedStack>;

    // --- Stacks

    /// Whether the item exists and belongs in this inventory.
    static bool IsKnown(const ItemId& id);
    /// Returns how many of this item the player may have; a subscription pass allows more.
    static int LimitOf(const ItemId& id);
    /// Adds items. If the player already has as many as allowed, or if the item doesn't exist, adds nothing and returns
    /// false. Otherwise adds all of them, even if the player then has more than allowed.
    bool Add(const ItemId& id, int quantity = 1);
    bool CheckAdd(const ItemId& id, int count) const;
    int Count(const ItemId& id) const;
    OwnedStack* Get(const ItemId& id) const; // the player's stack of this item; null if the player never had one
    /// Removes up to `quantity` items; returns how many.
    int Remove(const ItemId& id, int quantity = 1);
    /// Uses up one item, which counts for quests.
    bool Consume(const ItemId& id);
    /// Returns the player's items of a category, in the order in which the player got them.
    std::vector<ItemInfo> GetItems(eItemCategory category) const;
    std::vector<Stack> StacksOf(eItemCategory category) const;
    /// Returns the player's outfits that the character can wear.
    std::vector<const CharOutfit*> GetOwnedCharOutfitsFor(eCharacterNames name, eRarity rarity) const;
    /// Returns how many of the player's overdrive stones, skill tickets and free agents the character could still use.
    int GetValidCharacterItems(const CharacterDetails& character) const;
    /// Removes expired badges and the rerolls of passes that have ended. They return only if the device's clock turns
    /// out to have been wrong. Returns whether there were any.
    bool RemoveExpired(int64_t now);

    // --- Titles, icons and badges

    /// Gives the player a badge, or restarts its time if the player has it already. Returns false if the tables lack
    /// it. At rest: prizes that are badges, and a screen that shows them.
    bool AddBadge(int type);
    /// Gives the player a title. If other titles are earned by getting this one so many times, gives these, too.
    /// `source` tells the reports where the title comes from. Returns false if the title isn't in the tables.
    bool AddTitles(eTitle title, const std::string& source);
    bool AddProfileIcons(eProfileIcon icon, const std::string& source);
    bool IsTitleOwned(eTitle title) const;
    /// Whether the player can see something that is only shown to players with the title `showTitle`, and hidden from
    /// those with `hideTitle`.
    bool IsValidForTitle(int showTitle, int hideTitle) const;
    /// Returns the player's titles: the rarest first, and among equal ones the newest first.
    std::vector<const Title*> GetOwnedTitleList() const;
    std::string GetAllTitleStr() const; // returns the numbers of the player's titles, separated by "~"
    /// Raised when there is something to tell the player; passes the text of the notification, and the item that it is
    /// about.
    [[clang::no_destroy]] static inline constinit Event<const std::string&, const ItemId&> OnNotice;

    // --- Boosts

    /// Returns the duration of the boost in seconds; 0 if it isn't in the tables.
    static int64_t SecondsOf(const ItemId& boost);
    Stack GetActive(eBoostType type) const;
    std::array<BoostSlot, 5> m_boosts; // the running boosts, by eBoostType
    BoostSlot m_versusBoost;

    LootCases m_LootCases;

    void Clear();
    std::string Pack() const;
    /// Adds saved items to the inventory. Invalid parts are left out; the result is then false.
    bool LoadData(const std::string& text);

private:
    Stack& Place(const ItemId& id);
    std::vector<Stack> SavedStacksOf(eItemCategory category) const;
    std::string PackSection(int section) const;
    bool LoadSection(int section, const std::string& text);
    /// Adds one item; returns the new quantity.
    int Earn(const ItemId& id);

    OrderedMap<ItemId, Stack> m_stacks;
    // stacks that seem to have expired; they are kept in case the clock is wrong, see GameManager::LastDayOfPlay
    OrderedMap<ItemId, Stack> m_overdue;
    OrderedMap<int, std::string> m_unread; // saved sections with items that this version of the game doesn't have
};
