#include "server/boards/Contributions.h"

#include "backend/ScoreNames.h"
#include "engine/data/Text.h"
#include "server/accounts/Players.h"
#include "server/boards/Leagues.h"
#include "server/clans/Groups.h"

#include <algorithm>
#include <limits>

namespace Servers {

// member of a player's document that contains the scores for former alliances, by league and alliance
static constexpr const char* left = "left_scores";
// member of a player's document that says when the player had joined the alliance that they last left
static constexpr const char* joinedLastOne = "joined_last_clan";

static bool RanksAlliancesByMembers(Documents& documents, const std::string& league)
{
    return std::ranges::any_of(Leagues::BoardsOf(documents, league).AllItems(), [](const Json& board) {
        return board["lb_target"].Text() == "groups:clan" &&
               Text::Contains(board["lb_field"].Text(), ScoreNames::loyalty);
    });
}

/// Returns the leagues for which the player has won points for an alliance, and which were running at `since` or later.
static std::vector<std::string> LeaguesOf(Documents& documents, const Json& player, int64_t since = Now())
{
    std::vector<std::string> leagues;
    for (const auto& [id, scores] : player["league_scores"].AllMembers())
        if (const auto when = Leagues::When(documents, id);
            when && Now() >= when->begins && since < when->ends && RanksAlliancesByMembers(documents, id))
            leagues.push_back(id);
    return leagues;
}

/// Estimates what the player had won for the current alliance before the servers began to add it up: the points in all
/// leagues that were running after the player had joined.
static double BroughtSoFar(Documents& documents, const Json& player, int64_t since)
{
    double sum = 0.0;
    for (const auto& [id, scores] : player["league_scores"].AllMembers())
        if (const auto when = Leagues::When(documents, id);
            when && when->ends > since && RanksAlliancesByMembers(documents, id))
            sum += scores[ScoreNames::loyalty].Double();
    return sum;
}

/// Adds points to what the player and the clan have won in total, by which alliances and their members are ranked.
static void AddUp(Documents& documents, const Json& player, Json& clan, double won)
{
    const Json& own = player["profile_scores"];
    const bool isFirst = !own.Has(ScoreNames::loyalty);
    const double brought =
        isFirst ? BroughtSoFar(documents, player, clan["members"][IdOf(player)]["since"].Int64()) : won;
    if (brought <= 0.0) return;
    for (Json* who : {documents.Change("player", IdOf(player)), &clan}) {
        Json& scores = Member(*who, "profile_scores");
        scores.Set(ScoreNames::loyalty, scores[ScoreNames::loyalty].Double() + brought);
    }
}

/// Returns the alliance for which the player's score in a league counts; null if there is none.
static const Json* AllianceIn(Documents& documents, const Json& player, const std::string& league)
{
    const auto when = Leagues::When(documents, league);
    if (!when || !RanksAlliancesByMembers(documents, league)) return nullptr;
    const Json* clan = Groups::Of(documents, player);
    const bool hasComeSince = clan && (*clan)["members"][IdOf(player)]["since"].Int64() >= when->ends;
    return hasComeSince ? nullptr : clan;
}

void Contributions::Count(Documents& documents, const Json& player, const std::string& league, double won)
{
    const Json* clan = won == 0.0 ? nullptr : AllianceIn(documents, player, league);
    if (!clan) return;
    Json& scores = Leagues::ScoresIn(documents, ToChange(documents, *clan), league);
    scores.Set(ScoreNames::loyalty, scores[ScoreNames::loyalty].Double() + won);
}

void Contributions::Bring(Documents& documents, const Json& player, const std::string& league, Json& scores,
                          double before)
{
    const double now = scores[ScoreNames::loyalty].Double();
    const Json* clan = before == now ? nullptr : AllianceIn(documents, player, league);
    if (!clan) return;
    // ignores a lower total, which comes from an older save on another of the player's devices; that device will soon
    // continue with the newer save
    if (now < before) {
        scores.Set(ScoreNames::loyalty, before);
        return;
    }
    if (!Leagues::IsSettled(documents, league)) Count(documents, player, league, now - before);
    AddUp(documents, player, ToChange(documents, *clan), now - before);
}

double Contributions::Earlier(const Json& player, const std::string& league, const Json& clan)
{
    return player[left][league][IdOf(clan)].Double();
}

int64_t Contributions::JoinedLastOne(const Json& player) { return player[joinedLastOne].Int64(); }

void Contributions::Leave(Documents& documents, const Json& player, const Json& clan)
{
    // adds nothing, but creates the total, in case the player never wins anything for the alliance
    AddUp(documents, player, *documents.Change("clan", IdOf(clan)), 0.0);
    // seconds after a league's end in which the servers may find out that their clock was ahead
    constexpr int64_t maySeemOver = 3600;
    Json& own = *documents.Change("player", IdOf(player));
    const int64_t since = clan["members"][IdOf(player)]["since"].Int64();
    own.Set(joinedLastOne, since);
    Json kept = Json::Object();
    for (const std::string& league : LeaguesOf(documents, own, Now() - maySeemOver)) {
        Json clans = own[left][league].IsObject() ? own[left][league] : Json::Object();
        const bool hasBelonged = since < Leagues::When(documents, league)->ends;
        if (hasBelonged) clans.Set(IdOf(clan), own["league_scores"][league][ScoreNames::loyalty]);
        kept.Set(league, std::move(clans));
    }
    own.Set(left, std::move(kept));
}

/// Continues the player's former contribution to the alliance in the league, or starts a new one.
static void Begin(Json& player, const std::string& league, const Json& clan)
{
    Json& scores = Member(Member(player, "league_scores"), league);
    const Json before = player[left][league][IdOf(clan)];
    before.IsNull() ? (void)scores.Remove(ScoreNames::loyalty) : (void)scores.Set(ScoreNames::loyalty, before);
}

void Contributions::Join(Documents& documents, const Json& player, const Json& clan)
{
    Json& own = *documents.Change("player", IdOf(player));
    for (const std::string& league : LeaguesOf(documents, own)) Begin(own, league, clan);
}

int64_t Contributions::CatchUp(Documents& documents)
{
    constexpr int64_t most = 10; // most clans that are handled in one call, since all requests wait until the call ends
    const auto clans = documents.IdsWhere("clan", {{"last joined", ">", static_cast<double>(Now())}}, most);
    for (const std::string& id : clans) {
        Json& clan = *documents.Change("clan", id);
        const Json members = clan["members"];
        for (const auto& [member, membership] : members.AllMembers()) {
            const int64_t since = membership["since"].Int64();
            if (since <= Now()) continue;
            Member(Member(clan, "members"), member).Set("since", Now());
            Json* player = documents.Change("player", member);
            if (!player) continue;
            for (const std::string& league : LeaguesOf(documents, *player))
                if (Leagues::When(documents, league)->ends <= since) Begin(*player, league, clan);
        }
    }
    return std::ssize(clans) < most ? std::numeric_limits<int64_t>::max() : 0;
}

}
