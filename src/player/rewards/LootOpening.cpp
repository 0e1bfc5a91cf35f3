/*
 * Draws items from loot cases and gives them to the player. ClaimGacha checks that a case is
 * ready, draws, takes the case, remembers the item and gives it; OpenAll repeats this for many
 * cases. RerollGacha exchanges a drawn item for a new one, while ItemsToChooseFrom and ClaimChosen
 * split the process so that the player can choose in between. News for other players goes through
 * CallWhenFinal, which holds it back as long as an Undecided object exists.
 */
#include "player/rewards/LootOpening.h"

#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "core/helpers/Utility.h"
#include "core/helpers/WeightedDraw.h"
#include "engine/base/Random.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "items/ItemEvents.h"
#include "items/ItemNames.h"
#include "items/kinds/eRarity.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/passes/VipPassManager.h"
#include "player/rewards/Givable.h"
#include "player/rewards/RewardAnalyser.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/TutorialProgressionData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "services/analytics/Reports.h"
#include "services/liveops/QVTickerSystem.h"
#include "services/logging/GameLog.h"

#include <algorithm>
#include <limits>
#include <utility>

namespace {

bool IsTimed(const Gacha& gacha) { return gacha.m_eGachaCategory == eGachaCategory::TIME_BASED; }
bool IsCharacter(const GachaItem& item) { return item.m_ItemCategory == eItemCategory::CHARACTERS; }

/// A single draw from a case.
class LootDraw
{
public:
    // Keeps references to both arguments, so a draw must not outlive the inventory or the
    // definition of the case.
    LootDraw(const PlayerInventory& inventory, const Gacha& gacha) : m_inventory(inventory), m_gacha(gacha) {}

    std::vector<GachaItem> offered; // items that the player is already offered, so they can't be drawn
    // the item that the player exchanges for a new one; it is only drawn again if there is no other
    const GachaItem* previous = nullptr;
    int leastValue = -1; // least value (GachaItemOption::m_value) of the option from which the item is drawn

    // Rolls an option, raises it to the least value if needed, and then looks for an item in it. A
    // due pity item goes before all this. The result is empty only if no option has a suitable
    // item; the inventory isn't changed, so callers can give up after a failed draw without loss.
    std::optional<Loot> DrawItem() const
    {
        const GachaItemOption* option = RollOption();
        if (!option)
            GameLog::Error("The chances of a loot case don't reach 100: " + EnumText(m_gacha.m_eGachaCollectionType));
        // If the roll gives value 1 but leastValue is 3, the option worth 3 takes its place. If no
        // option is worth exactly 3, option becomes null and the search below starts at value 3.
        if (option && option->m_value < leastValue) option = OptionWorth(leastValue);
        // The result keeps the value of the rolled option, although the item comes from another
        // list.
        if (const GachaItem* item = PityItem()) return ResultFor(option, *item);
        // Without an option this is at least 0. For a drawn value of 2 and the usual leastValue of
        // -1, the search first tries options worth 2 or more in the order of the table, and then
        // those worth less as well.
        const int drawn = std::max(option ? option->m_value : 0, leastValue);
        // permanent items that the player already has are only drawn if nothing else is left
        for (const bool isNeeded : {true, false}) {
            if (const GachaItem* item = option ? ItemOf(*option, isNeeded) : nullptr) return ResultFor(option, *item);
            // If the drawn option has no suitable item, takes one from another option: first from those that are worth
            // at least as much, then from those that have at least the value `leastValue`.
            for (const int value : {drawn, leastValue})
                for (const GachaItemOption& other : m_gacha.m_GachaOption)
                    if (const GachaItem* item = other.m_value >= value ? ItemOf(other, isNeeded) : nullptr)
                        return ResultFor(&other, *item);
        }
        return std::nullopt;
    }

private:
    using Items = std::vector<const GachaItem*>;

    Loot ResultFor(const GachaItemOption* option, const GachaItem& item) const
    {
        return {m_gacha.m_eGachaCollectionType, item, option ? option->m_value : -1};
    }

    const GachaItemOption* RollOption() const
    {
        // Rolls 1 to 100 and subtracts the chances in turn. With chances of 60, 30 and 10, a roll
        // of 75 becomes 15 and then -15, which picks the second option. If the chances add up to
        // only 90, a roll of 95 ends at 5 and no option is picked.
        int roll = Random::Range(1, 101);
        for (const GachaItemOption& option : m_gacha.m_GachaOption)
            if ((roll -= option.m_probablity) <= 0) return &option;
        return nullptr;
    }
    const GachaItemOption* OptionWorth(int value) const
    {
        auto option = std::ranges::find(m_gacha.m_GachaOption, value, &GachaItemOption::m_value);
        return option == m_gacha.m_GachaOption.end() ? nullptr : &*option;
    }

    /// Returns a better character, which replaces the drawn item after many characters with few stars; null if it isn't
    /// time for this.
    const GachaItem* PityItem() const
    {
        // Exchanges and timed cases don't get the pity item. The count that is tested here is kept
        // up to date by Remember.
        bool isDue = m_gacha.PityTimer && !previous && !IsTimed(m_gacha) &&
                     m_inventory.m_GachaPityCount >= RemoteSwitches::Get().GachaPityCount;
        if (!isDue) return nullptr;
        Items better = m_gacha.GetGacha3StarCharactersItems(PlayerData::Level());
        LeaveOutOffered(better);
        PreferNew(better);
        // All remaining characters have the same chance here; the weights of the options don't
        // count. The upper end of the range is excluded, so the number is a valid index.
        return better.empty() ? nullptr
                              : better[static_cast<size_t>(Random::Range(0, static_cast<int>(better.size())))];
    }

    const GachaItem* ItemOf(const GachaItemOption& option, bool isNeeded) const
    {
        // The list is narrowed step by step. Removing offered or owned items can empty it, and the
        // result is then null, so that DrawItem goes on to other options.
        Items items = option.ItemsFor(PlayerData::Level());
        LeaveOutOffered(items);
        if (isNeeded)
            std::erase_if(items, [](const GachaItem* item) {
                return RewardAnalyser::OwnsForGood(item->m_ItemCategory, item->m_subType1);
            });
        if (m_gacha.AvoidDuplicates) PreferNew(items);
        // A single remaining item stays even if it is the previous one, as the option would
        // otherwise yield nothing.
        if (previous && items.size() > 1)
            std::erase_if(items, [&](const GachaItem* item) { return IsSameItem(*item, *previous); });
        // Negative weights count as 0.
        auto drawn = DrawByWeight(items, [&](const GachaItem* item) { return std::max(option.WeightOf(*item), 0); });
        return drawn == items.end() ? nullptr : *drawn;
    }

    static bool IsSameItem(const GachaItem& a, const GachaItem& b)
    {
        // The quantity matters: the same item in another quantity is a different entry, and can
        // still be offered or drawn.
        return a.IsSame(b) && a.m_quantity == b.m_quantity;
    }
    void LeaveOutOffered(Items& items) const
    {
        std::erase_if(items, [&](const GachaItem* item) {
            return std::ranges::any_of(offered, [&](const GachaItem& other) { return IsSameItem(*item, other); });
        });
    }
    void PreferNew(Items& items) const
    {
        auto isOld = [&](const GachaItem* item) { return WasReceived(*item); };
        // Leaves the list as it is if every item was received before, so this step never empties
        // it. Of three characters of which two were received, only the third stays. Items that
        // aren't characters always count as new.
        if (!std::ranges::all_of(items, isOld)) std::erase_if(items, isOld);
    }
    bool WasReceived(const GachaItem& item) const { return IsCharacter(item) && m_inventory.HasReceived(item); }

    const PlayerInventory& m_inventory;
    const Gacha& m_gacha;
};

void Remember(PlayerInventory& inventory, const Gacha& gacha, const GachaItem& item)
{
    // Items from timed cases and items that aren't characters are not recorded, so they affect
    // neither the preference for new characters nor the pity count.
    if (IsTimed(gacha) || !IsCharacter(item)) return;
    inventory.AddRecievedGachaItems(item);
    if (gacha.PityTimer) inventory.ManageGachaPityCount(item);
}

/// Tells other players when certain wrestlers come out of certain cases.
void AnnounceToOthers(const Loot& loot)
{
    // Also makes sure that the multiplayer object exists before its player's name is read below.
    const bool isHeard = RemoteSwitches::Get().TickerEnabled && QV_AsyncMultiplayer::IsInitialized() &&
                         TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1);
    const Gacha* gacha = ItemTables::Current().GetGacha(loot.type);
    if (!isHeard || !IsCharacter(loot.item) || !gacha || !gacha->m_ShowTicker) return;
    const auto name = static_cast<eCharacterNames>(loot.item.m_subType1);
    const auto rarity = static_cast<eRarity>(loot.item.m_subType2);
    const CharacterDetails* who = Warehouse::Current().m_CharMasterCollection.GetCharacter(name, rarity);
    if (!who || !who->m_ShowTicker) return;
    const Json told = Json::Members{{"PlayerName", QV_AsyncMultiplayer::Instance()->player->name},
                                    {"GachaType", EnumText(loot.type)},
                                    {"eCharacterNames", EnumText(name)},
                                    {"eRarity", EnumText(rarity)}};
    QVTickerSystem::PostUserDataToServer(told.Write());
}

void Give(const Loot& loot, const std::string& source = "Opened")
{
    LootOpening::claimedGachaType = loot.type;
    RewardAnalyser::ProcessItem(loot.item,
                                Utility::GetProductId(eItemCategory::GACHA, static_cast<int>(loot.type), -1));
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    LootOpening::OnLootcaseOpened(EnumText(loot.type));
    if (::Text::Contains(EnumText(loot.type), "FTUE"))
        Reports::Record("On_FTUE_Lootcase_Open", {{"case", loot.type}, {"item", loot.item}});
    Reports::Record("On_Lootcase_Open", {{"source", source},
                                         {"case", loot.type},
                                         {"item", loot.item},
                                         {"isRerolled", loot.draws > 1},
                                         {"count", loot.draws}});
    // The news gets its own copy of the loot, because it may be told long after this call has
    // ended.
    LootOpening::CallWhenFinal([loot] { AnnounceToOthers(loot); });
}

/// Returns the definition of a loot case of this type; null if the player has none that can be opened now.
const Gacha* CaseToOpen(const PlayerData& player, GachaType type)
{
    const bool hasOne = player.m_inventory->m_ItemsInventory.m_LootCases.GetReadyQuantity(type) > 0;
    return hasOne ? ItemTables::Current().GetGacha(type) : nullptr;
}

bool Take(PlayerData& player, const Gacha& gacha)
{
    LootCases& cases = player.m_inventory->m_ItemsInventory.m_LootCases;
    bool isTaken = cases.RemoveGacha(gacha.m_eGachaCollectionType);
    // The use is only reported if a case was really removed.
    if (isTaken) ItemEvents::OnUseItem({eItemCategory::GACHA, static_cast<int>(gacha.m_eGachaCollectionType)}, 1);
    if (IsTimed(gacha)) cases.SetTimedGacha();
    return isTaken;
}

}

// Returns the better definition if a pass grants it, otherwise the argument itself, so the
// argument must live as long as the result is used. Only the draw uses the better definition; the
// case that is taken stays the plain one.
const Gacha& LootOpening::CaseForPlayer(const Gacha& gacha)
{
    const VipPerks& perks = PlayerData::Current().m_vipPassManager->Perks();
    bool isBetter = (gacha.m_eGachaCollectionType == GachaType::HOURLY && perks.m_HourlyLootCase) ||
                    (gacha.m_eGachaCollectionType == GachaType::DAILY && perks.m_DailyLootCase);
    return isBetter ? gacha.Upgraded() : gacha;
}

std::optional<Loot> LootOpening::DrawItem(const Gacha& gacha, const std::vector<GachaItem>& offered)
{
    LootDraw draw(*PlayerData::Current().m_inventory, gacha);
    draw.offered = offered;
    return draw.DrawItem();
}

std::optional<Loot> LootOpening::ClaimGacha(GachaType type, const char* source)
{
    PlayerData& player = PlayerData::Current();
    const Gacha* gacha = CaseToOpen(player, type);
    std::optional<Loot> loot = gacha ? DrawItem(CaseForPlayer(*gacha)) : std::nullopt;
    // The case is taken only after a successful draw, so a case that yields nothing isn't lost. If
    // taking it fails, the drawn item is dropped.
    if (!loot || !Take(player, *gacha)) return std::nullopt;
    // The draw may have used the upgraded definition and noted its type, but the reports and a
    // later exchange need the type of the case that the player owned.
    loot->type = type;
    Remember(*player.m_inventory, *gacha, loot->item);
    Give(*loot, source);
    return loot;
}

std::vector<Loot> LootOpening::OpenAll(eGachaTabType tab)
{
    std::vector<Loot> opened;
    const LootCases& cases = PlayerData::Current().m_inventory->m_ItemsInventory.m_LootCases;
    for (GachaType type : cases.GetOwnedGacha(RemoteSwitches::Get().LootOpenAllCount, tab)) {
        const Gacha& gacha = *ItemTables::Current().GetGacha(type);
        // These cases need a decision by the player, so they stay closed.
        if (gacha.IsChosenFrom()) continue;
        if (std::optional<Loot> loot = ClaimGacha(type, "OpenAll")) opened.push_back(std::move(*loot));
    }
    return opened;
}

/// The news that CallWhenFinal holds back while the player may still exchange drawn items, as functions that tell it.
/// Absent if there is no such choice, that is, no object of the class Undecided.
static std::optional<std::vector<std::function<void()>>>& Untold()
{
    // The list is never destroyed, so an Undecided object that ends while the program shuts down
    // can still reach it.
    static auto& untold = *new std::optional<std::vector<std::function<void()>>>;
    return untold;
}

// Starts with an empty list. Only one such object may exist at a time, as a second one would
// discard the news that the first has held back.
LootOpening::Undecided::Undecided() { Untold().emplace(); }

LootOpening::Undecided::~Undecided()
{
    // Ends the holding back before anything is told. If a function calls CallWhenFinal again, its
    // news is then told at once and not added to a list.
    const auto kept = *std::exchange(Untold(), std::nullopt);
    if (!PlayerData::Exists()) return; // the game is ending, so nobody needs the news
    for (const auto& tell : kept) tell();
}

void LootOpening::CallWhenFinal(const std::function<void()>& tell) { Untold() ? Untold()->push_back(tell) : tell(); }

bool LootOpening::CanReroll(const Loot& loot)
{
    // Looks only at the case. Whether the player can pay for the exchange shows in RerollGacha,
    // when RemoveGachaReroll is called.
    const Gacha* gacha = ItemTables::Current().GetGacha(loot.type);
    return gacha && gacha->AvailableForReRoll;
}

std::optional<Loot> LootOpening::RerollGacha(const Loot& old)
{
    PlayerData& player = PlayerData::Current();
    const Gacha* gacha = ItemTables::Current().GetGacha(old.type);
    // This also covers an unknown type, so gacha isn't null below.
    if (!CanReroll(old)) return std::nullopt;
    LootDraw draw(*player.m_inventory, CaseForPlayer(*gacha));
    draw.previous = &old.item;
    // The new item comes from an option worth at least as much as the old one: after an item of
    // value 3, only options from 3 upwards are used. As the new loot carries its own value,
    // repeated exchanges can't lower it.
    draw.leastValue = old.optionValue;
    std::optional<Loot> loot = draw.DrawItem();
    // The exchange is paid for only after a successful draw. If either step fails, the player
    // keeps the old item.
    if (!loot || !player.m_inventory->RemoveGachaReroll()) return std::nullopt;
    loot->type = old.type;
    loot->draws = old.draws + 1;
    RewardAnalyser::RerollItem(ItemInfo(old.item), old.item.m_quantity, "REROLL");
    // Drops the news about the old item, which the player no longer has. This must happen before
    // Give, which adds the news about the new one.
    if (Untold()) Untold()->clear();
    Remember(*player.m_inventory, *gacha, loot->item);
    Give(*loot);
    return loot;
}

std::vector<Loot> LootOpening::ItemsToChooseFrom(GachaType type)
{
    const Gacha* gacha = CaseToOpen(PlayerData::Current(), type);
    if (!gacha) return {};
    LootCases& cases = PlayerData::Current().m_inventory->m_ItemsInventory.m_LootCases;
    std::vector<GachaItem> offered = cases.GetOffer(type);
    const auto isThere = [](const GachaItem& item) {
        return IsGivable({item.m_ItemCategory, item.m_subType1, item.m_subType2});
    };
    // a new offer is drawn if there is none yet, or if an offered item is no longer in the tables
    if (offered.empty() || !std::ranges::all_of(offered, isThere)) {
        offered.clear();
        // A picker offers everything that the case contains: each drawn item is left out of the
        // next draw, so the loop ends when nothing is left. Other cases stop at m_OptionCount, or
        // earlier if they run out of items.
        const int places = gacha->m_Picker ? std::numeric_limits<int>::max() : gacha->m_OptionCount;
        for (int i = 0; i < places; ++i) {
            std::optional<Loot> loot = DrawItem(*gacha, offered);
            if (!loot) break;
            offered.push_back(loot->item);
        }
        // The stored offer is found again by GetOffer, so the player can't get other items by
        // closing and reopening the choice. A picker's full list needs no storing.
        if (!gacha->m_Picker) cases.StoreOffer(type, offered);
    }
    std::vector<Loot> offer;
    for (GachaItem& item : offered) offer.push_back({type, std::move(item)});
    return offer;
}

bool LootOpening::ClaimChosen(const Loot& chosen)
{
    PlayerData& player = PlayerData::Current();
    const Gacha* gacha = CaseToOpen(player, chosen.type);
    // Expects an item from ItemsToChooseFrom. The case is taken first, so nothing is given if the
    // player no longer has one that is ready.
    if (!gacha || !Take(player, *gacha)) return false;
    Remember(*player.m_inventory, *gacha, chosen.item);
    Give(chosen);
    return true;
}
