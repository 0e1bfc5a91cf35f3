// How much each wrestler adds to the strength of a team in versus matches (the wrestler's weight), by stars and rank. A
// player who keeps winning with a team that is too weak by these weights meets a much stronger team.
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
    /// Takes the wrestlers' weights from the matrix, which has a row for each number of stars and a column for each
    /// rank. Rows with invalid or duplicate stars are logged.
    void CreateSortedHashMap(const MatrixContainer& matrix);

    /// Returns the wrestler's weight from the matrix; 0 for stars without a row. For ranks beyond the last column, the
    /// last column counts.
    float GetMyCharVsTeamWeight(const CharacterDetails& character) const;
    float GetMyVSTeamWeight(const std::vector<const CharacterDetails*>& team) const;

    /// Returns the weight that a player's team should have after so many wins in a row; a weaker team meets a much
    /// stronger one. `weights` has the weight for each number in `winStreaks`: that of the highest number reached
    /// counts. 0 below the first number.
    static float GetTargetVersusTeamWeight(const std::vector<int>& winStreaks, const std::vector<float>& weights,
                                           int winStreak);
    static bool ShouldDeathSquadTrigger(float target, float current) { return current < target; }

private:
    std::map<eRarity, std::vector<float>> m_hashMap;
};
