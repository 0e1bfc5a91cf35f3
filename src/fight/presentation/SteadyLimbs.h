// The last correction of a drawn fighter's arms and legs. Several classes lead hands and feet to where they belong, and
// each of them may find another place, or another side for the elbow or the knee, from one frame to the next. Here,
// hand and foot gain speed on their way to the new place, as muscles would move them, and the middle joint swings round
// to its new side. Heads and hands gain speed in the same way when they turn.
#pragma once

#include "fight/presentation/Limb.h"

#include <array>

struct Lunge;
struct PlayedClip;

class SteadyLimbs
{
public:
    /// Finds the limbs if the figure is another one than before.
    void BelongTo(SceneObject& figure);
    /// Call once a frame, after everything else has moved the limbs. `own` tells which limbs strike: these arrive when
    /// the fight says so. A head that the `opponent` strikes gives way faster.
    void Bend(const PlayedClip& own, const Lunge& opponent, float seconds);

private:
    struct Pace // how a hand or foot moves at most, except for blows
    {
        float sudden;  // how many times as fast as in the last frame
        float fastest; // metres a second
    };
    // clips for two are as quick as throws and kicks need them
    static constexpr Pace alone{2.0f, 9.0f}, together{2.3f, 30.0f};
    static constexpr float slowest = 2.7f; // metres a second that every joint may move at once
    /// How a head or hand turns: it gains speed, too.
    struct Turn
    {
        Quat drawn{1.0f, 0.0f, 0.0f, 0.0f}; // how it was last drawn
        float speed = 0.0f;                 // radians a second

        /// Returns how to draw it. `atOnce`: radians a second that it may turn from one frame to the next.
        Quat Follow(Quat now, float atOnce, bool mayLeap, float seconds);
    };
    /// How a bone of a limb is twisted about its own length. It may find another twist whenever the limb is straight.
    struct Twist
    {
        Quat drawn{1.0f, 0.0f, 0.0f, 0.0f}; // the bone as last drawn, relative to the trunk
        Vec3 along{0.0f};                   // its direction then; zero before that
        float speed = 0.0f;                 // radians a second

        /// Twists the bone gradually. The joint `next`, at its end, stays as it is.
        void Follow(SceneObject& bone, SceneObject& next, Quat trunk, bool mayLeap, float seconds);
    };
    struct Steady
    {
        Limb limb;
        bool isHand = false;
        Vec3 middle{0.0f}; // the middle joint as last drawn, relative to the shoulder or hip; zero before that
        Vec3 place{0.0f};  // the limb's end as last drawn
        Vec3 behind{0.0f}; // the way from where the limb's end belongs to `place`
        // metres from the middle joint to the straight line between the limb's ends, negative before the first frame;
        // and metres a second by which this grows
        float bent = -1.0f, straightening = 0.0f;
        float speed = 0.0f;   // metres a second by which the limb's end moves
        float turning = 0.0f; // radians a second by which the middle joint swings round the line between the ends
        Turn palm;            // of a hand, relative to the trunk
        Twist upper, lower;

        /// Draws a leap of the limb's end as a quick move, unless the limb may leap. `way`: how far the hips have
        /// moved.
        void Lead(Vec3 way, bool mayLeap, const Pace& pace, float seconds);
        /// A limb that becomes straight moves its middle joint far in a moment. Here, the end comes a little short for
        /// some frames instead.
        void Straighten(bool mayLeap, float seconds);
        void Bend(float seconds);
        void TurnHand(bool mayLeap, float seconds);
    };
    /// While the game is paused, the limbs and the head stay as they were drawn last.
    void StayAsDrawn();

    Ref<SceneObject> m_figure, m_hips, m_head;
    Turn m_facing;      // of the head
    Vec3 m_place{0.0f}; // the hips as last drawn
    std::array<Steady, 4> m_limbs;
};
