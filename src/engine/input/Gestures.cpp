/*
 * Follows each touching pointer from its press to its release and tells listeners which gesture it
 * makes. After an input update, UpdateAll collects the pointers, and UpdateForPointer begins or
 * finds the finger's track and refreshes its Gesture. Recognise then turns the touch into a long
 * tap or a swipe, or Finish raises its end. Tracks, settings, events and the last tap live in one
 * shared State. Nothing is recognised until Start has connected to the input updates.
 */
#include "engine/input/Gestures.h"

#include "engine/input/Input.h"
#include "engine/input/Pointers.h"
#include "engine/render/Screen.h"
#include "engine/scene/Time.h"

#include <glm/geometric.hpp>

#include <algorithm>
#include <array>
#include <cmath>

namespace Gestures {
namespace {

struct FingerTrack
{
    enum class Kind
    {
        Touch, // the finger touches the screen, and no gesture was recognised yet
        LongTap,
        Swipe
    };

    Gesture gesture;
    Vec2 start{0.0f};
    // Moves forward only: from Touch to LongTap or Swipe, and from LongTap to Swipe. A swipe stays
    // one even if the finger returns to its start.
    Kind kind = Kind::Touch;
};

struct State
{
    std::array<Event<const Gesture&>, GestureKindCount> events;
    GestureSettings settings;
    std::function<bool(Vec2)> isBlocked;
    std::vector<FingerTrack> fingers;
    double lastTapSeconds = -1.0; // time of the last tap; below 0: the next tap counts as a first one
    Vec2 lastTapPosition{0.0f};
    Connection afterUpdate, sizeChanged;
};
State& Get()
{
    static State* state = new State;
    return *state;
}

void Raise(GestureKind kind, const FingerTrack& finger) { Gestures::On(kind).Raise(finger.gesture); }

void UpdateGesture(FingerTrack& finger, const Pointer& pointer, int fingerCount)
{
    Gesture& gesture = finger.gesture;
    gesture.finger = pointer.id;
    gesture.fingerCount = fingerCount;
    // Needs the last frame's position, so it comes before the next line overwrites it. A new track
    // has none yet, and the difference would be a jump from (0, 0).
    gesture.movement = pointer.wasPressed ? Vec2(0.0f) : pointer.position - gesture.position;
    gesture.position = pointer.position;
    gesture.isLost = pointer.isLost;
    gesture.angle = Gestures::AngleOf(gesture.position - finger.start);
    gesture.direction = Gestures::DirectionOf(gesture.position - finger.start);
    if (!pointer.wasPressed) gesture.heldSeconds += Time::UnscaledDelta();
}

void Recognise(FingerTrack& finger)
{
    const GestureSettings& settings = Get().settings;
    bool hasStrayed = glm::distance(finger.gesture.position, finger.start) > settings.stationaryTolerance;
    // Distance goes before time: with a tolerance of 20, a finger 25 pixels from its start is a
    // swipe however long it was held.
    if (finger.kind != FingerTrack::Kind::Swipe && hasStrayed) {
        bool wasLongTap = std::exchange(finger.kind, FingerTrack::Kind::Swipe) == FingerTrack::Kind::LongTap;
        finger.gesture.isSwipe = true;
        Raise(GestureKind::SwipeStart, finger);
        Raise(GestureKind::Swipe, finger);
        // Raised at the end of the hold, so that listeners can tell a long tap from a short hold.
        if (wasLongTap) Raise(GestureKind::LongTapEnd, finger);
    } else if (finger.kind == FingerTrack::Kind::Swipe) {
        Raise(GestureKind::Swipe, finger);
    } else if (finger.kind == FingerTrack::Kind::LongTap) {
        Raise(GestureKind::LongTap, finger);
    } else if (finger.gesture.heldSeconds >= settings.longTapSeconds) {
        finger.kind = FingerTrack::Kind::LongTap;
        Raise(GestureKind::LongTapStart, finger);
        Raise(GestureKind::LongTap, finger);
    }
}

void FinishTap(const FingerTrack& finger)
{
    State& state = Get();
    const GestureSettings& settings = state.settings;
    // With a tolerance of 20 and a limit of 0.3 seconds, a tap that ends 0.2 seconds after the
    // last one and 50 pixels from it is a second one, as up to 60 pixels are allowed.
    bool isSecond =
        state.lastTapSeconds >= 0.0 && Time::UnscaledNow() - state.lastTapSeconds <= settings.doubleTapSeconds &&
        glm::distance(finger.gesture.position, state.lastTapPosition) <= 3.0f * settings.stationaryTolerance;
    // A double tap uses up both taps: of three quick ones, the third is a simple tap again. Stored
    // before the event is raised, since a handler may run another frame.
    state.lastTapSeconds = isSecond ? -1.0 : Time::UnscaledNow();
    state.lastTapPosition = finger.gesture.position;
    Raise(isSecond ? GestureKind::DoubleTap : GestureKind::SimpleTap, finger);
}

/// Raises the end of the finger's gesture. A touch that the system has dropped completes no tap.
void Finish(FingerTrack& finger)
{
    bool isSwipe = glm::distance(finger.gesture.position, finger.start) > Get().settings.stationaryTolerance;
    // recognises a swipe that began and ended in one frame
    if (isSwipe && finger.kind != FingerTrack::Kind::Swipe) Recognise(finger);
    Raise(GestureKind::TouchUp, finger);
    switch (finger.kind) {
    case FingerTrack::Kind::Touch:
        if (!finger.gesture.isLost) FinishTap(finger);
        break;
    case FingerTrack::Kind::LongTap:
        Raise(GestureKind::LongTapEnd, finger);
        break;
    case FingerTrack::Kind::Swipe:
        Raise(GestureKind::SwipeEnd, finger);
        break;
    }
}

void UpdateForPointer(const Pointer& pointer, int fingerCount)
{
    State& state = Get();
    auto isSame = [&](const FingerTrack& finger) { return finger.gesture.finger == pointer.id; };
    if (pointer.wasPressed) {
        // A press begins a new track even if an old one with this id is left. The old one goes
        // before the blocker is asked, or a blocked touch would carry on its gesture.
        std::erase_if(state.fingers, isSame);
        if (state.isBlocked && state.isBlocked(pointer.position)) return;
        state.fingers.push_back({.gesture = {.finger = pointer.id}, .start = pointer.position});
    }
    auto found = std::find_if(state.fingers.begin(), state.fingers.end(), isSame);
    if (found == state.fingers.end()) return;

    FingerTrack finger = *found; // copied, since handlers may do anything, even run another frame
    UpdateGesture(finger, pointer, fingerCount);
    if (pointer.wasPressed) Raise(GestureKind::TouchStart, finger);
    if (pointer.isDown) {
        Raise(GestureKind::TouchDown, finger);
        Recognise(finger);
    } else {
        Finish(finger);
    }

    // Searched anew, since handlers may have changed the list and made the old iterator invalid.
    found = std::find_if(state.fingers.begin(), state.fingers.end(), isSame);
    if (found == state.fingers.end()) return;
    if (pointer.isDown)
        *found = finger;
    else
        state.fingers.erase(found);
}

void UpdateAll()
{
    // Collected first, so that the finger count is known before the first event is raised. It
    // includes blocked fingers and those lifted in this frame.
    std::vector<Pointer> touching;
    for (const Pointer& pointer : Pointers::All())
        if (pointer.id >= Pointer::MouseId && (pointer.isDown || pointer.wasReleased)) touching.push_back(pointer);
    for (const Pointer& pointer : touching) UpdateForPointer(pointer, static_cast<int>(touching.size()));
}

}
}

Event<const Gesture&>& Gestures::On(GestureKind kind) { return Get().events[static_cast<size_t>(kind)]; }
GestureSettings& Gestures::Settings() { return Get().settings; }
void Gestures::SetBlocker(std::function<bool(Vec2)> isBlocked) { Get().isBlocked = std::move(isBlocked); }

float Gestures::AngleOf(Vec2 movement)
{
    float angle = Degrees(std::atan2(movement.y, movement.x));
    return angle == -180.0f ? 180.0f : angle; // for a negative zero as y, atan2 returns -180 instead of 180
}

SwipeDirection Gestures::DirectionOf(Vec2 movement)
{
    using enum SwipeDirection;
    static constexpr std::array eighths{Right, UpRight, Up, UpLeft, Left, DownLeft, Down, DownRight};
    if (movement == Vec2(0.0f)) return None;
    float angle = AngleOf(movement);
    // Gives -4 to 4, which the last line wraps to an index: -100 degrees rounds to -2, is 10
    // degrees off, and becomes 6, Down. Both 180 and -179 end at 4, Left.
    int eighth = static_cast<int>(std::lround(angle / 45.0f));
    if (std::abs(angle - static_cast<float>(eighth) * 45.0f) > Settings().swipeTolerance) return Other;
    return eighths[static_cast<size_t>((eighth + 8) % 8)];
}

void Gestures::Start()
{
    // A height of 1080 gives 27 pixels. A tolerance set through Settings lasts only until the next
    // change of size.
    const auto fit = [] { Settings().stationaryTolerance = static_cast<float>(Screen::Height()) / 40.0f; };
    fit();
    Get().sizeChanged = Screen::SizeChanged().Connect(fit);
    Get().afterUpdate = Input::AfterUpdate().Connect(UpdateAll);
}
