/*
 * Checks the quads that pictures and sprites produce for their type, flip, fill and size. The
 * tests fill a WidgetQuads directly and look at positions, texture coordinates and colours, so
 * nothing has to be rendered. Every quad is four vertices in a row, counter-clockwise from the
 * lower left corner. The last tests look sprites up by name in atlases, which can be added and
 * removed while a sprite is in use.
 */
#include "engine/ui/widgets/Picture.h"

#include "engine/render/models/Material.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/drawing/SpriteAtlas.h"
#include "engine/ui/widgets/Sprite.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

/// A texture of 100 by 50 pixels on a widget of 200 by 100 units, whose lower left corner is at the origin.
static Picture& MakePicture(PictureType type)
{
    Picture& picture = SceneObject::Create("Picture", &UiRoot::Get().Object()).Add<Picture>();
    picture.SetTexture(Texture::Create(100, 50, TextureFormat::Rgba));
    picture.SetPivot(Pivot::BottomLeft);
    picture.SetSize(200, 100);
    picture.SetType(type);
    return picture;
}

static std::vector<CanvasVertex> Drawn(Widget& widget)
{
    WidgetQuads quads;
    widget.Fill(quads);
    return quads.Vertices();
}

// Adds up the signed areas of the quads with the shoelace formula. A quad of 200 by 100 at the
// origin gets 10000 from its right edge, 10000 from its top edge and 0 from the other two, 20000
// in all. Quads that run clockwise would be subtracted, and so would make a test fail.
static float AreaOf(const std::vector<CanvasVertex>& vertices)
{
    float area = 0.0f;
    for (size_t i = 0; i < vertices.size(); i += 4)
        for (size_t corner = 0; corner < 4; ++corner) {
            Vec3 a = vertices[i + corner].position, b = vertices[i + (corner + 1) % 4].position;
            area += (a.x * b.y - b.x * a.y) * 0.5f; // positive if the corners run counter-clockwise
        }
    return area;
}

TEST(Picture, ShowsItsTextureUprightOrFlipped)
{
    Picture& picture = MakePicture(PictureType::Simple);
    auto corner = [&] { return Drawn(picture)[0].uv; }; // the lower left corner; texture rows count from the top
    EXPECT_EQ(corner(), Vec2(0, 1));
    picture.SetFlip(Flip::Horizontally);
    EXPECT_EQ(corner(), Vec2(1, 1));
    picture.SetFlip(Flip::Both);
    EXPECT_EQ(corner(), Vec2(1, 0));
    picture.SetFlip(Flip::None);
    picture.SetTextureRect({0.5f, 0.5f, 1.0f, 1.0f});
    // The rectangle goes from its lower left to its upper right corner and counts from the bottom,
    // so this is the upper right quarter. Its lower edge is at 1 - 0.5 = 0.5 when counted from the
    // top, and its size is half of 100 by 50 each way.
    EXPECT_EQ(corner(), Vec2(0.5f, 0.5f));
    EXPECT_EQ(picture.NaturalSize(), Vec2(50, 25));
    picture.MakeNaturalSize();
    EXPECT_EQ(picture.Width(), 50);
    picture.SetTexture(nullptr);
    EXPECT_TRUE(Drawn(picture).empty());
}

TEST(Picture, TakesFromItsMaterialWhatItLacks)
{
    Picture& picture = MakePicture(PictureType::Simple);
    auto material = std::make_shared<Material>();
    material->texture = Texture::Create(8, 8, TextureFormat::Rgba);
    material->color = {0.0f, 1.0f, 1.0f, 1.0f};
    material->SetFloat("greyness", 1.0f);
    picture.SetMaterial(material);
    WidgetQuads quads;
    picture.Fill(quads);
    // The picture has a texture of its own, which goes before that of the material.
    EXPECT_EQ(quads.Runs()[0].texture, picture.GetTexture());
    EXPECT_EQ(quads.Runs()[0].effect, CanvasEffect::Grey);
    // Red is in the lowest byte and alpha in the highest, so no red with full green, blue and
    // alpha reads 0xFFFFFF00.
    EXPECT_EQ(quads.Vertices()[0].rgba, 0xFFFFFF00);
    picture.SetTexture(nullptr);
    // Without its own texture the picture takes its size from the material's texture of 8 by 8.
    EXPECT_EQ(picture.NaturalSize(), Vec2(8, 8));
}

TEST(Picture, FillsUpToItsAmount)
{
    struct Case
    {
        FillDirection direction;
        float amount;
        float area; // part of the widget's area that must be covered, from 0 to 1
    };
    const Case cases[] = {
        {FillDirection::Horizontal, 0.25f, 0.25f}, {FillDirection::Vertical, 0.25f, 0.25f},
        {FillDirection::Radial360, 0.5f, 0.5f},    {FillDirection::Radial360, 0.25f, 0.25f},
        {FillDirection::Radial360, 0.75f, 0.75f},  {FillDirection::Radial180, 0.5f, 0.5f},
        {FillDirection::Radial90, 0.0f, 0.0f},     {FillDirection::Radial90, 1.0f, 1.0f},
    };
    for (const Case& given : cases)
        for (bool isInverted : {false, true}) {
            Picture& picture = MakePicture(PictureType::Filled);
            picture.SetFillDirection(given.direction);
            picture.SetFillAmount(given.amount);
            picture.SetFillInverted(isInverted);
            // The widget covers 200 * 100 = 20000 square units, so a quarter is 5000.
            EXPECT_NEAR(AreaOf(Drawn(picture)), given.area * 20000.0f, 1.0f)
                << EnumText(given.direction) << " " << given.amount << " " << isInverted;
        }
}

TEST(Picture, TilesKeepTheirSizeAndAreCutAtTheEnd)
{
    Picture& picture = MakePicture(PictureType::Tiled);
    picture.SetSize(250, 50);
    std::vector<CanvasVertex> vertices = Drawn(picture);
    // Tiles are 100 wide, so a width of 250 takes two whole ones and a half one, three quads with
    // 12 vertices. The third begins at vertex 8 and reaches from 200 to 250, which shows 50 / 100
    // = 0.5 of the texture.
    ASSERT_EQ(vertices.size(), 12u);
    EXPECT_EQ(vertices[8].position.x, 200.0f);
    EXPECT_EQ(vertices[9].position.x, 250.0f);
    EXPECT_FLOAT_EQ(vertices[9].uv.x, 0.5f);
}

TEST(Sprite, SlicesKeepTheirCornersWhateverTheSize)
{
    const PicturePart* part = SpriteAtlas::Find("ButtonBlue");
    ASSERT_TRUE(part);
    // Atlas borders are in pixels, while the positions of vertices are in units.
    Vec4 border = part->border / part->pixelsPerUnit;
    Sprite& sprite = SceneObject::Create("Plate", &UiRoot::Get().Object()).Add<Sprite>();
    sprite.SetSpriteName("ButtonBlue");
    sprite.SetType(PictureType::Sliced);
    sprite.SetPivot(Pivot::BottomLeft);
    // Collects the distinct x positions of all corners in rising order, rounded so that
    // neighbouring slices share one line.
    auto linesAcross = [&] {
        std::set<int> lines;
        for (const CanvasVertex& vertex : Drawn(sprite)) lines.insert(static_cast<int>(std::lround(vertex.position.x)));
        return std::vector<int>(lines.begin(), lines.end());
    };
    sprite.SetSize(400, 100);
    EXPECT_THAT(linesAcross(), ElementsAre(0, int(border.x), 400 - int(border.z), 400));
    sprite.SetSize(20, 100);
    // The two corners meet at 10, and no room is left for a middle part.
    EXPECT_THAT(linesAcross(), ElementsAre(0, 10, 20)) << "corners shrink when there is no room";
    sprite.SetDrawRegion({0.0f, 0.0f, 0.5f, 1.0f});
    sprite.SetSize(400, 100);
    // Only the left half is drawn, so the last line is at 0.5 * 400 = 200.
    EXPECT_EQ(linesAcross().back(), 200);
}

TEST(Sprite, IsFoundInTheNewestAtlasThatHasIt)
{
    Sprite& sprite = SceneObject::Create("Sprite", &UiRoot::Get().Object()).Add<Sprite>();
    sprite.SetSpriteName("SomethingNew");
    EXPECT_FALSE(sprite.IsFound());
    EXPECT_FALSE(Drawn(sprite).empty()) << "a plain box shows where it will be";
    sprite.MakeNaturalSize();
    EXPECT_EQ(sprite.Width(), 100) << "nobody knows its size";

    // This atlas has no picture of its own and merely gives another name to a sprite, which is
    // then found in the other atlas.
    auto names = SpriteAtlas::Load("NoPicture", R"({"sprites": {"SomethingElse": "SomethingNew"}})");
    auto atlas = SpriteAtlas::Load("ui/sprites/Theme", R"({"sprites": {"SomethingNew": {"rect": [0, 0, 30, 20]}}})");
    SpriteAtlas::Add(names);
    SpriteAtlas::Add(atlas);
    EXPECT_EQ(SpriteAtlas::Find("SomethingElse"), SpriteAtlas::Find("SomethingNew"));
    // The sprite was given its name before the atlas came, and finds its part without being told
    // again.
    EXPECT_TRUE(sprite.IsFound());
    sprite.MakeNaturalSize();
    EXPECT_EQ(sprite.Width(), 30);
    SpriteAtlas::Remove(*atlas);
    EXPECT_FALSE(sprite.IsFound());
}
