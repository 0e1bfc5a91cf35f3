#include "engine/input/Touchscreen.h"

#include "engine/scene/Time.h"

#include <glm/geometric.hpp>

namespace {

constexpr double quickTapSeconds = 0.3;
constexpr float samePlacePixels = 60.0f;

}

Touchscreen::Touchscreen(DeviceDescription description, bool isSimulated)
    : InputDevice("Touchscreen", "", std::move(description)), m_isSimulated(isSimulated)
{
    for (int i = 0; i < MaxFingers; ++i) {
        std::string name = "touch" + std::to_string(i);
        int group = NewGroup();
        Finger& finger = m_fingers[static_cast<size_t>(i)];
        finger.position = &AddControl(name + "/position", ControlKind::Position, group);
        finger.press = &AddControl(name + "/press", ControlKind::Button, group);
        finger.touch.finger = i;
    }
}

void Touchscreen::TouchAt(int finger, Vec2 position)
{
    Move(finger, position);
    Report(*m_fingers.at(static_cast<size_t>(finger)).press, {1.0f, 0.0f});
}
void Touchscreen::Move(int finger, Vec2 position)
{
    Report(*m_fingers.at(static_cast<size_t>(finger)).position, position);
}
void Touchscreen::Lift(int finger) { Report(*m_fingers.at(static_cast<size_t>(finger)).press, {0.0f, 0.0f}); }

void Touchscreen::OnUpdateEnds()
{
    m_touches.clear();
    for (Finger& finger : m_fingers) {
        if (!finger.press->IsPressed() && !finger.press->WasReleased()) continue;
        UpdateTouch(finger);
        m_touches.push_back(finger.touch);
    }
}

void Touchscreen::UpdateTouch(Finger& finger)
{
    Touch& touch = finger.touch;
    Vec2 position = finger.position->Vector();
    if (finger.press->WasPressed()) {
        bool isAgain = Time::UnscaledNow() - finger.liftedSeconds <= quickTapSeconds &&
                       glm::distance(position, touch.position) <= samePlacePixels;
        touch.tapCount = isAgain ? touch.tapCount + 1 : 1;
        touch.position = position;
    }
    touch.delta = position - touch.position;
    touch.position = position;
    if (finger.press->WasReleased()) finger.liftedSeconds = Time::UnscaledNow();
    touch.phase = finger.press->WasPressed()    ? TouchPhase::Began
                  : finger.press->WasReleased() ? TouchPhase::Ended
                  : touch.delta == Vec2(0.0f)   ? TouchPhase::Stationary
                                                : TouchPhase::Moved;
}
