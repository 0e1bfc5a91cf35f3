#include "engine/render/Window.h"

#include "engine/base/program/EngineOptions.h"
#include "engine/base/program/Log.h"
#include "engine/data/Preferences.h"
#include "engine/data/Resources.h"
#include "engine/render/PictureReader.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/render/Texture.h"
#include "engine/render/desktop/BareDesktop.h"
#include "engine/render/desktop/KeyboardGrab.h"
#include "engine/scene/Loop.h"

#include <SDL.h>
#include <epoxy/gl.h>
#define STB_IMAGE_WRITE_IMPLEMENTATION
#include <stb/stb_image_write.h>

#include <algorithm>
#include <string_view>
#include <vector>

namespace Window {
namespace {

constexpr const char* title = "Kravix";
constexpr const char* fullscreenKey = "IsFullscreen";

struct State
{
    SDL_Window* window = nullptr;
    bool wasMaximised = false; // whether the window was maximised before it went full screen
    bool isMinimized = false, isHidden = false;
    KeyboardGrab keyboardGrab;
    BareDesktop bareDesktop;
    SDL_GLContext context = nullptr;
    bool lacksDriver = false;
    bool isSoftwareDrawn = false;
    double shortestFrame = 1.0 / 60.0;
    int targetFrameRate = 0;
    bool isSynced = true;
    Event<const void*> systemEvent;
    Connection input;
    std::shared_ptr<Texture> betweenBars;
};
State& Get()
{
    static State* state = new State;
    return *state;
}

void ReadSize()
{
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(Get().window, &width, &height);
    Screen::FitInto(width, height);
}

/// Reads the refresh rate of the display that shows the window.
void FindPace()
{
    SDL_DisplayMode mode{};
    int rate = SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(Get().window), &mode) == 0 ? mode.refresh_rate : 0;
    if (rate <= 0) rate = 60;
    // If the display sets the pace, this limit is only a guard against drivers that don't wait for it.
    Get().shortestFrame = SDL_GL_SetSwapInterval(1) == 0 ? 0.9 / rate : 1.0 / rate;
    if (!Get().isSynced) SDL_GL_SetSwapInterval(0);
}

void HandleWindow(const SDL_WindowEvent& event)
{
    switch (event.event) {
    case SDL_WINDOWEVENT_SIZE_CHANGED:
        ReadSize();
        break;
    case SDL_WINDOWEVENT_DISPLAY_CHANGED:
        FindPace();
        break;
    case SDL_WINDOWEVENT_FOCUS_GAINED:
        Loop::SetFocus(true);
        break;
    case SDL_WINDOWEVENT_FOCUS_LOST:
        Loop::SetFocus(false);
        break;
    case SDL_WINDOWEVENT_MINIMIZED:
    case SDL_WINDOWEVENT_RESTORED:
        Get().isMinimized = event.event == SDL_WINDOWEVENT_MINIMIZED;
        break;
    default:
        break;
    }
}

/// Whether the player has pressed the keys for full screen: F11, or Alt and Enter.
bool AsksForFullscreen(const SDL_KeyboardEvent& key)
{
    return key.keysym.sym == SDLK_F11 || (key.keysym.sym == SDLK_RETURN && (key.keysym.mod & KMOD_ALT));
}

/// Moves the window to a display that shows something, after its own was removed or switched off.
void BringIntoView()
{
    SDL_Rect window{}, room{};
    SDL_GetWindowPosition(Get().window, &window.x, &window.y);
    SDL_GetWindowSize(Get().window, &window.w, &window.h);
    int shown = 0;
    for (int i = SDL_GetNumVideoDisplays() - 1; i >= 0; --i) {
        // SDL still lists displays that are switched off, but they have no room
        if (SDL_GetDisplayUsableBounds(i, &room) != 0 || SDL_RectEmpty(&room)) continue;
        if (SDL_HasIntersection(&window, &room)) return;
        shown = i;
    }
    const int middle = static_cast<int>(SDL_WINDOWPOS_CENTERED_DISPLAY(static_cast<unsigned>(shown)));
    SDL_SetWindowPosition(Get().window, middle, middle);
}

void ToggleFullscreen()
{
    State& state = Get();
    const uint32_t flags = SDL_GetWindowFlags(state.window);
    const bool isWanted = !(flags & SDL_WINDOW_FULLSCREEN);
    if (isWanted) state.wasMaximised = flags & SDL_WINDOW_MAXIMIZED;
    SDL_SetWindowFullscreen(state.window, isWanted ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    state.bareDesktop.Resize(state.window);
    if (!isWanted) BringIntoView();
    if (!isWanted && state.wasMaximised) SDL_MaximizeWindow(state.window);
    Preferences::SetInt(fullscreenKey, isWanted);
}

/// Pauses the game and its drawing while nobody can see the window: it is minimised, or behind a locked screen. The
/// computer may then switch off its screens and sleep.
void PauseWhileHidden()
{
    const bool isHidden = Get().isMinimized || Get().keyboardGrab.Follow();
    if (isHidden == std::exchange(Get().isHidden, isHidden)) return;
    Loop::SetPaused(isHidden);
    Renderer::SetSeen(!isHidden);
    isHidden ? SDL_EnableScreenSaver() : SDL_DisableScreenSaver();
}

void ReadEvents()
{
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        if (event.type == SDL_QUIT) Loop::Quit();
        if (event.type == SDL_WINDOWEVENT) HandleWindow(event.window);
        if (event.type == SDL_SYSWMEVENT) Get().keyboardGrab.Read(event.syswm);
        const bool isForWindow = event.type == SDL_KEYDOWN && AsksForFullscreen(event.key);
        if (isForWindow && !event.key.repeat) ToggleFullscreen();
        // widgets don't see Alt+Enter, which would press a button, too
        if (!isForWindow) Get().systemEvent.Raise(&event);
    }
    PauseWhileHidden();
}

bool Fail(const char* what)
{
    Log::Error(std::string(what) + ": " + SDL_GetError());
    Window::Close();
    return false;
}

/// Sets the icon that the system shows in its list of running programs.
void ShowIcon()
{
    const Result<Bitmap> icon = PictureReader::Read(Resources::ReadFile("ui/Icon.png").value_or(""));
    if (!icon) return Log::Error("the window has no icon: " + icon.Error());
    constexpr int bits = 32;
    SDL_Surface* surface =
        SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(icon->pixels.data()), icon->width, icon->height, bits,
                                           icon->width * bits / 8, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(Get().window, surface);
    SDL_FreeSurface(surface);
}

bool DrawsInSoftware()
{
    std::string_view name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    constexpr std::string_view drivers[] = {"llvmpipe", "softpipe", "SwiftShader"};
    return std::any_of(std::begin(drivers), std::end(drivers),
                       [&](std::string_view driver) { return name.find(driver) != std::string_view::npos; });
}

/// Returns the window's size: the chosen one, or two thirds of a large display.
SDL_Point SizeOnDisplay(const EngineOptions& options, const SDL_Rect& room)
{
    const float width = static_cast<float>(options.width), height = static_cast<float>(options.height);
    const float most = std::min(static_cast<float>(room.w) / width, static_cast<float>(room.h) / height) * 2.0f / 3.0f;
    const float scale = options.isSizeChosen ? 1.0f : std::max(most, 1.0f);
    return {ToInt(width * scale), ToInt(height * scale)};
}

/// Whether a window of that size, with the system's frame around it, has no room on the display: its edges would be out
/// of reach.
bool IsTooLarge(SDL_Point size, const SDL_Rect& room)
{
    constexpr int frameHeight = 40;
    return size.x > room.w || size.y + frameHeight > room.h;
}

/// Whether the window is on a display. False for SDL's off-screen driver, which draws without one.
bool IsSeenBySomebody()
{
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    return driver != "offscreen" && driver != "dummy" && driver != "evdev";
}

}
}

bool Window::Open(const EngineOptions& options)
{
    Screen::SetSize(options.width, options.height);
    if (options.isHeadless) return true;

    bool isOffscreen = !options.screenshotPath.empty();
    if (isOffscreen) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_APP_NAME, title); // the desktop says who keeps the computer awake
    // input methods, such as those for Chinese, show unfinished words by themselves
    SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return Fail("there is no display to open a window on");
    SDL_StopTextInput();
    SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE);
    if (!isOffscreen && !IsSeenBySomebody()) {
        Log::Error("there is no display to open a window on; --screenshot FILE draws without one");
        return false;
    }
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0); // the window needs no depth buffer, since the scene has its own

    // The driver stays loaded until the process ends: otherwise memory that it still holds would be reported as a leak
    // without a name, which tools/leaks.txt can't list.
    if (SDL_GL_LoadLibrary(nullptr) != 0) return Fail("OpenGL can't be loaded");

    State& state = Get();
    uint32_t flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    SDL_Rect room{};
    const bool hasRoom = !isOffscreen && SDL_GetDisplayUsableBounds(0, &room) == 0;
    const SDL_Point size = hasRoom ? SizeOnDisplay(options, room) : SDL_Point{options.width, options.height};
    // A window that is too large for the display is maximised, also after it has left full screen.
    state.wasMaximised = hasRoom && IsTooLarge(size, room);
    if (state.wasMaximised) flags |= SDL_WINDOW_MAXIMIZED;
    if (!isOffscreen && Preferences::GetInt(fullscreenKey)) flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
    state.window = SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y, flags);
    if (!state.window) return Fail("the window can't be opened");
    state.bareDesktop.Resize(state.window);
    ShowIcon();
    state.context = SDL_GL_CreateContext(state.window);
    state.lacksDriver = !state.context;
    if (state.lacksDriver) return Fail("OpenGL 3.3 is needed");

    state.isSoftwareDrawn = DrawsInSoftware();
    FindPace();
    ReadSize();
    state.input = Loop::ReadInput().Connect(ReadEvents);
    return true;
}

bool Window::LacksDriver() { return Get().lacksDriver; }

void Window::Close()
{
    State& state = Get();
    state.input.Disconnect();
    state.betweenBars.reset();
    if (state.context) SDL_GL_DeleteContext(std::exchange(state.context, nullptr));
    if (state.window) SDL_DestroyWindow(std::exchange(state.window, nullptr));
}

/// Moves the picture from the lower edge of the window, where it was drawn, to the middle.
static void LiftPicture()
{
    const int width = Screen::Width(), height = Screen::Height(), bar = Screen::BarHeight();
    std::shared_ptr<Texture>& copy = Window::Get().betweenBars;
    if (!copy || copy->Width() != width || copy->Height() != height) copy = Texture::CreateTarget(width, height);
    const auto blit = [=](unsigned from, unsigned to, int y) {
        glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to);
        glBlitFramebuffer(0, 0, width, height, 0, y, width, y + height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    };
    glDisable(GL_SCISSOR_TEST);
    blit(0, copy->Framebuffer(), 0);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glClearColor(0.0f, 0.0f, 0.0f, 1.0f);
    glClear(GL_COLOR_BUFFER_BIT);
    blit(copy->Framebuffer(), 0, bar);
}

void Window::Present()
{
    if (!CanDraw()) return;
    if (Screen::BarHeight() > 0) LiftPicture();
    SDL_GL_SwapWindow(Get().window);
}

bool Window::SavePicture(const std::string& path)
{
    if (!CanDraw()) {
        Log::Error("without drawing there is no picture to write to " + path);
        return false;
    }
    int width = Screen::Width(), height = Screen::Height();
    std::vector<uint8_t> pixels(static_cast<size_t>(width) * static_cast<size_t>(height) * 3);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, width, height, GL_RGB, GL_UNSIGNED_BYTE, pixels.data());
    stbi_flip_vertically_on_write(1);
    bool isWritten = stbi_write_png(path.c_str(), width, height, 3, pixels.data(), width * 3) != 0;
    if (!isWritten) Log::Error("the picture can't be written to " + path);
    return isWritten;
}

bool Window::CanDraw() { return Get().context != nullptr; }
bool Window::IsSoftwareDrawn() { return Get().isSoftwareDrawn; }
Event<const void*>& Window::SystemEvent() { return Get().systemEvent; }

float Window::PixelsPerPoint()
{
    int points = 0;
    if (Get().window) SDL_GetWindowSize(Get().window, &points, nullptr);
    return points > 0 ? static_cast<float>(Screen::Width()) / static_cast<float>(points) : 1.0f;
}

void Window::ExpectText(bool isExpected)
{
    if (Get().window) isExpected ? SDL_StartTextInput() : SDL_StopTextInput();
}
void Window::PlaceText(Vec2 pixels)
{
    const float scale = PixelsPerPoint();
    const auto top = static_cast<float>(Screen::Height() + Screen::BarHeight());
    const SDL_Rect place{static_cast<int>(pixels.x / scale), static_cast<int>((top - pixels.y) / scale), 0, 0};
    if (Get().window) SDL_SetTextInputRect(&place);
}
void Window::ShowArrow(bool isShown)
{
    if (Get().window) SDL_ShowCursor(isShown ? SDL_ENABLE : SDL_DISABLE);
}
bool Window::ShowsKeyboard() { return Get().window && SDL_IsScreenKeyboardShown(Get().window); }

int Window::TargetFrameRate() { return Get().targetFrameRate; }
void Window::SetTargetFrameRate(int perSecond) { Get().targetFrameRate = std::max(perSecond, 0); }
bool Window::IsSynced() { return Get().isSynced; }
void Window::SetSynced(bool isSynced)
{
    Get().isSynced = isSynced;
    if (CanDraw()) SDL_GL_SetSwapInterval(isSynced ? 1 : 0);
}

double Window::ShortestFrameSeconds()
{
    double display = Get().isSynced ? Get().shortestFrame : 0.0;
    return Get().targetFrameRate > 0 ? std::max(1.0 / Get().targetFrameRate, display) : display;
}
