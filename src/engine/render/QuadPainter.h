// Draws batches of quads: the widgets' canvas, and all effects made of flat pieces. Internal to rendering.
#pragma once

#include "engine/render/Canvas.h"

#include <array>
#include <memory>
#include <span>

class Shader;

class QuadPainter
{
public:
    QuadPainter();
    ~QuadPainter();
    QuadPainter(const QuadPainter&) = delete;
    QuadPainter& operator=(const QuadPainter&) = delete;

    /// Draws the batches in the order given. The caller sets the depth test.
    void Draw(std::span<const CanvasBatch* const> batches, const Mat4& viewProjection);

private:
    void Upload(std::span<const CanvasBatch* const> batches);
    Shader& ShaderFor(unsigned look);
    void Draw(const CanvasBatch& batch, size_t firstVertex, const Mat4& viewProjection, const Mat4& toPixels);
    void Prepare(const CanvasBatch& batch, unsigned look, const Mat4& viewProjection);

    std::array<std::unique_ptr<Shader>, 64> m_shaders; // one shader for each look, made when first needed
    std::vector<CanvasVertex> m_vertices;
    unsigned m_array = 0;
    unsigned m_vertexBuffer = 0;
    unsigned m_indexBuffer = 0;
    unsigned m_fullSize = 0; // a sampler that only uses the full-size picture
};
