// Smooths the edges of a finished picture while it copies it, for where samples would cost too much. Internal to
// rendering.
#pragma once

#include "engine/render/post/ScreenPass.h"

class EdgeSmoother
{
public:
    EdgeSmoother();

    /// Copies the picture from one column to another into a framebuffer of the same size; 0 is the window.
    void Copy(const Texture& picture, unsigned framebuffer, int left, int right);

private:
    ScreenPass m_pass;
};
