/*
 * Turns a packaged table into weights for versus fights, with a row for each number of stars and a
 * column for each rank. Initialize() has to fill the table first, or the weights of characters and
 * teams are 0. GetTargetVersusTeamWeight() works on its arguments alone.
 */
#include "roster/master/VsCharWeightMatrix.h"

#include "core/data/CoreData.h"
#include "core/data/MatrixContainer.h"
#include "core/helpers/Utility.h"
#include "engine/data/Resources.h"
#include "roster/CharacterDetails.h"
#include "services/logging/GameLog.h"

#include <algorithm>

void VsCharWeightMatrix::Initialize()
{
    // registers the table's type, which isn't done yet if the table is read before a game has started
    RegisterCoreData();
    const auto packaged = Resources::Load<MatrixContainer>("29_VS_Revamp/VS_CHAR_WEIGHTS");
    if (!packaged) return;
    // Works on a copy, so that LoadVSWeightMatrix() leaves the loaded asset as it is.
    MatrixContainer matrix = *packaged;
    matrix.LoadVSWeightMatrix();
    CreateSortedHashMap(matrix);
}

void VsCharWeightMatrix::CreateSortedHashMap(const MatrixContainer& matrix)
{
    m_hashMap.clear();
    for (const std::string& row : matrix.rows) {
        const eRarity rarity = Utility::ParseEnum(eRarity::MAX, row);
        // The entry is made before the check, so a row that can't be parsed leaves an empty list
        // under MAX. Of two rows with the same stars, the first counts.
        const auto [weights, isNew] = m_hashMap.try_emplace(rarity);
        if (rarity == eRarity::MAX || !isNew) {
            GameLog::Warn("Versus weights have a row that makes no sense: " + row);
            continue;
        }
        for (const std::string& column : matrix.columns)
            weights->second.push_back(Utility::ParseStrToFloat(matrix.Get(row, column), -1.0f));
    }
}

float VsCharWeightMatrix::GetMyCharVsTeamWeight(const CharacterDetails& character) const
{
    const auto row = m_hashMap.find(character.m_characterRarity);
    if (row == m_hashMap.end() || row->second.empty()) return 0.0f;
    const int last = static_cast<int>(row->second.size()) - 1;
    // With five columns, rank 7 takes the last weight, at index 4.
    return row->second[static_cast<size_t>(std::clamp(character.m_currentRank, 0, last))];
}

float VsCharWeightMatrix::GetMyVSTeamWeight(const std::vector<const CharacterDetails*>& team) const
{
    float sum = 0.0f;
    for (const CharacterDetails* member : team) sum += GetMyCharVsTeamWeight(*member);
    return team.empty() ? 0.0f : sum / static_cast<float>(team.size());
}

float VsCharWeightMatrix::GetTargetVersusTeamWeight(const std::vector<int>& winStreaks,
                                                    const std::vector<float>& weights, int winStreak)
{
    // Goes from the end, so winStreaks must rise: with {0, 3, 5}, a streak of 4 takes the second
    // weight.
    for (size_t i = std::min(winStreaks.size(), weights.size()); i-- > 0;)
        if (winStreak >= winStreaks[i]) return weights[i];
    return 0.0f;
}
