/*
 * Checks ray casts, overlaps and rigid bodies by building small scenes and advancing them with
 * fixed steps, without drawing a frame. Helpers make the floor, the boxes and a thrown chair. The
 * tests share the active scene, so the fixture empties it after each one. Expected values are
 * worked out from the geometry or from the laws of motion, with tolerances where the simulation
 * only approximates them.
 */
#include "engine/physics/Physics.h"

#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Camera.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"

#include <glm/gtc/constants.hpp>
#include <gtest/gtest.h>

namespace {

struct PhysicsTest : testing::Test
{
    // Colliders left behind would be hit by the next test's rays. The list of roots is read anew
    // each time because destroying an object changes it.
    ~PhysicsTest() override
    {
        while (!Scenes::Active().Roots().empty()) Scenes::Active().Roots().front()->DestroyNow();
    }
};

// Size is the full length of each side, and center is relative to the object. The collider is
// returned so that callers can set its bounce or friction.
Collider& AddBox(SceneObject& object, Vec3 size, Vec3 center = Vec3(0.0f))
{
    auto& box = object.Add<Collider>();
    box.size = size;
    box.center = center;
    return box;
}

// The box is 1 thick and centred at -0.5, so its top lies at height 0. Resting heights can then be
// read directly: a cube of 0.5 rests with its middle at 0.25.
SceneObject& MakeFloor()
{
    auto& floor = SceneObject::Create("Floor");
    AddBox(floor, {20, 1, 20}, {0, -0.5f, 0}).bounce = 0.0f;
    return floor;
}

// Six boxes form one body: the seat, the back and four legs that reach from 0 up into the seat.
// Every call starts with the same numbers, which the bit for bit comparison relies on.
RigidBody& ThrowChair()
{
    auto& chair = SceneObject::Create("Chair");
    AddBox(chair, {0.45f, 0.04f, 0.45f}, {0, 0.45f, 0});
    AddBox(chair, {0.45f, 0.5f, 0.04f}, {0, 0.7f, -0.2f});
    for (float x : {-0.2f, 0.2f})
        for (float z : {-0.2f, 0.2f}) AddBox(chair, {0.03f, 0.45f, 0.03f}, {x, 0.225f, z});
    chair.SetPosition({0, 2, 0});
    chair.SetRotation(FromEuler({20, 10, 30}));
    auto& body = chair.Add<RigidBody>();
    body.mass = 4.0f;
    body.SetVelocity({3, 2, 0});
    body.SetSpin({2, 1, -6});
    return body;
}

void Step(float seconds)
{
    // One fixed step counts as 0.02 s. Stopping at half a step absorbs rounding errors, so 0.1 s
    // gives exactly 5 steps.
    for (; seconds > 0.01f; seconds -= 0.02f) Loop::FixedStep();
}

// Rounded shapes reach further than their corners by the rounding, so it is subtracted. An object
// without colliders gives 1000.
float LowestPoint(const SceneObject& object)
{
    float lowest = 1000.0f;
    for (Collider* collider : object.GetAllInChildren<Collider>())
        for (Vec3 corner : collider->WorldShape().Corners())
            lowest = std::min(lowest, corner.y - collider->WorldShape().rounding);
    return lowest;
}

}

TEST_F(PhysicsTest, RaysMeetTurnedScaledAndRoundShapes)
{
    auto& turned = SceneObject::Create("Turned");
    turned.SetPosition({0, 0, 10});
    turned.SetRotation(FromEuler({0, 45, 0}));
    // Scaled to 2 by 1 by 2 and turned by 45 degrees, the box points an edge at the rays. The edge
    // is 1.414, or 2 * half, from its middle.
    turned.SetLocalScale({2, 1, 2});
    AddBox(turned, {1, 1, 1});
    auto& ball = SceneObject::Create("Ball");
    ball.SetPosition({5, 0, 10});
    ball.Add<Collider>().kind = ColliderKind::Sphere;
    auto& post = SceneObject::Create("Post");
    post.SetPosition({10, 0, 10});
    post.SetRotation(FromEuler({0, 0, 90})); // the post lies on its side
    post.Add<Collider>().kind = ColliderKind::Capsule;

    float half = glm::one_over_root_two<float>();
    struct Case
    {
        const char* what;
        Vec3 from, towards;
        const char* hit;
        float distance;
        Vec3 normal;
    };
    // At x = 0.5 the slanted side lies 0.5 behind the edge: 10 - 1.414 + 0.5 = 9.086. The ray at x
    // = 9.2 meets the post's round end 0.3 beside the centre of its cap. With radius 0.5 that
    // leaves sqrt(0.25 - 0.09) = 0.4, so it hits at 9.6 with the normal (-0.6, 0, -0.8).
    for (const Case& c : {
             Case{"an edge's side", {0.5f, 0, 0}, {0, 0, 1}, "Turned", 10 - 2 * half + 0.5f, {half, 0, -half}},
             Case{"past the corner", {2 * half + 0.01f, 0, 0}, {0, 0, 1}, "", 0, {}},
             Case{"over it", {0, 0.51f, 0}, {0, 0, 1}, "", 0, {}},
             Case{"from within", {0, 0, 10}, {0, 0, 1}, "", 0, {}},
             Case{"away from it", {0, 0, 0}, {0, 0, -1}, "", 0, {}},
             Case{"a ball's middle", {5, 0, 0}, {0, 0, 1}, "Ball", 9.5f, {0, 0, -1}},
             Case{"beside the ball", {5.4f, 0.4f, 0}, {0, 0, 1}, "", 0, {}},
             Case{"along a lying post",
                  {9.2f, 0, 0},
                  {0, 0, 1},
                  "Post",
                  10 - std::sqrt(0.25f - 0.09f),
                  {-0.6f, 0, -0.8f}},
             Case{"through all", {-5, 0, 10}, {1, 0, 0}, "Turned", 5 - 2 * half, {-half, 0, -half}},
         }) {
        auto hit = Physics::RayCast({c.from, c.towards});
        EXPECT_EQ(hit ? hit->collider->Name() : "", c.hit) << c.what;
        if (!hit || !*c.hit) continue;
        EXPECT_NEAR(hit->distance, c.distance, 0.001f) << c.what;
        // The ray through all strikes the edge itself, where two sides meet and either normal
        // would be right.
        if (std::string(c.what) != "through all") EXPECT_LT(glm::distance(hit->normal, c.normal), 0.01f) << c.what;
    }

    Ray through{{-5, 0, 10}, {1, 0, 0}};
    EXPECT_EQ(Physics::RayCastAll(through).size(), 3u);
    // The box begins 3.59 along the ray and the ball 9.5, but the post lies beyond 11.
    EXPECT_EQ(Physics::RayCastAll(through, 11.0f).size(), 2u);
    turned.SetLayer(3);
    // The mask has every bit but that of layer 3, so the ray passes through the turned box.
    EXPECT_EQ(Physics::RayCast(through, Physics::Endless, ~(1u << 3))->collider->Name(), "Ball");
    // From x = 2.5 the box is about 1.09 away and the ball 2.0. Radius 1 reaches neither, 2.1
    // both.
    EXPECT_EQ(Physics::Overlapping({2.5f, 0, 10}, 1.0f).size(), 0u);
    EXPECT_EQ(Physics::Overlapping({2.5f, 0, 10}, 2.1f).size(), 2u);
    ball.SetActive(false);
    EXPECT_EQ(Physics::RayCastAll(through).size(), 2u);
}

TEST_F(PhysicsTest, AThrownChairComesToRestAndFallsWhenItsFloorGoes)
{
    auto& floor = MakeFloor();
    RigidBody& chair = ThrowChair();
    Step(0.3f);
    // The chair is still in the air, where gravity changes only its vertical speed.
    EXPECT_NEAR(chair.Velocity().x, 3.0f, 0.2f);
    float seconds = 0.0f;
    for (; !chair.IsAsleep() && seconds < 8.0f; seconds += 0.1f) Step(0.1f);
    EXPECT_TRUE(chair.IsAsleep());
    EXPECT_NEAR(LowestPoint(chair.Object()), 0.0f, 0.01f);

    Pose resting = chair.Object().LocalPose();
    Step(1.0f);
    // Compared exactly, because a sleeping body must not drift at all.
    EXPECT_EQ(chair.Object().LocalPose(), resting);
    floor.SetActive(false);
    // Taking the floor away has to wake the chair. A free fall of 0.5 s is about 1.2 m, well past
    // the 0.8 required.
    Step(0.5f);
    EXPECT_LT(LowestPoint(chair.Object()), -0.8f);
}

TEST_F(PhysicsTest, TheSameThrowEndsTheSameBitForBit)
{
    auto& floor = MakeFloor();
    auto play = [] {
        RigidBody& chair = ThrowChair();
        Step(1.5f);
        Pose pose = chair.Object().LocalPose();
        // The first chair has to be gone before the second is thrown, or the two would collide and
        // the starts would differ.
        chair.Object().DestroyNow();
        return pose;
    };
    EXPECT_EQ(play(), play());
    EXPECT_TRUE(floor.IsActive());
}

TEST_F(PhysicsTest, BounceFrictionAndPushes)
{
    MakeFloor();
    auto& ball = SceneObject::Create("Ball");
    ball.SetPosition({0, 1.5f, 0});
    auto& round = ball.Add<Collider>();
    round.kind = ColliderKind::Sphere;
    round.bounce = 0.7f;
    ball.Add<RigidBody>();
    float highest = 0.0f;
    Step(0.5f); // enough to fall one metre, which takes 0.45 s
    for (int i = 0; i < 40; ++i) {
        Step(0.02f);
        highest = std::max(highest, ball.Position().y);
    }
    EXPECT_NEAR(highest, 0.5f + 0.49f, 0.08f) << "0.7 of the speed is 0.49 of the height";

    // Both cans get the same push; one of the floors is ice.
    float slid[2];
    // A push of 6 on a mass of 2 gives 3 m/s. Friction stops the can after v² / (2 * friction *
    // g), which is 0.92 m for 0.5 and 0.51 m for 0.9. The cans slide at z = 5, clear of the ball.
    for (int i = 0; i < 2; ++i) {
        auto& can = SceneObject::Create("Can");
        AddBox(can, Vec3(0.4f)).friction = 0.0f;
        can.SetPosition({0, 0.2f, 5});
        can.Get<Collider>()->friction = i == 0 ? 0.5f : 0.9f;
        auto& body = can.Add<RigidBody>();
        body.mass = 2.0f;
        body.Push({6, 0, 0});
        Step(2.0f);
        slid[i] = can.Position().x;
        EXPECT_TRUE(body.IsAsleep());
        can.DestroyNow();
    }
    EXPECT_NEAR(slid[0], 3.0f * 3.0f / (2 * 0.5f * 9.81f), 0.08f);
    EXPECT_NEAR(slid[1], 3.0f * 3.0f / (2 * 0.9f * 9.81f), 0.08f);
}

TEST_F(PhysicsTest, StacksSleepAndAMovedOneWakesThemUp)
{
    MakeFloor();
    std::vector<RigidBody*> boxes;
    for (int i = 0; i < 4; ++i) {
        auto& box = SceneObject::Create("Box");
        AddBox(box, Vec3(0.5f)).bounce = 0.0f;
        // Each box starts 0.02 above the one below and 0.02 to its side, so the pile has to settle
        // slightly crooked.
        box.SetPosition({0.02f * static_cast<float>(i), 0.25f + 0.52f * static_cast<float>(i), 0});
        boxes.push_back(&box.Add<RigidBody>());
    }
    Step(4.0f);
    for (RigidBody* box : boxes) EXPECT_TRUE(box->IsAsleep());
    // Half a box and three whole ones: 0.25 + 3 * 0.5 = 1.75.
    EXPECT_NEAR(boxes[3]->Object().Position().y, 1.75f, 0.02f);

    // An arm sweeps the lowest box of the pile away.
    auto& arm = SceneObject::Create("Arm");
    arm.SetPosition({-2, 0.25f, 0});
    AddBox(arm, {0.5f, 0.3f, 0.3f});
    // A kinematic body goes where it is put. Gravity must not lower it, as the check of its height
    // below confirms.
    arm.Add<RigidBody>().isKinematic = true;
    // 50 steps of 0.08 carry the arm from x = -2 to 2, right through the place of the lowest box.
    for (int i = 0; i < 50; ++i) {
        arm.SetPosition(arm.Position() + Vec3(0.08f, 0, 0));
        Step(0.02f);
    }
    EXPECT_EQ(arm.Position().y, 0.25f);
    EXPECT_GT(boxes[0]->Object().Position().x, 1.5f);
    Step(3.0f);
    // Without the lowest box, the top one has to wake and drop by about 0.5 from 1.75.
    EXPECT_LT(boxes[3]->Object().Position().y, 1.5f);
}
