// One thing that the player can do, on any device: a button, an axis or a stick, with the bindings that drive it.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Ref.h"
#include "engine/input/InputControl.h"

#include <optional>
#include <string>
#include <vector>

class Fields;
class InputAction;
class InputActionMap;
enum class DeviceChange : int;

/// Connects an action to a path such as "<Gamepad>/dpad/up" or "<Keyboard>/anyKey": a kind of device, and one of its
/// controls.
struct InputBinding
{
    std::string action;
    std::string path;
    std::optional<std::string> overriddenBy;

    const std::string& EffectivePath() const { return overriddenBy ? *overriddenBy : path; }
    void Describe(Fields& f);
};

enum class ActionKind : int
{
    // The action starts and is performed when a control is pressed. It is performed again when a further control is
    // pressed, and cancelled when the last one is released.
    Button,
    Axis,  // the action starts when its value leaves 0, is performed with every change, and is cancelled at 0
    Stick, // like Axis, with two axes
};

enum class ActionPhase : int
{
    Started,
    Performed,
    Cancelled
};

struct ActionContext
{
    InputAction& action;
    ActionPhase phase;
    const InputControl* control; // the control that drove the action; null if the action was disabled
    Vec2 value;                  // the action's value; buttons and axes only use x
};

class InputAction
{
public:
    InputAction(InputActionMap& map, std::string name, ActionKind kind, bool checksInitialState);

    const std::string& Name() const { return m_name; }
    InputActionMap& Map() const { return m_map; }
    ActionKind Kind() const { return m_kind; }

    Event<const ActionContext&> started, performed, cancelled;
    bool IsPressed() const { return m_isPressed; }
    bool WasPressed() const;  // whether the action's control was pressed in this frame
    bool WasReleased() const; // whether the action's control was released in this frame
    float Value() const { return m_value.x; }
    Vec2 Vector() const { return m_value; }
    /// The control that drives the action now; null if none does.
    const InputControl* ActiveControl() const { return m_active; }

    const std::vector<InputBinding>& Bindings() const { return m_bindings; }
    /// Replaces the binding's path; without a path, its original one counts again.
    void OverrideBinding(int index, std::optional<std::string> path);

    /// Enables the action. A button that is already held must be released first, unless the action checks its initial
    /// state.
    void Enable();
    void Disable();
    bool IsEnabled() const { return m_isEnabled; }

private:
    friend class InputActionSet;
    struct Source
    {
        const InputControl* control = nullptr;
        bool isPressed = false;
        // whether the control was held before the action was enabled, so that it must be released first
        bool isIgnored = false;
    };
    void FindSources();
    void Read();
    void ReadButton();
    void ReadValue();
    void Stop();
    void Change(ActionPhase phase, const InputControl* control);
    void OnDeviceChanged(DeviceChange change);

    InputActionMap& m_map;
    std::string m_name;
    ActionKind m_kind;
    bool m_checksInitialState;
    std::vector<InputBinding> m_bindings;

    bool m_isEnabled = false;
    std::vector<Source> m_sources;
    const InputControl* m_active = nullptr;
    Vec2 m_value{0.0f};
    bool m_isPressed = false;
    int m_pressedUpdate = -1;
    int m_releasedUpdate = -1;
    Connection m_eventRead, m_updated, m_deviceChanged;
};
