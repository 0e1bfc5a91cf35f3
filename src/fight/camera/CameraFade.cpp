#include "fight/camera/CameraFade.h"

#include "engine/base/Fields.h"
#include "engine/render/ScreenFade.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float slowMotion = 0.5f; // a fade ends at once when time runs slower than this
constexpr Color clear{0.0f, 0.0f, 0.0f, 0.0f};

/// How opaque the colour is that lies over the whole picture, from 0 to 1. A bright flash is more transparent than
/// darkness and fades sooner, since holds that begin during the flash must be seen.
float CoverOf(Color color)
{
    // opacity at which a bright flash begins, and the exponents of the fade: higher ones fade sooner
    constexpr float brightest = 0.15f, darkFades = 3.0f, brightFades = 15.0f;
    const float light = std::min({color.r, color.g, color.b});
    return std::lerp(1.0f, brightest, light) * std::pow(color.a, std::lerp(darkFades, brightFades, light));
}

}

void CameraFade::StartAlphaFade(Color color, float fadeSeconds)
{
    if (fadeSeconds <= 0.0f) {
        if (mInstance) mInstance->Object().Destroy();
        return;
    }
    if (!mInstance) mInstance = SceneObject::Create("CameraFade").Add<CameraFade>();
    mInstance->m_CurrentScreenOverlayColor = color;
    mInstance->m_alphaPerSecond = color.a / fadeSeconds;
}

void CameraFade::DoFixedUpdate()
{
    if (mInstance) mInstance->m_accumulatedTime += Time::FixedDelta();
}

void CameraFade::OnLateFrame()
{
    Color& color = m_CurrentScreenOverlayColor;
    const float gone = m_alphaPerSecond * std::exchange(m_accumulatedTime, 0.0f);
    color.a = Time::Scale() < slowMotion ? 0.0f : std::max(color.a - gone, 0.0f);
    ScreenFade::Cover(color.WithAlpha(CoverOf(color)));
    if (color.a == 0.0f) Object().Destroy();
}

void CameraFade::OnDestroyed() { ScreenFade::Cover(clear); }

void CameraFade::Describe(Fields& f)
{
    MEMBERS(f, m_CurrentScreenOverlayColor);
    SKIPPED(f, m_alphaPerSecond, m_accumulatedTime);
}
