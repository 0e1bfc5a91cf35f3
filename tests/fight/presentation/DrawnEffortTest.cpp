// Strikers wind up, put the shoulder into the blow, and stand as before in the end.
#include "fight/presentation/DrawnEffort.h"

#include "fight/presentation/PosedActor.h"

#include <gtest/gtest.h>

TEST(DrawnEffort, TakesTheStrikingShoulderBackBeforeAPunchAndAheadWithIt)
{
    const float blow = Resources::Load<Clip>("animations/Elbow")->blows.at(0).time;
    for (const bool isMirrored : {false, true}) {
        SCOPED_TRACE(isMirrored);
        const auto moved = [&](float since) {
            const PosedActor striker("Elbow", "Oak", blow + since, isMirrored);
            const SceneObject& shoulder = *striker.figure.FindDeep(isMirrored ? "ArmL" : "ArmR");
            const Vec3 before = shoulder.Position();
            DrawnEffort().Draw(striker.Played(), eCharacterColors::BRAWLER, true, 1.0f);
            return glm::dot(shoulder.Position() - before, striker.figure.Forward());
        };
        EXPECT_LT(moved(-0.13f), -0.05f);
        EXPECT_GT(moved(0.0f), 0.1f);
        EXPECT_NEAR(moved(0.8f), 0.0f, 0.005f);
    }
}
