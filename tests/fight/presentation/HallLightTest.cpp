/*
 * Lights an arena for one picture at a time and checks how bright it gets and that nothing of it
 * stays. `Shine` changes the atmosphere towards a goal, the result is read, and `PutBack` must
 * then restore what was there before. The light object keeps its own progress between these pairs
 * of calls, so a fade goes on from frame to frame although the scene is back at its usual values
 * in between.
 */
#include "fight/presentation/HallLight.h"

#include "engine/render/lights/Atmosphere.h"
#include "engine/render/lights/Light.h"

#include <gtest/gtest.h>

TEST(HallLight, FadesExceptWhereThePictureCuts)
{
    constexpr float frame = 1.0f / 60.0f;
    SceneObject& arena = SceneObject::Create("Arena");
    auto& air = arena.Add<Atmosphere>();
    SceneObject& lamp = SceneObject::Create("Light_Key", &arena);
    lamp.SetLocalPosition({1.0f, 6.0f, -5.0f});
    auto& key = lamp.Add<Light>();
    const Pose hung = lamp.LocalPose();
    const Color above = air.above;
    const float intensity = key.intensity, angle = key.spotAngle;

    HallLight light;
    const HallLight::State dark{0.2f, 0.5f, 0.3f, {0.5f, 0.5f, 0.5f, 1.0f}};
    const auto brightness = [&](const HallLight::State& goal, bool hasCut) {
        light.Shine(air, goal, {.middle = Vec3(0.0f)}, hasCut, frame);
        // Brightness is relative to the usual light, so 1 means unchanged. It has to be read
        // before `PutBack`, which undoes it.
        const float shown = air.above.g * air.exposure / above.g;
        light.PutBack();
        EXPECT_EQ(air.above, above);
        EXPECT_EQ(air.exposure, 1.0f);
        EXPECT_EQ(key.intensity, intensity);
        EXPECT_EQ(key.spotAngle, angle);
        EXPECT_EQ(lamp.LocalPose(), hung) << "only the picture has another light";
        return shown;
    };
    // `before` is kept from one goal to the next, so the way back from the dark to the usual light
    // is checked for jumps too. The 32 frames take 0.53 s.
    float before = 1.0f;
    for (const HallLight::State& goal : {dark, HallLight::State()}) {
        for (int i = 0; i < 32; ++i) {
            const float now = brightness(goal, false);
            EXPECT_LT(std::abs(now - before), 0.1f) << "after " << i << " frames";
            before = now;
        }
        EXPECT_NEAR(before, goal.surroundings * goal.hall, 0.01f) << "after half a second";
    }
    // The last goal was the usual light, so a single frame with a cut has to go all the way to the
    // dark.
    EXPECT_NEAR(brightness(dark, true), dark.surroundings * dark.hall, 0.001f);
    arena.Destroy();
}

TEST(HallLight, ReachesFightersFromTheViewersSideInADarkHall)
{
    SceneObject& arena = SceneObject::Create("Arena");
    auto& air = arena.Add<Atmosphere>();
    air.front = {0.5f, 0.5f, 0.5f, 1.0f};
    const auto reaching = [&] { return air.front.g * air.front.g * air.exposure; }; // colours are squared when drawn
    const float usual = reaching();

    HallLight light;
    // The cut asks for the goal at once, which is why one call with a frame of zero seconds is
    // enough. Without help from the front, a darker hall would let less light reach the fighters.
    light.Shine(air, {.surroundings = 0.4f, .hall = 0.5f}, {}, true, 0.0f);
    EXPECT_GT(reaching(), usual);
    light.PutBack();
    EXPECT_EQ(reaching(), usual);
}
