/*
 * Queues the mouse's position, buttons and wheel as reports, and derives "delta" from the position
 * whenever a new one is applied.
 */
#include "engine/input/Mouse.h"

#include "engine/input/Input.h"

Mouse::Mouse(DeviceDescription description)
    : InputDevice("Mouse", "", std::move(description)), m_hand(NewGroup()),
      m_position(AddControl("position", ControlKind::Position, m_hand)),
      m_delta(AddControl("delta", ControlKind::Movement)), m_scroll(AddControl("scroll", ControlKind::Movement)),
      m_buttons{&AddControl("leftButton", ControlKind::Button, m_hand),
                &AddControl("rightButton", ControlKind::Button, m_hand),
                &AddControl("middleButton", ControlKind::Button, m_hand)}
{}

void Mouse::MoveTo(Vec2 position) { Report(m_position, position); }
void Mouse::Press(MouseButton button) { Report(*m_buttons[static_cast<int>(button)], {1.0f, 0.0f}); }
void Mouse::Release(MouseButton button) { Report(*m_buttons[static_cast<int>(button)], {0.0f, 0.0f}); }
void Mouse::Turn(Vec2 notches) { Report(m_scroll, notches); }

void Mouse::OnUpdateBegins() { m_lastPosition = Position(); }

void Mouse::OnEvent(const InputEvent& event)
{
    if (event.control != &m_position) return;
    // The first known position has nothing to be compared with, so it gives a delta of zero
    // instead of a jump from the corner.
    if (!std::exchange(m_hasMoved, true)) m_lastPosition = Position();
    // Measured from the start of the update: from x = 10, moves to 12 and then 15 give 5.
    SetNow(m_delta, Position() - m_lastPosition);
}
