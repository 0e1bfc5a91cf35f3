#include "engine/render/desktop/BareDesktop.h"

#include "engine/render/desktop/X11.h"

void BareDesktop::Resize(SDL_Window* window)
{
    SDL_SysWMinfo system{};
    SDL_VERSION(&system.version);
    if (!SDL_GetWindowWMInfo(window, &system) || system.subsystem != SDL_SYSWM_X11) return;
    const auto& [display, id] = system.info.x11;
    XWindowAttributes desktop{}, now{};
    XGetWindowAttributes(display, DefaultRootWindow(display), &desktop);
    const bool hasManager =
        desktop.all_event_masks & SubstructureRedirectMask; // only a window manager may ask for these
    if (hasManager) return;

    SDL_Rect place = m_beforeFullscreen;
    if (SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN) {
        XGetWindowAttributes(display, id, &now);
        m_beforeFullscreen = {now.x, now.y, now.width, now.height};
        SDL_GetDisplayBounds(SDL_GetWindowDisplayIndex(window), &place);
    }
    if (place.w > 0) XMoveResizeWindow(display, id, place.x, place.y, place.w, place.h);
}
