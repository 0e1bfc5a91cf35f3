/*
 * Checks that reordering a mesh's triangles keeps the shape while fewer corners have to be
 * computed. A shuffled grid is measured before and after by a simulated memory of recent corners,
 * and its triangles are compared in a form that doesn't depend on their order.
 */
#include "engine/render/models/TriangleOrder.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <deque>
#include <random>

namespace {

using Triangle = std::array<float, 3>; // the numbers of the three corners, the lowest first

// Names corners by the number kept in uv.x and not by index, so the result stays comparable if
// vertices change places. The corners 7, 2, 5 become 2, 5, 7, whereas 2, 7, 5 would face the other
// way.
std::vector<Triangle> Triangles(const std::vector<MeshVertex>& vertices, const std::vector<uint32_t>& indices)
{
    std::vector<Triangle> triangles;
    for (size_t i = 0; i < indices.size(); i += 3) {
        Triangle triangle;
        for (size_t k = 0; k < 3; ++k) triangle[k] = vertices[indices[i + k]].uv.x;
        // Puts the corner with the lowest number first. The triangle still faces in the same direction.
        std::ranges::rotate(triangle, std::ranges::min_element(triangle));
        triangles.push_back(triangle);
    }
    std::ranges::sort(triangles);
    return triangles;
}

/// The number of corners computed for each triangle if the last 32 are remembered.
float WorkPerTriangle(const std::vector<uint32_t>& indices)
{
    std::deque<uint32_t> remembered;
    float work = 0.0f;
    for (uint32_t index : indices) {
        // A corner found again isn't moved to the end; the oldest entry leaves first. Two
        // triangles with a common edge need 4 corners for 6 indices, which makes 2 per triangle.
        if (std::ranges::find(remembered, index) != remembered.end()) continue;
        remembered.push_back(index);
        if (remembered.size() > 32) remembered.pop_front();
        work += 1.0f;
    }
    return work * 3.0f / static_cast<float>(indices.size());
}

}

TEST(TriangleOrder, KeepsTheShapeAndSavesMostOfTheWork)
{
    constexpr uint32_t side = 40;
    std::vector<MeshVertex> vertices(side * side);
    for (size_t i = 0; i < vertices.size(); ++i) vertices[i].uv.x = static_cast<float>(i);
    std::vector<std::array<uint32_t, 3>> shuffled;
    for (uint32_t y = 0; y + 1 < side; ++y)
        for (uint32_t x = 0; x + 1 < side; ++x) {
            uint32_t at = y * side + x;
            shuffled.push_back({at, at + 1, at + side});
            shuffled.push_back({at + 1, at + side + 1, at + side});
        }
    std::ranges::shuffle(shuffled, std::minstd_rand());
    std::vector<uint32_t> indices;
    for (const auto& triangle : shuffled) indices.insert(indices.end(), triangle.begin(), triangle.end());
    // The parts must begin at whole triangles: 999 indices are 333 of them, and 8127 remain for
    // the second part.
    std::vector<MeshPart> parts = {{0, 999}, {999, static_cast<uint32_t>(indices.size()) - 999}};

    std::vector<Triangle> before = Triangles(vertices, indices);
    EXPECT_GT(WorkPerTriangle(indices), 2.5f);
    TriangleOrder::Improve(vertices, indices, parts);
    EXPECT_EQ(Triangles(vertices, indices), before);
    // Measures the large part alone. The 333 triangles of the first are scattered over the grid
    // and share few corners, so no order could save much there.
    EXPECT_LT(WorkPerTriangle({indices.begin() + 999, indices.end()}), 1.2f);
}
