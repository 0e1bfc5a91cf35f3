// Notices on X11 that another program has taken the keyboard from the game's window, as a locked screen does. SDL
// doesn't report this as a loss of focus, since the desktop's hotkeys also take the keyboard, though only for a moment.
#pragma once

#include <optional>

struct SDL_SysWMEvent;

class KeyboardGrab
{
public:
    void Read(const SDL_SysWMEvent& event);
    /// Called in each frame. Returns whether another program has taken the keys for longer than a hotkey does.
    bool Follow();

private:
    bool IsAnythingHeld() const;

    void* m_display = nullptr;     // the connection to X11 on which the keys were taken
    std::optional<double> m_since; // when the keys were taken, in seconds since the game's start; absent: they weren't
};
