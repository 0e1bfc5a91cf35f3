// A colour over the whole picture that comes or goes with the fight's steps, such as the white flash of a special.
// There is one at most, on an object of its own.
#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"

#include <functional>

class CameraFade : public Component
{
public:
    static inline Ref<CameraFade> mInstance; // while something covers the picture

    Color m_CurrentScreenOverlayColor{0.0f, 0.0f, 0.0f, 0.0f};
    Color m_TargetScreenOverlayColor{0.0f, 0.0f, 0.0f, 0.0f};

    /// From the colour to the picture, or the other way; no seconds: at once. What waits for the end of another one is
    /// forgotten.
    static void StartAlphaFade(Color color, bool isFadeIn, float fadeSeconds, std::function<void()> onFinish = {});
    /// Once in a step.
    static void DoFixedUpdate();

    void OnLateFrame() override;
    void OnDestroyed() override;
    void Describe(Fields& f) override;

private:
    static CameraFade& Instance();
    void MoveOn();
    void Finish();

    float m_alphaPerSecond = 0.0f;
    float m_accumulatedTime = 0.0f; // of steps that no frame has shown yet
    std::function<void()> m_onFadeFinish;
};
