/*
 * Credits and debits a wallet, then compares its balances, its packed text and what the change
 * event reports with worked numbers. Another wallet loaded from such a text must pack to the same
 * text again.
 */
#include "player/PlayerWallet.h"
#include "core/balancing/GameVariables.h"

#include <gtest/gtest.h>

static const std::string rest = "|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0|0";

TEST(PlayerWallet, CreditsAndDebitsWithinItsLimits)
{
    PlayerWallet wallet;
    wallet.Initialize();
    EXPECT_EQ(wallet.Pack(), "10|100|0|0|10|0|100" + rest);
    int64_t heard = 0;
    Connection listener =
        PlayerWallet::OnCurrencyChangeEvent.Connect([&](eCurrency, int64_t, int64_t by) { heard = by; });
    EXPECT_TRUE(wallet.AttemptDebit(eCurrency::Cash, 30, ""));
    EXPECT_EQ(heard, -30);
    EXPECT_FALSE(wallet.AttemptDebit(eCurrency::Cash, 71, ""));
    EXPECT_FALSE(wallet.AttemptDebit(eCurrency::Cash, -5, ""));
    EXPECT_FALSE(wallet.AttemptDebit(eCurrency::InApp, 1, ""));
    EXPECT_TRUE(wallet.AttemptDebit(eCurrency::Reward, 1, ""));
    EXPECT_FALSE(wallet.AttemptCredit(eCurrency::Cash, 0, ""));
    EXPECT_TRUE(wallet.AttemptCredit(eCurrency::Gold, 999'980, ""));
    EXPECT_FALSE(wallet.GetCanCredit(eCurrency::Gold, 10));
    // 999990 + 10 would pass the limit of 999999, yet this credit succeeds and adds just the 9
    // that fit.
    EXPECT_TRUE(wallet.AttemptCredit(eCurrency::Gold, 20, "Cheat"));
    EXPECT_EQ(heard, 9);
    // The fifth number, a total of gold, grew by 999980 but not by the last 9. The eighth is the
    // 30 cash spent, which takes the place of the first zero in rest.
    EXPECT_EQ(wallet.Pack(), "999999|70|0|0|999990|0|100|30" + rest.substr(2));
}

TEST(PlayerWallet, ReadsWhatOlderVersionsKept)
{
    PlayerWallet wallet;
    wallet.AttemptCredit(eCurrency::Respect, 5, "");
    EXPECT_FALSE(wallet.LoadData("many|2|3|4|5|6|7|8|9|10|11|12"));
    EXPECT_EQ(wallet.Gold(), 0);
    EXPECT_EQ(wallet.Balance(eCurrency::MatchChips), 4);
    // Respect keeps its 5, since the twelve saved values don't reach it.
    EXPECT_EQ(wallet.Balance(eCurrency::Respect), 5);
    PlayerWallet other;
    EXPECT_TRUE(other.LoadData(wallet.Pack()));
    EXPECT_EQ(other.Pack(), wallet.Pack());
}
