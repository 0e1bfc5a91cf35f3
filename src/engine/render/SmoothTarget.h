// What scenes are drawn into before they reach the screen or a texture: with depth, and with four samples a pixel where
// smooth edges can be afforded. Internal to rendering.
#pragma once

class SmoothTarget
{
public:
    SmoothTarget() = default;
    ~SmoothTarget();
    SmoothTarget(const SmoothTarget&) = delete;
    SmoothTarget& operator=(const SmoothTarget&) = delete;

    /// Makes it the place where things are drawn.
    void Begin(int width, int height, bool isSmooth);
    /// Blends the samples and hands the picture over.
    void CopyTo(unsigned framebuffer) const;

private:
    void Free();

    int m_width = 0;
    int m_height = 0;
    bool m_isSmooth = false;
    unsigned m_framebuffer = 0;
    unsigned m_color = 0;
    unsigned m_depth = 0;
};
