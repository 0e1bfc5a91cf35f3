// Struck fighters stagger until the opponent touches them, and are then where the fight has them.
#include "fight/presentation/DrawnDaze.h"

#include "fight/presentation/DrawnPoses.h"
#include "fight/presentation/PosedActor.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <optional>

namespace {

// Answers for the victim of the move, and checks in passing that the attacker is not dazed at that
// second. The flag isReversed reaches only the victim's question.
bool IsDazedIn(const std::string& move, float seconds, bool isReversed = false)
{
    const PosedActor attacker(move + "Action", "", seconds, false), victim(move + "Reaction", "", seconds, true);
    EXPECT_FALSE(DrawnDaze::IsDazed(attacker.Played(), victim.Played(), false)) << "the attacker of " << move;
    return DrawnDaze::IsDazed(victim.Played(), attacker.Played(), isReversed);
}

}

TEST(DrawnDaze, LastsUntilTheOpponentArrives)
{
    EXPECT_TRUE(IsDazedIn("PressSlam", 0.1f));
    EXPECT_FALSE(IsDazedIn("PressSlam", 0.5f)) << "hands have closed on the victim";
    EXPECT_FALSE(IsDazedIn("ClimbingRose", 0.75f)) << "the clip itself lets the victim stagger after a push";
    EXPECT_FALSE(IsDazedIn("ClimbingRose", 1.2f)) << "a kick has landed";
    EXPECT_FALSE(IsDazedIn("ClimbingRose", 2.1f)) << "the victim is in the air";
    EXPECT_FALSE(IsDazedIn("ClimbingRose", 3.6f)) << "the victim is on the mat";
}

TEST(DrawnDaze, BeginsWithTheBlowThatReversesAnAttack)
{
    EXPECT_FALSE(IsDazedIn("Reversal", 0.2f, true));
    EXPECT_TRUE(IsDazedIn("Reversal", 1.2f, true));
}

TEST(DrawnDaze, MovesTheBodyTheMoreTheWeakerItIsAndThenLetsItGo)
{
    constexpr DrawnWait::Manner average{.pace = 1.0f, .sway = 0.05f, .step = 0.2f, .feinting = 0.0f, .diving = 0.0f};
    constexpr float frame = 1.0f / 60.0f;
    float most[2] = {};
    for (const int weakness : {0, 1}) {
        const PosedActor fighter("Dazed", "Oak", 0.0f, false);
        const SceneObject& hips = *fighter.figure.FindDeep("Hips");
        DrawnDaze daze;
        float last = 0.0f;
        // Each call remembers the joints, draws one step of the daze, measures how far the hips
        // went and puts the joints back. Without that return the shifts would add up from picture
        // to picture, and the distance would no longer be that of a single one.
        const auto draw = [&](std::optional<float> dazed) {
            DrawnPoses poses;
            for (const Joint& joint : fighter.skeleton->AllJoints())
                poses.Remember(*fighter.figure.FindDeep(joint.name));
            const Vec3 before = hips.Position();
            daze.Draw(fighter.figure, average, dazed, frame);
            // This has to be measured before PutBack, which undoes the movement.
            const float moved = glm::distance(hips.Position(), before);
            poses.Settle();
            poses.PutBack();
            EXPECT_LT(std::abs(moved - last), 0.05f) << "the body leaps";
            return last = moved;
        };
        for (int i = 0; i < 40; ++i) most[weakness] = std::max(most[weakness], draw(static_cast<float>(weakness)));
        // An empty value ends the daze. Ten frames, a sixth of a second, must be enough to bring
        // the hips back exactly, still without a leap of 5 cm between two pictures.
        for (int i = 0; i < 10; ++i) draw(std::nullopt);
        EXPECT_EQ(last, 0.0f);
    }
    EXPECT_GT(most[0], 0.12f) << "a player must see it within the second that a special takes to begin";
    // If the stronger body sways by 0.13 m, the weaker one has to exceed 0.169 m.
    EXPECT_GT(most[1], 1.3f * most[0]);
}
