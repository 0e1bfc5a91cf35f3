// A colour over the whole picture that changes with the fight's steps, or the white flash of a special. There is
// at most one, on an object of its own.
#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"

class CameraFade : public Component
{
public:
    static inline Ref<CameraFade> mInstance; // exists while a colour covers the picture

    Color m_CurrentScreenOverlayColor{0.0f, 0.0f, 0.0f, 0.0f};

    /// Fades from the colour to the picture; with 0 seconds at once.
    static void StartAlphaFade(Color color, float fadeSeconds);
    /// Continues the fade by one step of the fight.
    static void DoFixedUpdate();

    void OnLateFrame() override;
    void OnDestroyed() override;
    void Describe(Fields& f) override;

private:
    float m_alphaPerSecond = 0.0f;
    // seconds that the fight's steps have taken since the last frame, by which the next frame continues the fade
    float m_accumulatedTime = 0.0f;
};
