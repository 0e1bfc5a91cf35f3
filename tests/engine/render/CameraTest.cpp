/*
 * Checks how a Camera converts between screen and world, and which camera is responsible for a
 * layer. The first test sends points through both directions and compares them with the ray for
 * the same pixel. The second switches cameras on and off and asks again.
 */
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/render/Texture.h"
#include "engine/scene/SceneObject.h"

#include <gmock/gmock.h>

static void ExpectNear(Vec3 actual, Vec3 expected)
{
    for (int axis = 0; axis < 3; ++axis) EXPECT_NEAR(actual[axis], expected[axis], 1e-2f) << "axis " << axis;
}

TEST(Camera, ScreenAndWorldConvertBothWays)
{
    Screen::SetSize(1280, 720);
    SceneObject& body = SceneObject::Create("body");
    // The scaled parent and the tilted eye make sure that the conversions cope with more than a
    // plain camera at the root.
    body.SetLocalScale(Vec3(2.0f));
    SceneObject& eye = SceneObject::Create("eye", &body);
    eye.SetPosition(Vec3(1.0f, 2.0f, 8.0f));
    eye.SetLocalRotation(FromEuler(Vec3(-10.0f, 25.0f, 5.0f)));
    Camera& camera = eye.Add<Camera>();

    for (bool isOrthographic : {false, true})
        for (Rect viewport : {Rect{}, Rect{0.5f, 0.25f, 0.5f, 0.5f}}) {
            camera.isOrthographic = isOrthographic;
            camera.orthographicSize = 3.0f;
            camera.viewport = viewport;
            // The middle of the viewport in pixels, with the distance ahead as z. The smaller
            // viewport gives 1280 * 0.75 = 960 and 720 * 0.5 = 360.
            Vec3 center(1280.0f * (viewport.x + viewport.width / 2), 720.0f * (viewport.y + viewport.height / 2), 5.0f);
            Vec3 ahead = eye.Position() + eye.Forward() * 5.0f;
            ExpectNear(camera.WorldToScreen(ahead), center);
            // The last point lies outside the screen, and it must convert as well.
            for (Vec3 point : {center, Vec3(700.0f, 200.0f, 3.0f), Vec3(-50.0f, 900.0f, 20.0f)}) {
                Vec3 world = camera.ScreenToWorld(point);
                ExpectNear(camera.WorldToScreen(world), point);
                Ray ray = camera.ScreenToRay(Vec2(point));
                Vec3 toPoint = world - ray.origin;
                // A cross product of zero means that the point is on the ray's line, and the
                // positive dot product that it is in front.
                ExpectNear(glm::cross(ray.direction, toPoint), Vec3(0.0f));
                EXPECT_GT(glm::dot(ray.direction, toPoint), 0.0f);
            }
        }
    // The top of the screen shows what is up in the world, and the right side what is on the right.
    EXPECT_GT(camera.WorldToScreen(eye.Position() + eye.Forward() * 5.0f + Vec3(0.0f, 1.0f, 0.0f)).y, 360.0f);
    eye.SetPosition(Vec3(0.0f, 1.0f, -5.0f));
    eye.LookAt(Vec3(0.0f, 1.0f, 0.0f));
    EXPECT_GT(camera.WorldToScreen(Vec3(1.0f, 1.0f, 0.0f)).x, camera.WorldToScreen(Vec3(-1.0f, 1.0f, 0.0f)).x);
}

TEST(Camera, LayersGoToTheOneThatDrawsLast)
{
    auto make = [](const char* tag, int order, uint32_t layers) -> Camera& {
        SceneObject& object = SceneObject::Create(tag);
        object.SetTag(tag);
        Camera& camera = object.Add<Camera>();
        camera.order = order;
        camera.layers = layers;
        return camera;
    };
    // Bit n stands for layer n, so both cameras draw layer 1. The one with the higher order draws
    // later and gets it. It is created first so that the order of creation can't be what decides.
    Camera& over = make("Over", 5, 0b110);
    Camera& main = make("MainCamera", 0, 0b011);
    EXPECT_EQ(Camera::Main(), &main);
    EXPECT_EQ(Camera::ForLayer(0), &main);
    EXPECT_EQ(Camera::ForLayer(1), &over);
    EXPECT_EQ(Camera::ForLayer(7), nullptr);
    over.Object().SetActive(false);
    EXPECT_EQ(Camera::ForLayer(1), &main);
    EXPECT_EQ(Camera::ForLayer(2), nullptr);
}
