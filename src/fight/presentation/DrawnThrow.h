// A thrown fighter in the drawn picture. Clips are made with stiff bodies; here, limbs and neck hang down while an
// opponent carries the body, and kick, trail behind while it falls, and whip when it lands.
#pragma once

#include "engine/base/Math.h"
#include "engine/base/Ref.h"
#include "fight/presentation/DrawnFall.h"
#include "fight/presentation/Limb.h"

#include <vector>

class SceneObject;
struct PlayedClip;

class DrawnThrow
{
public:
    /// Finds the limbs if the figure is another one than before.
    void BelongTo(SceneObject& figure);
    /// Lets the limbs and the neck of a thrown fighter hang, trail behind and whip. Call once a frame, after the two
    /// fighters have been brought in touch.
    void Bend(const PlayedClip& own, const PlayedClip& opponent, float seconds);
    /// Moves an attacker who lies on the falling victim along with that body. Call it before `Bend`.
    void ComeDownWith(const DrawnThrow& victim, const PlayedClip& own) const;
    /// Whether the body has fallen on the mat in this frame.
    bool HasLanded() const { return m_fall.HasLanded(); }

private:
    enum class Part
    {
        Apart,
        Carried,
        Falling,
        Landed
    };
    struct Loose // a hand, a foot or the head, as if it hung on a spring
    {
        enum class Kind
        {
            Arm,
            Leg,
            Neck
        };
        Kind kind;
        Limb limb;
        Vec3 place{0.0f}, speed{0.0f};
        bool isMoving = false;
        float free = 0.0f; // how far the limb swings: 0 not at all, since it is tense or held; 1 completely

        Vec3 Still() const;
        void Swing(Vec3 still, float seconds);
        void MoveTo(Vec3 wanted) const;
    };
    void Follow(float carried, bool isFalling, float seconds);
    void Drop(float fallen) const;
    void Sink(float heft, float seconds);
    /// Returns where the end of a limb (a hand, a foot or the head) hangs while the opponent carries the body. `still`
    /// is its place in the clip. Both are places in the scene.
    Vec3 Hanging(const Loose& loose, Vec3 still, const SceneObject& carrier) const;
    /// How far a hand or foot of a carried fighter is from there now, because the fighter struggles.
    Vec3 Kick(const Loose& loose) const;
    /// How far a hand or foot still has to fall when the trunk has landed. The fight holds the clip in that moment.
    Vec3 Slap(const Loose& loose, Vec3 still) const;

    Ref<SceneObject> m_figure, m_hips, m_chest;
    std::vector<Loose> m_loose;
    DrawnFall m_fall;
    Vec3 m_way{0.0f}; // from where the hips were before the last call of `Bend`
    Part m_part = Part::Apart;
    // how loosely the limbs hang: at 0, they move exactly as in the clip; at 1, they hang down completely
    float m_limp = 0.0f, m_loosest = 0.0f; // m_loosest: how loose they become in this fall
    float m_height = 0.0f;                 // height of the hips in metres when the fall began
    float m_sunk = 0.0f;       // how far a heavy body has sunk in the air: 0 not at all, 1 as far as it does
    float m_since = 0.0f;      // seconds since the landing
    float m_lifted = 0.0f;     // seconds since the opponent has lifted the body
    float m_struggling = 0.0f; // seconds since the lift, or since the last blow after it, from which the fighter tires
};
