// On X11, another program can take all keys from the window, as a locked screen does. SDL doesn't call this a loss of
// focus, since hotkeys take the keys for a moment, too.
#pragma once

#include <optional>

struct SDL_SysWMEvent;

class KeyboardGrab
{
public:
    void Read(const SDL_SysWMEvent& event);
    /// Whether another program has taken the keys for longer than a hotkey does. To be asked in each frame.
    bool IsLong();

private:
    std::optional<double> m_since; // when the keys were taken, in seconds since the game's start; absent: they weren't
};
