// Changes a finished picture by drawing it again through a shader. Internal to rendering.
#pragma once

#include "engine/render/Shader.h"

class Texture;

class ScreenPass
{
public:
    /// The fragment shader reads the picture as "picture". "place" is the pixel's position there, 0 to 1, and "pixel"
    /// the size of a pixel of the target.
    ScreenPass(std::string_view name, std::string_view fragment);
    ~ScreenPass();
    ScreenPass(const ScreenPass&) = delete;
    ScreenPass& operator=(const ScreenPass&) = delete;

    /// Selects the shader, so that its other values can be set just before drawing.
    Shader& Use();
    /// Adds another picture under that name in the shader. The first picture has place 0.
    void Show(std::string_view name, int place, unsigned texture);
    /// Draws the picture into a framebuffer; the number 0 stands for the window. The picture fills an area of this
    /// width and height, which begins at the column `left`.
    void Draw(const Texture& picture, unsigned framebuffer, int width, int height, int left = 0);

private:
    Shader m_shader;
    unsigned m_array = 0;
};
