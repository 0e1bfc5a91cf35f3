// How a clip is run through: looping, holding its end, backwards. Times are counted in lengths of the clip, and a loop
// doesn't set them back to 0: in the middle of its third round, the time is 2.5.
#pragma once

#include "engine/anim/Clip.h"

/// An event of a clip that was reached in the last step, and when in that step: from 0 (its start) to 1.
struct PassedEvent
{
    std::shared_ptr<const ClipEvents> events;
    size_t index = 0;
    float when = 0.0f;
};

/// Calls the events' functions by name on the object's components, and empties the list. Handlers may destroy the
/// object or the list's owner.
void FirePassedEvents(SceneObject& object, std::vector<PassedEvent>& events);

class ClipCourse
{
public:
    ClipCourse(const Clip& clip, WrapMode mode, bool isReversed = false)
        : m_clip(clip), m_mode(mode), m_isReversed(isReversed)
    {}

    WrapMode Mode() const { return m_mode; }
    bool IsLooping() const { return m_mode == WrapMode::Loop || m_mode == WrapMode::PingPong; }

    float MoveOn(float time, float seconds) const;
    /// The place in the clip at `time`: 0 is its beginning, 1 its end.
    float PlaceAt(float time) const;
    /// How far the root moves between the two times, relative to where it was.
    Pose Travel(float before, float after) const;
    void CollectEvents(float before, float after, std::vector<PassedEvent>& into) const;

private:
    int RoundOf(float time) const;
    bool IsBackwards(int round) const;

    const Clip& m_clip;
    WrapMode m_mode;
    bool m_isReversed;
};
