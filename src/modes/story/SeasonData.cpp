#include "modes/story/SeasonData.h"

#include "core/data/PackedText.h"
#include "core/data/iCDNEngineJSON.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/OpponentDataGenerator.h"
#include "roster/Warehouse.h"
#include "roster/master/CharMasterCollection.h"
#include "services/logging/GameLog.h"

#include <algorithm>

static constexpr std::string_view seasonFieldEnd = "1;", storyFieldEnd = "9;";

// --- A season

std::shared_ptr<EpisodeData> SeasonData::GetEpisode(int episode) const
{
    const auto place = static_cast<size_t>(episode);
    return place < m_episodeData.size() ? m_episodeData[place] : nullptr;
}

void SeasonData::LoadEpisodes()
{
    m_episodeData.clear();
    for (const std::string& name : m_episodes) {
        std::shared_ptr<EpisodeData> episode = EpisodeData::LoadFromFile(name);
        if (episode && episode->IsDifficultyValid(0) &&
            std::ranges::none_of(episode->m_difficulty, &EpisodeDifficulty::HasCircle))
            m_episodeData.push_back(std::move(episode));
        else
            GameLog::Error("A story has no such episode, or nobody gets through it: " + name);
    }
}

namespace {

/// Removes opponents whom the roster no longer has. A fight that has no others gets a substitute, so that the player
/// can get past it.
void FindOpponents(EpisodeData& episode)
{
    constexpr int anybody = 1000;
    const CharMasterCollection& roster = Warehouse::Current().m_CharMasterCollection;
    for (size_t difficulty = 0; difficulty < episode.m_difficulty.size(); ++difficulty)
        for (EpisodeNode& node : episode.m_difficulty[difficulty].Nodes) {
            if (!node.HasFight()) continue;
            for (NodeFight& fight : node.m_nodeFightList) {
                std::erase_if(fight.m_opponentList, [&](const OpponentData& opponent) {
                    return !roster.GetCharacter(opponent.m_eName, opponent.m_eRarityType);
                });
                if (fight.m_opponentList.empty())
                    fight.m_opponentList.push_back(OpponentDataGenerator::GetOpponentData(
                        Random::Range(0, anybody), static_cast<eDifficulty>(difficulty)));
            }
        }
}

struct PackedSeason
{
    SeasonData& season;
    bool withEpisodes;

    void Pack(PackedText& f)
    {
        int episodes = withEpisodes ? static_cast<int>(season.m_episodeData.size()) : 0;
        f(episodes, 0);
        for (int i = 0; i < episodes && (!f.IsReading() || f.HasMore()); ++i)
            f.Part([&] { return season.m_episodeData[static_cast<size_t>(i)]->Pack(); },
                   [&](const std::string& text) { AddEpisode(text); });
        int names = static_cast<int>(season.m_episodes.size());
        f(names, 0);
        if (f.IsReading()) season.m_episodes.clear();
        for (int i = 0; i < names && (!f.IsReading() || f.HasMore()); ++i)
            f(f.IsReading() ? season.m_episodes.emplace_back() : season.m_episodes[static_cast<size_t>(i)]);
        f.SkipField();
    }
    void AddEpisode(const std::string& text)
    {
        const auto episode = std::make_shared<EpisodeData>();
        episode->Load(text);
        FindOpponents(*episode);
        if (episode->IsDifficultyValid(0)) season.m_episodeData.push_back(episode);
    }
};

/// A whole story. Its completion rewards aren't saved, but come from its file.
struct PackedStory
{
    SeasonDataList& story;
    int firstSeason; // the first season that is saved with its episodes; the player has finished those before

    void Pack(PackedText& f)
    {
        int count = story.Count();
        f(count, 0);
        for (int i = 0; i < count && (!f.IsReading() || f.HasMore()); ++i)
            f.Part([&] { return story.m_seasons[static_cast<size_t>(i)]->Pack(i >= firstSeason); },
                   [&](const std::string& text) {
                       story.m_seasons.push_back(std::make_shared<SeasonData>());
                       story.m_seasons.back()->Load(text);
                   });
        f.SkipField();
    }
};

}

std::string SeasonData::Pack(bool withEpisodes) const
{
    return PackedText::Write(seasonFieldEnd, PackedSeason{const_cast<SeasonData&>(*this), withEpisodes});
}
void SeasonData::Load(const std::string& text)
{
    m_episodeData.clear();
    PackedSeason packed{*this, true};
    if (!text.empty()) PackedText::Read(text, seasonFieldEnd, packed);
}

void SeasonData::Describe(Fields& f)
{
    MEMBERS(f, m_id, m_name, m_episodes, m_completionReward, m_completionReward100);
    SKIPPED(f, m_episodeData);
}

// --- A story

std::shared_ptr<SeasonDataList> SeasonDataList::LoadFromFile(const std::string& name)
{
    struct File
    {
        std::vector<SeasonData> m_seasons;
        Reward m_completionReward, m_completionReward100;

        void Describe(Fields& f) { MEMBERS(f, m_seasons, m_completionReward, m_completionReward100); }
    } file;
    if (!iCDNEngineJSON().GetObject("12_ProgressionData/Stories/" + name + ".txt", file)) return nullptr;
    auto story = std::make_shared<SeasonDataList>();
    for (SeasonData& season : file.m_seasons) {
        season.LoadEpisodes();
        if (!season.m_episodeData.empty()) story->m_seasons.push_back(std::make_shared<SeasonData>(std::move(season)));
    }
    story->m_completionReward = std::move(file.m_completionReward);
    story->m_completionReward100 = std::move(file.m_completionReward100);
    return story->m_seasons.empty() ? nullptr : story;
}

std::shared_ptr<SeasonData> SeasonDataList::GetSeason(int season) const
{
    const auto place = static_cast<size_t>(season);
    return place < m_seasons.size() ? m_seasons[place] : nullptr;
}

std::string SeasonDataList::Pack(int firstSeason) const
{
    return PackedText::Write(storyFieldEnd, PackedStory{const_cast<SeasonDataList&>(*this), firstSeason});
}
void SeasonDataList::Load(const std::string& text)
{
    m_seasons.clear();
    PackedStory packed{*this, 0};
    if (!text.empty()) PackedText::Read(text, storyFieldEnd, packed);
}

// --- The short text of a tour: only the changes to the packaged story

std::string SeasonDataList::Pack_ExtendedStory() const
{
    PackedText seasons(storyFieldEnd);
    for (const auto& season : m_seasons) {
        PackedText episodes(seasonFieldEnd);
        for (const auto& episode : season->m_episodeData) episodes.SkipField(episode->Pack_ExtendedStory());
        episodes.SkipField();
        seasons.SkipField(episodes.Text());
    }
    seasons.SkipField();
    return seasons.Text();
}

void SeasonDataList::Load_ExtendedStory(const std::string& text)
{
    if (text.empty()) return;
    PackedText seasons(text, storyFieldEnd);
    for (const auto& season : m_seasons)
        seasons.Part([] { return std::string(); },
                     [&](const std::string& packed) {
                         PackedText episodes(packed, seasonFieldEnd);
                         for (const auto& episode : season->m_episodeData)
                             episodes.Part([] { return std::string(); },
                                           [&](const std::string& each) { episode->Load_ExtendedStory(each); });
                     });
}
