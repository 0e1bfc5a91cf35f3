// A player who sees the screen and has a single device: keys, a gamepad or fingers.
#pragma once

#include "engine/base/Math.h"

#include <memory>
#include <optional>

class TouchArea;

class OneDevice
{
public:
    virtual ~OneDevice() = default;
    /// One press, one push of a stick or one swipe, on the wanted control or towards it.
    virtual void PressTowards(const TouchArea& wanted) = 0;
    /// Forgets which ways were tried so far.
    virtual void Forget() {}
    /// False if the device has no way to go back.
    virtual bool GoBack() = 0;

    /// Where a click hits the control on the current screen, if possible with that many pixels of margin.
    static std::optional<Vec2> SpotOf(const TouchArea& area, float around = 0.0f);
};

std::unique_ptr<OneDevice> OnlyKeys();
std::unique_ptr<OneDevice> OnlyAGamepad();
std::unique_ptr<OneDevice> OnlyFingers();
