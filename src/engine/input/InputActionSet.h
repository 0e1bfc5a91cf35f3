// Actions in named maps, read from a JSON file: what a program understands, and the bindings it ships with.
//
//     {"maps": [{"name": "Player",
//                "actions": [{"name": "Tap", "type": "Button"},
//                            {"name": "Move", "type": "Value", "control": "Vector2", "initialStateCheck": true}],
//                "bindings": [{"action": "Tap", "path": "<Gamepad>/buttonWest"}, ...]}]}
#pragma once

#include "engine/base/Result.h"
#include "engine/data/Asset.h"
#include "engine/input/InputAction.h"

#include <memory>
#include <string_view>

class InputActionSet;
class InputDevice;

class InputActionMap
{
public:
    InputActionMap(InputActionSet& set, std::string name) : m_set(set), m_name(std::move(name)) {}

    const std::string& Name() const { return m_name; }
    InputActionSet& Set() const { return m_set; }
    const std::vector<std::unique_ptr<InputAction>>& Actions() const { return m_actions; }
    InputAction* Find(std::string_view name) const;

    void Enable();
    void Disable();
    /// Whether any of these actions is enabled.
    bool IsEnabled() const;

private:
    friend class InputActionSet;
    InputActionSet& m_set;
    std::string m_name;
    std::vector<std::unique_ptr<InputAction>> m_actions;
};

class InputActionSet final : public Asset
{
public:
    static Result<std::shared_ptr<InputActionSet>> Parse(std::string_view json);

    InputActionMap* FindMap(std::string_view name) const;
    /// Finds an action by its name: "Tap", or "Player/Tap" if several maps have a "Tap".
    InputAction* Find(std::string_view name) const;
    std::vector<InputAction*> AllActions() const;
    void Enable();
    void Disable();

    /// Limits the actions to these devices; without a list, all devices count. If each player has a set of actions, two
    /// can share a machine.
    void SetDevices(std::optional<std::vector<Ref<InputDevice>>> devices);
    bool Hears(const InputDevice& device) const;

private:
    void FindSources();

    std::vector<std::unique_ptr<InputActionMap>> m_maps;
    std::optional<std::vector<Ref<InputDevice>>> m_devices;
};
