#include "server/boards/LateScores.h"

#include "backend/ScoreNames.h"
#include "server/accounts/Players.h"
#include "server/boards/Contributions.h"
#include "server/boards/Leagues.h"

#include <algorithm>
#include <limits>

namespace Servers {

// kind of the documents with late scores; there is one for each player in a league
static constexpr const char* lateScores = "late scores";

static std::string IdIn(const std::string& league, const Json& player) { return IdOf(player) + " " + league; }

Json& LateScores::In(Documents& documents, const Json& player, const std::string& league)
{
    if (!documents.Find(lateScores, IdIn(league, player))) DropOver(documents, lateScores);
    Json& late = documents.Make(lateScores, IdIn(league, player));
    if (late.Count() == 0) {
        const auto when = Leagues::When(documents, league);
        late = Json::Members{{"player", IdOf(player)}, {"league", league}, {"scores", player["league_scores"][league]}};
        late.Set("settled", Leagues::SettledFrom(documents, when ? when->ends : 0));
        late.Set("expires", Now() + Leagues::askedFor);
        if (late["scores"].IsNull()) late.Set("scores", Json::Object());
    }
    return Member(late, "scores");
}

void LateScores::Rank(Documents& documents, const Json& player, const std::string& league)
{
    const Json told = In(documents, player, league);
    Json& scores = Leagues::ScoresIn(documents, *documents.Change("player", IdOf(player)), league);
    if (told == scores) return documents.Remove(lateScores, IdIn(league, player));
    for (const auto& [name, score] : told.AllMembers())
        if (!scores.Has(name)) scores.Set(name, 0.0);
}

const Json& LateScores::On(Documents& documents, const Json& player, const std::string& board)
{
    const size_t colon = std::min(board.find(':'), board.size());
    const Json* late = documents.Find(lateScores, IdIn(board.substr(0, colon), player));
    return late ? (*late)["scores"][board.substr(std::min(colon + 1, board.size()))] : Call::nobody;
}

int64_t LateScores::CatchUp(Documents& documents)
{
    constexpr int64_t most = 100;
    const auto tooEarly = documents.IdsWhere(lateScores, {{"settled", ">=", static_cast<double>(Now())}}, most);
    for (const std::string& id : tooEarly) {
        const Json late = *documents.Find(lateScores, id);
        documents.Remove(lateScores, id);
        Json* player = documents.Change("player", late["player"].Text());
        if (!player) continue;
        const std::string& league = late["league"].Text();
        Json& scores = Leagues::ScoresIn(documents, *player, league);
        const double before = scores[ScoreNames::loyalty].Double();
        for (const auto& [name, score] : late["scores"].AllMembers()) scores.Set(name, score);
        Contributions::Count(documents, *player, league, late["scores"][ScoreNames::loyalty].Double() - before);
    }
    return std::ssize(tooEarly) < most ? std::numeric_limits<int64_t>::max() : 0;
}

Documents::Keys LateScores::KeysOf(const Json& late)
{
    return {{"settled", late["settled"].Double()}, {"ends", late["expires"].Double()}};
}

}
