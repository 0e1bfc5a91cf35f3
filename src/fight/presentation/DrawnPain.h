// A fighter who has fallen on the mat in the drawn picture. In the clips, the body lies still until the fighter gets
// up. Here, the back arches, one hand goes to it, the heels push against the mat, and the chest heaves.
#pragma once

#include "fight/presentation/Limb.h"

class Clip;
class SceneObject;
struct PlayedClip;

class DrawnPain
{
public:
    /// Finds the joints if the figure is another one than before.
    void BelongTo(SceneObject& figure);
    /// Call in the frame in which the body lands. Attackers who land on purpose feel nothing.
    void Begin(const PlayedClip& own);
    /// Bends the body until the fighter gets up, unless the opponent holds it or lies on it. Call once a frame, before
    /// the body is laid on the mat.
    void Bend(const PlayedClip& own, const PlayedClip& opponent, float seconds);

private:
    bool IsFree(const PlayedClip& opponent) const;
    void Writhe(float share) const;
    void HoldBack(float share) const;

    BodyJoints m_body;
    const Clip* m_clip = nullptr; // the clip in which the body has landed; null if nothing hurts
    size_t m_near = 0;            // the arm and the leg on the viewer's side: 0 for the left ones, 1 for the right ones
    float m_since = 0.0f;         // seconds since the landing
    float m_share = 0.0f;         // how far the pain shows: 0 not at all, 1 completely
};
