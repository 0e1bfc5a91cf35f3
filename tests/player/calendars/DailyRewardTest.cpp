#include "player/calendars/QV_DailyReward.h"

#include "core/data/DataTable.h"
#include "items/tables/ItemTables.h"
#include "player/OnePlayer.h"
#include "player/calendars/TimedEventsManager.h"
#include "player/passes/VipPassManager.h"
#include "support/DataFiles.h"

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

/// The player tries twice a day to claim the reward, at any hour and anywhere in the world, with a restart before each
/// try.
TEST_F(DailyRewards, ComeOnceADayForFourHundredDays)
{
    DataRecord<QV_DailyRewards::QV_RewardData> rewards("DailyRewards/RewardData_Month.txt");
    rewards.Load();
    std::string save;
    int promised = 0; // rewards that the calendar shows for this month
    auto claims = [&] {
        QV_DailyRewardManager month(*rewards, false);
        EXPECT_TRUE(month.LoadString(save));
        bool isThere = month.CurrentReward(GameManager::TimeInSeconds()).has_value();
        if (month.ClaimedCount() == 0) promised = month.ReachableCount(GameManager::TimeInSeconds());
        EXPECT_EQ(month.ReachableCount(GameManager::TimeInSeconds()), promised);
        month.ClaimReward(GameManager::TimeInSeconds());
        save = month.SaveString();
        return isThere;
    };
    const int64_t begun = now;
    for (const char* zone : {"UTC+11", "UTC+5", "UTC-13", "Europe/Berlin"}) {
        setenv("TZ", zone, 1);
        tzset();
        save.clear();
        std::mt19937 random(3);
        int claimed = 0, repeated = 0;
        for (int today = 0; today < 400; ++today) {
            const double noon = static_cast<double>(begun + today * day + day / 2);
            const int64_t midnight = DateTime::FromUnixSeconds(noon).ToLocal().Date().UnixSeconds();
            const int64_t hour = static_cast<int64_t>(random() % (day - 1));
            now = midnight + hour;
            claimed += claims();
            now += 1 + static_cast<int64_t>(random()) % (day - hour - 1);
            repeated += claims();
        }
        std::printf("%-14s %d claims in 400 days, %d repeated\n", zone, claimed, repeated);
        EXPECT_EQ(claimed, 400);
        EXPECT_EQ(repeated, 0);
    }
    unsetenv("TZ");
    tzset();
}

/// A player who comes each night at ten past midnight gets all rewards of a month, even when summer time begins, which
/// makes one night an hour shorter.
TEST_F(DailyRewards, GoToAPlayerWhoComesEachNightAtTenPastMidnight)
{
    setenv("TZ", "Europe/Berlin", 1);
    tzset();
    const int64_t first = DateTime::From(2027, 2, 28, 23, 10)->UnixSeconds();
    int claims = 0;
    for (int today = 0; today < 31; ++today) {
        now = first + today * day;
        now -= int64_t{3600} * DateTime::FromUnixSeconds(static_cast<double>(now)).ToLocal().Hour();
        claims += Claim(QV_DailyReward::Month);
    }
    EXPECT_EQ(claims, 31);
    unsetenv("TZ");
    tzset();
}

/// The player travels so that it is eleven in the evening again and again, but gets each day's reward only once.
TEST_F(DailyRewards, ComeOnceADayThoughTheTimeZoneChanges)
{
    constexpr int64_t hour = 3600;
    const auto claimsWhere = [](int64_t hoursWest) {
        setenv("TZ", ("UTC" + std::to_string(hoursWest)).c_str(), 1);
        tzset();
        QV_DailyReward::Reload(); // reads the calendars again, as if they had changed while the game was closed
        return Claim(QV_DailyReward::Month);
    };
    now += 9 * day + hour / 2;
    int claims = 0;
    for (const int64_t end = now + 3 * day; now < end; now += hour) {
        // hours by which a place's clock is behind Greenwich, so that it is 23:30 there
        const int64_t west = (now / hour + 1) % 24;
        claims += claimsWhere(west > 12 ? west - 24 : west);
    }
    EXPECT_LE(claims, 4);
    now += 2 * day;
    now -= now % day - 18 * hour;
    EXPECT_TRUE(claimsWhere(8)) << "in the morning";
    now += 14 * hour;
    EXPECT_TRUE(claimsWhere(-13)) << "another day has come where the player has landed";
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
    EXPECT_EQ(month.ReachableCount(now), 2) << "it ends today";
    now += day;
    EXPECT_EQ(month.RewardsList(now).size(), 28u);
    EXPECT_EQ(month.ClaimedCount(), 0);
}

TEST_F(DailyRewards, OfTheHolidaysIncludeTheLeapDay)
{
    for (const auto& [year, isLeapYear] : {std::pair(2027, false), std::pair(2028, true)}) {
        now = DateTime::From(year, 3, 1, 12)->UnixSeconds() - day;
        EXPECT_EQ(Claim(QV_DailyReward::Holiday), isLeapYear) << year;
        now += day;
        EXPECT_FALSE(Claim(QV_DailyReward::Holiday));
    }
}

TEST_F(DailyRewards, ComeBackEveryYear)
{
    const auto claimed = [&](QV_DailyReward::Calendar calendar) {
        QV_DailyReward::Reload(); // as after a restart
        EXPECT_TRUE(Claim(calendar));
        return QV_DailyReward::Current().Get(calendar).ClaimedCount();
    };
    now -= day; // the last day of the year
    EXPECT_EQ(claimed(QV_DailyReward::Holiday), 1);
    now += day;
    EXPECT_EQ(claimed(QV_DailyReward::Holiday), 2) << "it goes on after New Year";
    for (int year = 0; year < 60; year += 20, now += 20 * 365 * day) {
        EXPECT_EQ(claimed(QV_DailyReward::Month), 1);
        now += day;
        EXPECT_EQ(claimed(QV_DailyReward::Month), 2);
    }
}

TEST_F(DailyRewards, OfTheWeekGoOnForAPlayerWhoComesBackInTime)
{
    for (int round = 0; round < 9; ++round) {
        EXPECT_TRUE(Claim(QV_DailyReward::Week));
        EXPECT_FALSE(Claim(QV_DailyReward::Week));
        now += day;
    }
    // Nine rewards were claimed. After the seventh, the calendar has begun again, so two count in its second week.
    EXPECT_EQ(QV_DailyReward::Current().Get(QV_DailyReward::Week).ClaimedCount(), 2);
    now += 2 * day;
    EXPECT_TRUE(Claim(QV_DailyReward::Week));
    EXPECT_EQ(QV_DailyReward::Current().Get(QV_DailyReward::Week).ClaimedCount(), 1);
}

/// The calendar always shows the next reward, even if it isn't ready yet: when the player comes late on one day, and
/// early on the next.
TEST_F(DailyRewards, OfTheWeekGoOnForAPlayerWhoComesEachDay)
{
    std::mt19937 random(5);
    const int64_t begun = now;
    int claimed = 0;
    for (int today = 0; today < 400; ++today) {
        now = begun + today * day + static_cast<int64_t>(random() % day);
        if (!Claim(QV_DailyReward::Week)) continue;
        const int next = ++claimed % 7;
        ASSERT_EQ(QV_DailyReward::Current().Get(QV_DailyReward::Week).ClaimedCount(), next) << "on day " << today;
    }
    EXPECT_GT(claimed, 300);
}

TEST_F(DailyRewards, AWrongClockIsForgivenOnceItIsRight)
{
    const auto claimBoth = [] { // claims the rewards of both calendars after a restart
        QV_DailyReward::Reload();
        const bool isMonth = Claim(QV_DailyReward::Month), isWeek = Claim(QV_DailyReward::Week);
        EXPECT_EQ(isMonth, isWeek);
        return isMonth && isWeek;
    };
    for (int i = 0; i < 3; ++i, now += day) EXPECT_TRUE(claimBoth());
    now += 40 * day;
    EXPECT_TRUE(claimBoth());
    now -= 40 * day;
    EXPECT_FALSE(claimBoth());
    for (int claimed = 4; claimed < 7; ++claimed) {
        now += day;
        EXPECT_TRUE(claimBoth());
        for (QV_DailyReward::Calendar calendar : {QV_DailyReward::Month, QV_DailyReward::Week})
            EXPECT_EQ(QV_DailyReward::Current().Get(calendar).ClaimedCount(), claimed);
    }
}

/// While the clock is wrong, the player claims rewards on several days. Rewards that were claimed before must not be
/// lost.
TEST_F(DailyRewards, AClockThatWasWrongForDaysCostsNothing)
{
    constexpr std::array calendars{QV_DailyReward::Month, QV_DailyReward::Week};
    const int64_t begun = now;
    // `wrongBy`: days by which the clock is wrong; a device with an empty battery may go back by years. `expected`: how
    // many of the claimed rewards count at the end; the clock was right on five days.
    for (const auto& [wrongBy, expected] : {std::pair{40, 4}, {-2000, 5}}) {
        game.m_DailyRewardSaveData_Month = game.m_DailyRewardSaveData_Week = {};
        for (int today = 0; today < 8; ++today) {
            const bool isWrong = today >= 3 && today < 6;
            now = begun + (isWrong ? today + wrongBy : wrongBy < 0 && today >= 6 ? today - 3 : today) * day;
            QV_DailyReward::Reload(); // as after a restart
            for (const QV_DailyReward::Calendar calendar : calendars) Claim(calendar);
        }
        for (const QV_DailyReward::Calendar calendar : calendars)
            EXPECT_EQ(QV_DailyReward::Current().Get(calendar).ClaimedCount(), expected) << calendar << " " << wrongBy;
    }
}

/// Calendars of old saves go on once the clock is right. These saves contain the time of the last claim, and some of
/// them that of the one before.
TEST_F(DailyRewards, OfSavesFromEarlierVersionsGoOnOnceTheClockIsRight)
{
    DataRecord<QV_DailyRewards::QV_RewardData> rewards("DailyRewards/RewardData_Month.txt");
    rewards.Load();
    const int64_t begun = now;
    for (const auto& [ahead, knowsBefore, expected] : {std::tuple{40, true, 3}, {4, false, 4}}) {
        QV_DailyRewardManager month(*rewards, false);
        for (int today = 0; today < 3; ++today) month.ClaimReward(begun + today * day);
        const Json before = Json::Parse(month.SaveString()).ValueOr({});
        month.ClaimReward(begun + (2 + ahead) * day);
        Json save = Json::Parse(month.SaveString()).ValueOr({});
        save.Remove("TakenEarlier");
        if (knowsBefore) save.Set("RewardSetBefore", before["RewardSet"]);
        ASSERT_TRUE(month.LoadString(save.Write()));
        EXPECT_FALSE(month.CurrentReward(begun + 2 * day));
        EXPECT_EQ(month.ClaimedCount(), expected);
    }
}

/// A clock that was ahead has brought the player some days' rewards too early. When these days really come, no reward
/// may be lost.
TEST_F(DailyRewards, DaysThatHadComeTooEarlyTakeNothingWhenTheyCome)
{
    const int64_t begun = now;
    for (int today = 0; today < 2; ++today) {
        now = begun + (40 + today) * day;
        EXPECT_TRUE(Claim(QV_DailyReward::Month));
    }
    int claimed = 0;
    for (int today = 0; today < 50; ++today) {
        now = begun + today * day;
        QV_DailyReward::Reload();
        claimed += Claim(QV_DailyReward::Month);
    }
    EXPECT_GE(claimed, 49);
    EXPECT_EQ(QV_DailyReward::Current().Get(QV_DailyReward::Month).ClaimedCount(), 19);
}

/// A wrong clock is put right on the last day of a month. The player must not lose that day's reward.
TEST_F(DailyRewards, AWrongClockThatIsPutRightAtAMonthsEndCostsNothing)
{
    const auto start = [] {
        QV_DailyReward::Reload();
        return QV_DailyReward::Current().HasStarted(QV_DailyReward::Month);
    };
    now += 30 * day;
    EXPECT_TRUE(Claim(QV_DailyReward::Month));
    now += 40 * day;
    EXPECT_TRUE(start() && Claim(QV_DailyReward::Month));
    now -= 40 * day;
    EXPECT_TRUE(start());
    now += day;
    EXPECT_TRUE(start() && Claim(QV_DailyReward::Month)) << "of the first";
}

/// However the clock jumps, claimed rewards stay claimed, and the others still come.
TEST_F(DailyRewards, AClockThatLeapsAboutChangesNothing)
{
    constexpr int64_t ahead = 40 * day, back = -365 * day;
    const int64_t begun = now;
    for (const std::vector<int64_t>& wrong : std::vector<std::vector<int64_t>>{
             {ahead}, {back}, {-10 * day}, {ahead, back}, {back, ahead}, {back, ahead, back}}) {
        SCOPED_TRACE(testing::PrintToString(wrong));
        now = begun;
        game.m_DailyRewardSaveData_Month = game.m_DailyRewardSaveData_Week = {};
        QV_DailyReward::Reload();
        QV_DailyReward::Current().SetBeginnerDailyReward();
        constexpr std::array calendars{QV_DailyReward::Month, QV_DailyReward::Week, QV_DailyReward::Beginner};
        for (int today = 1; today <= 6; ++today, now += day) {
            for (const QV_DailyReward::Calendar calendar : calendars) EXPECT_TRUE(Claim(calendar)) << calendar;
            const int64_t right = now;
            for (const int64_t leap : wrong) {
                now = right + leap;
                if (today % 2) QV_DailyReward::Reload();
                for (const QV_DailyReward::Calendar calendar : calendars)
                    QV_DailyReward::Current().CurrentReward(calendar);
            }
            now = right + 60;
            if (today % 3) QV_DailyReward::Reload();
            for (const QV_DailyReward::Calendar calendar : calendars) {
                EXPECT_FALSE(Claim(calendar)) << calendar;
                EXPECT_EQ(QV_DailyReward::Current().Get(calendar).ClaimedCount(), today) << calendar;
            }
            now = right;
        }
    }
}

/// A new player begins while the clock is ahead. The first week must begin when the clock is right, whether this is at
/// the second start or later.
TEST_F(DailyRewards, OfTheFirstWeekBeginWhenTheClockIsRight)
{
    for (const int64_t second : {int64_t{0}, -365 * day}) {
        const int64_t right = now;
        now = right + 40 * day;
        QV_DailyReward::Current().SetBeginnerDailyReward();
        now = right + second;
        EXPECT_TRUE(QV_DailyReward::Current().CurrentReward(QV_DailyReward::Beginner));
        now = right;
        int claims = 0;
        for (int today = 0; today < 50; ++today, now += day) claims += Claim(QV_DailyReward::Beginner);
        EXPECT_EQ(claims, 7) << second;
    }
}

/// The player begins while the clock is a month behind. When the clock is right again, the first week must still have
/// its other days. But if a server has confirmed the clock's time at the beginning, a month has really passed, and the
/// week is over.
TEST_F(DailyRewards, OfTheFirstWeekWaitForAClockThatWasBehind)
{
    for (const bool knowsTime : {false, true}) {
        const int64_t right = now;
        now = right - 30 * day;
        QV_DailyReward::Current().SetBeginnerDailyReward();
        EXPECT_TRUE(Claim(QV_DailyReward::Beginner));
        if (knowsTime) QV_DailyReward::Current().Get(QV_DailyReward::Beginner).TrustClock();
        QV_DailyReward::Current().Get(QV_DailyReward::Beginner); // Get also saves what has changed in the calendar
        QV_DailyReward::Reload();
        now = right;
        int claims = 0;
        for (int today = 0; today < 50; ++today, now += day) claims += Claim(QV_DailyReward::Beginner);
        EXPECT_EQ(claims, knowsTime ? 0 : 6);
    }
}

/// The player comes every day after a restart, but claims only the first reward. The calendar of the first week must
/// end all the same.
TEST_F(DailyRewards, OfTheFirstWeekAreOverAfterIt)
{
    QV_DailyReward::Current().SetBeginnerDailyReward();
    EXPECT_TRUE(Claim(QV_DailyReward::Beginner));
    for (int today = 0; today < 30; ++today, now += day) {
        QV_DailyReward::Reload();
        EXPECT_EQ(QV_DailyReward::Current().HasStarted(QV_DailyReward::Beginner), today < 7) << today;
    }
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

/// New players who come each day get all rewards of the first week, up to the last prize that the calendar promises.
TEST_F(DailyRewards, OfTheFirstWeekGoToAPlayerWhoComesEachDay)
{
    std::mt19937 random(5);
    const int64_t begun = now;
    for (const auto& [zone, hours] : {std::pair("UTC", 0), {"UTC+8", 8}, {"UTC-9", -9}}) {
        setenv("TZ", zone, 1);
        tzset();
        for (int newcomer = 0; newcomer < 30; ++newcomer) {
            int claims = 0;
            for (int today = 0; today < 7; ++today) {
                now = begun + today * day + hours * 3600 + static_cast<int64_t>(random() % day);
                if (today == 0) QV_DailyReward::Current().SetBeginnerDailyReward();
                claims += Claim(QV_DailyReward::Beginner);
            }
            ASSERT_EQ(claims, 7) << zone;
        }
    }
    unsetenv("TZ");
    tzset();
}

/// Some groups of players have a calendar of their own. A player who has begun it keeps it until it is over.
TEST_F(DailyRewards, SomeGroupsHaveCalendarsOfTheirOwn)
{
    DataFiles files;
    files.Deliver("DailyRewards/RewardData_Payers.txt", R"({"Configuration": {"DailyRewardUserReturnDuration": 86400,
        "IsCalendarBased": true, "StartTime": "01 Jan 2027 00:00:00"}, "DailyRewardSetDataCollection": [{"SetKey": "thanks",
        "StartDate": "01 Jan 2027 00:00:00", "EndDate": "04 Jan 2027 00:00:00", "SetDataCollection": [{"RewardsList": [
        {"RewardItem": {"ItemCat": 4, "Quantity": 7}}, {"RewardItem": {"ItemCat": 4, "Quantity": 8}}]}]}]})");
    constexpr int paid = 2;
    GameVariables::Instance().DailyRewardCohort.Month = {
        {.LevelMax = -1, .PlayerSpenderType = paid, .RewardDataFileName = "RewardData_Payers"}};
    auto gold = [&] {
        QV_DailyReward::Reload();
        std::optional<RewardItem> reward = QV_DailyReward::Current().ClaimReward(QV_DailyReward::Month);
        return reward && reward->m_subType1 == 0 ? reward->m_quantity : 0;
    };
    Player().m_totalAmountSpent = 5.0;
    EXPECT_EQ(gold(), 7);
    GameVariables::Instance().DailyRewardCohort = {};
    setenv("TZ", "UTC+5", 1);
    tzset();
    // in the time zone that was just set, five hours behind, it is still the evening of the calendar's last day
    now = DateTime::From(2027, 1, 4, 2)->UnixSeconds();
    EXPECT_EQ(gold(), 8);
    unsetenv("TZ");
    tzset();
    now += day;
    EXPECT_EQ(gold(), 0); // no gold, since the usual calendar begins with cash
}

TEST_F(DailyRewards, OfAVipPassBeginAnewWhereTheirTableIsShorterNow)
{
    VipPassManager& pass = *Player().m_vipPassManager;
    pass.UpdateVipPass(
        {.productId = "com.quovanegames.kravix.vip_pass_basic", .storeSubscriptionExpTime = now + 90 * day});
    for (int today = 0; today < 29; ++today, now += day) EXPECT_TRUE(pass.ClaimTodaysReward());
    auto& table = ItemTables::Current().m_vipCalendar;
    {
        DataFiles files;
        files.Deliver("VIPSystem/VIPCalendarData.txt", R"({"m_vipCalendarData": {"m_calendarLength": 28,
            "m_listReward": [{"RewardItem": {"m_ItemCategory": 4, "m_quantity": 7}}]}})");
        table.Load();
    }
    for (int today = 0; today < 3; ++today, now += day) EXPECT_TRUE(pass.ClaimTodaysReward()) << today;
    table.Load();
}

TEST_F(DailyRewards, AnotherDayIsNoticedOnce)
{
    int days = 0;
    Connection listener = TimedEventsManager::OnLastLaunchDateChangeEvent_UTC.Connect([&] { ++days; });
    TimedEventsManager time;
    time.CheckEventTriggers();
    now += day - 30;
    time.CheckEventTriggers();
    EXPECT_EQ(days, 0) << "the first one has only begun";
    EXPECT_EQ(time.GetTimeTillNextDay_UTC(), "00h 00m 30s");
    now += 30;
    for (int i = 0; i < 2; ++i) time.CheckEventTriggers();
    EXPECT_EQ(days, 1);
}

TEST_F(DailyRewards, OfTheMonthCanWaitUntilThePlayerKnowsTheGame)
{
    const auto hasStarted = [](QV_DailyReward::Calendar it) { return QV_DailyReward::Current().HasStarted(it); };
    EXPECT_TRUE(hasStarted(QV_DailyReward::Month));
    RemoteSwitches::Get().MonthlyCalenderStartDelay = GameManager::GetInstallDays() + 1;
    EXPECT_FALSE(hasStarted(QV_DailyReward::Month));
    EXPECT_FALSE(Claim(QV_DailyReward::Month));
    EXPECT_TRUE(hasStarted(QV_DailyReward::Week));
}

TEST_F(DailyRewards, ADamagedSaveBeginsAnew)
{
    game.m_DailyRewardSaveData_Month = "{\"RewardSet\": 7";
    EXPECT_TRUE(Claim(QV_DailyReward::Month));
}
