// A struck body gives way in the blow's direction, and stands as before when the blow is over.
#include "fight/presentation/Recoil.h"

#include "engine/scene/SceneObject.h"
#include "fight/presentation/PosedActor.h"
#include "fight/presentation/SkinSpots.h"

#include <gtest/gtest.h>

namespace {

struct Given
{
    Vec3 head, hips, feet; // how far each part has moved since the blow began
};

/// Lands a blow on a fighter who looks along -x, so a blow from the front pushes towards +x.
Given Strike(const std::string& spot, Vec3 push, float seconds)
{
    const PosedActor struck("IdleHeavy", "Oak", 0.0f, true);
    const auto place = [&](const char* joint) { return struck.figure.FindDeep(joint)->Position(); };
    const auto feet = [&] { return place("FootL") + place("FootR"); };
    const SceneObject& joint = *struck.figure.FindDeep(spot.substr(0, spot.find('.')));
    const Vec3 head = place("Head"), hips = place("Hips"), stood = feet();
    Recoil recoil;
    recoil.BelongTo(struck.figure);
    recoil.BeginRecoil(joint.ToWorld(SkinSpots::PlaceOn(SkinSpots::Of("Oak"), spot)), push);
    recoil.Bend(seconds);
    return {place("Head") - head, place("Hips") - hips, feet() - stood};
}

}

TEST(Recoil, HeadsFollowPunchesBodiesFoldOverBlowsToTheBellyAndKicksTakeLegsAway)
{
    constexpr float struck = 0.12f;
    const Vec3 back{1.0f, 0.0f, 0.0f}, aside{0.0f, 0.0f, 1.0f};
    const Given head = Strike("Head.front", back, struck), hook = Strike("Head.front", aside, struck),
                belly = Strike("Spine.front", back, struck), leg = Strike("ThighL.front@0.6", back, struck);
    EXPECT_GT(head.head.x, 0.1f);
    EXPECT_GT(hook.head.z, 0.1f);
    EXPECT_GT(belly.hips.x, 0.08f);
    EXPECT_LT(belly.head.x, belly.hips.x);
    EXPECT_GT(leg.feet.x, 0.1f);
    EXPECT_LT(leg.hips.y, -0.03f);
    for (const Given& it : {head, hook, belly}) EXPECT_LT(glm::length(it.feet), 0.02f) << "both feet stand";
}

TEST(Recoil, HarderBlowsMoveFartherAndEveryBlowEnds)
{
    constexpr float struck = 0.12f, over = 1.2f;
    const auto way = [](float force, float seconds) {
        return glm::length(Strike("Head.front", Vec3(force, 0.0f, 0.0f), seconds).head);
    };
    EXPECT_GT(way(1.0f, struck), 1.5f * way(0.4f, struck));
    EXPECT_EQ(way(1.0f, over), 0.0f);
}
