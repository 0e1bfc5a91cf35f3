/*
 * Checks how time on the clock reaches rewards, also time that passes while their object is
 * switched off. A Timer measures the seconds since it was last asked, and the Rewarders on the
 * same object hand them to their rewards, which decide for themselves when they are ripe. The
 * tests replace the global clock and move it by hand, so hours pass without waiting. Objects are
 * switched off while they are put together, because switching them on is what makes the components
 * catch up with the clock.
 */
#include "core/components/Rewarder.h"
#include "core/components/Timer.h"
#include "engine/data/DateTime.h"
#include "engine/data/Preferences.h"
#include "engine/scene/SceneObject.h"
#include "support/UiPlayer.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

/// A reward that becomes available after an hour, and leaves the list when it is claimed.
struct HourlyReward : IReward
{
    // Null where the reward is made by its type name. Claim goes through this pointer, so only a
    // reward with an owner may be claimed.
    Rewarder* owner = nullptr;
    double seconds = 0.0;
    int claims = 0;

    explicit HourlyReward(Rewarder* rewarder = nullptr) : owner(rewarder) {}
    double GetElapseDuration() const override { return seconds; }
    void SetElapseDuration(double value) override { seconds = value; }
    Json GetAmount() const override { return 1; }
    std::string GetType() const override { return "hourly"; }
    bool IsDeliverable() const override { return seconds >= 3600.0; }
    void Attempt(const std::string&) override {}
    void Claim(bool) override
    {
        // Counted before the removal, since the list may hold the last reference to this reward.
        // After erase_if no member may be touched.
        ++claims;
        std::erase_if(owner->rewards, [&](const auto& reward) { return reward.get() == this; });
    }
    void Reset() override { seconds = 0.0; }
    void Update(double deltaSeconds) override { seconds += deltaSeconds; }
    void Deliver() override {}
};

/// Rewards with a clock that the test sets.
class RewarderTest : public testing::Test
{
protected:
    void SetUp() override
    {
        DateTime::SetClock([this] { return m_now; });
    }
    // The clock function holds a pointer to this fixture, so it has to go before the fixture does.
    void TearDown() override { DateTime::SetClock({}); }
    DateTime m_now = *DateTime::From(2030, 5, 1, 12, 0, 0);
};

}

TEST_F(RewarderTest, RewardsRipenWhileTheGameIsClosed)
{
    SceneObject& object = SceneObject::Create("rewards");
    object.SetActive(false);
    auto& timer = object.Add<Timer>();
    timer.updateRate = 1.0f;
    auto &rewarder = object.Add<Rewarder>(), &second = object.Add<Rewarder>();
    std::vector<std::shared_ptr<HourlyReward>> rewards;
    // Two rewards go to the first Rewarder and one to the second. The extra references in this
    // list keep the claims readable after the rewards have left their owners.
    for (Rewarder* owner : {&rewarder, &rewarder, &second}) {
        rewards.push_back(std::make_shared<HourlyReward>(owner));
        owner->rewards.push_back(rewards.back());
    }
    std::vector<bool> availability;
    size_t delivered = 0;
    Connection onAvailable = rewarder.RewardAvaliblity.Connect([&](bool is) { availability.push_back(is); });
    Connection onDelivery = rewarder.RewardDelivery.Connect([&](const Rewards& ripe) { delivered = ripe.size(); });

    object.SetActive(true);
    rewarder.ClaimAvaliablity();
    EXPECT_THAT(availability, ElementsAre(false));
    EXPECT_EQ(delivered, 0u);

    object.SetActive(false);
    // The extra half second isn't handed on yet: the rewards hear of exactly 3600.0, which is just
    // enough for IsDeliverable.
    m_now = m_now + TimeSpan::FromSeconds(3600.5);
    object.SetActive(true);
    EXPECT_EQ(rewards[0]->seconds, 3600.0);
    EXPECT_EQ(rewards[2]->seconds, 3600.0) << "both on the object hear the same";
    UiPlayer::RunSeconds(2.5f);
    EXPECT_THAT(availability, ElementsAre(false, false, true)) << "when the object is switched on, and when it changes";
    rewarder.ClaimAvaliablity();
    // Only the two rewards of this Rewarder are delivered, although the one of the second is just
    // as ripe.
    EXPECT_EQ(delivered, 2u);

    // Each reward removes itself from the list while it is being claimed. Two claims in total show
    // that neither was passed over because of that.
    rewarder.Claim(false);
    EXPECT_EQ(rewards[0]->claims + rewards[1]->claims, 2);
}

TEST_F(RewarderTest, BeginsWithTheRewardsThatItsLayoutNames)
{
    RewardType::Register<HourlyReward>("HourlyReward");
    SceneObject& object = SceneObject::Create("rewards");
    object.SetActive(false);
    auto& timer = object.Add<Timer>();
    timer.updateRate = 1.0f;
    // The first question makes the timer remember the present time, so the two hours that follow
    // count as 2 * 3600 = 7200 seconds.
    EXPECT_EQ(timer.GetDeltaSeconds(), 0.0);
    m_now = m_now + TimeSpan::FromHours(2.0);
    auto& rewarder = object.Add<Rewarder>();
    rewarder.rewardTypes.resize(2);
    rewarder.rewardTypes[0].typeName = "HourlyReward";
    // A name that isn't registered gives no reward and no empty entry, so one reward remains of
    // two types.
    rewarder.rewardTypes[1].typeName = "NoSuchReward";
    object.SetActive(true);
    ASSERT_EQ(rewarder.rewards.size(), 1u);
    EXPECT_EQ(rewarder.rewards[0]->GetType(), "hourly");
    EXPECT_EQ(rewarder.rewards[0]->GetElapseDuration(), 7200.0) << "they hear of the time without the game";

    SceneObject& copy = SceneObject::Copy(object);
    EXPECT_EQ(copy.Get<Rewarder>()->rewards.at(0)->GetElapseDuration(), 0.0) << "each has rewards of its own";
}

TEST_F(RewarderTest, TimeNeitherRunsBackwardsNorGetsLost)
{
    auto& timer = SceneObject::Create("timer").Add<Timer>();
    EXPECT_EQ(timer.GetDeltaSeconds(), 0.0) << "a fresh install";
    double total = 0.0;
    for (int i = 0; i < 25; ++i) {
        // Each step is shorter than a second. If the fractions were dropped at every question, the
        // total would stay below 25 * 0.4 = 10.
        m_now = m_now + TimeSpan::FromSeconds(0.4);
        total += timer.GetDeltaSeconds();
    }
    EXPECT_EQ(total, 10.0);
    m_now = m_now - TimeSpan::FromHours(5.0);
    EXPECT_EQ(timer.GetDeltaSeconds(), 0.0) << "the clock was set back";
    // A saved time that can't be read counts as none: the answer is 0, and counting starts again
    // from the present, so 7 seconds later it is 7.
    Preferences::SetText(timer.timePrefsKey, "yesterday or so");
    EXPECT_EQ(timer.GetDeltaSeconds(), 0.0);
    m_now = m_now + TimeSpan::FromSeconds(7.0);
    EXPECT_EQ(timer.GetDeltaSeconds(), 7.0);
}
