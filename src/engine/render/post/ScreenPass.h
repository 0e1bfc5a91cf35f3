// Something that is done to a finished picture: draws it anew, through a shader of its own. Internal to rendering.
#pragma once

#include "engine/render/Shader.h"

class Texture;

class ScreenPass
{
public:
    /// The fragment shader reads the picture as "picture", and knows its "place" there, 0 to 1, and the size of a
    /// "pixel" of what it draws.
    ScreenPass(std::string_view name, std::string_view fragment);
    ~ScreenPass();
    ScreenPass(const ScreenPass&) = delete;
    ScreenPass& operator=(const ScreenPass&) = delete;

    /// To set what else it asks for, just before it draws.
    Shader& Use();
    /// Another picture for it, by the name that it has there. The first one has place 0.
    void Show(std::string_view name, int place, unsigned texture);
    /// Into a framebuffer of that size, or into a part of it that begins so far from its left; 0 is the window.
    void Draw(const Texture& picture, unsigned framebuffer, int width, int height, int left = 0);

private:
    Shader m_shader;
    unsigned m_array = 0;
};
