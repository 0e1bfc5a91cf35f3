// The ladders that wrestlers climb, by their names: the ranks, each with its levels and with what is needed for the
// next rank.
#pragma once

#include "roster/kinds/eRankConfigName.h"
#include "roster/ranks/CharacterRank.h"

#include <map>

class CharRankConfigCollection
{
public:
    using Ladder = std::vector<CharacterRank>;

    /// Reads the data files: a list of ladders, whose ranks refer to tables of levels and requirements.
    void Load();
    bool IsInitialized() const { return !m_ladders.empty(); }
    /// Returns the ladder with that name; empty if there is none.
    const Ladder& GetRankConfigByName(eRankConfigName name) const;

private:
    std::map<eRankConfigName, Ladder> m_ladders;
};

/// Creates levels that need more and more experience, each by the same amount more than the one before, as a starting
/// point for authors of tables.
struct LevelSteps
{
    int m_numLevels = 0;
    int m_upgradeXpStart = 0;
    int m_upgradeXpIncrement = 0;
    float m_upgradeRatingInterpMin = 0.0f;
    float m_upgradeRatingInterpMax = 1.0f;

    /// Returns the levels. The last one needs no experience.
    Levels::List Make() const;
};
