#include "core/graphics/QualityCheck.h"

#include "engine/base/Bind.h"
#include "engine/base/Fields.h"
#include "engine/render/Screen.h"
#include "engine/render/Window.h"
#include "engine/render/lights/Light.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/SceneObject.h"

LISTED_COMPONENT(ShadowSettings);

static int s_level = -1; // below 0: as the device decides

int QualityCheck::DefaultLevel() { return Window::IsSoftwareDrawn() ? medium : high; }
int QualityCheck::Level() { return s_level < 0 ? DefaultLevel() : s_level; }

void QualityCheck::Apply(int level, float resolution)
{
    s_level = level;
    Screen::SetSceneScale(resolution < 0.0f ? defaultResolution : resolution);
    OnQualityChanged();
}

void ShadowSettings::Describe(Fields& f) { SKIPPED(f, m_listening); }

void ShadowSettings::OnActivated()
{
    m_listening = QualityCheck::OnQualityChanged.Connect(Bind(this, &ShadowSettings::Follow));
    Follow();
}

void ShadowSettings::Follow()
{
    auto* light = Object().Get<Light>();
    if (!light) return;
    light->castsShadow = QualityCheck::Level() >= QualityCheck::medium;
    light->shadesFigures = QualityCheck::IsBest();
}
