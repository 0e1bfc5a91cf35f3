/*
 * Checks that a fight raises the game's frame rate setting and gives it back, and that the
 * measured rates are summed up as text.
 */
#include "localmp/diagnosis/LocalMpFightFrameRate.h"
#include "engine/render/Window.h"

#include <gtest/gtest.h>

TEST(LocalMpFightFrameRate, IsRaisedForTheFightOnly)
{
    // 30 is raised to 60, while 0 and 120 are left as they are.
    for (const auto& [ofGame, inFight] : {std::pair{30, 60}, {0, 0}, {120, 120}}) {
        Window::SetTargetFrameRate(ofGame);
        LocalMpFightFrameRate::StartMatch();
        EXPECT_EQ(Window::TargetFrameRate(), inFight);
        LocalMpFightFrameRate::PutBack();
        EXPECT_EQ(Window::TargetFrameRate(), ofGame);
    }
    // The setting is shared by the whole program, and the next test expects gameSetting=0.
    Window::SetTargetFrameRate(0);
}

TEST(LocalMpFightFrameRate, TellsOfItsWorstSecond)
{
    LocalMpFightFrameRate::StartMatch();
    for (int i = 0; i < 64; ++i) LocalMpFightFrameRate::Measure(1.0f / 64.0f);
    for (int i = 0; i < 16; ++i) LocalMpFightFrameRate::Measure(1.0f / 16.0f);
    // 64 + 16 frames in two seconds are 40 on average. The second half has only 16, each of 62.5
    // ms, shown as 62.
    EXPECT_EQ(LocalMpFightFrameRate::Describe(),
              "avg=40.0_worst1s=16.0_longestMs=62_frames=80_over20ms=16_over33ms=16_target=game_gameSetting=0"
              "_spikes=16_ofRollbacks=0_ofCinematics=0");
}
