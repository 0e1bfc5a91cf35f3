// The last correction of a drawn fighter's arms and legs. Several classes lead hands and feet to where they belong, and
// each of them may find another side for the elbow or the knee from one frame to the next. Here, the joint swings round
// to the new side, while the hand or foot stays in its place.
#pragma once

#include "fight/presentation/Limb.h"

#include <array>

class SteadyLimbs
{
public:
    /// Finds the limbs if the figure is another one than before.
    void BelongTo(SceneObject& figure);
    /// Call once a frame, after everything else has moved the limbs.
    void Bend(float seconds);

private:
    struct Steady
    {
        Limb limb;
        Vec3 middle{0.0f}; // the middle joint as last drawn, relative to the shoulder or hip; zero before that

        void Bend(float seconds);
    };
    Ref<SceneObject> m_figure;
    std::array<Steady, 4> m_limbs;
};
