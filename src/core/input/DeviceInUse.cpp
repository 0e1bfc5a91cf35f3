#include "core/input/DeviceInUse.h"

#include "core/input/GamepadFamilyTracker.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Touchscreen.h"

#include <algorithm>

namespace DeviceInUse {
namespace {

struct State
{
    DeviceKind kind = DeviceKind::Touch;
    Event<> changed;
    Connection frame, family;
};
State& Get()
{
    static auto& state = *new State;
    return state;
}

bool IsGamepadUsed()
{
    const Gamepad* pad = GamepadFamilyTracker::CurrentDevice();
    return pad && GamepadFamilyTracker::IsInUse(*pad);
}

/// Escape is pressed with any device at hand.
bool IsKeyboardUsed()
{
    const Keyboard* keyboard = Input::Current<Keyboard>();
    return keyboard && keyboard->AnyKey().WasPressed() && !keyboard->Get(Key::Escape).WasPressed();
}

bool IsTouched()
{
    return std::ranges::any_of(Input::All<Touchscreen>(), [](const Touchscreen* screen) {
        return !screen->IsSimulated() && screen->Press().WasPressed();
    });
}

DeviceKind Usual()
{
    if (GamepadFamilyTracker::IsConnected()) return DeviceKind::Gamepad;
    return Input::Current<Keyboard>() ? DeviceKind::Keyboard : DeviceKind::Touch;
}

bool IsThere(DeviceKind kind)
{
    if (kind == DeviceKind::Gamepad) return GamepadFamilyTracker::IsConnected();
    return kind == DeviceKind::Touch || Input::Current<Keyboard>();
}

DeviceKind Next(DeviceKind current)
{
    if (IsGamepadUsed()) return DeviceKind::Gamepad;
    if (IsKeyboardUsed()) return DeviceKind::Keyboard;
    if (!IsThere(current)) return Usual();
    return IsTouched() ? DeviceKind::Touch : current;
}

void Follow()
{
    if (const DeviceKind next = Next(Get().kind); std::exchange(Get().kind, next) != next) Get().changed();
}

}
}

void DeviceInUse::Start()
{
    Get().kind = Usual();
    Get().frame = Input::AfterUpdate().Connect(Follow);
    Get().family = GamepadFamilyTracker::FamilyChanged().Connect([] { Get().changed(); });
}

DeviceKind DeviceInUse::Current() { return Get().kind; }
Event<>& DeviceInUse::Changed() { return Get().changed; }
