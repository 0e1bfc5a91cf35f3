// Where two fighters stand in the drawn picture after a blow. The fight pushes them apart in the step in which a
// blocked blow counts; here, they stay together until the blow is seen to arrive, and slide apart afterwards. A blow
// that isn't blocked drives the struck fighter back by a step at least, and light ones farther.
#pragma once

#include "engine/base/Math.h"
#include "fight/presentation/Holds.h"

#include <array>

class SceneObject;
struct Ruling;

class DrawnImpact
{
public:
    /// Moves both bodies. `rulings` has the fight's decision on each fighter's blow, in the order of the fighters. Call
    /// once a frame, before the feet are drawn.
    void Draw(const PlayedPair& fighters, const std::array<Ruling, 2>& rulings, float seconds);

private:
    struct Driven // how a blow has driven a fighter back
    {
        Vec3 from{0.0f}, to{0.0f}; // metres on the mat by which earlier blows have driven the body, and this one will
        Vec3 place{0.0f};          // metres by which the body is driven away now
        float there = 0.2f;        // seconds in which the body gets back
        float passed = 9.0f;       // seconds since the fighter has begun to give way; at first so many that it is over
        float share = 1.0f;        // falls to 0 when the two begin to hold each other

        void Take(Vec3 away, const Ruling& blow, float heft);
        void Draw(const SceneObject& figure, bool isOver, float seconds);
    };
    std::array<Driven, 2> m_driven;
    std::array<Vec3, 2> m_drawn{}; // places of the hips in the last frame
    std::array<Vec3, 2> m_met{};   // places of the hips when the last blow was blocked
    float m_passed = 1.0f;         // seconds since then
};
