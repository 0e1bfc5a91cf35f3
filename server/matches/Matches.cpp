// Finding opponents for versus, and matches against other players' teams.
#include "engine/base/Random.h"
#include "engine/data/Text.h"
#include "server/Limits.h"
#include "server/Rooms.h"
#include "server/accounts/Players.h"
#include "server/accounts/Public.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numeric>
#include <random>
#include <ranges>
#include <set>

namespace Servers {

// --- Opponents

namespace {

/// The players among whom a match's opponents are chosen. Each of the functions AddWithin, AddNearest and AddAnybody
/// adds about a dozen at random; if there are only a few players, all of them.
class Lobby
{
public:
    Lobby(Documents& documents, const Json& player) : m_documents(documents), m_player(player) {}

    void AddWithin(const std::string& score, double lowest, double highest)
    {
        const Ranking& ranking = m_documents.RankingOf("player", score);
        const size_t first = ranking.CountAbove(highest), end = ranking.CountAbove(std::nextafter(lowest, -HUGE_VAL));
        AddSome(ranking, first, end);
    }
    void AddNearest(const std::string& score)
    {
        const Ranking& ranking = m_documents.RankingOf("player", score);
        const size_t place = ranking.CountAbove(m_player["profile_scores"][score].Double());
        AddSome(ranking, place - std::min(place, some / 2), std::min(ranking.Count(), place + some / 2));
    }
    void AddAnybody()
    {
        const Ranking& ranking = m_documents.RankingOf("player", "anybody"); // sorted by the players' addresses
        AddSome(ranking, 0, ranking.Count());
        if (ranking.Count() <= some) return;
        // Also adds one player from each of a dozen addresses, so that nobody is found more often for having many
        // accounts at one address. The scores in this ranking are numbers that stand for addresses; the search begins
        // at a random one.
        const double highest = ranking.At(0).score;
        size_t place = ranking.CountAbove(std::uniform_real_distribution(0.0, highest)(m_random));
        for (size_t i = 0; i < some; ++i) {
            const double home = ranking.At(place % ranking.Count()).score;
            place = ranking.CountAbove(std::nextafter(home, -HUGE_VAL));
            AddOne(ranking, ranking.CountAbove(home), place);
        }
    }

    std::vector<const Json*> Shuffled()
    {
        std::vector<const Json*> others;
        for (const int64_t number : m_found) {
            const Json* other = m_documents.LookAt({0.0, number});
            if (other && other != &m_player && !(*other)["attribs"]["username"].IsNull()) others.push_back(other);
        }
        std::ranges::shuffle(others, m_random);
        return others;
    }

private:
    static constexpr size_t some = 12;

    void AddSome(const Ranking& ranking, size_t first, size_t end)
    {
        if (end <= first) return;
        if (end - first <= some)
            for (size_t place = first; place < end; ++place) m_found.insert(ranking.At(place).document);
        else
            for (size_t i = 0; i < some; ++i) AddOne(ranking, first, end);
    }
    void AddOne(const Ranking& ranking, size_t first, size_t end)
    {
        m_found.insert(ranking.At(std::uniform_int_distribution(first, end - 1)(m_random)).document);
    }

    Documents& m_documents;
    const Json& m_player;
    std::mt19937_64 m_random{Random::NewSeed()};
    std::set<int64_t> m_found;
};

}

/// Moves players to the end of the list if two others from the same address come before them, so that nobody can fill
/// the list with accounts of their own. Players at the same address as `player` aren't moved, since friends often play
/// behind one address.
static std::vector<const Json*> Mixed(const std::vector<const Json*>& others, const Json& player)
{
    constexpr int most = 2;
    std::map<double, int> counts; // number of players so far at each address
    std::vector<const Json*> mixed, rest;
    for (const Json* other : others) {
        const double home = Players::HomeOf(*other);
        const bool isOneOfMany = ++counts[home] > most && home != Players::HomeOf(player);
        (isOneOfMany ? rest : mixed).push_back(other);
    }
    mixed.insert(mixed.end(), rest.begin(), rest.end());
    return mixed;
}

/// Returns opponents for a match: real players before made-up ones, and in each group those first who fit the rules
/// best.
static Json FindOpponents(const Call& call)
{
    const auto scoreIn = [&](const char* field) { return Public::IsScore(call[field]) ? call[field] : std::string(); };
    const std::string by = scoreIn("compare"), rule = scoreIn("target_field");
    const Json range = call.Parsed("target_range");
    const double lowest = Text::ToDouble(range[0].Text()).value_or(-HUGE_VAL);
    const double highest = Text::ToDouble(range[1].Text()).value_or(HUGE_VAL);
    const auto limit = static_cast<size_t>(std::clamp<int64_t>(call.Number("limit", 5), 0, 50));
    const auto scoreOf = [](const Json& player, const std::string& name) {
        return player["profile_scores"][name].Double();
    };
    const double apart = call.Amount("delta"), own = scoreOf(call.player, by);
    const auto isWanted = [&](const Json* other) {
        const double value = scoreOf(*other, rule);
        return value >= lowest && value <= highest && !Players::IsMadeUp(*other);
    };
    Lobby lobby(call.documents, call.player);
    if (!rule.empty()) lobby.AddWithin(rule, lowest, highest);
    if (!by.empty()) lobby.AddNearest(by);
    // Each player who is looked at takes time, so others are added only if there are too few, or if they come from too
    // few addresses.
    std::vector<const Json*> others = lobby.Shuffled();
    std::set<double> homes;
    for (const Json* other : others)
        if (isWanted(other)) homes.insert(Players::HomeOf(*other));
    if (homes.size() < limit) {
        lobby.AddAnybody();
        others = lobby.Shuffled();
    }
    std::ranges::stable_sort(others, {}, [&](const Json* other) {
        return std::tuple(Players::IsMadeUp(*other), !isWanted(other),
                          std::max(std::abs(scoreOf(*other, by) - own), apart));
    });
    others = Mixed(others, call.player);
    others.resize(std::min(others.size(), limit));
    Json found = Json::List();
    for (const Json* other : others) found.Add(Players::Flat(*other));
    return Reply({{"data", std::move(found)}});
}

// --- Matches against other players' teams

static const char* Opposite(const std::string& result)
{
    return result == "win" ? "loss" : result == "loss" ? "win" : "tie";
}

static Json Both(Json yours, Json others)
{
    return Json::Members{{"you", std::move(yours)}, {"oppn", std::move(others)}};
}

/// Whether the stored match was against this player, perhaps under a former name.
static bool IsAgainst(const Json& match, const Json& player)
{
    const std::vector<std::string> names = Players::UserNamesOf(player);
    return std::ranges::count(names, match["oppn"]["username"].Text()) > 0;
}

/// Returns the id under which this match is already stored, if the game sends it again because it got no answer;
/// otherwise an empty text. It is the same match if everything about it is equal and less than a minute has passed. A
/// revenge is recognised even later, since each can be taken only once.
static std::string SentBefore(const Call& call, const Json& other, const Json& custom)
{
    constexpr int64_t minute = 60;
    const std::string& revenge = custom["revengeSessionId"].Text();
    for (const Json& before : ReadPartOf(call.documents, call.player, "history").AllItems()) {
        const Json& its = before["extra"]["custom"];
        const bool isSame = its == custom && before["score"].Double() == call.Amount("my_score") &&
                            before["result"].Text() == call["result"] && Now() - before["time"].Int64() < minute;
        const bool isSameRevenge = !revenge.empty() && its["revengeSessionId"].Text() == revenge;
        if (before["creator"].Bool() && IsAgainst(before, other) && (isSame || isSameRevenge))
            return before["sess_id"].Text();
    }
    return {};
}

/// Whether the player's team was beaten and the player hasn't taken revenge yet.
static bool IsRevengeOpen(const Json& match, const Json::Items& matches)
{
    constexpr const char* canTakeRevenge = "1";
    const auto answers = [&](const Json& other) {
        return other["extra"]["custom"]["revengeSessionId"].Text() == match["sess_id"].Text();
    };
    return match["oppn_extra"]["custom"]["to_state"].Text() == canTakeRevenge && std::ranges::none_of(matches, answers);
}

/// Removes old matches. The matches of one opponent who fights often don't push out those of others, and neither do
/// those of many opponents at one address. Matches that the player may still take revenge for are kept longest.
static void MakeRoom(Documents& documents, Json& history, const Json& opponent, bool isCreator)
{
    Json::Items matches = history.AllItems();
    const auto dropOldest = [&](const auto& isSuch) {
        const auto oldest = std::ranges::find_if(matches.rbegin(), matches.rend(), isSuch);
        if (oldest != matches.rend()) matches.erase(std::next(oldest).base());
    };
    const auto isOpponents = [&](const Json& match) { return !match["creator"].Bool() && IsAgainst(match, opponent); };
    if (!isCreator && static_cast<size_t>(std::ranges::count_if(matches, isOpponents)) >= Limits::matchesOfOne)
        dropOldest(isOpponents);
    if (matches.size() >= Limits::matches)
        dropOldest([&](const Json& match) { return !IsRevengeOpen(match, matches); });
    if (matches.size() >= Limits::matches) {
        std::vector<Share> shares;
        for (const Json& match : std::views::reverse(matches)) {
            const Json* other = Players::Find(documents, "username", match["oppn"]["username"].Text());
            shares.push_back(Players::ShareOf(documents, other ? IdOf(*other) : ""));
        }
        matches.erase(matches.end() - 1 - static_cast<ptrdiff_t>(*FirstOfMost(shares)));
    }
    std::vector<size_t> sizes;
    for (const Json& match : matches) sizes.push_back(match.Write().size());
    for (size_t all = std::accumulate(sizes.begin(), sizes.end(), size_t{}); all > Limits::history;) {
        const auto longest = std::ranges::max_element(sizes);
        all -= *longest;
        matches.erase(matches.begin() + (longest - sizes.begin()));
        sizes.erase(longest);
    }
    history = std::move(matches);
}

static Json TakeSession(Call& call)
{
    const Json* other = Players::Named(call, "oppn:");
    if (!other || other == &call.player) return Refuse(-10001, "E_NO_PROFILE", "There is no such opponent.");
    const double mine = call.Amount("my_score"), theirs = call.Amount("oppn_score");
    Json custom = call.Named("custom:");
    // Pictures of players from any address would tell their servers who plays, and from where.
    for (const char* picture : {"fromPicUrl", "toPicUrl"}) custom.Remove(picture);
    if (custom.Write().size() > Limits::matchCustom) return Refuse(-40002, "E_TOO_LONG", "That is too long.");
    if (std::max(std::abs(mine), std::abs(theirs)) > Limits::matchScore)
        return Refuse(-40003, "E_SCORE", "No match ends like that.");
    const std::string known = SentBefore(call, *other, custom);
    const std::string &result = call["result"], id = known.empty() ? NewId() : known, now = TimeText();

    Json record = Json::Members{{"sess_id", id}, {"start_time", now}, {"end_time", now}, {"time", Now()}};
    if (!call["league_id"].empty()) record.Set("league_id", call["league_id"]);
    const auto remember = [&](const Json& who, const Json& opponent, bool isCreator) {
        Json seen = record;
        seen.Set("result", isCreator ? result : Opposite(result));
        seen.Set("creator", isCreator);
        seen.Set("score", isCreator ? mine : theirs);
        seen.Set("oppn_score", isCreator ? theirs : mine);
        seen.Set(isCreator ? "extra" : "oppn_extra", Reply({{"custom", custom}}));
        seen.Set(isCreator ? "oppn_extra" : "extra", Json());
        seen.Set("oppn", Players::Shown(opponent)["attribs"]);
        Json& history = PartOf(call.documents, who, "history");
        MakeRoom(call.documents, history, opponent, isCreator);
        PutFirst(history, std::move(seen), Limits::matches);
    };
    // whether the match isn't kept in the history, so that it allows no revenge
    const bool isTemporary = call["temp_sess"] == "1";
    const bool isKept = known.empty() && !isTemporary;
    if (isKept) remember(call.player, *other, true);
    if (known.empty() && !Players::IsMadeUp(*other)) {
        if (isKept) remember(*other, call.player, false);
        Json message = custom;
        message.Set("from", Players::Flat(call.player));
        message.Set("result", Opposite(result));
        message.Set("sessid", id);
        message.Set("league_id", record["league_id"]);
        message.Set("score", Both(theirs, mine));
        message.Set("sess_scores", Both(theirs, mine));
        message.Set("states", Both("waiting", "waiting"));
        message.Set("time_str", now);
        message.Set("timestamp", Now());
        Players::Notify(call.documents, *other,
                        Json::Members{{"msg", "new_completed_session"}, {"custom", std::move(message)}}, call.player);
    }
    Json reply = Json::Members{{"sess_id", id}, {"result", result}, {"custom", custom}};
    reply.Set("league_id", record["league_id"]);
    reply.Set("score", Both(mine, theirs));
    reply.Set("sess_scores", Both(mine, theirs));
    reply.Set("states", Both("waiting", "waiting"));
    reply.Set("your_profile_scores", call.player["profile_scores"]);
    reply.Set("sess_attribs", isTemporary ? Json(Json::Members{{"temp_sess", "1"}}) : Json::Object());
    for (const char* name : {"start_time", "end_time"}) {
        reply.Set(name, now);
        reply.Set(std::string(name) + "_timestamp", Now());
    }
    return reply;
}

static Json History(Call& call)
{
    Json::Items records = ReadPartOf(call.documents, call.player, "history").AllItems();
    if (call["order"] == "asc") std::ranges::reverse(records);
    const size_t all = records.size(), start = static_cast<size_t>(std::max<int64_t>(0, call.Number("start")));
    records = Page(records, call);
    for (Json& record : records) // shows the opponents' current attributes
        if (const Json* opponent = Players::Find(call.documents, "username", record["oppn"]["username"].Text()))
            record.Set("oppn", Players::Shown(*opponent)["attribs"]);
    const size_t end = start + records.size();
    return Reply({{"paging", end >= all ? Json() : Reply({{"next", Reply({{"start", end}})}})},
                  {"history", Reply({{"count", records.size()}, {"data", std::move(records)}})}});
}

void ServeMatches(Operations& on)
{
    // the opponents that the game wants; some rules are for servers that choose differently
    const std::vector<Field> wishes = {Line("compare"),      Amount("delta", -Call::mostNumber, Call::mostNumber),
                                       Line("target_field"), List("target_range", 2, {Line("")}),
                                       Line("epsilon"),      Line("exclude_friends"),
                                       Line("rule_set"),     Line("override_rule_id"),
                                       Line("src_field"),    Line("src_val")};
    on.ForPlayer({"GET lobby/*/*/random", wishes, Number("limit", 0, 1000)},
                 [](Call& call) { return Reply({{"random", FindOpponents(call)}}); });
    on.ForPlayer({"POST session/*/*/new_completed", Player("oppn:"),
                  Amount("my_score", -Call::mostNumber, Call::mostNumber),
                  Amount("oppn_score", -Call::mostNumber, Call::mostNumber), OneOf("result", {"win", "loss", "tie"}),
                  Line("league_id"), Line("temp_sess"), Line("send_notification"),
                  Lines("custom:*", Limits::matchCustom).Times(50)},
                 TakeSession);
    on.ForPlayer({"GET profile/*/*/history", Pages(), Line("order")}, History);
    if (!on.IsForDevelopment()) return;
    // At rest: opponents of all levels, friends among them.
    on.ForPlayer({"GET lobby/*/*", wishes, Pages()}, [](Call& call) {
        return Reply({{"all", FindOpponents(call)}, {"friends", Reply({{"data", Json::List()}})}});
    });
}

}
