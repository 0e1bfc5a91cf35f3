// How a struck fighter waits for what comes next in the drawn picture, such as a special: staggering, with knees that
// give way, a rolling head, and a hand that comes up too late. The clips of specials begin with a fighter who stands
// still until the attacker arrives. DrawnFeet lets the feet follow.
#pragma once

#include "fight/presentation/DrawnWait.h"
#include "fight/presentation/Holds.h"

#include <array>
#include <optional>

class DrawnDaze
{
public:
    /// Whether the fighter is dazed and stands, and the opponent isn't about to touch them. A fighter whose special
    /// the opponent reverses (`isReversed`) isn't dazed until struck.
    static bool IsDazed(const PlayedClip& own, const PlayedClip& opponent, bool isReversed);
    /// Lets the figure stagger. `weakness`: 0 for a fighter who is hardly hurt, 1 for an exhausted one; nothing if the
    /// fighter isn't dazed. Call once a frame, before the feet are drawn.
    void Draw(SceneObject& figure, const DrawnWait::Manner& manner, std::optional<float> weakness, float seconds);

private:
    void BelongTo(SceneObject& figure);
    void Sink(float give, float side);
    void RollHead();
    void RaiseHand(size_t hand, float share);
    void LetHandsTrail(float seconds);

    BodyJoints m_body;
    float m_share = 0.0f; // how far the fighter is drawn dazed: 0 not at all, 1 completely
    float m_depth = 0.0f; // how dazed the fighter is: 1 is average
    float m_beat = 0.0f;  // how often the fighter has staggered this time; the fraction belongs to the present stagger
    struct Hand
    {
        Vec3 place{0.0f}, speed{0.0f}; // from the chest to the drawn hand, and the speed of this
    };
    std::array<Hand, 2> m_hands;
    Vec3 m_place{0.0f}, m_speed{0.0f}; // metres that the body has staggered, in the world, and its speed
};
