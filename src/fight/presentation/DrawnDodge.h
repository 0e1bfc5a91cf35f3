// How a fighter dodges a blow in the drawn picture. In the fight, blows miss a fighter who has just begun to leap back,
// although the body is still where the fist arrives. Here, head and trunk lean out of its way before that, and the leap
// follows.
#pragma once

#include "fight/presentation/Limb.h"
#include "items/kinds/eCharacterColors.h"

#include <optional>

class ControlsScript;
struct PlayedClip;

class DrawnDodge
{
public:
    /// A blow from which a fighter leaps back.
    struct Blow
    {
        float seconds; // until it would land; negative after that moment
        bool misses;   // whether the fight surely lets it miss; otherwise, it may reach the fighter in the air
    };
    static std::optional<Blow> BlowAt(const ControlsScript& fighter, const PlayedClip& striker);
    /// Leans the figure back from the blow. Call once a frame, before the feet are drawn.
    void Draw(SceneObject& figure, eCharacterColors kind, std::optional<Blow> blow, float seconds);

private:
    void Lean(eCharacterColors kind, float share) const;

    static constexpr float over = 0.5f; // seconds after which only the leap is left
    BodyJoints m_body;
    float m_there = 0.1f;  // seconds in which the body leaves the blow's path
    float m_passed = over; // seconds since the fighter has begun to dodge
    bool m_isDodging = false;
};
