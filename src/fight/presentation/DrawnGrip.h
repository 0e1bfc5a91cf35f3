// How a hold begins in the drawn picture. In the fight, the seized fighter recoils as from a blow until the hold's
// clips begin. Here, the two come to grips as soon as the hands have arrived.
#pragma once

#include "fight/presentation/ClipLayer.h"
#include "fight/presentation/Holds.h"

#include <array>
#include <string>

class ControlsScript;

class DrawnGrip
{
public:
    using Pair = std::array<PlayedClip, 2>;
    using Fighters = std::array<const ControlsScript*, 2>;

    /// Call once a frame, before everything that brings the two in touch. Returns the clips in which they are drawn.
    Pair Draw(const Pair& played, const Fighters& fighters, float seconds);
    /// Call once a frame, when both stand as they are drawn.
    void Settle();

private:
    Pair Seize(const Pair& played, size_t seizer, const Clip& answer, float seconds);
    Pair Hold(const Pair& played);
    void Lay(const Pair& drawn, float share);
    /// The opponent's part of the clip in which a fighter reaches out.
    const Clip* AnswerTo(const Clip& reaching);

    std::array<ClipLayer, 2> m_layers;
    std::shared_ptr<Clip> m_answer;
    std::string m_answered; // the name of the clip to which the answer belongs
    float m_seized = 0.0f;  // seconds since the hands have arrived; 0 if no hold begins
};
