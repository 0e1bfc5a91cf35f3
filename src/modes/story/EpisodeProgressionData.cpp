/*
 * Gathers the progress of an episode's difficulties, answers questions about all of them together,
 * and nests their saved texts in its own. InitFromSO creates one record for each valid difficulty,
 * and Load fills these records by their position, so it depends on that call. The details of
 * nodes, paths and rewards are left to DifficultyProgressionData.
 */
#include "modes/story/EpisodeProgressionData.h"

#include "core/data/PackedText.h"
#include "engine/data/Text.h"
#include "fight/episodes/EpisodeData.h"

#include <algorithm>

static constexpr std::string_view episodeFieldEnd = "11;", difficultyEnd = "1;";

// Replaces all difficulties, but leaves the episode's m_id and status as they are.
void EpisodeProgressionData::InitFromSO(const EpisodeData& episode, const std::string& keys)
{
    m_currentDifficulty = 0;
    m_difficultyProgressionData.assign(static_cast<size_t>(episode.GetValidDifficultyCount()), {});
    // GetDifficulty returns null past the last record, which ends the loop.
    for (int i = 0; DifficultyProgressionData* difficulty = GetDifficulty(i); ++i)
        difficulty->InitFromSO(episode, i, keys);
}

const DifficultyProgressionData* EpisodeProgressionData::GetDifficulty(int difficulty) const
{
    const auto place = static_cast<size_t>(difficulty);
    return place < m_difficultyProgressionData.size() ? &m_difficultyProgressionData[place] : nullptr;
}
DifficultyProgressionData* EpisodeProgressionData::GetDifficulty(int difficulty)
{
    return const_cast<DifficultyProgressionData*>(std::as_const(*this).GetDifficulty(difficulty));
}

// Larger maps weigh more than in an average of the maps: 5 of 10 nodes and 0 of 30 give 5 / 40 =
// 0.125, not 0.25.
float EpisodeProgressionData::NodesProgress() const
{
    size_t captured = 0, all = 0;
    for (const DifficultyProgressionData& map : m_difficultyProgressionData) {
        captured += map.m_CapturedNodes.size();
        all += map.m_nodes.size();
    }
    return all == 0 ? 0.0f : static_cast<float>(captured) / static_cast<float>(all);
}

bool EpisodeProgressionData::IsAllNodesCaptured() const
{
    // Also true for an episode without difficulties, as in the two functions below.
    return std::ranges::all_of(m_difficultyProgressionData, &DifficultyProgressionData::IsAllNodesCaptured);
}
bool EpisodeProgressionData::IsCompletionRewardsClaimed() const
{
    return std::ranges::all_of(m_difficultyProgressionData, &DifficultyProgressionData::IsCleared);
}
bool EpisodeProgressionData::IsCompletionRewards100Claimed() const
{
    return std::ranges::all_of(m_difficultyProgressionData, &DifficultyProgressionData::m_Completion100RwdGiven);
}

// --- The saved text

namespace {

struct PackedEpisodeProgress
{
    EpisodeProgressionData& record;
    const EpisodeData* episode = nullptr; // the episode's definition, which is only needed for reading

    void Pack(PackedText& f)
    {
        f(record.m_id, 0);
        f(record.m_status, eStatus::LOCKED);
        // The status has to be handled first, since it decides whether the next two fields exist.
        // When reading, it is the value that was just loaded.
        if (record.m_status >= eStatus::UNLOCKED) {
            f(record.m_currentDifficulty, 0);
            f.Part([&] { return PackDifficulties(); }, [&](const std::string& text) { return LoadDifficulties(text); });
        }
        f.SkipField();
    }

    // Even an empty text gets its end mark, so a difficulty's position in the save stays its
    // index: "A", "" and "C" become "A1;1;C1;".
    std::string PackDifficulties() const
    {
        std::string text;
        for (const DifficultyProgressionData& difficulty : record.m_difficultyProgressionData)
            text += difficulty.Pack() + std::string(difficultyEnd);
        return text;
    }
    bool LoadDifficulties(const std::string& text)
    {
        bool isSound = true;
        const std::vector<std::string> texts = Text::Split(text, difficultyEnd);
        // Difficulties that the save doesn't have keep their initial progress, and surplus texts
        // are ignored.
        for (size_t i = 0; i < std::min(texts.size(), record.m_difficultyProgressionData.size()); ++i)
            isSound &= record.m_difficultyProgressionData[i].Load(texts[i], *episode);
        return isSound;
    }
};

}

std::string EpisodeProgressionData::Pack(int currentDifficulty) const
{
    // Works on a copy, so the given difficulty goes into the save without changing this record.
    EpisodeProgressionData packed = *this;
    packed.m_currentDifficulty = currentDifficulty;
    return PackedText::Write(episodeFieldEnd, PackedEpisodeProgress{packed});
}

bool EpisodeProgressionData::Load(const std::string& text, const EpisodeData& episode)
{
    const int id = m_id;
    PackedEpisodeProgress packed{*this, &episode};
    const bool isSound = text.empty() || PackedText::Read(text, episodeFieldEnd, packed);
    m_id = id; // keeps the episode's own index, since the saved text may contain another one
    // Makes both statuses equal, so that the loaded one doesn't look like a change. This also
    // happens when the text is empty or unsound.
    m_statusPrev = m_status;
    return isSound;
}
