/*
 * Turns the state of device controls into the started, performed and cancelled events of an
 * action. FindSources matches the bindings' paths with the connected devices; Read then checks
 * these sources after each event and each update, as a button or as a value. Change raises the
 * events, and Stop ends a running action when it is disabled or its control is gone. Before
 * Enable, nothing is read.
 */
#include "engine/input/InputAction.h"

#include "engine/base/Fields.h"
#include "engine/input/Input.h"
#include "engine/input/InputActionSet.h"

#include <glm/geometric.hpp>

#include <algorithm>

namespace {

constexpr float stickPressPoint = 0.5f; // a stick that is pushed at least this far counts as a pressed button

/// Returns the control that the path names; null if this device has no such control.
const InputControl* FindControl(InputDevice& device, std::string_view path)
{
    // In "<Gamepad>/dpad/up", the end is at 8: the layout is "Gamepad", and the control is
    // "dpad/up".
    size_t end = path.find(">/");
    if (!path.starts_with('<') || end == std::string_view::npos) return nullptr;
    if (!device.HasLayout(path.substr(1, end - 1))) return nullptr;
    return device.Find(path.substr(end + 2));
}

}

void InputBinding::Describe(Fields& f) { MEMBERS(f, action, path); }

InputAction::InputAction(InputActionMap& map, std::string name, ActionKind kind, bool checksInitialState)
    : m_map(map), m_name(std::move(name)), m_kind(kind), m_checksInitialState(checksInitialState)
{}

// The update's number is stored instead of a flag, so nothing needs a reset in each frame. The
// initial -1 matches no update, as the count starts at 0.
bool InputAction::WasPressed() const { return m_pressedUpdate == Input::UpdateCount(); }
bool InputAction::WasReleased() const { return m_releasedUpdate == Input::UpdateCount(); }

void InputAction::OverrideBinding(int index, std::optional<std::string> path)
{
    // An index out of range throws. While the action is disabled, the new path takes effect with
    // the next Enable.
    m_bindings.at(static_cast<size_t>(index)).overriddenBy = std::move(path);
    FindSources();
}

void InputAction::Enable()
{
    if (std::exchange(m_isEnabled, true)) return;
    FindSources();
    m_eventRead = Input::EventRead().Connect([this](const InputEvent&) { Read(); });
    // Also reads the controls after each update, since no event tells that a movement has ended, or that a control was
    // already held when the action was enabled.
    m_updated = Input::AfterUpdate().Connect([this] { Read(); });
    m_deviceChanged =
        Input::DeviceChanged().Connect([this](InputDevice&, DeviceChange change) { OnDeviceChanged(change); });
}

void InputAction::Disable()
{
    if (!std::exchange(m_isEnabled, false)) return;
    m_eventRead.Disconnect();
    m_updated.Disconnect();
    m_deviceChanged.Disconnect();
    m_sources.clear();
    Stop();
}

void InputAction::OnDeviceChanged(DeviceChange change)
{
    // the device has released its controls, which the action must notice
    if (change == DeviceChange::Removed || change == DeviceChange::Disabled) Read();
    FindSources();
}

void InputAction::FindSources()
{
    if (!m_isEnabled) return;
    // Known sources keep their state, so that a held button isn't pressed anew when some other
    // device comes or goes. A new source begins as not pressed: if its control is held, the next
    // reading counts that as a press, or ignores it until the release if the initial state isn't
    // checked.
    std::vector<Source> before = std::exchange(m_sources, {});
    for (const InputBinding& binding : m_bindings) {
        for (const auto& device : Input::Devices()) {
            const InputControl* control = FindControl(*device, binding.EffectivePath());
            if (!control || !m_map.Set().Hears(*device)) continue;
            auto known = std::find_if(before.begin(), before.end(), [&](auto& s) { return s.control == control; });
            m_sources.push_back(
                known != before.end() ? *known : Source{control, false, !m_checksInitialState && control->IsPressed()});
        }
    }
    // The active control may belong to a removed device, so only its address is compared.
    bool isStillDriven =
        std::any_of(m_sources.begin(), m_sources.end(), [&](auto& s) { return s.control == m_active; });
    if (m_active && !isStillDriven) Stop();
}

void InputAction::Read()
{
    if (m_kind == ActionKind::Button)
        ReadButton();
    else
        ReadValue();
}

void InputAction::ReadButton()
{
    const InputControl* pressed = nullptr;
    const InputControl* released = nullptr;
    const InputControl* held = nullptr;
    m_value = Vec2(0.0f);
    for (Source& source : m_sources) {
        bool isPressed = source.control->IsPressed();
        if (source.isIgnored && isPressed) continue;
        source.isIgnored = false;
        if (std::exchange(source.isPressed, isPressed) != isPressed) (isPressed ? pressed : released) = source.control;
        if (isPressed && (!held || source.control == m_active)) held = source.control;
        m_value.x = std::max(m_value.x, source.control->Value());
    }
    // A press outweighs a release in the same reading. Pressing B while A is held performs the
    // action again; releasing A then only leaves B as the active control, and releasing B cancels
    // the action.
    if (pressed) {
        m_pressedUpdate = Input::UpdateCount();
        m_active = pressed;
        if (!std::exchange(m_isPressed, true)) Change(ActionPhase::Started, pressed);
        if (m_isPressed) Change(ActionPhase::Performed, pressed); // the handler may have disabled the action
    } else if (released && held) {
        m_active = held;
    } else if (released) {
        m_isPressed = false;
        m_releasedUpdate = Input::UpdateCount();
        m_active = nullptr;
        Change(ActionPhase::Cancelled, released);
    }
}

void InputAction::ReadValue()
{
    const InputControl* strongest = nullptr;
    for (const Source& source : m_sources) {
        float strength = std::abs(source.control->Value());
        if (strength == 0.0f) continue;
        float best = strongest ? std::abs(strongest->Value()) : 0.0f;
        // At equal strength the active control stays, so that two controls don't take turns. Signs
        // don't count: -0.8 beats 0.5.
        if (strength > best || (strength == best && source.control == m_active)) strongest = source.control;
    }
    Vec2 value = strongest ? strongest->Vector() : Vec2(0.0f);
    if (value == m_value && (strongest != nullptr) == (m_active != nullptr)) return;

    m_value = value;
    // Being pressed is apart from the phases: a stick at (0.3, 0.3), with a length of about 0.42,
    // can start the action without pressing it, while (0.4, 0.4), about 0.57, presses it.
    bool isPressed = glm::length(value) >= stickPressPoint;
    if (std::exchange(m_isPressed, isPressed) != isPressed)
        (isPressed ? m_pressedUpdate : m_releasedUpdate) = Input::UpdateCount();
    const InputControl* last = std::exchange(m_active, strongest);
    if (!last) Change(ActionPhase::Started, strongest);
    // Reads m_active again, since a handler of started may have disabled the action, and Stop has
    // then cleared it.
    if (m_active) Change(ActionPhase::Performed, strongest);
    if (last && !strongest) Change(ActionPhase::Cancelled, last);
}

void InputAction::Stop()
{
    // The state is cleared before the event is raised, so that handlers find the action at rest.
    bool wasActive = std::exchange(m_active, nullptr) != nullptr;
    m_value = Vec2(0.0f);
    if (std::exchange(m_isPressed, false)) m_releasedUpdate = Input::UpdateCount();
    if (wasActive) Change(ActionPhase::Cancelled, nullptr);
}

void InputAction::Change(ActionPhase phase, const InputControl* control)
{
    Event<const ActionContext&>& event = phase == ActionPhase::Started     ? started
                                         : phase == ActionPhase::Performed ? performed
                                                                           : cancelled;
    event.Raise({*this, phase, control, m_value});
}
