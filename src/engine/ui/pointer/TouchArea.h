// The part of an object that takes touches: a box in the object's space. The topmost area under a pointer takes it.
#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

#include <vector>

class TouchArea : public Component
{
public:
    Vec2 center{0.0f};
    Vec2 size{100.0f};
    bool keepsSelection = false; // whether a press on the area leaves the text field selected in which the player types
    // whether the area soon disappears by itself: then it only takes presses of a pointer that was aimed at it
    bool isPassing = false;
    bool takesTurns = false; // whether another button takes turns with this one at the same place

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override;
    /// Call this when a press on the area gets a new meaning. Presses that follow quickly were still meant for the old
    /// one, and are ignored.
    void Renew();
    static void RenewAllIn(const SceneObject& place);
    double RenewedAt() const { return m_renewedAt; }
    /// Whether the point lies in front of the box, seen along the object's z axis.
    bool Contains(Vec3 worldPoint) const;
    /// All active areas.
    static const std::vector<TouchArea*>& All();

private:
    double m_renewedAt = -1.0; // when Renew was last called, in unscaled seconds
};
