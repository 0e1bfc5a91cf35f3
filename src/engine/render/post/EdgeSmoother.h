// Smooths the edges of a finished picture while copying it, where multisampling would cost too much. Internal to
// rendering.
#pragma once

#include "engine/render/post/ScreenPass.h"

class EdgeSmoother
{
public:
    EdgeSmoother();

    /// Copies the picture's columns from `left` to `right` into a framebuffer of the same size; 0 is the window.
    void Copy(const Texture& picture, unsigned framebuffer, int left, int right);

private:
    ScreenPass m_pass;
};
