// Heavy bodies are lifted in two heaves, which take longer for a small lifter, and fall when the fight has it.
#include "fight/presentation/DrawnLift.h"

#include "engine/scene/SceneObject.h"
#include "fight/presentation/PosedActor.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

struct Rise
{
    float seconds = 0.0f; // that the body takes from the mat to the chest
    float hanging = 0.0f; // seconds of them in which it doesn't rise
    float late = 0.0f;    // seconds by which the fall is behind the clip
};

/// A back breaker. `strength` and `weight` are how heavy the two are, from 0 to 1.
Rise Lift(const std::string& by, float strength, const std::string& on, float weight)
{
    constexpr float frame = 1.0f / 60.0f, offMat = 0.6f, onChest = 0.9f, falls = 1.5f; // seconds of the clip
    PosedActor lifter("BackBreakerAction", by, 0.0f, false), victim("BackBreakerReaction", on, 0.0f, true);
    lifter.heft = strength;
    victim.heft = weight;
    DrawnLift lift;
    Rise rise;
    float before = 0.0f;
    for (float now = 0.0f; now < falls; now += frame) {
        lifter.Show(now);
        victim.Show(now);
        const PlayedPair drawn = lift.Draw({lifter.Played(), victim.Played()}, {lifter.skeleton, victim.skeleton});
        const float seconds = drawn[1].place * victim.clip->Length(),
                    height = victim.figure.FindDeep("Hips")->Position().y;
        if (offMat < seconds && seconds < onChest) {
            rise.seconds += frame;
            if (height <= before) rise.hanging += frame;
        }
        before = height;
        rise.late = now - seconds;
    }
    return rise;
}

}

TEST(DrawnLift, HeavyBodiesHangAtTheHipBeforeTheyGoUp)
{
    const Rise heavy = Lift("Juniper", 0.0f, "Granite", 1.0f), light = Lift("Titan", 1.0f, "Falcon", 0.0f);
    EXPECT_GT(heavy.hanging, 0.05f);
    EXPECT_GT(heavy.seconds, light.seconds + 0.05f);
    for (const Rise& rise : {heavy, light}) {
        EXPECT_GT(rise.seconds, 0.4f);
        EXPECT_NEAR(rise.late, 0.0f, 0.01f);
    }
}
