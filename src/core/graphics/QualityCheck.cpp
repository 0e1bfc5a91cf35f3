#include "core/graphics/QualityCheck.h"

#include "engine/base/Bind.h"
#include "engine/base/Fields.h"
#include "engine/render/Screen.h"
#include "engine/render/Window.h"
#include "engine/render/lights/Light.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <cmath>

LISTED_COMPONENT(ShadowSettings);

// The graphics quality that the player has chosen; below 0, the device decides.
static int s_level = -1;
static float s_resolution = -1.0f;

int QualityCheck::DefaultLevel() { return Window::IsSoftwareDrawn() ? medium : high; }
int QualityCheck::Level() { return s_level < 0 ? DefaultLevel() : s_level; }

/// Returns the resolution of scenes as a factor for the screen's. It is lower for large screens if the processor draws
/// them. Texts and signs always have the screen's full resolution.
static float DefaultResolution()
{
    constexpr float most = 1280.0f * 720.0f; // how many pixels eight processor cores can draw 60 times a second
    const float pixels = static_cast<float>(Screen::Width()) * static_cast<float>(Screen::Height());
    return Window::IsSoftwareDrawn() ? std::min(std::sqrt(most / pixels), 1.0f) : 1.0f;
}

static void FitResolution() { Screen::SetSceneScale(s_resolution < 0.0f ? DefaultResolution() : s_resolution); }

void QualityCheck::Apply(int level, float resolution)
{
    [[clang::no_destroy]] static const Connection sizeChanged = Screen::SizeChanged().Connect(FitResolution);
    s_level = level;
    s_resolution = resolution;
    FitResolution();
    OnQualityChanged();
}

void ShadowSettings::Describe(Fields& f) { SKIPPED(f, m_listening); }

void ShadowSettings::OnActivated()
{
    m_listening = QualityCheck::OnQualityChanged.Connect(Bind(this, &ShadowSettings::ApplyQuality));
    ApplyQuality();
}

void ShadowSettings::ApplyQuality()
{
    auto* light = Object().Get<Light>();
    if (!light) return;
    light->castsShadow = QualityCheck::Level() >= QualityCheck::medium;
    light->shadesFigures = QualityCheck::IsBest();
}
