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
    /// One press, one push of a stick or one swipe: on the wanted control, or closer to it.
    virtual void PressTowards(const TouchArea& wanted) = 0;
    /// Forgets what has been tried so far.
    virtual void Forget() {}
    /// False where the device has no control for going back.
    virtual bool GoBack() = 0;

    /// Where a click hits the control on the current screen, if possible with that many pixels of margin.
    static std::optional<Vec2> SpotOf(const TouchArea& area, float around = 0.0f);
};

std::unique_ptr<OneDevice> OnlyKeys();
std::unique_ptr<OneDevice> OnlyAGamepad();
std::unique_ptr<OneDevice> OnlyFingers();
