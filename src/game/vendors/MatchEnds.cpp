// The report "Match_End" for the analytics vendor. It is sent at the end of fights, and at the end of the events,
// seasons and episodes to which they belong.
#include "backend/QV_League.h"
#include "engine/data/Text.h"
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "fight/teams/TagManager.h"
#include "game/GameManager.h"
#include "game/vendors/ZOZEvent.h"
#include "modes/events/EventManager.h"
#include "modes/events/PvEProgressionData.h"
#include "modes/story/StoryModeProgressionData.h"
#include "modes/story/StoryNames.h"
#include "modes/versus/VersusMode.h"
#include "modes/versus/VexholdProgressionData.h"
#include "roster/CharacterDetails.h"
#include "services/analytics/ReportCatalogue.h"
#include "social/season/AllianceSeason.h"

#include <fmt/format.h>

namespace {

using Place = ModeProgression::Place;
using Reports::Report;

// Every sender below fills one of these and passes it to Send. A time or score of -1 means that
// the sender has no such value; it is sent as it is, so whoever evaluates the reports has to leave
// out negative numbers.
struct End
{
    // reported as ModeParameter1 and ModeParameter2; in the story, for example, the titles of the season and the
    // episode
    std::string first, second;
    std::string type = "FightEnd";
    bool isWon = true;
    double seconds = -1.0;
    int64_t score = -1, total = -1; // score of the fight, and the sum including earlier ones
};

// Each wrestler gives four values: name, rarity, rating and current health. The wrestlers are
// joined with the same "|" as their values, so a reader has to count in fours: a team of two gives
// eight values. Without a team, the list comes from TagTeam::Characters(); a team that exists but
// is empty gives "NONE".
std::string TeamText(const Ptr<TagTeam>& team)
{
    std::vector<std::string> texts;
    for (const Ptr<CharacterDetails>& who : team ? team->m_CharDetailsList : TagTeam::Characters())
        texts.push_back(fmt::format("{}|{}|{}|{}", EnumText(who->m_eNames), EnumText(who->m_characterRarity),
                                    who->m_CharRating, who->m_CurrentHealth));
    return texts.empty() ? "NONE" : Text::Join(texts, "|");
}

// Describes only the first wrestler of the team. The side becomes part of each key: "Opponent"
// gives "Opponent_Name", "IOpponent_Rating" and "Opponent_Rarity". Without a team or wrestlers the
// keys are still sent, with "NONE" and 0, so that the report keeps the same fields.
void AddFighter(Json::Members& values, const std::string& side, const Ptr<TagTeam>& team)
{
    const bool isThere = team && !team->m_CharDetailsList.empty();
    const CharacterDetails* who = isThere ? team->m_CharDetailsList.front().Get() : nullptr;
    values.emplace_back(side + "_Name", who ? EnumText(who->m_eNames) : "NONE");
    values.emplace_back("I" + side + "_Rating", who ? static_cast<int>(who->m_CharRating) : 0);
    values.emplace_back(side + "_Rarity", who ? EnumText(who->m_characterRarity) : "NONE");
}

// All reports of "Match_End" pass through here. The mode and both teams aren't part of End but are
// read at the moment of the call, so a sender has to call this while they still belong to the
// fight.
void Send(const End& end)
{
    const TagManager& teams = TagManager::Current();
    Json::Members values{{"GameMode", EnumText(GameManager::Mode())},
                         {"ModeParameter1", end.first},
                         {"ModeParameter2", end.second},
                         {"EndType", end.type},
                         {"Result", end.isWon ? "WIN" : "LOSE"},
                         {"FightTime", end.seconds}};
    AddFighter(values, "Superstar", teams.m_playerTagTeam);
    AddFighter(values, "Opponent", teams.m_opponentTagTeam);
    values.emplace_back("PlayerTeam", TeamText(teams.m_playerTagTeam));
    values.emplace_back("OpponentTeam", TeamText(teams.m_opponentTagTeam));
    values.emplace_back("IFightScore", end.score);
    values.emplace_back("ITotalScore", end.total);
    ZOZEvent::SendEvent("Match_End", std::move(values));
}

// --- In the words of the modes

/// An end in the story, with the titles of the season and the episode.
End InStory(const Place& place)
{
    const int story = StoryModeProgressionData::Current()->StoryIndex();
    return {StoryNames::OfSeason(story, place.season), StoryNames::OfEpisode(story, place.season, place.episode)};
}

/// An end in an event or a road to glory, with the event or the road's character, and the difficulty.
End InEvent()
{
    const EventManager::EventPtr event = EventManager::Current().CurrentEvent();
    const auto way = event && event->league ? PvEProgressionData::Of(event) : nullptr;
    // Callers still send the report if there is no event, league or progress: both parameters are
    // then empty.
    if (!way) return {};
    const std::string& id = event->league->id; // for example "RTG_TITAN"
    // For "RTG_TITAN" the underscore is at 3, so the text from 4 on, "TITAN", remains. An id
    // without an underscore stays whole, because npos + 1 is 0.
    return {GameManager::Mode() == eGameMode::ROAD_TO_GLORY ? id.substr(id.find('_') + 1) : id,
            EnumText(way->GetPlace().target)};
}

// Works on its own copy and replaces only the type. Ends from the story and from events come here
// without a time or scores, so these stay at -1 and the result is a win.
void SendDifficultyEnd(End end, const char* type)
{
    end.type = type;
    Send(end);
}

void SendStoryEnd(const Report& report)
{
    const std::string part = report.Text("part");
    // Other parts of the story also arrive under this report; they match neither text and send
    // nothing.
    if (part == "Episode") SendDifficultyEnd(InStory(report.Get<Place>("place")), "Difficulty_End");
    if (part == "Episode_100") SendDifficultyEnd(InStory(report.Get<Place>("place")), "Complete_100");
}

void SendEventEnd(const Report& report)
{
    // the end of a road to glory is always reported as "Complete_100", never as the end of one difficulty
    const bool isRoad = GameManager::Mode() == eGameMode::ROAD_TO_GLORY;
    // For a road, the field "isWhole" isn't even looked up.
    const bool isWhole = isRoad || report.Find("isWhole")->IsTrue();
    if (isRoad || GameManager::Mode() == eGameMode::PVE_EVENT)
        SendDifficultyEnd(InEvent(), isWhole ? "Complete_100" : "Difficulty_End");
}

// The names come from the current event, the score from the season. The report's "total" is the
// score of this one fight, and the sum adds it to the season's score: 1000 so far and 250 now give
// 1250.
void SendAllianceFight(const Report& report)
{
    const auto season = AllianceSeason::activeSeason();
    if (!season) return;
    End end = InEvent();
    end.isWon = report.Text("result") == "Win";
    end.seconds = GameManager::m_instance->m_fightTime;
    end.score = report.Find("total")->Number();
    end.total = static_cast<int64_t>(season->Score()) + end.score;
    Send(end);
}

/// Reports a match of versus. In an event, only wins are reported.
void SendVersusMatch(const Report& report)
{
    const VersusMode& versus = VersusMode::Current();
    const bool isWon = report.Find("isWon")->IsTrue();
    if (versus.ModeEvent && !isWon) return;
    // Outside events the first parameter is the fixed text "PVP_1V1". The second is the number of
    // wins in the current streak, as text.
    End end{.first = versus.ModeEvent ? versus.ModeEvent->league->id : "PVP_1V1",
            .second = std::to_string(ModeProgression::current->GetStreak().wins),
            .isWon = isWon,
            .seconds = GameManager::m_instance->m_fightTime};
    // A lost match keeps -1 for both scores. The order of these two lines matters: in an event,
    // the event's own score must replace the sum that the win has just set.
    if (isWon) end.score = end.total = versus.ModePoints;
    if (versus.ModeEvent) end.total = static_cast<int64_t>(versus.ModeEvent->Score());
    Send(end);
}

// The second parameter packs difficulty, node and phase into one text, such as "2|5|" followed by
// the phase's name. The type is spelled "FIGHT_END" here, while other fights send "FightEnd", so a
// query over all fights needs both.
void SendCageFight(const Report& report)
{
    const auto& cage = report.Get<VexholdProgressionData>("cage");
    const Place place = cage.GetPlace();
    Send({.first = cage.Event().league->id,
          .second = fmt::format("{}|{}|{}", place.difficulty, place.node, EnumText(cage.CurrentPhase())),
          .type = "FIGHT_END",
          .isWon = report.Find("isWon")->IsTrue(),
          .seconds = GameManager::m_instance->m_fightTime,
          .score = report.Find("score")->Number(),
          .total = report.Find("total")->Number()});
}

// Marks the end of the whole event rather than of a fight, so time and scores keep their -1.
void SendCageEnd(const Report& report)
{
    Send({.first = report.Get<VexholdProgressionData>("cage").Event().league->id,
          .second = "NONE",
          .type = "VH_Complete",
          .isWon = false});
}

}

// Runs at the end of each match. Fights that are only for show are skipped. The scores stay at -1,
// since this signal brings only the time and the result.
void ZOZEvent::SendFight(double seconds, bool hasWon)
{
    using enum eGameMode;
    if (KRN::MyLevelManager && KRN::MyLevelManager->m_isForShow) return;
    const eGameMode mode = GameManager::Mode();
    const auto story = StoryModeProgressionData::Current();
    // In the story, only a missing progress stops the report, and InStory relies on this check.
    // Otherwise only the three listed modes pass; matches of other modes are reported, if at all,
    // by the listeners below.
    if (mode == STORY_MODE ? !story : mode != PVE_EVENT && mode != CAMPAIGN_EVENT && mode != ROAD_TO_GLORY) return;
    End end = mode == STORY_MODE ? InStory(story->GetPlace()) : InEvent();
    end.isWon = hasWon;
    end.seconds = seconds;
    Send(end);
}

// ZOZEvent::Start calls this behind its guard against a second start. The names must match those
// under which the modes send their reports.
void ZOZEvent::ListenToEnds()
{
    Reports::Listen("OnPVE_Part_End", SendStoryEnd);
    Reports::Listen("OnDifficultyPaid", SendEventEnd);
    Reports::Listen("Alliance_Event_Fight_End", SendAllianceFight);
    Reports::Listen("OnVersusEnded", SendVersusMatch);
    Reports::Listen("VHFightEnd", SendCageFight);
    Reports::Listen("VHResultsComplete", SendCageEnd);
}
