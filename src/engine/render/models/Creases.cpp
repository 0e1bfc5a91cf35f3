#include "engine/render/models/Creases.h"

#include "engine/base/Color.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace {

/// The body's surface, in which vertices at the same place are one: a model has several of them where its picture ends.
class Surface
{
public:
    Surface(std::span<const MeshVertex> vertices, std::span<const uint32_t> indices);

    /// Each point's average with its neighbours.
    template <class T> std::vector<T> Smooth(std::vector<T> values, int rounds) const;

    std::vector<uint32_t> pointOf; // by vertex
    std::vector<Vec3> places, normals;

private:
    std::vector<std::pair<uint32_t, uint32_t>> m_edges;
    std::vector<float> m_neighbours; // how many each point has
};

Surface::Surface(std::span<const MeshVertex> vertices, std::span<const uint32_t> indices) : pointOf(vertices.size())
{
    const auto place = [&](uint32_t vertex) {
        const Vec3 at = vertices[vertex].position;
        return std::array{at.x, at.y, at.z};
    };
    std::vector<uint32_t> order(vertices.size());
    std::iota(order.begin(), order.end(), 0u);
    std::ranges::sort(order, {}, place);
    for (size_t i = 0; i < order.size(); ++i) {
        if (i == 0 || place(order[i]) != place(order[i - 1])) {
            places.push_back(vertices[order[i]].position);
            normals.emplace_back(0.0f);
        }
        normals.back() += vertices[order[i]].normal;
        pointOf[order[i]] = static_cast<uint32_t>(places.size() - 1);
    }
    m_neighbours.resize(places.size());
    for (size_t i = 0; i < indices.size(); i += 3)
        for (size_t side = 0; side < 3; ++side) {
            const uint32_t a = pointOf[indices[i + side]], b = pointOf[indices[i + (side + 1) % 3]];
            m_edges.emplace_back(a, b);
            ++m_neighbours[a];
            ++m_neighbours[b];
        }
}

template <class T> std::vector<T> Surface::Smooth(std::vector<T> values, int rounds) const
{
    std::vector<T> sums(values.size());
    while (rounds-- > 0) {
        std::ranges::fill(sums, T(0.0f));
        for (const auto& [a, b] : m_edges) {
            sums[a] += values[b];
            sums[b] += values[a];
        }
        for (size_t i = 0; i < values.size(); ++i)
            if (m_neighbours[i] > 0.0f) values[i] = values[i] * 0.3f + sums[i] * (0.7f / m_neighbours[i]);
    }
    return values;
}

}

void Creases::Shade(std::span<MeshVertex> vertices, std::span<const uint32_t> indices)
{
    constexpr int fine = 3, coarse = 8;          // rounds of smoothing
    constexpr float deepest = 0.008f;            // metres of a fold that is as dark as possible
    constexpr Vec3 darkest{0.80f, 0.68f, 0.65f}; // its colour: skin is redder there
    const Surface surface(vertices, indices);
    // how deep each point lies below the smoothed surface, in comparison with the points around it
    std::vector<float> depths(surface.places.size());
    const std::vector<Vec3> smooth = surface.Smooth(surface.places, fine);
    for (size_t i = 0; i < depths.size(); ++i)
        depths[i] = glm::dot(smooth[i] - surface.places[i], surface.normals[i]) /
                    std::max(glm::length(surface.normals[i]), 1e-6f);
    const std::vector<float> usual = surface.Smooth(depths, coarse);
    for (size_t i = 0; i < depths.size(); ++i) depths[i] = std::clamp((depths[i] - usual[i]) / deepest, 0.0f, 1.0f);
    depths = surface.Smooth(std::move(depths), 1);
    for (size_t i = 0; i < vertices.size(); ++i) {
        const Vec3 color = glm::mix(Vec3(1.0f), darkest, depths[surface.pointOf[i]]);
        vertices[i].rgba = Color{color.r, color.g, color.b, 1.0f}.Packed();
    }
}
