#include "core/scenery/UVAnimation.h"

#include "engine/base/Fields.h"
#include "engine/render/models/Material.h"
#include "engine/render/models/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

void UVAnimation::Describe(Fields& f) { MEMBERS(f, _OffsetSpeed, m_Offset); }

void UVAnimation::OnFrame()
{
    auto* renderer = Get<MeshRenderer>();
    Material* material = renderer ? renderer->OwnMaterial() : nullptr;
    if (!material) return;
    m_Offset.x += Time::Delta() * _OffsetSpeed;
    if (m_Offset.x >= 2.0f) m_Offset.x = 1.0f;
    material->textureArea = {material->textureArea.x, material->textureArea.y, m_Offset};
}
