// How far the player is with a season of a story.
#pragma once

#include "modes/story/EpisodeProgressionData.h"

#include <memory>

class SeasonData;
struct TitleMatchOfferItem;

struct SeasonProgressionData : StatusChange
{
    int m_id = 0;     // its index
    std::string keys; // so the ledger's keys for its prizes begin
    std::vector<EpisodeProgressionData> m_episodes;
    std::shared_ptr<TitleMatchOfferItem> m_titleOfferItem; // null for none
    std::string m_unreadEpisodes;                          // further ones than a tour has today

    // What the ledger knows of it: the reward for its end, and for all of it.
    std::string KeyOfEnd() const { return keys + "end"; }
    std::string KeyOfWhole() const { return keys + "whole"; }
    bool m_CompletionRwdGiven() const;
    bool m_Completion100RwdGiven() const;

    /// Sets all as it is before the first step, with the first episode open.
    void InitFromSO(const SeasonData& season);
    EpisodeProgressionData& AddEpisode(const EpisodeData& episode);

    /// Null where there is none.
    EpisodeProgressionData* GetEpisodeData(int episode);
    const EpisodeProgressionData* GetEpisodeData(int episode) const;
    /// From 0 to 1, of all nodes at all difficulties.
    float GetProgressTotal() const;
    bool IsAllNodesCaptured() const;

    std::string Pack(int currentDifficulty, bool withEpisodes) const;
    /// Into a record that was made from its definition.
    bool Load(const std::string& text, const SeasonData& season);
};
