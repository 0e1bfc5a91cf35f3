/*
 * Feeds hand-made SDL events, and in the last test a virtual SDL joystick, to the input devices by
 * way of the window's system event, and checks what those devices then report. Each test raises
 * its events first, then calls Input::Update, and reads positions, presses and pointers only after
 * that. The devices and the screen size are shared by the whole program, so the tests that raise
 * mouse, finger or key events remove the devices at their end. The gamepad test instead unplugs
 * its joysticks again.
 */
#include "engine/input/SystemDevices.h"
#include "engine/input/Gamepad.h"
#include "engine/input/Gestures.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Mouse.h"
#include "engine/input/Pointers.h"
#include "engine/input/Touchscreen.h"
#include "engine/render/Screen.h"
#include "engine/render/Window.h"

#include <SDL.h>
#include <gtest/gtest.h>

namespace {

// Takes the event by value, since Raise gets a pointer: whatever a listener does to the event, the
// caller's own stays as it was and can be raised again.
void Happen(SDL_Event event) { Window::SystemEvent().Raise(&event); }

/// Passes the system's events on, as the window does.
void PassEventsOn()
{
    // The queue is emptied before the update, so that everything SDL has reported so far counts in
    // the same frame.
    for (SDL_Event event; SDL_PollEvent(&event);) Happen(event);
    Input::Update();
}

}

TEST(SystemDevices, SpeakOurKeysAndPixels)
{
    // The positions expected below follow from this size. SDL counts y from the top and the engine
    // from the bottom, so the mouse at y = 20 is expected at 500 - 20 = 480.
    Screen::SetSize(1000, 500);
    SDL_Event event{};
    for (auto [code, key] : {std::pair{SDL_SCANCODE_C, Key::C},
                             {SDL_SCANCODE_0, Key::Digit0},
                             {SDL_SCANCODE_9, Key::Digit9},
                             {SDL_SCANCODE_F12, Key::F12},
                             {SDL_SCANCODE_KP_5, Key::Numpad5},
                             {SDL_SCANCODE_LEFT, Key::LeftArrow}}) {
        event.key = {.type = SDL_KEYDOWN, .state = SDL_PRESSED, .keysym = {.scancode = code}};
        Happen(event);
        Input::Update();
        EXPECT_TRUE(Input::Current<Keyboard>()->Get(key).WasPressed()) << EnumText(key);
    }

    event.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_RIGHT, .state = SDL_PRESSED, .x = 10, .y = 20};
    Happen(event);
    // Fingers get the lowest free numbers, even if the system's numbers are large.
    for (SDL_FingerID finger : {7000, 7001}) {
        // SDL gives fingers as fractions of the window: x is 0.5 * 1000 = 500, and y is 500 - 0.25
        // * 500 = 375.
        event.tfinger = {.type = SDL_FINGERDOWN, .fingerId = finger, .x = 0.5f, .y = 0.25f};
        Happen(event);
    }
    Input::Update();
    EXPECT_EQ(Input::Current<Mouse>()->Position(), Vec2(10, 480));
    EXPECT_TRUE(Input::Current<Mouse>()->Button(MouseButton::Right).IsPressed());
    Touchscreen* screen = Input::Current<Touchscreen>();
    ASSERT_EQ(screen->Touches().size(), 2u);
    EXPECT_EQ(screen->Touches()[1].position, Vec2(500, 375));

    // With 7000 lifted and 7001 still down, the next finger must take the first place again. The
    // update in between lets the release be handled before the new finger comes.
    event.tfinger.type = SDL_FINGERUP;
    event.tfinger.fingerId = 7000;
    Happen(event);
    Input::Update();
    event.tfinger = {.type = SDL_FINGERDOWN, .fingerId = 7002};
    Happen(event);
    Input::Update();
    EXPECT_EQ(screen->Touches()[0].phase, TouchPhase::Began);
    Input::RemoveAll();
}

TEST(SystemDevices, NoFingerStaysDownWhenTheSystemTakesIt)
{
    SDL_Event event{};
    event.tfinger = {.type = SDL_FINGERDOWN, .fingerId = 7, .x = 0.5f, .y = 0.5f};
    Happen(event);
    Input::Update();
    ASSERT_EQ(Pointers::All().size(), 1u);
    // This finger comes and is lost before any update, so it must never show up as a pointer. The
    // first one has been seen and must end as released and lost.
    event.tfinger.fingerId = 8;
    Happen(event);
    event.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST};
    Happen(event);
    Input::Update();
    ASSERT_EQ(Pointers::All().size(), 1u) << "the second one had only just come";
    EXPECT_TRUE(Pointers::All()[0].wasReleased && Pointers::All()[0].isLost);
    // The lost pointer must be gone by now, and a new finger must begin with a fresh press.
    event.tfinger = {.type = SDL_FINGERDOWN, .fingerId = 9, .x = 0.5f, .y = 0.5f};
    Happen(event);
    Input::Update();
    ASSERT_EQ(Pointers::All().size(), 1u);
    EXPECT_TRUE(Pointers::All()[0].wasPressed);
    Input::RemoveAll();
}

TEST(SystemDevices, AFingerThatRestsHasNotMovedWhereTheWindowIsTurnedOrFolded)
{
    Screen::SetSize(1280, 720);
    SDL_Event finger{}, window{};
    finger.tfinger = {.type = SDL_FINGERDOWN, .fingerId = 7, .x = 0.5f, .y = 0.5f};
    window.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_SIZE_CHANGED};
    const Connection hears =
        Gestures::On(GestureKind::SwipeStart).Connect([](const Gesture&) { ADD_FAILURE() << "nobody has swiped"; });
    // The finger stays at the fraction (0.5, 0.5), but its pixel goes from (640, 360) to (360,
    // 640) when the sides are swapped. Taken as movement that would be a swipe, whether the next
    // event is a motion or a release. The pointer must be lost instead.
    for (const uint32_t next : {SDL_FINGERMOTION, SDL_FINGERUP}) {
        Happen(finger);
        Input::Update();
        Screen::SetSize(Screen::Height(), Screen::Width());
        Happen(window);
        // A copy, so that `finger` is still a finger going down in the second round.
        SDL_Event later = finger;
        later.type = next;
        Happen(later);
        Input::Update();
        EXPECT_TRUE(Pointers::All().at(0).isLost);
    }
    Screen::SetSize(1280, 720);
    Input::RemoveAll();
}

TEST(SystemDevices, TheMouseIsLetGoWhenAnotherWindowTakesIt)
{
    SDL_Event event{};
    event.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .state = SDL_PRESSED, .x = 10, .y = 20};
    Happen(event);
    Input::Update();
    ASSERT_TRUE(Pointers::All().at(0).isDown);
    event.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST};
    Happen(event); // the system doesn't report that the button was released
    Input::Update();
    EXPECT_TRUE(Pointers::All().at(0).wasReleased && Pointers::All()[0].isLost);
    // A second press without a release between them counts as a press only if losing the focus has
    // really let the button go.
    event.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .state = SDL_PRESSED, .x = 10, .y = 20};
    Happen(event);
    Input::Update();
    ASSERT_TRUE(Pointers::All().at(0).wasPressed);
    for (const Touchscreen* screen : Input::All<Touchscreen>()) EXPECT_TRUE(screen->Press().WasPressed());
    Input::RemoveAll();
}

TEST(SystemDevices, AHighWindowHasBarsAndIsTouchedBetweenThem)
{
    Screen::FitInto(900, 1600); // the picture has 900x675 pixels, with bars of 462 above and below
    SDL_Event event{};
    // The scale is 1, so x stays 90. Row 463 is one pixel below the upper bar of 462, which is
    // Height() - 1 counted from the bottom.
    event.motion = {.type = SDL_MOUSEMOTION, .x = 90, .y = 463};
    Happen(event);
    event.tfinger = {.type = SDL_FINGERDOWN, .x = 0.5f, .y = 0.5f};
    Happen(event);
    Input::Update();
    EXPECT_EQ(Input::Current<Mouse>()->Position(), Vec2(90, Screen::Height() - 1));
    EXPECT_EQ(Input::Current<Touchscreen>()->Touches().at(0).position, Vec2(450, 0.5f * Screen::Height()));
    Input::RemoveAll();
    Screen::FitInto(1280, 720);
    EXPECT_EQ(Screen::Height(), 720);
}

TEST(SystemDevices, GamepadsComeAndGoWhileTheGameRuns)
{
    // Lets joystick events through even while no window of the program has the focus.
    SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");
    if (SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) != 0) GTEST_SKIP() << SDL_GetError();
    int index = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX,
                                          SDL_CONTROLLER_BUTTON_MAX, 0);
    ASSERT_GE(index, 0) << SDL_GetError();
    PassEventsOn();
    Gamepad* gamepad = Input::Current<Gamepad>();
    ASSERT_TRUE(gamepad);
    EXPECT_NE(gamepad->Description().capabilities.find("\"vendorId\":"), std::string::npos);

    // SDL finds only joysticks that are open by this call, so the gamepad must already have been
    // opened when its arrival was passed on above.
    SDL_Joystick* joystick = SDL_JoystickFromInstanceID(SDL_JoystickGetDeviceInstanceID(index));
    SDL_JoystickSetVirtualButton(joystick, SDL_CONTROLLER_BUTTON_DPAD_UP, 1);
    // SDL's vertical axis grows downwards, so its lowest value is a stick pushed fully up,
    // expected as (0, 1).
    SDL_JoystickSetVirtualAxis(joystick, SDL_CONTROLLER_AXIS_LEFTY, -32768);
    // A worn stick that doesn't return to its centre.
    SDL_JoystickSetVirtualAxis(joystick, SDL_CONTROLLER_AXIS_RIGHTX, 3000);
    PassEventsOn();
    EXPECT_EQ(gamepad->dpad.Vector(), Vec2(0, 1));
    EXPECT_EQ(gamepad->leftStick.Vector(), Vec2(0, 1));
    EXPECT_EQ(gamepad->rightStick.Vector(), Vec2(0, 0));

    EXPECT_EQ(SystemDevices::UnknownGamepad(), "");
    SDL_JoystickDetachVirtual(index);
    PassEventsOn();
    EXPECT_FALSE(Input::Current<Gamepad>());

    // The type is left at zero, so SDL doesn't treat this joystick as a game controller. Its name
    // must be reported while it is plugged in, and no longer.
    const SDL_VirtualJoystickDesc unknown{
        .version = SDL_VIRTUAL_JOYSTICK_DESC_VERSION, .naxes = 2, .nbuttons = 12, .name = "USB Gamepad"};
    index = SDL_JoystickAttachVirtualEx(&unknown);
    PassEventsOn();
    EXPECT_EQ(SystemDevices::UnknownGamepad(), "USB Gamepad");
    SDL_JoystickDetachVirtual(index);
    PassEventsOn();
    EXPECT_EQ(SystemDevices::UnknownGamepad(), "");
    Input::Update();
    SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
}
