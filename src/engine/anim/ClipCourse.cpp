/*
 * Turns a running time into a place in the clip, and a step between two times into root movement
 * and passed events. The whole part of a looping time is its round, the rest its place in the
 * round. MoveOn gives the new time, and the caller hands the old and the new one to Travel and
 * CollectEvents. The events gather in the caller's list until FirePassedEvents calls them.
 */
#include "engine/anim/ClipCourse.h"

#include "engine/base/program/Guarded.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <cmath>

// The time is added up from many short frames, so a rounding error may keep it just before the clip's end. Events at
// the end must still happen.
constexpr float endTolerance = 1e-4f;

float ClipCourse::MoveOn(float time, float seconds) const
{
    // A clip without length is at its end at once; this also avoids a division by 0.
    if (m_clip.Length() <= 0.0f) return 1.0f;
    time += seconds / m_clip.Length();
    if (IsLooping()) return time;
    return time > 1.0f - endTolerance ? 1.0f : std::max(time, 0.0f);
}

// Rounds down, also below 0: the time -0.25 is in round -1, at place 0.75.
int ClipCourse::RoundOf(float time) const { return IsLooping() ? static_cast<int>(std::floor(time)) : 0; }

bool ClipCourse::IsBackwards(int round) const
{
    // Tests for "not 0" because the remainder of a negative odd round is -1.
    return m_isReversed != (m_mode == WrapMode::PingPong && round % 2 != 0);
}

float ClipCourse::PlaceAt(float time) const
{
    int round = RoundOf(time);
    float place = std::clamp(time - static_cast<float>(round), 0.0f, 1.0f);
    return IsBackwards(round) ? 1.0f - place : place;
}

static Pose Then(const Pose& first, const Pose& second)
{
    return {first.position + first.rotation * second.position, first.rotation * second.rotation, Vec3(1.0f)};
}
static Pose Back(const Pose& way)
{
    Quat back = glm::conjugate(way.rotation);
    return {back * -way.position, back, Vec3(1.0f)};
}

Pose ClipCourse::Travel(float before, float after) const
{
    const ClipTracks& tracks = m_clip.Tracks();
    if (tracks.root < 0 || before == after) return {};
    // A ping-pong clip takes back in one round what it moved in the last, so the two places are
    // enough.
    int rounds = m_mode == WrapMode::PingPong ? 0 : RoundOf(after) - RoundOf(before);
    bool isForward = (rounds > 0) != m_isReversed;
    // Goes back to the clip's start, adds the whole clip for each border crossed, then goes to the
    // new place. If the root walks 4 m straight ahead, a loop's step from 0.75 to 1.25 gives -3 +
    // 4 + 1 = 2 m.
    Pose travel = Back(tracks.Travel(PlaceAt(before)));
    for (int i = 0; i < std::abs(rounds); ++i)
        travel = Then(travel, isForward ? tracks.Travel(1.0f) : Back(tracks.Travel(1.0f)));
    return Then(travel, tracks.Travel(PlaceAt(after)));
}

void ClipCourse::CollectEvents(float before, float after, std::vector<PassedEvent>& into) const
{
    const ClipEvents& events = *m_clip.Events();
    if (events.empty() || after <= before) return;
    for (int round = RoundOf(before); round <= RoundOf(after); ++round) {
        bool isBackwards = IsBackwards(round);
        for (size_t i = 0; i < events.size(); ++i) {
            size_t index = isBackwards ? events.size() - 1 - i : i;
            float place = std::clamp(events[index].time / std::max(m_clip.Length(), 1e-6f), 0.0f, 1.0f);
            float time = static_cast<float>(round) + (isBackwards ? 1.0f - place : place);
            // An event at the very end of a loop's round belongs to that round, not to the next.
            bool isAtEnd = time == static_cast<float>(round + 1);
            // Except at a round's end, an event exactly at `after` waits for the next step, which
            // begins there, so that it isn't passed twice.
            bool isPassed = isAtEnd ? before < time && time <= after : before <= time && time < after;
            if (isPassed) into.push_back({m_clip.Events(), index, (time - before) / (after - before)});
        }
    }
}

void FirePassedEvents(SceneObject& firing, std::vector<PassedEvent>& events)
{
    if (events.empty()) return;
    // Takes the events out before the first call, so that nothing below touches the caller's list
    // again.
    std::vector<PassedEvent> passed = std::exchange(events, {});
    // Several clips may have added to the list one after the other; sorting puts their events in
    // the order of the step.
    std::stable_sort(passed.begin(), passed.end(), [](const auto& a, const auto& b) { return a.when < b.when; });
    Ref<SceneObject> object = firing;
    for (const PassedEvent& event : passed) {
        if (!object) return;
        const ClipEvent& called = (*event.events)[event.index];
        Guarded([&] { object->Send(called.function, called.argument); },
                [&] { return "in the animation event " + called.function; });
    }
}
