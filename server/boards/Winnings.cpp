#include "server/boards/Winnings.h"

#include "backend/ScoreNames.h"
#include "server/Limits.h"
#include "server/accounts/Players.h"
#include "server/boards/Contributions.h"
#include "server/boards/Leagues.h"
#include "server/clans/Groups.h"
#include "social/war/FightScore.h"

#include <algorithm>

namespace Servers {

double Winnings::FightsIn(int64_t from, int64_t until)
{
    return 1.0 + static_cast<double>(std::max<int64_t>(until - from, 0)) / static_cast<double>(fightTakes);
}

/// Returns the time in which the player can have fought in the league until now; absent if the league hasn't begun.
static std::optional<LeagueCalendar::Period> TimeFor(Documents& documents, const Json& player,
                                                     const std::string& league)
{
    constexpr int64_t early = 600; // seconds by which the clock of a player's device may be ahead
    const auto when = Leagues::When(documents, league);
    if (!when) { // a game with newer tables may know leagues that these servers don't
        const std::optional<DateTime> joined = DateTime::Parse(player["joined"].Text());
        return LeagueCalendar::Period{(joined ? joined->UnixSeconds() : 0) - early, Now()};
    }
    if (!Leagues::Find(documents, league).IsNull()) {
        if (Now() < when->begins) return std::nullopt;
        return LeagueCalendar::Period{when->begins, std::min(Now(), when->ends)};
    }
    // For leagues of the games' own calendar, the whole length counts: a game may have an older calendar, in which the
    // league began earlier.
    if (Now() < when->begins - (when->ends - when->begins)) return std::nullopt;
    return LeagueCalendar::Period{when->begins - early, when->ends};
}

double Winnings::MostIn(Documents& documents, const Json& player, const std::string& league, const std::string& score)
{
    const auto time = TimeFor(documents, player, league);
    if (!time) return 0.0;
    const std::string mode = Leagues::SettingsOf(documents, league)["mode"].Text();
    if (mode == "VEXHOLD") return Limits::cageScore;
    if (mode == "ALLIANCE_WAR") return FightScore::mostPoints + 1.0; // the score has the fight behind its points
    const bool countsDamage = mode.empty() || mode == "ALLIANCE_EVENT";
    const double aFight = countsDamage ? Limits::allianceEventScore : Limits::leagueScore;
    const Json* clan = score == ScoreNames::loyalty ? Groups::Of(documents, player) : nullptr;
    if (!clan) return aFight * FightsIn(time->begins, time->ends);
    const int64_t from = std::max(time->begins, (*clan)["members"][IdOf(player)]["since"].Int64());
    // The first fight counts at once, since it may have begun before that. But it hasn't begun before the player joined
    // their last alliance, so nobody wins fights by joining again and again.
    const double first = std::min(FightsIn(Contributions::JoinedLastOne(player), from) - 1.0, 1.0);
    const double fights = first + FightsIn(from, time->ends) - 1.0;
    return Contributions::Earlier(player, league, *clan) + aFight * fights;
}

}
