/*
 * Checks that the camera swings to a named place when another object's controller asks for it,
 * stays there when the name is unknown, and follows a dragged pointer up to a limit. Frames are
 * run by hand, so the movement has time to settle before each check.
 */
#include "fight/camera/CameraController.h"

#include "engine/input/Input.h"
#include "engine/input/Mouse.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"

#include <gtest/gtest.h>

TEST(CameraController, SwingsToPlacesAndFollowsThePointer)
{
    SceneObject& target = SceneObject::Create("Target");
    SceneObject& figure = SceneObject::Create("Figure");
    SceneObject::Create("Head", &figure).SetPosition({0.0f, 1.7f, 0.0f});
    auto& camera = SceneObject::Create("Camera").Add<CameraController>();
    camera.targetLookAt = target;
    camera.character = figure;
    // The place lies 4 away from the head, which is at a height of 1.7, hence the expected
    // position (-4, 1.7, 0).
    camera.pins = {{.name = "Face", .distance = 4.0f, .mouseX = 90.0f, .bodyPart = "Head"}};
    camera.OnActivated(); // the camera has got its figure only now, so it is activated again
    Mouse& mouse = Input::Add<Mouse>();
    const auto run = [](int frames) {
        for (int i = 0; i < frames; ++i) Loop::Frame(1.0f / 60.0f);
    };
    const auto isAt = [&](Vec3 place) { return glm::distance(camera.Object().Position(), place) < 0.05f; };

    auto& button = SceneObject::Create("Button").Add<CameraController>();
    button.pinName = "Face";
    run(1);
    button.Play();
    run(300);
    EXPECT_TRUE(isAt({-4.0f, 1.7f, 0.0f}));
    camera.Play("Nothing");
    run(10);
    EXPECT_TRUE(isAt({-4.0f, 1.7f, 0.0f}));

    mouse.MoveTo({500.0f, 900.0f});
    mouse.Press();
    for (int i = 0; i < 60; ++i) {
        run(1);
        // Drags from 900 down to -1460, far enough to reach the limit of 80 degrees.
        mouse.MoveTo({500.0f, 900.0f - 40.0f * static_cast<float>(i)});
    }
    run(60);
    const Vec3 way = glm::normalize(camera.Object().Position() - target.Position());
    EXPECT_NEAR(glm::degrees(std::asin(way.y)), 80.0f, 1.0f) << "the camera should never stand quite above its target";
    Input::RemoveAll();
}
