// Feet on the mat don't slide when the fight moves a fighter.
#include "fight/presentation/DrawnFeet.h"

#include "engine/scene/SceneObject.h"
#include "fight/presentation/DrawnPoses.h"
#include "fight/presentation/PosedActor.h"

#include <gtest/gtest.h>

namespace {

struct Walked
{
    float slid = 0.0f; // metres that both feet have moved on the mat
    // metres between a drawn foot and its place in the clip, once the fighter has come to rest; the larger value of
    // both feet
    float behind = 0.0f;
};

/// Pushes a waiting fighter that far within half a second, as fights do.
Walked Push(float metres, bool isStanding)
{
    constexpr int moving = 30, frames = 90;
    constexpr float seconds = 1.0f / 60.0f;
    const PosedActor fighter("IdleHeavy", "Oak", 0.0f, false);
    DrawnFeet feet;
    Walked walked;
    std::array<Vec3, 2> before{};
    for (int frame = 0; frame < frames; ++frame) {
        fighter.figure.SetPosition({metres * static_cast<float>(std::min(frame, moving)) / moving, 0.0f, 0.0f});
        DrawnPoses poses;
        walked.behind = 0.0f;
        const std::array toes{fighter.figure.FindDeep("ToeL"), fighter.figure.FindDeep("ToeR")};
        const std::array places{toes[0]->Position(), toes[1]->Position()};
        for (const char* joint : {"ThighL", "ShinL", "FootL", "ThighR", "ShinR", "FootR"})
            poses.Remember(*fighter.figure.FindDeep(joint));
        feet.Draw(fighter.figure, isStanding, seconds);
        poses.Settle();
        for (size_t i = 0; i < toes.size(); ++i) {
            constexpr float lifted = 0.01f;
            const Vec3 now = toes[i]->Position();
            if (frame > 0 && now.y < places[i].y + lifted) walked.slid += glm::distance(now, before[i]);
            walked.behind = std::max(walked.behind, glm::distance(now, places[i]));
            before[i] = now;
        }
        poses.PutBack();
    }
    return walked;
}

}

TEST(DrawnFeet, StandWhereTheyAreAndTakeStepsAfterTheBody)
{
    constexpr float far = 1.0f;
    const Walked bare = Push(far, false), drawn = Push(far, true), little = Push(0.08f, true);
    EXPECT_NEAR(bare.slid, 2.0f * far, 0.01f);
    EXPECT_LT(drawn.slid, 0.3f * bare.slid);
    EXPECT_LT(drawn.behind, 0.2f);
    EXPECT_LT(little.slid, 0.03f) << "nobody steps for so little";
}
