// How players meet: opponents for versus, matches that were played against somebody's team, and what waits for a player
// until his game asks.
#include "engine/data/DateTime.h"
#include "engine/data/Text.h"
#include "support/servers/BackendServer.h"

#include <algorithm>
#include <cmath>
#include <random>

/// Everybody has one user name; accounts of a device alone go by that.
static std::string ModeOf(const Json& player) { return player["attribs"]["username"].IsNull() ? "guest" : "username"; }

/// Attributes stand beside the rest, as the game reads them there.
Json BackendServer::Flat(const Json& player)
{
    const Json shown = Shown(player);
    Json flat = Json::Members{{"mode", ModeOf(player)}};
    // Read from the player and not from shown, so that the id is there even if IsPrivate hides
    // that attribute. The loop below then leaves it out, as it is told already.
    flat.Set("id", player["attribs"][IdAttribute(ModeOf(player))]);
    flat.Set("profile_scores", shown["profile_scores"]);
    for (const auto& [name, value] : shown["attribs"].AllMembers())
        if (name != IdAttribute(ModeOf(player))) flat.Set(name, value);
    return flat;
}

/// People before those who are made up, and among them whoever fits the rules, or is nearest.
Json BackendServer::FindOpponents(const Call& call)
{
    // The name of the profile score by which nearness is measured; the rule in target_field may
    // concern another one.
    const std::string by = call["compare"];
    const auto valueOf = [&](const Json& player) { return player["profile_scores"][by].Double(); };
    const auto apartOf = [&](const Json* other) { return std::abs(valueOf(*other) - valueOf(call.player)); };
    const std::string& rule = call["target_field"];
    const Json range = Json::Parse(call["target_range"]).ValueOr(Json());
    // A bound that is missing or no number is replaced by the value itself, so that side always
    // holds: ["100", ""] lets in 100 and everything above.
    const auto fits = [&](const Json& other) {
        const double value = other["profile_scores"][rule].Double();
        return value >= Text::ToDouble(range[0].Text()).value_or(value) &&
               value <= Text::ToDouble(range[1].Text()).value_or(value);
    };
    std::vector<const Json*> others;
    // Leaves out the player himself, compared by address, and guests, who have no user name.
    for (const auto& [id, other] : m_players)
        if (&other != &call.player && !other["attribs"]["username"].IsNull()) others.push_back(&other);
    // Must come before the stable sort, which keeps this chance order among equals; otherwise the
    // same opponents would come each time.
    std::ranges::shuffle(others, std::mt19937(std::random_device()()));
    const double apart = Text::ToDouble(call["delta"]).value_or(0.0);
    // False sorts before true, so real players come first, then those who fit, then the nearest.
    // Nobody is dropped for not fitting; he only comes later. Distances up to delta count as
    // equal: with delta 50, those 10 and 40 away are tied and left to chance, and one 70 away
    // follows them.
    std::ranges::stable_sort(others, {}, [&](const Json* other) {
        return std::tuple((*other)["isMadeUp"].Bool(), !fits(*other), std::max(apartOf(other), apart));
    });
    Json found = Json::List();
    for (const Json* other : others) {
        if (found.Count() >= static_cast<size_t>(Text::ToInt(call["limit"]).value_or(5))) break;
        found.Add(Flat(*other));
    }
    return Reply({{"data", std::move(found)}});
}

// --- A match that somebody has played against another's team

static const char* Opposite(const std::string& result)
{
    // Whatever is neither a win nor a loss counts as a tie, an empty result too.
    return result == "win" ? "loss" : result == "loss" ? "win" : "tie";
}

static Json Both(Json yours, Json others)
{
    return Json::Members{{"you", std::move(yours)}, {"oppn", std::move(others)}};
}

// Keeps the 50 newest matches, newest first, which the history route relies on for its order, and
// saves the player at once. The opponent needs that, since ForPlayer saves only the one who asks.
void BackendServer::Remember(Json& player, Json record)
{
    PutFirst(Member(player, "history"), std::move(record), 50);
    Keep(player);
}

// Puts one match into the histories of both players, each from his own side, leaves the opponent a
// message, and answers with the view of the one who played.
Json BackendServer::TakeSession(Call& call)
{
    Json* other = Find(call["oppn:mode"], call["oppn:id"]);
    // Nobody can play against himself: both records would land in one history.
    if (!other || other == &call.player) return Refuse(-10001, "E_NO_PROFILE", "There is no such opponent.");
    const double mine = Text::ToDouble(call["my_score"]).value_or(0.0);
    const double theirs = Text::ToDouble(call["oppn_score"]).value_or(0.0);
    // Only result is a reference, into the call's fields; id and now are strings of their own.
    const std::string &result = call["result"], id = NewId(), now = TimeText();
    const int64_t time = DateTime::UtcNow().UnixSeconds();
    const Json custom = call.Named("custom:");

    Json record = Json::Members{{"sess_id", id}, {"start_time", now}, {"end_time", now}};
    if (!call["league_id"].empty()) record.Set("league_id", call["league_id"]);
    // Tells the same match from either side, with opponent being the other one. If the creator won
    // 3 to 1, his record says "win", 3 and 1, and the other's says "loss", 1 and 3.
    const auto seenBy = [&](const Json& opponent, bool isCreator) {
        Json seen = record;
        seen.Set("result", isCreator ? result : Opposite(result));
        seen.Set("creator", isCreator);
        seen.Set("score", isCreator ? mine : theirs);
        seen.Set("oppn_score", isCreator ? theirs : mine);
        // The custom fields come from the creator alone: they are "extra" in his own record and
        // "oppn_extra" in the other's, and the remaining one of the two is null.
        seen.Set(isCreator ? "extra" : "oppn_extra", Reply({{"custom", custom}}));
        seen.Set(isCreator ? "oppn_extra" : "extra", Json());
        seen.Set("oppn", Shown(opponent)["attribs"]);
        return seen;
    };
    Remember(call.player, seenBy(*other, true));
    // Made-up players can't sign in, as IsTheirs refuses them, so neither a history nor a message
    // is kept for them.
    if (!(*other)["isMadeUp"].Bool()) {
        Remember(*other, seenBy(call.player, false));
        Json message = custom;
        message.Set("from", Flat(call.player));
        message.Set("result", Opposite(result));
        message.Set("sessid", id);
        message.Set("league_id", record["league_id"]);
        // The message is read by the opponent, so "you" holds his score; in the reply below the
        // order is the other way round.
        message.Set("score", Both(theirs, mine));
        message.Set("sess_scores", Both(theirs, mine));
        message.Set("states", Both("waiting", "waiting"));
        message.Set("time_str", now);
        message.Set("timestamp", time);
        Notify(*other, Json::Members{{"msg", "new_completed_session"}, {"custom", std::move(message)}});
    }
    Json reply = Json::Members{{"sess_id", id}, {"result", result}, {"custom", custom}};
    reply.Set("league_id", record["league_id"]);
    reply.Set("score", Both(mine, theirs));
    reply.Set("sess_scores", Both(mine, theirs));
    reply.Set("states", Both("waiting", "waiting"));
    reply.Set("your_profile_scores", call.player["profile_scores"]);
    reply.Set("sess_attribs", call["temp_sess"] == "1" ? Json(Json::Members{{"temp_sess", "1"}}) : Json::Object());
    // Both times are the same moment, since a match is reported only once it is complete. Each is
    // told as text and, with "_timestamp" added to its name, in seconds.
    for (const char* name : {"start_time", "end_time"}) {
        reply.Set(name, now);
        reply.Set(std::string(name) + "_timestamp", time);
    }
    return reply;
}

void BackendServer::ServeMatches()
{
    ForPlayer("GET lobby/*/*/random", [this](Call& call) { return Reply({{"random", FindOpponents(call)}}); });
    ForPlayer("GET lobby/*/*", [this](Call& call) {
        return Reply({{"all", FindOpponents(call)}, {"friends", Reply({{"data", Json::List()}})}});
    });
    ForPlayer("POST session/*/*/new_completed", [this](Call& call) { return TakeSession(call); });
    AboutPlayer("GET profile/*/*/history", [](Call& call) {
        // A copy, so that reversing and cutting don't touch what is stored. Stored records are
        // newest first; "asc" turns them round before the page is cut.
        Json::Items records = call.player["history"].AllItems();
        if (call["order"] == "asc") std::ranges::reverse(records);
        // The full number must be taken before Page shortens the list.
        const size_t all = records.size(), start = static_cast<size_t>(Text::ToInt(call["start"]).value_or(0));
        records = Page(records, call);
        // Of 45 records, start 20 with 20 to a page ends at 40, and the next page is told to start
        // there; start 40 yields 5 and ends at 45, so paging is null.
        const size_t end = start + records.size();
        const bool isLast = end >= all;
        return Reply({{"paging", isLast ? Json() : Reply({{"next", Reply({{"start", end}})}})},
                      {"history", Reply({{"count", records.size()}, {"data", std::move(records)}})}});
    });

    // Fetching messages also removes them. Notify adds at the end, so the oldest go out first, and
    // what exceeds the limit waits: of three messages with limit 2, the third stays for the next
    // request.
    ForPlayer("GET notifications/*/*", [this](Call& call) {
        Json waiting = Member(call.player, "messages");
        Json::Items now = waiting.AllItems(), later;
        const size_t most = static_cast<size_t>(Text::ToInt(call["limit"]).value_or(100));
        if (now.size() > most) {
            later.assign(now.begin() + static_cast<ptrdiff_t>(most), now.end());
            now.resize(most);
        }
        call.player.Set("messages", std::move(later));
        // ForPlayer saves only after a POST, and this is a GET that changes the player. Without
        // this line, messages already delivered would come back after a restart.
        if (!now.empty()) Keep(call.player);
        return Reply({{"notifications", Reply({{"count", now.size()}, {"msgs", std::move(now)}})}});
    });
    // No Keep is needed here, though AboutPlayer doesn't save: Notify does so itself.
    AboutPlayer("POST notifications/*/*/post", [this](Call& call) {
        Notify(call.player, Json::Members{{"msg", call["msg"]}, {"custom", call.Named("custom:")}});
        return Json::Object();
    });
    // Both are accepted without anything being remembered; messages wait for the notifications
    // route instead.
    for (const char* route : {"POST notifications/push/*/*/register", "POST notifications/push/*/*/unregister"})
        ForPlayer(route, [](Call&) { return Json::Object(); });
}
