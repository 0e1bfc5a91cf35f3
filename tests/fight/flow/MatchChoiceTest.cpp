#include "fight/flow/MatchChoice.h"
#include "engine/data/Preferences.h"
#include "player/COwnedCharacter.h"
#include "player/OnePlayer.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"

#include <algorithm>
#include <fmt/format.h>
#include <set>

TEST_F(OnePlayer, MeetsEqualsAtEveryLevel)
{
    struct Step
    {
        eRarity stars;
        int copies, rank, level;
    };
    constexpr float weakest = 100.0f; // the lowest rating of a wrestler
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
        MatchChoice choice;
        choice.SetDifficulty(eDifficulty::MEDIUM);
        const auto players = choice.Players();
        const auto opponents = choice.Opponents(players);
        const CharacterDetails &own = *players.front(), &other = *opponents.front();
        fmt::print("rating {:.0f} meets {:.0f}, health {:.0f} meets {:.0f}\n", own.m_CharRating, other.m_CharRating,
                   own.m_Health, other.m_Health);
        EXPECT_NEAR(other.m_CharRating / own.m_CharRating, 1.0f, 0.1f);
        choice.SetDifficulty(eDifficulty::EASY);
        EXPECT_LE(choice.Opponents(players).front()->m_CharRating, std::max(0.9f * own.m_CharRating, weakest));
    }
}

/// A strong wrestler doesn't make the opponents of weak partners stronger.
TEST_F(OnePlayer, MeetsTeamsWhoseMembersAreEquals)
{
    Preferences::DeleteAll();
    for (const auto& [name, stars] : {std::pair(eCharacterNames::Titan, eRarity::STAR_5),
                                      {eCharacterNames::Falcon, eRarity::STAR_3},
                                      {eCharacterNames::Juniper, eRarity::STAR_1}})
        ASSERT_TRUE(Player().AddedCharactersToOwnedList(name, stars, 1, ""));
    MatchChoice choice;
    choice.SetSize(3);
    choice.SetDifficulty(eDifficulty::MEDIUM);
    const auto players = choice.Players();
    const auto opponents = choice.Opponents(players);
    EXPECT_GT(players.front()->m_CharRating, 1.5f * players.back()->m_CharRating);
    for (size_t seat = 0; seat < players.size(); ++seat) {
        EXPECT_NEAR(opponents.at(seat)->m_CharRating / players[seat]->m_CharRating, 1.0f, 0.1f) << seat;
        EXPECT_EQ(opponents[seat]->m_IsMale, players[seat]->m_IsMale) << seat;
    }
    Preferences::DeleteAll();
}

TEST_F(OnePlayer, FightsAgainWithTheChosenWrestler)
{
    Preferences::DeleteAll();
    for (eCharacterNames name : {eCharacterNames::Titan, eCharacterNames::Falcon, eCharacterNames::Juniper})
        ASSERT_TRUE(Player().AddedCharactersToOwnedList(name, eRarity::STAR_3, 1, ""));
    const auto first = [](const MatchChoice& choice) { return choice.Players().front()->m_eNames; };
    MatchChoice choice;
    std::set<eCharacterNames> seen{first(choice)};
    for (int i = 0; i < 2; ++i) {
        choice.ReplacePlayer(0);
        seen.insert(first(choice));
    }
    EXPECT_EQ(seen.size(), 3u) << "the player should be offered all three owned wrestlers";
    EXPECT_EQ(first(MatchChoice()), first(choice));
    Player().RemoveCharacterFromOwnedList(first(choice), eRarity::STAR_3, 1);
    EXPECT_NE(first(MatchChoice()), first(choice));
    Preferences::DeleteAll();
}

TEST_F(OnePlayer, MeetsAChosenOpponentWhoHasLeftTheRoster)
{
    ASSERT_TRUE(Player().AddedCharactersToOwnedList(eCharacterNames::Titan, eRarity::STAR_5, 1, ""));
    for (const auto& [key, character] : Warehouse::Current().m_CharMasterCollection.CharacterDictionary())
        if (character->m_IsActualChar == eCharacterNames::Polar)
            const_cast<CharacterDetails&>(*character).m_disableCharacter = true;
    MatchChoice choice;
    choice.SetRivals(eCharacterNames::Titan, eCharacterNames::Polar);
    auto players = choice.Players();
    for (const float rating : {100.0f, 100'000.0f}) {
        players.front()->m_CharRating = rating;
        const auto opponents = choice.Opponents(players);
        ASSERT_TRUE(opponents.front());
        EXPECT_EQ(opponents.front()->m_IsActualChar, eCharacterNames::Polar);
    }
}
