// What the servers know of each player: profile, saves, scores and wallet.
#include "engine/data/DateTime.h"
#include "engine/data/Text.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "player/save/ServerSave.h"
#include "support/servers/BackendServer.h"

#include <algorithm>

// --- Time

void BackendServer::ServeTime()
{
    // These first two routes use On directly, so they have neither the app's path nor the JSON
    // with a status that For adds.
    On("/date.txt", [](const StandInRequest&) {
        const std::string now = DateTime::UtcNow().ToText("ddd, dd MMM yyyy HH:mm:ss") + " GMT";
        return StandInReply{.body = now, .headers = {{"Date", now}}};
    });
    On("/ServerTime/currentTimeGMT.php",
       [](const StandInRequest&) { return StandInReply{.body = std::to_string(DateTime::UtcNow().UnixSeconds())}; });
    For("GET timer/current_time",
        [](Call&) { return Reply({{"timestamp", DateTime::UtcNow().UnixSeconds()}, {"time_str", TimeText()}}); });
}

// --- Profiles

BackendServer::Query BackendServer::Query::Of(const std::string& text)
{
    // Cuts at the first sign, and a "=" right after it belongs to it: "level>=10" gives "level",
    // ">=" and "10". After a "=" it doesn't, so "name==x" looks for "=x". Without a sign the name
    // is the whole text, and sign and value are empty.
    const size_t sign = std::min(text.find_first_of("<>=~"), text.size());
    const size_t length = sign + 1 < text.size() && text[sign + 1] == '=' && text[sign] != '=' ? 2 : 1;
    return {text.substr(0, sign), text.substr(sign, length), text.substr(std::min(sign + length, text.size()))};
}

bool BackendServer::Query::Fits(const Json& found) const
{
    const std::string text = found.IsText() ? found.Text() : found.IsNull() ? "" : found.Write();
    // Something missing equals nothing, not even an empty value, though its text is empty as well.
    if (sign == "=") return Text::EqualsIgnoringCase(text, value) && !found.IsNull();
    if (sign.starts_with('~')) return Text::Contains(Text::ToLower(text), Text::ToLower(value));
    // Whatever isn't a number counts as 0, so a missing score fits "<5".
    const double apart = Text::ToDouble(text).value_or(0.0) - Text::ToDouble(value).value_or(0.0);
    // Two characters mean that equality is enough. For 10 against 10 the difference is 0: ">="
    // holds by the first half, while ">" fails in both.
    return (sign.size() == 2 && apart == 0.0) || (sign.starts_with('<') ? apart < 0.0 : apart > 0.0);
}

/// What stands before the sign is an attribute or a score.
bool BackendServer::Fits(const Json& player, const std::string& query)
{
    const Query asked = Query::Of(query);
    const Json &attribute = player["attribs"][asked.name], &score = player["profile_scores"][asked.name];
    // A query without a sign fits nobody. Private attributes can be asked for only by their full
    // value; with "~" or "<" a hidden value could be narrowed down step by step.
    if (asked.sign.empty() || (asked.sign != "=" && IsPrivate(asked.name))) return false;
    const bool isOfText = asked.sign == "=" || asked.sign.starts_with('~');
    // Text is looked for in attributes alone. Comparisons of size prefer the score of that name
    // and fall back to the attribute if there is none.
    return asked.Fits(isOfText || score.IsNull() ? attribute : score);
}

void BackendServer::ServeProfiles()
{
    For("POST profile/*/*/new", [this](Call& call) {
        Json attributes = call.Named("attrib:");
        // Set after the named fields, so the id in the path wins over a field for the same
        // attribute.
        attributes.Set(IdAttribute(call.parts[0]), call.parts[1]);
        // Must be checked before MakePlayer, which adds to m_players at once; a refusal would
        // otherwise leave an empty player behind.
        if (!AreFree(attributes)) return Refuse(-10002, "E_PROFILE_EXISTS", "That name is taken.");
        Json& player = MakePlayer();
        SetAttributes(player, attributes);
        Trust(player, call.device);
        // For itself saves nothing, unlike ForPlayer, whose POST routes do without this.
        Keep(player);
        return Json::Object();
    });
    // ForPlayer has let through only a known device or a player without any, so what Trust can add
    // here is the first device of such a player. From then on others are refused.
    ForPlayer("POST profile/*/*/login", [](Call& call) {
        Trust(call.player, call.device);
        return Json::Object();
    });
    ForPlayer("GET profile/*/*/logout", [](Call&) { return Json::Object(); });
    AboutPlayer("GET profile/*/*", [this](Call& call) {
        const bool isOwn = IsTheirs(call.player, call.device);
        // On his own device a player sees all of his attributes, and the wallet further down;
        // anyone else gets what Shown lets through.
        Json profile = isOwn ? Pick(call.player, {"attribs", "profile_scores"}) : Shown(call.player);
        for (const char* name : {"vantorix_id", "joined"}) profile.Set(name, call.player[name]);
        profile.Set("login_status", "online");
        profile.Set("active_sessions", Json::List());
        profile.Set("groups", GroupsOf(call.player));
        if (isOwn) profile.Set("wallet", Pick(call.player, {"currencies"}));
        return profile;
    });
    ForPlayer("POST profile/*/*", [this](Call& call) {
        const Json attributes = call.Named("attrib:");
        // The player himself is excepted, so he may send his present name again.
        if (!AreFree(attributes, &call.player)) return Refuse(-10002, "E_PROFILE_EXISTS", "That name is taken.");
        SetAttributes(call.player, attributes);
        return Json::Object();
    });
    ForPlayer("POST profile/*/*/attribs/delete", [](Call& call) {
        // The field may come several times, once for each attribute to delete; call["attrib"]
        // would find only the first.
        for (const auto& [name, value] : call.fields)
            if (name == "attrib") Member(call.player, "attribs").Remove(value);
        return Json::Object();
    });
    For("POST profile/search", [this](Call& call) {
        Json profiles = Json::List();
        const auto most = static_cast<size_t>(Text::ToInt(call["limit"]).value_or(20));
        // Whoever signs in through the social network compares his account with what he has before he may use it.
        const bool isByAccount = std::ranges::any_of(call.fields, [](const auto& field) {
            return field.first == "query" && field.second.starts_with("fbid=") && field.second != "fbid=";
        });
        for (const auto& [id, player] : m_players) {
            // Every query has to fit, and other fields don't matter. Without a query each player
            // is meant, up to the limit.
            const bool isMeant = std::ranges::all_of(call.fields, [&player](const auto& field) {
                return field.first != "query" || Fits(player, field.second);
            });
            if (profiles.Count() >= most || !isMeant) continue;
            const bool isOwn = IsTheirs(player, call.device);
            Json& found = profiles.Add(isOwn ? Pick(player, {"attribs", "profile_scores"}) : Shown(player));
            // Shown hides customData, so it is added back here for a search by fbid.
            const Json* summary = isByAccount ? player["attribs"].Find("customData") : nullptr;
            if (summary) Member(found, "attribs").Set("customData", *summary);
        }
        return Reply({{"count", profiles.Count()}, {"profiles", std::move(profiles)}});
    });
}

// --- Saves

/// As lists of their entries, each with when it was written.
static Json EntriesOf(const Json& states, const Json& keys)
{
    // Null keys mean all entries, while an empty list means none; TakeStates depends on that
    // difference.
    Json entries = Json::List();
    for (const auto& [key, state] : states.AllMembers())
        if (keys.IsNull() || std::ranges::count(keys.AllItems(), Json(key)) > 0)
            entries.Add(Json::Members{{"key", key}, {"value", state["value"]}, {"last_modified", state["time"]}});
    return entries;
}

/// Others read there whom they meet, and no more.
static Json ForOthers(const Json& states)
{
    Json open = Json::Object();
    for (const char* key : ServerSave::summaryKeys)
        if (const Json* state = states.Find(key)) open.Set(key, *state);
    return open;
}

Json BackendServer::StatesFor(const Call& call, const Json& states, const std::string& version)
{
    // This is also the answer to others when states exist but none of them is under a summary key.
    if (states.Count() == 0) return Refuse(-130001, "E_STORAGE_NO_STATE", "Nothing is kept there.");
    // Keys that are missing or can't be parsed become null, and so ask for everything.
    return Reply({{"version", version}, {"states", EntriesOf(states, Json::Parse(call["keys"]).ValueOr(Json()))}});
}

// Changes the owner only in memory, so the caller has to save him; for the route below ForPlayer
// does.
Json BackendServer::TakeStates(const Call& call, Json& owner, const std::string& version)
{
    const Result<Json> sent = Json::Parse(call["states"]);
    // The checksum is taken over the text exactly as it came, not over the parsed JSON, and before
    // anything is changed: a damaged request leaves all states as they were.
    if (!sent || Encoding::ToHex(Digest::Sha1(call["states"])) != call["checksum"])
        return Refuse(-130002, "E_STORAGE_CHECKSUM", "What came isn't what was sent.");
    Json& states = Member(Member(owner, "states"), version);
    Json keys = Json::List(), deleted = Json::List();
    for (const Json& entry : sent->AllItems()) {
        const std::string& key = entry["key"].Text();
        // A leading "-" with an empty value deletes: "-slot" removes "slot". With a value, "-slot"
        // is stored as a key like any other.
        if (key.starts_with('-') && entry["value"].Text().empty()) {
            states.Remove(key.substr(1));
            deleted.Add(key.substr(1));
        } else {
            states.Set(key, Json::Members{{"value", entry["value"]}, {"time", TimeText()}});
            keys.Add(key);
        }
    }
    // If there were only deletions, keys is an empty list and not null, so no state is told as
    // updated.
    return Reply({{"version", version}, {"updated_states", EntriesOf(states, keys)}, {"deleted_keys", deleted}});
}

void BackendServer::ServeStorage()
{
    AboutPlayer("GET storage/*/*/*", [](Call& call) {
        const Json& all = call.player["states"][call.parts[2]];
        return StatesFor(call, IsTheirs(call.player, call.device) ? all : ForOthers(all), call.parts[2]);
    });
    ForPlayer("GET storage/*/*/*/keys", [](Call& call) {
        return Reply({{"version", call.parts[2]}, {"keys", KeysOf(call.player["states"][call.parts[2]])}});
    });
    ForPlayer("POST storage/*/*/*", [](Call& call) { return TakeStates(call, call.player, call.parts[2]); });
}

// --- Scores and wallets

void BackendServer::Change(Json& numbers, const std::string& name, const std::string& change)
{
    // A sign makes it a step, no sign a new value: from 10, "+5" leads to 15, "-3" to 7 and "5" to
    // 5. What isn't a number counts as 0, so without a sign it sets 0.
    const bool isRelative = change.starts_with('+') || change.starts_with('-');
    const double before = isRelative ? numbers[name].Double() : 0.0;
    numbers.Set(name, before + Text::ToDouble(change).value_or(0.0));
}

// Works on a copy and stores it only when all checks have passed, so one currency that falls short
// leaves the others unchanged too. Null means success; otherwise the refusal comes back.
Json BackendServer::ChangeMoney(const Call& call, Json& owner, char sign)
{
    Json after = owner["currencies"];
    for (const auto& [name, amount] : call.fields)
        if (name != "secret_key") Change(after, name, sign + amount);
    if (after.Count() > mostNumbers) return Refuse(-20002, "E_WALLET_FULL", "It has too many currencies.");
    // Checked only after all fields are applied, so it is the final balance that counts.
    for (const auto& [name, amount] : after.AllMembers())
        if (amount.Double() < 0.0) return Refuse(-20001, "E_WALLET_LOW_BALANCE", "There is too little " + name);
    owner.Set("currencies", std::move(after));
    return {};
}

void BackendServer::ServeScores()
{
    AboutPlayer("GET scores/profile/*/*", [](Call& call) { return Pick(call.player, {"profile_scores"}); });
    ForPlayer("POST scores/profile/*/*/set", [](Call& call) {
        const std::string& league = call["league_id"];
        // With a league the scores go where ScoreOn looks for them, under the league's name; the
        // answer shows the profile's scores in either case.
        Json& scores = league.empty() ? Member(call.player, "profile_scores")
                                      : Member(Member(call.player, "league_scores"), league);
        for (const auto& [name, change] : call.fields)
            if (name != "secret_key" && name != "league_id") Change(scores, name, change);
        return Pick(call.player, {"profile_scores"});
    });
    ForPlayer("GET wallet/*/*", [](Call& call) { return Reply({{"wallet", Pick(call.player, {"currencies"})}}); });
    // Both routes share one operation and differ only in the sign, which each of them captures by
    // value.
    for (const auto& [name, sign] : {std::pair("credit", '+'), {"debit", '-'}})
        ForPlayer(std::string("POST wallet/*/*/") + name, [sign](Call& call) {
            const Json refused = ChangeMoney(call, call.player, sign);
            return refused.IsNull() ? Reply({{"wallet", Pick(call.player, {"currencies"})}}) : refused;
        });
}
