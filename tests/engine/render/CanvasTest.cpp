#include "engine/render/Canvas.h"
#include "engine/render/Camera.h"
#include "engine/render/PictureWriter.h"
#include "engine/render/Texture.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "support/Drawing.h"

#include <gmock/gmock.h>

namespace {

/// A picture of 8 by 8 squares, one world unit each, with 0,0 in its bottom left corner. The squares are large because
/// software drivers draw areas of 64 pixels and more in another way.
class CanvasPixels : public DrawingTest
{
protected:
    void SetUp() override
    {
        DrawingTest::SetUp();
        if (IsSkipped()) return;
        SceneObject& eye = SceneObject::Create("eye");
        eye.SetPosition(Vec3(4.0f, 4.0f, -10.0f));
        Camera& camera = eye.Add<Camera>();
        camera.isOrthographic = true;
        camera.orthographicSize = 4.0f;
        camera.background = Color{0.0f, 0.0f, 1.0f, 1.0f};
        camera.target = m_picture = Texture::CreateTarget(8 * pixels, 8 * pixels);
    }

    /// Draws the batch over the whole picture in that colour.
    void Draw(CanvasBatch batch, uint32_t rgba)
    {
        batch.vertices = {{Vec3(0.0f, 0.0f, 0.0f), Vec2(0.0f, 1.0f), rgba},
                          {Vec3(8.0f, 0.0f, 0.0f), Vec2(1.0f, 1.0f), rgba},
                          {Vec3(8.0f, 8.0f, 0.0f), Vec2(1.0f, 0.0f), rgba},
                          {Vec3(0.0f, 8.0f, 0.0f), Vec2(0.0f, 0.0f), rgba}};
        Canvas::Clear();
        Canvas::Submit(batch);
        Loop::Frame(0.0f);
        m_pixels = m_picture->ReadPixels();
    }
    /// The colour in the middle of a square as RRGGBB. `x` and `y` count squares from the bottom left.
    uint32_t At(int x, int y) const
    {
        const uint8_t* pixel =
            &m_pixels[static_cast<size_t>(((7 - y) * pixels + pixels / 2) * 8 * pixels + x * pixels + pixels / 2) * 4];
        return static_cast<uint32_t>(pixel[0] << 16 | pixel[1] << 8 | pixel[2]);
    }

    static constexpr int pixels = 17; // pixels on each side of a square

private:
    std::shared_ptr<Texture> m_picture;
    std::vector<uint8_t> m_pixels;
};

}

TEST_F(CanvasPixels, PicturesStandUprightAndBlendAsTold)
{
    const uint8_t redOverGreen[] = {255, 0, 0, 255, 0, 255, 0, 255};
    CanvasBatch batch;
    batch.texture = Texture::Create(1, 2, TextureFormat::Rgba, redOverGreen);
    Draw(batch, 0xFFFFFFFF);
    EXPECT_EQ(At(4, 7), 0xFF0000u);
    EXPECT_EQ(At(4, 0), 0x00FF00u);
    Draw(batch, 0x8000FFFF);
    EXPECT_EQ(At(4, 7), 0x80007Fu);
    EXPECT_EQ(At(4, 0), 0x00807Fu);
    batch.blend = CanvasBlend::Additive;
    Draw(batch, 0xFFFFFFFF);
    EXPECT_EQ(At(4, 7), 0xFF00FFu);
    batch.effect = CanvasEffect::Grey;
    Draw(batch, 0xFFFFFFFF);
    EXPECT_EQ(At(4, 7), 0x4C4CFFu);

    const uint8_t half = 128; // glyphs are white with this alpha
    CanvasBatch glyph;
    glyph.texture = Texture::Create(1, 1, TextureFormat::Alpha, &half);
    Draw(glyph, 0xFF0000FF);
    EXPECT_EQ(At(4, 4), 0x80007Fu);
}

TEST_F(CanvasPixels, FromAfarPicturesShowTheMiddleOfTheirPixelsAndABrokenOneHarmsNoOther)
{
    constexpr int width = 64 * pixels, height = 16 * pixels; // a picture eight times as wide as it is drawn
    std::vector<uint8_t> stripes(size_t{width} * height * 4, 255);
    for (size_t i = 0; i < stripes.size(); ++i)
        if (i / 4 % 8 < 4 && i % 4 < 3) stripes[i] = 0;
    CanvasBatch made, broken, read;
    made.texture = Texture::Create(width, height, TextureFormat::Rgba, stripes.data());
    const std::string file = PictureWriter::ToPng(*made.texture);
    broken.texture = Texture::Decode(file.substr(0, file.size() / 2));
    read.texture = Texture::Decode(file);
    Draw(broken, 0xFFFFFFFF);
    EXPECT_EQ(At(4, 4), 0xFFFFFFu);
    for (const CanvasBatch& batch : {made, read}) {
        Draw(batch, 0xFFFFFFFF);
        EXPECT_EQ(At(4, 4), 0x808080u);
    }
}

TEST_F(CanvasPixels, WhatACameraDrewKeepsItsTransparency)
{
    SceneObject& eye = SceneObject::Create("other eye");
    eye.SetPosition(Vec3(4.0f, 4.0f, -10.0f));
    Camera& camera = eye.Add<Camera>();
    camera.isOrthographic = true;
    camera.orthographicSize = 4.0f;
    camera.background = Color{1.0f, 1.0f, 1.0f, 0.0f};
    camera.target = Texture::CreateTarget(8, 8);
    camera.order = 1;
    Draw({}, 0x80FFFFFF); // draws half transparent white into the camera's own picture
    eye.SetActive(false);

    CanvasBatch batch;
    batch.texture = camera.target;
    Draw(batch, 0xFFFFFFFF);
    EXPECT_EQ(At(4, 4), 0x8080FFu);
    Draw(batch, 0x80FFFFFF);
    EXPECT_EQ(At(4, 4), 0x4040FFu);
}

TEST_F(CanvasPixels, TheClipRectangleFadesTowardsItsEdges)
{
    CanvasBatch batch;
    batch.isClipped = true;
    batch.clip = Vec4(4.0f, 4.0f, 3.0f, 2.0f);
    Draw(batch, 0xFFFFFFFF);
    EXPECT_EQ(At(4, 4), 0xFFFFFFu);
    EXPECT_EQ(At(1, 4), 0xFFFFFFu);
    EXPECT_EQ(At(0, 4), 0x0000FFu);
    EXPECT_EQ(At(4, 1), 0x0000FFu);
    batch.clipSoftness = Vec2(2.0f, 0.0f);
    Draw(batch, 0xFFFFFFFF);
    EXPECT_EQ(At(1, 4), 0x4040FFu);
    EXPECT_EQ(At(4, 4), 0xFFFFFFu);
}
