// How a fighter is worn down before a special in the drawn picture: the body sinks a little further with each blow, and
// stays there until the opponent pulls it up or lifts it. In the clips, each blow ends with the same dazed pose, so
// that the body would come up again after each.
#pragma once

#include "fight/presentation/Holds.h"

class DrawnSlump
{
public:
    /// Lets the body stay as low as it has been since the fighter `isWornDown`. Call once a frame, after the clips and
    /// everything else that lets the fighter sink, and before the opponent's hands and blows are led to the body.
    void Draw(const PlayedClip& own, bool isWornDown, float seconds);
    /// Brings the weight of a body that is kept down over its feet, which may be on their way after it. Otherwise, a
    /// fighter who staggers back would sit in the air. Call once the feet are drawn.
    void KeepBalance(float seconds);
    /// Lets a blow drive the body lower, by and by.
    void TakeBlow();

private:
    void Begin();
    void Sink(const PlayedClip& own, float hips, float head, float seconds);
    void KeepHipsDown(float above) const;
    float BendFor(float height) const;
    void Bend() const;
    float Lean() const;

    BodyJoints m_body;
    float m_share = 0.0f;                  // how far the body is kept down: 0 not at all, 1 completely
    float m_hips = 0.0f, m_head = 0.0f;    // how high they may be above the mat, in metres
    float m_over = 0.0f, m_coming = 0.0f;  // metres that the body has come forwards over the feet, and its speed
    float m_due = 0.0f;                    // metres by which the last blows have yet to drive the body lower
    float m_bend = 0.0f, m_bending = 0.0f; // how far the trunk is bent for the head's height, in radians, and its speed
};
