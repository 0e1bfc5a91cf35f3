#include "engine/render/models/TriangleOrder.h"

#include <algorithm>
#include <span>

namespace {

// corners that a vertex cache is assumed to hold: well below what graphics cards and drivers keep
constexpr int rememberedCorners = 64;

/// Goes from corner to corner, taking all triangles around each, and prefers corners that are still in the vertex
/// cache.
class Walk
{
public:
    Walk(std::span<const uint32_t> indices, size_t vertexCount);
    std::vector<uint32_t> Run();

private:
    void TakeAround(uint32_t corner);
    int Next();

    std::span<const uint32_t> m_indices;
    // for each corner, where its triangles begin in m_around; with one more entry at the end
    std::vector<uint32_t> m_firstAround;
    std::vector<uint32_t> m_around; // triangles around each corner
    std::vector<int> m_left;        // for each corner, how many of its triangles aren't taken yet
    std::vector<int> m_rememberedAt;
    std::vector<bool> m_isTaken;
    std::vector<uint32_t> m_met; // corners of the triangles that were taken last
    std::vector<uint32_t> m_order;
    int m_time = rememberedCorners + 1;
    size_t m_nextFresh = 0;
};

Walk::Walk(std::span<const uint32_t> indices, size_t vertexCount)
    : m_indices(indices), m_firstAround(vertexCount + 1), m_around(indices.size()), m_left(vertexCount),
      m_rememberedAt(vertexCount), m_isTaken(indices.size() / 3)
{
    for (uint32_t corner : indices) ++m_left[corner];
    for (size_t i = 0; i < vertexCount; ++i) m_firstAround[i + 1] = m_firstAround[i] + static_cast<uint32_t>(m_left[i]);
    std::vector<uint32_t> filled = m_firstAround;
    for (size_t i = 0; i < indices.size(); ++i) m_around[filled[indices[i]]++] = static_cast<uint32_t>(i / 3);
}

void Walk::TakeAround(uint32_t corner)
{
    m_met.clear();
    for (uint32_t at = m_firstAround[corner]; at < m_firstAround[corner + 1]; ++at) {
        uint32_t triangle = m_around[at];
        if (m_isTaken[triangle]) continue;
        m_isTaken[triangle] = true;
        for (uint32_t taken : m_indices.subspan(triangle * size_t{3}, 3)) {
            m_order.push_back(taken);
            m_met.push_back(taken);
            --m_left[taken];
            if (m_time - m_rememberedAt[taken] > rememberedCorners) m_rememberedAt[taken] = m_time++;
        }
    }
}

int Walk::Next()
{
    int best = -1, oldest = -1;
    for (uint32_t corner : m_met) {
        if (m_left[corner] == 0) continue;
        // Prefers the corner that will drop out of the vertex cache soonest, unless it would drop out before all its
        // triangles are taken.
        int age = m_time - m_rememberedAt[corner];
        if (age + 2 * m_left[corner] > rememberedCorners) age = 0;
        if (age > oldest) {
            oldest = age;
            best = static_cast<int>(corner);
        }
    }
    if (best >= 0) return best;
    // A dead end: goes back to the latest corner with triangles left, or on to the first unused one.
    for (size_t back = std::min(m_order.size(), size_t{512}), i = 0; i < back; ++i)
        if (uint32_t corner = m_order[m_order.size() - 1 - i]; m_left[corner] > 0) return static_cast<int>(corner);
    while (m_nextFresh < m_left.size() && m_left[m_nextFresh] == 0) ++m_nextFresh;
    return m_nextFresh < m_left.size() ? static_cast<int>(m_nextFresh) : -1;
}

std::vector<uint32_t> Walk::Run()
{
    m_order.reserve(m_indices.size());
    for (int corner = Next(); corner >= 0; corner = Next()) TakeAround(static_cast<uint32_t>(corner));
    return std::move(m_order);
}

}

std::vector<uint32_t> TriangleOrder::Improve(std::vector<MeshVertex>& vertices, std::vector<uint32_t>& indices,
                                             const std::vector<MeshPart>& parts)
{
    for (const MeshPart& part : parts) {
        std::span<uint32_t> own = std::span(indices).subspan(part.firstIndex, part.indexCount);
        std::ranges::copy(Walk(own, vertices.size()).Run(), own.begin());
    }
    constexpr uint32_t unused = UINT32_MAX;
    std::vector<uint32_t> places(vertices.size(), unused);
    std::vector<MeshVertex> ordered;
    ordered.reserve(vertices.size());
    for (uint32_t& index : indices) {
        if (places[index] == unused) {
            places[index] = static_cast<uint32_t>(ordered.size());
            ordered.push_back(vertices[index]);
        }
        index = places[index];
    }
    vertices = std::move(ordered);
    return places;
}
