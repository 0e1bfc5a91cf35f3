/*
 * Checks what reward records do to the player's wallet, items, characters, managers and level.
 * Most tests pass records with a factor to ProcessRewardItem or ProcessRewardList and then read
 * the stores where they should arrive, while RerollItem takes a reward back. Others look at the
 * summary of a match, which merges rewards before they are shown, and at rewards that wait in a
 * save.
 */
#include "player/rewards/RewardAnalyser.h"

#include "items/kinds/eCurrency.h"
#include "items/kinds/eHealKitType.h"
#include "items/kinds/eTeamManagerName.h"
#include "items/tables/Boosts.h"
#include "player/OnePlayer.h"
#include "player/rewards/MatchOutcome.h"
#include "player/rewards/PendingRewards.h"
#include "support/Mishaps.h"

using enum eItemCategory;

class Rewards : public OnePlayer
{
protected:
    static constexpr int cash = static_cast<int>(eCurrency::Cash), gold = static_cast<int>(eCurrency::Gold);
    static constexpr int titan = static_cast<int>(eCharacterNames::Titan);

    int64_t Cash() { return Player().m_wallet.Cash(); }
};

TEST_F(Rewards, OfAFightAllReachThePlayer)
{
    // The factor 2 applies to each kind: 3 gold become 6, 2 kits become 4, 10 shards become 20,
    // and one Titan becomes two.
    RewardAnalyser::ProcessRewardList({{CURRENCY, cash, -1, 100},
                                       {CURRENCY, gold, -1, 3},
                                       {CHARACTERS, titan, 0, 1},
                                       {HEAL_REVIVE_KIT, 0, 0, 2},
                                       {GACHA_SHARDS, static_cast<int>(GachaType::STORY_SHARDS), 0, 10},
                                       // a reward with a chance of one half, which wasn't paid here
                                       {CURRENCY, cash, -1, 5000, 0.5f}},
                                      2.0f, "FIGHT");
    // the list's 100, doubled, and 200 more, which the player gets because the second Titan is only another copy
    EXPECT_EQ(Cash(), 200 + 200);
    EXPECT_EQ(Player().m_wallet.Gold(), 6);
    EXPECT_EQ(Player().ReturnCharacterCount(eCharacterNames::Titan, eRarity::STAR_1), 2);
    EXPECT_EQ(Items().Count({HEAL_REVIVE_KIT, 0}), 4);
    EXPECT_EQ(Items().m_LootCases.GetGachaShards(GachaType::STORY_SHARDS), 20);
}

TEST_F(Rewards, OfAMatchAreOneHeapOfEachKind)
{
    for (eItemCategory kind : {CURRENCY, XP, VIP_POINTS, TOKEN, HEAL_REVIVE_KIT}) {
        MatchOutcome outcome;
        outcome.Add({{kind, 1, 0, 10}, {kind, 1, 0, 30}});
        ASSERT_EQ(outcome.Items().size(), 1u);
        const ItemInfo heap = outcome.Items()[0];
        // Kits keep their amount in Quantity and the other kinds in Value. Either way, 10 and 30
        // must become one entry of 40.
        EXPECT_EQ(kind == HEAL_REVIVE_KIT ? heap.Quantity : heap.Value, 40) << heap.ToString();
    }
}

TEST_F(Rewards, PromiseNoExperienceAtTheTopLevel)
{
    const auto countOf = [] {
        MatchOutcome outcome;
        outcome.Add({{XP, 0, 0, 40}, {CURRENCY, cash, 0, 120}});
        return outcome.Items().size();
    };
    EXPECT_EQ(countOf(), 2u);
    // At the highest level the outcome drops the experience and keeps the cash, so one entry is
    // left of two.
    Player().m_XpLevels.m_CurrentXpLevel = Player().m_XpLevels.GetXpLevelMax();
    EXPECT_EQ(countOf(), 1u);
}

TEST_F(Rewards, AreTakenBackAsFarAsTheyAreThere)
{
    const RewardItem reward(CURRENCY, gold, -1, 10);
    RewardAnalyser::ProcessRewardItem(reward, 1.0f, "");
    // Leaves 7 of the 10 gold. Taking back 10 must then stop at 0, neither refusing nor going down
    // to -3.
    ASSERT_TRUE(Player().m_wallet.AttemptDebit(eCurrency::Gold, 3, ""));
    RewardAnalyser::RerollItem(ItemInfo(reward), 10, "");
    EXPECT_EQ(Player().m_wallet.Gold(), 0);
}

TEST_F(Rewards, AManagerStandsBesideThePlayersTeamFromThenOn)
{
    RewardItem professor(TEAM_MANAGER, static_cast<int>(eTeamManagerName::Professor), 0, 1);
    RewardAnalyser::ProcessRewardItem(professor, 1.0f, "");
    OwnedTeamManagers& managers = Player().m_ownedTeamManagers;
    // A save that begins with a manager who exists only in other tables.
    const std::string saved = "471149;1|2|359;" + managers.Pack();
    // The unknown manager must survive loading and assigning, and Pack must write the same text
    // again, or the entry would be lost with the next save.
    managers.LoadData(saved);
    managers.ReAssign();
    EXPECT_TRUE(managers.IsTeamManagerOwned(eTeamManagerName::Professor));
    EXPECT_EQ(managers.Pack(), saved);
    // This was the only copy, so the manager goes with it.
    RewardAnalyser::RerollItem(ItemInfo(professor), 1, "");
    EXPECT_FALSE(managers.IsTeamManagerOwned(eTeamManagerName::Professor));
}

/// The player had the manager before a reward brought another copy, and then exchanges that reward for a different one.
/// The copy is taken back, but the manager must stay, with all training.
TEST_F(Rewards, AnEarlierManagerStaysWhereAnotherCopyIsTakenBack)
{
    RewardItem professor(TEAM_MANAGER, static_cast<int>(eTeamManagerName::Professor), 0, 1);
    // The id of the cards is four times the manager's number, so each manager has separate cards.
    const auto cards = [&] { return Items().Count({MGR_RANKUP_CARDS, 4 * professor.m_subType1}); };
    RewardAnalyser::ProcessRewardItem(professor, 1.0f, "");
    EXPECT_EQ(cards(), 0);
    // The player has bought the manager before a level gives the same one.
    RewardAnalyser::ProcessRewardItem(professor, 1.0f, "");
    EXPECT_EQ(cards(), 5) << "the player should get the cards for the manager's first promotion";
    const auto told = RewardAnalyser::TakeCachedReward(eGameMode::QUEST);
    ASSERT_TRUE(told);
    EXPECT_EQ(told->Rewards.size(), 1u);
    RewardAnalyser::RerollItem(ItemInfo(professor), 1, "");
    const auto owned = Player().m_ownedTeamManagers.GetOwnedTeamManager(eTeamManagerName::Professor);
    ASSERT_TRUE(owned);
    // All is as it was before the second copy: one manager, and the 5 cards that came with the
    // copy are gone.
    EXPECT_EQ(owned->GetQuantity(), 1);
    EXPECT_EQ(cards(), 0);
}

/// Rewards for the player's alliance must wait, even if the clock is ahead when the game starts, and there is no
/// connection.
TEST_F(Rewards, ForTheAllianceWaitWhateverTheClockSays)
{
    PendingRewards pending;
    pending.AddReward({.id = "7", .expiryTimestamp = now + 86'400});
    // Moves the clock by more than eleven days, far beyond the one day until the reward expires.
    // Loading must keep it all the same.
    now += 1'000'000;
    PendingRewards later;
    EXPECT_TRUE(later.Load(pending.Pack()));
    EXPECT_EQ(later.All().size(), 1u);
}

TEST_F(Rewards, BoostsMakeThemLarger)
{
    ItemId boost{BOOSTS, static_cast<int>(eBoostID::CASH_MULTIPLIER_1)};
    Inventory().Add(boost);
    // The boost has to be in the inventory before it can be used, and in use before the reward
    // comes. It then turns 100 cash into 150.
    Inventory().UseBoost(boost);
    RewardAnalyser::ProcessRewardItem(RewardItem(CURRENCY, cash, -1, 100), 1.0f, "");
    EXPECT_EQ(Cash(), 150);
}

TEST_F(Rewards, ABundleHoldsSeveralThings)
{
    Mishaps::Expect();
    RewardAnalyser::ProcessRewardItem(RewardItem(ITEM_BUNDLE, 0, 0, 2), 1.0f, "");
    // Two bundles bring 5000 cash and 10 materials, so one holds 2500 and 5.
    EXPECT_EQ(Cash(), 5000);
    EXPECT_EQ(Items().Count({CHAR_LEVELUP_MATERIAL, 2, 0}), 10);
    // From here on, each change of currency throws in the middle of paying out the bundle. The
    // materials must still arrive, which makes 10 + 5 = 15.
    const Connection fails = PlayerWallet::OnCurrencyChangeEvent.Connect([](auto&&...) { throw Missing("a screen"); });
    RewardAnalyser::ProcessRewardItem(RewardItem(ITEM_BUNDLE, 0, 0, 1), 1.0f, "");
    EXPECT_EQ(Items().Count({CHAR_LEVELUP_MATERIAL, 2, 0}), 15) << "whatever fails on the way";
}

TEST_F(Rewards, AmountsThatMakeNoSenseDoNoHarm)
{
    // Negative amounts and the category NONE must change nothing, neither adding to the player's
    // belongings nor taking from them.
    RewardAnalyser::ProcessRewardItem(RewardItem(HEAL_REVIVE_KIT, 0, 0, -5), 1.0f, "");
    RewardAnalyser::ProcessRewardItem(RewardItem(CURRENCY, cash, -1, -5), 1.0f, "");
    RewardAnalyser::ProcessRewardItem(RewardItem(NONE, 0, 0, 5), 1.0f, "");
    EXPECT_EQ(Cash() + Items().Count({HEAL_REVIVE_KIT, 0}), 0);
    // Two billion is close to the largest int, 2,147,483,647, so even a small addition or factor
    // could overflow.
    RewardAnalyser::ProcessRewardItem(RewardItem(GACHA, static_cast<int>(GachaType::MAIN_EVENT), 0, 2'000'000'000),
                                      1.0f, "");
    RewardAnalyser::ProcessRewardItem(RewardItem(HEAL_REVIVE_KIT, 0, 0, 2'000'000'000), 1.0f, "");
    // The kits in the inventory and the entries in the stash stop at 1000 together, so a huge
    // amount can't fill the stash without end.
    EXPECT_EQ(Items().Count({HEAL_REVIVE_KIT, 0}) + static_cast<int>(Inventory().GetStashList().size()), 1000);
}

TEST_F(Rewards, OfALevelComeWithIt)
{
    Player().m_XpLevels.Initialize();
    Player().m_XpLevels.CacheXpLevelUp();
    // Gives exactly the limit of level 1, so reaching the limit must be enough for level 2.
    RewardAnalyser::ProcessRewardItem(RewardItem(XP, 0, 0, static_cast<int>(Player().m_XpLevels.GetXpLimit(1))), 1.0f,
                                      "");
    EXPECT_EQ(Player().m_XpLevels.GetCurrentXpLevel(), 2);
    EXPECT_EQ(Player().m_XpLevels.levelUpRewards.size(), 7u);
    EXPECT_EQ(Items().Count({CHAR_RANKUP_MATERIAL, 1, 0}), 3) << "as many as the first promotion takes";
    EXPECT_EQ(Items().GetOwnedTitleList().size(), 1u);
}
