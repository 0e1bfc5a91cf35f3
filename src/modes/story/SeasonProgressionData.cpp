#include "modes/story/SeasonProgressionData.h"

#include "core/data/PackedText.h"
#include "engine/data/Text.h"
#include "fight/episodes/EpisodeData.h"
#include "modes/story/SeasonData.h"
#include "player/rewards/RewardLedger.h"
#include "shop/offers/GoldOffers.h"

#include <algorithm>

static constexpr std::string_view seasonProgressEnd = "22;", episodeEnd = "2;";

bool SeasonProgressionData::m_CompletionRwdGiven() const { return RewardLedger::Current().IsPaid(KeyOfEnd()); }
bool SeasonProgressionData::m_Completion100RwdGiven() const { return RewardLedger::Current().IsPaid(KeyOfWhole()); }

void SeasonProgressionData::InitFromSO(const SeasonData& season)
{
    m_episodes.clear();
    for (const auto& episode : season.m_episodeData) AddEpisode(*episode);
    if (!m_episodes.empty()) m_episodes.front().m_status = m_episodes.front().m_statusPrev = eStatus::ACTIVE;
}

EpisodeProgressionData& SeasonProgressionData::AddEpisode(const EpisodeData& episode)
{
    EpisodeProgressionData& added = m_episodes.emplace_back();
    added.m_id = static_cast<int>(m_episodes.size()) - 1;
    added.InitFromSO(episode, Text::Format("{0}{1}/", keys, added.m_id));
    return added;
}

const EpisodeProgressionData* SeasonProgressionData::GetEpisodeData(int episode) const
{
    const auto place = static_cast<size_t>(episode);
    return place < m_episodes.size() ? &m_episodes[place] : nullptr;
}
EpisodeProgressionData* SeasonProgressionData::GetEpisodeData(int episode)
{
    return const_cast<EpisodeProgressionData*>(std::as_const(*this).GetEpisodeData(episode));
}

float SeasonProgressionData::GetProgressTotal() const
{
    size_t captured = 0, all = 0;
    for (const EpisodeProgressionData& episode : m_episodes)
        for (const DifficultyProgressionData& difficulty : episode.m_difficultyProgressionData) {
            captured += difficulty.m_CapturedNodes.size();
            all += difficulty.m_nodes.size();
        }
    return all == 0 ? 0.0f : static_cast<float>(captured) / static_cast<float>(all);
}

bool SeasonProgressionData::IsAllNodesCaptured() const
{
    return std::ranges::all_of(m_episodes, &EpisodeProgressionData::IsAllNodesCaptured);
}

// --- The saved text

namespace {

struct PackedSeasonProgress
{
    SeasonProgressionData& record;
    int currentDifficulty = 0;
    bool withEpisodes = true;
    const SeasonData* season = nullptr; // the season's definition, which is only needed for reading

    void Pack(PackedText& f)
    {
        f(record.m_id, 0);
        f(record.m_status, eStatus::LOCKED);
        if (f.IsReading() || withEpisodes) {
            f.Part([&] { return PackEpisodes(); }, [&](const std::string& text) { return LoadEpisodes(text); });
            f.Part([&] { return TitleMatchOfferItem::Pack(record.m_titleOfferItem); },
                   [&](const std::string& text) { record.m_titleOfferItem = TitleMatchOfferItem::Read(text); });
            RewardLedger::PackPaid(f, record.KeyOfWhole());
            RewardLedger::PackPaid(f, record.KeyOfEnd());
        }
        f.SkipField();
    }

    std::string PackEpisodes() const
    {
        std::string text;
        for (const EpisodeProgressionData& episode : record.m_episodes)
            text += episode.Pack(currentDifficulty) + std::string(episodeEnd);
        return text + record.m_unreadEpisodes;
    }
    bool LoadEpisodes(const std::string& text)
    {
        bool isSound = true;
        const std::vector<std::string> texts = Text::Split(text, episodeEnd);
        for (size_t i = 0; i < std::min(texts.size(), record.m_episodes.size()); ++i)
            isSound &= record.m_episodes[i].Load(texts[i], *season->m_episodeData[i]);
        record.m_unreadEpisodes = PackedText::Rest(text, episodeEnd, record.m_episodes.size());
        return isSound;
    }
};

}

std::string SeasonProgressionData::Pack(int currentDifficulty, bool withEpisodes) const
{
    return PackedText::Write(seasonProgressEnd, PackedSeasonProgress{const_cast<SeasonProgressionData&>(*this),
                                                                     currentDifficulty, withEpisodes});
}

bool SeasonProgressionData::Load(const std::string& text, const SeasonData& season)
{
    const int id = m_id;
    PackedSeasonProgress packed{.record = *this, .season = &season};
    const bool isSound = text.empty() || PackedText::Read(text, seasonProgressEnd, packed);
    m_id = id; // keeps the season's own index, since the saved text may contain another one
    m_statusPrev = m_status;
    return isSound;
}
