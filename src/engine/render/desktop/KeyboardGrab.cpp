#include "engine/render/desktop/KeyboardGrab.h"

#include "engine/render/desktop/X11.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <array>

void KeyboardGrab::Read(const SDL_SysWMEvent& event)
{
    if (event.msg->subsystem != SDL_SYSWM_X11) return;
    const XEvent& happened = event.msg->msg.x11.event;
    if (happened.type != FocusIn && happened.type != FocusOut) return;
    const bool isTaken = happened.type == FocusOut && happened.xfocus.mode == NotifyGrab;
    m_since = isTaken ? std::optional(Time::RealSinceStart()) : std::nullopt;
    m_display = happened.xany.display;
}

/// Whether somebody holds a key or a mouse button, whichever program gets it.
bool KeyboardGrab::IsAnythingHeld() const
{
    std::array<char, 32> keys{}; // one bit for each key
    XQueryKeymap(static_cast<Display*>(m_display), keys.data());
    return SDL_GetGlobalMouseState(nullptr, nullptr) != 0 ||
           std::ranges::any_of(keys, [](char each) { return each != 0; });
}

bool KeyboardGrab::Follow()
{
    // longest time, in seconds, for which a desktop keeps the keyboard after its hotkey was released
    constexpr double longestHotkey = 2.0;
    // Desktops keep the keyboard to themselves while somebody holds a hotkey, such as the one for the volume, or moves
    // the window or its edges with the mouse. This time isn't counted.
    if (m_since && IsAnythingHeld()) m_since = Time::RealSinceStart();
    return m_since && Time::RealSinceStart() - *m_since > longestHotkey;
}
