// Moves its object towards a target, quickly at first and then ever slower. On a scroll view's object it scrolls.
#pragma once

#include "engine/scene/SceneObject.h"

class Spring : public Component
{
public:
    /// Starts the movement. A strength of 8 is gentle, 13 is brisk. A new target replaces the old one.
    static Spring& Begin(SceneObject& object, Vec3 target, float strength);
    static void Stop(SceneObject& object);
    static bool IsRunning(const SceneObject& object);

    Vec3 target{0.0f}; // in local space
    float strength = 10.0f;

    void Describe(Fields& f) override;
    /// Runs in real time while it is enabled, and disables itself on arrival.
    void OnFrame() override;
};
