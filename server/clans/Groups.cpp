/*
 * Finds, creates, searches and removes clans, tells players about them, and keeps their feed of
 * activities. A clan is a document of kind "clan" whose `members` object decides who belongs to
 * it; the search keys, the member count and the ratings are worked out from it and from the
 * members' own documents. Feeds, states and standings lie in separate documents under the clan's
 * id, so removing a clan has to clear them as well. What happens to a player goes through `Record`
 * into two places: the player's own trail, from which the time before they may return is reckoned
 * later, and the clan's feed. Both lists run from the latest entry to the oldest, and the code
 * that searches or shortens them relies on that order.
 */
#include "server/clans/Groups.h"

#include "backend/ScoreNames.h"
#include "backend/clans/ClanTitle.h"
#include "core/helpers/StringIdentifier.h"
#include "engine/data/Text.h"
#include "player/profile/ProfileSelectData.h"
#include "server/Limits.h"
#include "server/accounts/Public.h"
#include "server/boards/Leagues.h"
#include "server/boards/Scores.h"
#include "social/alliance/AllianceMessage.h"

#include <algorithm>
#include <cmath>
#include <ranges>

namespace Servers {

/// Adds keys for all parts of a text, so that the clan can be found by any of them.
static void AddParts(Documents::Keys& keys, const char* name, const std::string& text)
{
    // Cuts older names, which may exceed the current limit.
    const std::u32string characters = Text::ToCharacters(Text::ToLower(text)).substr(0, Limits::clanName);
    // Adds the lower-case text from each of its characters on: "Abc" gives "abc", "bc" and "c". A
    // search by beginning thus also finds what stands in the middle of a name. Cutting by
    // characters instead of bytes keeps letters of several bytes whole.
    for (size_t at = 0; at < characters.size(); ++at)
        keys.push_back(Documents::Beginning(name, Text::FromCharacters(characters.substr(at))));
}

// The keys are derived from the clan's content alone, so they are outdated as soon as members,
// requests or scores change and must then be made anew. Several keys may share a name, such as one
// "member" key for each member.
Documents::Keys Groups::KeysOf(const Json& group)
{
    const Json& attributes = group["attributes"];
    const std::string& name = group["name"].Text();
    Documents::Keys keys{{"name", Text::ToLower(name)}};
    // adds the keys by which players find a clan, except to clans that were made for a single event
    if (!IsOfStrangers(group)) {
        keys.push_back({"membership", group["membership"].Text()});
        keys.push_back({"member_count", static_cast<double>(group["members"].Count())});
    }
    if (group["isMadeUp"].Bool()) keys.push_back({"made-up", "true"});
    for (const char* part : {"tag", "country"})
        keys.push_back({std::string("attributes.") + part, Text::ToLower(attributes[part].Text())});
    AddParts(keys, "name", name);
    AddParts(keys, "attributes.tag", attributes["tag"].Text());
    int64_t lastJoined = 0;
    for (const auto& [member, membership] : group["members"].AllMembers()) {
        // `Of` finds a player's clan by this key.
        keys.push_back({"member", member});
        lastJoined = std::max(lastJoined, membership["since"].Int64());
    }
    // Stays 0 for a clan without members.
    keys.push_back({"last joined", static_cast<double>(lastJoined)});
    for (const auto& [request, from] : group["requests"].AllMembers()) keys.push_back({"asker", from["from"].Text()});
    for (const auto& [board, score] : group["profile_scores"].AllMembers())
        if (!Public::IsOfLeague(board)) keys.push_back({board, score.Double()});
    // Scores of leagues get the league in front of the board, as in "league:board", so that equal
    // boards of different leagues stay apart.
    for (const auto& [league, scores] : group["league_scores"].AllMembers())
        for (const auto& [board, score] : scores.AllMembers()) keys.push_back({league + ":" + board, score.Double()});
    return keys;
}

// Brings ids that games send into the form used for lookups: "AB-12" becomes "ab12".
static std::string Plain(const std::string& id) { return Text::ToLower(Text::Replace(id, "-", "")); }

const Json* Groups::Find(Documents& documents, const std::string& id) { return documents.Find("clan", Plain(id)); }

// Goes by the "member" keys from `KeysOf`, not by anything in the player's document. Null means
// that the player is in no clan, so callers must check for it.
const Json* Groups::Of(Documents& documents, const Json& player)
{
    const std::string id = documents.IdBy("clan", "member", IdOf(player));
    return id.empty() ? nullptr : documents.Find("clan", id);
}

// The new clan has neither a name nor an owner yet; the caller has to add them. The reference
// leads into the stored document, so changes to it change the clan.
Json& Groups::Make(Documents& documents)
{
    const std::string id = NewId();
    Json& group = documents.Make("clan", id);
    group = Json::Members{{"id", id}, {"kind", "clan"}, {"creation_time", TimeText()}};
    for (const char* part : {"attributes", "profile_scores", "currencies", "members"}) Member(group, part);
    return group;
}

bool Groups::IsOfEvents(const std::string& key) { return Text::Contains(key, ":"); }

static constexpr const char* leftKind = "left by clan";

// Saves what a clan that is about to be removed has told about events, together with its members.
// It reads the clan's states, so it must run before these are removed.
static void KeepEvents(Documents& documents, const Json& group)
{
    DropOver(documents, leftKind);
    Json events = Json::Object();
    for (const auto& [key, state] : ReadPartOf(documents, group, "states")[Groups::keptTexts].AllMembers())
        if (Groups::IsOfEvents(key)) events.Set(key, state);
    // Without texts about events nothing is kept, and `WhenLeft` then has just the player's trail
    // to go by.
    if (events.Count() == 0) return;
    Json& left = documents.Make(leftKind, IdOf(group));
    left = Json::Members{{"events", events}, {"time", Now()}, {"expires", Now() + Leagues::askedFor}};
    left.Set("members", group["members"]);
}

// Returns a reference, so an unknown clan yields a part of the shared `Call::nobody` instead of a
// temporary value.
const Json& Groups::LeftBy(Documents& documents, const std::string& group)
{
    const Json* left = documents.Find(leftKind, Plain(group));
    return (left ? *left : Call::nobody)["events"];
}

bool Groups::IsOfStrangers(const Json& group) { return ClanTitle::IsOfStrangers(group["name"].Text()); }

std::vector<std::string> Groups::ChannelsOf(const std::string& group)
{
    return {"#" + group, std::string("#") + StringIdentifier::CHAT_PAYLOAD_ALLIANCE_CLAN_TAG_PREFIX + group};
}

// The order matters: the events are saved while the states still exist, and the clan's own
// document goes last, since `group` may refer to that very document.
void Groups::Remove(Documents& documents, const Json& group)
{
    KeepEvents(documents, group);
    const std::string& id = IdOf(group);
    for (const char* part : {"states", "activities", "standings"}) documents.Remove(part, id);
    for (const std::string& channel : ChannelsOf(id)) documents.Remove("talk", channel);
    documents.Remove("clan", id);
}

// Players who are null, such as unknown callers, are in no clan.
bool Groups::IsIn(const Json& group, const Json& player)
{
    return !player.IsNull() && group["members"].Has(IdOf(player));
}

/// Returns when the player left a clan, if an event of their trail tells that; otherwise absent.
static std::optional<int64_t> WhenLeftBy(const Json& event)
{
    const std::string& what = event["evt"].Text();
    if (what != "CLAN_LEFT" && what != "CLAN_MEMBER_REMOVED") return {};
    const std::optional<DateTime> time = DateTime::Parse(event["evt_time"].Text());
    return time ? std::optional(time->UnixSeconds()) : std::nullopt;
}

static constexpr int64_t staysOut = 8 * 3600; // seconds after which a player may return to a clan that they have left

// A clan that was removed counts as left by its last members at the time of its removal, since
// their trails needn't tell of it. Otherwise the first match in the trail is the latest departure.
std::optional<int64_t> Groups::WhenLeft(Documents& documents, const Json& player, const std::string& group)
{
    if (const Json* left = documents.Find(leftKind, Plain(group)))
        if ((*left)["members"].Has(IdOf(player))) return (*left)["time"].Int64();
    // goes through the player's own activities in clans, the latest first
    for (const Json& event : ReadPartOf(documents, player, "trail").AllItems())
        if (const auto time = event["group_id"].Text() == Plain(group) ? WhenLeftBy(event) : std::nullopt) return time;
    return {};
}

// Returns the seconds that a player must still wait before returning to the clan; 0 means that
// they may join now. Clans for a single event don't make anybody wait.
int64_t Groups::StaysOutFor(Documents& documents, const Json& player, const Json& group)
{
    constexpr int64_t apart = 600; // seconds by which the clock of a player's device may be ahead
    const auto isLeaving = [&](const Json& event) {
        return event["group_id"].Text() == IdOf(group) && WhenLeftBy(event).has_value();
    };
    const Json::Items& trail = ReadPartOf(documents, player, "trail").AllItems();
    const auto last = std::ranges::find_if(trail, isLeaving);
    if (last == trail.end() || IsOfStrangers(group)) return 0;
    // made-up leaders only remove players who were away, and take them back at any time
    const bool wasAway = group["isMadeUp"].Bool() && (*last)["evt"].Text() == "CLAN_MEMBER_REMOVED";
    const int64_t left = *WhenLeftBy(*last);
    // Someone who left 3 hours ago waits 28800 - 600 - 10800 = 17400 more seconds, and the wait
    // ends 7 hours and 50 minutes after leaving. A departure that lies ahead of the servers' clock
    // doesn't count, as it would make the wait longer than intended.
    return wasAway || left > Now() ? 0 : std::max<int64_t>(left + staysOut - apart - Now(), 0);
}

// Finds the member of the clan who plays on a device. The quick way comes first: it looks up the
// device's accounts by key and reads a player's document only on a match.
const Json* Groups::MemberWith(Documents& documents, const std::string& device, const Json& group)
{
    constexpr int64_t most = 10;
    const Json::Members& members = group["members"].AllMembers();
    const std::vector<std::string> own = documents.IdsWhere("player", {{"device", "=", device}}, most);
    for (const auto& [id, membership] : members)
        if (std::ranges::count(own, id) > 0) return Players::Read(documents, id);
    // An account without a device belongs to whoever asks. Reading all members takes longer.
    for (const auto& [id, membership] : members)
        if (const Json* member = Players::Read(documents, id); member && Players::IsTheirs(*member, device))
            return member;
    return nullptr;
}

// Returns the clan's money as this player sees it. For their first day in a made-up clan, members
// see just what was added since they joined.
Json Groups::MoneyFor(const Json& group, const Json& player)
{
    constexpr int64_t day = 86400;
    const Json& membership = group["members"][IdOf(player)];
    const bool isNew = group["isMadeUp"].Bool() && Now() - membership["since"].Int64() < day;
    Json money = Json::Object();
    // If a new member found 500 and there are 650 now, they see 150. If the clan has spent some
    // and 400 are left, the difference is negative and they see 0.
    for (const auto& [name, amount] : group["currencies"].AllMembers())
        money.Set(name, isNew ? std::max(amount.Double() - membership["found"][name].Double(), 0.0) : amount.Double());
    return money;
}

bool Groups::IsOfLeader(const std::string& role) { return role == "owner" || role == "co_leader"; }

const Json* Groups::OwnerOf(Documents& documents, const Json& group)
{
    for (const auto& [id, membership] : group["members"].AllMembers())
        if (membership["role"].Text() == "owner") return Players::Read(documents, id);
    return nullptr;
}

/// Returns the attributes that others see. They are limited, since lists and leaderboards contain hundreds of clans.
static Json OpenAttributes(const Json& group)
{
    return Shortened(Public::SeenIn(Public::Of::Clans, group["attributes"]), Limits::shownClan);
}

// Describes a clan in full. With `member` null the reader is an outsider: they get the shortened
// open attributes and neither the wallet nor a role.
Json Groups::Told(Documents& documents, const Json& group, const Json* member)
{
    Json told = Pick(group, {"id", "creation_time", "name", "description", "image_url", "membership", "attributes",
                             "profile_scores", "min_member_count", "max_member_count"});
    for (const char* none : {"npc", "deleted", "geo_auto_allocate"}) told.Set(none, false);
    told.Set("member_count", group["members"].Count());
    int64_t leaders = 0;
    for (const auto& [id, membership] : group["members"].AllMembers()) {
        const std::string& role = membership["role"].Text();
        // Owners count too, so an owner with two co-leaders gives an `admin_count` of 3.
        leaders += IsOfLeader(role);
        const Json* owner = role == "owner" ? documents.Look("player", id) : nullptr;
        if (owner) told.Set("owner", Players::Shown(*owner));
    }
    told.Set("admin_count", leaders);
    // Replaces the complete attributes that `Pick` has copied above.
    if (!member) told.Set("attributes", OpenAttributes(group));
    if (!member) return told;
    told.Set("wallet", Reply({{"currencies", MoneyFor(group, *member)}}));
    told.Set("role", RoleNamed(RoleIn(group, *member)));
    return told;
}

Json Groups::Shown(const Json& group)
{
    Json attributes = OpenAttributes(group);
    // Set after the attributes, so that attributes called "name" or "id" can't hide the real ones.
    for (const char* name : {"name", "id"}) attributes.Set(name, group[name]);
    return Reply({{"attribs", std::move(attributes)}, {"profile_scores", group["profile_scores"]}});
}

// Members whose documents can't be found are left out, so the list may be shorter than the
// `member_count` from `Told`.
Json Groups::MembersOf(Documents& documents, const Json& group, bool isOfLeaders)
{
    Json members = Json::List();
    for (const auto& [id, membership] : group["members"].AllMembers()) {
        const Json* player = documents.Look("player", id);
        const std::string& role = membership["role"].Text();
        if (!player || (isOfLeaders && !IsOfLeader(role))) continue;
        Json& member = members.Add(Players::Shown(*player));
        member.Set("role", role);
        member.Set("is_owner", role == "owner");
    }
    return members;
}

// Works out the clan's scores anew from its members' documents. The rating is the sum of theirs,
// while the prestige is an average over the characters that they use.
void Groups::ReckonRatings(Documents& documents, Json& group)
{
    double rating = 0.0;
    int64_t sum = 0, count = 0;
    const Json* known = documents.Find("shared", highestScores);
    // the rating of the best wrestler, since members' games may claim more
    const auto highest = static_cast<int64_t>((known ? *known : Call::nobody)["scores"]["rp"].Double(Limits::score));
    for (const auto& [id, membership] : group["members"].AllMembers()) {
        const Json* member = Players::Read(documents, id);
        if (!member) continue;
        rating += (*member)["profile_scores"][ScoreNames::rating].Double();
        ProfileSelectData summary;
        summary.Load((*member)["attribs"]["customData"].Text());
        // The numbers come from data that the members' games write, so both are limited: the count
        // to what prestige may use, and the sum to that count times the highest known rating. A
        // member who uses no characters thus adds nothing.
        const int64_t used = std::clamp(summary.m_numCharactersUsedForPrestige, 0,
                                        ProfileSelectData::NUM_CHARACTERS_FOR_MEMBER_PRESTIGE);
        sum += std::clamp<int64_t>(summary.m_sumCharacterRatingForPrestige, 0, used * highest);
        count += used;
    }
    Json& scores = Member(group, "profile_scores");
    scores.Set(ScoreNames::rating, std::floor(rating));
    // Members with more characters weigh more: sums of 300 from two characters and 90 from one
    // give 390 / 3 = 130, not the 120 between their averages. Without characters the former
    // prestige stays, which also avoids a division by zero.
    if (count > 0) scores.Set(ScoreNames::prestige, sum / count);
}

Json Groups::Denied(const std::string& why) { return Refuse(-150005, "E_GROUP_CLAN_PERMISSION_DENIED", why); }

// --- Activities

/// Returns the number of the address from which an entry of the feed was written, see Players::HomeOf. Older entries
/// don't have it, so each member counts for themselves.
static double HomeIn(const Json& entry)
{
    return entry.Has("home") ? entry["home"].Double() : Players::HomeAt(entry["by"].Text());
}

/// If the feed is full, drops the oldest entries of the members with the most.
static void MakeRoom(Json::Items& feed)
{
    constexpr size_t most = 200;
    size_t size = 0;
    // `shares` mirrors `feed` in reverse, since the feed begins with its latest entry while
    // `FirstOfMost` is to find the oldest one.
    std::vector<Share> shares; // the entries of the feed with their sizes, the oldest entry first
    for (const Json& entry : std::views::reverse(feed)) {
        shares.push_back({entry["by"].Text(), entry.Write().size(), HomeIn(entry)});
        size += shares.back().size;
    }
    while (feed.size() > most || size > Limits::feed) {
        const auto gone = static_cast<ptrdiff_t>(*FirstOfMost(shares));
        // In a feed of five, share 1 belongs to entry 3, which is `end() - 1 - 1`. Both lists must
        // lose their entry in the same pass, or later positions would point to the wrong ones.
        size -= shares[static_cast<size_t>(gone)].size;
        shares.erase(shares.begin() + gone);
        feed.erase(feed.end() - 1 - gone);
    }
}

/// Whether only the servers post messages with this tag: those about wars, whose results members could invent.
static bool IsOfServers(const std::string& tag)
{
    using enum eAllianceActivityCustomMessageState;
    // The number before the first "~" tells what the message is about; a tag without "~" is read
    // as a whole. What isn't a number counts as 0.
    const auto what =
        static_cast<eAllianceActivityCustomMessageState>(Text::ToInt(tag.substr(0, tag.find('~'))).value_or(0));
    return what >= WAR_ENLISTED && what < MAX;
}

// Judges whether an activity that a member's game sends may go into the feed. It stores nothing,
// and `PutActivity` doesn't ask it, so whoever takes entries from games must call it first.
bool Groups::IsNews(Documents& documents, const Json& group, const Json& by, const std::string& type, const Json& told)
{
    // most entries of an address in a minute; a game tells each wrestler that its player gets, so there may be ten at
    // once
    constexpr ptrdiff_t mostOfHome = 30;
    constexpr int64_t minute = 60;
    const bool isOfLeaders = type == "CLAN_INFO_UPDATED", beginsEvent = type == "CLAN_EVENT_START";
    if (isOfLeaders && !May(group, by, "update_attribs")) return false;
    if (beginsEvent && !May(group, by, "initiate_event")) return false;
    if (IsOfServers(told["tag"].Text())) return false;
    const Json& feed = ReadPartOf(documents, group, "activities");
    // Counts by address and not by player, so several accounts at one address share the 30
    // entries. The 31st within a minute is refused.
    return std::ranges::count_if(feed.AllItems(), [&](const Json& entry) {
               return entry["time"].Int64() > Now() - minute && HomeIn(entry) == Players::HomeOf(by);
           }) < mostOfHome;
}

// Puts the entry in front, which keeps the order that `MakeRoom` expects. The new entry is added
// before room is made, so it counts towards the limits as well.
void Groups::PutActivity(Documents& documents, const Json& group, const Json& by, const std::string& type, Json told)
{
    Json entry = Json::Members{{"id", NewId()}, {"type", type}, {"by", IdOf(by)}, {"data", std::move(told)}};
    entry.Set("home", Players::HomeOf(by));
    entry.Set("time", Now());
    Json& feed = PartOf(documents, group, "activities");
    Json::Items entries = feed.AllItems();
    entries.insert(entries.begin(), std::move(entry));
    MakeRoom(entries);
    feed = std::move(entries);
}

// `by` is who acted and `whom` is the player whom it concerns: if a leader removes a member, the
// event goes into the trail of the removed one, but the feed names the leader.
void Groups::Record(Documents& documents, const Json& group, const Json& by, const Json& whom,
                    const std::string& activity, Json told)
{
    constexpr size_t most = 100;
    Json event = Json::Members{{"group_type", group["kind"]}, {"group_id", group["id"]}, {"evt", activity}};
    event.Set("evt_time", TimeText());
    // Copied here, since `told` is moved into the feed at the end.
    event.Set("evt_data", told);
    event.Set("user", Pick(Players::Shown(by), {"attribs"}));
    // Keeps for how long the player must stay out of a clan: otherwise, going in and out of own ones would shorten it.
    const auto shareOf = [&](const Json& each) {
        const std::string& clan = each["group_id"].Text();
        // A departure stays while it is younger than `staysOut` and its clan still exists. Other
        // events yield 0 as their time, so they don't stay.
        const bool stays = WhenLeftBy(each).value_or(0) > Now() - staysOut && documents.Find("clan", clan);
        // Entries count by clan, and those that must stay weigh 0 there, so they add nothing to
        // their clan's share.
        return Share{clan, stays ? size_t{0} : size_t{1}};
    };
    PutFirst(PartOf(documents, whom, "trail"), std::move(event), most, shareOf);
    PutActivity(documents, group, by, activity, std::move(told));
}

// Whoever caused the message gets it too if they are a member. Members whose documents can't be
// read are passed over.
void Groups::TellMembers(Documents& documents, const Json& group, const Json& message)
{
    for (const auto& [id, membership] : group["members"].AllMembers())
        if (const Json* member = Players::Read(documents, id)) Players::Notify(documents, *member, message);
}

}
