// What happens when the player passes a node: its reward is paid, and the next nodes open. At the end of an episode, a
// season or a story, there is a further reward.
#include "engine/data/Texts.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/FightBase.h"
#include "game/GameManager.h"
#include "items/ItemNames.h"
#include "modes/story/MapPayments.h"
#include "modes/story/StoryModeManager.h"
#include "player/save/PlayerSaveData.h"
#include "roster/teams/Team.h"
#include "services/analytics/Reports.h"
#include "ui/framework/PanelNotification.h"

#include <algorithm>

static constexpr const char* source = "REWARD_STORY";

/// Reports the reward for the end of `part`: an episode, a season, an act of a tour, or the whole story.
static void ReportEndReward(const char* part, const Reward& reward, const ModeProgression::Place& place)
{
    // This list only serves the two reports; the callers pay the reward themselves. An empty
    // reward is reported too.
    const MapPayments::Rewards rewards = Utility::GenerateValidRewardList(reward.m_ItemList, 1.0f);
    Reports::Record("OnPVE_Part_Reward", {{"part", part}, {"place", place}, {"rewards", rewards}});
    Reports::Record("OnPVE_Part_End", {{"part", part}, {"place", place}, {"rewards", rewards}});
}

/// Tells the player that the prizes for beating the season's rival wait in the last episode. Called if the player has
/// beaten the rival in an earlier fight.
static void ShowWhereRivalWaits(int lastEpisode)
{
    constexpr float toRead = 4.0f;
    constexpr int important = 6;
    // The season's length doubles as the number of its last episode, since episodes are shown from
    // 1: with five episodes, the last has index 4 and is shown as 5.
    PanelNotification::AddMessage("Rival", Texts::Get("k_POP_RIVAL"), Texts::Format("k_STORY_RIVAL_AGAIN", lastEpisode),
                                  toRead, important);
}

// Counts the win, then handles the kind of fight, then lets Advance pay for the node. The rival
// must be compared before Advance: at the end of a season, Advance clears m_currentRival and sets
// the length of the next season.
MatchOutcome StoryModeProgressionData::HandleWin()
{
    MapPayments payments(*this, source);
    // The streak grows before the comparison, so a fifth win in a row lifts a record of 4 to 5.
    m_highestWinStreak = std::max(m_highestWinStreak, ++m_currentWinStreak);
    m_currentLosingStreak = 0;
    const FightBase* fight = GameManager::CurrentFight();
    if (fight && FightBase::GetFightTitle(fight->m_fightType))
        payments.GiveBelt();
    else if (fight && m_currentSeasonIndex > 0 && !IsTour() &&
             std::ranges::find(fight->m_oppList, m_currentRival.ID, &OpponentData::m_eName) != fight->m_oppList.end())
        ShowWhereRivalWaits(m_currentSeasonLength);
    Advance(payments);
    // Read after Advance, which makes its payments through the same object.
    MatchOutcome outcome = payments.Outcome();
    outcome.isUrgent = true;
    return outcome;
}

// A loss only changes the streaks. The player's place stays as it is, and the outcome is empty.
MatchOutcome StoryModeProgressionData::HandleLoss()
{
    m_currentWinStreak = 0;
    m_highestLosingStreak = std::max(m_highestLosingStreak, ++m_currentLosingStreak);
    return {};
}

// Passes the node as a win does, through Advance, but leaves the streaks alone and gives no belt.
bool StoryModeProgressionData::PassNode()
{
    MapPayments payments(*this, source);
    const bool goesOn = Advance(payments);
    PlayerSaveData::MarkDirty(Section() | eSave::MY_PLAYER);
    return goesOn;
}

// When PayAndGoOn returns false, the episode is over, and one of the two finishing functions pays
// its end reward and moves the place on. After that, the current indexes no longer name the
// episode that was just played.
bool StoryModeProgressionData::Advance(MapPayments& payments)
{
    if (PayAndGoOn(payments)) return true;
    if (IsTour())
        FinishTourEpisode(payments);
    else
        FinishEpisode(payments);
    // Reached only at the end of an episode, so wrestlers stay hurt from node to node until then.
    GetWoundedTeam()->ResetCharacters();
    return false;
}

// --- The end of an episode

void StoryModeProgressionData::FinishEpisode(MapPayments& payments)
{
    // Everything up to OpenFollowingEpisode needs the current indexes to name the finished
    // episode: its reward, its map and the place in the report. OpenFollowingEpisode must
    // therefore stay last.
    const std::shared_ptr<EpisodeData> episode = Episode();
    Reward reward = episode->GetDifficulty(m_currentDifficultyIndex)->m_difficultyReward;
    const bool isLast = m_currentEpisodeIndex + 1 == m_currentSeasonLength;
    const Reward* ofRival = isLast ? m_currentRivalData.GetReward(m_currentRival.ID) : nullptr;
    // PlaceRivalAtEnd has added the rival's reward to that of a written season's last episode. It
    // is taken out of this copy and paid separately below, under its own title, so the player
    // doesn't get it twice. The episode's own reward stays unchanged.
    if (ofRival) reward.RemoveReward(*ofRival);
    const bool isFirstSeason = m_currentSeasonIndex == 0;
    // Only the first and the last episode of season 0 are reported here. If one episode is both,
    // it counts as "Season1".
    if (isFirstSeason && (isLast || m_currentEpisodeIndex == 0)) {
        const MapPayments::Rewards rewards = Utility::GenerateValidRewardList(reward.m_ItemList, 1.0f);
        Reports::Record("On_FTUE_Episode1_Complete", {{"part", isLast ? "Season1" : "Episode1"}, {"rewards", rewards}});
    }
    payments.Pay(reward);
    if (ofRival) payments.Pay(*ofRival, Texts::Get("k_STORY_SEASON_RIVAL_REWARDS"));
    ReportEndReward(isLast ? "Season" : "Episode", reward, GetPlace());
    ++CurrentMap()->m_replayIterationIndex;
    CurrentMap()->FinishPath();
    episode->ResetUserChosenEnhancement();
    OpenFollowingEpisode();
}

void StoryModeProgressionData::FinishTourEpisode(MapPayments& payments)
{
    const std::shared_ptr<EpisodeData> episode = Episode();
    const EpisodeDifficulty& written = *episode->GetDifficulty(m_currentDifficultyIndex);
    DifficultyProgressionData& map = *CurrentMap();
    // Taken before FinishPath, to tell whether earlier passes had already captured every node.
    const bool wasWhole = map.IsAllNodesCaptured();
    // On a map that was cleared before, Pay isn't even called, and the report below gets an empty
    // reward. This has to be asked before FinishPath as well.
    const bool isPaid = !map.IsCleared() && payments.Pay(written.m_difficultyReward);
    ReportEndReward("Episode", isPaid ? written.m_difficultyReward : Reward(), GetPlace());
    payments.PayBoxes(map.m_currentPath);
    ++map.m_replayIterationIndex;
    map.FinishPath();
    // On a map without branches, the first pass captures all nodes, and has a reward of its own. So the reward for
    // completion is paid for the second pass there.
    const bool isWhole = episode->m_IsBranchNode ? map.IsAllNodesCaptured() : wasWhole;
    // Without branches, wasWhole is false on the first pass, so nothing is paid here; on the
    // second it is true, and PayOnce is called with the map's key.
    if (isWhole && payments.PayOnce(map.KeyOfWhole(), written.m_completionReward,
                                    Texts::Get("k_POP_EPISODE_REWARDS_COMPLETION_TITLE")))
        ReportEndReward("Episode_100", written.m_completionReward, GetPlace());
    episode->ResetUserChosenEnhancement();
    OpenFollowingTourEpisode(payments);
}

// --- Opening what comes next

void StoryModeProgressionData::LeaveEpisode()
{
    // The status and OnEpisodeCompleted come before the index moves on, while it still names the
    // finished episode. Finishing episode 2 leaves m_prevEpisodeIndex at 2 and
    // m_currentEpisodeIndex at 3. That may be past the season's end, which the callers must then
    // handle.
    GetEpisodeData(m_currentSeasonIndex, m_currentEpisodeIndex)->SetStatus(eStatus::COMPLETED);
    OnEpisodeCompleted(*this);
    m_prevSeasonIndex = m_currentSeasonIndex;
    m_prevEpisodeIndex = m_currentEpisodeIndex++;
    m_prevDifficultyIndex = m_currentDifficultyIndex;
    m_currentNodeIndex = 0;
    ++m_totalEpisodesPlayed;
}

void StoryModeProgressionData::OpenFollowingEpisode()
{
    LeaveEpisode();
    if (m_currentEpisodeIndex < m_currentSeasonLength) {
        // Generated seasons get their episodes one at a time, when the player reaches them.
        if (!CurrentSeason().GetEpisodeData(m_currentEpisodeIndex)) LoadNewEpisode();
        CurrentSeason().GetEpisodeData(m_currentEpisodeIndex)->SetStatus(eStatus::UNLOCKED);
    } else {
        CurrentSeason().SetStatus(eStatus::COMPLETED);
        ++m_currentSeasonIndex;
        // Both indexes must be set before OpenSeason: it looks up the season by the one, and a
        // generated season's LoadNewEpisode tells from the other that this is the first episode.
        m_currentEpisodeIndex = 0;
        OpenSeason();
    }
    if (!CurrentMap()) m_currentDifficultyIndex = 0; // the new episode may not have this difficulty
}

void StoryModeProgressionData::OpenFollowingTourEpisode(MapPayments& payments)
{
    // Kept for the reports, because LeaveEpisode changes the place.
    const Place finished = GetPlace();
    LeaveEpisode();
    // Stays bound to the finished season, even when m_currentSeasonIndex moves on below.
    SeasonProgressionData& season = CurrentSeason();
    const SeasonData& written = *m_story->GetSeason(m_currentSeasonIndex);
    const bool isWhole = season.IsAllNodesCaptured(), isStoryWhole = IsAllNodesCaptured();
    if (isWhole && payments.PayOnce(season.KeyOfWhole(), written.m_completionReward100,
                                    Texts::Get("k_POP_SEASON_REWARDS_COMPLETION_TITLE")))
        ReportEndReward("Act_100", written.m_completionReward100, finished);
    if (isStoryWhole && payments.PayOnce(KeyOfWhole(), m_story->m_completionReward100,
                                         Texts::Get("k_POP_SEASON_REWARDS_COMPLETION_TITLE_TOUR")))
        ReportEndReward("Tour_100", m_story->m_completionReward100, finished);
    if (EpisodeProgressionData* next = season.GetEpisodeData(m_currentEpisodeIndex)) {
        next->SetStatus(eStatus::UNLOCKED);
    } else {
        season.SetStatus(eStatus::COMPLETED);
        m_currentEpisodeIndex = 0;
        // A season with all nodes captured is only considered for the reward above, not for this
        // one. The tour's end reward follows the same rule.
        if (!isWhole && payments.PayOnce(season.KeyOfEnd(), written.m_completionReward,
                                         Texts::Format("k_STORY_COMPLETE_SEASON", season.m_id + 1)))
            ReportEndReward("Act", written.m_completionReward, finished);
        if (GetSeasonData(m_currentSeasonIndex + 1)) {
            ++m_currentSeasonIndex;
            CurrentSeason().SetStatus(eStatus::UNLOCKED);
        } else {
            if (!isStoryWhole && payments.PayOnce(KeyOfEnd(), m_story->m_completionReward,
                                                  Texts::Format("k_STORY_COMPLETE_TOUR", m_storyIndex + 1)))
                ReportEndReward("Tour", m_story->m_completionReward, finished);
            // After the last season there is nowhere further to go, so the player stands at
            // episode 0 of that same season.
            StoryModeManager::Current().UnlockNextStory();
        }
        m_currentSeasonLength = static_cast<int>(CurrentSeason().m_episodes.size());
    }
    if (!CurrentMap()) m_currentDifficultyIndex = 0; // the new episode may not have this difficulty
}

void StoryModeProgressionData::ResetProgressionPrev()
{
    const EpisodeProgressionData* finished = GetEpisodeData(m_prevSeasonIndex, m_prevEpisodeIndex);
    if (IsTour() && finished && finished->m_status == eStatus::COMPLETED) {
        ReopenFinished();
        StandOnMap();
    }
    // Equal indexes mean that no finished episode waits to be shown. They are set before the loop,
    // so that they don't name an episode which it removes.
    m_prevSeasonIndex = m_currentSeasonIndex;
    m_prevEpisodeIndex = m_currentEpisodeIndex;
    m_prevDifficultyIndex = m_currentDifficultyIndex;
    for (int season = 0; season < m_currentSeasonIndex && !IsTour(); ++season) {
        // removes the episodes of a finished season, since the main story never returns to it
        m_story->m_seasons[static_cast<size_t>(season)]->m_episodeData.clear();
        // The season's own entry stays, since seasons are found by their index.
        GetSeasonData(season)->m_episodes.clear();
    }
}

// The progress records tell which maps are cleared, but the fights are reset in the story's data,
// found by the same ids. Maps not yet cleared keep their title fights as they are.
void StoryModeProgressionData::ResetTitleFights()
{
    for (const SeasonProgressionData& season : m_seasonProgressionData)
        for (const EpisodeProgressionData& episode : season.m_episodes)
            for (const DifficultyProgressionData& map : episode.m_difficultyProgressionData)
                if (map.IsCleared()) GetEpisode(season.m_id, episode.m_id)->GetDifficulty(map.m_id)->ResetTitleFights();
}
