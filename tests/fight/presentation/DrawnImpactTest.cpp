// Two fighters are still together when a blocked blow arrives, and slide apart afterwards.
#include "fight/presentation/DrawnImpact.h"

#include "fight/presentation/PosedActor.h"

#include <gtest/gtest.h>

TEST(DrawnImpact, HoldsTwoFightersTogetherUntilABlockedBlowHasArrived)
{
    const PosedActor striker("IdleLight", "Ray", 0.0f, false), struck("IdleHeavy", "Falcon", 0.0f, true);
    const SceneObject &one = *striker.figure.FindDeep("Hips"), &other = *struck.figure.FindDeep("Hips");
    constexpr float frame = 1.0f / 60.0f, pushed = 0.15f; // metres by which the fight pushes a fighter in each frame
    DrawnImpact impact;
    const auto draw = [&](bool isStopped, float seconds) {
        const Vec3 first = one.LocalPosition(), second = other.LocalPosition();
        impact.Draw({&striker.figure, &struck.figure}, isStopped, seconds);
        const float apart = other.Position().x - one.Position().x;
        striker.figure.FindDeep("Hips")->SetLocalPosition(first);
        struck.figure.FindDeep("Hips")->SetLocalPosition(second);
        return apart;
    };
    const float before = draw(false, frame);
    for (int i = 0; i < 3; ++i) {
        struck.figure.SetPosition(struck.figure.Position() + Vec3(pushed, 0.0f, 0.0f));
        striker.figure.SetPosition(striker.figure.Position() - Vec3(pushed, 0.0f, 0.0f));
        EXPECT_NEAR(draw(i == 0, frame), before, 0.01f) << i;
    }
    EXPECT_NEAR(draw(false, 0.3f), before + 6.0f * pushed, 0.01f);
}
