// The player's settings for each kind of gamepad, and how fast the cursor moves in menus. Kept on this device.
#pragma once

#include "core/input/GamepadFamily.h"
#include "engine/base/Event.h"

#include <optional>
#include <string>

class Fields;
class InputDevice;

namespace ControllerSettings {

constexpr int CursorSpeedSteps = 10;
constexpr int CursorSpeedDefault = 5;

struct HidIds
{
    int vendorId = 0;
    int productId = 0;

    void Describe(Fields& f);
};

/// Returns the USB ids of the device's maker and model; both are 0 if the device doesn't tell them.
HidIds GetUsbIds(const InputDevice& device);
/// Returns the key under which a gamepad's settings are kept, which all gamepads of a model share.
std::string DeviceKey(const InputDevice& device);
/// Returns a hash of the text, as eight hexadecimal digits.
std::string Hash(std::string_view text);

// Returns the family that the player has chosen for a gamepad; absent if the game is to detect it.
std::optional<GamepadFamily> GetTypeOverride(const InputDevice& device);
void SetTypeOverride(const InputDevice& device, std::optional<GamepadFamily> family);
/// Returns the player's setting whether the gamepad reports buttons by their labels instead of their positions; absent
/// if the game is to detect it.
std::optional<bool> GetSwapOverride(const InputDevice& device);
void SetSwapOverride(const InputDevice& device, std::optional<bool> isSwapped);

/// Returns the cursor's speed as a level: 1 is the slowest.
int CursorSpeedStep();
void SetCursorSpeedStep(int step);
float CursorSpeedMultiplier();

GamepadFamily LastUsedFamily();
void SetLastUsedFamily(GamepadFamily family);

/// Raised when the player has changed a setting of a gamepad.
Event<>& Changed();

}
