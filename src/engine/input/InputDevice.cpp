/*
 * Carries reported values into a device's controls. Report only queues an event; when it is
 * applied, the control takes the value, a stick and its parts are brought into agreement, and the
 * derived class is told last. Each control belongs to a group, and a group whose button has
 * changed accepts nothing more while Input::UpdateCount stays the same. Movements add up within an
 * update and start again from zero in the next.
 */
#include "engine/input/InputDevice.h"

#include "engine/base/program/Log.h"
#include "engine/input/Input.h"
#include "engine/scene/Time.h"

#include <glm/geometric.hpp>

#include <algorithm>
#include <array>
#include <utility>

namespace {

/// Kinds of devices (layouts), each with the more general kind from which it derives.
constexpr std::array<std::pair<std::string_view, std::string_view>, 3> parentLayouts{{
    {"DualSenseGamepadHID", "DualShockGamepad"},
    {"DualShockGamepad", "Gamepad"},
    {"SwitchProControllerHID", "Gamepad"},
}};

}

// An empty layout means the root layout. Because m_layout reads m_rootLayout here, the two members
// must stay declared in this order.
InputDevice::InputDevice(std::string rootLayout, std::string layout, DeviceDescription description)
    : m_rootLayout(std::move(rootLayout)), m_layout(layout.empty() ? m_rootLayout : std::move(layout)),
      m_description(std::move(description))
{}

std::string InputDevice::DisplayName() const
{
    return m_description.product.empty() ? m_layout : m_description.product;
}

// Climbs from the device's layout to its parents. For "DualSenseGamepadHID", a question for
// "Gamepad" passes "DualShockGamepad" and succeeds. The root layout matches even if the table
// doesn't lead to it. The table must not contain a cycle, or the loop wouldn't end.
bool InputDevice::HasLayout(std::string_view layout) const
{
    if (layout == m_rootLayout) return true;
    std::string_view at = m_layout;
    while (at != layout) {
        auto parent = std::find_if(parentLayouts.begin(), parentLayouts.end(), [&](auto& p) { return p.first == at; });
        if (parent == parentLayouts.end()) return false;
        at = parent->second;
    }
    return true;
}

InputControl* InputDevice::Find(std::string_view name)
{
    for (InputControl& control : m_controls)
        if (control.Name() == name) return &control;
    return nullptr;
}

void InputDevice::Report(std::string_view control, Vec2 value)
{
    InputControl* found = Find(control);
    ASSERT(found, "the device has no control of that name");
    Report(*found, value);
}
void InputDevice::Report(InputControl& control, Vec2 value) { Input::Queue({this, &control, value}); }

void InputDevice::SetEnabled(bool enabled)
{
    // Setting the same state again raises no event. On disabling, the controls are released first,
    // so that listeners find the device at rest.
    if (std::exchange(m_isEnabled, enabled) == enabled) return;
    if (!enabled) ReleaseAll();
    Input::DeviceChanged().Raise(*this, enabled ? DeviceChange::Enabled : DeviceChange::Disabled);
}

int InputDevice::NewGroup()
{
    // A group's number is its index in this list, and -1 means that none of its buttons has
    // changed yet.
    m_groupUpdates.push_back(-1);
    return static_cast<int>(m_groupUpdates.size()) - 1;
}

InputControl& InputDevice::AddControl(std::string name, ControlKind kind, int group)
{
    return m_controls.emplace_back(*this, std::move(name), kind, group < 0 ? NewGroup() : group);
}

InputControl& InputDevice::AddStick(std::string name)
{
    static constexpr std::array<std::pair<const char*, Vec2>, 4> directions{{
        {"/up", {0.0f, 1.0f}},
        {"/down", {0.0f, -1.0f}},
        {"/left", {-1.0f, 0.0f}},
        {"/right", {1.0f, 0.0f}},
    }};
    InputControl& stick = AddControl(name, ControlKind::Stick);
    // ApplyToStick uses the stored direction both ways: to put the stick together from its parts,
    // and to split the stick's vector into them.
    auto addPart = [&](const char* part, ControlKind kind, Vec2 direction) {
        InputControl& added = AddControl(name + part, kind);
        added.m_stick = &stick;
        added.m_direction = direction;
    };
    for (auto [part, direction] : directions) addPart(part, ControlKind::Button, direction);
    addPart("/x", ControlKind::Axis, {1.0f, 0.0f});
    addPart("/y", ControlKind::Axis, {0.0f, 1.0f});
    return stick;
}

// Events without a control, such as typed characters, belong to no group and are always accepted.
bool InputDevice::Accepts(const InputEvent& event) const
{
    return !event.control || m_groupUpdates[static_cast<size_t>(event.control->m_group)] != Input::UpdateCount();
}

void InputDevice::Apply(const InputEvent& event)
{
    // A worn stick reports its resting position again and again, which doesn't count as use.
    if (!event.control || event.value != event.control->Vector()) m_lastUsedSeconds = Time::UnscaledNow();
    if (event.control) {
        InputControl& control = *event.control;
        bool isMovement = control.Kind() == ControlKind::Movement;
        // Two movements of (2, 0) and (1, 1) in one update give (3, 1); other controls take the
        // latest value.
        control.Set(isMovement ? control.Vector() + event.value : event.value);
        // Only a press or release of the reported control closes its group. Parts of a stick that
        // change along with it leave theirs open.
        if (control.WasPressed() || control.WasReleased())
            m_groupUpdates[static_cast<size_t>(control.m_group)] = Input::UpdateCount();
        ApplyToStick(control);
    }
    OnEvent(event);
}

// Moves the stick when one of its directions was reported, and the directions when the stick was: gamepads may report
// either.
void InputDevice::ApplyToStick(InputControl& control)
{
    InputControl* stick = control.m_stick ? control.m_stick : &control;
    if (control.m_stick) {
        // Only parts of the reported kind count, or buttons and axes would both add the same push.
        // "up" and "right" give (1, 1), which is shortened to about (0.71, 0.71); "up" and "down"
        // cancel out.
        Vec2 sum{0.0f};
        for (const InputControl& part : m_controls)
            if (part.m_stick == stick && part.Kind() == control.Kind()) sum += part.m_direction * part.m_value.x;
        stick->Set(glm::length(sum) > 1.0f ? glm::normalize(sum) : sum);
    }
    for (InputControl& part : m_controls) {
        // Parts of the reported kind are the source and keep their values: with "up" and "right"
        // held, both stay at 1 instead of dropping to 0.71.
        if (part.m_stick != stick || (control.m_stick && part.Kind() == control.Kind())) continue;
        // A stick at (0.6, -0.8) gives "right" 0.6, "down" 0.8, "up" and "left" 0, "x" 0.6 and "y"
        // -0.8.
        float along = glm::dot(stick->m_value, part.m_direction);
        part.Set({part.Kind() == ControlKind::Button ? std::max(along, 0.0f) : along, 0.0f});
    }
}

void InputDevice::BeginUpdate()
{
    for (InputControl& control : m_controls)
        if (control.Kind() == ControlKind::Movement) control.Set(Vec2(0.0f));
    OnUpdateBegins();
}

// Takes effect at once instead of going through the queue. Positions stay, since zero would be a
// real place on the screen.
void InputDevice::ReleaseAll()
{
    for (InputControl& control : m_controls)
        if (control.Kind() != ControlKind::Position) control.Set(Vec2(0.0f));
}
