// Loot cases, the stash, and the player's belongings.
#include "engine/data/Text.h"
#include "game/reports/fields/CharacterFields.h"
#include "game/reports/fields/ItemFields.h"
#include "items/GachaItem.h"
#include "items/ItemInfo.h"
#include "items/ItemNames.h"
#include "items/kinds/GachaType.h"
#include "items/kinds/eAllianceHealKitType.h"
#include "items/kinds/eHealKitType.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/rewards/LootOpening.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "services/analytics/ReportCatalogue.h"

#include <algorithm>
#include <fmt/format.h>

using enum eItemCategory;
using namespace Reports;
using Names = std::vector<std::string>;

// --- Contents of cases

static void DescribeWrestler(const GachaItem& item, Names& fields)
{
    // SendLoot calls this only for CHARACTERS, where the first subtype names the wrestler and the
    // second one the rarity. For other categories these casts would give names that mean nothing.
    const auto name = static_cast<eCharacterNames>(item.m_subType1);
    const auto rarity = static_cast<eRarity>(item.m_subType2);
    // The limit is above one and not above zero: a count of 1 is still written as "UnOwned", and
    // "Owned" begins with 2.
    fields[7] = PlayerData::Current().ReturnCharacterCount(name, rarity) > 1 ? "Owned" : "UnOwned";
    const CharacterDetails* who = PlayerData::Current().GetOwnedCharacterDetails(name, rarity);
    // Field 7 is set by now, so it is sent even without details. Fields 15 to 20 then stay as they
    // were in the event.
    if (!who) return;
    fields[15] = EnumText(rarity);
    fields[16] = Text::Exact(who->m_CharRating);
    fields[17] = std::to_string(who->m_currentRank);
    fields[18] = std::to_string(who->m_currentLevel);
    fields[19] = QVA::GetCharShowTypeInfo(*who, "|");
    fields[20] = EnumText(who->m_characterColors);
}

// Writes the manager's name in field 8 whether or not the player has the manager, then class and
// rank only for an owned one. Field 10 between them is left alone, because SendLoot uses it for
// currencies.
static void DescribeManager(const GachaItem& item, Names& fields)
{
    const auto name = static_cast<eTeamManagerName>(item.m_subType1);
    fields[8] = EnumText(name);
    const auto owned = PlayerData::Current().m_ownedTeamManagers.GetOwnedTeamManager(name);
    if (!owned) return;
    fields[9] = EnumText(owned->m_TeamManager->m_ManagerClass);
    fields[11] = std::to_string(owned->m_TeamManager->m_currentRank);
}

static std::string NameInCase(const GachaItem& item)
{
    const std::string first = QVA::SubtypeName<1>(item), second = QVA::SubtypeName<2>(item);
    switch (item.m_ItemCategory) {
    case CHAR_LEVELUP_MATERIAL: {
        // The rules are found by all three parts of the id. If the table has none, the worth is
        // written as 0, so the text keeps its three parts.
        const ItemRules* rules = ItemTables::Current().Rules({item.m_ItemCategory, item.m_subType1, item.m_subType2});
        return fmt::format("{}|{}|{}", first, second, rules ? rules->worth : 0);
    }
    case CHAR_RANKUP_MATERIAL:
    case OVERDRIVE_MATERIAL:
    case SKILL_MATERIAL_SMASH:
    case SKILL_MATERIAL_STYLE:
    case SKILL_MATERIAL_STEAL:
        return first + "|" + second;
    case CHARACTERS:
    case CURRENCY:
    case HEAL_REVIVE_KIT:
    case BOOSTS:
    case GACHA:
    case GACHA_SHARDS:
    case ENERGY_REFILLS:
    case AUTO_WIN_TICKET:
    case GACHA_REROLL:
        return first;
    case XP:
        return "XP";
    // TEAM_MANAGER also ends here, so field 4 is empty for managers and their name comes from
    // DescribeManager in field 8.
    default:
        return {};
    }
}

/// Adds the money from a loot case, and the balance. `alsoComing` is money that hasn't been paid yet.
static void AddMoney(QVAEvent& event, const GachaItem& item, int64_t alsoComing)
{
    // The test is here so that both senders can call this for items of any category.
    if (item.m_ItemCategory != CURRENCY) return;
    event.fields[25] = "Source";
    QVA::PutMoney(event, item.m_subType1, item.m_quantity, alsoComing);
}

// Completes a copy of the event, since the report itself is constant. The row's text names fields
// 0, 1, 3, 5, 6 and 21 to 23; this sender and its helpers write other ones. Keep the two sets
// apart when adding a field.
static void SendLoot(const Report& report)
{
    QVAEvent event = report.event;
    const auto& item = report.Get<GachaItem>("item");
    event.fields[4] = NameInCase(item);
    if (item.m_ItemCategory == CHARACTERS) DescribeWrestler(item, event.fields);
    if (item.m_ItemCategory == TEAM_MANAGER) DescribeManager(item, event.fields);
    if (item.m_ItemCategory == CURRENCY) event.fields[10] = "Source";
    // Zero means that no money is still to come, whereas SendChoice passes the whole quantity.
    AddMoney(event, item, 0);
    event.Send();
}

// --- Chosen rewards

static std::string Option(const GachaItem& item)
{
    // SetSubtypeStrings fills both strings through its parameters. The result has four parts, so
    // an empty subtype shows as two bars side by side.
    std::string first, second;
    Utility::SetSubtypeStrings(item, first, second);
    return fmt::format("{}|{}|{}|{}", EnumText(item.m_ItemCategory), first, second, item.m_quantity);
}

/// Reports the rewards that a player could choose from: up to ten, in a field each. The field after the fifth has the
/// player's level.
static void SendChoice(const Report& report)
{
    QVAEvent event = report.event;
    constexpr size_t most = 10, beforeLevel = 5;
    const auto& offer = report.Get<std::vector<Loot>>("offer");
    // Offers 0 to 4 go to fields 1 to 5, and offers 5 to 9 to fields 7 to 11, because the row puts
    // the level in field 6. An eleventh offer is dropped.
    for (size_t i = 0; i < std::min(offer.size(), most); ++i)
        event.fields[i < beforeLevel ? i + 1 : i + 2] = Option(offer[i].item);
    const auto& chosen = report.Get<GachaItem>("chosen");
    // The chosen reward comes as an argument of its own and is not looked up in the offer, so it
    // is reported even if its offer was beyond the tenth.
    event.fields[24] = Option(chosen);
    // The quantity is passed twice: as the amount of this reward and as money that the balance
    // doesn't have yet.
    AddMoney(event, chosen, chosen.m_quantity);
    event.Send();
}

// --- The stash

static std::string NameInStash(const ItemId& item)
{
    const std::string first = Utility::GetSubtypeName(item.category, 1, item.subtype1);
    const std::string second = Utility::GetSubtypeName(item.category, 2, item.subtype2);
    // The order of the parts differs from NameInCase: level-up and rank-up materials have the
    // second subtype first here. Don't merge the two functions without keeping both orders.
    switch (item.category) {
    case CHAR_LEVELUP_MATERIAL:
    case CHAR_RANKUP_MATERIAL:
        return second + "|" + first;
    case HEAL_REVIVE_KIT:
    case BOOSTS:
    case ENERGY_REFILLS:
    case AUTO_WIN_TICKET:
        return first;
    case OVERDRIVE_MATERIAL:
    case SKILL_MATERIAL_SMASH:
    case SKILL_MATERIAL_STYLE:
    case SKILL_MATERIAL_STEAL:
        return fmt::format("{}|{}|{}", EnumText(item.category), first, second);
    // An empty name also tells SendSales to leave the item out.
    default:
        return {};
    }
}

/// Sends one analytics event for each kind of item that was sold, with the number of items.
static void SendSales(const Report& report)
{
    // A list of pairs keeps the kinds in the order in which they were first sold, which is also
    // the order of the events.
    std::vector<std::pair<ItemId, int>> sales;
    for (const PlayerInventory::Stack& sold : report.Get<std::vector<PlayerInventory::Stack>>("sold")) {
        if (NameInStash(sold->m_id).empty()) continue;
        // Searches by the id alone. Entries A, B, A become A with 2 and B with 1; each entry of
        // the sold list adds one.
        auto same = std::ranges::find(sales, sold->m_id, &std::pair<ItemId, int>::first);
        if (same == sales.end())
            sales.emplace_back(sold->m_id, 1);
        else
            ++same->second;
    }
    for (const auto& [item, count] : sales) {
        // Each kind starts from a fresh copy of the row's event, so the level and 'Source' are in
        // all of them.
        QVAEvent event = report.event;
        const ItemRules* rules = ItemTables::Current().Rules(item);
        event.fields[0] = EnumText(item.category) + "|" + NameInStash(item);
        event.fields[1] = std::to_string(count);
        // The income is that of the whole kind: 3 items at 50 each give 150. Items without rules
        // count as sold for 0.
        event.currencyValue = std::to_string(count * (rules ? rules->sellingCost : 0));
        event.Send();
    }
}

// --- Kits

/// How many kits the player has that heal, or that revive: eight kinds for ordinary fights, then the player's level,
/// then eight kinds for alliance events.
static std::string Kits(bool heals)
{
    const int first = heals ? 0 : static_cast<int>(eHealKitType::REVIVE_KIT);
    constexpr int sizes = 4, between = 8;
    std::vector<std::string> counts;
    // The loops give 2 categories x 2 groups x 4 sizes = 16 counts. For healing kits, the subtypes
    // are 0 to 3 and 8 to 11 in both categories. The nesting decides the order of the fields, so
    // don't swap the loops.
    for (const eItemCategory category : {HEAL_REVIVE_KIT, ALLIANCE_HEAL_REVIVE_KIT})
        for (const int group : {first, first + between})
            for (int size = 0; size < sizes; ++size)
                counts.push_back(std::to_string(QVA::GetItemQuantity({category, group + size, -1})));
    // The level goes in at index 6, after six of the counts, and the other ten follow it. Other
    // rows here also have the level in field 6. The list then has 17 entries.
    counts.insert(counts.begin() + 6, std::to_string(PlayerData::Level()));
    return Text::Join(counts, ";");
}

void LootReports()
{
    // The functions ask for the current player when they run, not when they are registered, so no
    // player needs to be loaded here.
    AddValue("rerolls", [] { return std::to_string(PlayerData::Current().m_inventory->GetGachaRerollCount()); });
    AddValue("stashSize", [] { return std::to_string(PlayerData::Current().m_inventory->GetStashList().size()); });
    AddValue("healKits", [] { return Kits(true); });
    AddValue("reviveKits", [] { return Kits(false); });
    AddWriter<ItemInfo>("subtype1", [](const ItemInfo& item) {
        return QVA::GetSubTypeName(1, item.Item, item.Subtype1, item.Subtype2);
    });
    AddWriter<ItemInfo>("subtype2", [](const ItemInfo& item) {
        return QVA::GetSubTypeName(2, item.Item, item.Subtype1, item.Subtype2);
    });
    AddWriter<ItemInfo>("category", [](const ItemInfo& item) { return EnumText(item.Item); });
    AddWriter<GachaItem>("itemCategory", [](const GachaItem& item) { return EnumText(item.m_ItemCategory); });
    AddWriter<GachaItem>("count", [](const GachaItem& item) { return std::to_string(item.m_quantity); });
    // The number is what GetItemQuantity returns for the id at the time of the report, not an
    // amount that came with the report.
    AddWriter<ItemId>("stashed", [](const ItemId& item) {
        return EnumText(item.category) + "|" + std::to_string(QVA::GetItemQuantity(item));
    });
    // In a row's text, "@" marks a value from AddValue, and "item:count" sends an argument through
    // a writer from AddWriter. Shape lists the arguments that its sender reads and that the text
    // doesn't name, so a new Get in a sender may need a new name there.
    AddRows({
        {"On_Lootcase_Open", "Lootcase", 26,
         "0 source, 1 case, 3 item:itemCategory, 5 item:count, 6 @level, 21 @rerolls, 22 isRerolled?Yes:No, 23 count",
         Shape{"", SendLoot}},
        {"OnPickerRewardPick", "Festival_Lootcase_Opened", 26, "0 case, 6 @level, 23 isPicker?Picker:Festival",
         Shape{"chosen, offer", SendChoice}},
        {"OnLootSectionTab", "Inventory", 1, "0 tab + hasCases?;: + ready"},
        {"OnStashItemClaimed", "Inventory", 11, "0 'Stash_Claimed', 1 item:stashed"},
        {"OnStashItemExpired", "Inventory", 11, "0 'Stash_Expired', 1 item:stashed"},
        {"OnStashBalance", "Stash_Balance", 2, "0 @sessions, 1 @stashSize"},
        {"OnStashCleared", "Stash_Cleared", 2, "0 @sessions, 1 removed"},
        {"OnStashSell", "Stash_Sell", 11, "6 @level, 10 'Source'", Money{"'1'", "''"}, Shape{"sold", SendSales}},
        {"OnHealKits", "Heal_Inventory_Stash", 26, "0 @healKits"},
        {"OnReviveKits", "Revive_Inventory_Stash", 26, "0 @reviveKits"},
        {"OnAdded_To_Inventory", "Added_To_Inventory", 11,
         "0 item:category, 1 item:subtype1, 2 item:subtype2, 3 count, 6 @level"},
    });
}
