// A visual effect of the fight: its particles lie below. Layouts of content/effects have it at their root.
#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

class VFXObject : public Component
{
public:
    float m_KillTime = 1.0f; // seconds
    bool m_isSticky = false; // goes with what it was played on

    bool IsAvailable() const { return m_secondsLeft <= 0.0f; }
    /// For a fighter who looks to the right, or to the left with a mirror of 1. No seconds: its own.
    void Play(SceneObject& at, int mirror, Vec3 offset, bool isSticky, float seconds);

    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    void Stop();

    Ref<SceneObject> m_home;
    float m_secondsLeft = 0.0f;
};
