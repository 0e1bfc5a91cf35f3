#include "engine/input/Browser.h"

#include "engine/base/program/Log.h"
#include "engine/data/Text.h"
#include "engine/render/Window.h"

#include <SDL.h>

#include <algorithm>
#include <cstdlib>
#include <unistd.h>

static std::string& Last()
{
    static auto* address = new std::string;
    return *address;
}

const std::string& Browser::LastAddress() { return Last(); }

/// Whether there is the program that SDL needs to open addresses. Without it, SDL still reports success.
static bool HasOpener()
{
    const char* folders = std::getenv("PATH");
    return std::ranges::any_of(Text::SplitWithoutEmpty(folders ? folders : "", ":"), [](const std::string& folder) {
        return access((folder + "/xdg-open").c_str(), X_OK) == 0;
    });
}

bool Browser::Open(const std::string& url)
{
    // Any other address might open a file or start a program on this machine.
    if (!url.starts_with("https://") && !url.starts_with("http://")) {
        Log::Warning("This is no web page: " + url);
        return false;
    }
    Last() = url;
    return !Window::CanDraw() || (HasOpener() && SDL_OpenURL(url.c_str()) == 0);
}
