/*
 * Checks what each quality level switches on in the scene and how finely the scene is drawn on a
 * screen of a given size. The first test applies one level after another and reads the light and
 * the camera afterwards, without touching either in between. The second sets the size of the
 * screen, applies settings and reads the resulting scale of the scene.
 */
#include "core/graphics/OutlinePostProcess.h"
#include "core/graphics/PostProcessingScriptable.h"
#include "core/graphics/QualityCheck.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/render/Window.h"
#include "engine/render/lights/Light.h"
#include "engine/scene/SceneObject.h"
#include "support/Drawing.h"

#include <gtest/gtest.h>

TEST(Quality, OnlyTheBestGraphicsWorkOnFinishedPictures)
{
    SceneObject& eye = SceneObject::Create("eye");
    const Camera& camera = eye.Add<Camera>();
    eye.Add<PostProcessingScriptable>();
    eye.Add<OutlinePostProcess>();
    SceneObject& lamp = SceneObject::Create("lamp");
    const Light& light = lamp.Add<Light>();
    lamp.Add<ShadowSettings>();
    struct Row
    {
        int level;
        bool castsShadow, isBest;
    };
    // High comes again at the end, because going up from low has to bring back what was switched
    // off.
    for (const Row& row : {Row{QualityCheck::high, true, true},
                           {QualityCheck::medium, true, false},
                           {QualityCheck::low, false, false},
                           {QualityCheck::high, true, true}}) {
        QualityCheck::Apply(row.level, 1.0f);
        EXPECT_EQ(light.castsShadow, row.castsShadow) << row.level;
        EXPECT_EQ(light.shadesFigures, row.isBest) << row.level;
        EXPECT_EQ(camera.look != nullptr, row.isBest) << row.level;
        EXPECT_EQ(camera.outline.a > 0.0f, row.isBest) << row.level;
    }
}

class ProcessorsQuality : public DrawingTest
{};

TEST_F(ProcessorsQuality, LargeScreensShowTheRingCoarserUnlessThePlayerChooses)
{
    if (!Window::IsSoftwareDrawn()) GTEST_SKIP() << "there is a graphics chip here";
    Screen::SetSize(1280, 720);
    QualityCheck::Apply(-1, -1.0f);
    EXPECT_FLOAT_EQ(Screen::SceneScale(), 1.0f);
    Screen::SetSize(1920, 1080);
    // A scale of 1280 / 1920 = 0.667 would draw as many pixels as before, and it lies within the
    // tolerance of 0.65 to 0.75.
    EXPECT_NEAR(Screen::SceneScale(), 0.7f, 0.05f);
    // A scale given as a positive number wins over the one derived from the screen, which -1 had
    // left open.
    QualityCheck::Apply(-1, 1.0f);
    EXPECT_FLOAT_EQ(Screen::SceneScale(), 1.0f);
}
