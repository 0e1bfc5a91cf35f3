// Opens loot cases: draws the contents, takes the case, and gives the player the contents, all at once.
//
//     if (std::optional<Loot> loot = LootOpening::ClaimGacha(GachaType::STORY_SHARDS)) Show(loot->item);
#pragma once

#include "engine/base/Event.h"
#include "items/GachaItem.h"
#include "items/kinds/GachaType.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

class Gacha;
enum class eGachaTabType : int;

struct Loot
{
    GachaType type{};
    GachaItem item;
    // value of the drawn option in the loot case's table; a further draw only brings options that are worth at least as
    // much
    int optionValue = -1;
    int draws = 1; // how often the player has drawn, including exchanged items
};

namespace LootOpening {

/// Raised when a loot case was opened; passes the name of its type.
[[clang::no_destroy]] inline constinit Event<const std::string&> OnLootcaseOpened;
/// Type of the case that is being opened, or was opened last.
inline GachaType claimedGachaType{};

/// Draws an item, but neither takes the case nor gives the item. Items in `offered` can't be drawn; absent if there are
/// no others.
std::optional<Loot> DrawItem(const Gacha& gacha, const std::vector<GachaItem>& offered = {});

/// Returns the case whose contents the player gets: with the VIP pass, cases that fill with time are replaced by better
/// ones.
const Gacha& CaseForPlayer(const Gacha& gacha);
inline bool IsBetterForPlayer(const Gacha& gacha) { return &CaseForPlayer(gacha) != &gacha; }

/// Opens a case of this type and gives the player its contents. Absent if the player has none, or if it can't be opened
/// yet. `source` tells reports how it was opened.
std::optional<Loot> ClaimGacha(GachaType type, const char* source = "Opened");
/// Opens several of the player's cases, up to the number that a remote switch allows. Cases from which the player
/// chooses an item stay closed.
std::vector<Loot> OpenAll(eGachaTabType tab);
/// While an object of this class exists, the player may still exchange the drawn items. When it is destroyed, the
/// functions are called that were given to CallWhenFinal, for example to report the items that the player has kept.
class Undecided
{
public:
    Undecided();
    ~Undecided();
    Undecided(const Undecided&) = delete;
    Undecided& operator=(const Undecided&) = delete;
};
/// Calls `tell` as soon as the player can't exchange drawn items any more: at once, or when the last Undecided is
/// destroyed.
void CallWhenFinal(const std::function<void()>& tell);
/// Whether the player may draw again instead of this item.
bool CanReroll(const Loot& loot);
/// Replaces an item that the player has got by another one, for one reroll. Absent if the player has no rerolls.
std::optional<Loot> RerollGacha(const Loot& old);

// --- Cases from which the player chooses

/// Returns the items from which the player may choose. They are all different; for some cases, they are everything that
/// the case can contain.
std::vector<Loot> ItemsToChooseFrom(GachaType type);
/// Takes the case and gives the player the chosen item. Returns false if the player no longer has such a case.
bool ClaimChosen(const Loot& chosen);
}
