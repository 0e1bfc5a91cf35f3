// How two fighters wait for an opening in the drawn picture: they shift their weight, step in and out, circle a little,
// feint, and shrink back from each other's feints. Each wrestler does so in a manner of their own. DrawnFeet lets the
// feet follow.
#pragma once

#include "engine/base/Math.h"
#include "engine/base/Ref.h"
#include "fight/presentation/Limb.h"

#include <array>

class ControlsScript;

class DrawnWait
{
public:
    /// How a wrestler waits.
    struct Manner
    {
        float pace;     // 1 for an average wrestler; with more, steps and feints come sooner, and are faster
        float sway;     // metres that the hips move from foot to foot
        float step;     // metres that the wrestler steps in and out
        float feinting; // how likely a step ends with a feint, from 0 to 1
        float diving;   // how likely a feint goes for the legs, from 0 to 1
    };
    static Manner MannerOf(const ControlsScript& fighter);

    struct Fighter
    {
        SceneObject& figure;
        Manner manner;
        bool isWaiting;
        bool isThreatened; // the opponent strikes at the fighter, who has done nothing yet
    };
    /// Moves the fighters who wait. Others return to where the fight has them, within a few frames. Call once a frame,
    /// before the feet are drawn.
    void Draw(const std::array<Fighter, 2>& fighters, float seconds);

private:
    struct Gesture
    {
        float since = 9.0f; // seconds since its beginning
        /// Begins after so many seconds, unless the last one isn't over. Returns whether it will.
        bool Begin(float delay);
        /// How far the body has gone into the gesture: from 0 to 1, and back again.
        float Size() const;
    };
    class Waiter
    {
    public:
        /// Finds the joints if the figure is another one than before.
        void BelongTo(SceneObject& figure);
        /// Decides what to do next. Returns true if the fighter feints. `room`: metres to the nearest place at which
        /// the opponent can stand.
        bool Decide(const Fighter& own, float room, float seconds);
        /// Whether the opponent has just begun to strike.
        bool IsFirstThreatened(const Fighter& own);
        /// Shrinks back from a feint or a strike.
        void Answer();
        /// Moves the body. `circled` is the way on which the two go round each other, `angle` the turn about y.
        void Move(const Fighter& own, Vec3 circled, float angle, float seconds);
        void WatchHeadOf(const Waiter& opponent, float seconds);

    private:
        void Bounce(Vec3 ahead);
        void Feint(Vec3 ahead);

        Ref<SceneObject> m_figure, m_hips, m_chest, m_neck, m_head;
        std::array<Limb, 2> m_arms, m_legs;
        float m_alert = 0.0f;  // 1 while waiting or threatened; 0: doesn't shrink back
        float m_share = 0.0f;  // 1 while waiting; 0: drawn where the fight has the figure
        float m_waited = 0.0f; // seconds since the last exchange
        float m_left = 0.0f;   // seconds until the next step
        float m_beat = 0.0f;   // position in the rhythm in which knees and hands move, in radians
        int m_steps = 0;       // number of steps, from which all decisions follow
        Vec3 m_goal{0.0f};     // metres: x from the right foot to the left one, z to the opponent
        Vec3 m_place{0.0f}, m_speed{0.0f};
        Vec3 m_turn{0.0f}, m_turning{0.0f}; // the turn of the head: its axis, as long as the angle
        Gesture m_feint, m_answer;
        bool m_isDiving = false, m_isThreatened = false;
    };
    /// The angle by which the two have gone round each other.
    float Circle(bool areWaiting, float seconds);

    std::array<Waiter, 2> m_waiters;
    float m_angle = 0.0f, m_circling = 0.0f, m_goal = 0.0f; // radians, and radians a second
    float m_left = 0.0f;                                    // seconds until the two go round the other way
    int m_rounds = 0;
};
