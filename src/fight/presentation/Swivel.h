// The elbow or knee of a drawn limb, which turns out of the bodies while both ends of the limb stay where they are.
#pragma once

#include "fight/presentation/BodyVolume.h"
#include "fight/presentation/Limb.h"

class Swivel
{
public:
    /// `thickness`: metres from the bone to the skin; `widest`: radians by which the joint turns to each side at most.
    Swivel(float thickness, float widest) : m_thickness(thickness), m_widest(widest) {}

    /// The angle at which the least of the limb is in the bodies. Only the trunk of the fighter's own body counts, and
    /// not the part of the opponent that the hand or foot touches.
    float AngleOutOf(const Limb& limb, const Capsules& own, const Capsules& opponent) const;
    /// Turns the joint towards this angle. Call once a frame.
    void Bend(const Limb& limb, const Capsules& own, const Capsules& opponent, float seconds);

private:
    float CostOf(Vec3 point, const Capsules& body) const;

    float m_thickness, m_widest;
    float m_angle = 0.0f, m_speed = 0.0f; // radians that the joint has turned, and radians a second
};
