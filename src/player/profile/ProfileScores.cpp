#include "player/profile/ProfileScores.h"

#include "engine/base/Fields.h"
#include "player/PlayerData.h"

ProfileScores ProfileScores::Of(const PlayerData& player)
{
    using enum eRarity;
    constexpr bool men = true, women = false;
    constexpr int best = 5;
    auto average = [&](eRarity rarity, bool isMale) { return player.GetAverageCharacterRating(rarity, isMale); };
    return {.rank = static_cast<int>(player.m_ownedCharacters.size()),
            .hp = player.GetTotalRating(),
            .rp = player.GetAverageRating(),
            .x1 = average(STAR_1, men),
            .x2 = average(STAR_2, men),
            .x3 = average(STAR_3, men),
            .x4 = average(STAR_4, men),
            .x5 = average(STAR_5, men),
            .x6 = player.GetTotalTopCharacterRating(best),
            .x7 = average(STAR_6, men),
            .x9 = average(STAR_7, men),
            .x12 = player.m_totalAmountSpent,
            .x14 = static_cast<double>(player.GetFemaleCharCount()),
            .x15 = player.GetAverageRatingFemales(),
            .x16 = average(STAR_1, women),
            .x17 = average(STAR_2, women),
            .x18 = average(STAR_3, women),
            .x19 = average(STAR_4, women),
            .x20 = average(STAR_5, women),
            .xp = player.m_XpLevels.m_CurrentTotalXp,
            .level = player.m_XpLevels.m_CurrentXpLevel};
}

void ProfileScores::Describe(Fields& f)
{
    MEMBERS(f, rank, hp, rp, x1, x2, x3, x4, x5, x6, x7, x9, x12, x14, x15, x16, x17, x18, x19, x20, xp, level);
}
