#include "engine/scene/Loop.h"
#include "engine/scene/Time.h"
#include "support/Drawing.h"

#define Time X11Time
#define Window X11Window
#include <SDL.h>
#include <SDL_syswm.h>
#undef Time
#undef Window

using KeyboardGrabTest = DrawingTest;

/// Sends what the window gets when another program takes the keys, or gives them back.
static void ChangeFocus(int type, int mode)
{
    static SDL_SysWMmsg told;
    told.subsystem = SDL_SYSWM_X11;
    told.msg.x11.event.xfocus = {.type = type, .mode = mode};
    SDL_Event event{.syswm = {.type = SDL_SYSWMEVENT, .msg = &told}};
    SDL_PushEvent(&event);
    Loop::Frame(0.01f);
}

TEST_F(KeyboardGrabTest, ALockedScreenPausesTheGameAndAHotkeyDoesnt)
{
    static double now = 0.0;
    Time::SetClock([] { return now; });
    for (const auto& [seconds, isPaused] : {std::pair(0.5, false), {30.0, true}}) {
        ChangeFocus(FocusOut, NotifyGrab);
        now += seconds;
        Loop::Frame(0.01f);
        EXPECT_EQ(Loop::IsPaused(), isPaused) << seconds << " s";
        ChangeFocus(FocusIn, NotifyUngrab);
        EXPECT_FALSE(Loop::IsPaused());
    }
    Time::SetClock(Time::RealSinceBoot);
}
