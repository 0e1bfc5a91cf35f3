// The mouse: controls "position", "delta", "scroll" (in notches), "leftButton", "rightButton" and "middleButton".
#pragma once

#include "engine/input/InputDevice.h"

enum class MouseButton : int
{
    Left,
    Right,
    Middle
};

class Mouse : public InputDevice
{
public:
    explicit Mouse(DeviceDescription description = {});

    /// The cursor's position in pixels from the screen's bottom left.
    Vec2 Position() const { return m_position.Vector(); }
    Vec2 Delta() const { return m_delta.Vector(); }
    Vec2 Scroll() const { return m_scroll.Vector(); }
    const InputControl& Button(MouseButton button) const { return *m_buttons[static_cast<int>(button)]; }

    // These functions report what happens to the mouse. SystemDevices and tests call them.
    void MoveTo(Vec2 position);
    void Press(MouseButton button = MouseButton::Left);
    void Release(MouseButton button = MouseButton::Left);
    void Turn(Vec2 notches);

protected:
    void OnUpdateBegins() override;
    void OnEvent(const InputEvent& event) override;

private:
    // The number of the group to which the position and the buttons belong. After a press, the position stays the same
    // until the next update, so that the press is seen where it happened.
    int m_hand;
    InputControl& m_position;
    InputControl& m_delta;
    InputControl& m_scroll;
    InputControl* m_buttons[3];
    Vec2 m_lastPosition{0.0f};
    bool m_hasMoved = false; // false while the mouse's position is still unknown
};
