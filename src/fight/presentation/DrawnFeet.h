// The feet of a standing fighter in the drawn picture. Fighters push each other, and blows drive them back, whatever
// the feet do in the clip. Here, each foot stays where it stands until the body is too far away, and then takes a step.
#pragma once

#include "fight/presentation/Blows.h"
#include "fight/presentation/Limb.h"

#include <array>

class DrawnFeet
{
public:
    /// Keeps standing feet where they are; if the figure doesn't stand, they follow the clip. Call once a frame, after
    /// the clip has posed the figure.
    void Draw(SceneObject& figure, bool isStanding, float seconds);
    /// Keeps both feet where they are although the whole figure will be drawn where a blow has brought it.
    void GoOnFrom(const Lunge::Step& step);

private:
    struct Foot
    {
        Limb leg;
        Ref<SceneObject> toe;
        Vec3 place{0.0f}; // place of the toes in the clip
        Vec3 speed{0.0f};
        Vec3 offset{0.0f};        // the way from the toes' place in the clip to where they are drawn
        float firmness = 0.0f;    // 1 while the foot stands, 0 while it doesn't
        Vec3 stepFrom{0.0f};      // the offset with which the step began
        float stepSeconds = 0.0f; // seconds since the step began; 0 while the foot stands
        float secondsOfStep = 0.15f;

        bool IsStepping() const { return stepSeconds > 0.0f; }
        void Follow(bool stands, float seconds);
        void BeginStep(float seconds);
        void Step(float seconds);
        void Leave(float seconds);
        float Height() const;
    };
    void BelongTo(SceneObject& figure);

    Ref<SceneObject> m_figure;
    std::array<Foot, 2> m_feet;
};
