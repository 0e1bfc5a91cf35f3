#include "engine/render/desktop/KeyboardGrab.h"

#include "engine/scene/Time.h"

// X11's headers also define a type Time, so that one gets another name. Since X11 has more such names, this file has a
// folder of its own.
#define Time X11Time
#include <SDL.h>
#include <SDL_syswm.h>
#undef Time

void KeyboardGrab::Read(const SDL_SysWMEvent& event)
{
    if (event.msg->subsystem != SDL_SYSWM_X11) return;
    const XEvent& happened = event.msg->msg.x11.event;
    if (happened.type != FocusIn && happened.type != FocusOut) return;
    const bool isTaken = happened.type == FocusOut && happened.xfocus.mode == NotifyGrab;
    m_since = isTaken ? std::optional(Time::RealSinceStart()) : std::nullopt;
}

bool KeyboardGrab::IsLong()
{
    // longest time, in seconds, for which a desktop's own hotkey keeps the keyboard from the game
    constexpr double longestHotkey = 2.0;
    // Desktops also keep the keyboard to themselves while the user moves the window or its edges with the mouse. This
    // time isn't counted.
    if (m_since && SDL_GetGlobalMouseState(nullptr, nullptr) != 0) m_since = Time::RealSinceStart();
    return m_since && Time::RealSinceStart() - *m_since > longestHotkey;
}
