// Two fighters are still together when a blocked blow arrives, and slide apart afterwards. Other blows drive
// the struck fighter back, and light ones farther.
#include "fight/presentation/DrawnImpact.h"

#include "fight/presentation/Blows.h"
#include "fight/presentation/PosedActor.h"

#include <gtest/gtest.h>

TEST(DrawnImpact, HoldsTwoFightersTogetherUntilABlockedBlowHasArrived)
{
    const PosedActor striker("IdleLight", "Ray", 0.0f, false), struck("IdleHeavy", "Falcon", 0.0f, true);
    const SceneObject &one = *striker.figure.FindDeep("Hips"), &other = *struck.figure.FindDeep("Hips");
    constexpr float frame = 1.0f / 60.0f, pushed = 0.15f; // metres by which the fight pushes a fighter in each frame
    DrawnImpact impact;
    // Returns the distance between the hips as drawn, then puts both hips back. Each call thus
    // starts from the posed clip, and only what the impact itself remembers carries over to the
    // next.
    const auto draw = [&](bool isStopped, float seconds) {
        const Vec3 first = one.LocalPosition(), second = other.LocalPosition();
        impact.Draw({striker.Played(), struck.Played()}, {Ruling{.isBlocked = true, .isLanding = isStopped}, {}},
                    seconds);
        const float apart = other.Position().x - one.Position().x;
        striker.figure.FindDeep("Hips")->SetLocalPosition(first);
        struck.figure.FindDeep("Hips")->SetLocalPosition(second);
        return apart;
    };
    const float before = draw(false, frame);
    // The figures move 0.3 m apart in each round, 0.9 m in all, while the drawn hips must keep
    // their distance to within 1 cm. Only the first round has the blow landing, so the hold must
    // outlast that frame.
    for (int i = 0; i < 3; ++i) {
        struck.figure.SetPosition(struck.figure.Position() + Vec3(pushed, 0.0f, 0.0f));
        striker.figure.SetPosition(striker.figure.Position() - Vec3(pushed, 0.0f, 0.0f));
        EXPECT_NEAR(draw(i == 0, frame), before, 0.01f) << i;
    }
    // After another 0.3 seconds the drawing has caught up with the fight: six pushes of 0.15 m
    // make 0.9 m.
    EXPECT_NEAR(draw(false, 0.3f), before + 6.0f * pushed, 0.01f);
}

TEST(DrawnImpact, DrivesAFighterOnFromWhereTheLastBlowHasDrivenThem)
{
    const PosedActor striker("IdleLight", "Ray", 0.0f, false), struck("IdleHeavy", "Falcon", 0.0f, true);
    SceneObject& hips = *struck.figure.FindDeep("Hips");
    const Pose stood = hips.LocalPose();
    const float before = hips.Position().x;
    DrawnImpact impact;
    const auto draw = [&](const Ruling& blow, float seconds) {
        // The hips return to the clip's pose before each draw, so the result is the whole way
        // driven so far and not just what this call adds.
        hips.SetLocalPose(stood);
        impact.Draw({striker.Played(), struck.Played()}, {blow, {}}, seconds);
        return hips.Position().x - before;
    };
    constexpr float frame = 1.0f / 60.0f, given = 0.4f; // given: seconds after which the body has given way
    const Ruling blow{.force = 0.7f, .pause = 0.06f, .isLanding = true};
    draw(blow, frame);
    const float first = draw({}, given);
    // The second blow lands while the body is still displaced by the first. In that frame it must
    // stay there, and 0.4 seconds later it must be more than 10 cm farther on.
    EXPECT_NEAR(draw(blow, frame), first, 0.01f) << "the body leaps back to its place";
    EXPECT_GT(draw({}, given), first + 0.1f);
}

TEST(DrawnImpact, ThrowsLightFightersBackAndLetsHeavyOnesTakeAStep)
{
    // Each call has new fighters and a new impact, so blows don't add up. The first draw lands the
    // blow without letting time pass; the second covers all the seconds in one step.
    const auto after = [](const Ruling& blow, float seconds) {
        const PosedActor striker("IdleLight", "Titan", 0.0f, false), struck("IdleHeavy", "Comet", 0.0f, true);
        const Vec3 before = struck.figure.FindDeep("Hips")->Position();
        DrawnImpact impact;
        impact.Draw({striker.Played(), struck.Played()}, {blow, {}}, 0.0f);
        impact.Draw({striker.Played(), struck.Played()}, {Ruling{}, {}}, seconds);
        return struck.figure.FindDeep("Hips")->Position().x - before.x;
    };
    constexpr float pause = 0.13f, gone = pause + 0.4f, over = 2.0f;
    const Ruling hard{.force = 2.8f, .pause = pause, .isLanding = true};
    EXPECT_EQ(after(hard, pause), 0.0f) << "both fighters stand still when the blow lands";
    EXPECT_GT(after(hard, gone), 0.3f);
    // The displacement is temporary: two seconds after the blow the hips are exactly where they
    // were.
    EXPECT_EQ(after(hard, over), 0.0f);
    const float light = after({.force = 0.3f, .pause = pause, .isLanding = true}, gone);
    EXPECT_GT(light, 0.14f) << "DrawnFeet takes a step from here on";
    EXPECT_LT(light, 0.2f);
    // The force is that of the hard blow above, so it is the block alone that keeps the fighter in
    // place.
    EXPECT_EQ(after({.isBlocked = true, .force = 2.8f, .isLanding = true}, gone), 0.0f);
}
