/*
 * Keeps each choice for a gamepad in PlayerPrefsManager, under a prefix and a hash of the device's
 * key. A missing entry means that the player hasn't chosen, so the getters of overrides return an
 * optional, and their setters delete the entry when given none. Changes of overrides are saved and
 * then announced through Changed(), while the cursor's speed is saved without an event.
 */
#include "core/input/ControllerSettings.h"

#include "engine/base/Fields.h"
#include "engine/base/Fnv1a.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Text.h"
#include "engine/input/InputDevice.h"
#include "services/utilities/PlayerPrefsManager.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace {

constexpr std::string_view lastFamilyKey = "gp_last_family";
constexpr std::string_view cursorSpeedKey = "gp_cursor_speed";
// Must match the number of values in GamepadFamily: ToFamily treats stored numbers from this one
// up as no choice.
constexpr int familyCount = 3;

std::string TypeKey(const InputDevice& device)
{
    return "gp_type_" + ControllerSettings::Hash(ControllerSettings::DeviceKey(device));
}

std::string SwapKey(const InputDevice& device)
{
    return "gp_swap_" + ControllerSettings::Hash(ControllerSettings::DeviceKey(device));
}

std::optional<int> Stored(std::string_view key)
{
    return PlayerPrefsManager::HasKey(key) ? std::optional(PlayerPrefsManager::GetInt(key)) : std::nullopt;
}

void Store(std::string_view key, std::optional<int> value)
{
    // Deleting the key, instead of storing a special number, lets Stored() report "no choice"
    // again. The event comes last, since its listeners read the new value back.
    value ? PlayerPrefsManager::SetInt(key, *value) : PlayerPrefsManager::DeleteKey(key);
    PlayerPrefsManager::Save();
    ControllerSettings::Changed().Raise();
}

std::optional<GamepadFamily> ToFamily(std::optional<int> value)
{
    if (!value || *value < 0 || *value >= familyCount) return std::nullopt;
    return static_cast<GamepadFamily>(*value);
}

int InRange(int step) { return std::clamp(step, 1, ControllerSettings::CursorSpeedSteps); }

}

Event<>& ControllerSettings::Changed()
{
    static auto& changed = *new Event<>;
    return changed;
}

// --- Which gamepad it is

void ControllerSettings::HidIds::Describe(Fields& f) { MEMBERS(f, vendorId, productId); }

ControllerSettings::HidIds ControllerSettings::GetUsbIds(const InputDevice& device)
{
    const std::string& capabilities = device.Description().capabilities;
    // Capabilities that aren't a JSON object are not parsed at all, and a failed parse gives ids
    // of 0 as well.
    return Text::Trim(capabilities).starts_with('{') ? ParseRecord<HidIds>(capabilities).ValueOr({}) : HidIds();
}

std::string ControllerSettings::DeviceKey(const InputDevice& device)
{
    const HidIds ids = GetUsbIds(device);
    const bool isKnown = ids.vendorId != 0 || ids.productId != 0;
    // Ids 1406 and 1 give "057E|0001"; without ids, a lone "|" keeps the number of separators the
    // same. Any change to this format changes the hash, and stored choices are no longer found.
    const std::string numbers = isKnown ? fmt::format("{:04X}|{:04X}", ids.vendorId, ids.productId) : "|";
    return device.Layout() + "|" + numbers + "|" + device.Description().product;
}

std::string ControllerSettings::Hash(std::string_view text)
{
    uint32_t hash = Fnv1a::Offset32;
    // Mixes in whole UTF-16 units, not bytes, and relies on unsigned overflow wrapping around.
    for (const char16_t unit : Text::ToUtf16(text)) hash = (hash ^ unit) * Fnv1a::Prime32;
    return fmt::format("{:08x}", hash);
}

// --- Choices

std::optional<GamepadFamily> ControllerSettings::GetTypeOverride(const InputDevice& device)
{
    return ToFamily(Stored(TypeKey(device)));
}

void ControllerSettings::SetTypeOverride(const InputDevice& device, std::optional<GamepadFamily> family)
{
    Store(TypeKey(device), family ? std::optional(static_cast<int>(*family)) : std::nullopt);
}

std::optional<bool> ControllerSettings::GetSwapOverride(const InputDevice& device)
{
    const std::optional<int> stored = Stored(SwapKey(device));
    return stored ? std::optional(*stored != 0) : std::nullopt;
}

void ControllerSettings::SetSwapOverride(const InputDevice& device, std::optional<bool> isSwapped)
{
    // False is stored as 0, which differs from a deleted entry: it overrules a guess that the
    // buttons are swapped.
    Store(SwapKey(device), isSwapped ? std::optional<int>(*isSwapped) : std::nullopt);
}

int ControllerSettings::CursorSpeedStep()
{
    return InRange(PlayerPrefsManager::GetInt(cursorSpeedKey, CursorSpeedDefault));
}

void ControllerSettings::SetCursorSpeedStep(int step)
{
    if (InRange(step) == CursorSpeedStep()) return;
    PlayerPrefsManager::SetInt(cursorSpeedKey, InRange(step));
    PlayerPrefsManager::Save();
}

float ControllerSettings::CursorSpeedMultiplier()
{
    // The default level 5 gives 1, level 10 gives 2, and level 1 gives 2^(-0.8), about 0.57.
    return std::exp2(static_cast<float>(CursorSpeedStep() - CursorSpeedDefault) /
                     static_cast<float>(CursorSpeedDefault));
}

GamepadFamily ControllerSettings::LastUsedFamily()
{
    return ToFamily(Stored(lastFamilyKey)).value_or(GamepadFamily::Xbox);
}

void ControllerSettings::SetLastUsedFamily(GamepadFamily family)
{
    // Doesn't raise Changed(): GamepadFamilyTracker answers that event by calling this function,
    // so the two would call each other without end.
    PlayerPrefsManager::SetInt(lastFamilyKey, static_cast<int>(family));
}
