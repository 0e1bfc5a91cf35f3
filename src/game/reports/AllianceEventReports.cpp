// The player's contributions to the alliance in its events, and the season in which they count.
#include "backend/QV_League.h"
#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "engine/data/Text.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/FightBase.h"
#include "fight/episodes/NodeFight.h"
#include "game/GameManager.h"
#include "game/reports/fields/FightFields.h"
#include "game/reports/fields/ModeFields.h"
#include "game/reports/fields/PlayerFields.h"
#include "items/kinds/eEnergyMode.h"
#include "modes/events/EventManager.h"
#include "modes/events/PvEProgressionData.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/teams/TeamSystem.h"
#include "services/analytics/ReportCatalogue.h"
#include "social/alliance/AllianceManager.h"
#include "social/season/AllianceBoostManager.h"
#include "social/season/AllianceProgressDisplay.h"
#include "social/season/AllianceSeason.h"

#include <algorithm>
#include <fmt/format.h>

using namespace Reports;
using EventPtr = std::shared_ptr<EventData>;
using Backend = QV_AsyncMultiplayer;

// Can be null, so the callers test it before they use it.
static const EventPtr& PlayedForAlliance() { return EventManager::EventBeingPlayed(eGameMode::ALLIANCE_EVENT); }

// --- The alliance and its standing

static std::string HasPass() { return PlayerData::HasSeasonPass() ? "YES" : "NO"; }

/// Six fields about the player's alliance; empty if the player is in none.
static std::string AllianceSelf()
{
    const auto clan = AllianceManager::MyClan();
    if (!clan) return {};
    // Semicolons separate the fields, so one inside a name would push all later values into the
    // wrong places. The texts that players can choose are therefore stripped of them.
    return fmt::format("{};{};{};{};{};{}", WithoutSemicolons(clan->name), WithoutSemicolons(clan->tag),
                       clan->memberCount, WithoutSemicolons(clan->country), EnumText(clan->privacy),
                       PlayerData::Level());
}

static std::string SeasonRank(const EventData* season)
{
    // A rank counts only together with a score: before the first points, or without a season, the
    // result is "NA", while SeasonScore() gives "0".
    return season && season->rank > 0.0 && season->Score() > 0.0 ? Text::Exact(season->rank) : "NA";
}
static std::string SeasonScore(const EventData* season)
{
    return season && season->Score() > 0.0 ? Text::Exact(season->Score()) : "0";
}

/// The player's pass and energy, and the alliance's place and points.
static std::string AllianceStanding()
{
    if (!AllianceManager::MyClan()) return {};
    const EventPtr season = AllianceSeason::activeSeason();
    // Four fields. A member without a pass, in a season without points, gets "NO", the energy,
    // "NA" and "0".
    return fmt::format("{};{};{};{}", HasPass(), QVA::GetEneryLevel(eEnergyMode::ALLIANCE_EVENTS),
                       SeasonRank(season.get()), SeasonScore(season.get()));
}

static std::string AllianceSince()
{
    const auto clan = AllianceManager::MyClan();
    return clan ? clan->creationTime.ToText("yyyy/MM/dd") : "";
}

/// The event and the season, first their ids and then their names: "WallOfMen_3|Season_1;The Wall|Season".
static std::string AllianceEventIds()
{
    const EventPtr &event = PlayedForAlliance(), season = AllianceSeason::activeSeason();
    // If just one of the two is missing, its side stays empty but the separators remain. With an
    // event and no season, this gives "WallOfMen_3|;The Wall|".
    if (!event && !season) return {};
    const auto id = [](const EventPtr& of) { return of && of->league ? of->league->id : ""; };
    const auto name = [](const EventPtr& of) { return of && of->league ? WithoutSemicolons(of->league->name) : ""; };
    return id(event) + "|" + id(season) + ";" + name(event) + "|" + name(season);
}

// --- The player's place

static const EpisodeDifficulty* MapPlayed()
{
    // Each step passes a null on to the next, so the result is null without an event, without
    // progress in it, or without an episode.
    const auto way = PlayedForAlliance() ? PvEProgressionData::Of(PlayedForAlliance()) : nullptr;
    const auto episode = way ? way->Episode() : nullptr;
    return episode ? episode->GetDifficulty(way->m_currentDifficultyIndex) : nullptr;
}

static std::string AllianceDifficulty()
{
    // A war keeps its place in the current ModeProgression; in other modes the place comes from
    // the progress in the alliance event.
    if (GameManager::Mode() == eGameMode::ALLIANCE_WAR && ModeProgression::current)
        return EnumText(ModeProgression::current->GetPlace().target);
    const auto way = PlayedForAlliance() ? PvEProgressionData::Of(PlayedForAlliance()) : nullptr;
    return way ? EnumText(way->GetPlace().target) : "";
}

static std::string AllianceNodeType()
{
    const auto& node = GameManager::m_instance->m_episodeNode;
    return node ? EnumText(node->m_nodeType) : "";
}

static std::string AllianceRatings()
{
    Team* team = PlayerData::Current().m_teamSystem->GetTeam(eGameMode::ALLIANCE_EVENT);
    const EpisodeDifficulty* map = MapPlayed();
    // The semicolon is written even if the team or the map is missing, so that the second rating
    // keeps its field.
    return (team ? Text::Exact(team->TeamRating()) : "") + ";" + (map ? std::to_string(map->m_targetRating) : "");
}

/// Two fields: the number of paths that the player has completed on the map, and the progress through its nodes.
static std::string PathsPassed()
{
    const auto way = PlayedForAlliance() ? PvEProgressionData::Of(PlayedForAlliance()) : nullptr;
    // The constant view makes the call use the const form of GetDifficultyData(), as a report only
    // reads the progress.
    const DifficultyProgressionData* map = way ? std::as_const(*way).GetDifficultyData(way->GetPlace()) : nullptr;
    return map ? fmt::format("{};{}", map->m_traversedPaths.size(), Text::Exact(map->NodesProgress())) : "";
}

/// Reports the chosen path, but only on maps with branches: others have a single path.
static void SendPath(const Report& report)
{
    const auto way = PlayedForAlliance() ? PvEProgressionData::Of(PlayedForAlliance()) : nullptr;
    // Without an event or an episode, the report is dropped as well.
    if (way && way->Episode() && way->Episode()->m_IsBranchNode) report.event.Send();
}

/// The mode in which a reward was paid: "PVE_EVENT" for the source "REWARD_PVE_EVENT".
static std::string ModeOfSource(const Value& source)
{
    constexpr std::string_view start = "REWARD_";
    const std::string text = source.Text();
    // A source without the prefix is returned unchanged.
    return text.starts_with(start) ? text.substr(start.size()) : text;
}

/// The episode or event that paid a reward. Empty for the inbox, since its messages come from many.
static std::string WherePaid(const Value& source)
{
    // The order matters: the inbox is ruled out first, whatever the mode, and in story mode the
    // story's status is used even if there is a current event.
    if (source.Text() == "REWARD_INBOX") return "";
    if (GameManager::Mode() == eGameMode::STORY_MODE) return QVA::GetStoryModeStatus(QVA::Form::Short);
    const EventPtr event = EventManager::Current().CurrentEvent();
    return event && event->league ? event->league->id : "";
}

// --- The fighters

/// The team's wrestlers with their names, rarities and ratings: "TITAN|JUNIPER;HERO|STAR_4;812|640".
static std::string AllianceTeam()
{
    std::vector<std::string> names, rarities, ratings;
    Team* team = PlayerData::Current().m_teamSystem->GetTeam(eGameMode::ALLIANCE_EVENT);
    // Without a team for alliance events, the squad is listed instead. The three lists are filled
    // together, so the same position in each belongs to the same wrestler.
    for (const CharacterDetails* who : team ? team->GetCharacterListForTeam() : CharacterDetails::Squad()) {
        names.push_back(EnumText(who->m_eNames));
        rarities.push_back(EnumText(who->m_characterRarity));
        ratings.push_back(Text::Exact(who->m_CharRating));
    }
    return Text::Join(names, "|") + ";" + Text::Join(rarities, "|") + ";" + Text::Join(ratings, "|");
}

/// Texts about the team's fighters: always three, empty for missing members.
template <int player> static std::string FightersForAlliance()
{
    // The side is a template parameter so that each side yields a function without arguments, as
    // AddValue() is given below.
    std::vector<std::string> texts;
    for (const CharacterDetails* who : QVA::FightersOf(player))
        texts.push_back(fmt::format("{}|{}|{}|{}|{}|{}", EnumText(who->m_eNames), EnumText(who->m_characterRarity),
                                    who->m_currentRank, who->m_currentLevel, Text::Exact(who->m_CharRatingClassBonus),
                                    who->m_IsMale ? "M" : "F"));
    // Fills up or cuts the list to three entries. A single fighter X thus becomes "X||||": his
    // text, then two empty ones, each after a "||".
    texts.resize(3);
    return Text::Join(texts, "||");
}

// --- Its end

static std::string FightTime(bool isWon)
{
    const FightBase* fight = GameManager::CurrentFight();
    // Two parts after a defeat, three after a victory, which adds how the fight was won. Without a
    // current fight, the second part is 0.
    const std::string times =
        fmt::format("{}|{}", Text::Exact(GameManager::m_instance->m_fightTime), fight ? fight->m_matchTime : 0);
    return isWon ? times + "|" + QVA::GetWinBy() : times;
}

static void TellOfAllianceFight(const Report& report)
{
    // The value must be in the report, since the result of Find() is used without a test; the row
    // below names "isWon" for this.
    const bool isWon = report.Find("isWon")->IsTrue();
    const NodeFight* fight = NodeFight::Current();
    // A defeat reports no experience and default points, even if something is still stored in
    // `earned` from before.
    const int xp = isWon && fight ? QVA::XpIn(fight->m_reward.m_ItemList) : 0;
    const AllianceProgressDisplay points =
        isWon ? AllianceProgressDisplay::earned->value_or(AllianceProgressDisplay()) : AllianceProgressDisplay();
    const double multiplier = AllianceBoostManager::AllianceMultiplier();
    // Sends nothing itself, but records a second report, whose row below picks these values by
    // name.
    Record("Alliance_Event_Fight_End",
           {{"xp", xp},
            {"times", FightTime(isWon)},
            {"result", QVA::ResultOfFight(isWon)},
            {"points", points.PointsBase},
            {"multiplier", multiplier},
            {"bonus", points.PointsBonus},
            {"total", points.Total()},
            {"others", fmt::format("{}|{}|{}", points.PointsSuperstar, multiplier, points.PointsManagerBonus)}});
}

/// Reports the start of a fight. On a map with branches, the first fight also begins a path; the player can do this
/// several times.
static void SendAllianceStart(const Report&)
{
    // The order of the reports is fixed: on the first node of a map with branches, the path and
    // the difficulty come first, then the fight in every case, and last the boosts, if any are
    // running.
    const auto way = PlayedForAlliance() ? PvEProgressionData::Of(PlayedForAlliance()) : nullptr;
    if (way && way->Episode() && way->Episode()->m_IsBranchNode && way->m_currentNodeIndex == 0) {
        Record("Alliance_Event_Path_Begin", {{"node", way->m_currentNodeIndex}});
        Record("Alliance_Event_Difficulty_Begin");
    }
    Record("Alliance_Event_Fight_Start");
    const std::vector<AllianceBoostItem> running = AllianceBoostManager::Running();
    if (running.empty()) return;
    const auto isMine = [](const AllianceBoostItem& boost) { return Backend::IsMatched(boost.m_UserName); };
    // With three running boosts, one of them the player's, and two waiting ones, the report has
    // running 3, mine 1, all 5 and isMine true, which the row turns into "Owned".
    const auto mine = std::ranges::count_if(running, isMine);
    Record("Alliance_Event_Point_Multiplier", {{"running", running.size()},
                                               {"mine", mine},
                                               {"all", running.size() + AllianceBoostManager::GetWaiting().size()},
                                               {"isMine", mine > 0}});
}

void AllianceEventReports()
{
    // Values registered here are used in the rows with an "@", after the number of their first
    // field. One value can fill several fields: "alliance" has six, a constant 0 and four more, so
    // it takes fields 0 to 10, and the rows go on at 11. Whoever changes the number of parts in a
    // value must renumber the rows that use it.
    AddValue("alliance", [] { return AllianceManager::MyClan() ? AllianceSelf() + ";0;" + AllianceStanding() : ""; });
    AddValue("allianceSelf", AllianceSelf);
    AddValue("allianceStanding", AllianceStanding);
    AddValue("allianceSince", AllianceSince);
    AddValue("allianceEvent", [] { return AllianceManager::MyClan() ? AllianceEventIds() : ""; });
    // The same form as "allianceEvent", two fields with a "|" in each, but the season's side is
    // always empty.
    AddValue("allianceEventAlone", [] {
        const EventPtr& event = PlayedForAlliance();
        return event && event->league ? event->league->id + "|;" + WithoutSemicolons(event->league->name) + "|" : "";
    });
    // Unlike the values, these two convert what the report itself brings: "source:paidFor" passes
    // the report's source through ModeOfSource().
    AddWriterOf("paidFor", ModeOfSource);
    AddWriterOf("paidWhere", WherePaid);
    AddValue("allianceDifficulty", AllianceDifficulty);
    AddValue("allianceNode", AllianceNodeType);
    AddValue("allianceRatings", AllianceRatings);
    AddValue("allianceTeam", AllianceTeam);
    AddValue("allianceFighters", FightersForAlliance<1>);
    AddValue("allianceOpponents", FightersForAlliance<2>);
    // The leader is the first fighter of side 1; without fighters, the text is empty.
    AddValue("allianceLeader", [] {
        const QVA::Fighters team = QVA::FightersOf(1);
        return team.empty() ? "" : EnumText(team.front()->m_eNames) + "|" + EnumText(team.front()->m_characterRarity);
    });
    AddValue("alliancePaths", PathsPassed);
    AddValue("hasSeasonPass", HasPass);
    AddValue("allianceEnergy", [] { return QVA::GetEneryLevel(eEnergyMode::ALLIANCE_EVENTS); });
    // The first two rows have no event name and no fields: they only start the functions that
    // record the actual reports. The names recorded there must match the first column of the rows
    // below.
    AddRows({
        {"OnAllianceFightStart", "", 0, "", Shape{"", SendAllianceStart}},
        {"OnAllianceFightEnd", "", 0, "", Shape{"isWon", TellOfAllianceFight}},
        {"Alliance_Events", "Alliance_Events", 26, "0 @alliance, 11 @allianceSince"},
        {"Alliance_Event_Enter", "Alliance_Event_Enter", 26,
         "0 @alliance, 11 @allianceSince, 12 @allianceEvent, 16 @allianceRole"},
        {"Alliance_JoinPoppup", "Join_Alliance_popup", 26, "0 choice, 5 @level"},
        {"Alliance_Event_Quit", "Alliance_Event_Quit", 26,
         "0 @alliance, 11 @allianceSince, 12 @allianceEvent, 14 @allianceDifficulty, 15 @allianceNode"},
        {"Alliance_Event_Difficulty_Begin", "Alliance_Event_Difficulty_Begin", 26,
         "0 @alliance, 11 @allianceSince, 12 @allianceEvent, 14 @allianceDifficulty, 15 'Superstar', 16 @allianceTeam, "
         "20 @manager, 21 @allianceRatings"},
        {"Alliance_Event_Path_Begin", "Alliance_Event_Path_Begin", 26,
         "0 @alliance, 11 @allianceSince, 12 @allianceEvent, 14 @allianceDifficulty, 15 node"},
        {"Alliance_Event_Fight_Start", "Alliance_Event_Fight_Start", 26,
         "0 @alliance, 11 @allianceSince, 12 @allianceEvent, 14 @allianceDifficulty, 15 @allianceNode, "
         "16 @allianceRole, 20 @manager"},
        {"Alliance_Event_Point_Multiplier", "Alliance_Event_Point_Multiplier", 26,
         "0 @allianceName, 1 @allianceTag, 2 running, 3 mine, 4 all, 5 isMine?Owned:NotOwned, 7 @hasSeasonPass, "
         "11 @allianceEvent, 13 @allianceDifficulty, 14 @allianceNode"},
        {"Alliance_Event_Fight_End", "Alliance_Event_Fight_End", 26,
         "0 @allianceSelf, 6 xp, 7 @allianceStanding, 11 @allianceNode, 12 @allianceEvent, 14 @allianceDifficulty, "
         "15 @managerWithSet, 16 @allianceFighters, 17 @allianceOpponents, 18 times, 19 result, 20 points, "
         "21 multiplier, 22 bonus, 23 total, 24 others, 25 @allianceLeader"},
        {"Alliance_Event_Path_Complete", "Alliance_Event_Path_Complete", 26,
         "0 @allianceName, 1 @allianceTag, 2 @allianceMembers, 4 @level, 5 '0', 6 @allianceStanding, "
         "11 @allianceEventAlone, 13 @allianceDifficulty, 14 @allianceNode, 15 @alliancePaths, 21 @allianceRatings",
         Shape{"", SendPath}},
        {"Alliance_Event_Point_Multiplier_Earned", "Alliance_PM_Gained", 11,
         "0 source:paidFor, 1 source:paidWhere, 2 count, 3 @level, 4 @allianceName, 5 @allianceTag, 7 @hasSeasonPass"},
    });
}
