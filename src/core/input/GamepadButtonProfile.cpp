/*
 * Overrides the face button bindings of registered action sets so that they fit the current
 * gamepad. A binding is resolved in two steps: first the button's place, which depends on the
 * family for confirming and going back, then the name by which the device reports that place.
 * Register() applies the current state to a new set, and SetFamily() applies a new state to all
 * sets still alive, so either may be called first.
 */
#include "core/input/GamepadButtonProfile.h"

#include "engine/input/Gamepad.h"
#include "engine/input/InputActionSet.h"

#include <algorithm>
#include <optional>

namespace GamepadButtonProfile {
namespace {

using GamepadButtonProfile::Role;

constexpr std::string_view padPath = "<Gamepad>/";
constexpr std::string_view facePath = "<Gamepad>/button";

struct Profile
{
    GamepadFamily family = GamepadFamily::Xbox;
    bool isSwapped = false;
    // Weak, so that registering a set doesn't keep it alive.
    std::vector<std::weak_ptr<InputActionSet>> assets;
};
Profile& Get()
{
    static auto& profile = *new Profile;
    return profile;
}

// Actions without a role, such as those for fights, keep their declared place on every family.
std::optional<Role> RoleOf(const InputAction& action)
{
    if (action.Map().Name() != "UI") return std::nullopt;
    if (action.Name() == "Submit") return Role::Confirm;
    return action.Name() == "Cancel" ? std::optional(Role::Back) : std::nullopt;
}

void Apply(InputAction& action)
{
    const std::optional<Role> role = RoleOf(action);
    for (size_t i = 0; i < action.Bindings().size(); ++i) {
        const std::string declared = action.Bindings()[i].path;
        if (!declared.starts_with(facePath)) continue;
        const std::string_view place = role ? GamepadButtonProfile::ControlName(*role, Get().family)
                                            : std::string_view(declared).substr(padPath.size());
        const std::string path = std::string(padPath) + std::string(GamepadButtonProfile::DeviceControl(place));
        // With swapped Nintendo buttons, Submit belongs on buttonEast, which the device reports as
        // buttonSouth. If that is the declared path, no override is needed.
        action.OverrideBinding(static_cast<int>(i), path == declared ? std::nullopt : std::optional(path));
    }
}

void Apply(const InputActionSet& asset)
{
    for (InputAction* action : asset.AllActions()) Apply(*action);
}

}
}

GamepadFamily GamepadButtonProfile::CurrentFamily() { return Get().family; }
bool GamepadButtonProfile::LabelSwapped() { return Get().isSwapped; }

std::string_view GamepadButtonProfile::DeviceControl(std::string_view positionControl)
{
    constexpr std::pair<std::string_view, std::string_view> swaps[] = {{"buttonSouth", "buttonEast"},
                                                                       {"buttonWest", "buttonNorth"}};
    // Each pair works both ways, so applying the swap twice gives the original name. Other
    // controls, such as shoulder buttons, pass unchanged.
    if (!Get().isSwapped) return positionControl;
    for (const auto& [one, other] : swaps) {
        if (positionControl == one) return other;
        if (positionControl == other) return one;
    }
    return positionControl;
}

std::string_view GamepadButtonProfile::ControlName(Role role, GamepadFamily family)
{
    // The comparison flips the roles for Nintendo: Confirm is lower on Xbox (true != false), but
    // right on Nintendo (true != true is false).
    const bool isLower = (role == Role::Confirm) != (family == GamepadFamily::Nintendo);
    return isLower ? "buttonSouth" : "buttonEast";
}

const InputControl* GamepadButtonProfile::Button(Gamepad* pad, Role role)
{
    return pad ? pad->Find(DeviceControl(ControlName(role, Get().family))) : nullptr;
}

void GamepadButtonProfile::Register(const std::shared_ptr<InputActionSet>& asset)
{
    std::vector<std::weak_ptr<InputActionSet>>& assets = Get().assets;
    if (std::ranges::any_of(assets, [&](const auto& known) { return known.lock() == asset; })) return;
    assets.push_back(asset);
    Apply(*asset);
}

void GamepadButtonProfile::SetFamily(GamepadFamily family, bool labelSwapped)
{
    Profile& profile = Get();
    if (profile.family == family && profile.isSwapped == labelSwapped) return;
    profile.family = family;
    profile.isSwapped = labelSwapped;
    // Must come before the loop, which uses the result of lock() without a check for null.
    std::erase_if(profile.assets, [](const auto& asset) { return asset.expired(); });
    for (const auto& asset : profile.assets) Apply(*asset.lock());
}
