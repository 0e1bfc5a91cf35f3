// Tells taps, holds and swipes apart, for each finger on its own. The mouse's left button is a finger too.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/base/NamedEnum.h"
#include "engine/input/SwipeDirection.h"

#include <functional>

NAMED_ENUM(GestureKind, SimpleTap,
           DoubleTap, // raised in place of the second SimpleTap
           LongTapStart,
           LongTap, // raised in every frame while the finger is held
           LongTapEnd, TouchStart,
           TouchDown, // raised in every frame while the finger is down
           TouchUp,   // raised before the gesture that the touch has completed, such as SimpleTap
           SwipeStart,
           Swipe, // raised in every frame of the swipe
           SwipeEnd)
constexpr int GestureKindCount = 11;

struct Gesture
{
    int finger = 0; // id of the finger's pointer, see Pointer::id
    int fingerCount = 1;
    Vec2 position{0.0f}; // position of the finger in pixels from the screen's bottom left
    Vec2 movement{0.0f}; // movement of the finger since the last frame, in pixels
    // Direction from where the touch began to the finger.
    float angle = 0.0f; // degrees: 0 right, 90 up, 180 left, -90 down
    SwipeDirection direction = SwipeDirection::None;
    float heldSeconds = 0.0f;
    bool isSwipe = false; // set while the touch is a swipe, even in frames in which the finger rests
    bool isLost = false;  // the system has dropped the touch, though no finger was lifted
};

struct GestureSettings
{
    // How far a resting finger may move, in pixels; further counts as a swipe. A fortieth of the screen's height, set
    // again with each window size.
    float stationaryTolerance = 20.0f;
    // how far a swipe may be off one of the eight directions, in degrees; if it is farther off, its direction is Other
    float swipeTolerance = 22.5f;
    float longTapSeconds = 0.25f;
    float doubleTapSeconds = 0.3f; // longest time between the ends of two taps that count as a double tap
};

namespace Gestures {

Event<const Gesture&>& On(GestureKind kind);
GestureSettings& Settings();
/// Touches that begin where the function returns true are ignored: they belong to widgets.
void SetBlocker(std::function<bool(Vec2)> isBlocked);

float AngleOf(Vec2 movement);
SwipeDirection DirectionOf(Vec2 movement);

/// From now on, reads the pointers in each frame and recognises gestures.
void Start();

}
