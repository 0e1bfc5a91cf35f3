// Everything that the player owns in stacks, whatever it is, each kind up to its limit. PlayerInventory owns it and
// finds a place for what doesn't fit.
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

/// Of one kind, the boost that runs.
struct BoostSlot
{
    std::shared_ptr<OwnedStack> running;
    std::shared_ptr<OwnedStack> ended; // it seems: see GameManager::LastDayOfPlay
    int64_t before = -1;               // its end, see QVAsyncTimer::Follow

    /// Whether it has ended by now, or goes on after all.
    bool NoticeTime();
};

class ItemInventory
{
public:
    using Stack = std::shared_ptr<OwnedStack>;

    // --- Stacks

    /// Whether there is such a thing, and it is kept here.
    static bool IsKnown(const ItemId& id);
    /// How many of them he may have; more with a subscription pass.
    static int LimitOf(const ItemId& id);
    /// False, and nothing changes, where he has as many as he may, or there is no such thing. What is added at once may
    /// go beyond the limit.
    bool Add(const ItemId& id, int quantity = 1);
    bool CheckAdd(const ItemId& id, int count) const;
    int Count(const ItemId& id) const;
    OwnedStack* Get(const ItemId& id) const; // null where he never had one
    /// As many as there are, up to that number; returns how many.
    int Remove(const ItemId& id, int quantity = 1);
    /// Uses one up. Quests hear of it.
    bool Consume(const ItemId& id);
    /// What he has of a category, in the order in which he got it.
    std::vector<ItemInfo> GetItems(eItemCategory category) const;
    std::vector<Stack> StacksOf(eItemCategory category) const;
    /// What he can wear.
    std::vector<const CharOutfit*> GetOwnedCharOutfitsFor(eCharacterNames name, eRarity rarity) const;
    /// How many overdrive stones, skill tickets and free agents a character could still take of those that he has.
    int GetValidCharacterItems(const CharacterDetails& character) const;
    /// Badges whose time is over and rerolls of passes that have ended go; they come back only where the device's clock
    /// was wrong. Returns whether there were any.
    bool RemoveExpired(int64_t now);

    // --- Titles, icons and badges

    /// Its time begins anew where he has it already. False for one that the tables don't know.
    bool AddBadge(int type);
    /// False for one that the tables don't know. Others may come with it.
    bool AddTitles(eTitle title, const std::string& source);
    bool AddProfileIcons(eProfileIcon icon, const std::string& source);
    bool IsTitleOwned(eTitle title) const;
    /// Whether something is for him that is shown to those with one title and hidden from those with another.
    bool IsValidForTitle(int showTitle, int hideTitle) const;
    /// The rarest first, then the newest.
    std::vector<const Title*> GetOwnedTitleList() const;
    std::string GetAllTitleStr() const; // their numbers, with "~" between them
    /// With the text to be shown, and what it is about.
    [[clang::no_destroy]] static inline constinit Event<const std::string&, const ItemId&> OnNotice;

    // --- Boosts

    /// How long it runs; 0 for one that the tables don't know.
    static int64_t SecondsOf(const ItemId& boost);
    Stack GetActive(eBoostType type) const;
    std::array<BoostSlot, 5> m_boosts; // by eBoostType
    BoostSlot m_versusBoost;

    LootCases m_LootCases;

    void Clear();
    std::string Pack() const;
    /// Adds to what is there. What makes no sense is left out; false then.
    bool LoadData(const std::string& text);

private:
    Stack& Place(const ItemId& id);
    std::vector<Stack> SavedStacksOf(eItemCategory category) const;
    std::string PackSection(int section) const;
    bool LoadSection(int section, const std::string& text);
    /// One more; returns how many there are.
    int Earn(const ItemId& id);

    OrderedMap<ItemId, Stack> m_stacks;
    OrderedMap<ItemId, Stack> m_overdue;   // see GameManager::LastDayOfPlay
    OrderedMap<int, std::string> m_unread; // sections of what the game doesn't give
};
