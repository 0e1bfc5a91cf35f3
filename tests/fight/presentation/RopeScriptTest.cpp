// The ropes bend around a wrestler who leans on them, but not around one who climbs through them.
#include "fight/presentation/ropes/RopeScript.h"

#include "engine/render/Camera.h"
#include "engine/render/Drawable.h"
#include "engine/render/models/Mesh.h"
#include "engine/render/models/Rope.h"
#include "engine/scene/SceneObject.h"

#include <gtest/gtest.h>

#include <algorithm>

TEST(RopeScript, BendsItsRopesAroundWhoeverLeansOnThem)
{
    SceneObject& object = SceneObject::Create("ropes"); // its forward direction, out of the ring, is that of z
    Rope& rope = object.Add<Rope>();
    rope.start = Vec3(-3.0f, 1.2f, 3.0f);
    rope.end = Vec3(3.0f, 1.2f, 3.0f);
    RopeScript& side = object.Add<RopeScript>();
    side.m_ropes = {&rope};
    const Camera& camera = SceneObject::Create("eye").Add<Camera>();
    const auto bent = [&](Vec3 place) {
        constexpr float thickness = 0.2f;
        const Capsule back{{0.0f, 1.0f, 2.9f}, {0.0f, 1.4f, 3.1f}, thickness, false};
        side.GiveWay(place, {back});
        SceneView view;
        view.Begin(camera);
        rope.AddTo(view);
        const auto& vertices = rope.mesh->Vertices();
        const float farthest =
            std::ranges::max_element(vertices, {}, [](const MeshVertex& it) { return it.position.z; })->position.z;
        return farthest - rope.radius - rope.start.z;
    };
    EXPECT_NEAR(bent({0.0f, 0.0f, 2.9f}), 0.0f, 0.001f) << "The wrestler climbs through the ropes.";
    EXPECT_NEAR(bent({0.0f, 0.0f, 2.6f}), 0.2f, 0.05f);
}
