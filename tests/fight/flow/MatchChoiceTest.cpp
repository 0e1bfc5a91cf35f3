#include "fight/flow/MatchChoice.h"
#include "player/COwnedCharacter.h"
#include "player/OnePlayer.h"
#include "roster/CharacterDetails.h"

#include <fmt/format.h>

TEST_F(OnePlayer, MeetsHisEqualsHoweverFarHeHasCome)
{
    struct Step
    {
        eRarity stars;
        int copies, rank, level;
    };
    for (const Step& it : {Step{eRarity::STAR_1, 1, 0, 0},
                           {eRarity::STAR_3, 1, 0, 0},
                           {eRarity::STAR_3, 1, 2, 4},
                           {eRarity::STAR_5, 1, 1, 2},
                           {eRarity::STAR_5, 1, 2, 4},
                           {eRarity::STAR_5, 20, 2, 4}}) {
        ASSERT_TRUE(Player().AddedCharactersToOwnedList(eCharacterNames::Titan, it.stars, it.copies, ""));
        CharacterDetails& titan = *Player().GetOwnedCharacterDetails(eCharacterNames::Titan, it.stars);
        titan.m_currentRank = it.rank;
        titan.m_currentLevel = it.level;
        titan.InitCharacterDetails(true);
        const MatchChoice choice;
        const auto players = choice.Players();
        const auto opponents = choice.Opponents(players);
        const CharacterDetails &own = *players.front(), &other = *opponents.front();
        fmt::print("rating {:.0f} meets {:.0f}, health {:.0f} meets {:.0f}\n", own.m_CharRating, other.m_CharRating,
                   own.m_Health, other.m_Health);
        EXPECT_NEAR(other.m_CharRating / own.m_CharRating, 1.0f, 0.1f);
    }
}
