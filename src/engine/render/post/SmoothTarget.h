// What scenes are drawn into before they reach the screen or a texture: with depth, and with four samples a pixel where
// they can be afforded. Internal to rendering.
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

    /// Makes it the place where things are drawn.
    void Begin(int width, int height, bool hasSamples);
    /// Hands the picture over: its samples blended, or its edges smoothed where it has none, and stretched to that
    /// size. Only the seen part of its width, from 0 to 1, has to be new.
    void CopyTo(unsigned framebuffer, int width, int height, EdgeSmoother& edges, Vec2 seen);

    /// The same as a picture of its own, for whoever has more to do with it.
    const Texture& Picture(EdgeSmoother& edges, Vec2 seen = {0.0f, 1.0f});
    /// How far away everything in it is: a texture of depths, made for whoever asks.
    unsigned Depths();

private:
    void Free();
    void CopyTo(unsigned framebuffer, EdgeSmoother& edges, Vec2 seen) const;

    int m_width = 0;
    int m_height = 0;
    unsigned m_framebuffer = 0;
    unsigned m_samples = 0; // the colours, or the texture below
    std::shared_ptr<Texture> m_picture;
    std::shared_ptr<Texture> m_finished; // before it is stretched
    ScreenPass m_stretch;
    unsigned m_depth = 0;
    unsigned m_depths = 0; // the same to be read, with a framebuffer of its own
    unsigned m_depthsFramebuffer = 0;
};
