#include "core/balancing/GameVariables.h"
#include "engine/data/JsonRecords.h"
#include "player/PlayerTypes.h"
#include "player/XpLevels.h"
#include "player/profile/ProfileScores.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "server/starters/Starters.h"

#include <algorithm>
#include <cmath>

/// Returns the highest rating of a wrestler, with all training and overdrive, rounded up as games do.
static double HighestRating(const CharacterDetails& character)
{
    const double overdrive = GameVariables::Instance().CharData.OVERDRIVE_LEVEL_PERCENT / 100.0;
    return std::ceil(character.m_MaxCharRating * (1.0 + overdrive * character.MostOverdrive()));
}

Json Starters::HighestScores()
{
    // limit for experience: no player gets more than this many times the experience of the last level
    constexpr int64_t longest = 100;
    constexpr double mostSpent = 1e6; // limit for the score that counts all money that a player has spent
    RegisterPlayerTypes();            // registers the types that are needed to read the table of levels
    XpLevels levels;
    levels.Initialize();
    double best = 0.0;
    int count = 0;
    for (const auto& [key, character] : Warehouse::Current().m_CharMasterCollection.CharacterDictionary()) {
        best = std::max(best, HighestRating(*character));
        ++count;
    }
    const ProfileScores highest = {.rank = count,
                                   .hp = best * count,
                                   .rp = best,
                                   .x1 = best,
                                   .x2 = best,
                                   .x3 = best,
                                   .x4 = best,
                                   .x5 = best,
                                   .x6 = 5 * best,
                                   .x7 = best,
                                   .x9 = best,
                                   .x12 = mostSpent,
                                   .x14 = static_cast<double>(count),
                                   .x15 = best,
                                   .x16 = best,
                                   .x17 = best,
                                   .x18 = best,
                                   .x19 = best,
                                   .x20 = best,
                                   .xp = longest * levels.GetXpRequired(1, levels.GetXpLevelMax()),
                                   .level = levels.GetXpLevelMax()};
    return ToJson(highest);
}
