// A simulated player who sees the screen and has a single input device: keys, a gamepad or a touch screen.
#pragma once

#include "engine/base/Math.h"

#include <memory>
#include <optional>

class TouchArea;

class OneDevice
{
public:
    virtual ~OneDevice() = default;
    /// Presses once, pushes a stick once or swipes once: on the wanted control, or to come closer to it.
    virtual void PressTowards(const TouchArea& wanted) = 0;
    /// Forgets what has been tried so far.
    virtual void Forget() {}
    /// Goes back to the screen before. Returns false if the device has no control for this.
    virtual bool GoBack() = 0;

    /// A place where a click hits the control on the current screen, if possible with `around` pixels of margin. None
    /// if the control can't be hit.
    static std::optional<Vec2> SpotOf(const TouchArea& area, float around = 0.0f);
};

std::unique_ptr<OneDevice> OnlyKeys();
std::unique_ptr<OneDevice> OnlyAGamepad();
std::unique_ptr<OneDevice> OnlyFingers();
