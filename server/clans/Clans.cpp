// Clans at the servers: membership, requests and invitations, and searching.
#include "backend/ScoreNames.h"
#include "backend/clans/ClanTitle.h"
#include "engine/base/Contains.h"
#include "engine/data/Text.h"
#include "server/Limits.h"
#include "server/Rooms.h"
#include "server/accounts/Public.h"
#include "server/boards/Contributions.h"
#include "server/boards/Leagues.h"
#include "server/boards/Standings.h"
#include "server/clans/Groups.h"
#include "server/items/Wallets.h"
#include "server/wars/Wars.h"

#include <algorithm>
#include <limits>

namespace Servers {

static constexpr int64_t mostMembers = 50; // games found alliances of 30, and read no more than 50 members
static constexpr int64_t requestLasts = 7 * 86400;
static constexpr size_t mostWaiting = Limits::peopleWaiting;

static Json NameField(const char* attribute) { return Json::Members{{"attr", attribute}}; }

/// Removes the entries of a list that name the player or the clan.
static void DropWhere(Json& from, const char* where, const std::string& whom)
{
    RemoveIf(from, [&](const auto&, const Json& each) { return each[where].Text() == whom; });
}

static bool IsOver(const Json& request) { return request["expires"].Int64() <= Now(); }

/// Removes expired requests, which would otherwise take up room that new ones need.
static void DropOver(Json& requests)
{
    RemoveIf(requests, [](const auto&, const Json& request) { return IsOver(request); });
}

// --- A clan's data

static bool IsNameTaken(Documents& documents, const Json& clan)
{
    const std::string other = documents.IdBy("clan", "name", Text::ToLower(clan["name"].Text()));
    return !other.empty() && other != IdOf(clan);
}

/// Returns the group of an event's players after which this clan is named; null if the name isn't of this kind.
static const Json* GroupCalled(Documents& documents, const std::string& name)
{
    const std::string lower = Text::ToLower(name), begin = Text::ToLower(std::string(ClanTitle::ofStrangers));
    return lower.starts_with(begin) ? documents.Find("league group", lower.substr(begin.size())) : nullptr;
}

/// Whether the player may found a clan with this name. The names of an event's groups are reserved: only players of the
/// group may use them, and only for an open clan.
static bool MayBeCalled(const Call& call, const Json& clan, const std::string& name)
{
    const Json* group = clan["name"].Text() == name ? nullptr : GroupCalled(call.documents, name);
    return !group ||
           (clan["name"].IsNull() && ClanTitle::IsOfStrangers(name) && (*group)["members"].Has(IdOf(call.player)));
}

static bool IsFull(const Json& clan, size_t comers = 1)
{
    return clan["members"].Count() + comers > static_cast<size_t>(clan["max_member_count"].Int64());
}

/// Whether the clan has no room for the player. Made-up clans accept everybody, so they take only some players from
/// each address: these may all be one person.
static bool IsFullFor(Documents& documents, const Json& clan, const Json& player)
{
    constexpr ptrdiff_t mostOfHome = 5;
    if (IsFull(clan) || !clan["isMadeUp"].Bool()) return IsFull(clan);
    return std::ranges::count_if(clan["members"].AllMembers(), [&](const Json::Member& member) {
               const Json* other = Players::Read(documents, member.first);
               return other && !Players::IsMadeUp(*other) && Players::HomeOf(*other) == Players::HomeOf(player);
           }) >= mostOfHome;
}

static Json Unfit(const char* field)
{
    return Refuse(-150007, "E_GROUP_ATTR_VALIDATION_FAILED", "It can't be so.", NameField(field));
}

/// If the clan was made for an event, writes into it which one that is, and when it ends. Members' games leave when it
/// is over, so its founder can't decide that.
static void SetEventOf(Documents& documents, Json& clan)
{
    const Json* group = Groups::IsOfStrangers(clan) ? GroupCalled(documents, clan["name"].Text()) : nullptr;
    const auto when = group ? Leagues::When(documents, (*group)["league"].Text()) : std::nullopt;
    if (!when) return;
    clan.Set("description", (*group)["league"]);
    Member(clan, "attributes").Set("extras", std::to_string(when->ends));
}

/// Changes the clan as the request's form says, or not at all if one field is invalid; the reply then tells why. Texts
/// have a maximum length; unknown fields become attributes.
static Json SetClan(Json& clan, const Call& call)
{
    Json changed = clan;
    static constexpr std::pair<const char*, size_t> texts[] = {
        {"name", Limits::clanName}, {"description", Limits::clanDescription}, {"membership", 10}};
    for (const auto& [name, longest] : texts) {
        if (!call.Has(name)) continue;
        if (Text::Length(call[name]) > longest) return Unfit(name);
        changed.Set(name, Text::Trim(call[name]));
    }
    for (const char* name : {"min_member_count", "max_member_count"})
        changed.Set(name, std::clamp<int64_t>(call.Number(name, clan[name].Int64(mostMembers)), 1, mostMembers));
    if (Groups::IsOfStrangers(changed)) {
        changed.Set("membership", "open");
        changed.Set("max_member_count", mostMembers);
    }
    const Json attributes = call.Parsed("attributes");
    for (const auto& [name, value] : attributes.AllMembers()) Member(changed, "attributes").Set(name, value);
    SetEventOf(call.documents, changed);

    for (const char* name : {"tag", "country"}) // values by which others can find the clan
        if (attributes.Has(name) && Text::Length(changed["attributes"][name].Text()) > Limits::clanName)
            return Unfit(name);
    const std::string& membership = changed["membership"].Text();
    const std::string& name = changed["name"].Text();
    if (name.empty() || !MayBeCalled(call, clan, name)) return Unfit("name");
    if (membership != "open" && membership != "invite" && membership != "closed") return Unfit("membership");
    // length of the existing attributes, which may exceed the limit, since it was higher once
    const size_t before = clan["attributes"].Write().size();
    if (changed["attributes"].Write().size() > std::max(Limits::clanAttributes, before)) return Unfit("attributes");
    if (IsNameTaken(call.documents, changed))
        return Refuse(-150002, "E_GROUP_NAME_EXISTS", "Another clan has that name.");
    clan = std::move(changed);
    return {};
}

// --- Joining and leaving

/// Adds a member. Requests to other clans are dropped, unless an event has put the player into this one.
static void Admit(Documents& documents, Json& clan, Json& player, const std::string& role, Json told)
{
    if (!Groups::IsOfStrangers(clan))
        for (const std::string& id : documents.IdsWhere("clan", {{"asker", "=", IdOf(player)}}, mostWaiting))
            DropWhere(Member(*documents.Change("clan", id), "requests"), "from", IdOf(player));
    Wars::BeginAnew(documents, player);
    Contributions::Join(documents, player, clan);
    Json membership = Json::Members{{"role", role}, {"since", Now()}};
    // Notes how much money the made-up clan has now: it accepts everybody, so a new member can't spend this money for a
    // day.
    if (clan["isMadeUp"].Bool()) membership.Set("found", clan["currencies"]);
    Member(clan, "members").Set(IdOf(player), std::move(membership));
    Groups::ReckonRatings(documents, clan);
    DropWhere(Member(player, "clan_invites"), "group", IdOf(clan));
    told.Set("role", role);
    told.Set("clan_name", clan["name"]);
    Groups::Record(documents, clan, player, player, "CLAN_JOINED", std::move(told));
}

static void Dissolve(Documents& documents, const Json& clan)
{
    for (const auto& [id, membership] : clan["members"].AllMembers())
        if (const Json* member = Players::Read(documents, id)) Standings::Leave(documents, *member, clan);
    const Json told = Reply({{"clan", Groups::Told(documents, clan)}});
    Groups::TellMembers(documents, clan, Reply({{"msg", "clan_dissolved"}, {"custom", told}}));
    Groups::Remove(documents, clan);
}

/// Returns the id of the member with the highest rank; among equals, of the one who has been there for the longest
/// time.
static std::string NextOwner(const Json::Members& members)
{
    const auto next = std::ranges::min_element(members, {}, [](const Json::Member& member) {
        return std::pair(Groups::RankOf(member.second["role"].Text()), member.second["since"].Int64());
    });
    return next->first;
}

/// Removes a member. A clan without members is deleted. If the owner leaves, the member with the next rank becomes the
/// owner.
static void TakeOut(Documents& documents, Json& clan, const Json& player, const char* activity, Json told)
{
    Standings::Leave(documents, player, clan);
    Contributions::Leave(documents, player, clan);
    const Json was = clan["members"][IdOf(player)];
    Member(clan, "members").Remove(IdOf(player));
    Groups::ReckonRatings(documents, clan);
    DropWhere(Member(clan, "locks"), "by", IdOf(player));
    told.Set("clan_name", clan["name"]);
    told.Set("prev_role", was["role"]);
    told.Set("membership_duration", Now() - was["since"].Int64());
    Groups::Record(documents, clan, player, player, activity, std::move(told));
    if (clan["members"].Count() == 0) return Dissolve(documents, clan);
    if (was["role"].Text() != "owner") return;
    if (const Json* heir = Players::Read(documents, NextOwner(clan["members"].AllMembers())))
        Groups::HandOver(documents, clan, player, *heir, "");
}

/// Removes members whose accounts the operator has deleted, which is done while the servers are stopped. Returns true
/// if no clan had such a member. Otherwise, this must be called again, since the disk may have refused the changes.
static bool TakeOutDeleted(Documents& documents)
{
    bool wereNone = true;
    for (const std::string& id : documents.IdsMissing("player", "clan", "member")) {
        std::vector<std::string> gone;
        for (const auto& [member, membership] : (*documents.Find("clan", id))["members"].AllMembers())
            if (!Players::Read(documents, member)) gone.push_back(member);
        wereNone = false;
        Json& clan = *documents.Change("clan", id);
        bool isLed = true;
        for (const std::string& member : gone) {
            isLed = isLed && clan["members"][member]["role"].Text() != "owner";
            Member(clan, "members").Remove(member);
        }
        Groups::ReckonRatings(documents, clan);
        if (clan["members"].Count() == 0)
            Groups::Remove(documents, clan);
        else if (!isLed)
            Member(Member(clan, "members"), NextOwner(clan["members"].AllMembers())).Set("role", "owner");
    }
    return wereNone && documents.HasReadAll();
}

/// Makes a notification about the clan in the form that games read, with the player who has caused it.
static Json Notice(const char* message, const Json& clan, const Json& initiator)
{
    Json custom = Json::Members{{"clan_id", clan["id"]}, {"clan_name", clan["name"]}, {"initiator", initiator}};
    custom.Set("timestamp", Now());
    return Json::Members{{"msg", message}, {"custom", std::move(custom)}};
}

/// Removes a member in the name of a leader.
static void Expel(Documents& documents, Json& clan, const Json& leader, const Json& out)
{
    const Json initiator = Players::NameOf(leader);
    Json told = Json::Members{{"initiator", initiator}, {"initiator_role", Groups::RoleIn(clan, leader)}};
    TakeOut(documents, clan, out, "CLAN_MEMBER_REMOVED", std::move(told));
    Players::Notify(documents, out, Notice("clan_member_removed", clan, initiator));
}

static void GoOut(Documents& documents, Json& clan, const Json& player)
{
    TakeOut(documents, clan, player, "CLAN_LEFT", Json::Object());
    Groups::TellMembers(documents, clan, Notice("clan_member_left", clan, Players::NameOf(player)));
}

void Groups::Leave(Documents& documents, const Json& player)
{
    if (const Json* clan = Of(documents, player)) GoOut(documents, ToChange(documents, *clan), player);
}

/// Makes a player a member. If the player was in a clan that was made for an event, they leave that one.
static void LetIn(Documents& documents, Json& clan, const Json& player, const std::string& role, Json told)
{
    if (const Json* strangers = Groups::Of(documents, player))
        GoOut(documents, ToChange(documents, *strangers), player);
    Admit(documents, clan, ToChange(documents, player), role, std::move(told));
}

static bool HasInviteOf(const Json& clan, const Json& player)
{
    return std::ranges::any_of(player["clan_invites"].AllMembers(), [&](const Json::Member& invite) {
        return invite.second["group"].Text() == IdOf(clan) && !IsOver(invite.second);
    });
}

/// Players join open clans at once; for closed ones, their request waits for an answer.
static Json Join(Call& call)
{
    const Json* current = Groups::Of(call.documents, call.player);
    if (current == &call.group) return Reply({{"existing_member", true}});
    if (current && !Groups::IsOfStrangers(*current))
        return Refuse(-150003, "E_GROUP_CLAN_MEMBERSHIP_INVALID", "The player is in another clan.");

    if (call.player["attribs"]["username"].Text().empty()) return Groups::Denied("Only players with a name can join.");
    const Json* group = GroupCalled(call.documents, call.group["name"].Text());
    if (group && !(*group)["members"].Has(IdOf(call.player))) return Groups::Denied("An event has put others there.");

    const Json invite = call.player["clan_invites"][Text::ToLower(call["invite_id"])];
    const bool isInvited = invite["group"].Text() == IdOf(call.group) && !IsOver(invite);
    if (!call["invite_id"].empty() && !isInvited)
        return Refuse(-150006, "E_GROUP_CLAN_INVITE_EXPIRED", "That invitation is no longer good.");
    const int64_t wait = Groups::StaysOutFor(call.documents, call.player, call.group);
    if (wait > 0 && !HasInviteOf(call.group, call.player))
        return Refuse(-150005, "E_GROUP_CLAN_PERMISSION_DENIED", "The player has just left it.",
                      Json::Members{{"remaining_time", wait}});
    if (IsFullFor(call.documents, call.group, call.player))
        return Refuse(-130003, "E_GROUP_MEMBERSHIP_FULL", "It has as many members as it takes.");
    if (!isInvited && call.group["membership"].Text() == "invite")
        return Groups::Denied("Only who is invited may join.");
    if (isInvited || call.group["membership"].Text() == "open") {
        Json told = Json::Object();
        if (isInvited) told.Set("invite_id", call["invite_id"]);
        LetIn(call.documents, ToChange(call.documents, call.group), call.player,
              call["role"] == "rookie" ? "rookie" : "member", std::move(told));
        return Reply({{"existing_member", false}});
    }
    Json& requests = Member(ToChange(call.documents, call.group), "requests");
    DropOver(requests);
    const auto isFromPlayer = [&](const Json::Member& request) {
        return request.second["from"].Text() == IdOf(call.player);
    };
    if (std::ranges::any_of(requests.AllMembers(), isFromPlayer))
        return Refuse(-150004, "E_GROUP_CLAN_MEMBERSHIP_REQUEST_PENDING", "The player has asked already.");
    Players::MakeRoomIn(call.documents, requests, mostWaiting);
    const std::string request = NewId();
    requests.Set(request, Json::Members{{"from", IdOf(call.player)}, {"expires", Now() + requestLasts}});
    return Reply({{"membership_request_id", request}});
}

static Json Leave(Call& call)
{
    if (Groups::IsIn(call.group, call.player)) // does nothing if the player has left the clan already
        GoOut(call.documents, ToChange(call.documents, call.group), call.player);
    return Json::Object();
}

static int64_t LastSeen(Documents& documents, const Json& clan, const Json& member)
{
    return std::max(clan["members"][IdOf(member)]["since"].Int64(), Players::LastVisit(documents, member).value_or(0));
}

/// Returns the member who has been away for the longest time, at least two weeks; null if there is none.
static const Json* LongestAway(Documents& documents, const Json& clan)
{
    constexpr int64_t atLeast = 14 * 86400;
    const Json* longest = nullptr;
    int64_t since = Now() - atLeast;
    for (const auto& [id, membership] : clan["members"].AllMembers()) {
        const Json* member = Players::Read(documents, id);
        if (!member || Players::IsMadeUp(*member)) continue;
        const int64_t seen = LastSeen(documents, clan, *member);
        if (seen < since) since = seen, longest = member;
    }
    return longest;
}

/// Lets the made-up leaders of full alliances remove the member who has been away for the longest time. Otherwise,
/// accounts that nobody plays would take up all places, and games only offer alliances with a free one.
static void MakeRoomInMadeUp(Documents& documents)
{
    constexpr int64_t most = 100;
    for (const std::string& id : documents.IdsWhere("clan", {{"made-up", "=", "true"}}, most)) {
        const Json& clan = *documents.Find("clan", id);
        const Json* leader = IsFull(clan) ? Groups::OwnerOf(documents, clan) : nullptr;
        if (const Json* away = leader ? LongestAway(documents, clan) : nullptr)
            Expel(documents, *documents.Change("clan", id), *leader, *away);
    }
}

/// Replaces an owner who has been away for a month by the highest member who has played lately; the owner gets that
/// member's role. Without an owner, an alliance may be unable to go to war or to let new members in. Newcomers can't
/// take over, since they could dissolve an alliance whose members are only on holiday.
static void ReplaceLostOwner(Documents& documents, const std::string& id)
{
    constexpr int64_t tooLong = 30 * 86400, lately = 7 * 86400;
    const Json& clan = *documents.Find("clan", id);
    const Json* owner = Groups::IsOfStrangers(clan) ? nullptr : Groups::OwnerOf(documents, clan);
    if (!owner || Players::IsMadeUp(*owner) || LastSeen(documents, clan, *owner) > Now() - tooLong) return;
    Json::Members present = clan["members"].AllMembers();
    std::erase_if(present, [&](const Json::Member& each) {
        const Json* member = Players::Read(documents, each.first);
        const bool isNew = each.second["since"].Int64() > Now() - tooLong;
        return !member || isNew || LastSeen(documents, clan, *member) < Now() - lately;
    });
    if (present.empty()) return;
    const Json& heir = *Players::Read(documents, NextOwner(present));
    const std::string role = Groups::RoleIn(clan, heir);
    Groups::HandOver(documents, *documents.Change("clan", id), *owner, heir, role);
}

// --- Requests and invitations

static void AnswerRequest(Documents& documents, Json& clan, const Json& by, const Json& asker, bool isAccepted,
                          const std::string& role)
{
    if (isAccepted) {
        Json told = Json::Members{{"initiator", Players::NameOf(by)}, {"initiator_role", Groups::RoleIn(clan, by)}};
        LetIn(documents, clan, asker, role == "rookie" ? "rookie" : "member", std::move(told));
    }
    const char* message = isAccepted ? "clan_membership_accepted" : "clan_membership_rejected";
    const Json custom = Reply({{"clan", Groups::Told(documents, clan)}});
    Players::Notify(documents, asker, Reply({{"msg", message}, {"custom", custom}}));
}

/// Accepts or refuses the players who ask to join, as the request's form says. Refuses the form if the clan has too
/// little room for all whom it accepts.
static Json AnswerRequests(Call& call)
{
    const Json answers = call.Parsed("requests");
    size_t accepted = 0;
    for (const Json& answer : answers.AllItems())
        if (answer["accept"].Bool()) accepted += answer["request_ids"].Count();
    if (accepted > 0 && IsFull(call.group, accepted))
        return Refuse(-130003, "E_GROUP_MEMBERSHIP_FULL", "There is no room for all of them.");

    Json& clan = ToChange(call.documents, call.group);
    Json failed = Json::List();
    for (const Json& answer : answers.AllItems())
        for (const Json& given : answer["request_ids"].AllItems()) {
            const std::string request = Text::ToLower(given.Text());
            const Json asked = clan["requests"][request];
            Member(clan, "requests").Remove(request);
            const Json* asker = IsOver(asked) ? nullptr : call.documents.Find("player", asked["from"].Text());
            const Json* askersClan = asker ? Groups::Of(call.documents, *asker) : nullptr;
            if (asker && (!askersClan || Groups::IsOfStrangers(*askersClan)))
                AnswerRequest(call.documents, clan, call.player, *asker, answer["accept"].Bool(), call["role"]);
            else
                failed.Add(Json::Members{{"request_id", request}});
        }
    return Reply({{"failed_requests", std::move(failed)}});
}

void Groups::AskMadeUpLeaders(Documents& documents, const Json& player)
{
    constexpr int64_t takesThem = 60;
    for (const std::string& id : documents.IdsWhere("clan", {{"asker", "=", IdOf(player)}}, mostWaiting)) {
        const Json& clan = *documents.Find("clan", id);
        const Json* leader = OwnerOf(documents, clan);
        if (!leader || !Players::IsMadeUp(*leader) || IsFullFor(documents, clan, player)) continue;
        for (const auto& [request, asked] : clan["requests"].AllMembers())
            if (asked["from"].Text() == IdOf(player) && !IsOver(asked) &&
                asked["expires"].Int64() - requestLasts + takesThem <= Now())
                return AnswerRequest(documents, *documents.Change("clan", id), *leader, player, true, "");
    }
}

static Json InviteOf(const std::string& id, const Json& invite)
{
    return Json::Members{{"id", id},
                         {"sent_time", TimeText(invite["sent"].Int64())},
                         {"expiry_time", TimeText(invite["expires"].Int64())}};
}

/// Makes room for an invitation by `leader`. Players at one address, who may be one person, fill neither the list nor
/// the five invitations from which on games invite the player no more. Returns whether another one was removed.
static bool MakeRoomFor(Documents& documents, const Json& leader, Json& invites)
{
    constexpr size_t mostOfHome = 3;
    std::vector<std::string> near;
    std::vector<Share> shares;
    for (const auto& [id, invite] : invites.AllMembers())
        if (Share share = Players::ShareOf(documents, invite["from"].Text()); share.home == Players::HomeOf(leader)) {
            near.push_back(id);
            shares.push_back(std::move(share));
        }
    if (near.size() >= mostOfHome) return invites.Remove(near[*FirstOfMost(shares)]);
    return Players::MakeRoomIn(documents, invites, mostWaiting);
}

/// Invites players. An invitation stays as it is if it is repeated within an hour, and one that only takes the place of
/// another from the same address isn't announced: each message about an invitation interrupts whoever plays.
static Json Invite(Call& call)
{
    constexpr int64_t hour = 3600;
    const Json users = call.Parsed("users");
    for (const Json* named : Players::AllNamed(call.documents, users)) {
        if (Groups::IsIn(call.group, *named)) continue;
        Json& other = ToChange(call.documents, *named);
        Json& invites = Member(other, "clan_invites");
        const auto isRepeated = [&](const Json::Member& each) {
            return each.second["group"].Text() == IdOf(call.group) && each.second["sent"].Int64() > Now() - hour;
        };
        if (std::ranges::any_of(invites.AllMembers(), isRepeated)) continue;
        const size_t before = invites.Count();
        DropWhere(invites, "group", IdOf(call.group));
        bool isCounted = invites.Count() < before;
        DropOver(invites);
        const bool isOneOfMany = MakeRoomFor(call.documents, call.player, invites);
        isCounted |= isOneOfMany;
        const std::string id = NewId();
        Json invite = Json::Members{{"group", call.group["id"]}, {"sent", Now()}, {"expires", Now() + requestLasts}};
        invite.Set("from", IdOf(call.player));
        invites.Set(id, invite);
        // Counts the invitation in the player's scores. The player's game sets this number back to 0 once the
        // invitations are answered.
        if (!isCounted) ChangeNumber(Member(other, "profile_scores"), ScoreNames::invitations, "+1");
        if (isOneOfMany) continue;
        Json custom =
            Json::Members{{"invite", InviteOf(id, invite)}, {"clan", Groups::Told(call.documents, call.group)}};
        Players::Notify(call.documents, other, Reply({{"msg", "clan_invite"}, {"custom", std::move(custom)}}),
                        call.player);
    }
    return Json::Object();
}

// --- Operations

/// Returns a page of clans. If the player searches for a name, the first page begins with exact matches. If not, the
/// first half of that page are clans in which several people play, since strangers can found thousands in which nobody
/// does. Both halves begin at a random place in the list each time, so that new clans are found, too.
static std::vector<std::string> Found(Documents& documents, const std::vector<Documents::Condition>& conditions,
                                      int64_t limit, int64_t start)
{
    const bool isNamed = std::ranges::any_of(
        conditions, [](const auto& each) { return each.key == "name" || each.key == "attributes.tag"; });
    const auto most = static_cast<size_t>(limit);
    std::vector<std::string> found;
    const auto add = [&](const std::vector<std::string>& ids) {
        for (const std::string& id : ids)
            if (found.size() < most && !Contains(found, id)) found.push_back(id);
    };
    if (start == 0 && isNamed) {
        std::vector<Documents::Condition> whole = conditions;
        for (Documents::Condition& each : whole)
            if (each.sign == "~") each.sign = "=";
        found = documents.IdsWhere("clan", whole, limit);
    } else if (start == 0) {
        constexpr double several = 5.0;
        std::vector<Documents::Condition> withPlayers = conditions;
        // Comes first, since it may hold for only a few of thousands: each of the others would be looked up in vain.
        withPlayers.insert(withPlayers.begin(), {"member_count", ">=", several});
        found = documents.IdsFrom(NewId(), "clan", withPlayers, most / 2);
        add(documents.IdsFrom(NewId(), "clan", conditions, most - found.size()));
    }
    if (found.size() < most) add(documents.IdsWhere("clan", conditions, limit, start));
    return found;
}

static Json Search(Call& call)
{
    constexpr int64_t most = 50;
    std::vector<Documents::Condition> conditions;
    for (const auto& [field, text] : call.fields) {
        const Query query = Query::Of(field == "query" ? text : "");
        // skips conditions that all found clans meet: games only ask for clans that are neither made-up nor deleted
        const bool isTrueOfAll = query.name == "npc" || query.name == "deleted";
        if (query.name.empty() || isTrueOfAll) continue;
        if (!Public::IsFound(Public::Of::Clans, query)) return Reply({{"clans", Json::List()}});
        conditions.push_back(query.AsCondition());
    }
    Json clans = Json::List();
    const int64_t limit = std::clamp<int64_t>(call.Number("limit", most), 0, most), start = call.Number("start");
    for (const std::string& id : Found(call.documents, conditions, limit, start))
        clans.Add(Groups::Told(call.documents, *call.documents.Look("clan", id)));
    const int64_t end = start + static_cast<int64_t>(clans.Count());
    Json reply = Reply({{"clans", std::move(clans)}});
    // sends the total number of clans only if no more can follow, since it is unknown otherwise
    if (end < start + limit) reply.Set("total_count", end);
    return reply;
}

void ServeClans(Operations& on)
{
    on.OnTime([isDone = false](Documents& documents) mutable {
        isDone = isDone || TakeOutDeleted(documents);
        // Returns when this work is due again: at once until everything is done, since the disk may have refused to
        // store the changes.
        return isDone ? std::numeric_limits<int64_t>::max() : Now();
    });
    on.OnTime([next = int64_t{0}](Documents& documents) mutable {
        constexpr int64_t often = 3600;
        // most clans that are checked at once, since all requests wait for that; the others are checked an hour later
        constexpr size_t atOnce = 20;
        if (next > Now() && next <= Now() + often) return next;
        MakeRoomInMadeUp(documents);
        for (const std::string& id : documents.IdsFrom(NewId(), "clan", {}, atOnce)) ReplaceLostOwner(documents, id);
        return next = Now() + often;
    });
    const Field query = Line("query", 1000).Times(Documents::mostConditions);
    // At rest: a list of all clans; games search.
    if (on.IsForDevelopment()) on.For({"GET groups/clan/list", query, Pages()}, Search);
    on.For({"POST groups/clan/search", query, Pages()}, Search);
    const std::vector<Field> clan = {Line("name"),
                                     Lines("description", 4 * Limits::clanDescription),
                                     Line("membership"),
                                     Number("min_member_count", 0, Call::mostNumber),
                                     Number("max_member_count", 0, Call::mostNumber),
                                     Object("attributes", {Lines("*", Limits::clanAttributes).Times(50)})};
    on.ForPlayer({"POST groups/clan/user/*/*/new", clan}, [](Call& call) {
        if (Groups::Of(call.documents, call.player)) return Groups::Denied("The player is in a clan already.");
        Json& clan = Groups::Make(call.documents);
        clan.Set("membership", "open");
        Json refused = SetClan(clan, call);
        if (!refused.IsNull()) return refused;
        Admit(call.documents, clan, ToChange(call.documents, call.player), "owner", Json::Object());
        return Reply({{"clan", Groups::Told(call.documents, clan, &call.player)}});
    });
    on.AboutGroup("GET groups/clan/*", [](Call& call) {
        const bool isMember = Players::IsTheirs(call.player, call.device) && Groups::IsIn(call.group, call.player);
        return Reply({{"clan", Groups::Told(call.documents, call.group, isMember ? &call.player : nullptr)}});
    });
    on.ForMember({"POST groups/clan/*", clan}, "", [](Call& call) {
        // Each member may change the attributes about their own contributions and events; leaders may change all.
        if (!Groups::May(call.group, call.player, "update_attribs")) {
            const Json sent = call.Parsed("attributes");
            const std::string stats = Groups::statsOfMember + Text::ToLower(call.player["attribs"]["username"].Text());
            Json own = Json::Object();
            for (const auto& [name, longest] :
                 {std::pair(std::string("existingEventsData"), Limits::clanEvents), {stats, Limits::clanStats}}) {
                if (!sent.Has(name)) continue;
                // refuses attributes that are too long, since those of other members need room, too
                if (sent[name].Write().size() > longest) return Unfit("attributes");
                own.Set(name, sent[name]);
            }
            if (own.Count() == 0) return Groups::Denied("The player's role doesn't allow that.");
            call.fields.clear();
            call.values = {{"attributes", own}};
        }
        Json refused = SetClan(ToChange(call.documents, call.group), call);
        return refused.IsNull() ? Reply({{"clan", Groups::Told(call.documents, call.group, &call.player)}}) : refused;
    });
    on.ForMember({"POST groups/clan/*/attribs/delete", Line("attrib").Times(Limits::fields)}, "update_attribs",
                 [](Call& call) {
                     Json& attributes = Member(ToChange(call.documents, call.group), "attributes");
                     for (const auto& [name, value] : call.fields)
                         if (name == "attrib") attributes.Remove(value);
                     return Json::Object();
                 });
    on.ForMember({"POST groups/clan/*/delete", Line("force")}, "dissolve_group", [](Call& call) {
        const bool isSmall =
            call.group["members"].Count() <= static_cast<size_t>(call.group["min_member_count"].Int64());
        if (call["force"] != "1" && !isSmall) return Groups::Denied("It has too many members for that.");
        Dissolve(call.documents, call.group);
        return Json::Object();
    });

    on.ForActor({"POST groups/clan/*/user/*/*/join", Line("invite_id"), Line("role")}, Join);
    on.ForActor("POST groups/clan/*/user/*/*/leave", Leave);
    on.For({"POST groups/clan/force_reset_membership", Player(), Line("clan")}, Who::IsChecked, [](Call& call) {
        const Json *player = Players::Named(call), *clan = Groups::Find(call.documents, call["clan"]);
        if (!player || !Players::IsTheirs(*player, call.device)) return Groups::Denied("That is somebody else.");
        if (!clan) return Json::Object();
        Call about = std::move(call).About(*player, *clan);
        return Leave(about);
    });
    on.ForMember({"POST groups/clan/*/user/*/*/remove", Player("user:")}, "kick", [](Call& call) {
        const Json* out = Players::Named(call, "user:");
        if (out && !Groups::IsIn(call.group, *out)) return Json::Object();
        if (!out || !Groups::IsAbove(call.group, call.player, *out))
            return Groups::Denied("The player has no right to remove that member.");
        Expel(call.documents, ToChange(call.documents, call.group), call.player, *out);
        return Json::Object();
    });

    on.ForMember("GET groups/clan/*/membership/requests", "invite", [](Call& call) {
        Json requests = Json::List();
        for (const auto& [id, request] : call.group["requests"].AllMembers())
            if (const Json* from = Players::Read(call.documents, request["from"].Text()); from && !IsOver(request))
                requests.Add(Json::Members{{"request_id", id}, {"user", Players::Shown(*from)}})
                    .Set("expiry_time", TimeText(request["expires"].Int64()));
        return Reply({{"membership_requests", std::move(requests)}});
    });
    const std::vector<Field> answer = {Line("accept"), List("request_ids", mostWaiting, {Line("")})};
    on.ForMember({"POST groups/clan/*/membership/requests", List("requests", 2, answer), Line("role")}, "invite",
                 AnswerRequests);
    on.ForMember({"POST groups/clan/*/invites", List("users", Limits::peopleAtOnce, Player())}, "invite", Invite);
    on.ForPlayer("GET groups/clan/user/*/*/invites", [](Call& call) {
        Json invites = Json::List();
        for (const auto& [id, invite] : call.player["clan_invites"].AllMembers())
            if (const Json* clan = call.documents.Find("clan", invite["group"].Text()); clan && !IsOver(invite))
                invites.Add(InviteOf(id, invite)).Set("clan", Groups::Told(call.documents, *clan));
        return Reply({{"clan_invites", std::move(invites)}});
    });
}

}
