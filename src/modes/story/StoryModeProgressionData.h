// The player's way through a story: seasons of episodes, each with a map at several difficulties. The main story never
// ends: after its written seasons it makes further ones, each with a rival whom the player meets last. Tours are played
// again and again. StoryModeManager owns them all.
//
// A match of it goes into the ring by MatchSetUp with this as its progression; whoever was hurt stays so until the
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
    static constexpr int mainStory = -1; // tours count from 0 on

    /// The story that the player has chosen. Null where there is none to be told.
    static std::shared_ptr<StoryModeProgressionData> Current();
    /// Before its first step. A story has at least one season.
    StoryModeProgressionData(int storyIndex, std::shared_ptr<SeasonDataList> story);

    // --- Where he stands. The previous place is that of the last finished episode, until its end has been told.

    int m_currentSeasonIndex = 0;
    int m_prevSeasonIndex = 0;
    int m_prevEpisodeIndex = 0;
    int m_prevDifficultyIndex = 0;
    std::vector<SeasonProgressionData> m_seasonProgressionData; // one for each season that is written by now
    std::string m_unreadSeasons;                                // further ones than a tour has today
    int m_currentSeasonLength = 0;                              // in episodes
    int m_totalEpisodesPlayed = 0;

    // What the ledger knows of it: the reward for its end, and for all of it.
    std::string KeyOfEnd() const { return Keys() + "end"; }
    std::string KeyOfWhole() const { return Keys() + "whole"; }
    bool m_CompletionRwdGiven() const;
    bool m_Completion100RwdGiven() const;

    // --- Fights in a row

    int m_currentWinStreak = 0;
    int m_highestWinStreak = 0;
    int m_currentLosingStreak = 0;
    int m_highestLosingStreak = 0;

    // --- The season's rival. Nobody where he hasn't been chosen yet.

    SquadInfo m_currentRival;
    StoryModeRivalCacheData m_currentRivalData;

    bool CurrentRivalCharacterValid() const { return m_currentRival.Valid(); }
    /// Whether there are several to choose from.
    bool CurrentRivalChoiceValid() const { return m_currentSeasonIndex > 0 && m_currentRivalData.Choices.size() > 1; }
    /// By his place among them; the roster's first one where there is nobody. He waits at the season's end.
    void AssignRivalForNewSeason(int choice);

    // --- What is told

    int StoryIndex() const { return m_storyIndex; }
    bool IsTour() const { return m_storyIndex != mainStory; }
    const std::shared_ptr<SeasonDataList>& Story() const { return m_story; }
    std::shared_ptr<EpisodeData> Episode() const override
    {
        return GetEpisode(m_currentSeasonIndex, m_currentEpisodeIndex);
    }
    /// Null where there is none.
    std::shared_ptr<EpisodeData> GetEpisode(int season, int episode) const;
    SeasonProgressionData* GetSeasonData(int season);
    const SeasonProgressionData* GetSeasonData(int season) const;
    EpisodeProgressionData* GetEpisodeData(int season, int episode);
    bool IsAllNodesCaptured() const;
    /// The current season isn't written, but made for this player.
    bool IsDynamicEpisodeGenerationStarted() const;
    /// Such seasons leave his level as it is.
    bool BringsExperience() const { return !IsDynamicEpisodeGenerationStarted(); }

    /// He chooses an episode and its difficulty: in a tour any that is open, in the main story only the next one.
    /// False, and he stays, elsewhere. A map that he has begun goes on where he left it.
    bool GoTo(const Place& place);

    // --- As a mode with maps

    eGameMode Mode() const override;
    eSave Section() const override;
    using MapProgression::GetDifficultyData;
    const DifficultyProgressionData* GetDifficultyData(const Place& place) const override;
    /// In the main story, all of a finished episode is done.
    eStatus GetNodeStatus(const Place& place) const override;
    bool PassNode() override;
    void ResetProgression() override;
    /// The screen has told how the last episode ended. In a tour it can be played again from now on.
    void ResetProgressionPrev();

    // --- As the progression of a match

    Place GetPlace() const override;
    Streak GetStreak() const override { return {m_currentWinStreak, m_currentLosingStreak}; }
    MatchOutcome HandleWin() override;
    MatchOutcome HandleLoss() override;
    Team* GetWoundedTeam() override;
    bool SparesWinners() const override { return true; }

    /// A new version may tell more of the main story: episodes after the last season that he knew, and further seasons.
    /// Whoever is past that goes on as he was.
    void AddWritten(const SeasonDataList& newer);

    // --- Saves

    std::string Pack() const;
    /// Into a record before its first step. Wherever the text leads, the player can go on from there.
    bool Load(const std::string& text);

private:
    std::string Keys() const { return "story/" + std::to_string(m_storyIndex) + "/"; }
    SeasonProgressionData& AddSeason();
    std::shared_ptr<TitleMatchOfferItem>* KeptTitleOffer() override; // one a season
    friend struct PackedStoryProgress;

    SeasonProgressionData& CurrentSeason()
    {
        return m_seasonProgressionData[static_cast<size_t>(m_currentSeasonIndex)];
    }
    void StandSomewhere();
    void StandOnMap();
    void ReopenFinished();

    // What comes of a passed node: true while the episode goes on.
    bool Advance(MapPayments& payments);
    void FinishEpisode(MapPayments& payments);
    void FinishTourEpisode(MapPayments& payments);
    void LeaveEpisode();
    void OpenFollowingEpisode();
    void OpenFollowingTourEpisode(MapPayments& payments);
    void ResetTitleFights(); // of maps that he has come through

    // Seasons of the main story.
    void OpenSeason();
    void GenerateNewSeason();
    void LoadNewEpisode();
    void GenerateRivalsForNewSeason();
    void MeetRivalAtTheEnd();

    const int m_storyIndex;
    std::shared_ptr<SeasonDataList> m_story;
};
