#include "server/items/Wallets.h"

#include "backend/ScoreNames.h"
#include "engine/data/Text.h"
#include "server/Limits.h"
#include "server/Rooms.h"
#include "server/accounts/Players.h"
#include "server/boards/Contributions.h"
#include "server/boards/LateScores.h"
#include "server/boards/Leagues.h"
#include "server/clans/Groups.h"
#include "server/wars/Wars.h"
#include "social/war/FightScore.h"

#include <algorithm>
#include <cctype>
#include <optional>

namespace Servers {

void ChangeNumber(Json& numbers, const std::string& name, const std::string& change)
{
    const bool isRelative = change.starts_with('+') || change.starts_with('-');
    constexpr auto most = static_cast<double>(Call::mostNumber);
    const double before = isRelative ? numbers[name].Double() : 0.0;
    numbers.Set(name, std::clamp(before + Call::AmountIn(change), -most, most));
}

bool AreTooMany(const Json& numbers)
{
    return numbers.Count() > Limits::numbers || std::ranges::any_of(numbers.AllMembers(), [](const auto& number) {
               return number.first.size() > Limits::numberName;
           });
}

Json ChangeMoney(const Call& call, Json& owner, char sign)
{
    Json after = owner["currencies"];
    for (const auto& [name, amount] : call.fields) {
        if (name == "secret_key") continue;
        const bool isAmount =
            !amount.empty() && (std::isdigit(static_cast<unsigned char>(amount[0])) || amount[0] == '.');
        if (!isAmount || Call::AmountIn(amount, -1.0) < 0.0)
            return Refuse(-20003, "E_WALLET_AMOUNT", "That is no amount.");
        ChangeNumber(after, name, sign + amount);
    }
    if (AreTooMany(after)) return Refuse(-20002, "E_WALLET_FULL", "It has too many currencies.");
    for (const auto& [name, amount] : after.AllMembers())
        if (amount.Double() < 0.0) return Refuse(-20001, "E_WALLET_LOW_BALANCE", "There is too little " + name);
    owner.Set("currencies", std::move(after));
    return {};
}

/// Whether the request only reports that a wrestler has won a fight in the cage tournament. Every game that sees the
/// win sends such a request.
static bool IsSuperstarsWin(const Call& call)
{
    // refuses a device that belongs to no player, since it can't report wins
    if (call.documents.IdBy("player", "device", call.device).empty()) return false;
    int scores = 0;
    for (const auto& [name, change] : call.fields) {
        if (name == "league_id" || name == "secret_key") continue;
        if (!name.starts_with("vh_superstar_ph") || (change != "+1" && change != "+0")) return false;
        ++scores;
    }
    return scores == 1;
}

/// Lowers a general score to what players can reach. It isn't refused, since a game may have newer tables.
static void Bound(Documents& documents, Json& scores, const std::string& name)
{
    const Json* known = documents.Find("shared", highestScores);
    const double highest = (known ? *known : Call::nobody)["scores"][name].Double(Limits::score);
    if (scores[name].Double() > highest) scores.Set(name, highest);
}

/// Returns the most points that a player can have in the league by now, with one fight after another, day and night;
/// people reach a tenth of it. Absent if the league isn't known.
static std::optional<double> MostPoints(Documents& documents, const std::string& league)
{
    constexpr double aFight = 30.0; // seconds that a fight takes at least, with the way to it and back
    constexpr double early = 600.0; // seconds by which the clock of a player's device may be ahead
    const auto when = Leagues::When(documents, league);
    if (!when) return {};
    // For leagues of the games' own calendar, the whole length counts: a game may have an older calendar, in which the
    // league began earlier.
    const bool isOfServers = !Leagues::Find(documents, league).IsNull();
    const int64_t until = isOfServers ? std::min(Now(), when->ends) : when->ends;
    const double runs = static_cast<double>(until - when->begins) + early;
    if (runs < 0.0) return 0.0;
    const std::string mode = Leagues::ModeOf(documents, league);
    if (mode == "VEXHOLD") return Limits::cageScore;
    if (mode == "ALLIANCE_WAR") return FightScore::mostPoints + 1.0; // the score has the fight behind its points
    const bool countsDamage = mode.empty() || mode == "ALLIANCE_EVENT";
    return (countsDamage ? Limits::allianceEventScore : Limits::leagueScore) * (1.0 + runs / aFight);
}

static Json SetScores(const Call& call, Json& player)
{
    const std::string& league = call["league_id"];
    const bool isLate = !league.empty() && Leagues::IsSettled(call.documents, league);
    Json& scores = league.empty() ? Member(player, "profile_scores")
                   : isLate       ? LateScores::In(call.documents, player, league)
                                  : Leagues::ScoresIn(call.documents, player, league);
    const double broughtBefore = scores[ScoreNames::loyalty].Double();
    const std::optional<double> most = league.empty() ? std::nullopt : MostPoints(call.documents, league);
    for (const auto& [name, change] : call.fields) {
        if (name == "secret_key" || name == "league_id") continue;
        // ignores the player's loyalty points if they are reported outside a league, since only leagues change them
        if (league.empty() && name == ScoreNames::loyalty) continue;
        ChangeNumber(scores, name, change);
        if (league.empty()) Bound(call.documents, scores, name);
        if (most && scores[name].Double() > *most)
            return Refuse(-20005, "E_SCORE", "Nobody can have won so much by now.");
        if (name != ScoreNames::progress || league.empty()) continue;
        if (Json refused = Wars::Note(call.documents, player, league, change); !refused.IsNull()) return refused;
    }
    const bool areTooMany = league.size() > Limits::numberName || AreTooMany(scores);
    if (areTooMany) return Refuse(-20002, "E_SCORES_FULL", "The player has too many scores.");
    if (!league.empty()) Contributions::Bring(call.documents, player, league, scores, broughtBefore);
    if (isLate) LateScores::Rank(call.documents, player, league);
    return Pick(player, {"profile_scores"});
}

void ServeScores(Operations& on)
{
    on.AboutPlayer("GET scores/profile/*/*", [](Call& call) {
        const bool isOwn = Players::IsTheirs(call.player, call.device);
        return Pick(isOwn ? call.player : Players::Shown(call.player), {"profile_scores"});
    });
    on.For("POST scores/profile/*/*/set", Who::IsChecked, [](Call& call) {
        const Json* player = Players::Find(call, call.parts[0], call.parts[1]);
        if (!player && Players::IsSuperstar(call.parts[1])) {
            Json& made = Players::Make(call.documents, Json::Members{{"username", call.parts[1]}});
            made.Set("isMadeUp", true);
            player = &made;
        }
        if (!player) return Refuse(-10001, "E_NO_PROFILE", "There is no such profile.");
        const bool isWin = Players::IsSuperstar(call.parts[1]) && IsSuperstarsWin(call);
        if (!isWin && !Players::IsTheirs(*player, call.device))
            return Refuse(-420, "E_ILLEGAL_LOGIN", "Only the player's own devices report scores.");
        return SetScores(call, ToChange(call.documents, *player));
    });
    on.ForPlayer("GET wallet/*/*", [](Call& call) { return Reply({{"wallet", Pick(call.player, {"currencies"})}}); });
    for (const auto& [name, sign] : {std::pair("credit", '+'), {"debit", '-'}})
        on.ForPlayer(std::string("POST wallet/*/*/") + name, [sign](Call& call) {
            Json refused = ChangeMoney(call, ToChange(call.documents, call.player), sign);
            return refused.IsNull() ? Reply({{"wallet", Pick(call.player, {"currencies"})}}) : refused;
        });
}

}
