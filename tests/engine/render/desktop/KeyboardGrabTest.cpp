#include "engine/render/desktop/X11.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Time.h"
#include "support/Drawing.h"

using KeyboardGrabTest = DrawingTest;

// The functions below replace the system's: they tell whether somebody holds a mouse button or a key.
static bool isButtonHeld = false, isKeyHeld = false;
extern "C" Uint32 SDL_GetGlobalMouseState(int*, int*) { return isButtonHeld ? SDL_BUTTON_LMASK : 0; }
extern "C" int XQueryKeymap(Display*, char* keys) { return keys[15] = isKeyHeld; }

/// Sends the event that the window gets when another program takes over the keyboard, or gives it back.
static void Tell(int type, int mode)
{
    static SDL_SysWMmsg told;
    told.subsystem = SDL_SYSWM_X11;
    told.msg.x11.event.xfocus = {.type = type, .mode = mode};
    SDL_Event event{.syswm = {.type = SDL_SYSWMEVENT, .msg = &told}};
    SDL_PushEvent(&event);
    Loop::Frame(0.01f);
}

static double now = 0.0;

TEST_F(KeyboardGrabTest, ALockedScreenPausesTheGameAndAHotkeyDoesnt)
{
    Time::SetClock([] { return now; });
    for (const auto& [seconds, isPaused] : {std::pair(0.5, false), {30.0, true}}) {
        Tell(FocusOut, NotifyGrab);
        now += seconds;
        Loop::Frame(0.01f);
        EXPECT_EQ(Loop::IsPaused(), isPaused) << seconds << " s";
        Tell(FocusIn, NotifyUngrab);
        EXPECT_FALSE(Loop::IsPaused());
    }
    Time::SetClock(Time::RealSinceBoot);
}

TEST_F(KeyboardGrabTest, TheGameGoesOnWhileAHotkeyIsHeldOrTheWindowIsMoved)
{
    Time::SetClock([] { return now; });
    for (bool* held : {&isKeyHeld, &isButtonHeld}) {
        *held = true;
        Tell(FocusOut, NotifyGrab);
        for (int i = 0; i < 10; ++i) {
            now += 1.0;
            Loop::Frame(0.01f);
            EXPECT_FALSE(Loop::IsPaused()) << (isKeyHeld ? "a key" : "the mouse");
        }
        *held = false;
        Tell(FocusIn, NotifyUngrab);
    }
    Time::SetClock(Time::RealSinceBoot);
}
