// Clans at the servers: who is in which, who would like to be, and how they are found.
#include "engine/data/Text.h"
#include "support/servers/BackendServer.h"

#include <algorithm>

// Keeps clans with their members, join requests and invitations, and answers what is asked about
// them. A clan is a Json object in m_groups, which holds groups of other kinds too; memberships
// and join requests stand in the group, while invitations stand with the invited player. A player
// comes in through Admit, whether he founds, joins or is let in, and goes out through TakeOut,
// which hands the clan on or ends it with Dissolve. What a clan says of itself is changed through
// SetGroup. References to a group are dead once Dissolve has run.
static constexpr int64_t mostMembers = 100, requestLasts = 7 * 86400;
// Holds for the requests at one clan as well as for the invitations of one player.
static constexpr size_t mostWaiting = 100;

static Json NameField(const char* attribute) { return Json::Members{{"attr", attribute}}; }

/// Those members of it that name him, or it, there.
static void DropWhere(Json& from, const char* where, const std::string& whom)
{
    // Walks through a copy, because removing from the object being walked through would break the
    // loop.
    const Json all = from;
    for (const auto& [id, each] : all.AllMembers())
        if (each[where].Text() == whom) from.Remove(id);
}

// --- What a clan is

bool BackendServer::IsNameTaken(const Json& clan) const
{
    // Compares only groups of the same kind, whatever the case of the letters. The clan's own id
    // is left out, so that it can be saved again under the name it has.
    return std::ranges::any_of(m_groups, [&](const auto& other) {
        return other.first != clan["id"].Text() && other.second["kind"] == clan["kind"] &&
               Text::EqualsIgnoringCase(other.second["name"].Text(), clan["name"].Text());
    });
}

// Asks whether that many more would be too many: of at most 100, with 98 inside, 2 still fit (100
// > 100 is false) and 3 don't.
bool BackendServer::IsFull(const Json& clan, size_t comers)
{
    return clan["members"].Count() + comers > static_cast<size_t>(clan["max_member_count"].Int64());
}

/// Texts have a most that they may be long; what else there is stands among the attributes.
Json BackendServer::SetGroup(Json& group, const Call& call)
{
    // The changes are made to this copy and reach the group only after the last check, so a
    // refused request leaves it as it was.
    Json changed = group;
    static constexpr std::pair<const char*, size_t> texts[] = {
        {"name", 100}, {"description", 2000}, {"image_url", 1000}, {"membership", 10}};
    for (const auto& [name, longest] : texts) {
        const auto given = std::ranges::find(call.fields, name, &std::pair<std::string, std::string>::first);
        if (given == call.fields.end()) continue;
        if (given->second.size() > longest) return NameField(name);
        changed.Set(name, Text::Trim(given->second));
    }
    // A number that isn't given stays as it was, or is 100 in a new clan. What is given is pressed
    // into 1 to 100: 250 becomes 100 and 0 becomes 1.
    for (const char* name : {"min_member_count", "max_member_count"})
        changed.Set(name, std::clamp<int64_t>(call.Number(name, group[name].Int64(mostMembers)), 1, mostMembers));
    const Json attributes = Json::Parse(call["attributes"]).ValueOr(Json());
    // Old attributes are cleared only if the new ones could be read as an object; otherwise broken
    // text would wipe them. Without replace_attrs the new ones are merged in by name.
    if (call["replace_attrs"] == "1" && attributes.IsObject()) changed.Set("attributes", Json::Object());
    for (const auto& [name, value] : attributes.AllMembers()) Member(changed, "attributes").Set(name, value);

    constexpr size_t largest = 256 * 1024;
    // The checks look at the merged result rather than the request, so what was there before
    // counts too. This refers into the copy and mustn't be used after the move below.
    const std::string& membership = changed["membership"].Text();
    if (changed["name"].Text().empty()) return NameField("name");
    if (membership != "open" && membership != "invite" && membership != "closed") return NameField("membership");
    if (changed["attributes"].Write().size() > largest) return NameField("attributes");
    group = std::move(changed);
    return {};
}

// Without a member it is the view for outsiders; with one, the wallet and his own role are added.
// The owner is missing if his player isn't in m_players.
Json BackendServer::Told(const Json& group, const Json* member) const
{
    Json told = Pick(group, {"id", "creation_time", "name", "description", "image_url", "membership", "attributes",
                             "profile_scores", "min_member_count", "max_member_count"});
    told.Set("npc", group["npc"].Bool());
    told.Set("deleted", false);
    told.Set("geo_auto_allocate", false);
    told.Set("member_count", group["members"].Count());
    told.Set("admin_count", MembersOf(group, true).Count());
    for (const auto& [id, membership] : group["members"].AllMembers())
        if (const auto owner = m_players.find(id); membership["role"].Text() == "owner" && owner != m_players.end())
            told.Set("owner", Shown(owner->second));
    if (!member) return told;
    told.Set("wallet", Pick(group, {"currencies"}));
    told.Set("role", RoleNamed(RoleIn(group, *member)));
    return told;
}

Json BackendServer::MembersOf(const Json& group, bool isOfLeaders) const
{
    Json members = Json::List();
    for (const auto& [id, membership] : group["members"].AllMembers()) {
        const auto player = m_players.find(id);
        const std::string& role = membership["role"].Text();
        const bool isLeader = role == "owner" || role == "co_leader";
        if (player == m_players.end() || (isOfLeaders && !isLeader)) continue;
        Json& member = members.Add(Shown(player->second));
        member.Set("role", role);
        member.Set("is_owner", role == "owner");
    }
    return members;
}

// Ids are compared in lower case and without hyphens: AB-12 finds ab12. The pointer leads into
// m_groups, so writing through it changes the group itself.
Json* BackendServer::FindGroup(const std::string& kind, const std::string& id)
{
    const auto found = m_groups.find(Text::ToLower(Text::Replace(id, "-", "")));
    return found == m_groups.end() || found->second["kind"].Text() != kind ? nullptr : &found->second;
}

// The first match is enough for clans because a player is let into one only while he is in none.
Json* BackendServer::GroupOf(const Json& player, const std::string& kind)
{
    for (auto& [id, group] : m_groups)
        if (group["kind"].Text() == kind && group["members"].Has(player["vantorix_id"].Text())) return &group;
    return nullptr;
}

Json BackendServer::GroupsOf(const Json& player)
{
    Json groups = Json::Object();
    for (const char* kind : {"faction", "clan"})
        if (const Json* group = GroupOf(player, kind)) groups.Set(kind, Told(*group, &player));
    return groups;
}

// --- Coming and going

/// Straight away where it's open to him; where it's closed, he waits until somebody lets him in.
Json BackendServer::Join(Call& call)
{
    const std::string id = call.group["id"].Text(), self = call.player["vantorix_id"].Text();
    const Json* current = GroupOf(call.player, "clan");
    if (current == &call.group) return Reply({{"existing_member", true}});
    if (current) return Refuse(-150003, "E_GROUP_CLAN_MEMBERSHIP_INVALID", "He is in another clan.");

    Json& invites = Member(call.player, "clan_invites");
    const Json invite = invites[Text::ToLower(call["invite_id"])];
    // The invitation must be for this very clan and still run. A given one that fails this is
    // refused even where the clan is open.
    const bool isInvited = invite["group"].Text() == id && invite["expires"].Int64() > DateTime::UtcNow().UnixSeconds();
    if (!call["invite_id"].empty() && !isInvited)
        return Refuse(-150006, "E_GROUP_CLAN_INVITE_EXPIRED", "That invitation is no longer good.");
    if (IsFull(call.group)) return Refuse(-130003, "E_GROUP_MEMBERSHIP_FULL", "It has as many members as it takes.");
    if (!isInvited && call.group["membership"].Text() == "invite") return Denied("Only who is invited may join.");
    if (isInvited || call.group["membership"].Text() == "open") {
        Json told = Json::Object();
        if (isInvited) told.Set("invite_id", call["invite_id"]);
        // The request can choose only between these two, so nobody makes himself a leader by
        // joining.
        Admit(call.group, call.player, call["role"] == "rookie" ? "rookie" : "member", std::move(told));
        return Reply({{"existing_member", false}});
    }
    Json& requests = Member(call.group, "requests");
    const Json waiting = requests;
    // Requests that have run out are cleared on the way, so they neither count towards the limit
    // below nor keep him from asking anew.
    for (const auto& [request, from] : waiting.AllMembers()) {
        if (from["expires"].Int64() <= DateTime::UtcNow().UnixSeconds())
            requests.Remove(request);
        else if (from["from"].Text() == self)
            return Refuse(-150004, "E_GROUP_CLAN_MEMBERSHIP_REQUEST_PENDING", "He has asked already.");
    }
    if (requests.Count() >= mostWaiting) return Denied("Too many wait there already.");
    const std::string request = NewId();
    const int64_t expires = DateTime::UtcNow().UnixSeconds() + requestLasts;
    requests.Set(request, Json::Members{{"from", self}, {"expires", expires}});
    return Reply({{"membership_request_id", request}});
}

// Puts him in without any check, so callers must have seen to room and to his being in no other
// clan. An entry already under his id would be replaced.
void BackendServer::Admit(Json& group, Json& player, const std::string& role, Json told)
{
    const std::string id = group["id"].Text(), self = player["vantorix_id"].Text();
    Member(group, "members").Set(self, Json::Members{{"role", role}, {"since", DateTime::UtcNow().UnixSeconds()}});
    // He may have asked several clans; all those requests end here. Invitations end only for this
    // clan, and those from others stay with him.
    for (auto& [other, clan] : m_groups) DropWhere(Member(clan, "requests"), "from", self);
    DropWhere(Member(player, "clan_invites"), "group", id);
    told.Set("role", role);
    told.Set("clan_name", group["name"]);
    Record(group, player, player, "CLAN_JOINED", std::move(told));
}

/// With its last member a clan goes, too. Where the owner goes, the next in rank follows him.
void BackendServer::TakeOut(Json& group, Json& player, const char* activity, Json told)
{
    // Copied before the removal, since his role and the time he came are needed after it.
    const Json was = group["members"][player["vantorix_id"].Text()];
    Member(group, "members").Remove(player["vantorix_id"].Text());
    told.Set("clan_name", group["name"]);
    told.Set("prev_role", was["role"]);
    told.Set("membership_duration", DateTime::UtcNow().UnixSeconds() - was["since"].Int64());
    Record(group, player, player, activity, std::move(told));
    if (group["kind"].Text() != "clan" || was["role"].Text() != "owner") return;
    // Dissolve destroys what group refers to, so nothing may touch it after this, neither here nor
    // in the caller.
    if (group["members"].Count() == 0) return Dissolve(group["id"].Text());
    const Json::Members& left = group["members"].AllMembers();
    // The lowest pair follows: rank first, then the time of joining. A co-leader since 500 (1,
    // 500) goes before a member since 100 (2, 100); between two co-leaders the earlier one is
    // taken.
    const auto next = std::ranges::min_element(left, {}, [](const Json::Member& member) {
        return std::pair(RankOf(member.second["role"].Text()), member.second["since"].Int64());
    });
    // The old owner is out of the members by now, so HandOver finds nobody to demote and the empty
    // role is never written.
    if (const auto heir = m_players.find(next->first); heir != m_players.end()) HandOver(group, heir->second, "", true);
}

void BackendServer::Dissolve(const std::string& id)
{
    // The id must be in m_groups, as the brackets would add an empty group otherwise. The copy
    // outlives the erasing and lets the members be told.
    const Json group = m_groups[id];
    TellMembers(group, Reply({{"msg", "clan_dissolved"}, {"custom", Reply({{"clan", Told(group)}})}}));
    m_groups.erase(id);
    KeepGroup(group["id"].Text()); // the text that was given may have gone with it
}

Json BackendServer::InviteOf(const std::string& id, const Json& invite)
{
    const auto time = [&](const char* name) { return TimeText(DateTime::FromUnixSeconds(invite[name].Double())); };
    return Json::Members{{"id", id}, {"sent_time", time("sent")}, {"expiry_time", time("expires")}};
}

/// By whom it was, in the form in which a player's game reads it.
static Json Notice(const char* message, const Json& group, const Json& initiator)
{
    Json custom = Json::Members{{"clan_id", group["id"]}, {"clan_name", group["name"]}, {"initiator", initiator}};
    custom.Set("timestamp", DateTime::UtcNow().UnixSeconds());
    return Json::Members{{"msg", message}, {"custom", std::move(custom)}};
}

/// All of a form's answers, or none where they are more than there is room for.
Json BackendServer::AnswerRequests(Call& call)
{
    const Json answers = Json::Parse(call["requests"]).ValueOr(Json());
    // This pass only counts, so that the form is refused as a whole before anything is changed.
    // Ids count as given, even those that have run out: with 98 of 100 inside, three accepted ids
    // are refused.
    size_t accepted = 0;
    for (const Json& answer : answers.AllItems())
        if (answer["accept"].Bool()) accepted += answer["request_ids"].Count();
    if (accepted > 0 && IsFull(call.group, accepted))
        return Refuse(-130003, "E_GROUP_MEMBERSHIP_FULL", "There is no room for all of them.");

    Json failed = Json::List();
    for (const Json& answer : answers.AllItems())
        for (const Json& given : answer["request_ids"].AllItems()) {
            const std::string request = Text::ToLower(given.Text());
            // Copied, as the request is removed at once, whatever the answer is. An id given twice
            // therefore fails the second time.
            const Json asked = call.group["requests"][request];
            Member(call.group, "requests").Remove(request);
            const auto found = m_players.find(asked["from"].Text());
            const bool isOver = asked["expires"].Int64() <= DateTime::UtcNow().UnixSeconds();
            if (isOver || found == m_players.end() || GroupOf(found->second, "clan")) {
                failed.Add(Json::Members{{"request_id", request}});
                continue;
            }
            const char* message = "clan_membership_rejected";
            if (answer["accept"].Bool()) {
                message = "clan_membership_accepted";
                Json told = Json::Members{{"initiator", NameOf(call.player)}};
                told.Set("initiator_role", RoleIn(call.group, call.player));
                Admit(call.group, found->second, call["role"] == "rookie" ? "rookie" : "member", std::move(told));
            }
            // Comes after Admit, so the clan that an accepted player is told of counts him
            // already.
            Notify(found->second, Reply({{"msg", message}, {"custom", Reply({{"clan", Told(call.group)}})}}));
        }
    return Reply({{"failed_requests", std::move(failed)}});
}

// --- What is asked

void BackendServer::ServeClans()
{
    // Each field named query is a condition, and a clan must fit them all; one without a sign lets
    // everything through. They are tested against the view from Told, so a computed value such as
    // member_count can be asked for as well as stored ones.
    const auto list = [this](const Call& call) {
        Json clans = Json::List();
        for (const auto& [id, group] : m_groups) {
            if (group["kind"].Text() != "clan") continue;
            const Json told = Told(group);
            const bool isMeant = std::ranges::all_of(call.fields, [&](const auto& field) {
                const Query query = Query::Of(field.first == "query" ? field.second : "");
                // 11 is the length of the prefix: attributes.level gives level.
                const std::string attribute = query.name.starts_with("attributes.") ? query.name.substr(11) : "";
                return query.sign.empty() ||
                       query.Fits(attribute.empty() ? told[query.name] : told["attributes"][attribute]);
            });
            if (isMeant) clans.Add(told);
        }
        return clans;
    };
    For("GET groups/clan/list", [=](Call& call) { return Reply({{"clans", list(call)}}); });
    For("POST groups/clan/search", [=](Call& call) {
        const Json found = list(call);
        return Reply({{"clans", Page(found.AllItems(), call)}, {"total_count", found.Count()}});
    });
    ForPlayer("POST groups/clan/user/*/*/new", [this](Call& call) {
        if (GroupOf(call.player, "clan")) return Denied("He is in a clan already.");
        Json clan = Json::Members{{"id", NewId()}, {"kind", "clan"}, {"creation_time", TimeText()}};
        // Set first so that a request without membership passes the check in SetGroup.
        clan.Set("membership", "open");
        for (const char* part : {"attributes", "profile_scores", "currencies", "members"}) Member(clan, part);
        const Json refused = SetGroup(clan, call);
        if (!refused.IsNull()) return Refuse(-150007, "E_GROUP_ATTR_VALIDATION_FAILED", "It can't be so.", refused);
        if (IsNameTaken(clan)) return Refuse(-150002, "E_GROUP_NAME_EXISTS", "Another clan has that name.");
        // Copied before the clan is moved from. After that only the stored clan is used, as that
        // is the one Admit must write to.
        const std::string id = clan["id"].Text();
        Json& made = m_groups[id] = std::move(clan);
        Admit(made, call.player, "owner", Json::Object());
        KeepGroup(id);
        return Reply({{"clan", Told(made, &call.player)}});
    });
    AboutGroup("GET groups/clan/*", [this](Call& call) {
        const bool isMember = call.group["members"].Has(call.player["vantorix_id"].Text());
        return Reply({{"clan", Told(call.group, isMember ? &call.player : nullptr)}});
    });
    ForMember("POST groups/clan/*", "", [this](Call& call) {
        // Whoever plays an event for his clan keeps how far it has come there; the rest is for those who lead it.
        if (!May(call.group, call.player, "update_attribs")) {
            const Json progress = Json::Parse(call["attributes"]).ValueOr(Json())["existingEventsData"];
            if (progress.IsNull()) return Denied("His role doesn't allow that.");
            // All other fields are dropped, replace_attrs too, so he can merge in this one
            // attribute but neither clear nor change the rest.
            call.fields = {{"attributes", Reply({{"existingEventsData", progress}}).Write()}};
        }
        Json changed = call.group;
        const Json refused = SetGroup(changed, call);
        if (!refused.IsNull()) return Refuse(-150007, "E_GROUP_ATTR_VALIDATION_FAILED", "It can't be so.", refused);
        if (IsNameTaken(changed)) return Refuse(-150002, "E_GROUP_NAME_EXISTS", "Another clan has that name.");
        call.group = std::move(changed);
        return Reply({{"clan", Told(call.group, &call.player)}});
    });
    ForMember("POST groups/clan/*/attribs/delete", "update_attribs", [](Call& call) {
        for (const auto& [name, value] : call.fields)
            if (name == "attrib") Member(call.group, "attributes").Remove(value);
        return Json::Object();
    });
    ForMember("POST groups/clan/*/delete", "dissolve_group", [this](Call& call) {
        // With a min_member_count of 5, a clan of five can be dissolved as it is, one of six only
        // with force.
        const bool isSmall =
            call.group["members"].Count() <= static_cast<size_t>(call.group["min_member_count"].Int64());
        if (call["force"] != "1" && !isSmall) return Denied("It has too many members for that.");
        Dissolve(call.group["id"].Text());
        return Json::Object();
    });

    ForActor("POST groups/clan/*/user/*/*/join", [this](Call& call) { return Join(call); });
    const auto leave = [this](Call& call) {
        // A copy, because the clan is gone if he was the last one. It also still has him among the
        // members.
        const Json group = call.group;
        if (!group["members"].Has(call.player["vantorix_id"].Text())) return Json::Object(); // he has left before
        TakeOut(call.group, call.player, "CLAN_LEFT", Json::Object());
        const Json notice = Notice("clan_member_left", group, NameOf(call.player));
        TellMembers(group, notice);
        return Json::Object();
    };
    ForActor("POST groups/clan/*/user/*/*/leave", leave);
    For("POST groups/clan/force_reset_membership", [=, this](Call& call) {
        Json *player = Find(call["mode"], call["id"]), *group = FindGroup("clan", call["clan"]);
        if (!player || !IsTheirs(*player, call.device)) return Denied("That is somebody else.");
        if (!group) return Json::Object();
        Call about{{}, {}, *player, {}, *group};
        const std::string id = (*group)["id"].Text();
        leave(about);
        KeepGroup(id);
        return Json::Object();
    });
    ForMember("POST groups/clan/*/user/*/*/remove", "kick", [this](Call& call) {
        Json* out = Find(call["user:mode"], call["user:id"]);
        if (out && !call.group["members"].Has((*out)["vantorix_id"].Text())) return Json::Object();
        if (!out || !IsAbove(call.group, call.player, *out)) return Denied("He may not remove that player.");
        Json told = Json::Members{{"initiator", NameOf(call.player)}};
        told.Set("initiator_role", RoleIn(call.group, call.player));
        TakeOut(call.group, *out, "CLAN_MEMBER_REMOVED", std::move(told));
        // The group is still there: nobody ranks above the owner, so it was not the owner who went
        // and TakeOut hasn't dissolved it.
        Notify(*out, Notice("clan_member_removed", call.group, NameOf(call.player)));
        return Json::Object();
    });

    ForMember("GET groups/clan/*/membership/requests", "invite", [this](Call& call) {
        Json requests = Json::List();
        for (const auto& [id, request] : call.group["requests"].AllMembers()) {
            const auto from = m_players.find(request["from"].Text());
            const int64_t expires = request["expires"].Int64();
            // Those that have run out are only skipped here; Join and AnswerRequests remove them.
            if (from == m_players.end() || expires <= DateTime::UtcNow().UnixSeconds()) continue;
            requests.Add(Json::Members{{"request_id", id}, {"user", Shown(from->second)}})
                .Set("expiry_time", TimeText(DateTime::FromUnixSeconds(static_cast<double>(expires))));
        }
        return Reply({{"membership_requests", std::move(requests)}});
    });
    ForMember("POST groups/clan/*/membership/requests", "invite", [this](Call& call) { return AnswerRequests(call); });
    ForMember("POST groups/clan/*/invites", "invite", [this](Call& call) {
        const Json users = Json::Parse(call["users"]).ValueOr(Json());
        const int64_t now = DateTime::UtcNow().UnixSeconds(), expires = now + requestLasts;
        for (const Json& user : users.AllItems()) {
            Json* other = Find(user["mode"].Text(), user["id"].Text());
            // Members of another clan can be invited, though Join refuses them until they have
            // left it.
            if (!other || GroupOf(*other, "clan") == &call.group) continue;
            Json& invites = Member(*other, "clan_invites");
            // A new invitation replaces the earlier one from this clan. The old one goes before
            // the count, so that it can be renewed even at the limit.
            DropWhere(invites, "group", call.group["id"].Text());
            if (invites.Count() >= mostWaiting) continue;
            const std::string id = NewId();
            invites.Set(id, Json::Members{{"group", call.group["id"]}, {"sent", now}, {"expires", expires}});
            Json custom = Json::Members{{"invite", InviteOf(id, invites[id])}, {"clan", Told(call.group)}};
            Notify(*other, Reply({{"msg", "clan_invite"}, {"custom", std::move(custom)}}));
        }
        return Json::Object();
    });
    ForPlayer("GET groups/clan/user/*/*/invites", [this](Call& call) {
        Json invites = Json::List();
        for (const auto& [id, invite] : call.player["clan_invites"].AllMembers()) {
            const Json* clan = FindGroup("clan", invite["group"].Text());
            // An invitation can outlast its clan, so the clan is looked up anew each time.
            if (!clan || invite["expires"].Int64() <= DateTime::UtcNow().UnixSeconds()) continue;
            invites.Add(InviteOf(id, invite)).Set("clan", Told(*clan));
        }
        return Reply({{"clan_invites", std::move(invites)}});
    });
}
