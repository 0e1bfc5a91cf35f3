#include "fight/presentation/QuickCharacterController.h"

#include "engine/base/Fields.h"
#include "engine/render/SkinnedMesh.h"
#include "engine/scene/SceneObject.h"

void QuickCharacterController::SetRenderers()
{
    m_renderers.clear();
    for (SkinnedMesh* mesh : Object().GetAllInChildren<SkinnedMesh>(true)) m_renderers.push_back(mesh);
}

void QuickCharacterController::Describe(Fields& f) { MEMBERS(f, m_renderers, m_isPlayer); }
