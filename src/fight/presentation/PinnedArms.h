// The arms of a fighter whom the opponent pins on the back. Clips leave them in the air where they have nothing to do;
// here, they lie on the mat from the elbow to the fingers.
#pragma once

#include "fight/presentation/Holds.h"

#include <array>

class PinnedArms
{
public:
    /// Finds the arms if the figure is another one than before.
    void BelongTo(SceneObject& figure);
    /// Call once a frame, before hands are laid on what they hold.
    void Bend(const PlayedClip& own, const PlayedClip& opponent, float floorHeight, float seconds);

private:
    struct Arm
    {
        Limb limb;
        float elbow = 0.0f, wrist = 0.0f; // metres from the joints' middle to the skin
        float lying = 0.0f;               // how far the arm lies on the mat, from 0 to 1
        void Lay(float floorHeight) const;
    };
    float ShareOf(const Arm& arm, const PlayedClip& own, const PlayedClip& opponent, float floorHeight) const;

    Ref<SceneObject> m_figure, m_chest;
    std::array<Arm, 2> m_arms;
};
