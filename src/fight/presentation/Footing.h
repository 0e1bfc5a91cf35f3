// The feet on which a figure stands. They stay where they are while the body above them is moved.
#pragma once

#include "fight/presentation/Limb.h"

#include <string>
#include <vector>

class Footing
{
public:
    struct Leg
    {
        Limb limb;
        std::string side;
        Vec3 place;  // place of the foot
        float share; // how firmly the foot stands: 1 stays in its place; 0 is lifted, and moves with the body
    };
    /// Remembers the place of each foot.
    explicit Footing(const SceneObject& figure);
    /// Bends the legs so that the feet are at their places again.
    void Stand() const;

    std::vector<Leg> legs;
};

/// Moves the body, and bends the legs so that the feet stay where they are.
void LeanBy(SceneObject& figure, Vec3 way);
/// Bends the trunk above the hips, so that the shoulders move this way.
void BendTrunk(const SceneObject& figure, Vec3 way);
