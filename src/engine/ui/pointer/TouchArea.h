// The part of an object that takes touches: a box in the object's space. The topmost one under a pointer wins.
#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

#include <vector>

class TouchArea : public Component
{
public:
    Vec2 center{0.0f};
    Vec2 size{100.0f};
    bool keepsSelection = false; // a press leaves the text that is being written selected
    bool isPassing = false;      // gone in a moment: only who points at it means it
    bool takesTurns = false;     // with another button, at the same place

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override;
    /// What it does has just become another thing: whoever presses on doesn't mean that.
    void Renew();
    static void RenewAllIn(const SceneObject& place);
    double RenewedAt() const { return m_renewedAt; }
    /// Whether the point lies in front of the box, seen along the object's z axis.
    bool Contains(Vec3 worldPoint) const;
    /// The active areas.
    static const std::vector<TouchArea*>& All();

private:
    double m_renewedAt = -1.0; // in unscaled seconds
};
