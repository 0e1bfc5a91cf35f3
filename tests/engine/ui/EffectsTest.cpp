/*
 * Draws stacked UI panels into a small texture through the UI camera and reads the middle pixel
 * back, which shows that an effect lies above the widgets of its own panel and below a panel of
 * greater depth.
 */
#include "engine/render/Camera.h"
#include "engine/render/Texture.h"
#include "engine/render/effects/Billboard.h"
#include "engine/scene/Loop.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/drawing/DrawGroup.h"
#include "engine/ui/drawing/DrawList.h"
#include "engine/ui/widgets/Sprite.h"
#include "support/Drawing.h"

#include <gmock/gmock.h>

using PanelEffects = DrawingTest;

TEST_F(PanelEffects, LieOverTheirPanelAndBehindTheNext)
{
    // Tests have no window that draws widgets, so this connection does it.
    Connection draw = Loop::BeforeDraw().Connect([] { DrawList::Update(true); });
    Camera& camera = UiRoot::Get().GetCamera();
    camera.target = Texture::CreateTarget(64, 64);
    camera.clearsColor = true;
    auto makePanel = [&](int depth, Color color) -> SceneObject& {
        SceneObject& panel = SceneObject::Create("Panel", &UiRoot::Get().Object());
        panel.Add<DrawGroup>().SetDepth(depth);
        auto& plate = SceneObject::Create("Plate", &panel).Add<Sprite>();
        plate.SetSpriteName("White");
        // Far larger than the target of 64 by 64 pixels, so that the plate covers the pixel that
        // is read.
        plate.SetSize(4000, 4000);
        plate.SetColor(color);
        return panel;
    };
    auto middle = [&] {
        Loop::Frame(0.016f);
        const std::vector<uint8_t> pixels = camera.target->ReadPixels();
        // Row 32, column 32, four bytes a pixel: index 2080 * 4 = 8320.
        const uint8_t* pixel = &pixels[(32 * 64 + 32) * 4];
        return std::vector<int>{pixel[0], pixel[1], pixel[2]};
    };
    SceneObject& lower = makePanel(1, {0.0f, 0.0f, 1.0f, 1.0f});
    SceneObject::Create("Spark", &lower).Add<Billboard>().size = Vec2(800.0f);
    // The plate is pure blue, so the red can come from the billboard alone.
    EXPECT_GT(middle()[0], 200) << "the glow";
    makePanel(2, {1.0f, 0.0f, 0.0f, 1.0f});
    EXPECT_THAT(middle(), testing::ElementsAre(255, 0, 0));
}
