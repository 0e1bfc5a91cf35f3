// Hands have weight, but blows stay as quick as in their clips.
#include "fight/presentation/DrawnSwing.h"

#include "fight/presentation/PosedActor.h"

#include <gtest/gtest.h>

constexpr float swingFrame = 1.0f / 60.0f;

TEST(DrawnSwing, LetsAStoppedHandSwingOnAndSettle)
{
    PosedActor fighter("IdleLight", "Falcon", 0.0f, false);
    const Limb arm(fighter.figure, "HandL");
    // The path starts 0.2 m below the hand's place in the clip, which leaves the arm room to be
    // led upwards.
    const Vec3 from = arm.end->Position() - Vec3(0.0f, 0.2f, 0.0f);
    DrawnSwing swing;
    std::vector<float> ahead; // metres by which the drawn hand is farther than the clip's
    for (int i = 0; i < 40; ++i) {
        fighter.Show(0.0f);
        // The way is 0 up to frame 5, grows by 0.1 m a frame (0.1 in frame 6, 0.4 in frame 9) and
        // stays at 0.4, so the hand stops dead.
        const float way = 0.1f * static_cast<float>(std::clamp(i - 5, 0, 4)); // up, with one speed
        arm.Reach(from + Vec3(0.0f, way, 0.0f));
        // Read between Reach and Draw, so that the difference below is the swing alone.
        const float clip = arm.end->Position().y;
        swing.Draw(fighter.Played(), swingFrame);
        ahead.push_back(arm.end->Position().y - clip);
    }
    EXPECT_NEAR(ahead[5], 0.0f, 0.001f);
    EXPECT_LT(*std::min_element(ahead.begin(), ahead.end()), -0.02f);
    // Frame 9 brings the hand to its last place, so a lead from entry 10 on is a swing past the
    // stop.
    EXPECT_GT(*std::max_element(ahead.begin() + 10, ahead.end()), 0.02f);
    EXPECT_NEAR(ahead.back(), 0.0f, 0.005f);
}

TEST(DrawnSwing, LeavesTheStrikingHandToItsClip)
{
    PosedActor fighter("Jab", "Falcon", 0.0f, false);
    const ClipBlow& blow = fighter.clip->blows.at(0);
    const SceneObject& fist = *fighter.figure.FindDeep(blow.limb);
    DrawnSwing swing;
    for (float now = 0.0f; now < blow.time; now += swingFrame) {
        fighter.Show(now);
        const Vec3 clip = fist.Position();
        swing.Draw(fighter.Played(), swingFrame);
        EXPECT_LT(glm::distance(fist.Position(), clip), 0.002f) << now;
    }
}
