// Fields about the player's place in the current mode. Rows of the catalogue name them, for example "@storyPlace".
#include "backend/QV_League.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/kinds/eMyButton.h"
#include "game/GameManager.h"
#include "game/kinds/eVersusMode.h"
#include "game/reports/fields/ModeFields.h"
#include "modes/events/CampaignEventProgressionData.h"
#include "modes/events/EventManager.h"
#include "modes/story/StoryModeManager.h"
#include "modes/versus/VersusMode.h"
#include "player/PlayerData.h"
#include "services/analytics/ReportCatalogue.h"
#include "social/season/AllianceSeason.h"

#include <fmt/format.h>

using Place = ModeProgression::Place;
using EventPtr = std::shared_ptr<EventData>;

// Writes the player's place in the current mode as text for analytics. GetCurrentModeStatus picks
// a function by the game's mode, and ModeReports offers the results to the rows. Functions for
// stories and events take the place that they are given, or else the one from the player's
// progress, and return an empty text without progress. For details, DetailsAt goes from the
// episode through the difficulty to the node, and GetNodeDetails describes the node with its
// fights. FightAt gives an empty text for a fight that the node doesn't have.
static std::string FightAt(const EpisodeNode& node, size_t fight)
{
    return fight < node.m_nodeFightList.size() ? EnumText(node.m_nodeFightList[fight].m_fightType) : "";
}

// Writes the node's kind and then its fights, or NONE for kinds that have no fight. A choice node
// has two fights; if the second is missing, the text ends with a bar, so the number of parts stays
// the same.
std::string QVA::GetNodeDetails(const EpisodeNode& node)
{
    using enum eNodeType;
    const std::string kind = EnumText(node.m_nodeType);
    switch (node.m_nodeType) {
    case REWARD_ONLY:
    case REWARD_BOX:
    case PLACEMENT_NODE:
        return kind + "|NONE";
    case GATE_NODE:
    case EMPTY_NODE:
        // Gates are written as empty nodes, so the two can't be told apart in the reports.
        return "EMPTY_NODE|NONE";
    case FIGHT_REWARD:
    case ALLIANCE_COOP_NODE:
        return kind + "|" + FightAt(node, 0);
    case CHOICE_NODE:
        return kind + "|" + FightAt(node, 0) + "|" + FightAt(node, 1);
    default:
        return {};
    }
}

// An episode, difficulty or node that isn't found ends the search with an empty text, so callers
// can pass a null episode.
static std::string DetailsAt(const std::shared_ptr<EpisodeData>& episode, const Place& place)
{
    EpisodeDifficulty* map = episode ? episode->GetDifficulty(place.difficulty) : nullptr;
    const EpisodeNode* node = map ? map->GetNode(place.node) : nullptr;
    return node ? QVA::GetNodeDetails(*node) : "";
}

static std::string NameOfDifficulty(int difficulty) { return EnumText(static_cast<eDifficulty>(difficulty)); }

std::string QVA::GetStoryModeStatus(Form form, const Where& where)
{
    const auto story = StoryModeProgressionData::Current();
    if (!story) return {};
    // A place from the caller wins over the player's own, which allows reports about a node that
    // the player isn't at.
    const Place place = where.value_or(story->GetPlace());
    // On a tour, story 2, act 1, episode 3 and node 4 give T2_ACT1_EP3_NODE4. In season 1 of the
    // ordinary story, the same node is SEO1_EP3_NODE4.
    const std::string season = story->IsTour() ? fmt::format("T{}_ACT{}", story->StoryIndex(), place.season)
                                               : fmt::format("SEO{}", place.season);
    const std::string position = fmt::format("{}_EP{}_NODE{}", season, place.episode, place.node);
    const std::string difficulty = NameOfDifficulty(place.difficulty);
    // The short form returns before the episode is looked up, as it has no details of the node.
    if (form == Form::Short) return position + "_" + difficulty;
    return position + "|" + difficulty + "|" + DetailsAt(story->GetEpisode(place.season, place.episode), place);
}

/// The player's progress on the event's map; null if there is none.
static std::shared_ptr<PvEProgressionData> WayThrough(const EventPtr& event)
{
    // The league is tested here, so callers that get progress may use event->league without a test
    // of their own. Progress with no difficulty selected counts as none.
    const auto way = event && event->league ? PvEProgressionData::Of(event) : nullptr;
    return way && way->m_currentDifficultyIndex != PvEProgressionData::none ? way : nullptr;
}

std::string QVA::GetPvEEventModeStatus(Form form, const Where& where)
{
    const EventPtr event = EventManager::Current().CurrentEvent();
    const auto way = WayThrough(event);
    if (!way) return {};
    const Place place = where.value_or(way->GetPlace());
    // Semicolons separate fields, so one inside a league's name would move all the fields after
    // it.
    const std::string position =
        fmt::format("EV{}_{}_NODE{}", event->league->id, Reports::WithoutSemicolons(event->league->name), place.node);
    const std::string target = EnumText(place.target);
    if (form == Form::Short) return position + "_" + target;
    // The episode is the one from the player's progress. A place from the caller chooses only the
    // difficulty and node within it.
    return position + "|" + target + "|" + DetailsAt(way->Episode(), place) + "|NO CONDITION";
}

std::string QVA::GetCampaignModeStatus(const Where& where)
{
    const EventPtr event = EventManager::EventBeingPlayed(eGameMode::CAMPAIGN_EVENT);
    const auto campaign = event && event->league ? CampaignEventProgressionData::Of(event) : nullptr;
    if (!campaign || campaign->m_currentDifficultyIndex == PvEProgressionData::none) return {};
    const Place place = where.value_or(campaign->GetPlace());
    // The chapter comes from the caller's place if there is one, but otherwise from the progress
    // itself and not from its GetPlace.
    const int chapter = where ? place.episode : campaign->m_currentEpisodeIndex;
    // Chapter is called only for an index within the list. With 3 chapters, index 3 is written as
    // the number 3, is cast to a difficulty for the target, and has no details.
    const bool isWritten = chapter >= 0 && chapter < static_cast<int>(campaign->m_episodes.size());
    const std::string chapterName =
        isWritten ? EnumText(campaign->Chapter(chapter).m_difficulty) : std::to_string(chapter);
    const auto target = isWritten ? campaign->GetChapterDifficulty(chapter) : static_cast<eDifficulty>(chapter);
    const auto episode = isWritten ? campaign->Chapter(chapter).m_CampaignDiffEpisodeData : nullptr;
    return fmt::format("CampaignID{}_{}_Difficulty{}_EventID{}_NODEx{}|{}|{}", event->league->id,
                       Reports::WithoutSemicolons(event->league->name), chapterName, place.difficulty, place.node,
                       EnumText(target), DetailsAt(episode, place));
}

std::string QVA::GetAllianceEventModeStatus(const Where& where)
{
    const EventPtr event = EventManager::EventBeingPlayed(eGameMode::ALLIANCE_EVENT);
    const EventPtr season = AllianceSeason::activeSeason();
    const auto way = event && event->league ? PvEProgressionData::Of(event) : nullptr;
    // The text has the ids of two leagues, the season's and the event's, so both must exist.
    if (!way || !season || !season->league) return {};
    const Place place = where.value_or(way->GetPlace());
    return fmt::format("AL_{}_EV_{}_NODE{}_{}", season->league->id, event->league->id, place.node,
                       EnumText(place.target));
}

std::string QVA::GetPVPModeStatus(Form form, eVersusMode mode)
{
    const char between = form == Form::Full ? '|' : '_';
    // The session count is written less one: a stored 5 becomes 4.
    const int sessions = PlayerData::Current().m_sessionCount - 1;
    const EventPtr event = EventManager::Current().CurrentEvent();
    // Without a league, the tag text ends with its separator, and the other two kinds of match
    // don't use this at all.
    const std::string league = event && event->league ? event->league->id : "";
    switch (mode) {
    case eVersusMode::SINGLE:
        // Placeholder 0 is the separator and is used more than once, hence the numbers. With 4
        // sessions and 7 fights, the full form is SINGLE|4|7|1V1 and the short one SINGLE|4_7_1V1;
        // the first bar is the same in both.
        return fmt::format("SINGLE|{1}{0}{2}{0}1V1", between, sessions, versusFights.single);
    case eVersusMode::TAG:
        return fmt::format("TAG|{1}{0}Tag{0}{2}", between, versusFights.tag, league);
    case eVersusMode::RIVALS:
        return fmt::format("RIVALS|{1}{0}{2}", between, sessions, versusFights.rivals);
    default:
        return {};
    }
}

std::string QVA::GetRTGEventParamer(bool triggerFighEnd)
{
    const EventPtr event = EventManager::EventBeingPlayed(eGameMode::ROAD_TO_GLORY);
    const auto way = event ? PvEProgressionData::Of(event) : nullptr;
    const auto episode = way ? way->Episode() : nullptr;
    // An episode can exist only if the event does, so the event's league may be read after the
    // first test.
    if (!episode || !event->league) return {};
    const Place place = way->GetPlace();
    // the wrestler's name in an id such as "RTG_TITAN"
    const std::string who = event->league->id.substr(event->league->id.find('_') + 1);
    // The name begins after the first underscore: "RTG_TITAN" has it at 3, so the text from 4 on
    // is TITAN. In an id without an underscore, npos + 1 wraps to 0 and the whole id is used.
    const std::string road = fmt::format("RTG|{}|{}", EnumText(place.target), who);
    if (!triggerFighEnd) return road;
    EpisodeDifficulty* map = episode->GetDifficulty(place.difficulty);
    const EpisodeNode* node = map ? map->GetNode(place.node) : nullptr;
    const bool isAsked = node && !node->m_exitEligibility.winMoveType2.empty();
    // Only the first move of the list is reported, even if the node asks for several.
    return road + "|" + (isAsked ? EnumText(node->m_exitEligibility.winMoveType2.front()) : "NO CONDITION");
}

// The name of the mode is added only for the story and for PVE_EVENT. The other modes return their
// text as it is, whatever withName says.
std::string QVA::GetCurrentModeStatus(Form form, bool withName)
{
    const eGameMode mode = GameManager::Mode();
    const std::string name = withName ? EnumText(mode) + "|" : "";
    switch (mode) {
    case eGameMode::NONE:
        return "NONE";
    case eGameMode::STORY_MODE:
        return name + GetStoryModeStatus(form);
    case eGameMode::PVE_EVENT: {
        const std::string status = GetPvEEventModeStatus(form);
        // Without this test, an event with no progress would be reported as a name and a bar with
        // nothing after them.
        return status.empty() ? "" : name + status;
    }
    case eGameMode::CAMPAIGN_EVENT:
        return GetCampaignModeStatus();
    case eGameMode::ALLIANCE_EVENT:
        return GetAllianceEventModeStatus();
    case eGameMode::ROAD_TO_GLORY:
        return GetRTGEventParamer(false);
    default:
        // Modes without a case of their own are treated as versus matches, and an unknown versus
        // mode gives an empty text.
        return GetPVPModeStatus(form, VersusMode::Current().Mode);
    }
}

void ModeReports()
{
    using namespace Reports;
    using enum QVA::Form;
    AddValue("mode", [] { return EnumText(GameManager::Mode()); });
    // Leaves the mode's name out because the row "OnMatchEnd" writes "@mode|@modePlace" and would
    // otherwise have it twice.
    AddValue("modePlace", [] { return QVA::GetCurrentModeStatus(Full, false); });
    AddValue("modeNamePlace", [] { return QVA::GetCurrentModeStatus(Full, true); });
    AddValue("storyPlace", [] { return QVA::GetStoryModeStatus(Full); });
    AddValue("eventPlace", [] { return QVA::GetPvEEventModeStatus(Full); });
    AddValue("eventPlaceShort", [] { return QVA::GetPvEEventModeStatus(Short); });
    AddValue("campaignPlace", [] { return QVA::GetCampaignModeStatus(); });
}
