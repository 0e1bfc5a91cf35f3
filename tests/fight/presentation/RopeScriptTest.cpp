// The ropes bend around a wrestler who leans on them, and lie on the back of one who crawls through below them.
#include "fight/presentation/ropes/RopeScript.h"

#include "engine/render/Camera.h"
#include "engine/render/Drawable.h"
#include "engine/render/models/Mesh.h"
#include "engine/render/models/Rope.h"
#include "engine/scene/SceneObject.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

/// The ropes of one side, with a single rope at this height, whose forward direction is that of z.
struct Side
{
    explicit Side(float height)
    {
        rope.start = Vec3(-3.0f, height, 3.0f);
        rope.end = Vec3(3.0f, height, 3.0f);
        script.m_ropes = {&rope};
    }
    /// The drawn rope's farthest place in this direction, from where it hangs at rest.
    float BentTo(Vec3 way)
    {
        SceneView view;
        view.Begin(camera);
        rope.AddTo(view);
        float farthest = 0.0f;
        for (const MeshVertex& vertex : rope.mesh->Vertices())
            farthest = std::max(farthest, glm::dot(vertex.position - rope.start, way) - rope.radius);
        return farthest;
    }

    SceneObject& object = SceneObject::Create("ropes");
    Rope& rope = object.Add<Rope>();
    RopeScript& script = object.Add<RopeScript>();
    const Camera& camera = SceneObject::Create("eye").Add<Camera>();
};

}

TEST(RopeScript, BendsItsRopesAroundWhoeverLeansOnThem)
{
    Side side(1.2f);
    const auto bent = [&](Vec3 place) {
        constexpr float thickness = 0.2f;
        const Capsule back{{0.0f, 1.0f, 2.9f}, {0.0f, 1.4f, 3.1f}, thickness, false};
        side.script.GiveWay(place, {back});
        return side.BentTo({0.0f, 0.0f, 1.0f});
    };
    EXPECT_NEAR(bent({0.0f, 0.0f, 2.9f}), 0.0f, 0.001f) << "The wrestler climbs through the ropes.";
    EXPECT_NEAR(bent({0.0f, 0.0f, 2.6f}), 0.2f, 0.05f);
}

TEST(RopeScript, LiesOnTheBackOfWhoeverCrawlsThroughBelow)
{
    Side side(0.5f);
    const auto lifted = [&](float hips) {
        constexpr float thickness = 0.2f;
        side.script.LetThrough({{{0.0f, 0.5f, hips}, {0.0f, 0.6f, hips - 0.5f}, thickness, false}});
        return side.BentTo({0.0f, 1.0f, 0.0f});
    };
    EXPECT_NEAR(lifted(2.7f), 0.0f, 0.001f) << "The wrestler is still in the ring.";
    EXPECT_NEAR(lifted(3.25f), 0.25f, 0.05f);
}
