// The clip that a fighter's animation is leaving, and its remaining weight, by which the tables of root motion and of
// bones blend. Belongs to AnimatorControl, which plays the fighter's clips. Times are seconds of that clip.
#pragma once

#include "fight/moves/AnimationData.h"

class ClipBlend
{
public:
    void Begin(Ptr<AnimationData> from, bool isMirrored, float duration);
    void End() { m_from = nullptr; }
    void Step(float seconds);

    /// The old clip; null once the blend is over.
    Ptr<AnimationData> From() const { return m_elapsedBefore < m_duration ? m_from : nullptr; }
    bool IsFromMirrored() const { return m_isFromMirrored; }
    float Time() const { return m_fromStart + m_elapsed; }
    float TimeBefore() const { return m_fromStart + m_elapsedBefore; }
    float Elapsed() const { return m_elapsed; }
    /// The weight of the new clip, from 0 to 1.
    float Weight() const;

    void Describe(Fields& f);

private:
    Ptr<AnimationData> m_from;
    bool m_isFromMirrored = false;
    float m_duration = 0.0f;
    float m_elapsed = 0.0f;
    float m_elapsedBefore = 0.0f; // seconds of the blend that had passed before this step
    float m_fromStart = 0.0f;     // seconds of the old clip that had played when the blend began
};
