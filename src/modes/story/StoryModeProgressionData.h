// The player's progress through a story: seasons of episodes, each with a map at several difficulties. The main story
// never ends: after its written seasons, it generates further ones, each with a rival whom the player meets last. Tours
// can be played again and again. StoryModeManager owns all stories.
//
// MatchSetUp starts a match of the story with this object as its progression. Hurt wrestlers stay hurt until the
// episode is over.
#pragma once

#include "modes/story/MapProgression.h"
#include "modes/story/SeasonData.h"
#include "modes/story/SeasonProgressionData.h"
#include "modes/story/StoryModeRivalCacheData.h"

class MapPayments;

class StoryModeProgressionData : public MapProgression, public StatusChange
{
public:
    static constexpr int mainStory = -1; // index of the main story; those of the tours begin with 0

    /// Returns the story that the player has chosen; null if there is none.
    static std::shared_ptr<StoryModeProgressionData> Current();
    /// Makes the progress of a player who hasn't begun the story. The story must have at least one season.
    StoryModeProgressionData(int storyIndex, std::shared_ptr<SeasonDataList> story);

    // --- The player's place. m_prev...: the last finished episode, until its end was shown

    int m_currentSeasonIndex = 0;
    int m_prevSeasonIndex = 0;
    int m_prevEpisodeIndex = 0;
    int m_prevDifficultyIndex = 0;
    std::vector<SeasonProgressionData> m_seasonProgressionData; // one for each season that is defined so far
    std::string m_unreadSeasons;   // saved progress in seasons that this version's tour doesn't have
    int m_currentSeasonLength = 0; // number of episodes in the current season
    int m_totalEpisodesPlayed = 0;

    // Keys under which the RewardLedger notes the reward at the story's end, and the reward for capturing every node.
    std::string KeyOfEnd() const { return Keys() + "end"; }
    std::string KeyOfWhole() const { return Keys() + "whole"; }
    bool m_CompletionRwdGiven() const;
    bool m_Completion100RwdGiven() const;

    // --- Streaks of wins and losses

    int m_currentWinStreak = 0;
    int m_highestWinStreak = 0;
    int m_currentLosingStreak = 0;
    int m_highestLosingStreak = 0;

    // --- The season's rival. Invalid until the player has chosen one.

    SquadInfo m_currentRival;
    StoryModeRivalCacheData m_currentRivalData;

    bool CurrentRivalCharacterValid() const { return m_currentRival.Valid(); }
    /// Whether the player can choose between several rivals.
    bool CurrentRivalChoiceValid() const { return m_currentSeasonIndex > 0 && m_currentRivalData.Choices.size() > 1; }
    /// Chooses the rival by index; if there are no choices, the roster's first wrestler. The player meets the rival at
    /// the season's end.
    void AssignRivalForNewSeason(int choice);

    // --- The story's seasons and episodes

    int StoryIndex() const { return m_storyIndex; }
    bool IsTour() const { return m_storyIndex != mainStory; }
    const std::shared_ptr<SeasonDataList>& Story() const { return m_story; }
    std::shared_ptr<EpisodeData> Episode() const override
    {
        return GetEpisode(m_currentSeasonIndex, m_currentEpisodeIndex);
    }
    /// Returns the episode of this season; null if there is none.
    std::shared_ptr<EpisodeData> GetEpisode(int season, int episode) const;
    SeasonProgressionData* GetSeasonData(int season);
    const SeasonProgressionData* GetSeasonData(int season) const;
    EpisodeProgressionData* GetEpisodeData(int season, int episode);
    bool IsAllNodesCaptured() const;
    /// Whether the current season is generated for this player instead of written.
    bool IsDynamicEpisodeGenerationStarted() const;
    /// Whether fights bring experience, which is only so in written seasons.
    bool BringsExperience() const { return !IsDynamicEpisodeGenerationStarted(); }

    /// Moves the player to an episode and difficulty: in a tour to any open one, in the main story only to the next
    /// one. Returns false, without moving, for other places. A map that the player has begun continues where they left
    /// it.
    bool MoveTo(const Place& place);

    // --- Functions of MapProgression

    eGameMode Mode() const override;
    eSave Section() const override;
    using MapProgression::GetDifficultyData;
    const DifficultyProgressionData* GetDifficultyData(const Place& place) const override;
    /// Returns the node's status. In the main story, all nodes of a finished episode or season count as completed.
    eStatus GetNodeStatus(const Place& place) const override;
    bool PassNode() override;
    void ResetProgression() override;
    /// Forgets how the last episode ended, once a screen has shown it. In a tour, the episode can be played again from
    /// then on.
    void ResetProgressionPrev();

    // --- Functions of ModeProgression

    Place GetPlace() const override;
    Streak GetStreak() const override { return {m_currentWinStreak, m_currentLosingStreak}; }
    MatchOutcome HandleWin() override;
    MatchOutcome HandleLoss() override;
    Team* GetWoundedTeam() override;
    bool SparesWinners() const override { return true; }

    /// Adds what a new version of the game has written for the main story: further episodes and seasons after those
    /// that the player knows. Players who have already played beyond the written seasons continue as before.
    void AddWritten(const SeasonDataList& newer);

    // --- Saves

    std::string Pack() const;
    /// Reads the saved progress into a new object. Whatever the text contains, the player can go on afterwards.
    bool Load(const std::string& text);

private:
    std::string Keys() const { return "story/" + std::to_string(m_storyIndex) + "/"; }
    SeasonProgressionData& AddSeason();
    // where the offer that the player gets before a title match is stored: each season has its own
    std::shared_ptr<TitleMatchOfferItem>* KeptTitleOffer() override;
    friend struct PackedStoryProgress;

    SeasonProgressionData& CurrentSeason()
    {
        return m_seasonProgressionData[static_cast<size_t>(m_currentSeasonIndex)];
    }
    void CorrectPlace();
    void StandOnMap();
    void ReopenFinished();

    // Pays the rewards of a passed node, and moves the player on. Returns true while the episode continues.
    bool Advance(MapPayments& payments);
    void FinishEpisode(MapPayments& payments);
    void FinishTourEpisode(MapPayments& payments);
    void LeaveEpisode();
    void OpenFollowingEpisode();
    void OpenFollowingTourEpisode(MapPayments& payments);
    void ResetTitleFights(); // resets title fights on maps that the player has finished

    // The following functions are for the main story.
    void OpenSeason();
    void GenerateNewSeason();
    void LoadNewEpisode();
    void GenerateRivalsForNewSeason();
    void PlaceRivalAtEnd();

    const int m_storyIndex;
    std::shared_ptr<SeasonDataList> m_story;
};
