/*
 * Translates between the comma-separated data of a message and the object that the game uses. Read
 * splits the data and lets ReadItems interpret the fifth field and ReadAudience the last three.
 * Within the fifth field, "~" separates items and ";" the parts of an item, while invitations have
 * a separator of their own. RewardData and InviteData write the same format, so a change to one
 * direction needs the same change in the other.
 */
#include "player/inbox/InboxMessage.h"

#include "backend/clans/QV_Clan.h"
#include "backend/clans/QV_ClanInvites.h"
#include "core/helpers/StringIdentifier.h"
#include "core/helpers/Utility.h"
#include "engine/data/Text.h"
#include "engine/net/WebAddress.h"
#include "game/GameManager.h"
#include "items/ItemNames.h"
#include "player/PlayerData.h"
#include "player/rewards/Givable.h"
#include "services/liveops/QVTimer.h"
#include "services/logging/GameLog.h"

#include <algorithm>

// Looks for the word anywhere in the field, so surrounding blanks do no harm, but lower case
// doesn't count.
static bool IsYes(const std::string& field) { return field.find("YES") != std::string::npos; }

std::shared_ptr<InboxMessage> InboxMessage::Read(Inbox::Reward message)
{
    std::vector<std::string> fields = Text::Split(message.rewardData, ",");
    constexpr size_t fewest = 5, most = 12;
    if (fields.size() < fewest) {
        GameLog::Error("A message of the inbox makes no sense: " + message.rewardData);
        return nullptr;
    }
    // Fills up with empty fields, so that the indexes up to 11 exist below even if the message has
    // just five fields. Fields after the twelfth are dropped.
    fields.resize(most);
    auto read = std::make_shared<InboxMessage>();
    // Must come before ReadItems, which looks at m_RefRewardMsg.isLocal. The fields are copies, so
    // moving the message doesn't affect them.
    read->m_RefRewardMsg = std::move(message);
    read->m_bIsTimerActive = IsYes(fields[1]);
    read->m_URL = WebAddress::OnlySafe(fields[2]);
    // The link's text is dropped together with an address that was not accepted.
    read->m_URLText = read->m_URL.empty() ? "" : fields[3];
    // ReadItems has to run before the audience is checked: for an invitation it assigns
    // shouldShowMessage, whereas the later steps can only clear it.
    const bool isGift = IsYes(fields[0]), isWhole = read->ReadItems(fields[4]);
    read->m_bIsRewardMessage = isGift && (!read->m_RewardItem.empty() || !read->version.empty());
    // hides a gift that this version can't read completely; a newer version may know all of its items
    if (isGift && !isWhole) read->shouldShowMessage = false;
    // A field that is empty or not a number becomes 0, which stands for NONE.
    read->navigate = Utility::ToEnum<UIFeedNavigation>(Text::ToInt(fields[5]).value_or(0));
    read->m_buttonName = Text::Trim(fields[6]);
    read->m_productId = Text::Trim(fields[7]);
    read->m_showPopup = IsYes(fields[8]);
    read->ReadAudience(fields);
    return read;
}

/// Whether the value is within a range that is given as text: "3_10" means from 3 to 10, and "3_-1" has no maximum.
static bool IsWithin(const std::string& window, int value)
{
    const std::vector<std::string> ends = Text::Split(window, "_");
    // Text that doesn't have exactly two ends, such as an empty field, sets no limit.
    return ends.size() != 2 ||
           Utility::IsInRange(value, Text::ToInt(ends[0]).value_or(0), Text::ToInt(ends[1]).value_or(0));
}

void InboxMessage::ReadAudience(const std::vector<std::string>& fields)
{
    const bool hasPaid = PlayerData::Current().m_totalAmountSpent > 0.0;
    // Combines with the value so far, so a message that was hidden before stays hidden whatever
    // the audience is.
    shouldShowMessage &= IsWithin(fields[9], GameManager::GetInstallDays());
    shouldShowMessage &= IsWithin(fields[10], PlayerData::Level());
    // An empty field admits everyone. Text that starts with "PU" admits players who have paid, and
    // other text admits those who haven't.
    shouldShowMessage &= fields[11].empty() || fields[11].starts_with("PU") == hasPaid;
}

/// Subscriptions can't be given away, since only the device's store grants them.
static bool IsSubscription(eItemCategory category)
{
    return category == eItemCategory::SUBSCRIPTION_KRAVIX_PASS || category == eItemCategory::SUBSCRIPTION_VIP_PASS;
}

/// Reads an item such as "GACHA;DAILY;;1". Messages come from outside the game, so large amounts are limited.
std::optional<RewardItem> InboxMessage::ReadItem(const std::string& entry)
{
    constexpr int most = 10'000'000;
    const std::vector<std::string> parts = Text::Split(entry, ";");
    if (parts.size() < 4) return std::nullopt;
    const auto category = Utility::ParseEnum(eItemCategory::NONE, parts[0]);
    const bool isRefill = category == eItemCategory::ENERGY_REFILLS;
    // Refills may leave a subtype empty, which then means 0. In other cases an absent result makes
    // the whole entry invalid.
    auto subtype = [&](int which) {
        return isRefill && parts[which].empty() ? 0 : Utility::GetSubtype(category, which, parts[which]);
    };
    const std::optional<int> first = subtype(1), second = subtype(2);
    // A quantity that isn't a number becomes 0 and is refused below, like negative ones.
    const int quantity = Text::ToInt(parts[3]).value_or(0);
    if (category == eItemCategory::NONE || IsSubscription(category)) return std::nullopt;
    if (!first || !second || quantity < 1) return std::nullopt;
    // An amount of 25,000,000 is cut to 10,000,000 instead of being refused.
    return RewardItem(category, *first, *second, std::min(quantity, most));
}

static constexpr std::string_view invitation = StringIdentifier::ALLIANCE_INVITE_PREFIX,
                                  separator = StringIdentifier::ALLIANCE_INVITE_SEP;

// Expects the order of parts that InviteData writes. With any other number of parts the message is
// hidden and both ids stay empty.
void InboxMessage::ReadInvite(const std::string& payload)
{
    const std::vector<std::string> parts = Text::Split(payload, separator);
    constexpr size_t whole = 10, clan = 6, invite = 8;
    shouldShowMessage = parts.size() == whole;
    if (!shouldShowMessage) return;
    m_ClanID = parts[clan];
    m_InviteID = parts[invite];
}

// Needs an invitation whose clan is set, since it is dereferenced at once.
std::string InboxMessage::InviteData(const QV_ClanInvite& invite)
{
    const QV_Clan& clan = *invite.clan;
    // A comma in a name would start a new field of the message, and a separator would shift the
    // ids that ReadInvite takes by position.
    const auto plain = [](const std::string& text) {
        return Text::Replace(Text::Replace(text, ",", " "), separator, "");
    };
    // ReadInvite finds the clan's id at index 6 and the invitation's id at index 8. The empty part
    // before the latter keeps that position.
    const std::string parts[] = {std::string(invitation),
                                 invite.id,
                                 plain(clan.name),
                                 plain(clan.tag),
                                 std::to_string(clan.memberCount),
                                 std::to_string(clan.memberMax),
                                 clan.id,
                                 "",
                                 invite.inviteID,
                                 std::to_string(invite.sentTimestamp)};
    return "NO,YES,,," + Text::Join(parts, separator);
}

/// Whether this game's tables have the item.
static bool IsThere(const RewardItem& item)
{
    return IsGivable({item.m_ItemCategory, item.m_subType1, item.m_subType2});
}

bool InboxMessage::ReadItems(const std::string& payload)
{
    // An invitation takes up the whole field, so it is recognized before the field is split into
    // items. The result is true even for a malformed one, because ReadInvite hides it by itself.
    if (payload.starts_with(invitation)) {
        ReadInvite(payload);
        return true;
    }
    constexpr std::string_view restores = "INBOX_PROGRESSION;";
    bool isWhole = true;
    // The game's own messages keep items that its tables lack. PlayerInbox checks them again
    // before it shows the message, so such a gift can wait instead of being rejected here.
    const bool isOurs = m_RefRewardMsg.isLocal;
    for (const std::string& entry : Text::SplitWithoutEmpty(payload, "~")) {
        if (entry.starts_with(restores)) {
            // "INBOX_PROGRESSION;before" gives "before". If there are several such entries, the
            // last one counts.
            version = entry.substr(restores.size());
        } else if (std::optional<RewardItem> item = ReadItem(entry); item && (isOurs || IsThere(*item))) {
            m_RewardItem.push_back(std::move(*item));
        } else {
            GameLog::Error("A message of the inbox gives something that nobody knows: " + entry);
            // The loop goes on to collect the other items, but Read hides a gift that isn't whole.
            isWhole = false;
        }
    }
    return isWhole;
}

std::string InboxMessage::RewardData(const std::vector<RewardItem>& items, bool expires)
{
    std::vector<std::string> entries;
    for (const RewardItem& item : items) {
        const eItemCategory category = item.m_ItemCategory;
        const std::string parts[] = {EnumText(category), Utility::GetSubtypeName(category, 1, item.m_subType1),
                                     Utility::GetSubtypeName(category, 2, item.m_subType2),
                                     std::to_string(item.m_quantity)};
        entries.push_back(Text::Join(parts, ";"));
    }
    // Both beginnings contain four commas, which puts the items into the fifth field, where Read
    // expects them.
    return (expires ? "YES,YES,,," : "YES,,,,") + Text::Join(entries, "~");
}

std::string InboxMessage::DisplayTitle() const
{
    const std::string& name = m_RefRewardMsg.rewardName;
    // "__Gift" is shown as "Gift".
    return name.starts_with("__") ? name.substr(2) : name;
}

int64_t InboxMessage::SecondsLeft() const
{
    // The limit of 0 covers both a time that has passed and a negative stamp. With 2500
    // milliseconds left the result is 2.
    return std::max<int64_t>(m_RefRewardMsg.expiredTimeStamp - QVTimer::CurrentMilliSeconds(), 0) / 1000;
}
