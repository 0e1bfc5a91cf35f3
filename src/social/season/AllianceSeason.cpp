#include "social/season/AllianceSeason.h"

#include "backend/LeagueSource.h"
#include "backend/ScoreNames.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "core/balancing/GameVariables.h"
#include "core/data/PackedText.h"
#include "engine/base/Rounding.h"
#include "engine/data/Text.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/flow/course/ScoreInMatch.h"
#include "fight/teams/TagManager.h"
#include "game/GameManager.h"
#include "modes/events/EventManager.h"
#include "modes/events/PvEProgressionData.h"
#include "online/Question.h"
#include "player/profile/PlayerProfileData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/managers/TeamManager.h"
#include "roster/teams/Team.h"
#include "social/alliance/AllianceManager.h"
#include "social/season/AllianceBoostManager.h"
#include "social/season/SeasonStanding.h"
#include "ui/shared/filter/CharacterFilter.h"

#include <algorithm>

using Backend = QV_AsyncMultiplayer;

static bool IsFeatured(const CharacterDetails& who)
{
    const std::shared_ptr<EventData> season = AllianceSeason::activeSeason();
    return season && season->featuredCharacter.Contains(who.m_eNames, who.m_characterRarity);
}

AllianceSeason::AllianceSeason()
{
    CharacterFilter::IsFeatured() = IsFeatured;
    m_listening.Add(ScoreInMatch::OnTryAgain, this, &AllianceSeason::SendScore);
    // After a failure, the points are sent again as soon as the servers answer anything: they wait for them only for a
    // moment after an outage.
    m_listening.Add(Backend::OnSuccessEvent, this, [this](auto&&...) { SendScore(); });
}

AllianceSeason& AllianceSeason::Current()
{
    if (auto* season = GameManager::Manager<AllianceSeason>()) return *season;
    static AllianceSeason& nobody = *new AllianceSeason;
    return nobody;
}

std::shared_ptr<EventData> AllianceSeason::activeSeason()
{
    const EventManager::Events running =
        EventManager::Current().GetEvents(eGameMode::ALLIANCE_SEASONS, QV_LeagueStatus::Started);
    return running.empty() ? nullptr : running.front();
}

std::shared_ptr<EventData> AllianceSeason::previousSeason()
{
    const auto seasons = EventManager::Current().GetEvents(eGameMode::ALLIANCE_SEASONS, QV_LeagueStatus::Completed);
    const auto last =
        std::ranges::max_element(seasons, {}, [](const auto& season) { return season->league->endTimeStamp; });
    return last == seasons.end() ? nullptr : *last;
}

// --- Points for a won fight

static float AllianceFactor() { return static_cast<float>(AllianceBoostManager::AllianceMultiplier()); }

AllianceSeason::FightPoints AllianceSeason::PointsOf(const std::shared_ptr<EventData>& event, bool isMapDone) const
{
    const std::shared_ptr<PvEProgressionData> way = PvEProgressionData::Of(event);
    const EpisodeDifficulty* map = way ? way->Episode()->GetDifficulty(way->m_currentDifficultyIndex) : nullptr;
    if (!map) return {};
    const std::shared_ptr<EventData> season = activeSeason();
    return {.base = RoundDown(AllianceFactor() * static_cast<float>(map->m_ScorePointData.MatchPoints)),
            .player = CalculatePlayerBonusPoints(),
            .superstar = season ? CalculateSuperstarBonus(*season) : 0,
            .manager = season ? CalculateManagerBonus(*season, *way->GetWoundedTeam()) : 0,
            .completion = isMapDone ? map->m_ScorePointData.CompletionPoints : 0};
}

/// Returns the sum of the bonuses for featured wrestlers. If the season features a wrestler several times, all of these
/// bonuses count.
int AllianceSeason::CalculateSuperstarBonus(const EventData& season)
{
    const Ptr<TagTeam> team = TagManager::Current().m_playerTagTeam;
    if (!team) return 0;
    int points = 0;
    for (const CharacterBonus& bonus : season.featuredCharacter.featureBonusLst)
        for (size_t i = 0; i < std::min(bonus.eCharacterLst.size(), bonus.eRarityLst.size()); ++i)
            for (const Ptr<CharacterDetails>& member : team->m_CharDetailsList)
                if (member->m_eNames == bonus.eCharacterLst[i] && member->m_characterRarity == bonus.eRarityLst[i])
                    points += bonus.BonusPoint;
    return RoundDown(AllianceFactor() * static_cast<float>(points));
}

template <class What> static int ManagerPointsOf(const std::vector<ManagerPoints<What>>& bonuses, What what)
{
    const auto bonus = std::ranges::find(bonuses, what, &ManagerPoints<What>::what);
    return bonus == bonuses.end() ? 0 : bonus->points;
}

int AllianceSeason::CalculateManagerBonus(const EventData& season, const Team& team)
{
    const std::shared_ptr<TeamManager> manager = team.GetTeamManager();
    if (!manager) return 0;
    const FeaturedManager& featured = season.featuredManager;
    return ManagerPointsOf(featured.m_ManagerBonus, manager->m_eNames) +
           ManagerPointsOf(featured.m_ManagerClassBonus, manager->m_ManagerClass) +
           ManagerPointsOf(featured.m_ManagerRankBonus, static_cast<eTeamManagerRank>(manager->m_currentRank));
}

int AllianceSeason::CalculatePlayerBonusPoints() const
{
    const AllianceEvtScoreConfig& config = GameVariables::Instance().m_AllianceEvtScoreConfig;
    return RoundDown(config.PlayerBonusStart + config.PlayerBonusIncrease * static_cast<float>(m_PlayerCompletions));
}

// --- Finished difficulties

/// Returns the index of the counter that says how often the player has finished this difficulty. Difficulties without a
/// counter of their own use that of the difficulty "epic".
size_t AllianceSeason::SlotOf(int difficulty)
{
    constexpr size_t epic = 4;
    const auto slot = static_cast<size_t>(difficulty);
    return slot < difficulties ? slot : epic;
}

void AllianceSeason::IncreasePlayerBonus(int difficulty)
{
    if (!activeSeason()) return;
    UpdateSeason();
    ++m_PlayerCompletions;
    if (static_cast<size_t>(difficulty) < difficulties) ++m_completions[SlotOf(difficulty)];
    PlayerSaveData::MarkDirty(eSave::PROGRESSION);
}

float AllianceSeason::CalculateOpponentMultiplier(int difficulty) const
{
    return GameVariables::Instance().m_AllianceEvtScoreConfig.StrengthOf(SlotOf(difficulty),
                                                                         GetCompletions(difficulty));
}

float AllianceSeason::CalculateDifficultyDisplay(int difficulty) const
{
    return GameVariables::Instance().m_AllianceEvtScoreConfig.ShownStrength(GetCompletions(difficulty));
}

// --- The player's points

static constexpr const char* leagueEnd = ":"; // stands between the league and the alliance in the saved text

/// Follows the running season. For a new season or another alliance, the player starts at 0 points. The points that
/// belong to an earlier season or alliance are kept, in case the player returns to the alliance, or a short season runs
/// in the middle of a long one.
void AllianceSeason::UpdateSeason()
{
    const std::shared_ptr<EventData> season = activeSeason();
    const auto clan = AllianceManager::MyClan();
    const std::string alliance = clan ? clan->id : std::string();
    if (!season || (season->league->id == leagueID && alliance == clanID)) return;
    m_left[leagueID + leagueEnd + clanID] = m_score;
    if (season->league->id != leagueID) {
        ResetCompletions();
        std::erase_if(m_left, [](const auto& left) {
            return !EventManager::Current().IsRunning(Text::Split(left.first, leagueEnd).front());
        });
    }
    leagueID = season->league->id;
    const auto& boards = season->league->leaderboardConfigs; // empty if the server has removed the leaderboards
    leaderBoardID = boards.empty() ? std::string() : boards.front().id;
    clanID = alliance;
    m_score = m_told = m_left[leagueID + leagueEnd + alliance];
    m_rank = 0;
}

int64_t AllianceSeason::Score() const
{
    const std::shared_ptr<EventData> season = activeSeason();
    const auto clan = AllianceManager::MyClan();
    return season && clan && season->league->id == leagueID && clan->id == clanID ? m_score : 0;
}

void AllianceSeason::UpdateSeasonsEvent(int totalPoints)
{
    const std::shared_ptr<EventData> season = activeSeason();
    const bool isTooMuch = season && season->maxDeltaScore > 0.0 && season->maxDeltaScore < totalPoints;
    if (!season || !AllianceManager::MyClan() || totalPoints < 1 || isTooMuch) return;
    UpdateSeason();
    EventManager::Current().SelectEvent(season); // joins the season, since only participants get its rewards
    m_score += totalPoints;
    PlayerSaveData::MarkDirty(eSave::PROGRESSION);
    SendScore();
}

bool AllianceSeason::HasUnsentPoints(const std::string& league) const
{
    const auto clan = AllianceManager::MyClan();
    return m_told != m_score && league == leagueID && clan && clan->id == clanID;
}

/// Sends the player's total rather than single results, so that lost requests do no harm and nothing counts twice.
void AllianceSeason::SendScore()
{
    if (m_isTelling || !HasUnsentPoints(leagueID) || !Backend::IsInitialized()) return;
    using enum ScoreInMatch::State;
    m_isTelling = true;
    ScoreInMatch::state = OnItsWay;
    const auto end = [this, league = leagueID, clan = clanID, told = m_score](const QV_ProfileScores* scores) {
        m_isTelling = false;
        ScoreInMatch::state = scores ? Told : Failed;
        if (!scores || league != leagueID || clan != clanID) return;
        if (auto* profile = GameManager::Manager<PlayerProfileData>()) {
            profile->AllianceLoyaltyEarnedForAlliance += told - m_told;
            PlayerSaveData::RefreshProfile();
        }
        m_told = told;
        PlayerSaveData::MarkDirty(eSave::PROGRESSION);
        // asks for the alliance's new standing, from which the results of the next fight start
        SeasonStanding::RequestStanding(activeSeason(), {});
        LeagueSource::Current().NotifyMembers(league);
        SendScore();
    };
    Question::Ask(
        Backend::OnUpdateProfileScoresSuccessEvent,
        [this](Backend& backend, Question::Tag tag) {
            backend.UpdateProfileScores(Backend::userName, {{ScoreNames::loyalty, std::to_string(m_score)}}, leagueID,
                                        tag);
        },
        Bind(this, end), true);
}

// --- Saves

void AllianceSeason::Pack(PackedText& f)
{
    enum
    {
        Easy,
        Medium,
        Hard,
        Insane,
        Epic,
        Legendary,
        Undisputed
    };
    f(leagueID);
    f(leaderBoardID);
    f(m_score, 0);
    f(m_rank, 0);
    f(m_PlayerCompletions, 0);
    for (const int early : {Easy, Medium, Hard}) f(m_completions[static_cast<size_t>(early)], 0);
    f(clanID);
    for (const int late : {Insane, Epic, Legendary, Undisputed}) f(m_completions[static_cast<size_t>(late)], 0);
    f(m_told, 0);
    const auto packLeft = [this] {
        std::string text;
        for (const auto& [left, score] : m_left) text += left + "=" + std::to_string(score) + ",";
        return text;
    };
    const auto loadLeft = [this](const std::string& text) {
        for (const std::string& entry : Text::SplitWithoutEmpty(text, ","))
            if (const std::vector<std::string> parts = Text::Split(entry, "="); parts.size() == 2) {
                // older saves had no league here, since all entries were of the current season
                const bool isOlder = !Text::Contains(parts[0], leagueEnd);
                m_left[isOlder ? leagueID + leagueEnd + parts[0] : parts[0]] = Text::ToInt64(parts[1]).value_or(0);
            }
    };
    f.Part(packLeft, loadLeft);
    f.SkipField(); // skips the empty part after the text's last separator
}

static constexpr std::string_view seasonFieldEnd = "AL;";

std::string AllianceSeason::Pack() const { return PackedText::Write(seasonFieldEnd, *this); }
void AllianceSeason::Load(const std::string& text)
{
    if (!text.empty()) PackedText::Read(text, seasonFieldEnd, *this);
}
