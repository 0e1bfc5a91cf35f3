// Mouse and fingers as one list of pointers, in screen pixels from the bottom left.
#pragma once

#include "engine/base/Math.h"

#include <functional>
#include <optional>
#include <vector>

struct Pointer
{
    static constexpr int MouseId = -1;

    int id = 0; // fingers count from 0; the mouse's buttons are -1, -2, -3
    Vec2 position{0.0f};
    Vec2 delta{0.0f}; // movement of the pointer since the last frame
    // Whether the pointer is pressed. Press and release never fall into the same frame, and the position is where they
    // happened.
    bool isDown = false;
    bool wasPressed = false;  // in this frame
    bool wasReleased = false; // in this frame; in the next, the pointer leaves the list, unless it hovers
    bool isLost = false;      // the finger wasn't lifted: its device has gone, or the system has taken the touch
};

namespace Pointers {

/// The pointers that touch or hover this frame.
const std::vector<Pointer>& All();
/// Wheel movement of this frame in notches; y is the ordinary wheel.
Vec2 Wheel();

/// A cursor that replaces the mouse as long as the function that was given to SetMouseStandIn returns one.
struct StandIn
{
    Vec2 position{0.0f};
    bool isDown = false;
};
void SetMouseStandIn(std::function<std::optional<StandIn>()> standIn);

/// Begins to read the devices after each input update.
void Start();

}
