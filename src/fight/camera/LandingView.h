// The picture where a body lands: it shakes, and continues to show both fighters.
#pragma once

#include "engine/base/Math.h"

#include <functional>

class Camera;

class LandingView
{
public:
    /// Shakes the picture as a body of this weight bends the mat by so many metres.
    void Begin(float dent, float weight);
    void CountTime(float seconds) { m_seconds += seconds; }
    float SecondsSince() const { return m_seconds; }
    /// By how many metres the camera is too high at the moment.
    float JoltHeight() const;
    /// Keeps the view in which a body has landed if the move's camera cuts to another one without both fighters, or to
    /// one that would end soon. `showsBoth` tells whether they are in the picture of a view with this opening angle.
    /// Returns whether the picture has a cut.
    bool ResistCut(Camera& camera, const std::function<bool(const Mat4&, float)>& showsBoth, bool hasCut);

private:
    // by how many metres the last landing body shakes the camera up and down, and the seconds since it landed; at
    // first, it is as if that were long ago
    float m_jolt = 0.0f, m_seconds = 99.0f;
    // the last view of the move's camera, and whether the picture stays there
    Mat4 m_view{1.0f};
    float m_viewAngle = 0.0f;
    bool m_stays = false;
};
