/*
 * Takes a special currency through its life under a clock set by hand: it opens, outlasts a
 * restart and is exchanged once its time has passed. The terms come from the global game
 * variables, the balance lies in the wallet and the slot keeps the state, and
 * CheckAndUpdateCurrencies brings the three together.
 */
#include "player/SpecialCurrencyManager.h"

#include "core/balancing/GameVariables.h"
#include "engine/data/DateTime.h"
#include "player/PlayerWallet.h"

#include <gtest/gtest.h>

TEST(SpecialCurrencies, BecomeOthersWhenTheirTimeIsOver)
{
    double now = 1000.0;
    DateTime::SetClock([&] { return DateTime::FromUnixSeconds(now); });
    SPECIAL_CURRENCY& published = GameVariables::Instance().m_Special2Currency;
    published.currencyId = 3;
    published.startTime = 900;
    published.endTime = 2000;
    published.conversionRate = 0.1f;
    published.convetCurrency = static_cast<int>(eCurrency::Cash);
    published.currencyName = "Stars";

    PlayerWallet wallet;
    SpecialCurrencyManager currencies;
    currencies.CheckAndUpdateCurrencies(wallet);
    EXPECT_TRUE(currencies.slots[1].isActive);
    wallet.AttemptCredit(eCurrency::Special2, 250, "");
    SpecialCurrencyManager next; // the same currencies after a restart of the game
    next.LoadData(currencies.Pack());
    EXPECT_EQ(next.Pack(), currencies.Pack());
    next.CheckAndUpdateCurrencies(wallet);
    EXPECT_EQ(wallet.Balance(eCurrency::Special2), 250);
    now = 2001.0;
    next.CheckAndUpdateCurrencies(wallet);
    EXPECT_FALSE(next.slots[1].isActive);
    EXPECT_EQ(wallet.Balance(eCurrency::Special2), 0);
    // 250 × 0.1 = 25, and the wallet was never initialised, so it held no cash before.
    EXPECT_EQ(wallet.Cash(), 25);
    EXPECT_EQ(next.slots[1].convertedTo, 25);
    // Both settings are global and would reach later tests. The clock also refers to the local
    // variable now, which is gone when this test ends.
    GameVariables::Instance() = {};
    DateTime::SetClock({});
}
