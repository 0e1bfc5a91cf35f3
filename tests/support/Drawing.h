// For tests that look at pixels: gives the running engine an off-screen picture to draw into, if OpenGL is available.
#pragma once

#include "engine/Engine.h"
#include "engine/render/Window.h"

#include <gtest/gtest.h>

/// Skips the test where nothing can be drawn.
class DrawingTest : public testing::Test
{
protected:
    void SetUp() override
    {
        EngineOptions options{.screenshotPath = "off screen", .width = 64, .height = 64};
        if (!Window::CanDraw() && !Window::Open(options)) GTEST_SKIP() << "there is no OpenGL here";
    }
};
