// The ladders that characters climb, by their names: each rank with its levels, and with what leads to the next one.
#pragma once

#include "roster/kinds/eRankConfigName.h"
#include "roster/ranks/CharacterRank.h"

#include <map>

class CharRankConfigCollection
{
public:
    using Ladder = std::vector<CharacterRank>;

    /// From the data files: a list of ladders, whose ranks name tables of levels and of requirements.
    void Load();
    bool IsInitialized() const { return !m_ladders.empty(); }
    /// Empty for a name that there isn't.
    const Ladder& GetRankConfigByName(eRankConfigName name) const;

private:
    std::map<eRankConfigName, Ladder> m_ladders;
};

/// Levels with even steps between them: what authors start a table from.
struct LevelSteps
{
    int m_numLevels = 0;
    int m_upgradeXpStart = 0;
    int m_upgradeXpIncrement = 0;
    float m_upgradeRatingInterpMin = 0.0f;
    float m_upgradeRatingInterpMax = 1.0f;

    /// The last one takes nothing.
    Levels::List Make() const;
};
