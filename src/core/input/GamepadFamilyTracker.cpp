/*
 * Follows the gamepad in use and derives its family and whether its buttons are swapped. After
 * each input update, a changed device leads to Apply(), which stores the new state, hands it to
 * GamepadButtonProfile and then raises FamilyChanged(). A changed setting takes the same path even
 * if the device stays the same. The getters return what Apply() stored last, so Start() must run
 * before they mean anything.
 */
#include "core/input/GamepadFamilyTracker.h"

#include "core/input/ControllerSettings.h"
#include "core/input/GamepadButtonProfile.h"
#include "core/input/RealGamepad.h"
#include "engine/data/Text.h"
#include "engine/input/Gamepad.h"
#include "engine/input/Input.h"

#include <algorithm>

namespace GamepadFamilyTracker {
namespace {

constexpr int nintendoVendorId = 1406;
constexpr float halfWay = 0.5f;

struct Tracker
{
    Ref<Gamepad> device;
    bool isConnected = false;
    GamepadFamily family = GamepadFamily::Xbox;
    GamepadFamily detected = GamepadFamily::Xbox;
    bool isSwapped = false;
    bool isGuessedSwapped = false;
    Event<> changed;
    Connection settings, frame;
};
Tracker& Get()
{
    static auto& tracker = *new Tracker;
    return tracker;
}

/// Returns the gamepad that was used last.
Gamepad* PickDevice()
{
    // The current gamepad stays until it is gone or another one is in use; merely connecting a
    // second gamepad doesn't switch to it.
    Gamepad* current = Get().device.Get();
    if (!RealGamepad::IsReal(current)) current = RealGamepad::Current();
    for (Gamepad* pad : Input::All<Gamepad>())
        if (pad != current && RealGamepad::IsReal(pad) && GamepadFamilyTracker::IsInUse(*pad)) return pad;
    return current;
}

/// Returns whether the gamepad reports its buttons by their labels instead of their positions, as some systems do.
bool ReportsByLabel(const Gamepad& device, GamepadFamily family)
{
    return family == GamepadFamily::Nintendo && !device.HasLayout("SwitchProControllerHID") &&
           device.Layout().starts_with("Android");
}

void Apply(Gamepad* pad)
{
    Tracker& tracker = Get();
    tracker.device = pad;
    tracker.isConnected = pad != nullptr;
    tracker.detected = pad ? GamepadFamilyTracker::DetectFamily(*pad) : GamepadFamily::Xbox;
    if (pad) {
        // The player's choice comes before detection. The result is remembered, so that Family()
        // can still return it once the gamepad is gone.
        tracker.family = ControllerSettings::GetTypeOverride(*pad).value_or(tracker.detected);
        ControllerSettings::SetLastUsedFamily(tracker.family);
    } else {
        tracker.family = ControllerSettings::LastUsedFamily();
    }
    // Judges by the family in effect, not the detected one, so choosing Nintendo in the settings
    // can also change this guess.
    tracker.isGuessedSwapped = pad && ReportsByLabel(*pad, tracker.family);
    tracker.isSwapped = pad && ControllerSettings::GetSwapOverride(*pad).value_or(tracker.isGuessedSwapped);
    // Without a gamepad, the bindings return to the Xbox arrangement, although Family() keeps the
    // last family. This comes before the event, so listeners find the bindings up to date.
    GamepadButtonProfile::SetFamily(pad ? tracker.family : GamepadFamily::Xbox, tracker.isSwapped);
    tracker.changed.Raise();
}

void UpdateDevice()
{
    Gamepad* pad = PickDevice();
    // If the reference already reads null once a gamepad is gone, it equals the null pad, and only
    // isConnected still shows the change.
    if (pad != Get().device.Get() || Get().isConnected != (pad != nullptr)) Apply(pad);
}

bool ContainsAny(const std::string& text, std::initializer_list<std::string_view> words)
{
    return std::ranges::any_of(words, [&](std::string_view word) { return Text::Contains(text, word); });
}

}
}

void GamepadFamilyTracker::Start()
{
    Get().settings = ControllerSettings::Changed().Connect([] { Apply(PickDevice()); });
    Get().frame = Input::AfterUpdate().Connect(UpdateDevice);
    // Called directly, since UpdateDevice() would see no change without a gamepad, and the last
    // used family would never be loaded.
    Apply(PickDevice());
}

Gamepad* GamepadFamilyTracker::CurrentDevice() { return Get().device.Get(); }
bool GamepadFamilyTracker::IsConnected() { return Get().isConnected; }
GamepadFamily GamepadFamilyTracker::Family() { return Get().family; }
GamepadFamily GamepadFamilyTracker::DetectedFamily() { return Get().detected; }
bool GamepadFamilyTracker::LabelSwapped() { return Get().isSwapped; }
bool GamepadFamilyTracker::GuessedLabelSwapped() { return Get().isGuessedSwapped; }
Event<>& GamepadFamilyTracker::FamilyChanged() { return Get().changed; }

GamepadFamily GamepadFamilyTracker::DetectFamily(const InputDevice& device)
{
    // Layouts and the vendor id are checked before names, which are less exact.
    if (device.HasLayout("DualShockGamepad")) return GamepadFamily::PlayStation;
    if (device.HasLayout("SwitchProControllerHID") ||
        ControllerSettings::GetUsbIds(device).vendorId == nintendoVendorId)
        return GamepadFamily::Nintendo;
    const DeviceDescription& said = device.Description();
    const std::string text = Text::ToLower(said.manufacturer + " " + said.product + " " + device.DisplayName());
    // Must precede the other words: "Xbox Wireless Controller" also contains "wireless
    // controller", which counts as PlayStation below.
    if (ContainsAny(text, {"xbox", "microsoft"})) return GamepadFamily::Xbox;
    if (ContainsAny(text, {"nintendo", "pro controller", "joy-con", "joycon", "switch"}))
        return GamepadFamily::Nintendo;
    if (ContainsAny(text, {"sony", "playstation", "dualshock", "dualsense", "wireless controller"}))
        return GamepadFamily::PlayStation;
    return GamepadFamily::Xbox;
}

bool GamepadFamilyTracker::IsInUse(const Gamepad& pad)
{
    const InputControl* buttons[] = {&pad.buttonSouth,  &pad.buttonEast,    &pad.buttonWest,  &pad.buttonNorth,
                                     &pad.leftShoulder, &pad.rightShoulder, &pad.leftTrigger, &pad.rightTrigger,
                                     &pad.start,        &pad.select};
    const InputControl* sticks[] = {&pad.leftStick, &pad.rightStick, &pad.dpad};
    // Sticks must pass half way, so a slight drift at rest doesn't make a gamepad count as used.
    // The state is that of this moment: a button held down counts in every frame.
    return std::ranges::any_of(buttons, &InputControl::IsPressed) ||
           std::ranges::any_of(sticks, [](const InputControl* stick) { return stick->Value() > halfWay; });
}
