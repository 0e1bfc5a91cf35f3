// How far the player is with an episode. Stories keep them by seasons, events by themselves.
#pragma once

#include "modes/story/DifficultyProgressionData.h"

struct EpisodeProgressionData : StatusChange
{
    int m_id = 0;                                                       // its index
    std::vector<DifficultyProgressionData> m_difficultyProgressionData; // one for each that the episode has
    int m_currentDifficulty = 0;                                        // that was played last

    /// Sets all as it is before the first step, with the easiest difficulty open. The ledger's keys for its prizes
    /// begin with that text.
    void InitFromSO(const EpisodeData& episode, const std::string& keys);

    /// Null where there is none.
    DifficultyProgressionData* GetDifficulty(int difficulty);
    const DifficultyProgressionData* GetDifficulty(int difficulty) const;
    /// Of the nodes of all its maps, over how many he has ever come through; from 0 to 1.
    float NodesProgress() const;
    bool IsAllNodesCaptured() const;
    bool IsCompletionRewardsClaimed() const;
    bool IsCompletionRewards100Claimed() const;

    /// All difficulties are kept, not only the one that is played: what was paid there is never paid again.
    std::string Pack(int currentDifficulty) const;
    /// Into a record that was made from its definition.
    bool Load(const std::string& text, const EpisodeData& episode);
};
