#include "server/boards/Scores.h"

#include "backend/ScoreNames.h"
#include "engine/data/Text.h"
#include "server/Limits.h"
#include "server/Rooms.h"
#include "server/accounts/Players.h"
#include "server/boards/Contributions.h"
#include "server/boards/LateScores.h"
#include "server/boards/Leagues.h"
#include "server/boards/Sponsors.h"
#include "server/boards/Winnings.h"
#include "server/items/Wallets.h"
#include "server/wars/Wars.h"

#include <algorithm>
#include <set>

namespace Servers {

static bool IsScore(const HttpRequest::Field& field) { return field.first != "league_id"; }

static Json TooMany() { return Refuse(-20002, "E_SCORES_FULL", "The player has too many scores."); }
static Json NotOwn() { return Refuse(-420, "E_ILLEGAL_LOGIN", "Only the player's own devices report scores."); }

// --- The wins of wrestlers in cage tournaments, which all players count together

static constexpr const char* winsSeen = "wins seen"; // kind of the documents with the wins that players have reported

/// Whether the request only reports that a wrestler has won a fight in the cage tournament. Every game that sees the
/// win sends such a request. With "+0", it only asks for the number of wins.
static bool IsSuperstarsWin(const Call& call)
{
    const auto isWin = [](const HttpRequest::Field& field) {
        return field.first.starts_with(ScoreNames::cageWins) && (field.second == "+1" || field.second == "+0");
    };
    return std::ranges::count_if(call.fields, IsScore) == 1 &&
           std::ranges::all_of(call.fields, [&](const auto& field) { return !IsScore(field) || isWin(field); });
}

/// Whether the name is that of a wrestler's account. A tournament has eight wrestlers.
static bool IsInCage(const std::string& userName)
{
    static const std::set<std::string> all = [] {
        std::set<std::string> names;
        for (int number = 1; number <= 8; ++number) names.insert(Text::Format("VH_<1>_EASY_{0}", number));
        return names;
    }();
    return all.contains(userName);
}

/// Notes that a player has seen a wrestler win, and returns whether this counts. A player can't have seen more wins
/// than there was time for. Players at one address together count no more than a few, however many accounts they have.
static bool Counts(Documents& documents, const Json& player, const std::string& league)
{
    constexpr double mostAtHome = 4.0;
    const auto when = Leagues::When(documents, league);
    if (!when || Now() < when->begins) return false;
    DropOver(documents, winsSeen);
    const auto home = static_cast<int64_t>(Players::HomeOf(player));
    Json& seen = documents.Make(winsSeen, league + " " + std::to_string(home));
    seen.Set("expires", when->ends);
    Json& wins = Member(seen, "wins");
    double all = 0.0;
    for (const auto& [by, number] : wins.AllMembers()) all += number.Double();
    const double own = wins[IdOf(player)].Double(), most = Winnings::FightsIn(when->begins);
    if (own + 1.0 > most || all + 1.0 > most * mostAtHome) return false;
    wins.Set(IdOf(player), own + 1.0);
    return true;
}

/// Adds a win that a player has seen to those of the wrestler. The wrestler's account is created with the first win.
static Json CountWin(const Call& call, const std::string& superstar)
{
    const std::string by = call.documents.IdBy("player", "device", call.device), &league = call["league_id"];
    const Json* player = by.empty() ? nullptr : Players::Read(call.documents, by);
    if (!player || !IsSuperstarsWin(call)) return NotOwn();
    const auto& [score, change] = *std::ranges::find_if(call.fields, IsScore);
    const Json* known = Players::Find(call.documents, "username", superstar);
    if (!known) {
        Json& made = Players::Make(call.documents, Json::Members{{"username", superstar}});
        made.Set("isMadeUp", true);
        known = &made;
    }
    if (change == "+1" && !Leagues::IsSettled(call.documents, league, score) && Counts(call.documents, *player, league))
        ChangeNumber(Leagues::ScoresIn(call.documents, ToChange(call.documents, *known), league), score, change);
    return Pick(*known, {"profile_scores"});
}

// --- Scores of players

/// Keeps a general score within what players can reach. It isn't refused, since a game may have newer tables.
static void Bound(Documents& documents, Json& scores, const std::string& name)
{
    const Json* known = documents.Find("shared", highestScores);
    const double highest = (known ? *known : Call::nobody)["scores"][name].Double(Limits::score);
    scores.Set(name, std::clamp(scores[name].Double(), 0.0, highest));
}

static Json SetGeneralScores(const Call& call, Json& player)
{
    Json& scores = Member(player, "profile_scores");
    for (const auto& [name, change] : call.fields) {
        // ignores the player's loyalty points, since only leagues change them
        if (name == "league_id" || name == ScoreNames::loyalty) continue;
        ChangeNumber(scores, name, change);
        Bound(call.documents, scores, name);
    }
    return AreTooMany(scores) ? TooMany() : Pick(player, {"profile_scores"});
}

/// Stores the scores that a player has reached in a league. Each total must be possible by now.
static Json SetScoresIn(const Call& call, Json& player, const std::string& league)
{
    const bool isLate = Leagues::IsSettled(call.documents, league);
    Json& scores =
        isLate ? LateScores::In(call.documents, player, league) : Leagues::ScoresIn(call.documents, player, league);
    const double broughtBefore = scores[ScoreNames::loyalty].Double();
    std::set<std::string> told;
    for (const auto& field : call.fields) {
        if (!IsScore(field)) continue;
        const auto& [name, change] = field;
        const double before = scores[name].Double();
        ChangeNumber(scores, name, change);
        const double now = scores[name].Double();
        const bool isPossible = told.insert(name).second && !name.starts_with(ScoreNames::cageWins) && now >= 0.0 &&
                                now <= Winnings::MostIn(call.documents, player, league, name);
        if (!isPossible) return Refuse(-20005, "E_SCORE", "Nobody can have won that by now.");
        if (name != ScoreNames::progress) {
            scores.Set(name, Winnings::Believed(call.documents, player, league, name, before, now));
            continue;
        }
        if (Json refused = Wars::Note(call.documents, player, league, change); !refused.IsNull()) return refused;
    }
    if (league.size() > Limits::numberName || AreTooMany(scores)) return TooMany();
    Contributions::Bring(call.documents, player, league, scores, broughtBefore);
    if (isLate) LateScores::Rank(call.documents, player, league);
    Sponsors::NoteScore(call.documents, player, league);
    return Pick(player, {"profile_scores"});
}

void ServeScores(Operations& on)
{
    on.AboutPlayer("GET scores/profile/*/*", [](Call& call) {
        const bool isOwn = Players::IsTheirs(call.player, call.device);
        return Pick(isOwn ? call.player : Players::Shown(call.player), {"profile_scores"});
    });
    const Field scores = Amount("*", -Call::mostNumber, Call::mostNumber).Times(40);
    on.For({"POST scores/profile/*/*/set", Line("league_id"), scores}, Who::IsChecked, [](Call& call) {
        const std::string& league = call["league_id"];
        if (IsInCage(call.parts[1])) return CountWin(call, call.parts[1]);
        const Json* player = Players::Find(call, call.parts[0], call.parts[1]);
        if (!player) return Refuse(-10001, "E_NO_PROFILE", "There is no such profile.");
        if (!Players::IsTheirs(*player, call.device)) return NotOwn();
        Json& own = ToChange(call.documents, *player);
        return league.empty() ? SetGeneralScores(call, own)
                              : SetScoresIn(call, own, Leagues::StoredAs(call.documents, league));
    });
}

}
