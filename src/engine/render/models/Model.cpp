/*
 * Reads a glTF binary file into a flat list of nodes, and builds scene objects from that list.
 * ModelReader fills its lists of textures, materials, shapes and skins before it walks the node
 * tree, because later entries refer to earlier ones by their number in the file. A parent enters
 * the node list before its children, so AddTo can create the objects in a single pass. A second
 * pass adds the renderers, since a skin's bones are looked up by name and may be anywhere in the
 * tree. Objects built from one model share its meshes, materials and skins.
 */
#include "engine/render/models/Model.h"

#include "engine/data/Gltf.h"
#include "engine/render/Texture.h"
#include "engine/render/models/Creases.h"
#include "engine/render/models/Material.h"
#include "engine/render/models/Mesh.h"
#include "engine/render/models/MeshRenderer.h"
#include "engine/render/models/SkinnedMesh.h"
#include "engine/render/models/TriangleOrder.h"

#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/type_ptr.hpp>

#include <algorithm>
#include <cmath>

namespace {

// Also bounds how deep AddNode can call itself: at worst, all nodes form one chain.
constexpr size_t mostNodes = 2'000;
// Counts for a whole mesh, with all its primitives together.
constexpr size_t mostVertices = 1'000'000;

/// Converts a colour from the file's linear light to the brightness that the screen shows. Alpha stays the same.
Color ColorOf(const Json& list, Color otherwise)
{
    // A square root stands in for the exact curve: 0.25 becomes 0.5. Negative numbers count as 0,
    // as their root would be no number. The fallback goes through the same root, so it is given in
    // linear light too.
    auto seen = [&](int channel, float value) { return std::sqrt(std::max(list[channel].Float(value), 0.0f)); };
    return {seen(0, otherwise.r), seen(1, otherwise.g), seen(2, otherwise.b), list[3].Float(otherwise.a)};
}

/// Converts a vertex colour in the same way as ColorOf, and packs it into four bytes.
uint32_t Packed(const float* rgb, float alpha)
{
    // Alpha takes the highest byte and red the lowest. Red 1, green 0.25, blue 0 and alpha 1 give
    // 255, 128, 0 and 255, packed as 0xFF0080FF.
    uint32_t packed = static_cast<uint32_t>(std::lround(std::clamp(alpha, 0.0f, 1.0f) * 255.0f)) << 24;
    for (int channel = 0; channel < 3; ++channel) {
        float root = std::sqrt(std::clamp(rgb[channel], 0.0f, 1.0f));
        packed |= static_cast<uint32_t>(std::lround(root * 255.0f)) << (8 * channel);
    }
    return packed;
}

/// Rounds the weights so that they add up to exactly one: otherwise the mesh would shrink towards the origin.
std::array<uint8_t, 4> PackedWeights(const float* weights)
{
    float sum = weights[0] + weights[1] + weights[2] + weights[3];
    // Without any weight the vertex follows its first joint entirely, and the division below never
    // sees a zero.
    if (sum <= 0.0f) return {255, 0, 0, 0};
    std::array<uint8_t, 4> packed{};
    int left = 255;
    // The first weight takes what the others leave. For 0.5, 0.25, 0.25 and 0, the others become
    // 64, 64 and 0, so the first gets 127; rounded alone it would be 128, and the sum 256.
    // Clamping to what is left keeps the first from falling below zero: 0, 0.5, 0.5 and 0 become
    // 0, 128, 127 and 0.
    for (size_t i = 1; i < 4; ++i) {
        packed[i] = static_cast<uint8_t>(std::clamp(std::lround(weights[i] / sum * 255.0f), 0l, long{left}));
        left -= packed[i];
    }
    packed[0] = static_cast<uint8_t>(left);
    return packed;
}

/// Reads shared resources first, then the nodes that use them. Stops at the first error.
class ModelReader
{
public:
    explicit ModelReader(const Gltf& file) : m_file(file) {}
    Result<std::vector<Model::Node>> Read();

private:
    struct Shape
    {
        std::shared_ptr<Mesh> mesh;
        std::vector<std::shared_ptr<Material>> materials;
    };
    // Keeps the first message, so the error nearest to the cause is the one reported. Returns
    // false so that callers can fail and return in one statement.
    bool Fail(std::string what)
    {
        if (m_error.empty()) m_error = std::move(what);
        return false;
    }
    void ReadTextures();
    void ReadMaterials();
    bool ReadShapes();
    bool ReadPrimitive(const Json& primitive, std::vector<MeshVertex>& vertices, std::vector<uint32_t>& indices);
    bool ReadFlexes(const Json& source, size_t first, size_t count, std::vector<Flex>& flexes);
    bool ReadLimbs(const Json& source, Skin& skin);
    bool ReadSkin(const Json& skin);
    bool AddNode(const Json& index, int parent);

    // Only borrowed: the file must outlive the reader.
    const Gltf& m_file;
    // Numbered like the file's textures. A picture that can't be read keeps its place as null, or
    // the numbers of all later ones would shift.
    std::vector<std::shared_ptr<Texture>> m_textures;
    std::vector<std::shared_ptr<Material>> m_materials;
    std::vector<Shape> m_shapes;
    std::vector<std::shared_ptr<Skin>> m_skins;
    // One flag for each node of the file, set once AddNode has taken that node.
    std::vector<bool> m_isMet;
    // In the order of the walk, not of the file: a node's parent is a position in this list.
    std::vector<Model::Node> m_nodes;
    std::string m_error;
};

Result<std::vector<Model::Node>> ModelReader::Read()
{
    ReadTextures();
    ReadMaterials();
    bool isGood = ReadShapes();
    // After the first failure the remaining skins and nodes are skipped, as they could refer to
    // something that was never read.
    for (const Json& skin : m_file.json["skins"].AllItems()) isGood = isGood && ReadSkin(skin);
    m_isMet.resize(m_file.json["nodes"].Count());
    // A file that names no scene to start with uses its first one.
    const Json& scene = m_file.At("scenes", m_file.json.Has("scene") ? m_file.json["scene"] : Json(0));
    for (const Json& root : scene["nodes"].AllItems()) isGood = isGood && AddNode(root, -1);
    if (isGood && m_nodes.empty()) Fail("it has no nodes");
    if (!m_error.empty()) return Failure{m_error};
    return std::move(m_nodes);
}

void ModelReader::ReadTextures()
{
    for (const Json& texture : m_file.json["textures"].AllItems()) {
        const Json& image = m_file.At("images", texture["source"]);
        // A picture that can't be read leaves its surface plain; the shape can still be used.
        m_textures.push_back(Texture::Decode(std::string(m_file.Bytes(image["bufferView"]))));
        if (m_textures.back()) m_textures.back()->SetRepeat(true);
    }
}

void ModelReader::ReadMaterials()
{
    for (const Json& source : m_file.json["materials"].AllItems()) {
        auto material = std::make_shared<Material>();
        const Json& surface = source["pbrMetallicRoughness"];
        material->SetName(source["name"].Text());
        material->color = ColorOf(surface["baseColorFactor"], Color{});
        // The file's factor has only three numbers, so alpha comes from the fallback. Without a
        // factor the surface doesn't glow.
        material->emissive = ColorOf(source["emissiveFactor"], Color{0.0f, 0.0f, 0.0f, 1.0f});
        material->roughness = surface["roughnessFactor"].Float(1.0f);
        material->isTwoSided = source["doubleSided"].Bool();
        material->isTransparent = source["alphaMode"].Text() == "BLEND";
        int texture = Gltf::Whole(surface["baseColorTexture"]["index"]);
        // A number outside the list leaves the material without a texture instead of failing the
        // whole file.
        if (texture >= 0 && static_cast<size_t>(texture) < m_textures.size())
            material->texture = m_textures[static_cast<size_t>(texture)];
        m_materials.push_back(std::move(material));
    }
}

bool ModelReader::ReadShapes()
{
    for (const Json& source : m_file.json["meshes"].AllItems()) {
        std::vector<MeshVertex> vertices;
        std::vector<uint32_t> indices;
        std::vector<MeshPart> parts;
        std::vector<Flex> flexes;
        Shape shape;
        for (const Json& primitive : source["primitives"].AllItems()) {
            // All primitives of a mesh share one list of vertices and one of indices. If the first
            // has 24 vertices and 36 indices, the second starts at vertex 24 and index 36.
            const size_t firstVertex = vertices.size();
            auto first = static_cast<uint32_t>(indices.size());
            if (!ReadPrimitive(primitive, vertices, indices) ||
                !ReadFlexes(primitive["extras"]["flex"], firstVertex, vertices.size() - firstVertex, flexes))
                return Fail("mesh '" + source["name"].Text() + "' is broken");
            parts.push_back({first, static_cast<uint32_t>(indices.size()) - first});
            int material = Gltf::Whole(primitive["material"]);
            // A part without a known material still gets an entry, a default one. Parts find their
            // material by number, so a gap would give later parts the wrong one.
            bool isKnown = material >= 0 && static_cast<size_t>(material) < m_materials.size();
            shape.materials.push_back(isKnown ? m_materials[static_cast<size_t>(material)]
                                              : std::make_shared<Material>());
        }
        // Works on the complete mesh, after the last primitive. The result tells, for each old
        // vertex number, where that vertex is now, so that the flexes can follow.
        const std::vector<uint32_t> places = TriangleOrder::Improve(vertices, indices, parts);
        std::vector<Flex> ordered(flexes.empty() ? 0 : vertices.size());
        // The list ends with the last primitive that has flexes, so it can be shorter than the
        // vertices. Vertices after it keep the default entry, and a mesh without flexes gets an
        // empty list.
        for (size_t i = 0; i < flexes.size(); ++i)
            if (places[i] < ordered.size()) ordered[places[i]] = flexes[i];
        shape.mesh = Mesh::Create(std::move(vertices), std::move(indices), std::move(parts), std::move(ordered));
        shape.mesh->SetName(source["name"].Text());
        m_shapes.push_back(std::move(shape));
    }
    return true;
}

bool ModelReader::ReadPrimitive(const Json& primitive, std::vector<MeshVertex>& vertices,
                                std::vector<uint32_t>& indices)
{
    constexpr int triangles = 4;
    const Json& attributes = primitive["attributes"];
    auto positions = m_file.Floats(attributes["POSITION"], 3), normals = m_file.Floats(attributes["NORMAL"], 3);
    auto uvs = m_file.Floats(attributes["TEXCOORD_0"], 2), weights = m_file.Floats(attributes["WEIGHTS_0"], 4);
    auto colors = m_file.Floats(attributes["COLOR_0"], 4);
    // Colours may have four numbers or three. Four are tried first, and the width that worked is
    // kept for the size check and the loop below.
    size_t colorWidth = colors ? 4 : 3;
    if (!colors) colors = m_file.Floats(attributes["COLOR_0"], 3);
    auto joints = m_file.Numbers(attributes["JOINTS_0"], 4), own = m_file.Numbers(primitive["indices"], 1);
    // Positions and indices are required, the other attributes are optional. A primitive that
    // names no mode consists of triangles.
    if (!positions || !own || primitive["mode"].Int(triangles) != triangles || own->size() % 3 != 0) return false;

    size_t count = positions->size() / 3, first = vertices.size();
    // A missing attribute passes; one that is present must cover exactly the primitive's vertices,
    // because the loop below reads it without further checks.
    auto hasSize = [&](const auto& values, size_t width) { return !values || values->size() == count * width; };
    if (first + count > mostVertices || !hasSize(normals, 3) || !hasSize(uvs, 2) || !hasSize(colors, colorWidth) ||
        !hasSize(weights, 4) || !hasSize(joints, 4) || joints.has_value() != weights.has_value())
        return false;
    vertices.reserve(first + count);
    indices.reserve(indices.size() + own->size());
    for (size_t i = 0; i < count; ++i) {
        MeshVertex vertex;
        vertex.position = Gltf::FromFile(glm::make_vec3(&(*positions)[i * 3]));
        if (normals) vertex.normal = Gltf::FromFile(glm::make_vec3(&(*normals)[i * 3]));
        if (uvs) vertex.uv = {(*uvs)[i * 2], (*uvs)[i * 2 + 1]};
        if (colors) {
            const float* color = &(*colors)[i * colorWidth];
            vertex.rgba = Packed(color, colorWidth == 4 ? color[3] : 1.0f);
        }
        if (weights) vertex.weights = PackedWeights(&(*weights)[i * 4]);
        // Tests even joints with weight zero. The limit makes the number fit into a byte; whether
        // the skin really has that joint is checked by Fits, once a node has paired the mesh with
        // a skin.
        for (size_t k = 0; joints && k < 4; ++k) {
            if ((*joints)[i * 4 + k] >= Skin::mostJoints) return false;
            vertex.joints[k] = static_cast<uint8_t>((*joints)[i * 4 + k]);
        }
        vertices.push_back(vertex);
    }
    for (uint32_t index : *own) {
        // The file counts from the primitive's own first vertex, so the test comes before the
        // shift: with 24 vertices already read, index 5 becomes 29.
        if (index >= count) return false;
        indices.push_back(static_cast<uint32_t>(first) + index);
    }
    // Only for skinned primitives that bring no colours. The indices in own start at zero, so they
    // match the span of this primitive's vertices and not the whole list.
    if (joints && !colors) Creases::Shade(std::span(vertices).subspan(first), *own);
    return true;
}

/// Reads how limbs change the skin: the numbers of the vertices, and their changes.
bool ModelReader::ReadFlexes(const Json& source, size_t first, size_t count, std::vector<Flex>& flexes)
{
    // Flexes are optional, so a primitive without them is no error.
    if (!source.IsObject()) return true;
    auto points = m_file.Numbers(source["points"], 1), changes = m_file.Numbers(source["changes"], 4);
    constexpr size_t width = Flex::changes * 2;
    if (!points || !changes || changes->size() != points->size() * width) return false;
    // Fills the places of earlier vertices, so that a flex has the same number as its vertex even
    // if earlier primitives had none.
    flexes.resize(first + count);
    for (size_t i = 0; i < points->size(); ++i) {
        if ((*points)[i] >= count) return false;
        for (size_t k = 0; k < width; ++k) {
            constexpr uint32_t x = 0x3FF; // the file's x axis points the other way
            // Each number holds several values, with x in the lowest ten bits. Only those are
            // negated, in two's complement: 5 becomes 0x3FB, which is -5 in ten bits. The other
            // bits stay as they are.
            const uint32_t number = (*changes)[i * width + k];
            flexes[first + (*points)[i]].numbers[k] = (number & ~x) | (-number & x);
        }
    }
    return true;
}

bool ModelReader::ReadLimbs(const Json& source, Skin& skin)
{
    const auto wayOf = [](const Json& way) {
        return Gltf::FromFile(Vec3(way[0].Float(), way[1].Float(), way[2].Float()));
    };
    for (const Json& limb : source.AllItems()) {
        FlexLimb& own = skin.limbs.emplace_back();
        own.joint = limb["joint"].Text();
        // Needs the complete list of joints, so ReadSkin calls this after its loop. The first
        // joint with the name counts; an unknown name yields the list's size, which is refused
        // below.
        own.bone = static_cast<size_t>(std::ranges::find(skin.joints, own.joint) - skin.joints.begin());
        own.along = wayOf(limb["along"]);
        for (size_t i = 0; i < Flex::changes; ++i) own.towards[i] = wayOf(limb["towards"][i]);
        if (own.bone == skin.joints.size()) return false;
    }
    // FlexNow uses the limb's number to find its place in the amounts, so there is an upper limit.
    return skin.limbs.size() <= Flex::mostLimbs;
}

bool ModelReader::ReadSkin(const Json& source)
{
    auto skin = std::make_shared<Skin>();
    for (const Json& index : source["joints"].AllItems()) {
        const Json &joint = m_file.At("nodes", index), &share = joint["extras"];
        // A joint that takes a part of a limb's turn is stored under the limb's name. Model::AddTo
        // then binds it to the limb's object, whose turn SkinnedMesh::ToWorld reduces to the
        // joint's share.
        skin->joints.push_back((share.Has("limb") ? share["limb"] : joint["name"]).Text());
        // Added before the test, so that shares and joints keep the same numbering. The default
        // share takes the whole turn.
        skin->shares.emplace_back();
        if (!share.Has("limb")) continue;
        const Json& along = share["along"];
        skin->shares.back() = {Gltf::FromFile(Vec3(along[0].Float(), along[1].Float(), along[2].Float())),
                               share["swing"].Float(), share["twist"].Float()};
        constexpr float inexact = 0.001f;
        // The rotations in TurnShare::Of need an axis of length one, and ToWorld takes a zero axis
        // to mean no share. Written as a negation, the test also refuses a length that is not a
        // number.
        if (!(std::abs(glm::length(skin->shares.back().along) - 1.0f) < inexact))
            return Fail("a joint has no direction");
    }
    if (!ReadLimbs(source["extras"]["flex"], *skin)) return Fail("a limb that changes the skin is broken");
    auto matrices = m_file.Floats(source["inverseBindMatrices"], 16);
    size_t count = skin->joints.size();
    if (count == 0 || count > Skin::mostJoints || !matrices || matrices->size() != count * 16)
        return Fail("a skin is broken");
    // Mirrors into the file's axes, applies the file's matrix, and mirrors back. A shift by 2
    // along x thus becomes -2, while shifts along y and z stay.
    const Mat4 mirror = glm::scale(Mat4(1.0f), Gltf::FromFile(Vec3(1.0f)));
    for (size_t i = 0; i < count; ++i)
        skin->meshToJoint.push_back(mirror * glm::make_mat4(&(*matrices)[i * 16]) * mirror);
    m_skins.push_back(std::move(skin));
    return true;
}

/// Whether all joints that the vertices name exist in the skin.
bool Fits(const Mesh& mesh, const Skin& skin)
{
    // Looks at all four joints of a vertex, whatever their weights.
    return std::all_of(mesh.Vertices().begin(), mesh.Vertices().end(), [&](const MeshVertex& vertex) {
        return std::all_of(vertex.joints.begin(), vertex.joints.end(),
                           [&](uint8_t joint) { return joint < skin.joints.size(); });
    });
}

bool ModelReader::AddNode(const Json& index, int parent)
{
    const Json& source = m_file.At("nodes", index);
    if (!source.IsObject()) return Fail("a node is missing");
    size_t at = static_cast<size_t>(index.Int());
    // A node met twice has two parents or is its own descendant. If 3 has the child 5 and 5 has
    // the child 3, the walk would never end; here it fails when it comes to 3 again.
    if (m_isMet[at] || m_nodes.size() >= mostNodes) return Fail("its nodes are no tree");
    m_isMet[at] = true;

    Model::Node node{source["name"].Text(), parent, Gltf::PoseOf(source), nullptr, {}, nullptr};
    if (source.Has("mesh")) {
        int shape = Gltf::Whole(source["mesh"]), skin = Gltf::Whole(source["skin"]);
        if (shape < 0 || static_cast<size_t>(shape) >= m_shapes.size()) return Fail("a node's mesh is missing");
        node.mesh = m_shapes[static_cast<size_t>(shape)].mesh;
        node.materials = m_shapes[static_cast<size_t>(shape)].materials;
        // An unknown skin leaves the pointer null, and the mesh is then drawn as a rigid one.
        if (skin >= 0 && static_cast<size_t>(skin) < m_skins.size()) node.skin = m_skins[static_cast<size_t>(skin)];
        if (node.skin && !Fits(*node.mesh, *node.skin)) return Fail("a mesh and its skin don't fit together");
    }
    // Children get this position, not a pointer or reference, because the list may move in memory
    // as they are added.
    int own = static_cast<int>(m_nodes.size());
    m_nodes.push_back(std::move(node));
    for (const Json& child : source["children"].AllItems())
        if (!AddNode(child, own)) return false;
    return true;
}

}

Result<std::shared_ptr<Model>> Model::Read(std::string_view bytes)
{
    Result<Gltf> file = Gltf::Open(bytes);
    if (!file) return file.Why();
    Result<std::vector<Node>> nodes = ModelReader(*file).Read();
    if (!nodes) return nodes.Why();
    auto model = std::make_shared<Model>();
    model->m_nodes = std::move(*nodes);
    return model;
}

const Model::Node* Model::Find(std::string_view name) const
{
    // Names may repeat; the first node in the order of the walk wins. The pointer leads into the
    // model's own list.
    auto found = std::find_if(m_nodes.begin(), m_nodes.end(), [&](const Node& node) { return node.name == name; });
    return found == m_nodes.end() ? nullptr : &*found;
}

SceneObject& Model::Instantiate(SceneObject* parent) const
{
    SceneObject& top = SceneObject::Create(Name(), parent);
    AddTo(top);
    return top;
}

void Model::AddTo(SceneObject& top) const
{
    std::vector<SceneObject*> objects;
    for (const Node& node : m_nodes) {
        // A parent's position is always lower than its child's, so its object exists by now.
        SceneObject* above = node.parent < 0 ? &top : objects[static_cast<size_t>(node.parent)];
        objects.push_back(&SceneObject::Create(node.name, above));
        objects.back()->SetLocalPose(node.pose);
    }
    // Waits until all objects exist, because a bone may come later in the list than the mesh it
    // moves.
    for (size_t i = 0; i < m_nodes.size(); ++i) {
        const Node& node = m_nodes[i];
        if (!node.mesh) continue;
        auto& renderer = node.skin ? objects[i]->Add<SkinnedMesh>() : objects[i]->Add<MeshRenderer>();
        renderer.mesh = node.mesh;
        renderer.materials = node.materials;
        if (!node.skin) continue;
        // Valid because a node with a skin was given a SkinnedMesh above.
        auto& figure = static_cast<SkinnedMesh&>(renderer);
        figure.skin = node.skin;
        // Adds one bone for each joint, in the skin's order: SkinnedMesh pairs them by number and
        // draws nothing if the counts differ.
        for (const std::string& joint : node.skin->joints) figure.bones.emplace_back(top.FindDeep(joint));
    }
}
