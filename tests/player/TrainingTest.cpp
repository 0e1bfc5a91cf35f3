/*
 * Spends items and cash on a wrestler or a manager and checks what the character, the items and
 * the wallet hold afterwards. A Training finds the units that suit the character and suggests some
 * of them; Train uses them up and tells a callback whether they were paid for. Once the points of
 * a rank are full, other items are needed, and for a wrestler Promote takes them. Units may be
 * kept longer than the items they name, so they can be out of date when Train gets them.
 */
#include "player/Training.h"

#include "items/kinds/eMgrContractMatTier.h"
#include "items/kinds/eTierType.h"
#include "player/OnePlayer.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/managers/TeamManager.h"

class Trainings : public OnePlayer
{
protected:
    // Fatal asserts can't be used in a constructor, hence SetUp. If one fails here, googletest
    // skips the body of the test.
    void SetUp() override
    {
        game.Make<Warehouse>().InitializeNow();
        ASSERT_TRUE(Player().AddedCharactersToOwnedList(eCharacterNames::Titan, eRarity::STAR_1, 1, ""));
    }
    // Looks the wrestler up at every call and follows the pointer unchecked, so the player must
    // own him.
    CharacterDetails& Titan() { return *Player().GetOwnedCharacterDetails(eCharacterNames::Titan, eRarity::STAR_1); }
    ItemId Weight(eTierType tier, eCharacterColors color) const
    {
        return {eItemCategory::CHAR_LEVELUP_MATERIAL, static_cast<int>(tier), static_cast<int>(color)};
    }
    void GiveCash(int amount) { Player().m_wallet.AttemptCredit(eCurrency::Cash, amount, ""); }
};

TEST_F(Trainings, TakeAWrestlerThroughTheFirstRank)
{
    EXPECT_TRUE(Training(Titan()).All().empty());
    ASSERT_TRUE(Training(Titan()).MissingItem());
    EXPECT_EQ(Training(Titan()).MissingItem()->Item, eItemCategory::CHAR_LEVELUP_MATERIAL);

    const ItemId own = Weight(eTierType::TIER_1, Titan().m_characterColors);
    Items().Add(own, 200);
    const Training training(Titan());
    EXPECT_LT(training.All().size(), 200u) << "training should take no more weights than the wrestler's rank allows";
    // Weights beyond the present rank aren't hidden from the player: both numbers together make up
    // the 200.
    EXPECT_EQ(training.UnitsForLaterRanks(), 200 - static_cast<int>(training.All().size()));
    // Starts as true, so that the false expected below can only come from the callback.
    bool isPaid = true;
    const auto answer = [&](bool paid) { isPaid = paid; };
    training.Train(training.SuggestedUnits(), answer);
    EXPECT_FALSE(isPaid) << "the player has no cash to pay with";
    EXPECT_EQ(Items().Count(own), 200);
    EXPECT_EQ(Titan().m_currentXp, 0);

    GiveCash(500); // enough to train with three weights (items for training) of the wrestler's own class, at 165 each
    // 3 × 165 = 495 fits into 500, while a fourth weight would make it 660. This Training was made
    // before the cash came, so it must look at the present balance.
    EXPECT_EQ(training.SuggestedUnits().size(), 3u);
    GiveCash(1'000'000);
    const Training::Units all = Training(Titan()).SuggestedUnits();
    EXPECT_LE(Training::XpOf(all), training.Needed()) << "nothing is wasted";
    const float health = Titan().m_Health;
    const int64_t cash = Player().m_wallet.Cash();
    Training(Titan()).Train(all, answer);
    EXPECT_TRUE(isPaid);
    EXPECT_EQ(Player().m_wallet.Cash(), cash - Training::PriceOf(all));
    EXPECT_EQ(Items().Count(own), 200 - static_cast<int>(all.size()));
    EXPECT_GT(Titan().m_Health, health);
    EXPECT_EQ(Player().m_bestCharacter.Count, static_cast<int>(Titan().m_CharRating))
        << "the home screen should show the wrestler's present rating";

    while (Training(Titan()).Needed() > 0) Training(Titan()).Train(Training(Titan()).SuggestedUnits(), answer);
    // With the points of the rank full, weights no longer help, and the missing item is now the
    // one for promotion.
    ASSERT_TRUE(Training(Titan()).MissingItem());
    EXPECT_EQ(Training(Titan()).MissingItem()->Item, eItemCategory::CHAR_RANKUP_MATERIAL);
    Training(Titan()).Promote(answer);
    EXPECT_FALSE(isPaid);
    // Gives exactly the amounts asked for, so the count of 0 at the end shows that the promotion
    // used them up.
    for (const ItemInfo& needed : Training::MaterialsOf(Titan())) Items().Add(needed.Id(), needed.Quantity);
    ASSERT_TRUE(Training(Titan()).CanPromote());
    Training(Titan()).Promote(answer);
    EXPECT_TRUE(isPaid);
    EXPECT_EQ(Titan().m_currentRank, 1);
    EXPECT_EQ(Items().Count({eItemCategory::CHAR_RANKUP_MATERIAL}), 0);
}

/// Weights are the items with which wrestlers are trained. Each can be used only once, however often the player
/// presses, and whatever a screen still shows.
TEST_F(Trainings, UseEachWeightOnce)
{
    GiveCash(1'000'000);
    Items().Add(Weight(eTierType::TIER_1, Titan().m_characterColors), 1);
    const Training::Units one = Training(Titan()).SuggestedUnits();
    ASSERT_EQ(one.size(), 1u);
    std::vector<bool> answers;
    // The list still names the weight after the first press has used it. The second press must
    // notice this, answer false and take no cash.
    for (int presses = 0; presses < 2; ++presses)
        Training(Titan()).Train(one, [&](bool isPaid) { answers.push_back(isPaid); });
    EXPECT_EQ(answers, (std::vector{true, false}));
    EXPECT_EQ(Player().m_wallet.Cash(), 1'000'000 - Training::PriceOf(one));
}

TEST_F(Trainings, SellNoCashForWhatIsUsedUp)
{
    PlayerWallet::Condition isOffered;
    const Connection seller = PlayerWallet::OnLowCurrencyEvent.Connect(
        [&](eCurrency, int, int64_t, const PlayerWallet::Answer&, const PlayerWallet::Condition& stillHolds) {
            // Keeps a copy of the condition, so that it can be asked again after the event, as an
            // open question on the screen would do.
            isOffered = stillHolds;
        });
    Items().Add(Weight(eTierType::TIER_1, Titan().m_characterColors), 1);
    // A unit is suggested even without cash, so that there is a price to ask the player for.
    const Training::Units one = Training(Titan()).SuggestedUnits();
    Training(Titan()).Train(one, [](bool) {});
    ASSERT_TRUE(isOffered && isOffered());
    Items().Consume(one[0].id);
    EXPECT_FALSE(isOffered()) << "the question closes by itself";
}

TEST_F(Trainings, PreferWhatSuitsTheWrestler)
{
    using enum eCharacterColors;
    GiveCash(1'000'000);
    const eCharacterColors own = Titan().m_characterColors;
    // The weights are added in another order than the one expected, so the sorting is Training's
    // own: the wrestler's class comes first, then TRANSPERENT weights from the higher tier down.
    for (const ItemId& weight : {Weight(eTierType::TIER_1, TRANSPERENT), Weight(eTierType::TIER_1, own),
                                 Weight(eTierType::TIER_2, TRANSPERENT), Weight(eTierType::TIER_1, HIGHFLYER)})
        Items().Add(weight);
    const Training training(Titan());
    std::string order;
    for (const Training::Unit& unit : training.All())
        order +=
            (unit.id.subtype2 == static_cast<int>(own) ? "own " : "any ") + std::to_string(unit.id.subtype1) + ", ";
    EXPECT_EQ(order, "own 1, any 2, any 1, ") << "other classes train with theirs";
}

TEST_F(Trainings, TakeManagersTheSameWay)
{
    ASSERT_TRUE(Player().m_ownedTeamManagers.AddedTeamMangersToOwnedList(eTeamManagerName::Baron, 1));
    TeamManager& baron = *Player().m_ownedTeamManagers.GetOwnedTeamManager(eTeamManagerName::Baron)->m_TeamManager;
    GiveCash(1'000'000);
    const ItemId contract{eItemCategory::MGR_CONTRACT_MATERIAL, static_cast<int>(eMgrContractMatTier::CONTRACT_L)};
    const auto ignore = [](bool) {};
    // This ends only if the contracts bring points, so the cash has to last for the whole rank.
    // One contract is added and used in each round, which leaves none over.
    while (Training(baron).Needed() > 0) {
        Items().Add(contract);
        Training(baron).Train(Training(baron).SuggestedUnits(), ignore);
    }
    EXPECT_EQ(Items().Count(contract), 0);
    EXPECT_GT(baron.m_currentLevel, 0);
    ASSERT_TRUE(Training(baron).MissingItem());
    EXPECT_EQ(Training(baron).MissingItem()->Item, eItemCategory::MGR_RANKUP_CARDS);
    int copies = 0;
    EXPECT_TRUE(baron.LoadData("145;9945;145;0", copies)); // a save from a time when managers had more ranks
    // Values beyond the present ranks are read without an error, and the manager counts as fully
    // trained.
    EXPECT_TRUE(baron.IsMaxedOut());
}
