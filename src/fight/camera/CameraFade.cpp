#include "fight/camera/CameraFade.h"

#include "engine/base/Fields.h"
#include "engine/render/ScreenFade.h"
#include "engine/render/lights/Atmosphere.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float slowMotion = 0.5f; // a fade ends at once when time runs slower than this
constexpr Color clear{0.0f, 0.0f, 0.0f, 0.0f};

/// Shows the colour. Darkness covers the picture. A bright colour lights up the arena instead, since a veil would hide
/// the holds that begin meanwhile.
void Show(Color color)
{
    // the exponents of the fade: higher ones fade sooner; and how much brighter white makes the arena
    constexpr float darkFades = 3.0f, brightFades = 10.0f, brightest = 0.5f;
    const float light = std::min({color.r, color.g, color.b});
    ScreenFade::Cover(color.WithAlpha((1.0f - light) * std::pow(color.a, darkFades)));
    Atmosphere::flash = light * brightest * std::pow(color.a, brightFades);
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
    Show(color);
    if (color.a == 0.0f) Object().Destroy();
}

void CameraFade::OnDestroyed() { Show(clear); }

void CameraFade::Describe(Fields& f)
{
    MEMBERS(f, m_CurrentScreenOverlayColor);
    SKIPPED(f, m_alphaPerSecond, m_accumulatedTime);
}
