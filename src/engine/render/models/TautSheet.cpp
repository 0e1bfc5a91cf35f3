/*
 * Lays a fine grid over a flat mesh and bends it with short damped swings. StrikeAt raises one
 * event shared by the whole program, and each sheet stores the strike as a dent in its own space
 * while it is activated. OnFrame then ages the dents, drops the ones that have ended and has Shape
 * compute heights and normals anew from those left.
 */
#include "engine/render/models/TautSheet.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int steps = 28; // cells of the grid along each side
constexpr float dentRadius = 0.55f;
constexpr float swingsPerSecond = 4.5f, dampingPerSecond = 8.0f, longestSeconds = 0.8f;

Event<Vec3, float>& Strikes()
{
    // Never deleted, so a sheet that disconnects while the program ends still finds the event.
    static auto& strikes = *new Event<Vec3, float>;
    return strikes;
}

/// A grid over the rectangle between the flat mesh's outermost corners.
std::shared_ptr<Mesh> GridOver(const Mesh& flat)
{
    const auto farthest = [&](Vec3 way) {
        return *std::ranges::max_element(flat.Vertices(), {},
                                         [&](const MeshVertex& it) { return glm::dot(it.position, way); });
    };
    const MeshVertex start = farthest({-1, 0, -1}), right = farthest({1, 0, -1}), ahead = farthest({-1, 0, 1});
    std::vector<MeshVertex> vertices;
    std::vector<uint32_t> indices;
    for (int row = 0; row <= steps; ++row)
        for (int column = 0; column <= steps; ++column) {
            const float x = static_cast<float>(column) / steps, z = static_cast<float>(row) / steps;
            MeshVertex vertex = start;
            // Three corners span the grid and the fourth is never looked up. All that isn't
            // position or uv is copied from the start corner.
            vertex.position += (right.position - start.position) * x + (ahead.position - start.position) * z;
            vertex.uv += (right.uv - start.uv) * x + (ahead.uv - start.uv) * z;
            vertices.push_back(vertex);
        }
    for (uint32_t row = 0; row < steps; ++row)
        for (uint32_t column = 0; column < steps; ++column) {
            const uint32_t a = row * (steps + 1) + column, b = a + 1, c = a + steps + 1, d = c + 1;
            for (uint32_t index : {a, b, c, b, d, c}) indices.push_back(index);
        }
    return Mesh::Create(std::move(vertices), std::move(indices));
}

}

void TautSheet::Describe(Fields& f)
{
    MeshRenderer::Describe(f);
    SKIPPED(f, m_dents, m_strikes);
}

void TautSheet::OnActivated()
{
    MeshRenderer::OnActivated();
    m_strikes = Strikes().Connect([this](Vec3 point, float depth) { Strike(point, depth); });
}

void TautSheet::OnDeactivated()
{
    m_strikes.Disconnect();
    MeshRenderer::OnDeactivated();
}

void TautSheet::Replace(MeshRenderer& flat)
{
    mesh = GridOver(*flat.mesh);
    materials = flat.materials;
    castsShadow = flat.castsShadow;
    receivesShadow = flat.receivesShadow;
    flat.SetEnabled(false);
}

void TautSheet::StrikeAt(Vec3 worldPoint, float depth) { Strikes().Raise(worldPoint, depth); }

void TautSheet::Strike(Vec3 worldPoint, float depth) { m_dents.push_back({Object().ToLocal(worldPoint), depth}); }

float TautSheet::Dent::Now() const
{
    // The sine starts at 0, so the sheet leaves its rest without a jump. After 1/18 second the
    // sine is 1 and damping leaves about 0.64 of the depth; after 1/9 second the sheet swings
    // above its plane.
    return depth * std::exp(-dampingPerSecond * seconds) * std::sin(2.0f * Pi * swingsPerSecond * seconds);
}

void TautSheet::OnFrame()
{
    if (m_dents.empty()) return;
    for (Dent& dent : m_dents) dent.seconds += Time::Delta();
    // Shape must still run after the last dent is erased: with an empty list it makes the sheet
    // flat again.
    std::erase_if(m_dents, [](const Dent& dent) { return dent.seconds > longestSeconds; });
    Shape();
}

void TautSheet::Shape()
{
    if (!mesh) return;
    mesh->Rewrite([&](std::vector<MeshVertex>& vertices) {
        for (MeshVertex& vertex : vertices) {
            // Starts from the plane each time, so that dents don't add up from frame to frame.
            vertex.position.y = 0.0f;
            Vec3 slope(0.0f);
            for (const Dent& dent : m_dents) {
                const Vec3 way = (vertex.position - dent.place) * Vec3(1.0f, 0.0f, 1.0f);
                const float low = dent.Now() * std::exp(-glm::dot(way, way) / (2.0f * dentRadius * dentRadius));
                vertex.position.y -= low;
                // Adds up the gradient of the height; up minus this gradient is the normal.
                slope += way * (low / (dentRadius * dentRadius));
            }
            vertex.normal = glm::normalize(Vec3(0.0f, 1.0f, 0.0f) - slope);
        }
    });
}
