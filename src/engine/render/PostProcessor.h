// Lets a finished picture glow and changes its colours while it copies it. Internal to rendering.
#pragma once

#include "engine/render/Shader.h"

#include <array>
#include <memory>

class PostProcessSettings;
class Texture;

class PostProcessor
{
public:
    PostProcessor();
    ~PostProcessor();
    PostProcessor(const PostProcessor&) = delete;
    PostProcessor& operator=(const PostProcessor&) = delete;

    /// Into a framebuffer of that size; 0 is the window.
    void Copy(const Texture& picture, const PostProcessSettings& look, unsigned framebuffer, int width, int height);

private:
    void Blur(const PostProcessSettings& look);
    void Draw(Shader& shader, const Texture& source, unsigned framebuffer, int width, int height) const;

    Shader m_brightParts, m_blur, m_finish;
    std::array<std::shared_ptr<Texture>, 2> m_glow; // a quarter as wide and high
    unsigned m_array = 0;
};
