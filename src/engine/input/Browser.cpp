#include "engine/input/Browser.h"

#include "engine/base/program/Log.h"
#include "engine/render/Window.h"

#include <SDL.h>

static std::string& Last()
{
    static auto* address = new std::string;
    return *address;
}

const std::string& Browser::LastAddress() { return Last(); }

bool Browser::Open(const std::string& url)
{
    // Anything else might be a file or a program of this machine.
    if (!url.starts_with("https://") && !url.starts_with("http://")) {
        Log::Warning("This is no web page: " + url);
        return false;
    }
    Last() = url;
    return !Window::CanDraw() || SDL_OpenURL(url.c_str()) == 0;
}
