// Turns neck and head of the figure below its object towards another figure's head, or a camera, as far as a neck can
// turn. This is added to the movement of the clip.
#pragma once

#include "engine/scene/SceneObject.h"

class WatchfulHead final : public Component
{
public:
    Ref<SceneObject> watched;
    float widestTurn = 55.0f; // largest turn to each side, in degrees

    void Describe(Fields& f) override;
    void OnFixedStep() override;
    int ExecutionOrder() const override { return 10; } // runs after the clips have posed the figure

private:
    Vec2 WantedTurn(const SceneObject& head) const;

    Vec2 m_turn{0.0f}; // current turn of the head, in degrees up and to the right
};
