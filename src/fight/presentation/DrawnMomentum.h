// The weight of a standing body in the drawn picture. The fight sets bodies in motion, and stops them, within a frame
// or two. Here, fighters sink into the knees first, gain speed as fast as their legs can push them, and brake while
// chest and arms swing on. Heavy fighters take longer than light ones, and each class has a manner of its own.
#pragma once

#include "fight/presentation/Limb.h"
#include "items/kinds/eCharacterColors.h"

struct PlayedClip;

class DrawnMomentum
{
public:
    enum class Mover
    {
        Legs,
        Blow,     // a blow has just driven the fighter back
        Opponent, // who holds the fighter, or has thrown the fighter on the mat
    };
    /// Moves the hips after the place at which the fight has them. Call once a frame, before the feet are drawn.
    void Draw(const PlayedClip& own, const SceneObject& opponent, eCharacterColors kind, Mover mover, float seconds);
    /// Lets the body stand where a blow has brought it, and come back later.
    void GoOnFrom(Vec3 way);

private:
    /// The fight drives all bodies back as far. Here, heavy ones go a part of the way, and light ones farther.
    void GoBackByWeight(Vec3 way, float heft);
    /// Brings the body back to where the fight has it, soon if the opponent needs the room. `way`: from there to the
    /// opponent.
    void ComeBack(Vec3 way, Mover mover, bool strikes, float seconds);
    void Follow(const PlayedClip& own, Vec3 goal, Mover mover, float seconds);
    /// Sinks into the knees and leans ahead as the push-off or the braking needs it. `push`: how fast the body gains or
    /// loses speed, in metres a second each second.
    void Brace(const PlayedClip& own, eCharacterColors kind, Vec3 push, float seconds);

    Ref<SceneObject> m_figure, m_hips;
    Vec3 m_before{0.0f};               // the place on the mat at which the fight had the hips in the last frame
    Vec3 m_goal{0.0f};                 // the place that the drawn hips followed in the last frame
    Vec3 m_place{0.0f}, m_speed{0.0f}; // the place at which they are drawn, and their speed in metres a second
    // metres by which the body goes elsewhere than in the fight since the last blow, the speed of this, and the seconds
    // since then
    Vec3 m_ahead{0.0f}, m_returning{0.0f};
    float m_since = 0.0f;
    float m_sunk = 0.0f, m_sinking = 0.0f; // metres by which the hips sink, and the speed of this
    float m_lean = 0.0f, m_leaning = 0.0f; // metres by which the shoulders are ahead of the hips, and the speed of this
};
