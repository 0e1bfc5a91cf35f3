#include "roster/ranks/CharRankConfigCollection.h"

#include "engine/base/Fields.h"
#include "roster/DataTables.h"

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

struct SingleRankConfig
{
    std::string m_strLevelUpConfigResPath;
    std::string m_strRankUpConfigResPath;
    int m_rankUpCost = 0;

    void Describe(Fields& f) { MEMBERS(f, m_strLevelUpConfigResPath, m_strRankUpConfigResPath, m_rankUpCost); }
};
struct CharRankConfig
{
    std::vector<SingleRankConfig> m_RankList;

    void Describe(Fields& f) { MEMBERS(f, m_RankList); }
};

struct LevelUpConfig
{
    CharacterRank::Levels m_LevelUpList;

    void Describe(Fields& f) { MEMBERS(f, m_LevelUpList); }
};
struct CharRankUpReqConfig
{
    CharacterRank::Requirements m_RankUpReqList;

    void Describe(Fields& f) { MEMBERS(f, m_RankUpReqList); }
};

/// A table's file has the name that its path ends with.
template <class Table> Table ReadNamed(const std::string& folder, const std::string& path)
{
    return DataTables::Read<Table>("CharacterFiles/" + folder + "/" + path.substr(path.rfind('/') + 1) + ".txt");
}

/// Many ranks share a list: it is read once.
template <class Table, class List> class SharedLists
{
public:
    SharedLists(std::string folder, List Table::* list) : m_folder(std::move(folder)), m_list(list) {}
    std::shared_ptr<const List> Get(const std::string& path)
    {
        auto [entry, isNew] = m_read.try_emplace(path);
        if (isNew) entry->second = std::make_shared<const List>(std::move(ReadNamed<Table>(m_folder, path).*m_list));
        return entry->second;
    }

private:
    std::string m_folder;
    List Table::* m_list;
    std::map<std::string, std::shared_ptr<const List>> m_read;
};

}

void CharRankConfigCollection::Load()
{
    SharedLists levels("LevelConfigFiles", &LevelUpConfig::m_LevelUpList);
    SharedLists requirements("RankUpReqConfigFiles", &CharRankUpReqConfig::m_RankUpReqList);
    m_ladders.clear();
    for (const CharRankConfigInfo& info :
         DataTables::Read<RankConfigs>("CharacterFiles/CharRankConfigCollection.txt").m_ListRankConfigInfo) {
        const auto [entry, isNew] = m_ladders.try_emplace(info.m_eRankConfigName);
        if (!isNew) continue; // the first of a name counts
        const auto ranks = ReadNamed<CharRankConfig>("RankConfigFiles", info.m_CharRankConfigResourcesPath);
        for (const SingleRankConfig& rank : ranks.m_RankList)
            entry->second.emplace_back(levels.Get(rank.m_strLevelUpConfigResPath),
                                       requirements.Get(rank.m_strRankUpConfigResPath), rank.m_rankUpCost);
    }
}

const CharRankConfigCollection::Ladder& CharRankConfigCollection::GetRankConfigByName(eRankConfigName name) const
{
    static const Ladder none;
    const auto found = m_ladders.find(name);
    return found == m_ladders.end() ? none : found->second;
}

CharacterRank::Levels LevelSteps::Make() const
{
    CharacterRank::Levels levels;
    const float step = m_numLevels > 1
                           ? (m_upgradeRatingInterpMax - m_upgradeRatingInterpMin) / static_cast<float>(m_numLevels - 1)
                           : 0.0f;
    for (int i = 0; i < m_numLevels; ++i) {
        const bool isLast = i + 1 == m_numLevels;
        levels.push_back({.m_id = i + 1,
                          .m_upgradeXp = isLast ? 0 : m_upgradeXpStart + i * m_upgradeXpIncrement,
                          .m_InterpMultiplier = step * static_cast<float>(i) + m_upgradeRatingInterpMin});
    }
    return levels;
}

int LevelSteps::getLevelByXP(int xp) const
{
    int level = 0;
    while (level < m_numLevels && xp >= m_upgradeXpStart + level * m_upgradeXpIncrement) ++level;
    return std::max(level, m_numLevels < 1 ? m_numLevels : level);
}
