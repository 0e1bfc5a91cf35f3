/*
 * Translates SDL's events into reports on the engine's input devices. Start connects Read to the
 * window's system events, and Read hands each kind of event to a function that converts its
 * numbers and names and passes them to the right device. Keyboard, mouse and touchscreen are added
 * when they are first needed, gamepads when SDL announces them. The handlers share one state,
 * which holds the devices and maps SDL's ids to them. Gamepad support starts only after a frame
 * has been drawn, and End shuts it down again.
 */
#include "engine/input/SystemDevices.h"

#include "engine/base/program/Log.h"
#include "engine/data/Json.h"
#include "engine/input/Gamepad.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Mouse.h"
#include "engine/input/SystemKeys.h"
#include "engine/input/Touchscreen.h"
#include "engine/render/Screen.h"
#include "engine/render/Window.h"
#include "engine/scene/Loop.h"

#include <SDL.h>
#include <glm/geometric.hpp>

#include <algorithm>
#include <array>
#include <map>

namespace SystemDevices {
namespace {

// Owns the opened SDL controller and closes it when the device is destroyed.
class SystemGamepad final : public Gamepad
{
public:
    SystemGamepad(std::string layout, DeviceDescription description, SDL_GameController* controller)
        : Gamepad(std::move(layout), std::move(description)), m_controller(controller)
    {}
    ~SystemGamepad() override { SDL_GameControllerClose(m_controller); }

    bool CanRumble() const override { return SDL_GameControllerHasRumble(m_controller); }
    void Rumble(float slow, float fast, float seconds) override
    {
        // SDL takes the strength as a 16-bit number: 0.5 becomes 32767 and 1 becomes 65535.
        // Without the clamp, a value outside 0 to 1 wouldn't fit the type.
        auto strength = [](float part) { return static_cast<Uint16>(std::clamp(part, 0.0f, 1.0f) * 65535.0f); };
        // From seconds to milliseconds, so 0.25 becomes 250; a negative time counts as 0.
        auto duration = static_cast<Uint32>(std::max(seconds, 0.0f) * 1000.0f);
        SDL_GameControllerRumble(m_controller, strength(slow), strength(fast), duration);
    }

    // The last uncorrected values of the left and right stick. SDL reports one axis at a time, but
    // the dead zone needs both to find the stick's length.
    Vec2 rawSticks[2] = {Vec2(0.0f), Vec2(0.0f)};

private:
    SDL_GameController* m_controller;
};

struct State
{
    Ref<Keyboard> keyboard;
    Ref<Mouse> mouse;
    Ref<Touchscreen> touchscreen;
    // The key is SDL's instance id, which stays the same while the gamepad is connected, unlike
    // its device index.
    std::map<SDL_JoystickID, Ref<SystemGamepad>> gamepads;
    std::map<SDL_JoystickID, std::string> unknownGamepads; // their names
    Event<> unknownGamepadChanged;
    // The index is the finger's number on the Touchscreen, the value SDL's id for it; an empty
    // entry is a free number.
    std::array<std::optional<SDL_FingerID>, Touchscreen::MaxFingers> fingers;
    // Whether SDL's gamepad subsystem was started here and so has to be shut down in End.
    bool hasGamepads = false;
    Connection systemEvent, firstFrame;
};
State& Get()
{
    static State* state = new State;
    return *state;
}

// Adds the device on first use, and again after LoseTouches has dropped it.
template <class Device> Device& GetOrAdd(Ref<Device>& device)
{
    if (!device) device = Input::Add<Device>(DeviceDescription{.interfaceName = "System"});
    return *device;
}

// --- Keyboard and mouse

std::optional<MouseButton> ButtonOf(Uint8 button)
{
    switch (button) {
    case SDL_BUTTON_LEFT:
        return MouseButton::Left;
    case SDL_BUTTON_RIGHT:
        return MouseButton::Right;
    case SDL_BUTTON_MIDDLE:
        return MouseButton::Middle;
    default:
        return std::nullopt;
    }
}

// SDL counts points from the top left downwards, the engine pixels from the bottom upwards, with
// zero at the upper edge of the lower bar. With 2 pixels per point, a height of 1000 and bars of
// 100, the point (50, 100) becomes (100, 900). Places within the lower bar have a negative y.
Vec2 ToPixels(int x, int y)
{
    float scale = Window::PixelsPerPoint();
    const auto top = static_cast<float>(Screen::Height() + Screen::BarHeight());
    return {static_cast<float>(x) * scale, top - static_cast<float>(y) * scale};
}

void ReadKey(const SDL_KeyboardEvent& event)
{
    // Scancodes stand for the key's place on the keyboard, not for the letter that the user's
    // layout puts there.
    std::optional<Key> key = SystemKeys::KeyOf(event.keysym.scancode);
    if (!key) return;
    Keyboard& keyboard = GetOrAdd(Get().keyboard);
    // SDL's repeats of a held key are passed on as further presses, which is what lets Keyboard
    // raise struck again.
    event.state == SDL_PRESSED ? keyboard.Press(*key) : keyboard.Release(*key);
}

void ReadMouseButton(const SDL_MouseButtonEvent& event)
{
    std::optional<MouseButton> button = ButtonOf(event.button);
    // SDL also makes mouse events out of touches. They are skipped because ReadFinger already
    // handles the fingers.
    if (!button || event.which == SDL_TOUCH_MOUSEID) return;
    Mouse& mouse = GetOrAdd(Get().mouse);
    // The position must be reported before the button. Both belong to one group, so after a press
    // a new position would have to wait for the next update, and the press would be seen at the
    // old place.
    mouse.MoveTo(ToPixels(event.x, event.y));
    event.state == SDL_PRESSED ? mouse.Press(*button) : mouse.Release(*button);
}

void ReadWheel(const SDL_MouseWheelEvent& event)
{
    // On systems with reversed scrolling SDL delivers the values with the opposite sign and marks
    // them as flipped; this turns them back.
    float sign = event.direction == SDL_MOUSEWHEEL_FLIPPED ? -1.0f : 1.0f;
    GetOrAdd(Get().mouse).Turn(Vec2(event.preciseX, event.preciseY) * sign);
}

// The system's numbers of fingers are large and never reused. A Touchscreen's fingers get the lowest free numbers.

void ReadFinger(const SDL_TouchFingerEvent& event)
{
    auto& fingers = Get().fingers;
    auto found = std::find(fingers.begin(), fingers.end(), event.fingerId);
    // Only a touch that begins gets a number, the lowest free one: if fingers 0 and 1 are down and
    // 0 is lifted, the next touch is 0 again. If no number is free, the touch is ignored until it
    // ends, because its later events find no entry.
    if (found == fingers.end() && event.type == SDL_FINGERDOWN) {
        found = std::find(fingers.begin(), fingers.end(), std::nullopt);
        if (found != fingers.end()) *found = event.fingerId;
    }
    if (found == fingers.end()) return;

    const Vec2 bar(0.0f, Screen::BarHeight()), window = Vec2(Screen::Width(), Screen::Height()) + 2.0f * bar;
    // SDL gives fingers as fractions of the whole window, from the top left, and the window
    // includes both bars. With a height of 1000 and bars of 100, a y of 0.25 becomes 0.75 * 1200 -
    // 100 = 800, on the same scale as ToPixels.
    const Vec2 position = Vec2(event.x, 1.0f - event.y) * window - bar;
    int finger = static_cast<int>(found - fingers.begin());
    Touchscreen& screen = GetOrAdd(Get().touchscreen);
    if (event.type == SDL_FINGERDOWN) return screen.TouchAt(finger, position);
    // A lifted finger is moved first, so that it ends where it left the screen.
    screen.Move(finger, position);
    if (event.type != SDL_FINGERUP) return;
    screen.Lift(finger);
    // Frees the number only after the lift was reported with it.
    found->reset();
}

/// Ends all touches and held mouse buttons by removing their devices; the next event adds them again. Some systems
/// don't report the release of touches when they take them for a gesture of their own, or of mouse buttons when another
/// window takes the mouse. And in a resized window, resting pointers seem to have moved.
void LoseTouches()
{
    Get().fingers = {};
    Get().touchscreen = nullptr;
    // This covers every touchscreen, including the simulated one that the mouse plays on.
    for (Touchscreen* screen : Input::All<Touchscreen>()) Input::Remove(*screen);
    // A copy, because the shared reference is cleared before the mouse is removed.
    const Ref<Mouse> mouse = Get().mouse;
    const auto isHeld = [&](MouseButton button) { return mouse->Button(button).IsPressed(); };
    // The check for a missing mouse must come first, as isHeld uses it. A mouse without a held
    // button stays.
    if (!mouse || std::ranges::none_of(std::array{MouseButton::Left, MouseButton::Right, MouseButton::Middle}, isHeld))
        return;
    Get().mouse = nullptr;
    Input::Remove(*mouse);
}

// --- Gamepads

std::string LayoutOf(SDL_GameController* controller)
{
    switch (SDL_GameControllerGetType(controller)) {
    case SDL_CONTROLLER_TYPE_PS3:
    case SDL_CONTROLLER_TYPE_PS4:
        return "DualShockGamepad";
    case SDL_CONTROLLER_TYPE_PS5:
        return "DualSenseGamepadHID";
    case SDL_CONTROLLER_TYPE_NINTENDO_SWITCH_PRO:
        return "SwitchProControllerHID";
    default:
        return "Gamepad";
    }
}

std::string TextOrNone(const char* text) { return text ? text : ""; }

void AddUnknownGamepad(int index)
{
    // SDL announces gamepads it knows as joysticks too; those are left to AddGamepad.
    if (SDL_IsGameController(index)) return;
    Get().unknownGamepads[SDL_JoystickGetDeviceInstanceID(index)] = TextOrNone(SDL_JoystickNameForIndex(index));
    Get().unknownGamepadChanged();
}

void RemoveUnknownGamepad(SDL_JoystickID id)
{
    // SDL also reports the removal of known gamepads here. They have no entry, so nothing is
    // raised for them.
    if (Get().unknownGamepads.erase(id) > 0) Get().unknownGamepadChanged();
}

void AddGamepad(int index)
{
    SDL_GameController* controller = SDL_GameControllerOpen(index);
    if (!controller) {
        Log::Warning(std::string("a gamepad can't be used: ") + SDL_GetError());
        return;
    }
    SDL_JoystickID id = SDL_JoystickInstanceID(SDL_GameControllerGetJoystick(controller));
    RemoveUnknownGamepad(id);                                           // its buttons may only have become known by now
    // Looking up the id creates an empty entry if there is none, which is filled below. SDL counts
    // how often a controller is opened, so closing it here only undoes the second opening and the
    // existing gamepad keeps working.
    if (Get().gamepads[id]) return SDL_GameControllerClose(controller); // the gamepad was announced twice

    Json capabilities;
    capabilities.Set("vendorId", SDL_GameControllerGetVendor(controller));
    capabilities.Set("productId", SDL_GameControllerGetProduct(controller));
    DeviceDescription description{.interfaceName = "HID",
                                  .product = TextOrNone(SDL_GameControllerName(controller)),
                                  .serial = TextOrNone(SDL_GameControllerGetSerial(controller)),
                                  .capabilities = capabilities.Write()};
    // From here on the new device is responsible for closing the controller.
    Get().gamepads[id] = Input::Add<SystemGamepad>(LayoutOf(controller), std::move(description), controller);
}

void RemoveGamepad(SDL_JoystickID id)
{
    auto found = Get().gamepads.find(id);
    // A controller that couldn't be opened has no entry, so its removal ends here.
    if (found == Get().gamepads.end()) return;
    Ref<SystemGamepad> gamepad = found->second;
    Get().gamepads.erase(found);
    if (gamepad) Input::Remove(*gamepad);
}

/// Corrects worn sticks, which don't come to rest in the middle and don't reach the rim.
Vec2 WithoutDeadZone(Vec2 raw)
{
    constexpr float inner = 0.125f, outer = 0.925f;
    float length = glm::length(raw);
    // Also keeps the division below from dividing by zero.
    if (length <= inner) return Vec2(0.0f);
    // Keeps the direction and stretches the length from the range between inner and outer to 0 to
    // 1: 0.525 becomes 0.4 / 0.8 = 0.5, and 0.925 or more becomes 1. As the result starts at 0 on
    // the inner edge, the stick doesn't jump when it leaves the dead zone.
    return raw / length * std::min((length - inner) / (outer - inner), 1.0f);
}

void ReadAxis(SystemGamepad& gamepad, const SDL_ControllerAxisEvent& event)
{
    // SDL's values go from -32768 to 32767, so the lowest would fall just below -1 without the
    // limit.
    float value = std::max(static_cast<float>(event.value) / 32767.0f, -1.0f);
    auto moveStick = [&](int stick, int axis, const char* name) {
        // SDL's y axis points down, while up is positive for the engine's sticks.
        gamepad.rawSticks[stick][axis] = axis == 1 ? -value : value;
        gamepad.Report(name, WithoutDeadZone(gamepad.rawSticks[stick]));
    };
    switch (event.axis) {
    case SDL_CONTROLLER_AXIS_LEFTX:
        return moveStick(0, 0, "leftStick");
    case SDL_CONTROLLER_AXIS_LEFTY:
        return moveStick(0, 1, "leftStick");
    case SDL_CONTROLLER_AXIS_RIGHTX:
        return moveStick(1, 0, "rightStick");
    case SDL_CONTROLLER_AXIS_RIGHTY:
        return moveStick(1, 1, "rightStick");
    case SDL_CONTROLLER_AXIS_TRIGGERLEFT:
        // Triggers have no dead zone here; SDL reports them from 0 to 32767, which gives 0 to 1.
        return gamepad.Report("leftTrigger", value);
    case SDL_CONTROLLER_AXIS_TRIGGERRIGHT:
        return gamepad.Report("rightTrigger", value);
    default:
        return;
    }
}

// Names the control for a button by its position, or returns null for buttons that aren't used.
// Each name must exist on the gamepad, because Report asserts that it finds the control.
const char* ControlOf(Uint8 button)
{
    switch (button) {
    case SDL_CONTROLLER_BUTTON_A:
        return "buttonSouth";
    case SDL_CONTROLLER_BUTTON_B:
        return "buttonEast";
    case SDL_CONTROLLER_BUTTON_X:
        return "buttonWest";
    case SDL_CONTROLLER_BUTTON_Y:
        return "buttonNorth";
    case SDL_CONTROLLER_BUTTON_BACK:
        return "select";
    case SDL_CONTROLLER_BUTTON_START:
        return "start";
    case SDL_CONTROLLER_BUTTON_LEFTSTICK:
        return "leftStickPress";
    case SDL_CONTROLLER_BUTTON_RIGHTSTICK:
        return "rightStickPress";
    case SDL_CONTROLLER_BUTTON_LEFTSHOULDER:
        return "leftShoulder";
    case SDL_CONTROLLER_BUTTON_RIGHTSHOULDER:
        return "rightShoulder";
    case SDL_CONTROLLER_BUTTON_DPAD_UP:
        return "dpad/up";
    case SDL_CONTROLLER_BUTTON_DPAD_DOWN:
        return "dpad/down";
    case SDL_CONTROLLER_BUTTON_DPAD_LEFT:
        return "dpad/left";
    case SDL_CONTROLLER_BUTTON_DPAD_RIGHT:
        return "dpad/right";
    default:
        return nullptr;
    }
}

// Null if the id has no entry, so that events of gamepads that weren't added are dropped.
SystemGamepad* GamepadOf(SDL_JoystickID id)
{
    auto found = Get().gamepads.find(id);
    return found == Get().gamepads.end() ? nullptr : found->second.Get();
}

void Read(const SDL_Event& event)
{
    switch (event.type) {
    case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST || event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED)
            LoseTouches();
        return;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        return ReadKey(event.key);
    case SDL_TEXTINPUT:
        // Text arrives separately from the keys, because the system's layout and input method
        // decide which characters a key press gives.
        return GetOrAdd(Get().keyboard).Type(event.text.text);
    case SDL_MOUSEMOTION:
        if (event.motion.which != SDL_TOUCH_MOUSEID)
            GetOrAdd(Get().mouse).MoveTo(ToPixels(event.motion.x, event.motion.y));
        return;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        return ReadMouseButton(event.button);
    case SDL_MOUSEWHEEL:
        return ReadWheel(event.wheel);
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
        return ReadFinger(event.tfinger);
    // SDL's events for added devices carry a device index, those for removed ones an instance id,
    // for joysticks and controllers alike. The functions called here expect exactly that and can't
    // swap their arguments.
    case SDL_JOYDEVICEADDED:
        return AddUnknownGamepad(event.jdevice.which);
    case SDL_JOYDEVICEREMOVED:
        return RemoveUnknownGamepad(event.jdevice.which);
    case SDL_CONTROLLERDEVICEADDED:
        return AddGamepad(event.cdevice.which);
    case SDL_CONTROLLERDEVICEREMOVED:
        return RemoveGamepad(event.cdevice.which);
    case SDL_CONTROLLERAXISMOTION:
        if (SystemGamepad* gamepad = GamepadOf(event.caxis.which)) ReadAxis(*gamepad, event.caxis);
        return;
    case SDL_CONTROLLERBUTTONDOWN:
    case SDL_CONTROLLERBUTTONUP: {
        SystemGamepad* gamepad = GamepadOf(event.cbutton.which);
        const char* control = ControlOf(event.cbutton.button);
        if (gamepad && control) gamepad->Report(control, event.cbutton.state == SDL_PRESSED ? 1.0f : 0.0f);
        return;
    }
    default:
        return;
    }
}

void LookForGamepads()
{
    // Runs once, after the first drawn frame.
    Get().firstFrame.Disconnect();
    // With "0", the lower button is "buttonSouth" even on gamepads that label it B.
    SDL_SetHint(SDL_HINT_GAMECONTROLLER_USE_BUTTON_LABELS, "0"); // buttons are named by position
    // SDL then announces the gamepads that are already connected as added, so they need no search
    // of their own.
    Get().hasGamepads = SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) == 0;
    if (!Get().hasGamepads) Log::Warning(std::string("gamepads can't be used: ") + SDL_GetError());
}

}
}

void SystemDevices::Start()
{
    Get().systemEvent =
        Window::SystemEvent().Connect([](const void* event) { Read(*static_cast<const SDL_Event*>(event)); });
    // Without a window to draw in, system events are still read, but no device is added in advance
    // and gamepads aren't looked for.
    if (!Window::CanDraw()) return;
    // Keyboard and mouse exist from the start, before their first event; a touchscreen is added
    // only when it is touched.
    GetOrAdd(Get().keyboard);
    GetOrAdd(Get().mouse);
    Get().firstFrame = Loop::AfterDraw().Connect(LookForGamepads);
}

void SystemDevices::End()
{
    Get().systemEvent.Disconnect();
    // If no frame was drawn yet, this keeps LookForGamepads from starting the subsystem after the
    // end.
    Get().firstFrame.Disconnect();
    // Resetting the flag makes a second call skip the shutdown.
    if (std::exchange(Get().hasGamepads, false)) SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
}

std::string SystemDevices::UnknownGamepad()
{
    const auto& unknown = Get().unknownGamepads;
    // Of several unknown gamepads, the one with the lowest id is named. The result is empty if
    // there is none, but also if SDL has no name for it.
    return unknown.empty() ? std::string() : unknown.begin()->second;
}
Event<>& SystemDevices::UnknownGamepadChanged() { return Get().unknownGamepadChanged; }
