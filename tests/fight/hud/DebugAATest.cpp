#include "fight/hud/debug/DebugAA.h"

#include <gtest/gtest.h>

TEST(DebugAA, GoesUpAndDownInQuarters)
{
    constexpr float end = 50.0f;
    struct Case
    {
        float from;
        int way;
        float to;
    };
    for (const Case& c : {Case{12.3f, 1, 12.0f},
                          {12.0f, 1, 12.25f},
                          {12.25f, -1, 12.0f},
                          {50.0f, 1, 50.0f},
                          {49.9f, 1, 49.0f},
                          {0.0f, -1, 0.0f}})
        EXPECT_FLOAT_EQ(DebugAA::Step(c.from, c.way, end), c.to) << c.from << " " << c.way;
}
