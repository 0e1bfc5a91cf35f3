/*
 * Matches gestures with the touches they came from and logs a verdict on each touch soon after its
 * finger was lifted. Gesture handlers only collect what they hear; Tick then takes in the
 * pointers, assigns the collected gestures and reports the touches that are due. Touches without a
 * gesture are counted by what lay under them, and the destructor logs the totals.
 */
#include "localmp/diagnosis/LocalMpTouchDiag.h"

#include "determinism/run/DeterminismMode.h"
#include "engine/data/Text.h"
#include "engine/input/Gestures.h"
#include "engine/input/Pointers.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/pointer/UiPointer.h"
#include "fight/engine/KRN.h"
#include "fight/hands/Hands.h"
#include "localmp/session/LocalMpLog.h"

#include <algorithm>
#include <fmt/format.h>

LocalMpTouchDiag::LocalMpTouchDiag()
{
    for (int kind = 0; kind < GestureKindCount; ++kind)
        m_hears.push_back(Gestures::On(static_cast<GestureKind>(kind)).Connect([this, kind](const Gesture& gesture) {
            m_heard.emplace_back(gesture.finger, static_cast<GestureKind>(kind));
        }));
}

LocalMpTouchDiag::~LocalMpTouchDiag()
{
    // Lifted touches that still wait for late gestures are judged now. Fingers that are still down
    // get no verdict, though m_touches includes them.
    for (const Finger& finger : m_fingers)
        if (finger.framesSinceLift >= 0) Report(finger);
    int missed = 0;
    std::vector<std::string> places;
    for (const auto& [where, count] : m_missedBy) {
        missed += count;
        places.push_back(fmt::format("{}x {}", count, where));
    }
    LocalMpLog::Info(
        fmt::format("[LocalMP][touch] {} touches, {} missed: {}", m_touches, missed, Text::Join(places, "; ")));
}

/// Called once a frame: follows the fingers. Some gestures are reported only a frame after the finger was lifted, so
/// touches are judged a little later.
void LocalMpTouchDiag::Tick()
{
    // Pointers come first, so that a touch is already listed when a gesture from the same frame
    // looks for it.
    for (const Pointer& pointer : Pointers::All()) RecordPointer(pointer);
    for (const auto& [finger, kind] : m_heard) RecordGesture(finger, kind);
    m_heard.clear();
    constexpr int lateFrames = 2;
    std::erase_if(m_fingers, [this](Finger& finger) {
        // The count is 0 in the tick of the lift, 1 in the next and 2 in the one after, which
        // reports the touch.
        if (finger.framesSinceLift < 0 || finger.framesSinceLift++ < lateFrames) return false;
        Report(finger);
        return true;
    });
}

static std::string WhatLiesAt(Vec2 position)
{
    // The path loses its spaces so that it stays one word in the log line.
    const SceneObject* object = UiPointer::ObjectAt(position);
    return fmt::format("hands={} ui={}", Hands::Of(KRN::localPlayer).May(Hands::Deed::Tap) ? "on" : "off",
                       object ? Text::Replace(object->Path(), " ", "_") : "none");
}

void LocalMpTouchDiag::RecordPointer(const Pointer& pointer)
{
    // A press is handled before a release, so a tap within one frame is both listed and marked as
    // lifted.
    if (pointer.wasPressed) {
        ++m_touches;
        m_fingers.push_back(
            {pointer.id, DeterminismMode::SinceRoundBegan(), pointer.position, WhatLiesAt(pointer.position)});
    }
    if (!pointer.wasReleased) return;
    // An id can return while an older touch with it still waits; that one's count must not start
    // again.
    for (Finger& finger : m_fingers)
        if (finger.id == pointer.id && finger.framesSinceLift < 0) finger.framesSinceLift = 0;
}

void LocalMpTouchDiag::RecordGesture(int id, GestureKind kind)
{
    // Searches from the back, so that a reused id leads to the newest touch.
    const auto latest =
        std::find_if(m_fingers.rbegin(), m_fingers.rend(), [&](auto& finger) { return finger.id == id; });
    if (latest != m_fingers.rend() && std::ranges::find(latest->gestures, kind) == latest->gestures.end())
        latest->gestures.push_back(kind);
}

void LocalMpTouchDiag::Report(const Finger& finger)
{
    std::vector<std::string> kinds;
    for (const GestureKind kind : finger.gestures) kinds.push_back(EnumText(kind));
    if (kinds.empty()) ++m_missedBy[finger.where];
    LocalMpLog::Info(fmt::format("[LocalMP][touch] R+{} at {:.0f},{:.0f} {} {}", finger.beganAt, finger.position.x,
                                 finger.position.y, kinds.empty() ? "MISSED" : Text::Join(kinds, ","), finger.where));
}
