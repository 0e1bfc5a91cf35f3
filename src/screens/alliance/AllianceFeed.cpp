/*
 * Turns the alliance's activities into what a feed can show: a sentence, a colour and a time.
 * TextOf picks a text by the kind of activity and fills in names and roles; its result is empty if
 * the activity is invalid or of a kind without a text. ColorOf groups the same kinds by colour.
 * TimeAgo and TimeLeft share InUnits and differ in their texts and in how they treat very short
 * times.
 */
#include "screens/alliance/AllianceFeed.h"

#include "backend/QV_User.h"
#include "backend/clans/QV_ClanActivity.h"
#include "engine/data/Texts.h"
#include "game/GameManager.h"
#include "online/AsyncAlliance.h"
#include "screens/alliance/AllianceNames.h"
#include "social/alliance/AllianceManager.h"
#include "social/alliance/AllianceMessage.h"

#include <algorithm>

using User = std::shared_ptr<const QV_User>;

static std::string NameOf(const User& user)
{
    // A missing user gives an empty name, so the sentence can still be built.
    return user ? AllianceNames::NameOf(*AllianceManager::CurrentRecordOf(user)) : "";
}

std::string AllianceFeed::TextOf(const QV_ClanActivity& activity)
{
    // The cases below read the data without a check of their own, so this test has to come first.
    if (!activity.IsValid() || !activity.data) return {};
    const std::string who = NameOf(activity.data->user), role = AsyncAlliance::RoleText(activity.data->role);
    switch (activity.activityType) {
    case ActivityType::CLAN_JOINED:
        // Founding an alliance arrives as a join as well. It is told apart by the role, since the
        // founder joins as owner.
        return Texts::Format(
            activity.data->role == ClanRole::owner ? "k_ALLIANCE_AL_ACT_CREATE" : "k_ALLIANCE_AL_ACT_JOIN", who, role);
    case ActivityType::CLAN_LEFT:
        return Texts::Format("k_ALLIANCE_AL_ACT_LEAVE", who);
    case ActivityType::CLAN_MEMBER_PROMOTED:
    case ActivityType::CLAN_MEMBER_DEMOTED: {
        const bool isUp = activity.activityType == ActivityType::CLAN_MEMBER_PROMOTED;
        // Demotions use the same type as promotions, so promotedByUser also names the one who
        // demoted the member.
        const auto* change = activity.As<QV_ClanActivityMemberPromoted>();
        return Texts::Format(isUp ? "k_ALLIANCE_AL_ACT_PROMOTE" : "k_ALLIANCE_AL_ACT_DEMOTE", who,
                             change ? NameOf(change->promotedByUser) : "", role);
    }
    case ActivityType::CLAN_OWNERSHIP_TRANSFER: {
        const auto* transfer = activity.As<QV_ClanActivityOwnershipTransfer>();
        // The old owner comes first here and the activity's user second, unlike in the other
        // texts, which begin with that user. The order must fit the placeholders of the text.
        return Texts::Format("k_ALLIANCE_AL_ACT_TRANSFER", transfer ? NameOf(transfer->oldOwner) : "", who);
    }
    case ActivityType::CLAN_MEMBER_REMOVED: {
        const auto* kicked = activity.As<QV_ClanActivityKicked>();
        return Texts::Format("k_ALLIANCE_AL_ACT_REMOVE", who, kicked ? NameOf(kicked->kickedByUser) : "");
    }
    case ActivityType::GIFT_REQUESTED:
        return Texts::Format("k_ALLIANCE_AL_ACT_REQUEST", who);
    case ActivityType::GIFT_RECEIVED:
        return Texts::Format("k_ALLIANCE_AL_ACT_RECEIVE", who);
    case ActivityType::CLAN_INFO_UPDATED:
        // The name comes from the activity's own user, not from the user in its data as in the
        // cases above.
        return Texts::Format("k_ALLIANCE_AL_ACT_UPDATE", NameOf(activity.user));
    case ActivityType::CLAN_EVENT_START:
    case ActivityType::CLAN_EVENT_END:
    case ActivityType::CLAN_CUSTOM_MSG:
        return AllianceMessage::TextOf(activity);
    default:
        return {};
    }
}

Color AllianceFeed::ColorOf(const QV_ClanActivity& activity)
{
    switch (activity.activityType) {
    case ActivityType::CLAN_JOINED:
        return {0.45f, 0.9f, 0.55f};
    case ActivityType::CLAN_LEFT:
    case ActivityType::CLAN_MEMBER_REMOVED:
        return {1.0f, 0.55f, 0.5f};
    case ActivityType::CLAN_MEMBER_PROMOTED:
    case ActivityType::CLAN_MEMBER_DEMOTED:
        return {0.55f, 0.8f, 1.0f};
    case ActivityType::CLAN_OWNERSHIP_TRANSFER:
        return {1.0f, 0.82f, 0.35f};
    case ActivityType::GIFT_REQUESTED:
    case ActivityType::GIFT_RECEIVED:
        return {0.95f, 0.65f, 1.0f};
    // Updates, events, custom messages and unknown kinds share this colour, so a new kind needs no
    // case here.
    default:
        return {0.9f, 0.93f, 1.0f};
    }
}

/// Returns the time in whole days, hours or minutes, whichever is the largest unit that fits.
static std::string InUnits(int64_t seconds, const char* minutes, const char* hours, const char* days)
{
    constexpr int64_t minute = 60, hour = 60 * minute, day = 24 * hour;
    // The division drops the remainder, and less than a minute is raised to 1: 150 seconds give 2
    // minutes, 30 seconds give 1.
    if (seconds < hour) return Texts::Format(minutes, std::max<int64_t>(seconds / minute, 1));
    // A unit starts exactly at its limit: 3600 seconds are 1 hour, 86399 are still 23 hours, and
    // 86400 are 1 day.
    return seconds < day ? Texts::Format(hours, seconds / hour) : Texts::Format(days, seconds / day);
}

std::string AllianceFeed::TimeAgo(int64_t time)
{
    constexpr int64_t minute = 60;
    const int64_t ago = GameManager::TimeInSeconds() - time;
    // This also covers a time that lies slightly in the future, as when two clocks differ, so a
    // negative age isn't shown.
    if (ago < minute) return Texts::Get("k_ALLIANCE_AL_CHAT_NOW");
    return InUnits(ago, "k_ALLIANCE_AGO_MINUTES", "k_ALLIANCE_AGO_HOURS", "k_ALLIANCE_AGO_DAYS");
}

std::string AllianceFeed::TimeLeft(int64_t seconds)
{
    // There is no text for "now" here: at 0 seconds or below, the result still says 1 minute.
    return InUnits(seconds, "k_CHAT_REQUEST_MINUTES", "k_CHAT_REQUEST_HOURS", "k_CHAT_REQUEST_DAYS");
}
