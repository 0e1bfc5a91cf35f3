/*
 * Draws one step of breath on a fighter posed in FallBack and measures how far the head moves:
 * more than 1 cm at the calm depth, and exactly nothing at the depth none.
 */
#include "fight/presentation/DrawnBreath.h"

#include "engine/scene/SceneObject.h"
#include "fight/presentation/PosedActor.h"

#include <gtest/gtest.h>

TEST(DrawnBreath, MovesThoseWhoLieStillAndNobodyElse)
{
    const auto way = [](float depth) {
        const PosedActor lying("FallBack", "Titan", 1.1f, false);
        const SceneObject& head = *lying.figure.FindDeep("Head");
        const Vec3 before = head.Position();
        DrawnBreath breath;
        breath.Draw(lying.figure, depth, 0.6f);
        return glm::distance(before, head.Position());
    };
    EXPECT_GT(way(DrawnBreath::calm), 0.01f);
    EXPECT_EQ(way(DrawnBreath::none), 0.0f);
}
