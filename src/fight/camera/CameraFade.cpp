#include "fight/camera/CameraFade.h"

#include "engine/base/Fields.h"
#include "engine/render/ScreenFade.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float slowMotion = 0.5f; // a fade doesn't last through it
constexpr Color clear{0.0f, 0.0f, 0.0f, 0.0f};

/// A flash, no fog: it leaves more than half of the picture, and soon all of it. Darkness covers everything.
float CoverOf(Color color)
{
    constexpr float brightest = 0.45f;
    const float light = std::min({color.r, color.g, color.b});
    return std::lerp(1.0f, brightest, light) * color.a * color.a * color.a;
}

}

CameraFade& CameraFade::Instance()
{
    if (!mInstance) mInstance = SceneObject::Create("CameraFade").Add<CameraFade>();
    return *mInstance;
}

void CameraFade::StartAlphaFade(Color color, bool isFadeIn, float fadeSeconds, std::function<void()> onFinish)
{
    const Color without = color.WithAlpha(0.0f);
    if (fadeSeconds <= 0.0f) {
        if (!isFadeIn)
            Instance().m_CurrentScreenOverlayColor = Instance().m_TargetScreenOverlayColor = color;
        else if (mInstance)
            mInstance->Object().Destroy();
        if (onFinish) onFinish();
        return;
    }
    CameraFade& fade = Instance();
    fade.m_onFadeFinish = std::move(onFinish);
    fade.m_CurrentScreenOverlayColor = isFadeIn ? color : without;
    fade.m_TargetScreenOverlayColor = isFadeIn ? without : color;
    fade.m_alphaPerSecond = (isFadeIn ? -color.a : color.a) / fadeSeconds;
}

void CameraFade::DoFixedUpdate()
{
    if (mInstance) mInstance->m_accumulatedTime += Time::FixedDelta();
}

void CameraFade::OnLateFrame()
{
    if (m_CurrentScreenOverlayColor != m_TargetScreenOverlayColor) MoveOn();
    m_accumulatedTime = 0.0f;
    ScreenFade::Cover(m_CurrentScreenOverlayColor.WithAlpha(CoverOf(m_CurrentScreenOverlayColor)));
}

void CameraFade::MoveOn()
{
    const float left = std::abs(m_TargetScreenOverlayColor.a - m_CurrentScreenOverlayColor.a);
    if (left <= std::abs(m_alphaPerSecond) * m_accumulatedTime || Time::Scale() < slowMotion)
        Finish();
    else
        m_CurrentScreenOverlayColor.a += m_alphaPerSecond * m_accumulatedTime;
}

void CameraFade::Finish()
{
    m_CurrentScreenOverlayColor = m_TargetScreenOverlayColor;
    if (const auto onFinish = std::exchange(m_onFadeFinish, {})) onFinish();
    if (m_CurrentScreenOverlayColor.a == 0.0f) Object().Destroy();
}

void CameraFade::OnDestroyed() { ScreenFade::Cover(clear); }

void CameraFade::Describe(Fields& f)
{
    MEMBERS(f, m_CurrentScreenOverlayColor, m_TargetScreenOverlayColor);
    SKIPPED(f, m_alphaPerSecond, m_accumulatedTime, m_onFadeFinish);
}
