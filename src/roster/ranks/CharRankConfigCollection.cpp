/*
 * Builds the map of ladders from the data tables and answers lookups by name from it. Load
 * replaces the whole map, so references that GetRankConfigByName returned earlier don't survive a
 * reload. LevelSteps works apart from this map: it computes a table of levels from a few numbers.
 */
#include "roster/ranks/CharRankConfigCollection.h"

#include "roster/ranks/Ladders.h"

namespace {

struct CharRankConfigInfo
{
    eRankConfigName m_eRankConfigName = eRankConfigName::None;
    std::string m_CharRankConfigResourcesPath;

    void Describe(Fields& f) { MEMBERS(f, m_eRankConfigName, m_CharRankConfigResourcesPath); }
};
struct RankConfigs
{
    std::vector<CharRankConfigInfo> m_ListRankConfigInfo;

    void Describe(Fields& f) { MEMBERS(f, m_ListRankConfigInfo); }
};

}

void CharRankConfigCollection::Load()
{
    // One reader serves all ladders, since it remembers the tables that it has read and lets ranks
    // share them.
    Ladders::Reader<CharacterRankUp> ladders(
        {"CharacterFiles/LevelConfigFiles", "CharacterFiles/RankUpReqConfigFiles"});
    m_ladders.clear();
    // If several lists of ranks have the same name, the first one counts.
    for (const CharRankConfigInfo& info :
         DataTables::Read<RankConfigs>("CharacterFiles/CharRankConfigCollection.txt").m_ListRankConfigInfo)
        if (const auto [entry, isNew] = m_ladders.try_emplace(info.m_eRankConfigName); isNew)
            entry->second = ladders.Read<CharacterRank>(info.m_CharRankConfigResourcesPath);
}

const CharRankConfigCollection::Ladder& CharRankConfigCollection::GetRankConfigByName(eRankConfigName name) const
{
    // Static, because the caller gets a reference that must outlive this call.
    static const Ladder none;
    const auto found = m_ladders.find(name);
    return found == m_ladders.end() ? none : found->second;
}

Levels::List LevelSteps::Make() const
{
    Levels::List levels;
    // One step fewer than levels, so that the last level lands on the maximum: 5 levels from 0 to
    // 1 give steps of 0.25.
    const float step = m_numLevels > 1
                           ? (m_upgradeRatingInterpMax - m_upgradeRatingInterpMin) / static_cast<float>(m_numLevels - 1)
                           : 0.0f;
    for (int i = 0; i < m_numLevels; ++i) {
        const bool isLast = i + 1 == m_numLevels;
        // With a start of 100 and an increment of 50, four levels take 100, 150, 200 and 0.
        levels.push_back({.m_id = i + 1,
                          .m_upgradeXp = isLast ? 0 : m_upgradeXpStart + i * m_upgradeXpIncrement,
                          .m_InterpMultiplier = step * static_cast<float>(i) + m_upgradeRatingInterpMin});
    }
    return levels;
}
