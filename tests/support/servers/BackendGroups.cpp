// What clans and factions have in common: who may ask for them, what they own, what happens there, and locks, so that
// only one of their members does a thing at a time.
#include "engine/data/Text.h"
#include "support/servers/BackendServer.h"

#include <algorithm>
#include <set>

// --- Who asks

Json* BackendServer::MemberWith(const std::string& device, const Json& group)
{
    for (const auto& [id, membership] : group["members"].AllMembers())
        if (const auto member = m_players.find(id); member != m_players.end() && IsTheirs(member->second, device))
            return &member->second;
    return nullptr;
}

Json* BackendServer::WhoActs(const Call& call, const Json& group)
{
    if (call.parts.size() > 2) return Find(call.parts[1], call.parts[2]);
    for (const std::string prefix : {"", "sender:"})
        if (!call[prefix + "id"].empty()) return Find(call[prefix + "mode"], call[prefix + "id"]);
    return MemberWith(call.device, group);
}

// Finds the group and the acting player, then runs the operation on a call that holds both. It
// doesn't check that the player belongs to the device, so a route registered here directly must do
// that itself before it changes anything, as the storage and score routes do with isMember.
void BackendServer::AboutGroup(const std::string& route, Operation operation)
{
    const std::string kind = Text::Contains(route, "/faction") ? "faction" : "clan";
    For(route, [=, this, operation = std::move(operation)](Call& call) {
        Json* group = FindGroup(kind, call.parts[0]);
        // Where an answer was lost, it's asked again.
        if (!group && (route.ends_with("/leave") || route.ends_with("/*/delete"))) return Json::Object();
        if (!group) return Refuse(-150001, "E_GROUP_NOT_FOUND", "There is no such " + kind + ".");
        Json* player = WhoActs(call, *group);
        // WhoActs has to be done by now, since the fields, parts and device are moved out of the
        // old call. Player and group are passed on as they are stored, so changes made by the
        // operation reach them.
        Call about{std::move(call.fields), std::move(call.parts), player ? *player : call.player,
                   std::move(call.device), *group};
        return operation(about);
    });
}

// Adds to AboutGroup that the acting player must belong to the calling device, and that the group
// is kept after success. Operations registered this way, or through ForMember, needn't call
// KeepGroup for their own group.
void BackendServer::ForActor(const std::string& route, Operation operation)
{
    AboutGroup(route, [this, operation = std::move(operation)](Call& call) {
        if (call.player.IsNull() || !IsTheirs(call.player, call.device)) return Denied("That is somebody else.");
        // Copied before the operation runs, so that keeping the group doesn't depend on what the
        // operation leaves in it.
        const std::string id = call.group["id"].Text();
        Json reply = operation(call);
        if (!reply.Has("error")) KeepGroup(id);
        return reply;
    });
}

// Adds membership to the checks of ForActor. An empty right means that being a member is enough;
// otherwise May has to grant it as well.
void BackendServer::ForMember(const std::string& route, const char* right, Operation operation)
{
    ForActor(route, [=, operation = std::move(operation)](Call& call) {
        const bool isMember = call.group["members"].Has(call.player["vantorix_id"].Text());
        if (!isMember || (*right && !May(call.group, call.player, right))) return Denied("He has no right to that.");
        return operation(call);
    });
}

Json BackendServer::Denied(const std::string& why) { return Refuse(-150005, "E_GROUP_CLAN_PERMISSION_DENIED", why); }

Json BackendServer::NameOf(const Json& player) { return Pick(Flat(player), {"mode", "id"}); }

Json BackendServer::SenderOf(const Json& player)
{
    Json sender = NameOf(player);
    sender.Set("attribs", Shown(player)["attribs"]);
    return sender;
}

// --- What happens there

void BackendServer::PutActivity(Json& owner, const Json& by, const std::string& type, Json told)
{
    // Only the id of whoever did it is stored; ActivitiesOf looks the player up when the feed is
    // read, and so shows him as he is by then.
    Json entry = Json::Members{{"id", NewId()}, {"type", type}, {"by", by["vantorix_id"]}, {"data", std::move(told)}};
    entry.Set("time", DateTime::UtcNow().UnixSeconds());
    PutFirst(Member(owner, "activities"), std::move(entry), 200);
}

// Tells one event twice: in the trail of the player it happened to, and in the group's feed. The
// trail comes first because the second call takes the data away. The player is kept here, but
// keeping the group is left to the caller.
void BackendServer::Record(Json& group, const Json& by, Json& whom, const std::string& activity, Json told)
{
    Json event = Json::Members{{"group_type", group["kind"]}, {"group_id", group["id"]}, {"evt", activity}};
    event.Set("evt_time", TimeText());
    event.Set("evt_data", told);
    event.Set("user", Pick(Shown(by), {"attribs"}));
    PutFirst(Member(whom, "trail"), std::move(event), 100);
    PutActivity(group, by, activity, std::move(told));
    Keep(whom);
}

/// As a page of a feed; the newest comes first.
Json BackendServer::ActivitiesOf(const Json& feed, const Call& call) const
{
    Json activities = Json::List();
    for (const Json& entry : feed.AllItems()) {
        const auto by = m_players.find(entry["by"].Text());
        // Entries by players who are gone are dropped. The time in "since" is itself included:
        // with 100, an entry of 100 stays and one of 99 goes.
        if (by == m_players.end() || entry["time"].Int64() < call.Number("since")) continue;
        Json& activity = activities.Add(Json::Members{{"activity_id", entry["id"]}, {"activity_type", entry["type"]}});
        // Goes by the start of the type alone, so CLAN_MSG comes from the clan and GIFT_REQUESTED
        // from a user.
        activity.Set("source", entry["type"].Text().starts_with("CLAN") ? "clan" : "user");
        activity.Set("extra_data", entry["data"]);
        activity.Set("creator", Shown(by->second)).Set("is_bot", by->second["isMadeUp"].Bool());
        activity.Set("creation_time", TimeText(DateTime::FromUnixSeconds(entry["time"].Double())));
    }
    return Reply({{"activities", Page(activities.AllItems(), call)}});
}

// Members who are made up, or no longer among the players, are passed over.
void BackendServer::TellMembers(const Json& group, const Json& message)
{
    for (const auto& [id, membership] : group["members"].AllMembers())
        if (const auto member = m_players.find(id); member != m_players.end() && !member->second["isMadeUp"].Bool())
            Notify(member->second, message);
}

// --- Locks

/// Two who want the same: one gets it, and the other learns who has it, and for how long. Without a key it's the group.
Json BackendServer::Lock(Call& call, const std::string& key)
{
    const auto refuse = [&](const char* why, Json extra) {
        return key.empty() ? Refuse(-130011, "E_GROUP_LOCK_FAILED", why, std::move(extra))
                           : Refuse(-140011, "E_GROUP_STATE_LOCK_FAILED", why, std::move(extra));
    };
    constexpr int64_t usual = 60, longest = 86400;
    constexpr size_t most = 500;
    const int64_t now = DateTime::UtcNow().UnixSeconds();
    Json& locks = Member(call.group, "locks");
    const Json all = locks;
    // Expired locks are cleared out whenever anybody asks for one, so whatever is found below
    // still holds. The loop walks a copy because it removes from the original.
    for (const auto& [name, lock] : all.AllMembers())
        if (lock["end"].Int64() <= now) locks.Remove(name);
    const Json held = locks[key];
    const bool isNew = held.IsNull(), isHis = held["by"] == call.player["vantorix_id"];
    // All times are in seconds. A lock from 1000 to 1060, seen at 1020, has a remaining_time of 40
    // and a timeout of 60.
    const auto timesOf = [now](const Json& lock) {
        const int64_t start = lock["start"].Int64(), end = lock["end"].Int64();
        Json times = Json::Members{{"current_time", now}, {"start_time", start}, {"end_time", end}};
        times.Set("remaining_time", end - now);
        times.Set("timeout", end - start);
        return times;
    };
    if (!isNew && !isHis) {
        Json extra = Json::Members{{"key", key}, {"lock_time", timesOf(held)}};
        if (const auto owner = m_players.find(held["by"].Text()); owner != m_players.end())
            extra.Set("cur_owner", Shown(owner->second)["attribs"]);
        return refuse("Somebody else has it.", std::move(extra));
    }
    if (locks.Count() >= most) return refuse("There are too many.", {});
    // Without a positive timeout it's 60 seconds, and more than a day is cut to a day: 0 gives 60,
    // 100000 gives 86400.
    const int64_t asked = call.Number("timeout"), lasts = asked > 0 ? std::min(asked, longest) : usual;
    Json lock = Json::Members{{"by", call.player["vantorix_id"]}, {"start", isNew ? Json(now) : held["start"]}};
    // Whoever asks again for his own lock keeps its start and can only lengthen it. If it ends at
    // 1100 and he asks at 1000 for 30 seconds, 1030 would be earlier, so 1100 stays.
    lock.Set("end", std::max(now + lasts, held["end"].Int64()));
    locks.Set(key, lock);
    return Reply({{"new_lock", isNew}, {"lock_time", timesOf(lock)}});
}

// Time is checked before ownership, so a lock that has run out, or never was, is reported as
// removed whoever had it. Only the holder can remove one that still runs.
Json BackendServer::Unlock(Call& call, const std::string& key)
{
    const Json held = call.group["locks"][key];
    constexpr const char* name = "E_GROUP_STATE_UNLOCK_FAILED";
    if (held["end"].Int64() <= DateTime::UtcNow().UnixSeconds()) return Refuse(-140012, name, "Lock already removed");
    if (held["by"] != call.player["vantorix_id"]) return Refuse(-140012, name, "Somebody else has it.");
    Member(call.group, "locks").Remove(key);
    return Json::Object();
}

// --- What is asked

/// Whoever takes a clan for his rival in a war tells it so there, in its owner's name; the first one counts.
static bool IsClaim(const std::string& sent, const Json& kept)
{
    const Json entries = Json::Parse(sent).ValueOr(Json());
    // The count is needed because all_of also holds for an empty list, which would let an outsider
    // through with nothing to claim. One entry with another key, or with a rival already set,
    // spoils the whole claim.
    return entries.Count() > 0 && std::ranges::all_of(entries.AllItems(), [&](const Json& entry) {
               const std::string& key = entry["key"].Text();
               return key.ends_with("_Rival") && kept[key]["value"].Text().empty();
           });
}

/// Adding nothing to a score is how others ask for them.
static bool IsQuestion(const std::vector<std::pair<std::string, std::string>>& changes)
{
    return std::ranges::all_of(changes, [](const auto& change) { return change.second == "+0"; });
}

// Registers the same routes for clans and factions, then those that only factions have. The empty
// right passed to ForMember opens a route to every member. Routes made with AboutGroup can be
// reached by outsiders, so those that write check for membership and call KeepGroup themselves.
void BackendServer::ServeGroups()
{
    const auto isMember = [](const Call& call) {
        return IsTheirs(call.player, call.device) && call.group["members"].Has(call.player["vantorix_id"].Text());
    };
    for (const std::string kind : {"clan", "faction"}) {
        const std::string path = "groups/" + kind + "/*";
        ForMember("GET wallet/" + path, "",
                  [](Call& call) { return Reply({{"wallet", Pick(call.group, {"currencies"})}}); });
        for (const auto& [name, sign] : {std::pair("/credit", '+'), {"/debit", '-'}})
            ForMember("POST wallet/" + path + name, "", [sign](Call& call) {
                const Json refused = ChangeMoney(call, call.group, sign);
                return refused.IsNull() ? Reply({{"updated_wallet", Pick(call.group, {"currencies"})}}) : refused;
            });

        AboutGroup("GET storage/" + path + "/*", [](Call& call) {
            const Json& states = call.group["states"][call.parts[1]];
            Json reply = StatesFor(call, states, call.parts[1]);
            // Where none of the states fits, the answer is made from an empty object, just as if
            // nothing were kept under that name.
            return reply["states"].Count() > 0 ? reply : StatesFor(call, Json::Object(), call.parts[1]);
        });
        AboutGroup("GET storage/" + path + "/*/keys", [](Call& call) {
            return Reply({{"version", call.parts[1]}, {"keys", KeysOf(call.group["states"][call.parts[1]])}});
        });
        AboutGroup("POST storage/" + path + "/*", [=, this](Call& call) {
            constexpr size_t largest = 8 * 1024 * 1024;
            if (!isMember(call) && !IsClaim(call["states"], call.group["states"][call.parts[1]]))
                return Denied("He isn't in it.");
            // The states go into a copy, which replaces the group only after both checks below. A
            // refused change therefore leaves nothing half written.
            Json changed = call.group;
            Json reply = TakeStates(call, changed, call.parts[1]);
            if (reply.Has("error")) return reply;
            // The 8 MiB hold for all of the group's states together, written out as JSON, not just
            // for the part being changed.
            if (changed["states"].Write().size() > largest)
                return Refuse(-130004, "E_STORAGE_FULL", "It keeps too much already.");
            call.group = std::move(changed);
            KeepGroup(call.group["id"].Text());
            return reply;
        });
        ForMember("POST storage/" + path + "/lock", "", [this](Call& call) { return Lock(call, call["key"]); });
        ForMember("POST storage/" + path + "/unlock", "", [this](Call& call) { return Unlock(call, call["key"]); });
        // The group's own lock lies in the same table as the storage locks, under the empty key.
        ForMember("GET " + path + "/user/*/*/lock", "", [this](Call& call) { return Lock(call, ""); });
        ForMember("GET " + path + "/user/*/*/unlock", "", [this](Call& call) { return Unlock(call, ""); });

        AboutGroup("GET scores/" + path + "/user/*/*", [](Call& call) { return Pick(call.group, {"profile_scores"}); });
        AboutGroup("POST scores/" + path + "/user/*/*/set", [=, this](Call& call) {
            const std::string league = call["league_id"];
            // What is left in the form is taken as score names and their changes, so these two
            // have to go first; the league was copied above for that reason.
            std::erase_if(call.fields,
                          [](const auto& field) { return field.first == "secret_key" || field.first == "league_id"; });
            // Comes before the check for membership, so that others can read the scores too. A
            // form with no changes left counts as a question as well.
            if (IsQuestion(call.fields)) return Pick(call.group, {"profile_scores"});
            if (!isMember(call)) return Denied("He isn't in it.");
            Json& scores = league.empty() ? Member(call.group, "profile_scores")
                                          : Member(Member(call.group, "league_scores"), league);
            // Names that exist already are counted again, so this may refuse early but never lets
            // the number grow beyond the limit.
            if (scores.Count() + call.fields.size() > 2 * mostNumbers) return Denied("It has too many scores.");
            for (const auto& [name, change] : call.fields) Change(scores, name, change);
            KeepGroup(call.group["id"].Text());
            return Pick(call.group, {"profile_scores"});
        });

        AboutGroup("GET " + path + "/activities",
                   [this](Call& call) { return ActivitiesOf(call.group["activities"], call); });
        ForMember("POST " + path + "/activities", "", [](Call& call) {
            // What has become of its members is the server's to tell.
            static const std::set<std::string> own = {"CLAN_JOINED",         "CLAN_LEFT",
                                                      "CLAN_MEMBER_REMOVED", "CLAN_MEMBER_PROMOTED",
                                                      "CLAN_MEMBER_DEMOTED", "CLAN_OWNERSHIP_TRANSFER"};
            constexpr size_t longest = 16 * 1024;
            if (own.contains(call["type"]) || call["extra_data"].size() > longest)
                return Denied("That is nothing that members tell.");
            PutActivity(call.group, call.player, call["type"], Json::Parse(call["extra_data"]).ValueOr(Json()));
            return Json::Object();
        });
        // In a clan this takes a right of its own, while in a faction any member may post.
        ForMember("POST " + path + "/msg/post", kind == "clan" ? "update_group_message" : "", [](Call& call) {
            PutActivity(call.group, call.player, "CLAN_MSG", Json::Parse(call["msg"]).ValueOr(Json()));
            return Json::Object();
        });
    }

    For("GET groups/faction/list", [this](Call&) {
        Json factions = Json::List();
        for (const auto& [id, group] : m_groups)
            if (group["kind"].Text() == "faction") factions.Add(Told(group));
        return Reply({{"factions", std::move(factions)}});
    });
    AboutGroup("GET groups/faction/*", [this](Call& call) { return Reply({{"faction", Told(call.group)}}); });
    // Goes through ForActor, as whoever joins is no member yet. Joining the same faction again is
    // allowed and just sets "since" anew.
    ForActor("POST groups/faction/*/user/*/*/join", [this](Call& call) {
        const Json* current = GroupOf(call.player, "faction");
        if (current && current != &call.group) return Denied("He is in another faction.");
        Json membership = Json::Members{{"since", DateTime::UtcNow().UnixSeconds()}};
        Member(call.group, "members").Set(call.player["vantorix_id"].Text(), std::move(membership));
        return Json::Object();
    });
    ForMember("POST groups/faction/*/user/*/*/leave", "", [](Call& call) {
        Member(call.group, "members").Remove(call.player["vantorix_id"].Text());
        return Json::Object();
    });
}

// Takes the server's lock itself, so it must not be called where that is already held. Its id and
// kind replace whatever the caller put there; the faction list and the lookup of members depend on
// them.
std::string BackendServer::AddFaction(Json faction)
{
    std::lock_guard guard(m_lock);
    const std::string id = NewId();
    faction.Set("id", id);
    faction.Set("kind", "faction");
    faction.Set("creation_time", TimeText());
    // Member creates what is missing, so the caller may leave these out and they still exist in
    // what is kept.
    for (const char* part : {"attributes", "profile_scores", "currencies", "members"}) Member(faction, part);
    m_groups[id] = std::move(faction);
    KeepGroup(id);
    return id;
}
