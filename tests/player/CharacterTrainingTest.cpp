/*
 * Leads one wrestler through training: no materials, no cash, paid steps, and at last the
 * promotion. CharacterTraining is made anew for each question, so every answer comes from the
 * present state of the wrestler, the inventory and the wallet. Next tells which step is possible,
 * Missing which item stands in its way, and Take pays for the step and carries it out.
 */
#include "player/CharacterTraining.h"

#include "items/kinds/eTierType.h"
#include "player/OnePlayer.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"

using Step = CharacterTraining::Step;

TEST_F(OnePlayer, TrainsAWrestlerUpToHisPromotion)
{
    game.Make<Warehouse>().InitializeNow();
    ASSERT_TRUE(Player().AddedCharactersToOwnedList(eCharacterNames::Titan, eRarity::STAR_1, 1, ""));
    CharacterDetails& titan = *Player().GetOwnedCharacterDetails(eCharacterNames::Titan, eRarity::STAR_1);
    EXPECT_EQ(CharacterTraining(titan).Next(), Step::None) << "without weights";
    ASSERT_TRUE(CharacterTraining(titan).Missing());
    EXPECT_EQ(CharacterTraining(titan).Missing()->Item, eItemCategory::CHAR_LEVELUP_MATERIAL);

    const ItemId weight{eItemCategory::CHAR_LEVELUP_MATERIAL, static_cast<int>(eTierType::TIER_1),
                        static_cast<int>(titan.m_characterColors)};
    Items().Add(weight, 20);
    EXPECT_EQ(CharacterTraining(titan).Next(), Step::Train);
    // Own-class points cost 1.1 each, as 110 for 100 do in the balancing rules: 150 * 1.1 = 165.
    EXPECT_EQ(CharacterTraining(titan).Price(), 165) << "150 points, for weights of his own class";
    bool isPaid = true;
    const auto take = [&] { CharacterTraining(titan).Take([&](bool paid) { isPaid = paid; }); };
    take();
    EXPECT_FALSE(isPaid) << "he has no cash";
    // A step that can't be paid must not use up weights.
    EXPECT_EQ(Items().Count(weight), 20);

    Player().m_wallet.AttemptCredit(eCurrency::Cash, 100'000, "");
    const float health = titan.m_Health;
    take();
    EXPECT_TRUE(isPaid);
    EXPECT_EQ(Items().Count(weight), 19);
    EXPECT_EQ(titan.m_currentLevel, 1);
    EXPECT_GT(titan.m_Health, health);
    EXPECT_EQ(Player().m_bestCharacter.Count, static_cast<int>(titan.m_CharRating)) << "the home shows him as he is";
    // The limit of 10 ends the loop even if training never leads to a promotion.
    for (int i = 0; i < 10 && CharacterTraining(titan).Next() == Step::Train; ++i) take();
    EXPECT_TRUE(titan.IsRankUpAvailable(false));
    ASSERT_TRUE(CharacterTraining(titan).Missing());
    EXPECT_EQ(CharacterTraining(titan).Missing()->Item, eItemCategory::CHAR_RANKUP_MATERIAL);

    // Adds 5 of every kind in every tier, so that the promotion finds its materials whichever it
    // needs.
    for (int tier = 0; tier < 8; ++tier)
        for (int kind = 0; kind < 60; ++kind) Items().Add({eItemCategory::CHAR_RANKUP_MATERIAL, tier, kind}, 5);
    ASSERT_EQ(CharacterTraining(titan).Next(), Step::Promote);
    EXPECT_FALSE(CharacterTraining(titan).Missing());
    take();
    EXPECT_EQ(titan.m_currentRank, 1);
}
