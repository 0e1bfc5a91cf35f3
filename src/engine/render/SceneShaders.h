// Shader programs that draw meshes: one for each combination of features, made when first needed. Internal to
// rendering.
#pragma once

#include "engine/render/Shader.h"

#include <array>
#include <memory>

class SceneShaders
{
public:
    enum Look : unsigned
    {
        Skinned = 1, // bones place the vertices
        Textured = 2,
        Shadowed = 4,
        Crowd = 8,
        DepthOnly = 16, // draws depths but no colours, for the shadow map
        Fading = 32,    // the picture fades from one of its parts to another
        Count = 64
    };
    static constexpr size_t mostLights = 8;

    Shader& Get(unsigned look);

private:
    std::array<std::unique_ptr<Shader>, Count> m_shaders;
};
