#include "engine/render/Window.h"
#include "engine/data/Preferences.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/pointer/UiPointer.h"
#include "engine/ui/widgets/TextInput.h"
#include "support/Drawing.h"

#include <SDL.h>

using WindowTest = DrawingTest;

// The functions below replace the system's. They tell of two displays, with 60 and 144 pictures a second. The window is
// on display number `displayOfWindow`.
static int displayOfWindow = 0;
extern "C" int SDL_GetWindowDisplayIndex(SDL_Window*) { return displayOfWindow; }
extern "C" int SDL_GetCurrentDisplayMode(int display, SDL_DisplayMode* mode)
{
    *mode = {.refresh_rate = display == 0 ? 60 : 144};
    return 0;
}

/// Sends key events as the window system does.
static void Strike(SDL_Scancode code, SDL_Keycode key, int modifiers = 0, int times = 1)
{
    SDL_Event event{};
    for (int i = 0; i < times; ++i) {
        event.key = {.type = SDL_KEYDOWN, .state = SDL_PRESSED, .repeat = static_cast<Uint8>(i > 0)};
        event.key.keysym = {.scancode = code, .sym = key, .mod = static_cast<Uint16>(modifiers)};
        SDL_PushEvent(&event);
    }
    event.key.type = SDL_KEYUP;
    event.key.state = SDL_RELEASED;
    SDL_PushEvent(&event);
    for (int i = 0; i < 3; ++i) Loop::Frame(0.01f);
}

TEST_F(WindowTest, KeysForTheWholeScreenPressNothingElse)
{
    Strike(SDL_SCANCODE_SPACE, SDLK_SPACE); // the first key press creates the keyboard
    ASSERT_TRUE(Input::Current<Keyboard>());
    std::vector<Key> heard;
    Connection struck = Input::Current<Keyboard>()->struck.Connect([&](Key key) { heard.push_back(key); });
    Strike(SDL_SCANCODE_RETURN, SDLK_RETURN, KMOD_LALT, 3);
    EXPECT_EQ(Preferences::GetInt("IsFullscreen"), 1);
    Strike(SDL_SCANCODE_F11, SDLK_F11);
    EXPECT_EQ(Preferences::GetInt("IsFullscreen"), 0);
    EXPECT_TRUE(heard.empty());
    Strike(SDL_SCANCODE_RETURN, SDLK_RETURN);
    EXPECT_EQ(heard, std::vector{Key::Enter});
    Input::RemoveAll();
}

TEST_F(WindowTest, PicturesComeAsFastAsTheDisplayShowsThemThatItIsMovedTo)
{
    constexpr double longest[] = {1.0 / 60.0, 1.0 / 144.0};
    for (const int display : {0, 1, 0}) {
        displayOfWindow = display;
        SDL_Event event{};
        event.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_DISPLAY_CHANGED, .data1 = display};
        SDL_PushEvent(&event);
        Loop::Frame(0.01f);
        EXPECT_LE(Window::ShortestFrameSeconds(), longest[display]);
        EXPECT_GT(Window::ShortestFrameSeconds(), longest[display] * 0.8);
    }
}

/// Input methods for Chinese and other languages build words from typed letters, which the game then doesn't get. They
/// must be off in fights, which are controlled with the same letters.
TEST_F(WindowTest, InputMethodsGetKeysOnlyWhileAPlayerWrites)
{
    EXPECT_FALSE(SDL_IsTextInputActive());
    auto& name = SceneObject::Create("Name").Add<TextInput>();
    UiPointer::Select(&name.Object());
    EXPECT_TRUE(SDL_IsTextInputActive());
    UiPointer::Select(nullptr);
    EXPECT_FALSE(SDL_IsTextInputActive());
    name.Object().Destroy();
}
