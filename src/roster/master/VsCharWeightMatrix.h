// How much each character weighs in versus matches of teams, by his stars and his rank. A player on a winning streak
// meets a strong squad where his own is too light for it.
#pragma once

#include "items/kinds/eRarity.h"

#include <map>
#include <vector>

class CharacterDetails;
class MatrixContainer;

class VsCharWeightMatrix
{
public:
    /// From the packaged matrix and what a data file changes of it.
    void Initialize();
    /// A row for each number of stars, a column for each rank. What is no number of stars, or there twice, is logged.
    void CreateSortedHashMap(const MatrixContainer& matrix);

    /// 0 for stars without a row; the last column for ranks beyond it.
    float GetMyCharVsTeamWeight(const CharacterDetails& character) const;
    float GetMyVSTeamWeight(const std::vector<const CharacterDetails*>& team) const;

    /// Of the highest threshold that the streak reaches; 0 below the first.
    static float GetTargetVersusTeamWeight(const std::vector<int>& winStreaks, const std::vector<float>& weights,
                                           int winStreak);
    static bool ShouldDeathSquadTrigger(float target, float current) { return current < target; }

private:
    std::map<eRarity, std::vector<float>> m_hashMap;
};
