// The values in which copies of a mesh that are drawn together differ. Internal to rendering.
#pragma once

#include "engine/base/Math.h"

struct MeshInstance
{
    Vec4 rows[3]; // the first three rows of the matrix from the mesh into the world
    Vec4 tint;    // colour, with alpha as w; for a spectator, that of the clothes, and the phase of their movement

    MeshInstance() = default;
    explicit MeshInstance(const Mat4& toWorld, Vec4 instanceTint = Vec4(1.0f)) : tint(instanceTint)
    {
        for (int row = 0; row < 3; ++row)
            rows[row] = {toWorld[0][row], toWorld[1][row], toWorld[2][row], toWorld[3][row]};
    }
    Vec3 Place() const { return {rows[0].w, rows[1].w, rows[2].w}; }
};
