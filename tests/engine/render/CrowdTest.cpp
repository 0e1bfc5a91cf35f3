/*
 * Seats a row of spectators, adds the crowd to a view and compares each spectator with the
 * neighbour before, so that colour, timing and height vary from seat to seat.
 */
#include "engine/render/models/Crowd.h"

#include "engine/render/Camera.h"
#include "engine/render/models/Model.h"
#include "engine/scene/SceneObject.h"

#include <gtest/gtest.h>

TEST(Crowd, NoRowOfSeatsLooksLikeATeam)
{
    SceneObject& camera = SceneObject::Create("camera");
    camera.SetPosition({0.0f, 1.5f, -30.0f});
    SceneView view;
    view.Begin(camera.Add<Camera>());
    Crowd& crowd = SceneObject::Create("crowd").Add<Crowd>();
    ASSERT_TRUE(crowd.Load("arenas/Crowd", "arenas/halls/Arena"));
    // Spectators that came with the loaded arena would mix with the test's own row.
    crowd.spectators.clear();
    constexpr int seats = 12;
    // Seats are 0.6 apart, from x = -3.6 to 3.0.
    for (int seat = 0; seat < seats; ++seat)
        crowd.spectators.push_back({{0.6f * static_cast<float>(seat - 6), 0.0f, 0.0f}});
    crowd.AddTo(view);

    // The whole row has to arrive as one item with twelve instances.
    ASSERT_EQ(view.items.size(), 1u);
    const std::span<const MeshInstance> row = view.items.front().crowd;
    ASSERT_EQ(row.size(), size_t{seats});
    for (size_t seat = 1; seat < row.size(); ++seat) {
        const MeshInstance &one = row[seat - 1], &next = row[seat];
        EXPECT_NE(Vec3(one.tint), Vec3(next.tint)) << "neighbours wear different colours";
        EXPECT_GT(std::abs(one.tint.w - next.tint.w), 0.1f) << "neighbours move at different moments";
        EXPECT_NE(one.rows[1].y, next.rows[1].y) << "neighbours differ in height";
    }
}
