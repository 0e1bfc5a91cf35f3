// Reads the ladders of wrestlers and managers: a table of ladders names a table of ranks for each, and these name
// tables of levels and requirements. Tables that several ranks share are read only once.
#pragma once

#include "engine/base/Fields.h"
#include "roster/DataTables.h"
#include "roster/ranks/Levels.h"

#include <map>
#include <memory>
#include <string>

namespace Ladders {

struct SingleRankConfig
{
    std::string m_strLevelUpConfigResPath;
    std::string m_strRankUpConfigResPath;
    int m_rankUpCost = 0;

    void Describe(Fields& f) { MEMBERS(f, m_strLevelUpConfigResPath, m_strRankUpConfigResPath, m_rankUpCost); }
};
struct RankConfig
{
    std::vector<SingleRankConfig> m_RankList;

    void Describe(Fields& f) { MEMBERS(f, m_RankList); }
};
struct LevelUpConfig
{
    Levels::List m_LevelUpList;

    void Describe(Fields& f) { MEMBERS(f, m_LevelUpList); }
};
template <class Requirement> struct RankUpReqConfig
{
    std::vector<Requirement> m_RankUpReqList;

    void Describe(Fields& f) { MEMBERS(f, m_RankUpReqList); }
};

/// The folders that contain the tables.
struct Folders
{
    std::string levels, requirements;
};

template <class Requirement> class Reader
{
public:
    explicit Reader(Folders folders) : m_folders(std::move(folders)) {}

    /// The ranks of the ladder with that path, each constructed from its levels, requirements and cost.
    template <class Rank> std::vector<Rank> Read(const std::string& path)
    {
        std::vector<Rank> ladder;
        for (const SingleRankConfig& rank : ReadNamed<RankConfig>("CharacterFiles/RankConfigFiles", path).m_RankList)
            ladder.push_back(
                Rank{Shared(m_levels, m_folders.levels, rank.m_strLevelUpConfigResPath, &LevelUpConfig::m_LevelUpList),
                     Shared(m_requirements, m_folders.requirements, rank.m_strRankUpConfigResPath,
                            &RankUpReqConfig<Requirement>::m_RankUpReqList),
                     rank.m_rankUpCost});
        return ladder;
    }

private:
    /// Reads a table from the file that is named after the last part of the path.
    template <class Table> static Table ReadNamed(const std::string& folder, const std::string& path)
    {
        return DataTables::Read<Table>(folder + "/" + path.substr(path.rfind('/') + 1) + ".txt");
    }
    template <class List> using Known = std::map<std::string, std::shared_ptr<const List>>;
    template <class Table, class List> static std::shared_ptr<const List>
    Shared(Known<List>& known, const std::string& folder, const std::string& path, List Table::* list)
    {
        auto [entry, isNew] = known.try_emplace(path);
        if (isNew) entry->second = std::make_shared<const List>(std::move(ReadNamed<Table>(folder, path).*list));
        return entry->second;
    }

    Folders m_folders;
    Known<Levels::List> m_levels;
    Known<std::vector<Requirement>> m_requirements;
};

}
