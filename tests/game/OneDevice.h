// Somebody who sees the screen and has one device only: keys, a gamepad or his fingers.
#pragma once

#include "engine/base/Math.h"

#include <memory>
#include <optional>

class TouchArea;

class OneDevice
{
public:
    virtual ~OneDevice() = default;
    /// One press, one push of a stick or one swipe: on what he wants, or closer to it.
    virtual void PressTowards(const TouchArea& wanted) = 0;
    /// What he has tried so far.
    virtual void Forget() {}
    /// False where his device has nothing for it.
    virtual bool GoBack() = 0;

    /// Where a click finds it on the screen as it is now, if possible with so many pixels to spare.
    static std::optional<Vec2> SpotOf(const TouchArea& area, float around = 0.0f);
};

std::unique_ptr<OneDevice> OnlyKeys();
std::unique_ptr<OneDevice> OnlyAGamepad();
std::unique_ptr<OneDevice> OnlyFingers();
