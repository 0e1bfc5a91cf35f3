#include "player/calendars/QV_DailyReward.h"

#include "core/data/DataTable.h"
#include "player/OnePlayer.h"

#include <ctime>
#include <random>

class DailyRewards : public OnePlayer
{
protected:
    static constexpr int64_t day = 86'400;

    DailyRewards() { now = 1'798'761'600; } // the first of January 2027
    ~DailyRewards() override { QV_DailyReward::Reload(); }

    static bool Claim(QV_DailyReward::Calendar calendar)
    {
        return QV_DailyReward::Current().ClaimReward(calendar).has_value();
    }
};

/// On devices all over the world, with a restart before each of two attempts a day.
TEST_F(DailyRewards, ComeOnceADayForFourHundredDays)
{
    DataRecord<QV_DailyRewards::QV_RewardData> rewards("DailyRewards/RewardData_Month.txt");
    rewards.Load();
    std::string save;
    auto claims = [&] {
        QV_DailyRewardManager month(*rewards, false);
        EXPECT_TRUE(month.LoadString(save));
        bool isThere = month.CurrentReward(GameManager::TimeInSeconds()).has_value();
        month.ClaimReward(GameManager::TimeInSeconds());
        save = month.SaveString();
        return isThere;
    };
    const int64_t begun = now;
    for (const char* zone : {"UTC+11", "UTC-13", "Europe/Berlin"}) {
        setenv("TZ", zone, 1);
        tzset();
        save.clear();
        std::mt19937 random(3);
        int claimed = 0, repeated = 0;
        for (int today = 0; today < 400; ++today) {
            int64_t noon = begun + today * day + day / 2;
            now = noon - 1 - static_cast<int64_t>(random() % (day / 2));
            claimed += claims();
            now = noon + static_cast<int64_t>(random() % (day / 2));
            repeated += claims();
        }
        std::printf("%-14s %d claims in 400 days, %d repeated\n", zone, claimed, repeated);
        EXPECT_EQ(claimed, 400);
        EXPECT_EQ(repeated, 0);
    }
    unsetenv("TZ");
    tzset();
}

TEST_F(DailyRewards, BeginAnewWithTheMonth)
{
    now += 29 * day;
    EXPECT_TRUE(Claim(QV_DailyReward::Month));
    now += day;
    EXPECT_TRUE(Claim(QV_DailyReward::Month));
    QV_DailyRewardManager& month = QV_DailyReward::Current().Get(QV_DailyReward::Month);
    EXPECT_EQ(month.ClaimedCount(), 2);
    now += day;
    EXPECT_EQ(month.RewardsList(now).size(), 28u);
    EXPECT_EQ(month.ClaimedCount(), 0);
}

TEST_F(DailyRewards, OfTheWeekGoOnForWhoComesBackInTime)
{
    for (int round = 0; round < 9; ++round) {
        EXPECT_TRUE(Claim(QV_DailyReward::Week));
        EXPECT_FALSE(Claim(QV_DailyReward::Week));
        now += day;
    }
    EXPECT_EQ(QV_DailyReward::Current().Get(QV_DailyReward::Week).ClaimedCount(), 2); // after the seventh, the first
    now += 2 * day;
    EXPECT_TRUE(Claim(QV_DailyReward::Week));
    EXPECT_EQ(QV_DailyReward::Current().Get(QV_DailyReward::Week).ClaimedCount(), 1);
}

TEST_F(DailyRewards, AWrongClockIsForgivenOnceItIsRight)
{
    now += 300 * day;
    EXPECT_TRUE(Claim(QV_DailyReward::Month) && Claim(QV_DailyReward::Week));
    now -= 300 * day;
    EXPECT_FALSE(Claim(QV_DailyReward::Month) || Claim(QV_DailyReward::Week));
    now += day;
    EXPECT_TRUE(Claim(QV_DailyReward::Month) && Claim(QV_DailyReward::Week));
}

TEST_F(DailyRewards, OfTheFirstWeekEndWithALootCase)
{
    EXPECT_FALSE(Claim(QV_DailyReward::Beginner));
    QV_DailyReward::Current().SetBeginnerDailyReward();
    int claims = 0;
    for (int today = 0; today < 10; ++today, now += day) claims += Claim(QV_DailyReward::Beginner);
    EXPECT_EQ(claims, 7);
    EXPECT_EQ(Items().m_LootCases.GetGachaQuantity(GachaType::MAIN_EVENT), 1);
}

TEST_F(DailyRewards, ADamagedSaveBeginsAnew)
{
    game.m_DailyRewardSaveData_Month = "{\"RewardSet\": 7";
    EXPECT_TRUE(Claim(QV_DailyReward::Month));
}
