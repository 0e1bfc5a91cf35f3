// Opening loot cases: what is in one is drawn, the case is taken and the player gets it, all in one go.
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
    int optionValue = -1; // a reroll never gives less
    int draws = 1;        // with the rerolls
};

namespace LootOpening {

/// By the name of its kind.
[[clang::no_destroy]] inline constinit Event<const std::string&> OnLootcaseOpened;
/// Of the case that is opened, or was the last one.
inline GachaType claimedGachaType{};

/// Draws without taking or giving anything. What the player is offered at the same time isn't drawn again; absent where
/// nothing else is left.
std::optional<Loot> Draw(const Gacha& gacha, const std::vector<GachaItem>& offered = {});

/// What the player gets in its place: with the VIP pass, those that fill up by themselves hold better things.
const Gacha& ForPlayer(const Gacha& gacha);
inline bool IsBetterForPlayer(const Gacha& gacha) { return &ForPlayer(gacha) != &gacha; }

/// Absent where he has none, or it doesn't open yet. Reports name the way in which he opened it.
std::optional<Loot> ClaimGacha(GachaType type, const char* source = "Opened");
/// One after another, as many as the game opens in a row. Those from which the player chooses wait for him.
std::vector<Loot> OpenAll(eGachaTabType tab);
/// While one lives, the player may still draw again: others hear of what he has kept, once it is gone.
class Undecided
{
public:
    Undecided();
    ~Undecided();
    Undecided(const Undecided&) = delete;
    Undecided& operator=(const Undecided&) = delete;
};
/// Tells others of what he gets: at once, unless he is undecided.
void WhenKept(const std::function<void()>& tell);
/// What came out of it may be drawn again.
bool CanReroll(const Loot& loot);
/// Another item for one that he has got, for one of his rerolls. Absent where he has none.
std::optional<Loot> RerollGacha(const Loot& old);

// --- Cases from which the player chooses

/// Different items, as many as the case offers; of some, all that is in them.
std::vector<Loot> Offer(GachaType type);
/// False where he has no such case any more.
bool Choose(const Loot& chosen);

}
