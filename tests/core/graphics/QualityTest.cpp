#include "core/graphics/OutlinePostProcess.h"
#include "core/graphics/PostProcessingScriptable.h"
#include "core/graphics/QualityCheck.h"
#include "engine/render/Camera.h"
#include "engine/render/lights/Light.h"
#include "engine/scene/SceneObject.h"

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
