// The legs of a fighter who stands or kneels at a lying opponent, in the drawn picture. Clips are made with bodies of
// one girth; here, the feet of all fighters stand beside the other body, not in it.
#pragma once

#include "fight/presentation/Swivel.h"

#include <array>

struct Lunge;
struct PlayedClip;

class DrawnLegs
{
public:
    /// Finds the legs if the figure is another one than before.
    void BelongTo(SceneObject& figure);
    /// Moves the feet out of a lying opponent, except those that step on the opponent, and the legs of a lying fighter
    /// out of those of the opponent. Legs across the opponent come to lie on the trunk. While the two hold each other,
    /// legs give way to the opponent's limbs, too, unless `lunge` leads them to where a blow should hit. Call once a
    /// frame, after everything else has moved the fighters.
    void Bend(const PlayedClip& own, const PlayedClip& opponent, const Capsules& body, const Lunge& lunge,
              float seconds);
    /// Spreads the thighs of a carried fighter so far that the carrier's arms pass between or below them. Call after
    /// the carrier's arms have come to their places.
    void SpreadFor(const PlayedClip& own, const PlayedClip& carrier, float seconds);

private:
    struct Leg
    {
        Limb limb;
        // metres that the foot has moved from its place in the clip, and the speed of this in metres a second
        Vec3 moved{0.0f}, speed{0.0f};
        Swivel swivel{0.05f, 0.75f};
        Vec3 spread{0.0f}, spreading{0.0f}; // metres by which the knee has given way to an arm, and their speed
    };
    Ref<SceneObject> m_figure, m_hips;
    std::array<Leg, 2> m_legs;
};
