// The target into which scenes are drawn before they reach the screen or a texture: with depth, and with four samples
// per pixel where that is affordable. Internal to rendering.
#pragma once

#include "engine/render/post/ScreenPass.h"

#include <memory>

class EdgeSmoother;
class Texture;

class SmoothTarget
{
public:
    SmoothTarget();
    ~SmoothTarget();
    SmoothTarget(const SmoothTarget&) = delete;
    SmoothTarget& operator=(const SmoothTarget&) = delete;

    /// From now on, everything is drawn into this target.
    void Begin(int width, int height, bool hasSamples);
    /// Copies the picture into a framebuffer, and stretches it to that size. Pixels with several samples get their
    /// average; otherwise, edges are smoothed. `seen` is the visible part of the picture's width, from 0 to 1: the rest
    /// may be out of date.
    void CopyTo(unsigned framebuffer, int width, int height, EdgeSmoother& edges, Vec2 seen);

    /// Returns the finished picture as a texture, for further effects on it.
    const Texture& Picture(EdgeSmoother& edges, Vec2 seen = {0.0f, 1.0f});
    /// A texture with the depth of every pixel, created at the first call.
    unsigned Depths();

private:
    void Free();
    void CopyTo(unsigned framebuffer, EdgeSmoother& edges, Vec2 seen) const;

    int m_width = 0;
    int m_height = 0;
    unsigned m_framebuffer = 0;
    unsigned m_samples = 0; // buffer with several samples for each pixel; 0: m_picture receives the colours directly
    std::shared_ptr<Texture> m_picture;
    std::shared_ptr<Texture> m_finished; // the picture before it is stretched
    ScreenPass m_stretch;
    unsigned m_depth = 0;
    unsigned m_depths = 0; // a copy of m_depth that shaders can read, with a framebuffer of its own
    unsigned m_depthsFramebuffer = 0;
};
