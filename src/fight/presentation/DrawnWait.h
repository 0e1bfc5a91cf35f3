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
        float feinting; // how likely the wrestler feints when stepping in or out, from 0 to 1
        float diving;   // how likely a feint goes for the legs, from 0 to 1
    };
    static Manner MannerOf(const ControlsScript& fighter);

    struct Fighter
    {
        SceneObject& figure;
        Manner manner;
        bool isWaiting;
        bool isThreatened;       // the opponent strikes at the fighter, who has done nothing yet
        float untilBlow = 0.0f;  // seconds until that strike would land
        bool seesCharge = false; // the opponent charges a blow
        bool isReeling = false;  // a blow has just struck the fighter, who still stands
        float liveliness = 1.0f; // how much a waiting fighter moves; 0: not at all
        bool looksAhead = false; // instead of at the opponent
        bool hasTime = false;    // does nothing, while the opponent acts
        float tiredness = 0.0f;  // from 0 for a fresh fighter to 1 for an exhausted one
    };
    /// Draws fighters who wait in motion: they sway, step, feint and go round each other. This only changes the
    /// picture, not the fight. When a fighter no longer waits, the picture returns to the pose that the fight gives
    /// within a few frames. Call once a frame, before the feet are drawn.
    void Draw(const std::array<Fighter, 2>& fighters, float seconds);

private:
    struct Gesture
    {
        float since = 9.0f; // seconds since the gesture began; at first so many that no gesture is running
        /// Begins the gesture after `delay` seconds. If it is still running from the last time, does nothing and
        /// returns false.
        bool Begin(float delay);
        /// How far the body has gone into the gesture, which is a feint or a flinch: from 0 to 1, and back again.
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
        /// Shrinks back after `delay` seconds: a little from a feint, and with raised hands from a strike. `alarm`: how
        /// far, from 0 to 1.
        void Answer(float delay, float alarm);
        /// Moves the body. The two fighters go round each other: `circled` is how far this moves the fighter, in
        /// metres, and `angle` how far it turns the fighter about the upright axis. `seconds`: since the last frame.
        void Move(const Fighter& own, Vec3 circled, float angle, float seconds);
        void WatchHeadOf(const Waiter& opponent, float seconds);

    private:
        void Bounce(Vec3 ahead);
        void Feint(Vec3 ahead);
        void ShrinkBack(Vec3 ahead);
        /// Holds the ribs if the fighter is tired; otherwise, loosens the neck.
        void Rest(const Fighter& own, Vec3 ahead);

        BodyJoints m_body;
        // rises to 1 while the fighter waits or is threatened, and otherwise falls to 0; how far the fighter flinches
        float m_alert = 0.0f;
        float m_share = 0.0f;  // 1 while waiting; 0: drawn where the fight has the figure
        float m_waited = 0.0f; // seconds for which the fighter has been waiting
        float m_left = 0.0f;   // seconds until the fighter next steps in or out
        float m_beat = 0.0f;   // position in the rhythm in which knees and hands move, in radians
        // counts how often the fighter has stepped in or out; what looks like chance is computed from it
        int m_steps = 0;
        Vec3 m_goal{0.0f}; // metres: x from the right foot to the left one, z to the opponent
        Vec3 m_place{0.0f}, m_speed{0.0f};
        // m_turn: how the head is turned, as an axis whose length is the angle in radians. m_turning: the speed at
        // which m_turn changes.
        Vec3 m_turn{0.0f}, m_turning{0.0f};
        Gesture m_feint, m_answer;
        float m_alarm = 0.0f;  // how far the fighter shrinks back, from 0 to 1
        size_t m_feinting = 0; // the arm that feints, which was the front one when the feint began
        bool m_isDiving = false, m_isThreatened = false;
        float m_resting = 9.0f; // seconds since the fighter has begun to rest; at first so many that it is over
    };
    /// Returns how far the two are drawn turned about the point between them, in radians, as if they went round each
    /// other.
    float Circle(bool areWaiting, float seconds);

    std::array<Waiter, 2> m_waiters;
    // m_angle: how far the two have gone round each other, in radians. m_circling: its speed, in radians a second.
    // m_goal: the angle to which they go next.
    float m_angle = 0.0f, m_circling = 0.0f, m_goal = 0.0f;
    float m_left = 0.0f; // seconds until the two go round the other way
    int m_rounds = 0;
    bool m_areWaiting = false;
};
