// How much work each client may cause the servers. The test sets the clock.
#include "server/Budgets.h"

#include "server/Limits.h"

#include <gmock/gmock.h>

using Servers::Budget, Servers::Budgets, Servers::Cost;

namespace {

class Neighbours : public testing::Test
{
protected:
    int Wait(const char* device, const Cost& next = {.work = 1.0})
    {
        return budgets.SecondsToWait({device, "home"}, next, now,
                                     [&] { return std::string_view(device) != "stranger"; });
    }
    void Spend(const char* device, const Cost& cost) { budgets.Charge({device, "home"}, cost, now); }

    static constexpr Budget device{{.work = 3.0, .kept = 30.0}, {.work = 1.0, .kept = 1.0}};
    static constexpr Budget address{{.work = 10.0, .kept = 100.0}, {.work = 2.0, .kept = 2.0}};
    static constexpr Budget reserve{{.work = 0.5, .kept = 5.0}, {.work = 0.1, .kept = 1.0}};
    Budgets budgets{device, address, reserve};
    double now = 1000.0;
};

}

TEST_F(Neighbours, WaitForWhatTheyHaveSpentThemselves)
{
    Spend("Eve", {.work = 3.5});
    EXPECT_EQ(Wait("Eve"), 30) << "half of what a minute brings";
    EXPECT_EQ(Wait("Eve", {.kept = 1.0}), 0) << "there is room for that";
    EXPECT_EQ(Wait("Ann"), 0);
    now += 29.0;
    EXPECT_EQ(Wait("Eve"), 1);
    now += 1.0;
    EXPECT_EQ(Wait("Eve"), 0);
    Spend("Eve", {.work = 1000.0});
    EXPECT_EQ(Wait("Eve"), 60) << "games wait no longer";
    now += 100'000.0;
    EXPECT_EQ(Wait("Eve"), 0);
}

TEST_F(Neighbours, KeepPlayingWhileStrangersHaveSpentWhatTheirAddressHas)
{
    for (int i = 0; i < 10; ++i) Spend(("mob" + std::to_string(i)).c_str(), {.work = 1.1});
    EXPECT_EQ(Wait("stranger"), 30);
    EXPECT_EQ(Wait(""), 30) << "requests without a device's key should wait as long as a stranger's";
    EXPECT_EQ(Wait("Ann"), 0);
    Spend("Ann", {.work = 0.6});
    EXPECT_EQ(Wait("Ann"), 30) << "her reserve isn't endless";
    EXPECT_EQ(Wait("Bo"), 0);
    now += 30.0;
    EXPECT_EQ(Wait("stranger"), 0) << "what players had of their own, their address hasn't paid for";
}

/// A player must not have to wait because somebody else at the same address wants long answers.
TEST(BudgetsOfServers, KnowWhoWantsLongAnswers)
{
    Budgets budgets(Servers::Limits::device, Servers::Limits::address, Servers::Limits::reserve);
    const auto isSlow = [&](const char* device, const char* address, double now) {
        return budgets.RecentOf({device, address}, now).isSlow;
    };
    budgets.Charge({"Ann", "home"}, {.work = 0.01, .slow = 0.025}, 0.0);
    EXPECT_FALSE(isSlow("Ann", "home", 0.0)) << "one save";
    for (int i = 0; i < 10; ++i) budgets.Charge({"Eve", "club"}, {.work = 0.02, .slow = 0.1}, 0.0);
    budgets.Charge({"Bo", "club"}, {.work = 0.02}, 0.0);
    EXPECT_TRUE(isSlow("Eve", "club", 1.0));
    EXPECT_TRUE(isSlow("", "club", 1.0)) << "a device that nobody knows";
    EXPECT_FALSE(isSlow("Bo", "club", 1.0));
    EXPECT_FALSE(isSlow("Eve", "club", 600.0));
    budgets.Charge({"Ann", "school"}, {.work = 20.0}, 0.0);
    EXPECT_LT(budgets.RecentOf({"", "school"}, 0.0).work, 1.0) << "newcomers wait for that only a little";
}

/// Three hundred games at one address send some fifty requests each within the same second. All must be answered.
TEST(BudgetsOfServers, SufficeForThreeHundredPlayersBehindOneAddress)
{
    Budgets budgets(Servers::Limits::device, Servers::Limits::address, Servers::Limits::reserve);
    const Cost question{.work = 0.001, .answered = 20'000.0, .kept = 1000.0};
    int refused = 0;
    for (int i = 0; i < 300 * 56; ++i) {
        const Budgets::Asker asker{"player" + std::to_string(i % 300), "dormitory"};
        refused += budgets.SecondsToWait(asker, question, 5.0, [] { return true; }) > 0;
        budgets.Charge(asker, question, 5.0);
    }
    EXPECT_EQ(refused, 0);
}

/// All machines are copies of one on which the game had been started, so they have the same device key. The servers
/// must answer all of them.
TEST(BudgetsOfServers, SufficeForAClassWhoseMachinesHaveOneKey)
{
    Budgets budgets(Servers::Limits::device, Servers::Limits::address, Servers::Limits::reserve);
    int refused = 0;
    for (int pupil = 0; pupil < 40; ++pupil) {
        const Budgets::Asker asker{"copied", "10.0.0." + std::to_string(pupil)};
        const Cost first{.work = 0.05, .answered = 1'000'000.0, .kept = 50'000.0, .accounts = 1.0};
        refused += budgets.SecondsToWait(asker, first, 5.0, [] { return true; }) > 0;
        budgets.Charge(asker, first, 5.0);
    }
    EXPECT_EQ(refused, 0);
}
