#include "core/input/DeviceInUse.h"

#include "core/input/GamepadFamilyTracker.h"
#include "engine/data/Preferences.h"
#include "engine/data/Texts.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Touchscreen.h"

#include <initializer_list>
#include <optional>

namespace DeviceInUse {
namespace {

constexpr const char* feltFingers = "PlaysWithFingers";

struct State
{
    DeviceKind kind = DeviceKind::Touch;
    bool isGamepadHeld = false;
    Event<> changed;
    Connection frame, family;
};
State& Get()
{
    static auto& state = *new State;
    return state;
}

/// Whether a button or stick has just been pressed. One that stays pressed doesn't count, since the gamepad may lie on
/// it while the player uses another device.
bool IsGamepadTaken()
{
    const Gamepad* pad = GamepadFamilyTracker::CurrentDevice();
    const bool isHeld = pad && GamepadFamilyTracker::IsInUse(*pad);
    return !std::exchange(Get().isGamepadHeld, isHeld) && isHeld;
}

/// Whether a key has just been pressed. Escape doesn't count, since players press it whatever device they use.
bool IsKeyboardUsed()
{
    const Keyboard* keyboard = Input::Current<Keyboard>();
    return keyboard && keyboard->AnyKey().WasPressed() && !keyboard->Get(Key::Escape).WasPressed();
}

/// Returns Touch or Mouse if a finger or the mouse has just pressed on the screen; absent if neither has. The mouse is
/// reported as a simulated touchscreen.
std::optional<DeviceKind> IsScreenTouched()
{
    for (const Touchscreen* screen : Input::All<Touchscreen>())
        if (screen->Press().WasPressed()) return screen->IsSimulated() ? DeviceKind::Mouse : DeviceKind::Touch;
    return std::nullopt;
}

/// Returns the device to expect before the player has used any. Some systems report a keyboard even if there is none,
/// so a device whose last input was a touch counts as a phone.
DeviceKind DefaultKind()
{
    if (GamepadFamilyTracker::IsConnected()) return DeviceKind::Gamepad;
    return Input::Current<Keyboard>() && !Preferences::GetInt(feltFingers) ? DeviceKind::Keyboard : DeviceKind::Touch;
}

bool IsConnected(DeviceKind kind)
{
    if (kind == DeviceKind::Gamepad) return GamepadFamilyTracker::IsConnected();
    return kind != DeviceKind::Keyboard || Input::Current<Keyboard>();
}

DeviceKind KindTouchedLast(DeviceKind current)
{
    if (IsGamepadTaken()) return DeviceKind::Gamepad;
    if (IsKeyboardUsed()) return DeviceKind::Keyboard;
    return IsScreenTouched().value_or(IsConnected(current) ? current : DefaultKind());
}

void SwitchTo(DeviceKind kind)
{
    if (std::exchange(Get().kind, kind) == kind) return;
    Preferences::SetInt(feltFingers, kind == DeviceKind::Touch);
    Get().changed();
}

}
}

void DeviceInUse::Start()
{
    Get().kind = DefaultKind();
    Get().frame = Input::AfterUpdate().Connect([] { SwitchTo(KindTouchedLast(Get().kind)); });
    Get().family = GamepadFamilyTracker::FamilyChanged().Connect([] { Get().changed(); });
}

DeviceKind DeviceInUse::Current() { return Get().kind; }
void DeviceInUse::SwitchToIfConnected(DeviceKind kind)
{
    if (IsConnected(kind)) SwitchTo(kind);
}
Event<>& DeviceInUse::Changed() { return Get().changed; }

bool DeviceInUse::HasButtons() { return Current() == DeviceKind::Gamepad || Current() == DeviceKind::Keyboard; }
bool DeviceInUse::HasLetters() { return Current() == DeviceKind::Mouse || Current() == DeviceKind::Keyboard; }

std::string DeviceInUse::TextForDevice(const std::string& textKey)
{
    const DeviceKind device = Current();
    using Endings = std::initializer_list<const char*>;
    for (const char* ending : device == DeviceKind::Keyboard ? Endings{"_KEYS"}
                              : device == DeviceKind::Mouse  ? Endings{"_MOUSE", "_TOUCH"}
                              : device == DeviceKind::Touch  ? Endings{"_TOUCH"}
                                                             : Endings{})
        if (Texts::Has(textKey + ending)) return textKey + ending;
    return textKey;
}
