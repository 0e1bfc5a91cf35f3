// The home screen, the inbox, other players' prizes, and the player's titles and pictures.
#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "game/reports/fields/CharacterFields.h"
#include "game/reports/fields/ItemFields.h"
#include "items/kinds/eTitle.h"
#include "items/kinds/eTitleRarity.h"
#include "items/tables/ItemTables.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/inbox/InboxMessage.h"
#include "player/inventory/PlayerInventory.h"
#include "roster/kinds/eShowType.h"
#include "services/analytics/ReportCatalogue.h"

#include <algorithm>
#include <fmt/format.h>

using namespace Reports;
using enum eItemCategory;

// --- The inbox

/// Whether the player already owned the wrestler before this reward.
static std::string Ownership(const RewardItem& item)
{
    // Other kinds of items leave the field empty, because the question is put for wrestlers alone.
    if (item.m_ItemCategory != CHARACTERS) return {};
    const auto owned = PlayerData::Current().GetOwnedCharacter(static_cast<eCharacterNames>(item.m_subType1),
                                                               static_cast<eRarity>(item.m_subType2));
    // The reward must already be in the inventory when this runs. If the player holds exactly as
    // many copies as the reward brought, they all come from it: a reward of 2 gives "UnOwned" with
    // 2 copies held, but "Owned" with 5.
    return owned && owned->GetQuantity() != item.m_quantity ? "Owned" : "UnOwned";
}

/// Reports that the player has taken the items of an inbox message: sends one analytics event for each item.
static void SendClaim(const Report& report)
{
    // A message without items sends no event at all.
    for (const RewardItem& item : report.Get<InboxMessage>("message").m_RewardItem) {
        // Each item starts from a new copy of the row's event. Otherwise the "Source" and the
        // money fields of a coin would remain in the event of the next item.
        QVAEvent event = report.event;
        // The row OnInbox fills fields 0, 2 and 6. The fields written in this loop are left free
        // there, so the two must be changed together.
        event.fields[1] = EnumText(item.m_ItemCategory);
        if (QVA::IsCoin(item)) {
            event.fields[10] = "Source";
            QVA::PutMoney(event, item);
        } else {
            event.fields[3] = QVA::GetItemNameQty(item);
            // Wrestlers get their number of copies added to the text, for example "|2" at the end.
            if (item.m_ItemCategory == CHARACTERS) event.fields[3] += "|" + std::to_string(item.m_quantity);
            event.fields[8] = Ownership(item);
        }
        event.Send();
    }
}

// --- Titles

static const Title* TitleCalled(eTitle title)
{
    // Gives null for a title that the tables don't hold, so callers test the result before they
    // use it.
    return ItemTables::Current().m_TitleCollection.Find(&Title::m_eTitle, title);
}

static std::string RarityOf(eTitle title)
{
    const Title* record = TitleCalled(title);
    return record ? EnumText(record->m_TitleRarity) : "NA";
}

// Stricter than RarityOf: a title that the player doesn't own gives "NA" even if the tables know
// its rarity.
static std::string RarityIfOwned(eTitle title)
{
    return PlayerData::Current().m_inventory->m_ItemsInventory.IsTitleOwned(title) ? RarityOf(title) : "NA";
}

// Titles travel through reports as numbers. The writers below use this to turn them back into the
// enum.
static eTitle TitleIn(const Value& told) { return static_cast<eTitle>(told.Number()); }

/// Says whether the player gets this title automatically for earning another one several times; if so, for which one,
/// and how often it must be earned: "YES;TITLE_PERM_02;3".
static std::string Association(const Value& told)
{
    const Title* record = TitleCalled(TitleIn(told));
    // An unknown title is answered like one without an association, with the same three parts, so
    // the field keeps its form.
    if (!record || !record->m_AssociatedTitle) return "NO;NA;NA";
    return fmt::format("YES;{};{}", EnumText(record->m_AssociatedOnTitle), record->m_AsscociatedCount);
}

static int OwnedTitles(eTitleRarity rarity)
{
    // Counts by the rarity stored in each owned title's record, which the projection
    // &Title::m_TitleRarity reads.
    return static_cast<int>(std::ranges::count(PlayerData::Current().m_inventory->m_ItemsInventory.GetOwnedTitleList(),
                                               rarity, &Title::m_TitleRarity));
}

static int OwnedIcons()
{
    // Counts the stacks of icons, not the quantities within them.
    return static_cast<int>(PlayerData::Current().m_inventory->m_ItemsInventory.StacksOf(PROFILE_ICONS).size());
}

void HomeReports()
{
    using enum eTitleRarity;
    // In the rows below, "@title" asks for a value registered with AddValue, while
    // "title:titleRarity" passes the told title to a writer registered with AddWriterOf.
    AddValue("title", [] { return EnumText(PlayerData::Current().GetActiveTitle()); });
    // "titleRarity" is registered twice with different rules. This value is about the active title
    // and gives "NA" if it isn't owned. The writer of the same name further down is about the told
    // title and doesn't ask who owns it.
    AddValue("titleRarity", [] { return RarityIfOwned(PlayerData::Current().GetActiveTitle()); });
    AddValue("titles", [] {
        return std::to_string(PlayerData::Current().m_inventory->m_ItemsInventory.GetOwnedTitleList().size());
    });
    AddValue("legendaryTitles", [] { return std::to_string(OwnedTitles(LEGENDARY)); });
    AddValue("epicTitles", [] { return std::to_string(OwnedTitles(EPIC)); });
    AddValue("rareTitles", [] { return std::to_string(OwnedTitles(RARE)); });
    AddValue("uncommonTitles", [] { return std::to_string(OwnedTitles(UNCOMMON)); });
    AddValue("commonTitles", [] { return std::to_string(OwnedTitles(COMMON)); });
    AddValue("titleOrNone", [] {
        const eTitle title = PlayerData::Current().GetActiveTitle();
        // Without an active title there is a single "NA" and no bar. Otherwise title and rarity
        // are joined, as in "TITLE_PERM_02|EPIC".
        return title == eTitle::NONE ? "NA" : EnumText(title) + "|" + RarityOf(title);
    });
    AddValue("titleCounts", [] {
        // The total comes first, then the counts from legendary down to common. One legendary, two
        // rare and four common titles give "7|1|0|2|0|4".
        return fmt::format(
            "{}|{}|{}|{}|{}|{}", PlayerData::Current().m_inventory->m_ItemsInventory.GetOwnedTitleList().size(),
            OwnedTitles(LEGENDARY), OwnedTitles(EPIC), OwnedTitles(RARE), OwnedTitles(UNCOMMON), OwnedTitles(COMMON));
    });
    // The report sends one more than the number of stacks: 3 stacks give "4".
    AddValue("iconsAndOne", [] { return std::to_string(OwnedIcons() + 1); });
    AddWriterOf("titleRarity", [](const Value& title) { return RarityOf(TitleIn(title)); });
    // Used by OnTitleEnabled for both the new title and the one before, so either can come out as
    // "NA" when it isn't owned.
    AddWriterOf("ownedRarity", [](const Value& title) { return RarityIfOwned(TitleIn(title)); });
    AddWriterOf("association", Association);
    AddWriterOf("onlyEarned", [](const Value& title) {
        const Title* record = TitleCalled(TitleIn(title));
        // A title without a record counts as "NO". The std::string makes the lambda return text
        // that owns its characters, as the other writers do.
        return std::string(record && record->m_ShowOnlyWhenEarned ? "YES" : "NO");
    });
    AddWriterOf("titleCount", [](const Value& title) {
        // Looks the title up as an item, by its category and its number, and so gives the quantity
        // held rather than a yes or no.
        return std::to_string(
            PlayerData::Current().m_inventory->m_ItemsInventory.Count({TITLE, static_cast<int>(title.Number())}));
    });
    AddWriterOf("show",
                [](const Value& show) { return QVA::GetShowTypeString(static_cast<eShowType>(show.Number())); });
    AddWriter<InboxMessage>(
        "id", [](const InboxMessage& message) { return std::to_string(message.m_RefRewardMsg.rewardId); });
    AddWriter<InboxMessage>(
        "hasUrl", [](const InboxMessage& message) { return std::string(message.m_URL.empty() ? "No" : "Yes"); });
    // The image is looked up in the reward message inside the inbox message, whereas "hasUrl"
    // tests the link of the inbox message itself. One can be present without the other.
    AddWriter<InboxMessage>("hasImage", [](const InboxMessage& message) {
        return std::string(message.m_RefRewardMsg.rwdUrl.empty() ? "No" : "Yes");
    });
    // OnInbox hands its event to SendClaim, which sends once for each item. The title rows that
    // show a change put the told title and the one before side by side, each followed by its
    // rarity.
    AddRows({
        {"OnNewsFeed", "News_Feed", 1, "0 'Banner;' + banner + hasTag?;: + tag"},
        {"OnNewsFeedTrackCount", "News_Feed_Counter", 2, "0 banner, 1 count"},
        {"OnHomeMenuFreeLoot", "Home_Menu", 1, "0 'FreeLoot'"},
        {"OnHomeMenuSuperStarInfo", "Home_Menu", 2, "0 'SuperStar_info', 1 who:info"},
        {"Choose_Faction", "Choose_Faction", 11, "0 show:show"},
        {"Conclude_Faction", "Conclude_Faction", 11, "0 show:show"},
        {"OnSocialInbox", "Social", 3, "0 list, 1 isRead?READ:UNREAD, 2 'Inbox'"},
        {"OnInbox", "Inbox", 11, "0 message:id, 2 isAll?Claim_All:Claim, 6 @level", Shape{"", SendClaim}},
        {"OnInboxNav", "Inbox_Nav", 26,
         "0 message:id, 1 isFollowed?GoTo:Delete, 2 place, 3 @level, 4 message:hasUrl, 5 message:hasImage"},
        {"OnInboxNavOpen", "Inbox_Open", 26, "0 message:id, 3 @level, 4 message:hasUrl, 5 message:hasImage"},
        {"OnTickerDisplay", "Ticker_Text", 26, "0 @screen, 1 case, 2 who:name, 3 who:rarity, 6 @level"},
        {"OnTitleAdded", "Title_Added", 26,
         "0 title, 1 title:titleRarity, 2 source, 3 title:association, 6 @level, 7 title:onlyEarned, "
         "8 title:titleCount"},
        {"OnTitleEnabled", "Title_Enable", 26,
         "0 title, 1 title:ownedRarity, 2 before, 3 before:ownedRarity, 6 @level"},
        {"OnTitleViewed", "Title_View", 26, "0 @title, 1 @titleRarity, 2 title, 3 title:titleRarity, 6 @level"},
        {"OnTitleSectionVisit", "Title_Section_Visit", 26,
         "0 @title, 1 @titleRarity, 2 @titles, 3 @legendaryTitles, 4 @epicTitles, 5 @rareTitles, 6 @level, "
         "7 @uncommonTitles, 8 @commonTitles"},
        {"OnProfileIconAdded", "Profile_Icon_Added", 26,
         "2 icon, 3 @iconsAndOne, 4 @allianceTag, 5 @allianceName, 6 @level"},
        {"OnProfileIconChanged", "Profile_Icon_Changed", 26,
         "2 icon, 3 @iconsAndOne, 4 @allianceTag, 5 @allianceName, 6 @level, 7 before"},
    });
}
