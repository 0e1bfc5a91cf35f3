// The lists of ranks through which wrestlers rise, by name. Such a list is called a ladder. Each rank has its levels,
// and the materials that the next rank needs.
#pragma once

#include "roster/kinds/eRankConfigName.h"
#include "roster/ranks/CharacterRank.h"

#include <map>

class CharRankConfigCollection
{
public:
    using Ladder = std::vector<CharacterRank>;

    /// Reads the data files: one has the lists of ranks, and the ranks refer to tables of levels and of materials.
    void Load();
    bool IsInitialized() const { return !m_ladders.empty(); }
    /// Returns the list of ranks with that name; empty if there is none.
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

    /// Returns the levels, each with the experience that it takes. The last one takes none.
    Levels::List Make() const;
};
