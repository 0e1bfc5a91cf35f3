// What the members of clans share: money, saved texts, scores, a feed, and locks, so that only one of them does a thing
// at a time.
#include "engine/data/Text.h"
#include "server/Rooms.h"
#include "server/accounts/Saves.h"
#include "server/clans/Groups.h"
#include "server/items/Wallets.h"

#include <algorithm>
#include <set>

namespace Servers {

// --- Locks

/// Two who want the same: one gets it, and the other learns who has it, and for how long. Whoever has it already gets
/// it as it was. Without a key it's the group.
static Json Lock(Call& call, const std::string& key)
{
    const auto refuse = [&](const char* why, Json extra) {
        return key.empty() ? Refuse(-130011, "E_GROUP_LOCK_FAILED", why, std::move(extra))
                           : Refuse(-140011, "E_GROUP_STATE_LOCK_FAILED", why, std::move(extra));
    };
    constexpr int64_t usual = 60, longest = 86400;
    constexpr size_t most = 500;
    const int64_t now = Now();
    Json& locks = Member(call.group, "locks");
    const Json all = locks;
    for (const auto& [name, lock] : all.AllMembers())
        if (lock["end"].Int64() <= now) locks.Remove(name);
    const auto timesOf = [now](const Json& lock) {
        const int64_t start = lock["start"].Int64(), end = lock["end"].Int64();
        Json times = Json::Members{{"current_time", now}, {"start_time", start}, {"end_time", end}};
        times.Set("remaining_time", end - now);
        times.Set("timeout", end - start);
        return times;
    };
    const Json held = locks[key];
    if (held["by"].Text() == IdOf(call.player)) return Reply({{"new_lock", false}, {"lock_time", timesOf(held)}});
    if (!held.IsNull()) {
        Json extra = Json::Members{{"key", key}, {"lock_time", timesOf(held)}};
        if (const Json* owner = Players::Read(call.documents, held["by"].Text()))
            extra.Set("cur_owner", Players::Shown(*owner)["attribs"]);
        return refuse("Somebody else has it.", std::move(extra));
    }
    if (locks.Count() >= most) return refuse("There are too many.", {});
    const int64_t asked = call.Number("timeout"), lasts = asked > 0 ? std::min(asked, longest) : usual;
    const Json lock = Json::Members{{"by", IdOf(call.player)}, {"start", now}, {"end", now + lasts}};
    locks.Set(key, lock);
    return Reply({{"new_lock", true}, {"lock_time", timesOf(lock)}});
}

static Json Unlock(Call& call, const std::string& key)
{
    const Json held = call.group["locks"][key];
    constexpr const char* name = "E_GROUP_STATE_UNLOCK_FAILED";
    if (held["end"].Int64() <= Now()) return Refuse(-140012, name, "Lock already removed");
    if (held["by"].Text() != IdOf(call.player)) return Refuse(-140012, name, "Somebody else has it.");
    Member(call.group, "locks").Remove(key);
    return Json::Object();
}

// --- Saved texts and scores

static bool MayWrite(const Call& call)
{
    return Players::IsTheirs(call.player, call.device) && Groups::IsIn(call.group, call.player);
}

static Json TakeStates(Call& call)
{
    constexpr size_t largest = 8 * 1024 * 1024;
    if (!MayWrite(call)) return Groups::Denied("He isn't in it.");
    Json reply = Saves::Take(call, call.group, call.parts[1]);
    const bool isTooMuch = PartOf(call.documents, call.group, "states").Write().size() > largest;
    return isTooMuch ? Refuse(-130004, "E_STORAGE_FULL", "It keeps too much already.") : reply;
}

static Json SetScores(Call& call)
{
    const std::string league = call["league_id"];
    std::erase_if(call.fields,
                  [](const auto& field) { return field.first == "secret_key" || field.first == "league_id"; });
    // Adding nothing to a score is how others ask for them.
    const bool isQuestion = std::ranges::all_of(call.fields, [](const auto& field) { return field.second == "+0"; });
    if (isQuestion) return Pick(call.group, {"profile_scores"});
    if (!MayWrite(call)) return Groups::Denied("He isn't in it.");
    Json& scores =
        league.empty() ? Member(call.group, "profile_scores") : Member(Member(call.group, "league_scores"), league);
    if (scores.Count() + call.fields.size() > 2 * mostNumbers) return Groups::Denied("It has too many scores.");
    for (const auto& [name, change] : call.fields) ChangeNumber(scores, name, change);
    return Pick(call.group, {"profile_scores"});
}

// --- Its feed

/// A page of it; the newest comes first.
static Json Activities(Call& call)
{
    Json activities = Json::List();
    for (const Json& entry : ReadPartOf(call.documents, call.group, "activities").AllItems()) {
        const Json* by = Players::Read(call.documents, entry["by"].Text());
        if (!by || entry["time"].Int64() < call.Number("since")) continue;
        Json& activity = activities.Add(Json::Members{{"activity_id", entry["id"]}, {"activity_type", entry["type"]}});
        activity.Set("source", entry["type"].Text().starts_with("CLAN") ? "clan" : "user");
        activity.Set("extra_data", entry["data"]);
        activity.Set("creator", Players::Shown(*by)).Set("is_bot", Players::IsMadeUp(*by));
        activity.Set("creation_time", TimeText(entry["time"].Int64()));
    }
    return Reply({{"activities", Page(activities.AllItems(), call)}});
}

static Json PostActivity(Call& call)
{
    // What has become of its members is the server's to tell.
    static const std::set<std::string> own = {"CLAN_JOINED",          "CLAN_LEFT",           "CLAN_MEMBER_REMOVED",
                                              "CLAN_MEMBER_PROMOTED", "CLAN_MEMBER_DEMOTED", "CLAN_OWNERSHIP_TRANSFER"};
    constexpr size_t longest = 16 * 1024;
    if (own.contains(call["type"]) || call["extra_data"].size() > longest)
        return Groups::Denied("That is nothing that members tell.");
    Groups::PutActivity(call.documents, call.group, call.player, call["type"], call.Parsed("extra_data"));
    return Json::Object();
}

// --- What is asked

void ServeGroups(Operations& on)
{
    const std::string path = "groups/clan/*";
    on.ForMember("GET wallet/" + path, "",
                 [](Call& call) { return Reply({{"wallet", Pick(call.group, {"currencies"})}}); });
    // Everybody gives; only those who begin events take from it for them.
    for (const auto& [name, right, sign] : {std::tuple("/credit", "", '+'), {"/debit", "initiate_event", '-'}})
        on.ForMember("POST wallet/" + path + name, right, [sign](Call& call) {
            Json refused = ChangeMoney(call, call.group, sign);
            return refused.IsNull() ? Reply({{"updated_wallet", Pick(call.group, {"currencies"})}}) : refused;
        });

    on.AboutGroup("GET storage/" + path + "/*", [](Call& call) {
        const Json& states = ReadPartOf(call.documents, call.group, "states")[call.parts[1]];
        Json reply = Saves::Reply(call, states, call.parts[1]);
        return reply["states"].Count() > 0 ? reply : Saves::Reply(call, Json::Object(), call.parts[1]);
    });
    on.AboutGroup("GET storage/" + path + "/*/keys", [](Call& call) {
        const Json& states = ReadPartOf(call.documents, call.group, "states")[call.parts[1]];
        return Reply({{"version", call.parts[1]}, {"keys", KeysOf(states)}});
    });
    on.AboutGroup("POST storage/" + path + "/*", TakeStates);
    on.ForMember("POST storage/" + path + "/lock", "", [](Call& call) { return Lock(call, call["key"]); });
    on.ForMember("POST storage/" + path + "/unlock", "", [](Call& call) { return Unlock(call, call["key"]); });
    on.ForMember("GET " + path + "/user/*/*/lock", "", [](Call& call) { return Lock(call, ""); });
    on.ForMember("GET " + path + "/user/*/*/unlock", "", [](Call& call) { return Unlock(call, ""); });

    on.AboutGroup("GET scores/" + path + "/user/*/*", [](Call& call) { return Pick(call.group, {"profile_scores"}); });
    on.AboutGroup("POST scores/" + path + "/user/*/*/set", SetScores);

    on.AboutGroup("GET " + path + "/activities", Activities);
    on.ForMember("POST " + path + "/activities", "", PostActivity);
    on.ForMember("POST " + path + "/msg/post", "update_group_message", [](Call& call) {
        Groups::PutActivity(call.documents, call.group, call.player, "CLAN_MSG", call.Parsed("msg"));
        return Json::Object();
    });
}

}
