// How much each wrestler counts in versus matches of teams, by stars and rank. A player on a winning streak meets a
// strong opponent if the weights of the squad's members add up to too little.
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
    /// Takes the weights from the matrix, which has a row for each number of stars and a column for each rank. Rows
    /// with invalid or duplicate stars are logged.
    void CreateSortedHashMap(const MatrixContainer& matrix);

    /// Returns the wrestler's weight from the matrix; 0 for stars without a row. For ranks beyond the last column, the
    /// last column counts.
    float GetMyCharVsTeamWeight(const CharacterDetails& character) const;
    float GetMyVSTeamWeight(const std::vector<const CharacterDetails*>& team) const;

    /// Returns the weight that belongs to a winning streak: that of the highest threshold which the streak has reached,
    /// or 0 below the first one.
    static float GetTargetVersusTeamWeight(const std::vector<int>& winStreaks, const std::vector<float>& weights,
                                           int winStreak);
    static bool ShouldDeathSquadTrigger(float target, float current) { return current < target; }

private:
    std::map<eRarity, std::vector<float>> m_hashMap;
};
