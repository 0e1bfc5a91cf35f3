// How much each wrestler counts in versus matches of teams, by stars and rank. A player on a winning streak whose squad
// is too light for it meets a strong opponent.
#pragma once

#include "items/kinds/eRarity.h"

#include <map>
#include <vector>

class CharacterDetails;
class MatrixContainer;

class VsCharWeightMatrix
{
public:
    /// Reads the packaged matrix, and the changes that a data file makes to it.
    void Initialize();
    /// The matrix has a row for each number of stars, and a column for each rank. Rows with invalid or duplicate stars
    /// are logged.
    void CreateSortedHashMap(const MatrixContainer& matrix);

    /// 0 for stars without a row. For ranks beyond the last column, the last column counts.
    float GetMyCharVsTeamWeight(const CharacterDetails& character) const;
    float GetMyVSTeamWeight(const std::vector<const CharacterDetails*>& team) const;

    /// The weight for the highest threshold that the streak has reached; 0 if it is below the first one.
    static float GetTargetVersusTeamWeight(const std::vector<int>& winStreaks, const std::vector<float>& weights,
                                           int winStreak);
    static bool ShouldDeathSquadTrigger(float target, float current) { return current < target; }

private:
    std::map<eRarity, std::vector<float>> m_hashMap;
};
