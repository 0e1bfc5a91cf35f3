/*
 * Checks the numbers that characters get from their rank and level. One test computes health from
 * a made-up level, another walks through all ranks and levels of the packaged roster, and the last
 * compares a team's rating with the sum of its members' ratings. They work on fighters of their
 * own, so the shared roster keeps its values.
 */
#include "roster/StarterRoster.h"
#include "roster/stats/WholeRating.h"

#include <gtest/gtest.h>

static std::shared_ptr<CharacterDetails> Make(eCharacterNames name, eRarity rarity)
{
    return StarterRoster().MakeCharacter(name, rarity);
}

TEST(CharacterNumbers, LieInTheirRangeWhereTheLevelSays)
{
    // A quarter of the way from 100 to 400 is 175. A multiplier of -1 would give -200 but is held
    // at the minimum, 100.
    for (auto [part, health] : {std::pair{0.25f, 175.0f}, {-1.0f, 100.0f}}) {
        CharacterDetails fighter;
        fighter.m_MinHealth = 100.0f;
        fighter.m_MaxHealth = 400.0f;
        const auto levels = std::make_shared<const CharacterRank::LevelList>(
            CharacterRank::LevelList{{.m_id = 1, .m_InterpMultiplier = part}});
        fighter.m_characterRankList.push_back({levels, std::make_shared<const CharacterRank::Requirements>(), 0});
        fighter.CalculateCharStatsForCurrentRankLevel(false);
        EXPECT_FLOAT_EQ(fighter.m_Health, health);
    }
}

TEST(CharacterNumbers, RiseWithEveryLevelOfTheRoster)
{
    int places = 0;
    for (const auto& [key, original] : StarterRoster().CharacterDictionary()) {
        const auto fighter = Make(original->m_eNames, original->m_characterRarity);
        // These are carried over from rank to rank, so the first level of a rank must also exceed
        // the last level of the rank before.
        float health = 0.0f, damage = 0.0f, rating = 0.0f;
        for (int rank = 0; rank <= fighter->MaxRank(); ++rank)
            for (int level = 0; level <= fighter->m_characterRankList[static_cast<size_t>(rank)].MaxLevel(); ++level) {
                fighter->InitCharacterDetailsForRankAndLevel(rank, level);
                EXPECT_GT(fighter->m_Health, health);
                EXPECT_GT(fighter->m_Damage, damage);
                EXPECT_GT(fighter->m_CharRating, rating);
                health = fighter->m_Health, damage = fighter->m_Damage, rating = fighter->m_CharRating;
                ++places;
            }
        EXPECT_FLOAT_EQ(health, fighter->m_MaxHealth);
    }
    // Without this, an empty or shortened roster would pass, as the loops would have little to
    // check.
    EXPECT_GE(places, 18 * 15);
}

TEST(CharacterNumbers, OfATeamAreThoseOnItsCardsTogether)
{
    std::vector<std::shared_ptr<CharacterDetails>> fighters;
    CharacterDetails::Squad team;
    int sum = 0;
    for (const auto& [key, original] : StarterRoster().CharacterDictionary())
        for (int rank = 0; rank <= original->MaxRank(); ++rank) {
            // The team has plain pointers, so this list must keep the fighters alive. Its growth
            // moves only the shared pointers, not the fighters.
            CharacterDetails& fighter = *fighters.emplace_back(Make(original->m_eNames, original->m_characterRarity));
            fighter.InitCharacterDetailsForRankAndLevel(rank, 0);
            CharacterDetails::ComputeTotalStatsFromSynergies({&fighter});
            // Each rating is made whole before it is added. Adding first could give another sum
            // than the one on the cards.
            sum += WholeRating(fighter.m_CharRatingSynergy);
            team.push_back(&fighter);
        }
    EXPECT_EQ(CharacterDetails::GetTeamRating(team), static_cast<float>(sum));
}
