// X11 without a window manager, as on machines that only run the game. There, nobody enlarges a window that is to fill
// the screen, so the game does it.
#pragma once

#include <SDL_rect.h>

struct SDL_Window;

class BareDesktop
{
public:
    /// Gives the window the size that SDL has announced. To be called after each change to full screen or back. Does
    /// nothing if there is a window manager.
    void Resize(SDL_Window* window);

private:
    SDL_Rect m_beforeFullscreen{};
};
