/*
 * Builds a tiny binary glTF file in memory and checks what becomes of it: a tree of objects, an
 * error, or pixels. TinyFile keeps the JSON and the binary data apart until Bytes() joins them, so
 * a test can damage either one first. The drawing tests point an orthographic camera at a small
 * target and turn its pixels into a short string or a count of rows. Their expected values follow
 * from the size of the square, the bones and the height the camera sees.
 */
#include "engine/render/models/Model.h"

#include "engine/data/Json.h"
#include "engine/render/Camera.h"
#include "engine/render/Texture.h"
#include "engine/render/lights/Atmosphere.h"
#include "engine/render/models/Material.h"
#include "engine/render/models/Mesh.h"
#include "engine/render/models/SkinnedMesh.h"
#include "engine/scene/Loop.h"
#include "support/Drawing.h"

#include <gmock/gmock.h>

#include <cstring>

namespace {

// Copies the numbers as they lie in memory, so the file gets the byte order of the machine, while
// glTF demands the lowest byte first. T decides the size: six uint16_t give 12 bytes.
template <class T> std::string BytesOf(std::initializer_list<T> values)
{
    return std::string(reinterpret_cast<const char*>(values.begin()), values.size() * sizeof(T));
}

/// A small model file: a red square of two metres that hangs on the joint "Hand", one metre above the root.
class TinyFile
{
public:
    TinyFile()
    {
        Json attributes;
        // The type numbers must fit the type given to BytesOf: 5126 goes with float, 5121 with
        // uint8_t, 5123 with uint16_t and 5125 with uint32_t.
        attributes.Set("POSITION", Add(BytesOf<float>({-1, 0, 0, 1, 0, 0, 1, 2, 0, -1, 2, 0}), 5126, 4, "VEC3"));
        attributes.Set("JOINTS_0",
                       Add(BytesOf<uint8_t>({0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0}), 5121, 4, "VEC4"));
        attributes.Set("WEIGHTS_0",
                       Add(BytesOf<float>({1, 0, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0}), 5126, 4, "VEC4"));
        Json primitive;
        primitive.Set("attributes", attributes);
        primitive.Set("indices", Add(BytesOf<uint16_t>({0, 1, 2, 0, 2, 3}), 5123, 6, "SCALAR"));
        primitive.Set("material", 0);
        json.Set("meshes", Json::List()).Add(Json::Object()).Set("primitives", Json::List()).Add(primitive);
        Json skin;
        // The vertices' joint numbers count within this list and not among the nodes. Their 0
        // means the first entry, which is node 1, "Hand".
        skin.Set("joints", Json::List()).Add(1);
        // Matrices are stored column by column, so the last four numbers move by -1 in y. That
        // cancels the hand's own height of 1, and the square stays at y from 0 to 2 while the hand
        // rests.
        skin.Set("inverseBindMatrices",
                 Add(BytesOf<float>({1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, -1, 0, 1}), 5126, 1, "MAT4"));
        json.Set("skins", Json::List()).Add(skin);
        auto parse = [](const char* text) { return *Json::Parse(text); };
        json.Set("materials", parse(R"([{"emissiveFactor": [1, 0, 0]}])"));
        json.Set("nodes", parse(R"([{"name": "Root", "children": [1]}, {"name": "Hand", "translation": [0, 1, 0]},
                                    {"name": "Body", "mesh": 0, "skin": 0}])"));
        json.Set("scenes", parse(R"([{"nodes": [0, 2]}])"));
    }

    // Joins a header of 12 bytes, the JSON chunk and the binary chunk. Can be called after json or
    // data were changed, since the lengths are computed here.
    std::string Bytes() const
    {
        std::string text = json.Write();
        // Chunks must end at a multiple of four bytes, and JSON may be filled up with spaces: 701
        // bytes become 704. The binary data isn't filled up, so the pieces passed to Add need
        // lengths divisible by four.
        text.resize((text.size() + 3) / 4 * 4, ' ');
        auto chunk = [](const char* kind, const std::string& bytes) {
            // Takes four characters by count, because the name "BIN\0" contains a zero that would
            // otherwise end it.
            return BytesOf({static_cast<uint32_t>(bytes.size())}) + std::string(kind, 4) + bytes;
        };
        std::string chunks = chunk("JSON", text) + chunk("BIN\0", data);
        return "glTF" + BytesOf({2u, static_cast<uint32_t>(12 + chunks.size())}) + chunks;
    }

    /// Lets the hand move the whole square up by 0.2 metres while it points to the right, as far as the skin can move.
    void AddFlex(uint16_t lastVertex = 3)
    {
        // 511 is the greatest value of a signed number of ten bits. The shift puts it into the
        // second ten bits, which stand for y.
        constexpr uint32_t up = 511u << 10;
        std::string changes;
        // Adds 16 numbers for a vertex, 64 in total, which the accessor below counts as 16 groups
        // of four.
        for (int vertex = 0; vertex < 4; ++vertex)
            changes += BytesOf<uint32_t>({up, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0});
        Json flex, extras, primitive = json["meshes"][0]["primitives"][0];
        flex.Set("points", Add(BytesOf<uint16_t>({0, 1, 2, lastVertex}), 5123, 4, "SCALAR"));
        flex.Set("changes", Add(changes, 5125, 16, "VEC4"));
        extras.Set("flex", flex);
        primitive.Set("extras", extras);
        // Puts a new list with the extended primitive in place of the old one. The skin is
        // replaced in the same way below.
        json.Set("meshes", Json::List()).Add(Json::Object()).Set("primitives", Json::List()).Add(primitive);
        Json skin = json["skins"][0];
        skin.Set("extras",
                 *Json::Parse(R"({"flex": [{"joint": "Hand", "along": [1, 0, 0], "towards": [[1, 0, 0]]}]})"));
        json.Set("skins", Json::List()).Add(skin);
    }

    Json json;
    std::string data;

private:
    // Appends the bytes to data and describes them by one view and one accessor, then returns the
    // accessor's number. Both lists grow together, so one number serves for both. The offset has
    // to be taken before the bytes are appended: the positions get offset 0 and number 0, and the
    // joints, after 48 bytes, get offset 48 and number 1.
    int Add(const std::string& bytes, int partType, int count, const char* type)
    {
        Json view, accessor;
        int index = static_cast<int>(json["accessors"].Count());
        view.Set("byteOffset", data.size());
        view.Set("byteLength", bytes.size());
        accessor.Set("bufferView", index);
        accessor.Set("componentType", partType);
        accessor.Set("count", count);
        accessor.Set("type", type);
        data += bytes;
        for (auto& [list, item] : {std::pair("bufferViews", view), std::pair("accessors", accessor)}) {
            // The list is taken out, extended and set again, which also creates it at the first
            // call.
            Json items = json[list];
            items.Add(item);
            json.Set(list, items);
        }
        return index;
    }
};

}

TEST(Model, BecomesATreeWhoseBonesAreItsOwn)
{
    Result<std::shared_ptr<Model>> model = Model::Read(TinyFile().Bytes());
    ASSERT_TRUE(model) << model.Error();
    SceneObject& first = (*model)->Instantiate();
    // The copy's bones must lead into the copy's tree. If they still led to the first figure,
    // moving one would bend the other.
    SceneObject& copy = SceneObject::Copy(first);
    for (SceneObject* object : {&first, &copy}) {
        SceneObject* hand = object->Find("Root/Hand");
        ASSERT_TRUE(hand);
        EXPECT_EQ(hand->LocalPosition(), Vec3(0.0f, 1.0f, 0.0f));
        SkinnedMesh* body = object->GetInChildren<SkinnedMesh>();
        ASSERT_TRUE(body);
        ASSERT_EQ(body->bones.size(), 1u);
        EXPECT_EQ(body->bones[0], hand);
    }
    auto* body = first.GetInChildren<SkinnedMesh>();
    // Gives this body a material of its own before the change, so the copy keeps the default
    // colour. Asking again must return the same material and not a further one.
    body->OwnMaterial()->color = Color{0.0f, 1.0f, 0.0f, 1.0f};
    EXPECT_EQ(copy.GetInChildren<SkinnedMesh>()->materials[0]->color, Color{});
    EXPECT_EQ(body->OwnMaterial(), body->materials[0].get());
}

TEST(Model, BrokenFilesAreRefused)
{
    using Change = void (*)(TinyFile&);
    // The places in data follow from the order of the Add calls: positions from 0, joints from 48,
    // weights from 64, indices from 128, the matrix from 140 to 204. So 204 - 64 - 12 hits the
    // first index, and byte 48 is the first joint. Cutting at 60 ends within the joints but keeps
    // a multiple of four, so the chunk itself remains well formed.
    const std::pair<const char*, Change> changes[] = {
        {"an index beyond the vertices", [](TinyFile& file) { file.data[file.data.size() - 64 - 12] = 9; }},
        {"a joint that the skin lacks", [](TinyFile& file) { file.data[48] = 1; }},
        {"a change of a vertex that isn't there", [](TinyFile& file) { file.AddFlex(4); }},
        {"data cut off", [](TinyFile& file) { file.data.resize(60); }},
        {"a node that is its own child",
         [](TinyFile& file) { file.json.Set("nodes", *Json::Parse(R"([{"children": [1]}, {"children": [0]}, {}])")); }},
        {"a node that isn't there",
         [](TinyFile& file) { file.json.Set("scenes", *Json::Parse(R"([{"nodes": [77]}])")); }},
        {"counts that overflow",
         [](TinyFile& file) {
             Json accessors = Json::List();
             for (Json item : file.json["accessors"].AllItems()) {
                 // The greatest 32-bit number: times the 12 bytes of a position it no longer fits
                 // into 32 bits, and a wrapped product could look small enough.
                 item.Set("count", 2147483647);
                 accessors.Add(item);
             }
             file.json.Set("accessors", accessors);
         }},
        {"offsets below zero",
         [](TinyFile& file) {
             Json views = Json::List();
             for (Json item : file.json["bufferViews"].AllItems()) {
                 // Close to the lowest 64-bit number, so it can still be stored, but lies far
                 // before the start of the data.
                 item.Set("byteOffset", -9000000000000000000);
                 views.Add(item);
             }
             file.json.Set("bufferViews", views);
         }},
    };
    for (const auto& [name, change] : changes) {
        TinyFile file;
        change(file);
        Result<std::shared_ptr<Model>> model = Model::Read(file.Bytes());
        EXPECT_FALSE(model) << name;
        EXPECT_FALSE(model.Error().empty()) << name;
    }

    // Reading a damaged file must not go beyond its end.
    std::string good = TinyFile().Bytes();
    for (size_t length = 0; length < good.size(); length += 7) EXPECT_FALSE(Model::Read(good.substr(0, length)));
    // Starts after the header, so that the reader gets past it. Some changes leave a valid file,
    // for example one in a coordinate, so the result isn't checked; reading merely has to come
    // back.
    for (size_t at = 12; at < good.size(); ++at) {
        std::string changed = good;
        changed[at] = static_cast<char>(changed[at] ^ 0x55);
        (void)Model::Read(changed);
    }
}

using ModelPixels = DrawingTest;

TEST_F(ModelPixels, AFigureIsDrawnWhereItsBonesAre)
{
    Result<std::shared_ptr<Model>> model = Model::Read(TinyFile().Bytes());
    ASSERT_TRUE(model) << model.Error();
    SceneObject& figure = (*model)->Instantiate();
    SceneObject& eye = SceneObject::Create("eye");
    eye.SetPosition(Vec3(0.0f, 0.0f, 5.0f));
    eye.SetRotation(FromEuler({0.0f, 180.0f, 0.0f})); // the camera looks at the square
    Camera& camera = eye.Add<Camera>();
    camera.isOrthographic = true;
    // The picture reaches 4 units up and down from the middle, so its 8 rows are one unit high.
    camera.orthographicSize = 4.0f;
    camera.background = Color{0.0f, 0.0f, 0.0f, 1.0f};
    camera.target = Texture::CreateTarget(8, 8);

    auto rows = [&] { // for each row from the bottom up, whether its middle is red
        Loop::Frame(0.0f);
        std::vector<uint8_t> pixels = camera.target->ReadPixels();
        std::string seen;
        // Looks at the red byte in column 4. Counting y down turns the rows around, since
        // ReadPixels starts at the top.
        for (size_t y = 8; y-- > 0;) seen += pixels[(y * 8 + 4) * 4] > 128 ? '#' : '.';
        return seen;
    };
    EXPECT_EQ(rows(), "....##..");
    // The hand's -2 and the matrix's -1 add up to -3, so the square now covers y from -3 to -1,
    // the second and third row from below.
    figure.Find("Root/Hand")->SetLocalPosition(Vec3(0.0f, -2.0f, 0.0f));
    EXPECT_EQ(rows(), ".##.....");
    figure.SetActive(false);
    EXPECT_EQ(rows(), "........");
}

TEST_F(ModelPixels, ALimbChangesTheSkinWhileItPointsInItsDirection)
{
    TinyFile file;
    file.AddFlex();
    Result<std::shared_ptr<Model>> model = Model::Read(file.Bytes());
    ASSERT_TRUE(model) << model.Error();
    SceneObject& figure = (*model)->Instantiate();
    const SkinnedMesh& body = *figure.GetInChildren<SkinnedMesh>();
    SceneObject& eye = SceneObject::Create("eye");
    eye.SetPosition(Vec3(0.0f, 2.0f, 5.0f)); // at the square's upper edge
    eye.SetRotation(FromEuler({0.0f, 180.0f, 0.0f}));
    Camera& camera = eye.Add<Camera>();
    camera.isOrthographic = true;
    // Shows y from 1.2 to 2.8 in 16 rows of 0.1 each. The upper edge at 2.2 gives 10 red rows, and
    // at 2.0 it gives 8.
    camera.orthographicSize = 0.8f;
    camera.background = Color{0.0f, 0.0f, 0.0f, 1.0f};
    camera.target = Texture::CreateTarget(16, 16);

    auto height = [&] { // how many rows of the picture are red
        Loop::Frame(0.0f);
        std::vector<uint8_t> pixels = camera.target->ReadPixels();
        int rows = 0;
        for (size_t y = 0; y < 16; ++y) rows += pixels[(y * 16 + 8) * 4] > 128;
        return rows;
    };
    // Computes the same movement without the graphics card, so both ways can be compared. The
    // bones are left out: the heights are those of the mesh itself.
    auto top = [&] {
        float highest = 0.0f;
        for (size_t i = 0; i < 4; ++i) {
            Vec3 place = body.mesh->Vertices()[i].position, normal(0.0f);
            body.mesh->Flexes().at(i).Apply(body.FlexNow(), place, normal);
            highest = std::max(highest, place.y);
        }
        return highest;
    };
    EXPECT_EQ(height(), 10);
    EXPECT_NEAR(top(), 2.2f, 0.001f);
    // Turns the hand's x axis to the left, away from the direction in which the change applies.
    // The square turns about its own centre at height 1 and covers the same area, so the lost rows
    // come from the skin alone.
    figure.Find("Root/Hand")->SetLocalRotation(FromEuler({0.0f, 0.0f, 180.0f}));
    EXPECT_EQ(height(), 8);
    EXPECT_NEAR(top(), 2.0f, 0.01f);
}

TEST_F(ModelPixels, AMirroredCameraChangesSidesAndMaterialsShowPartsOfTheirPictures)
{
    SceneObject& figure = (*Model::Read(TinyFile().Bytes()))->Instantiate();
    // Turns the front of the square to this camera, which stands on the other side than in the
    // tests above.
    figure.SetRotation(FromEuler({0.0f, 180.0f, 0.0f}));
    figure.SetPosition(Vec3(2.0f, -2.0f, 0.0f));
    Material& skin = *figure.GetInChildren<SkinnedMesh>()->OwnMaterial();
    const uint8_t redThenGreen[] = {255, 0, 0, 255, 0, 255, 0, 255};
    skin.texture = Texture::Create(2, 1, TextureFormat::Rgba, redThenGreen);
    // Replaces the red glow from the file, so that green can be seen too.
    skin.emissive = Color{};
    SceneObject& eye = SceneObject::Create("eye");
    eye.SetPosition(Vec3(0.0f, 0.0f, -5.0f));
    Camera& camera = eye.Add<Camera>();
    camera.isOrthographic = true;
    camera.orthographicSize = 4.0f;
    camera.background = Color{0.0f, 0.0f, 0.0f, 1.0f};
    camera.target = Texture::CreateTarget(8, 8);

    auto row = [&] { // the colours from left to right, in the middle of the figure
        Loop::Frame(0.0f);
        std::vector<uint8_t> pixels = camera.target->ReadPixels();
        std::string seen;
        for (size_t x = 0; x < 8; ++x) {
            // Row 4 from the top covers y from -1 to 0, within the figure's -2 to 0.
            const uint8_t* pixel = &pixels[(4 * 8 + x) * 4];
            seen += pixel[0] > 128 ? 'r' : pixel[1] > 128 ? 'g' : '.';
        }
        return seen;
    };
    // The file has no texture coordinates, so the shift alone picks the colour: 0.25 is the middle
    // of the first of two pixels, red, and 0.75 that of the second, green.
    skin.textureArea = {1.0f, 1.0f, 0.25f, 0.0f};
    EXPECT_EQ(row(), ".....rr.");
    skin.textureArea = {1.0f, 1.0f, 0.75f, 0.0f};
    // The figure covers x from 1 to 3, which is columns 5 and 6, or 2 and 1 when the sides are
    // changed.
    camera.isMirrored = true;
    EXPECT_EQ(row(), ".gg.....");
    // Mirroring the square about its own middle leaves it in place but reverses the order of its
    // corners, which must not make it count as seen from behind.
    figure.SetLocalScale(Vec3(-1.0f, 1.0f, 1.0f));
    EXPECT_EQ(row(), ".gg.....") << "a mirrored figure isn't inside out";
}
