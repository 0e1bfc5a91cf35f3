/*
 * Checks what Det hands out while no deterministic run is active: a clock, math, random numbers
 * and a scheduler, with time passing in frames of 0.02 s from Loop::Frame. A delayed action takes
 * effect only inside such a frame, so the tests schedule first, run frames and then read a
 * counter. The last test covers the scope that swaps DeterminismMode::Rng and gives it back.
 */
#include "determinism/run/DeterminismMode.h"
#include "determinism/services/BootStreamScope.h"
#include "determinism/services/Det.h"
#include "determinism/services/EngineRandomSource.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"

#include <gtest/gtest.h>

namespace {

struct Fighter : Component
{
    int stunsReset = 0;
    void ResetStun() { ++stunsReset; }
    void ResetManyStuns(int count) { stunsReset += count; }
};
void RunFrames(int count)
{
    for (int i = 0; i < count; ++i) Loop::Frame(0.02f);
}

}

TEST(EngineServices, StandBehindDetWhileNoRunIsActive)
{
    EXPECT_FALSE(DeterminismMode::IsActive);
    EXPECT_EQ(Det::Clock().FixedFrame(), -1);
    RunFrames(1);
    EXPECT_FLOAT_EQ(Det::Clock().DeltaTime(), 0.02f);
    EXPECT_FLOAT_EQ(Det::Clock().Time(), 0.02f);
    EXPECT_FLOAT_EQ(Det::Math().PowInt(2.0f, -2), 0.25f);
    // The axis has length 3, so the result depends on AngleAxis normalising it. A quarter turn
    // about y then takes +z to +x.
    Vec3 turned = Det::Math().AngleAxis(90.0f, {0, 3, 0}) * Vec3(0, 0, 1);
    EXPECT_NEAR(turned.x, 1.0f, 1e-6f);
}

TEST(EngineServices, CountEachDraw)
{
    Det::Rng().Reset(7);
    // An empty range returns its lower end but still counts as a draw, which makes three with the
    // two below.
    EXPECT_EQ(Det::Rng().Range(3, 3), 3);
    float value = Det::Rng().Value() + Det::Rng().Range(0.0f, 1.0f);
    EXPECT_GE(value, 0.0f);
    EXPECT_EQ(Det::Rng().DrawCount(), 3);
    Det::Rng().Reset(7);
    EXPECT_EQ(Det::Rng().DrawCount(), 0);
}

TEST(EngineServices, DelayAnActionAndReplaceOneOfTheSameKey)
{
    Ref<Fighter> fighter = SceneObject::Create("Fighter").Add<Fighter>();
    IDeferredScheduler& scheduler = Det::Scheduler();
    scheduler.Schedule(fighter, "ResetStun", {fighter, &Fighter::ResetStun}, 0.01f);
    // Replaces the entry above, which would otherwise have raised the count to 2 in the first
    // frame. This one is due once 0.04 s have passed, so the second frame gives 1 + 10 = 11.
    scheduler.Schedule(fighter, "ResetStun", {fighter, &Fighter::ResetManyStuns, 10}, 0.03f);
    scheduler.Schedule(fighter, "Other", {fighter, &Fighter::ResetStun}, 0.0f);
    EXPECT_TRUE(scheduler.IsScheduled(fighter, "ResetStun"));
    RunFrames(1);
    EXPECT_EQ(fighter->stunsReset, 1);
    RunFrames(1);
    EXPECT_EQ(fighter->stunsReset, 11);
    EXPECT_FALSE(scheduler.IsScheduled(fighter, "ResetStun"));

    scheduler.Schedule(fighter, "ResetStun", {fighter, &Fighter::ResetStun}, 0.0f);
    scheduler.CancelAll(fighter);
    EXPECT_FALSE(scheduler.IsScheduled(fighter, "ResetStun"));
    // Both calls refuse and keep nothing, so the count is still 11 two frames later.
    EXPECT_FALSE(scheduler.TryDeferOnFixedStep(fighter, {fighter, &Fighter::ResetStun}, 0.0f));
    EXPECT_FALSE(scheduler.TryDeferToFightLiveFrame("Begin", {fighter, &Fighter::ResetStun}));
    RunFrames(2);
    EXPECT_EQ(fighter->stunsReset, 11);

    scheduler.Schedule(fighter, "ResetStun", {fighter, &Fighter::ResetStun}, 0.0f);
    fighter->Object().Destroy();
    RunFrames(2);
    EXPECT_FALSE(scheduler.IsScheduled(fighter, "ResetStun"));
}

TEST(BootStreamScope, PutsBackTheSourceThatItReplaced)
{
    const std::shared_ptr<IRandomSource> fight = DeterminismMode::Rng;
    const auto team = std::make_shared<EngineRandomSource>(), later = std::make_shared<EngineRandomSource>();
    {
        BootStreamScope scope(team);
        EXPECT_EQ(&Det::Rng(), team.get());
        BootStreamScope moved(std::move(scope));
    }
    EXPECT_EQ(DeterminismMode::Rng, fight);
    {
        BootStreamScope scope(team);
        DeterminismMode::Rng = later; // sets other random numbers, as the end of a run does
    }
    // The scope ended while a source other than its own was in place, so it left that one alone.
    EXPECT_EQ(DeterminismMode::Rng, later);
}
