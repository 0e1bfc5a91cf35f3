/*
 * Renders a small scene of glowing squares and compares the saved pictures byte by byte, so a look
 * counts as working when it changes the pixels and as off when it leaves them alike. The fixture
 * builds the scene, and its Picture methods run a frame, save the window to a file and read that
 * file back. The tests vary the settings, the camera's place and the part of the screen it covers
 * between two such pictures. Screen size and scene scale are set through static functions and not
 * on the camera.
 */
#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/render/Camera.h"
#include "engine/render/PictureReader.h"
#include "engine/render/Screen.h"
#include "engine/render/Texture.h"
#include "engine/render/models/Material.h"
#include "engine/render/models/MeshRenderer.h"
#include "engine/render/post/PostProcessSettings.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "support/Drawing.h"

#include <epoxy/gl.h>

namespace {

/// A lamp near the top of the picture, and a grey wall behind it with a bright half.
class Looks : public DrawingTest
{
protected:
    void SetUp() override
    {
        DrawingTest::SetUp();
        // A skip in the base class ends just its own SetUp, so this one has to ask before it
        // creates meshes.
        if (IsSkipped()) return;
        AddSquare({0.0f, 1.1f, 5.0f}, 0.35f, Color{1.0f, 0.9f, 0.7f});
        AddSquare({0.0f, 0.0f, 30.0f}, 20.0f, Color{0.3f, 0.3f, 0.4f});
        // Spans x from -20 to 0 and stands one unit before the wall, which makes the left half the
        // bright one.
        AddSquare({-10.0f, 0.0f, 29.0f}, 10.0f, Color{0.6f, 0.5f, 0.3f});
        camera = SceneObject::Create("eye").Add<Camera>();
        camera->sun = SceneObject::Create("sun");
        camera->sun->SetPosition({0.0f, 2.5f, 5.0f});
    }

    std::vector<uint8_t> Picture(const PostProcessSettings& look)
    {
        // The camera gets its own copy, so a caller can change its settings afterwards without
        // touching the picture already set up.
        camera->look = std::make_shared<PostProcessSettings>(look);
        return Picture();
    }

    std::vector<uint8_t> Picture()
    {
        Loop::Frame(0.0f);
        EXPECT_EQ(glGetError(), 0u);
        const std::string file = folder / "look.png";
        EXPECT_TRUE(Window::SavePicture(file));
        // A file that can't be read or decoded ends as an empty list. Two failures would therefore
        // compare as equal, which is why callers also check for emptiness or size.
        return PictureReader::Read(Files::Read(file).ValueOr("")).ValueOr({}).pixels;
    }

    Ref<Camera> camera;
    TemporaryFolder folder;

private:
    // Black colour plus emissive light makes the square's brightness independent of lamps in the
    // scene. The corners lie around the object's origin, so a half of 0.35 at height 1.1 reaches
    // from 0.75 to 1.45.
    static void AddSquare(Vec3 place, float half, Color light)
    {
        std::vector<MeshVertex> corners;
        for (Vec2 corner : {Vec2(-1, -1), Vec2(1, -1), Vec2(1, 1), Vec2(-1, 1)})
            corners.push_back({.position = {corner * half, 0.0f}, .normal = {0.0f, 0.0f, -1.0f}});
        SceneObject& object = SceneObject::Create("square");
        object.SetPosition(place);
        auto& square = object.Add<MeshRenderer>();
        square.mesh = Mesh::Create(std::move(corners), {0, 1, 2, 0, 2, 3});
        const auto material = std::make_shared<Material>();
        material->color = {0.0f, 0.0f, 0.0f, 1.0f};
        material->emissive = light;
        material->isTwoSided = true;
        square.materials = {material};
    }
};

/// A colour table that makes everything red.
std::shared_ptr<Texture> RedTable()
{
    std::vector<uint8_t> pixels;
    // One round adds the four bytes of a pixel, 16384 bytes in the end.
    for (int i = 0; i < 256 * 16; ++i) pixels.insert(pixels.end(), {255, 0, 0, 255});
    return Texture::Create(256, 16, TextureFormat::Rgba, pixels.data());
}

}

TEST_F(Looks, EachEffectIsSeenAndIsOffWhereItsSwitchIs)
{
    PostProcessSettings plain;
    plain.m_bBloom = true;
    const std::vector<uint8_t> usual = Picture(plain);
    ASSERT_FALSE(usual.empty());
    const uint8_t white[] = {255, 255, 255, 255};

    PostProcessSettings ready = plain; // contains the data of all effects, none of which is switched on yet
    ready.m_fApature = 1.0f;
    ready.m_fGodRaysExposure = 2.0f;
    ready.m_LensDirtTexture = Texture::Create(1, 1, TextureFormat::Rgba, white);
    ready.m_LUT = RedTable();
    // The table has no switch of its own: a factor of zero keeps it out of the picture, and the
    // last entry below raises it to one.
    ready.m_fColorGradingMult = 0.0f;
    EXPECT_EQ(Picture(ready), usual);

    const std::pair<const char*, void (*)(PostProcessSettings&)> switches[] = {
        {"glow", [](PostProcessSettings& look) { look.m_bBloom = false; }},
        {"flares", [](PostProcessSettings& look) { look.m_bLensFlares = true; }},
        {"dust", [](PostProcessSettings& look) { look.m_bLensDirt = true; }},
        {"shafts", [](PostProcessSettings& look) { look.m_bGodRays = true; }},
        {"focus", [](PostProcessSettings& look) { look.m_bDOF = true; }},
        {"table", [](PostProcessSettings& look) { look.m_fColorGradingMult = 1.0f; }},
    };
    // Starts from a fresh copy of the settings, so a difference comes from one effect alone. Glow
    // is on in the usual picture and is therefore tested by turning it off.
    for (const auto& [name, change] : switches) {
        PostProcessSettings look = ready;
        change(look);
        EXPECT_NE(Picture(look), usual) << name;
    }
    EXPECT_EQ(Picture(ready), usual) << "nothing stays behind";
    // The outline belongs to the camera and not to the settings. It comes last because it stays
    // set.
    camera->outline = {0.0f, 1.0f, 0.0f, 1.0f};
    EXPECT_NE(Picture(ready), usual) << "outline";
}

TEST_F(Looks, ACoarserPictureIsNewWhereItIsSeen)
{
    Screen::SetSceneScale(0.5f);
    const std::vector<uint8_t> before = Picture();
    const Vec3 place = camera->Object().Position();
    // The camera moves before half of the view is covered, so a left half kept from the earlier
    // picture would show the old view.
    camera->Object().SetPosition({0.5f, 0.5f, 0.0f});
    camera->seenRight = 0.5f;
    const std::vector<uint8_t> covered = Picture();
    camera->seenRight = 1.0f;
    const std::vector<uint8_t> whole = Picture();
    camera->Object().SetPosition(place);
    camera->seenLeft = 0.5f;
    const std::vector<uint8_t> coveredAtLeft = Picture();
    camera->seenLeft = 0.0f;
    const std::vector<uint8_t> back = Picture();
    // Put back before the checks, because a failing ASSERT leaves the test at once.
    Screen::SetSceneScale(1.0f);

    // `row`: bytes in a row of the picture; `seen`: bytes of the row's left half, without the pixels near the border
    // between both halves
    const size_t row = static_cast<size_t>(Screen::Width()) * 4, seen = row / 2 - 16;
    ASSERT_EQ(whole.size(), row * static_cast<size_t>(Screen::Height()));
    // Cuts the same upright strip out of the picture's rows: i % row is the byte's place within
    // its row.
    auto part = [&](const std::vector<uint8_t>& picture, size_t from, size_t to) {
        std::vector<uint8_t> bytes;
        for (size_t i = 0; i < picture.size(); ++i)
            if (i % row >= from && i % row < to) bytes.push_back(picture[i]);
        return bytes;
    };
    EXPECT_EQ(part(covered, 0, seen), part(whole, 0, seen));
    // leaves out the pixels at the border, which are smoothed with their neighbours
    const size_t beyondEdges = row - seen + 64;
    EXPECT_EQ(part(coveredAtLeft, beyondEdges, row), part(back, beyondEdges, row));
    EXPECT_NE(part(coveredAtLeft, seen / 2, seen), part(back, seen / 2, seen));
    // Shows that moving the camera does change the left half; without this the first comparison
    // would prove nothing.
    EXPECT_NE(part(before, seen / 2, seen), part(whole, seen / 2, seen));
    EXPECT_NE(part(covered, row - seen, row), part(whole, row - seen, row)) << "nobody draws what is covered";
}

TEST_F(Looks, AreSeenInAWindowAcrossSeveralScreensToo)
{
    Screen::SetSize(3 * 3840, 64);
    EXPECT_FALSE(Picture(PostProcessSettings()).empty());
}
