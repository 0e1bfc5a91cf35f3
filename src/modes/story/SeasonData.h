// A story as it is written: seasons of episodes. Each story owns a copy of what is packaged, since rivals and rewards
// get written into it; the save keeps that copy as far as it can still be played.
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
    std::vector<std::string> m_episodes; // by their files
    std::vector<std::shared_ptr<EpisodeData>> m_episodeData;
    Reward m_completionReward;
    Reward m_completionReward100; // for all of it, on every way

    /// Null where there is none.
    std::shared_ptr<EpisodeData> GetEpisode(int episode) const;
    /// Its episodes from their files. Those that can't be read are left out.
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

    /// The packaged one of that name, with its episodes. Null where there is none.
    static std::shared_ptr<SeasonDataList> LoadFromFile(const std::string& name);

    int Count() const { return static_cast<int>(m_seasons.size()); }
    /// Null where there is none.
    std::shared_ptr<SeasonData> GetSeason(int season) const;

    /// The seasons before that one without their episodes: the player has them behind him.
    std::string Pack(int firstSeason) const;
    void Load(const std::string& text);
    /// For a story that is told again, over the packaged one.
    std::string Pack_ExtendedStory() const;
    void Load_ExtendedStory(const std::string& text);
};
