// One button, stick or axis of an input device, which owns it.
#pragma once

#include "engine/base/Math.h"

#include <string>

class InputDevice;

enum class ControlKind : int
{
    Button,   // 0 to 1, pressed from the middle on
    Axis,     // -1 to 1
    Stick,    // two axes, as a vector that is never longer than 1
    Position, // on the screen, in pixels
    Movement, // the sum of all movements during this update
};

class InputControl
{
public:
    InputControl(InputDevice& device, std::string name, ControlKind kind, int group)
        : m_device(device), m_name(std::move(name)), m_kind(kind), m_group(group)
    {}

    InputDevice& Device() const { return m_device; }
    /// The control's name within its device, such as "buttonSouth" or "dpad/up".
    const std::string& Name() const { return m_name; }
    ControlKind Kind() const { return m_kind; }

    /// The control's value; for a control with two axes, the length of their vector.
    float Value() const;
    Vec2 Vector() const { return m_value; }
    bool IsPressed() const { return m_isPressed; }
    // Whether the control was pressed in this update. A button changes at most once per update, so that even a quick
    // tap is seen once per frame.
    bool WasPressed() const;
    bool WasReleased() const;
    /// Grows with every press, so that presses can be compared by time.
    int64_t PressNumber() const { return m_pressNumber; }

private:
    friend class InputDevice;
    void Set(Vec2 value);

    InputDevice& m_device;
    std::string m_name;
    ControlKind m_kind;
    int m_group;
    Vec2 m_value{0.0f}; // the control's value; buttons and axes only use x
    bool m_isPressed = false;
    int m_pressUpdate = -1; // number of the update in which the control was last pressed or released
    int64_t m_pressNumber = 0;
    InputControl* m_stick = nullptr;
    Vec2 m_direction{0.0f}; // for "up", "down", "left" and "right": their direction on the stick
};
