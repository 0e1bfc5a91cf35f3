// Hands that meet behind the opponent in the drawn picture, as in a Bear Hug. In the clips, both lie at the same place
// of the back. Here, one of them lies there, and the other one closes over it.
#pragma once

#include "fight/presentation/Limb.h"

#include <array>

struct PlayedClip;

class DrawnClasp
{
public:
    /// Finds the hands if the figure is another one than before.
    void BelongTo(SceneObject& figure);
    /// Joins the hands if both hold the same place of the opponent's trunk, and the arms are long enough. Call once a
    /// frame, after the arms have come to their places.
    void Bend(const PlayedClip& own, const PlayedClip& opponent, float seconds);

private:
    struct Hand
    {
        Limb arm;
        Ref<SceneObject> fingers, tips, thumb;
        Vec3 Palm() const;
    };
    void Join(Vec3 out) const;

    Ref<SceneObject> m_figure;
    std::array<Hand, 2> m_hands; // the left and the right hand
    // how far the hands have joined, from 0 (both lie where the clip has them) to 1, and the speed of this
    float m_closed = 0.0f, m_closing = 0.0f;
};
