// The player's belongings at one moment.
#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "engine/data/Text.h"
#include "game/reports/fields/CharacterFields.h"
#include "game/reports/fields/ItemFields.h"
#include "items/kinds/eCurrency.h"
#include "items/kinds/eGachaSharedKeysType.h"
#include "items/kinds/eRankUpMaterialTypes.h"
#include "items/kinds/eTierType.h"
#include "items/tables/Gacha.h"
#include "player/COwnedCharacter.h"
#include "player/OwnedTeamManagers.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "services/analytics/ReportCatalogue.h"
#include "social/alliance/AllianceManager.h"

#include <fmt/format.h>

using namespace Reports;
using Backend = QV_AsyncMultiplayer;

// Registers the reports on what the player holds at this moment, along with the named values that
// they are made of. SnapshotReports gives the catalogue small functions, which read the current
// PlayerData when they are called and not when they are registered. A row's text puts values in
// numbered places of the event. Rows with a Shape also name a Send function, which copies the
// prepared event, fills the remaining places and sends the copy itself, or sends nothing if there
// is nothing to tell.
static const ItemInventory& Items() { return PlayerData::Current().m_inventory->m_ItemsInventory; }

// The tier is the first subtype and the kind the second. Both are plain numbers in the id, so
// swapping them would still compile but count another item.
static ItemId Gear(eTierType tier, eRankUpMaterialTypes type)
{
    return {eItemCategory::CHAR_RANKUP_MATERIAL, static_cast<int>(tier), static_cast<int>(type)};
}

/// Sends one analytics event for each kind of rank material that the player owns, with its number in each tier.
static void SendGear(const Report& report)
{
    // The position in this list is cast to eRankUpMaterialTypes, so the order must follow that
    // enum: position 0 is counted as type 0 and reported as "Basic".
    constexpr const char* kinds[] = {"Basic",     "Advanced",   "Brawler",   "Wildcard",
                                     "Technical", "Powerhouse", "Highflyer", "Showman"};
    constexpr int tiers = 5;
    for (int kind = 0; kind < static_cast<int>(std::size(kinds)); ++kind) {
        // Each kind starts from a new copy, because the name is appended to. With one shared event
        // the second name would end in "BasicAdvanced".
        QVAEvent event = report.event;
        event.name += kinds[kind];
        int all = 0;
        // The tier is also the place in the event: tier 1 goes to place 1 and tier 5 to place 5.
        // The row itself fills places 0 and 9.
        for (int tier = 1; tier <= tiers; ++tier) {
            const int count =
                Items().Count(Gear(static_cast<eTierType>(tier), static_cast<eRankUpMaterialTypes>(kind)));
            event.fields[static_cast<size_t>(tier)] = std::to_string(count);
            all += count;
        }
        // Counts of 0, 0, 3, 0, 1 add up to 4 and are sent, zeros included; a kind with five zeros
        // sends no event.
        if (all > 0) event.Send();
    }
}

/// How many of this item are in the inventory, and how many in the stash.
static std::string CountsOf(const ItemId& item)
{
    // Three in the inventory and twelve in the stash give "3;12". The row of OnRankUpMaterials
    // leaves two places for each such pair, at 0 and at 2.
    return fmt::format("{};{}", Items().Count(item), QVA::GetStashItemCount(item));
}

// Adds up the cases of all tabs in one number, and stays silent when it is zero.
static void SendReadyCases(const Report& report)
{
    const int ready = Items().m_LootCases.GetAllGachaClaimStateQuantity(eGachaTabType::ALL);
    QVAEvent event = report.event;
    event.fields[1] = std::to_string(ready);
    if (ready > 0) event.Send();
}

// Places 0 to 5 take three pairs of rating and count, and places from 7 on take the best
// characters. The row fills 6, 17 and 18, so ten characters (7 to 16) just fit; a larger `told`
// would run into the total rating.
static void SendBest(const Report& report)
{
    constexpr int team = 5, told = 10;
    constexpr size_t first = 7;
    const PlayerData& player = PlayerData::Current();
    QVAEvent event = report.event;
    const auto put = [&](size_t place, float rating, size_t count) {
        event.fields[place] = Text::Exact(rating);
        event.fields[place + 1] = std::to_string(count);
    };
    put(0, player.GetTotalTopCharacterRating(team), player.GetTopCharacters(team).size());
    put(2, player.GetTotalTopCharactersRatingByGender(true, team), player.GetTopCharactersByGender(true, team).size());
    put(4, player.GetTotalTopCharactersRatingByGender(false, team),
        player.GetTopCharactersByGender(false, team).size());
    const auto best = player.GetTopCharacters(told);
    // A player with fewer than ten characters leaves the last of these places as they were.
    for (size_t i = 0; i < best.size(); ++i)
        event.fields[first + i] = QVA::GetCharInfoString(best[i]->m_character.get());
    event.Send();
}

// --- All together

static std::string MyAlliance()
{
    // The value is empty for a player without an alliance. Name and tag lose their semicolons,
    // because that sign separates values elsewhere, as in CountsOf.
    const auto clan = AllianceManager::MyClan();
    if (!clan) return {};
    return fmt::format("{}|{}|{}", WithoutSemicolons(clan->name), WithoutSemicolons(clan->tag),
                       EnumText(Backend::Instance()->player->clanRole));
}

// Gives twelve counts: six rarities from GetCharCount, then the same six from GetFemaleCharCount.
// In PlayerSummarySnapShot they start at 11 and the next value stands at 23, so another rarity
// here would need the later places moved.
static std::string RosterByStars()
{
    using enum eRarity;
    std::vector<std::string> counts;
    for (const bool areWomen : {false, true})
        for (const eRarity rarity : {STAR_1, STAR_2, STAR_3, HERO, STAR_4, STAR_5})
            counts.push_back(std::to_string(areWomen ? PlayerData::Current().GetFemaleCharCount(rarity)
                                                     : PlayerData::Current().GetCharCount(rarity)));
    return Text::Join(counts, ";");
}

void SnapshotReports()
{
    using enum eRarity;
    // A function and not a reference, so that the lambdas which copy it fetch the current player
    // data at each call.
    const PlayerData& (*player)() = []() -> const PlayerData& { return PlayerData::Current(); };
    // This value and the next each count a single item, one kind in one tier, and not the sum over
    // the tiers.
    AddValue("advancedGear", [] { return CountsOf(Gear(eTierType::TIER_2, eRankUpMaterialTypes::ADVANCED)); });
    AddValue("basicGear", [] { return CountsOf(Gear(eTierType::TIER_5, eRankUpMaterialTypes::BASIC)); });
    AddValue("totalRating", [=] { return Text::Exact(player().GetTotalRating()); });
    AddValue("myAlliance", MyAlliance);
    AddValue("country",
             [] { return Backend::IsInitialized() ? WithoutSemicolons(Backend::Instance()->player->country) : ""; });
    // Stays empty, and not "0", while the backend isn't initialized, so an unknown number can't be
    // taken for a player without devices.
    AddValue("devices", [] {
        return Backend::IsInitialized() ? std::to_string(Backend::Instance()->player->devicesData.size()) : "";
    });
    // Six stars are reported apart, since RosterByStars ends at five.
    AddValue("sixStars", [=] { return std::to_string(player().GetCharCount(STAR_6)); });
    AddValue("sixStarWomen", [=] { return std::to_string(player().GetFemaleCharCount(STAR_6)); });
    AddValue("rosterByStars", RosterByStars);
    AddValue("managers", [=] { return std::to_string(player().m_ownedTeamManagers.m_ownedTeamManagers.size()); });
    AddValue("gold", [=] { return std::to_string(player().m_wallet.Gold()); });
    AddValue("cash", [=] { return std::to_string(player().m_wallet.Cash()); });
    AddValue("hustle", [=] { return std::to_string(player().m_wallet.Balance(eCurrency::Hustle)); });
    // The value before the colon in "keys:sharedKeys" arrives here as `kind`, and its number
    // selects the type of key to count.
    AddWriterOf("sharedKeys", [](const Value& kind) {
        return std::to_string(
            Items().m_LootCases.GetGachaSharedKeysCount(static_cast<eGachaSharedKeysType>(kind.Number())));
    });
    // Each row holds the report's name, the event's name, the number of places and what goes in
    // them. The number must exceed the highest place used, also by the Send function: the summary
    // writes place 25 and so has 26.
    AddRows({
        {"OnGearSnapshot", "Inventory_Snapshot_Rank_Up_", 11, "0 @sessions, 9 @level", Shape{"", SendGear}},
        {"OnLootCaseSnapshot", "Inventory_Snapshot_Lootcase", 11, "0 @sessions, 9 @level", Shape{"", SendReadyCases}},
        {"OnRankUpMaterials", "Rank_Up_Materials", 11, "0 @advancedGear, 2 @basicGear, 6 @level"},
        {"SharedKeyQuantitySnapshot", "=keys", 26, "0 keys:sharedKeys, 6 @level"},
        {"OnTopZaruvEroze", "Top_Zaruveroze", 26, "6 @level, 17 @totalRating, 18 @wrestlers", Shape{"", SendBest}},
        {"PlayerSummarySnapShot", "Player_Summary", 26,
         "2 @myAlliance, 3 @sixStars, 4 @sixStarWomen, 5 @devices, 6 @level, 7 @country, 8 @gold, "
         "9 @cash, 10 @hustle, 11 @rosterByStars, 23 @managers, 24 @titleOrNone, 25 @titleCounts"},
    });
}
