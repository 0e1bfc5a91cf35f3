#include "core/graphics/OutlinePostProcess.h"

#include "core/graphics/QualityCheck.h"
#include "engine/base/Bind.h"
#include "engine/base/Fields.h"
#include "engine/render/Camera.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/SceneObject.h"

LISTED_COMPONENT(OutlinePostProcess);

void OutlinePostProcess::Describe(Fields& f)
{
    MEMBERS(f, color);
    SKIPPED(f, m_listening);
}

void OutlinePostProcess::OnActivated()
{
    m_listening = QualityCheck::OnQualityChanged.Connect(Bind(this, &OutlinePostProcess::ApplyQuality));
    ApplyQuality();
}

void OutlinePostProcess::OnDeactivated()
{
    m_listening = {};
    if (auto* camera = Object().Get<Camera>()) camera->outline = {0.0f, 0.0f, 0.0f, 0.0f};
}

void OutlinePostProcess::ApplyQuality()
{
    if (auto* camera = Object().Get<Camera>())
        camera->outline = color.WithAlpha(QualityCheck::IsBest() ? color.a : 0.0f);
}
