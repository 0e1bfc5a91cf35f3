/*
 * Builds a grid with one groove and one ridge, lets Creases::Shade colour its vertices and checks
 * that the groove alone turns clearly darker.
 */
#include "engine/render/models/Creases.h"

#include <gtest/gtest.h>

#include <cmath>

TEST(Creases, OnlyFoldsAreDarker)
{
    constexpr int side = 25, fold = 8, ridge = 16; // columns
    std::vector<MeshVertex> skin;
    std::vector<uint32_t> indices;
    for (int row = 0; row < side; ++row)
        for (int column = 0; column < side; ++column) {
            // Drops to about a third one column from the middle and to almost nothing after four,
            // so groove and ridge don't affect each other.
            const auto bump = [&](int middle) {
                return 0.02f * std::exp(-std::pow(static_cast<float>(column - middle), 2.0f));
            };
            const Vec3 place(0.02f * static_cast<float>(column), bump(ridge) - bump(fold),
                             0.02f * static_cast<float>(row));
            skin.push_back({.position = place});
            if (row == 0 || column == 0) continue;
            // Each vertex closes the cell behind it: row 1, column 1 joins 26, 25, 1 and 0.
            const auto here = static_cast<uint32_t>(skin.size() - 1), left = here - 1, before = here - side;
            indices.insert(indices.end(), {here, left, before, before, left, before - 1});
        }
    Creases::Shade(skin, indices);
    const auto green = [&](int column) { return skin[static_cast<size_t>(side / 2 * side + column)].rgba >> 8 & 0xFF; };
    EXPECT_LT(green(fold), 225u);
    EXPECT_GT(green(ridge), 245u);
    EXPECT_GT(green(side / 2), 240u) << "between them";
}
