// Small fighters who fly into large ones, or land on them, aren't drawn inside their bodies.
#include "fight/presentation/DrawnTrunks.h"

#include "engine/scene/SceneObject.h"
#include "fight/presentation/PosedActor.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

struct Meeting
{
    float depth = 0.0f; // how deep one fighter's trunk lies inside the other's, in metres
    Vec3 struck{0.0f};  // the place of the struck fighter's hips
};

Meeting Meet(bool isBent)
{
    constexpr float seconds = 2.88f; // moment of both clips at which the leaping fighter sits down on the other one
    const PosedActor flying("LandHoAction", "Walrus", seconds, false), struck("LandHoReaction", "Titan", seconds, true);
    Touch(flying, struck);
    std::array<BodyVolume, 2> bodies;
    bodies[0].BelongTo(flying.figure);
    bodies[1].BelongTo(struck.figure);
    DrawnTrunks trunks;
    constexpr float longEnough = 1.0f; // seconds after which every movement is over
    if (isBent) trunks.KeepApart(bodies, 0, longEnough);
    Meeting meeting{.struck = struck.figure.FindDeep("Hips")->Position()};
    for (const Capsule& part : bodies[0].Now())
        for (const Capsule& other : bodies[1].Now())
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
    EXPECT_GT(bare.depth, 0.11f) << "nobody here needs any help";
    EXPECT_LT(bent.depth, 0.1f);
    EXPECT_EQ(bent.struck, bare.struck);
}
