// The definition of a story: seasons of episodes. Each story has its own copy of the packaged definition, since rivals
// and rewards are written into it. The save keeps the part of that copy that can still be played.
#pragma once

#include "items/Reward.h"

#include <memory>
#include <string>
#include <vector>

class EpisodeData;
class Fields;

class SeasonData
{
public:
    int m_id = 0;
    std::string m_name;
    std::vector<std::string> m_episodes; // names of the episodes' files
    std::vector<std::shared_ptr<EpisodeData>> m_episodeData;
    Reward m_completionReward;
    Reward m_completionReward100; // reward for capturing every node of the season

    /// Returns the episode with this index; null if there is none.
    std::shared_ptr<EpisodeData> GetEpisode(int episode) const;
    /// Loads the episodes from their files. Those that can't be read are left out.
    void LoadEpisodes();

    std::string Pack(bool withEpisodes) const;
    void Load(const std::string& text);
    void Describe(Fields& f);
};

struct SeasonDataList
{
    std::vector<std::shared_ptr<SeasonData>> m_seasons;
    Reward m_completionReward;
    Reward m_completionReward100;

    /// Loads a packaged story with its episodes; null if there is none with this name.
    static std::shared_ptr<SeasonDataList> LoadFromFile(const std::string& name);

    int Count() const { return static_cast<int>(m_seasons.size()); }
    /// Returns the season with this index; null if there is none.
    std::shared_ptr<SeasonData> GetSeason(int season) const;

    /// Writes the story. Seasons before `firstSeason` are written without their episodes, since the player has finished
    /// them.
    std::string Pack(int firstSeason) const;
    void Load(const std::string& text);
    /// Writes a tour: only what differs from the packaged story.
    std::string Pack_ExtendedStory() const;
    void Load_ExtendedStory(const std::string& text);
};
