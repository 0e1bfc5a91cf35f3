/*
 * Checks that the ledger gives a reward once for a key, whether it goes straight to the player or
 * waits in an inbox letter. The tests pay through PayOnce or mark keys by hand, then compare its
 * answer, the wallet's gold and the keys still listed as paid. A refused payment has to leave its
 * key open, and what was forgotten stays so after a save and a load.
 */
#include "player/rewards/RewardLedger.h"

#include "items/kinds/eCurrency.h"
#include "player/OnePlayer.h"
#include "player/inbox/PlayerInbox.h"
#include "player/save/PlayerSaveData.h"

#include <gmock/gmock.h>

class PaidRewards : public OnePlayer
{
protected:
    PaidRewards() { game.Make<PlayerInbox>(); }

    static RewardLedger::Rewards Gold(int amount)
    {
        return {{eItemCategory::CURRENCY, static_cast<int>(eCurrency::Gold), 0, amount}};
    }
    // The time is in milliseconds, while now counts seconds. 0 doesn't count as expired, since
    // letters with it are paid.
    static RewardLedger::Letter Letter(int64_t until = 0)
    {
        return {"L1RR1", [] { return Inbox::Words{"L1", "You took place 1."}; }, until};
    }
    int64_t Gold() { return Player().m_wallet.Gold(); }
};

TEST_F(PaidRewards, ComeOnceForEachKey)
{
    const int64_t before = Gold();
    RewardLedger& ledger = RewardLedger::Current();
    EXPECT_TRUE(ledger.PayOnce("L1/points/1", Gold(5), "TEST"));
    EXPECT_FALSE(ledger.PayOnce("L1/points/1", Gold(5), "TEST"));
    EXPECT_TRUE(ledger.PayOnce("L1/points/2", Gold(7), "TEST"));
    // 5 + 7: the refused second payment adds nothing.
    EXPECT_EQ(Gold(), before + 12);

    EXPECT_TRUE(ledger.PayOnce("L1/place", Gold(9), Letter()));
    EXPECT_FALSE(ledger.PayOnce("L1/place", Gold(9), Letter()));
    PlayerInbox& inbox = PlayerInbox::Current();
    EXPECT_EQ(inbox.Claim(inbox.GetMessages()).size(), 1u);
    inbox.Begin(); // claimed messages are removed from the inbox when the game starts next
    EXPECT_FALSE(ledger.PayOnce("L1/place", Gold(9), Letter()));
    // 12 came directly and 9 with the claimed letter. Its key stays paid though the letter is
    // gone.
    EXPECT_EQ(Gold(), before + 21);
}

/// A payment may cause others, for example by a new level, and these may ask for the first one again. It must be paid
/// only once.
TEST_F(PaidRewards, ComeOnceThoughTheyLeadBackToThemselves)
{
    GameVariables::Instance().Load();
    Player().m_XpLevels.Initialize();
    RewardLedger& ledger = RewardLedger::Current();
    int times = 0;
    // This runs while the outer PayOnce is still giving the XP, so the key has to be marked before
    // the reward is given. Otherwise the inner call would pay again.
    const Connection levels = XpLevels::OnLevelsGained.Connect([&](int, int) {
        ++times;
        EXPECT_FALSE(ledger.PayOnce("L1/points/1", {{eItemCategory::XP, 0, 0, 100'000}}, "TEST"));
    });
    EXPECT_TRUE(ledger.PayOnce("L1/points/1", {{eItemCategory::XP, 0, 0, 100'000}}, "TEST"));
    EXPECT_GE(times, 1);
}

TEST_F(PaidRewards, AreOpenWhereNothingHasCome)
{
    RewardLedger& ledger = RewardLedger::Current();
    EXPECT_FALSE(ledger.PayOnce("L1/place", Gold(9), Letter(now * 1000 - 1))) << "it would have expired already";
    EXPECT_FALSE(ledger.PayOnce("L1/place", {}, Letter()));
    EXPECT_FALSE(ledger.IsPaid("L1/place"));
}

TEST_F(PaidRewards, AreForgottenWithWhateverHasPaidThem)
{
    RewardLedger& ledger = RewardLedger::Current();
    // These keys are alike on purpose: L1RR1 begins L1RR12, and L1 begins L10.
    for (const char* key : {"L1/place/L1RR1", "L1/place/L1RR12", "L1/points/1", "L10/points/1", "L1"})
        ledger.MarkAsPaid(key, "3");
    EXPECT_THAT(ledger.PaidUnder("L1/place/"),
                testing::ElementsAre(testing::Pair("L1RR1", "3"), testing::Pair("L1RR12", "3")));
    ledger.Forget("L1/place/L1RR1");
    EXPECT_TRUE(ledger.IsPaid("L1/place/L1RR12")) << "another one, whose key only begins so";
    // The slash at the end takes all that lies under L1, but neither L1 itself nor L10/points/1.
    ledger.Forget("L1/");
    const Json saved = *Json::Parse(ledger.Pack().Write());
    RewardLedger& next = game.Make<RewardLedger>();
    EXPECT_TRUE(next.Load(saved));
    EXPECT_THAT(next.PaidUnder(""), testing::ElementsAre(testing::Pair("L1", "3"), testing::Pair("L10/points/1", "3")));
}
