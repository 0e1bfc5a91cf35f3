// Applies a camera's PostProcessSettings to its finished picture while copying it. Internal to rendering.
#pragma once

#include "engine/render/post/ScreenPass.h"

#include <array>
#include <memory>

class Camera;
class EdgeSmoother;
class SmoothTarget;

class PostProcessor
{
public:
    PostProcessor();

    /// Copies the camera's picture into a framebuffer of that size; 0 is the window.
    void Copy(SmoothTarget& scene, EdgeSmoother& edges, const Camera& camera, unsigned framebuffer, int width,
              int height);

private:
    using Pair = std::array<std::shared_ptr<Texture>, 2>; // two textures that are blurred into each other in turns

    void Blur(Pair& pictures, int rounds);

    ScreenPass m_brightParts, m_farParts, m_blur, m_shafts, m_finish;
    Pair m_glow, m_soft; // a quarter as wide and high as the camera's picture
    std::shared_ptr<Texture> m_shaftPicture;
};
