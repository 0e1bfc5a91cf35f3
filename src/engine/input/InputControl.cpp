#include "engine/input/InputControl.h"

#include "engine/input/Input.h"

#include <glm/geometric.hpp>

namespace {

// A button counts as released only below a lower value, so that a trigger resting near the middle doesn't flutter.
constexpr float pressPoint = 0.5f;
constexpr float releasePoint = 0.4f;

}

float InputControl::Value() const
{
    bool isSingle = m_kind == ControlKind::Button || m_kind == ControlKind::Axis;
    return isSingle ? m_value.x : glm::length(m_value);
}

bool InputControl::WasPressed() const { return m_isPressed && m_pressUpdate == Input::UpdateCount(); }
bool InputControl::WasReleased() const { return !m_isPressed && m_pressUpdate == Input::UpdateCount(); }

void InputControl::Set(Vec2 value)
{
    m_value = value;
    if (m_kind != ControlKind::Button) return;
    bool isPressed = value.x >= (m_isPressed ? releasePoint : pressPoint);
    if (isPressed == m_isPressed) return;
    m_isPressed = isPressed;
    m_pressUpdate = Input::UpdateCount();
    static int64_t s_presses = 0;
    if (isPressed) m_pressNumber = ++s_presses;
}
