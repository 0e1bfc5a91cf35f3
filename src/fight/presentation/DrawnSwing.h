// The weight of arms in the drawn picture. The fight's clips bring both hands to their places with one speed, and stop
// them dead there. Here, a hand gains its speed a little later than the clip, swings on when the clip stops it, and
// settles. Blows and grips are as quick as in the clip.
#pragma once

#include "fight/presentation/Limb.h"

#include <array>

struct PlayedClip;

class DrawnSwing
{
public:
    /// Lets the arms swing. Call once a frame, before anything brings the fighter's hands to the opponent.
    void Draw(const PlayedClip& own, float seconds);

private:
    struct Arm
    {
        Limb limb;
        Vec3 place{0.0f}, speed{0.0f};  // place of the hand in the clip, and its speed in metres a second
        Vec3 offset{0.0f}, swing{0.0f}; // the way from there to the drawn hand, and the speed of this way

        void Swing(bool isLoose, float seconds);
        /// Notes where the clip has the hand now, and how far the drawn hand is from there.
        void Follow(Vec3 now, bool isLoose, float seconds);
    };
    std::array<Arm, 2> m_arms;
    Ref<SceneObject> m_figure;
};
