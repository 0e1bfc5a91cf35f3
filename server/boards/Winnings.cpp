#include "server/boards/Winnings.h"

#include "backend/ScoreNames.h"
#include "core/balancing/GameVariables.h"
#include "modes/quests/QuestDefinition.h"
#include "modes/versus/CageTimes.h"
#include "modes/versus/VexholdProgressionData.h"
#include "server/Limits.h"
#include "server/accounts/Players.h"
#include "server/boards/Contributions.h"
#include "server/boards/Leagues.h"
#include "server/clans/EventTexts.h"
#include "server/clans/Groups.h"
#include "social/war/FightScore.h"

#include <algorithm>

namespace Servers {

double Winnings::FightsIn(int64_t from, int64_t until)
{
    return 1.0 + static_cast<double>(std::max<int64_t>(until - from, 0)) / static_cast<double>(fightTakes);
}

static constexpr int64_t clockAhead = 600; // seconds by which the clock of a player's device may be ahead

int64_t Winnings::JoinedAt(const Json& player)
{
    const std::optional<DateTime> joined = DateTime::Parse(player["joined"].Text());
    return joined ? joined->UnixSeconds() : 0;
}

/// Returns the time in which the player can have fought in the league until now; absent if the league hasn't begun.
static std::optional<LeagueCalendar::Period> TimeFor(Documents& documents, const Json& player,
                                                     const std::string& league)
{
    const auto when = Leagues::When(documents, league);
    // a game with newer tables may know leagues that these servers don't
    if (!when) return LeagueCalendar::Period{Winnings::JoinedAt(player) - clockAhead, Now()};
    if (!Leagues::Find(documents, league).IsNull()) {
        if (Now() < when->begins) return std::nullopt;
        return LeagueCalendar::Period{when->begins, std::min(Now(), when->ends)};
    }
    // For leagues of the games' own calendar, the whole length counts: a game may have an older calendar, in which the
    // league began earlier.
    if (Now() < when->begins - (when->ends - when->begins)) return std::nullopt;
    return LeagueCalendar::Period{when->begins - clockAhead, when->ends};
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

// --- What one player is believed

/// Returns the most respect that a win against another player brings, by the game's tables.
static double MostRespect(const Json& settings)
{
    constexpr double boosted = 2.0; // boosts bring half as much again; newer games may have stronger ones
    const GameVariables& tables = GameVariables::Instance();
    const auto mostTimes = [](const PVP_TAG_CONFIG& config) {
        float times = 1.0f;
        for (const auto* table : {&config.TagMultiplerTable, &config.DeathSquadMultiplierTable})
            for (const PVP_TAG_MULTIPLIERS& row : *table) times = std::max(times, row.Multiplier);
        return times;
    };
    const auto mostOf = [](const RespectScale& scale) {
        return static_cast<float>(scale.BaseRespectPoints) + scale.PointsMax;
    };
    if (settings["isSponsored"].Text() == "true") // everybody is equally strong there, and there are no boosts
        return static_cast<double>(mostTimes(tables.m_PvP_Tag_Config_Sponsored)) *
               tables.m_PvP_Tag_Config_Sponsored.BaseRespectPoints;
    float most = std::max(mostOf(tables.m_PvP_1v1_Config), mostOf(tables.m_PvP_Rivals_Config));
    for (const PVP_TAG_CONFIG* config : {&tables.m_PvP_Tag_Config, &tables.m_PvP_Tag_Config_3v3})
        most = std::max(most, mostOf(*config) * mostTimes(*config));
    return boosted * static_cast<double>(most);
}

/// Returns the points for all tasks of a quest, since one fight may be what several of them ask for.
static double PointsOfTasks(const Json& settings)
{
    const Result<QuestDefinition> quest = QuestDefinition::Read(settings["missionData"].Text());
    double points = 0.0;
    if (quest)
        for (const TaskDefinition& task : quest->m_QuestTaskDefn) points += std::max(task.m_RwdPoints, 0);
    return points > 0.0 ? points : Limits::leagueScore;
}

/// Returns the most points that a fight can bring in a league with these settings.
static double MostOfAFight(const Json& settings)
{
    const std::string& mode = settings["mode"].Text();
    if (mode.empty() || mode == "ALLIANCE_EVENT") return Limits::allianceEventScore;
    if (mode == "PVP_EVENT" || mode == "PVP_SEASONS") return MostRespect(settings);
    return mode == "QUEST" ? PointsOfTasks(settings) : Limits::leagueScore;
}

/// Returns the points for winning every bout of a cage tournament that can have been fought between two moments, which
/// are given in seconds since its start.
static double MostInCage(const Json& settings, int64_t from, int64_t until)
{
    using enum eVexholdPhases;
    const CageTimes times = CageTimes::Read(settings["extra"]);
    const VexholdScores scores = VexholdScores::Read(settings["extra"]["VexholdScores"]);
    double most = 0.0;
    for (const auto& [round, bouts] : {std::pair(QuarterFinals, 4), {SemiFinals, 2}, {Finals, 1}}) {
        const double factor = round == QuarterFinals ? scores.BaseMultiplier : scores.GlobalWinMultiplier;
        if (until > times.StartOf(round) && from < times.EndOf(round))
            most += bouts * (scores.Of(round) * factor + scores.BaseTimeValue);
    }
    return most;
}

double Winnings::Believed(Documents& documents, Json& player, const std::string& league, const std::string& score,
                          double before, double told)
{
    // On the average of day and night, nobody wins more often than once in two minutes, with the most points each time.
    // A game that had no network for a while is believed as much as for four hours at once.
    constexpr double fightTakesOnAverage = 120.0, atOnce = 4.0 * 3600.0;
    static constexpr const char* paidUntil = "points_until"; // up to when a player's time has been counted, by score
    const auto when = Leagues::When(documents, league);
    const Json settings = when ? Leagues::SettingsOf(documents, league) : Json();
    const std::string& mode = settings["mode"].Text();
    // a lower total for an alliance changes nothing, see Contributions::Bring
    const bool staysSo = told <= before && score == ScoreNames::loyalty;
    if (!when || told == before || staysSo || mode == "ALLIANCE_WAR") return told;
    int64_t from = std::max(when->begins, JoinedAt(player)) - clockAhead;
    const int64_t until = std::min(Now(), when->ends);
    if (mode == "VEXHOLD")
        return std::min(told,
                        std::max(before, MostInCage(settings, from - when->begins, until + clockAhead - when->begins)));
    std::string name = league + ":" + score;
    if (score == ScoreNames::loyalty) {
        if (const auto begun = EventTexts::FirstSetOf(documents, player, league))
            from = std::max(from, *begun - EventTexts::apart);
        if (const Json* clan = Groups::Of(documents, player)) { // what was won for others took no time for this one
            from = std::max(from, (*clan)["members"][IdOf(player)]["since"].Int64() - clockAhead);
            name += ":" + IdOf(*clan);
        }
    }
    Json& times = Member(player, paidUntil);
    RemoveIf(times, [&](const std::string& each, const Json&) {
        return !player["league_scores"].Has(each.substr(0, each.find(':')));
    });
    const double end = static_cast<double>(until), aFight = MostOfAFight(settings);
    const double free = std::max({static_cast<double>(from), end - atOnce, times[name].Double()});
    // An older save on another device brings a lower total. Then the time is free again for the newer one.
    const double won = std::min(told - before, aFight * std::max(end - free, 0.0) / fightTakesOnAverage);
    if (free <= end) times.Set(name, free + won / aFight * fightTakesOnAverage);
    return before + won;
}

}
