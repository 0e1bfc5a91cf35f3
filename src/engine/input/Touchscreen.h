// A screen with fingers on it. Each finger has two controls: "touch0/position" and "touch0/press" for the first.
#pragma once

#include "engine/input/InputDevice.h"

#include <array>
#include <vector>

enum class TouchPhase : int
{
    Began,
    Moved,
    Stationary,
    Ended
};

struct Touch
{
    int finger = 0;
    Vec2 position{0.0f};
    Vec2 delta{0.0f}; // movement of the finger since the last update
    int tapCount = 1; // 2 for the second of two quick taps at the same position
    TouchPhase phase = TouchPhase::Began;
};

class Touchscreen : public InputDevice
{
public:
    static constexpr int MaxFingers = 10;

    explicit Touchscreen(DeviceDescription description = {}, bool isSimulated = false);

    /// Whether the mouse's left button plays this screen's finger.
    bool IsSimulated() const { return m_isSimulated; }
    /// The touches on the screen, and those lifted in this update.
    const std::vector<Touch>& Touches() const { return m_touches; }
    /// The controls of the first finger.
    const InputControl& Press() const { return *m_fingers[0].press; }
    Vec2 Position() const { return m_fingers[0].position->Vector(); }

    // These functions report what fingers do. SystemDevices and tests call them.
    void TouchAt(int finger, Vec2 position);
    void Move(int finger, Vec2 position);
    void Lift(int finger);

protected:
    void OnUpdateEnds() override;

private:
    struct Finger
    {
        InputControl* position = nullptr;
        InputControl* press = nullptr;
        Touch touch;
        double liftedSeconds = -1.0;
    };
    void UpdateTouch(Finger& finger);

    std::array<Finger, MaxFingers> m_fingers;
    std::vector<Touch> m_touches;
    bool m_isSimulated;
};
