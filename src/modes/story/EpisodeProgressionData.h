// The player's progress in an episode. Stories keep one for each episode of a season, events keep their own.
#pragma once

#include "modes/story/DifficultyProgressionData.h"

struct EpisodeProgressionData : StatusChange
{
    int m_id = 0;                                                       // index of the episode
    std::vector<DifficultyProgressionData> m_difficultyProgressionData; // one for each of the episode's difficulties
    int m_currentDifficulty = 0;                                        // the difficulty that was played last

    /// Makes the progress of a player who hasn't played the episode yet: only the easiest difficulty is open. The
    /// RewardLedger notes the episode's rewards under keys that begin with `keys`.
    void InitFromSO(const EpisodeData& episode, const std::string& keys);

    /// Returns the progress at this difficulty; null if the episode doesn't have it.
    DifficultyProgressionData* GetDifficulty(int difficulty);
    const DifficultyProgressionData* GetDifficulty(int difficulty) const;
    /// Returns which part of all nodes the player has ever captured, from 0 to 1. The maps of all difficulties are
    /// counted together.
    float NodesProgress() const;
    bool IsAllNodesCaptured() const;
    bool IsCompletionRewardsClaimed() const;    // At rest: nothing calls this yet
    bool IsCompletionRewards100Claimed() const; // At rest: nothing calls this yet

    /// Writes all difficulties, not only the current one, so that no reward is paid twice.
    std::string Pack(int currentDifficulty) const;
    /// Reads the saved progress. InitFromSO must have been called before.
    bool Load(const std::string& text, const EpisodeData& episode);
};
