// Smooths the edges of a finished picture while it copies it, for where samples would cost too much. Internal to
// rendering.
#pragma once

#include "engine/render/Shader.h"

class Texture;

class EdgeSmoother
{
public:
    EdgeSmoother();
    ~EdgeSmoother();
    EdgeSmoother(const EdgeSmoother&) = delete;
    EdgeSmoother& operator=(const EdgeSmoother&) = delete;

    /// Into a framebuffer of the same size; 0 is the window.
    void Copy(const Texture& picture, unsigned framebuffer) const;

private:
    Shader m_shader;
    unsigned m_array = 0;
};
