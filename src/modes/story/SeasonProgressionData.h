// How far the player is with a season of a story.
#pragma once

#include "modes/story/EpisodeProgressionData.h"

#include <memory>

class SeasonData;
struct TitleMatchOfferItem;

struct SeasonProgressionData : StatusChange
{
    int m_id = 0;     // index of the season
    std::string keys; // beginning of the keys under which the RewardLedger notes the season's rewards
    std::vector<EpisodeProgressionData> m_episodes;
    // what the player can buy before a title match; null if there is no offer
    std::shared_ptr<TitleMatchOfferItem> m_titleOfferItem;
    std::string m_unreadEpisodes; // saved progress in episodes that this version's tour doesn't have

    // Keys under which the RewardLedger notes the reward at the season's end, and the reward for capturing every node.
    std::string KeyOfEnd() const { return keys + "end"; }
    std::string KeyOfWhole() const { return keys + "whole"; }
    bool m_CompletionRwdGiven() const;
    bool m_Completion100RwdGiven() const;

    /// Makes the progress of a player who hasn't begun the season: only the first episode is open.
    void InitFromSO(const SeasonData& season);
    EpisodeProgressionData& AddEpisode(const EpisodeData& episode);

    /// Returns the progress in the episode; null if there is no such episode.
    EpisodeProgressionData* GetEpisodeData(int episode);
    const EpisodeProgressionData* GetEpisodeData(int episode) const;
    /// Which part of all nodes the player has captured, in all difficulties together, from 0 to 1.
    float GetProgressTotal() const;
    bool IsAllNodesCaptured() const;

    std::string Pack(int currentDifficulty, bool withEpisodes) const;
    /// Reads the saved progress. InitFromSO must have been called before. Returns false if a part of the text was
    /// invalid.
    bool Load(const std::string& text, const SeasonData& season);
};
