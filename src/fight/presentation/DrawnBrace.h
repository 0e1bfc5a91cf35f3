// How a fighter who only waits sees the opponent's blow come in the drawn picture: eyes and head follow the limb that
// will strike, the weight goes to the back foot, and at last the hands come up.
#pragma once

#include "fight/presentation/Limb.h"
#include "fight/presentation/LivingFace.h"
#include "items/kinds/eCharacterColors.h"

#include <optional>

class DrawnBrace
{
public:
    /// `threat`: how near the blow is, from 0 to 1. `limb`: what will strike; null if there is no threat. Call once a
    /// frame, before the feet are drawn.
    void Draw(SceneObject& figure, eCharacterColors kind, float threat, const SceneObject* limb, float seconds);
    /// The face of a fighter who sees a charged blow come; nothing if there is none.
    std::optional<eFace> Face() const;

private:
    void Watch(Vec3 place, float share) const;
    void RaiseHands(float share) const;

    BodyJoints m_body;
    float m_share = 0.0f, m_speed = 0.0f; // how far the fighter braces, from 0 to 1, and how fast this changes
    float m_back = 0.0f;                  // how far the body has gone back, from 0 to 1
    Vec3 m_place{0.0f};                   // of the limb when last seen
};
