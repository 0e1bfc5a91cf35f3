#include "core/graphics/PostProcessingScriptable.h"

#include "core/graphics/QualityCheck.h"
#include "engine/base/Bind.h"
#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/render/Camera.h"
#include "engine/render/post/PostProcessSettings.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"

LISTED_COMPONENT(PostProcessingScriptable);

void PostProcessingScriptable::Describe(Fields& f) { SKIPPED(f, m_PPSettingsPath, m_listening); }

void PostProcessingScriptable::OnActivated()
{
    m_listening = QualityCheck::OnQualityChanged.Connect(Bind(this, &PostProcessingScriptable::RefreshAssets));
    RefreshAssets();
}

void PostProcessingScriptable::OnDeactivated()
{
    m_listening = {};
    if (auto* camera = Object().Get<Camera>()) camera->look = nullptr;
}

void PostProcessingScriptable::RefreshAssets()
{
    auto* camera = Object().Get<Camera>();
    if (!camera) return;
    camera->look = QualityCheck::IsBest() ? Resources::Load<PostProcessSettings>(m_PPSettingsPath) : nullptr;
    camera->sun = Scenes::FindObject("GodRaysDirection");
}
