// Small fighters who fly into large ones, or land on them, aren't drawn inside their bodies.
#include "fight/presentation/DrawnTrunks.h"

#include "engine/scene/SceneObject.h"
#include "fight/presentation/PosedActor.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

struct Meeting
{
    float depth = 0.0f; // of one trunk in the other
    Vec3 struck{0.0f};  // the place of the struck fighter's hips
};

Meeting Meet(bool isBent)
{
    constexpr float seconds = 1.0f; // into the clip
    const PosedActor flying("CrossBodyAction", "Falcon", seconds, false),
        struck("CrossBodyReaction", "Titan", seconds, true);
    Touch(flying, struck);
    BodyVolume first, second;
    first.BelongTo(flying.figure);
    second.BelongTo(struck.figure);
    const Capsules before = first.Now(), there = second.Now();
    DrawnTrunks trunks;
    constexpr float longEnough = 1.0f; // seconds
    if (isBent) trunks.KeepApart({{{flying.figure, before}, {struck.figure, there}}}, true, longEnough);
    Meeting meeting{.struck = struck.figure.FindDeep("Hips")->Position()};
    for (const Capsule& part : first.Now())
        for (const Capsule& other : second.Now())
            for (const float along : {0.0f, 0.5f, 1.0f})
                if (!part.isLimb && !other.isLimb)
                    meeting.depth =
                        std::max(meeting.depth, part.radius + other.DepthOf(glm::mix(part.from, part.to, along)));
    return meeting;
}

}

TEST(DrawnTrunks, MeetAtTheSkinAndTheOneWhoFliesGivesWay)
{
    const Meeting bare = Meet(false), bent = Meet(true);
    EXPECT_GT(bare.depth, 0.13f) << "nobody here needs any help";
    EXPECT_LT(bent.depth, 0.1f);
    EXPECT_EQ(bent.struck, bare.struck);
}
