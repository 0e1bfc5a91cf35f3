// Leaderboards by any score. A board's name is "league:score", or the name of a general score. It ranks clans if its
// league says so, or if its name begins with "clans/".
#include "backend/client/VXLeaderboard.h"
#include "engine/data/Text.h"
#include "server/Rooms.h"
#include "server/accounts/Public.h"
#include "server/boards/Crowds.h"
#include "server/boards/LateScores.h"
#include "server/boards/Leagues.h"
#include "server/boards/Standings.h"
#include "server/clans/Groups.h"

#include <algorithm>
#include <limits>

namespace Servers {

static constexpr const char *field = "score", *clanField = "user.groups.clan.id";
/// The fields by which games ask only for the places of some players or clans, with the kinds of what they name.
static constexpr std::pair<const char*, const char*> groups[] = {
    {clanField, "clan"},
    {"user.segment.segment_id", "league group"},
    {"user.groups.clan.segment.segment_id", "league group"}};

namespace {

class Board
{
public:
    Board(const Call& call, const std::string& name, Crowds& crowds)
        : m_documents(call.documents), m_isOfClans(RanksClans(call.documents, name)),
          m_kind(m_isOfClans ? "clan" : "player"), m_league(name.substr(0, name.find(':'))), m_key(ScoreOf(name)),
          m_ofSome(Among(call)), m_ranking(m_ofSome ? *m_ofSome : m_documents.RankingOf(m_kind, m_key))
    {
        if (m_isOfClans || m_ofSome) return;
        for (const Ranking::Entry& extra : crowds.On(m_documents, m_key)) m_skipped.push_back(m_ranking.PlaceOf(extra));
    }

    Json Totals() const
    {
        Json totals = Json::Members{{"total_entries", m_ranking.Count()}, {"total_score", m_ranking.Sum()}};
        // the places in a cancelled league are never final, since nobody wins anything there
        if (Leagues::When(m_documents, m_league) || Leagues::IsCancelled(m_documents, m_league))
            totals.Set("is_final", Leagues::IsSettled(m_documents, m_league, Score()));
        return totals;
    }

    bool IsDelayed() const { return Leagues::IsDelayed(m_documents, m_league, Score()); }

    /// Returns `count` places of the board, beginning with the place `from`; the best place is 0.
    Json Rows(int64_t from, int64_t count) const
    {
        constexpr int64_t most = 100; // most places in one answer; games ask for 50
        const auto size = static_cast<int64_t>(m_ranking.Count() - std::min(m_ranking.Count(), m_skipped.size()));
        const int64_t start = std::clamp<int64_t>(from, 0, size);
        const int64_t end = std::min(size, start + std::clamp<int64_t>(count, 0, most));
        Json rows = Json::List();
        for (int64_t place = start; place < end; ++place) {
            size_t at = static_cast<size_t>(place);
            for (const size_t skipped : m_skipped) at += skipped <= at;
            const Ranking::Entry entry = m_ranking.At(at);
            const Json* who = m_documents.LookAt(entry);
            if (!who) continue; // skips a player or a clan that was just removed
            rows.Add(Json::Members{{"rank", place + 1}, {field, entry.score}, {"delta", 0}})
                .Set("user", m_isOfClans ? Groups::Shown(*who) : Players::Shown(*who));
        }
        return rows;
    }

    /// Returns the place of the player or the player's clan; empty if there is none. For leagues that are over, it is
    /// the clan to which the player belonged at the end.
    Json OwnRow(const Json& player) const
    {
        const Json& last = m_isOfClans ? Standings::Of(m_documents, player, m_league) : Call::nobody;
        const double late = TooLate(player);
        if (last.Has(field) && late == 0.0)
            return Json::Members{{"rank_global", last["rank_global"]},
                                 {field, last[field]},
                                 {"global_delta", 0},
                                 {"clan_id", last["clan_id"]}};
        const Json* who = !m_isOfClans      ? &player
                          : last.Has(field) ? Groups::Find(m_documents, last["clan_id"].Text())
                                            : Groups::Of(m_documents, player);
        const auto own = who ? m_documents.EntryOf(m_kind, m_key, IdOf(*who)) : std::nullopt;
        if (!who || (!own && late == 0.0)) return Json::Object();
        Ranking::Entry entry = own.value_or(Ranking::Entry{0.0, std::numeric_limits<int64_t>::max()});
        entry.score += late;
        const size_t place = m_ranking.PlaceOf(entry);
        const auto skipped = std::ranges::lower_bound(m_skipped, place) - m_skipped.begin();
        Json row = Json::Members{
            {"rank_global", place - static_cast<size_t>(skipped) + 1}, {field, entry.score}, {"global_delta", 0}};
        if (late > 0.0) row.Set("is_late", true);
        if (m_isOfClans) row.Set("clan_id", IdOf(*who));
        return row;
    }

private:
    std::string Score() const { return m_key.substr(std::min(m_key.find(':') + 1, m_key.size())); }

    /// Returns how many of the player's points came too late. They leave the others' places as they are, but the player
    /// is told the place that they would have brought.
    double TooLate(const Json& player) const
    {
        const double all = LateScores::On(m_documents, player, m_key).Double();
        return std::max(all - player["league_scores"][m_league][Score()].Double(), 0.0);
    }

    static constexpr std::string_view ofClans = "clans/";

    static bool RanksClans(Documents& documents, const std::string& name)
    {
        return name.starts_with(ofClans) || Leagues::BoardOf(documents, name)["lb_target"].Text() == "groups:clan";
    }

    /// Returns the score by which the board sorts; empty if it is none that everybody may know.
    std::string ScoreOf(const std::string& board) const
    {
        const std::string score =
            board.starts_with(ofClans) ? board.substr(ofClans.size()) : Leagues::ScoreOf(m_documents, board);
        return Public::IsScore(score) ? score : "";
    }

    /// Returns the ranking of a clan's members or of a group of the league, if the call names one; otherwise absent.
    std::optional<Ranking> Among(const Call& call)
    {
        for (const auto& [field, kind] : groups) {
            if (!Declared(call.route.fields, field) || !call.Has(field)) continue;
            std::optional<Ranking> some(std::in_place);
            const Json* group = m_documents.Find(kind, Text::ToLower(call[field]));
            for (const auto& [member, since] : (group ? *group : Call::nobody)["members"].AllMembers())
                if (const auto entry = m_documents.EntryOf(m_kind, m_key, member)) some->Add(*entry);
            return some;
        }
        return std::nullopt;
    }

    Documents& m_documents;
    bool m_isOfClans;
    std::string m_kind, m_league, m_key;
    std::optional<Ranking> m_ofSome;
    const Ranking& m_ranking;
    std::vector<size_t> m_skipped = {}; // places in the ranking that don't count, see Crowds
};

}

/// Returns the reply with these places. Older games, which would take them for final ones, have to ask again while the
/// servers wait for points after an outage.
static Json Told(const Call& call, const Board& board, Json places)
{
    if (board.IsDelayed() && !call.Has(VXLeaderboard::readsFinal))
        return Refuse(-500, "E_NOT_YET", "The places aren't final yet.");
    Json reply = Json::Object(); // a list in braces would copy the places, of which there may be a hundred
    Member(reply, "leaderboards").Set(field, std::move(places));
    return reply;
}

/// Clears the scores of all players, or of a clan's members.
static Json Clear(Call& call)
{
    const Json* clan = Groups::Find(call.documents, call[clanField]);
    const std::string board = Leagues::ScoreOf(call.documents, call["lb_id"]);
    const size_t colon = std::min(board.rfind(':'), board.size());
    const std::string league = board.substr(0, colon), name = board.substr(std::min(colon + 1, board.size()));
    std::vector<std::string> players;
    if (clan) {
        for (const auto& [id, membership] : (*clan)["members"].AllMembers())
            if (call.documents.EntryOf("player", board, id)) players.push_back(id);
    } else {
        const Ranking& ranking = call.documents.RankingOf("player", board);
        for (size_t place = 0; place < ranking.Count(); ++place)
            if (const Json* one = call.documents.At(ranking.At(place))) players.push_back(IdOf(*one));
    }
    for (const std::string& id : players) {
        Json& scores = Member(Member(*call.documents.Change("player", id), "league_scores"), league);
        if (call["action"] == "reset")
            scores.Set(name, call.Amount("reset_score"));
        else
            scores.Remove(name);
    }
    return Json::Object();
}

void ServeBoards(Operations& on)
{
    const auto crowds = std::make_shared<Crowds>();
    const Field readsFinal = Line(VXLeaderboard::readsFinal);
    std::vector<Field> among = {readsFinal};
    for (const auto& [field, kind] : groups) among.push_back(Line(field));
    on.For({"GET leaderboards", Line("lb_id"), Pages(), readsFinal}, [crowds](Call& call) {
        const Board board(call, call["lb_id"], *crowds);
        Json reply = board.Totals();
        reply.Set("all", board.Rows(call.Number("start"), call.Number("limit", 50)));
        return Told(call, board, std::move(reply));
    });
    on.AboutPlayer({"GET leaderboards/user/*/*", Line("lb_id"), Pages(), among}, [crowds](Call& call) {
        const Board board(call, call["lb_id"], *crowds);
        Json reply = board.Totals();
        reply.Set("you", board.OwnRow(call.player));
        reply.Set("global", board.Rows(call.Number("start"), call.Number("limit", 50)));
        reply.Set("friends", Json::List());
        return Told(call, board, std::move(reply));
    });
    const std::vector<Field> places = {Number("higher", 0, 100), Number("lower", 0, 100), Number("top", 0, 100)};
    on.AboutPlayer({"GET leaderboards/user/*/*/*/nearby", places, Line("limit"), among}, [crowds](Call& call) {
        const Board board(call, call.parts[2], *crowds);
        const Json own = board.OwnRow(call.player);
        const int64_t place = own["rank_global"].Int64(1) - 1;
        const int64_t higher = call.Number("higher", 2), lower = call.Number("lower", 2);
        Json reply = board.Totals();
        reply.Set("global", board.Rows(place - higher, higher + lower + 1));
        reply.Set("top", board.Rows(0, call.Number("top", 10)));
        reply.Set("you", own);
        return Told(call, board, std::move(reply));
    });
    if (!on.IsForDevelopment()) return;
    // At rest: a board that shows only the player, and a tool that clears boards.
    on.AboutPlayer({"GET leaderboards/user/*/*/*/entry", among}, [crowds](Call& call) {
        const Board board(call, call.parts[2], *crowds);
        Json reply = board.Totals();
        reply.Set("you", board.OwnRow(call.player));
        return reply;
    });
    on.For({"POST leaderboards/clear", Line("lb_id"), OneOf("action", {"clear", "reset"}),
            Amount("reset_score", -Call::mostNumber, Call::mostNumber), Line(clanField)},
           Who::IsChecked, Clear);
}

}
