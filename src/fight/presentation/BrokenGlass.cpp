#include "fight/presentation/BrokenGlass.h"

#include "engine/render/models/Material.h"
#include "engine/render/models/Mesh.h"
#include "engine/render/models/MeshRenderer.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <random>

namespace {

// the point from which the cracks run, relative to the middle, as a part of the size
constexpr Vec2 struck{0.16f, 0.1f};
// distances of the ring-shaped cracks from the struck point, as parts of the way to the edge
constexpr std::array rings{0.07f, 0.2f, 0.42f, 0.7f, 1.0f};
constexpr int cracks = 13;

using Corners = std::array<Vec2, 4>;

/// The distance from the struck point to the rectangle's edge in this direction. The edges are at -1 and 1.
float ToEdge(Vec2 way)
{
    const auto reach = [](float from, float step) {
        return std::abs(step) < 1e-5f ? 1e9f : (std::copysign(1.0f, step) - from) / step;
    };
    return std::min(reach(struck.x * 2.0f, way.x), reach(struck.y * 2.0f, way.y));
}

/// Returns the directions of the cracks. Some run to the corners, so that the pieces fill the whole rectangle.
std::vector<Vec2> Ways(std::minstd_rand& random)
{
    std::vector<Vec2> ways;
    for (Vec2 corner : {Vec2(-1, -1), Vec2(1, -1), Vec2(1, 1), Vec2(-1, 1)}) ways.push_back(corner - struck * 2.0f);
    std::uniform_real_distribution<float> bend(-0.16f, 0.16f);
    for (int i = 0; i < cracks; ++i) {
        const float angle = 6.2831853f * (static_cast<float>(i) + bend(random)) / cracks;
        ways.emplace_back(std::cos(angle), std::sin(angle));
    }
    std::ranges::sort(ways, {}, [](Vec2 way) { return std::atan2(way.y, way.x); });
    return ways;
}

std::vector<Corners> Shards(std::minstd_rand& random)
{
    std::uniform_real_distribution<float> bend(0.82f, 1.18f);
    const std::vector<Vec2> ways = Ways(random);
    std::vector<std::vector<Vec2>> webs; // the points along each crack
    for (Vec2 way : ways) {
        std::vector<Vec2>& web = webs.emplace_back(1, struck * 2.0f);
        for (float ring : rings)
            web.push_back(struck * 2.0f + way * (ToEdge(way) * (ring < 1.0f ? ring * bend(random) : ring)));
    }
    std::vector<Corners> pieces;
    for (size_t i = 0; i < webs.size(); ++i)
        for (size_t ring = 0; ring < rings.size(); ++ring) {
            const auto &here = webs[i], &next = webs[(i + 1) % webs.size()];
            pieces.push_back({here[ring], here[ring + 1], next[ring + 1], next[ring]});
        }
    return pieces;
}

}

void BrokenGlass::Pieces::PutInto(MeshRenderer& screen) const
{
    screen.mesh = mesh;
    screen.materials = materials;
}

BrokenGlass::Pieces BrokenGlass::Break(const MeshRenderer& screen, Vec2 size, bool isForWords)
{
    // metres that each piece is smaller at its edges, which leaves a dark gap
    const float gap = isForWords ? 0.012f : 0.035f;
    // how far the picture on a piece is displaced at most, as a part of the whole picture
    const float outOfPlace = isForWords ? 0.0f : 0.02f;
    constexpr float behind = -0.03f; // metres from the pieces to the dark background behind them
    std::minstd_rand random(7);
    std::uniform_real_distribution<float> chance(0.0f, 1.0f), slip(-outOfPlace, outOfPlace);
    std::vector<MeshVertex> vertices;
    const auto add = [&](Vec2 place, float depth, Vec2 slipped) {
        vertices.push_back({.position = {place * size * 0.5f, depth},
                            .normal = {0.0f, 0.0f, 1.0f},
                            .uv = Vec2(1.0f - place.x, 1.0f - place.y) * 0.5f + slipped});
    };
    std::array<std::vector<uint32_t>, 3> parts; // the dark background, bright pieces, and darker ones
    const auto fill = [&](std::vector<uint32_t>& part) {
        const auto first = static_cast<uint32_t>(vertices.size()) - 4;
        for (uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u}) part.push_back(first + corner);
    };
    for (Vec2 corner : {Vec2(-1, -1), Vec2(1, -1), Vec2(1, 1), Vec2(-1, 1)}) add(corner, behind, Vec2(0.0f));
    fill(parts[0]);
    for (const Corners& piece : Shards(random)) {
        const Vec2 middle = (piece[0] + piece[1] + piece[2] + piece[3]) * 0.25f, slipped(slip(random), slip(random));
        const float fate = chance(random), nearness = 1.0f - glm::distance(middle, struck * 2.0f);
        if (fate < 0.55f * nearness && !isForWords) continue; // this piece has fallen out
        for (Vec2 corner : piece) {
            const Vec2 inwards = (middle - corner) * size * 0.5f;
            const float length = std::max(glm::length(inwards), 1e-4f);
            add(corner + inwards / length * std::min(gap, length * 0.5f) * 2.0f / size, 0.0f, slipped);
        }
        fill(parts[fate > 0.82f && !isForWords ? 2 : 1]);
    }
    std::vector<uint32_t> indices;
    std::vector<MeshPart> ranges;
    for (const auto& part : parts) {
        ranges.push_back({static_cast<uint32_t>(indices.size()), static_cast<uint32_t>(part.size())});
        indices.insert(indices.end(), part.begin(), part.end());
    }
    const std::shared_ptr<Material> whole = screen.materials.front(), dim = whole->Copy(), dark = whole->Copy();
    dim->emissive = {0.35f, 0.35f, 0.4f, 1.0f};
    dark->emissive = {0.0f, 0.0f, 0.0f, 1.0f};
    return {Mesh::Create(std::move(vertices), std::move(indices), std::move(ranges)), {dark, whole, dim}};
}
