#include "core/scenery/SpriteAnimation.h"

#include "engine/base/Fields.h"
#include "engine/render/models/Material.h"
#include "engine/render/models/MeshRenderer.h"

void SpriteAnimation::Describe(Fields& f)
{
    MEMBERS(f, _SwitchSpeedInSeconds, _NumRows, _NumColumns, &SpriteAnimation::UpdateSpriteOffset);
    SKIPPED(f, m_Material, m_Offset);
}

void CrowdSpriteAnimation::Describe(Fields& f)
{
    SpriteAnimation::Describe(f);
    MEMBERS(f, m_SourceMaterial);
}

std::shared_ptr<Material> SpriteAnimation::CreateOwnMaterial()
{
    auto* renderer = Get<MeshRenderer>();
    if (!renderer || !renderer->OwnMaterial()) return nullptr;
    return renderer->materials.front();
}

std::shared_ptr<Material> CrowdSpriteAnimation::CreateOwnMaterial()
{
    if (!m_SourceMaterial) return nullptr;
    std::shared_ptr<Material> shared = m_SourceMaterial->Copy();
    for (MeshRenderer* renderer : Object().GetAllInChildren<MeshRenderer>()) renderer->materials = {shared};
    return shared;
}

void SpriteAnimation::OnStarted()
{
    m_Material = CreateOwnMaterial();
    if (!m_Material || _NumRows < 1 || _NumColumns < 1) return;
    UpdateSpriteOffset();
    CallLater("UpdateSpriteOffset", _SwitchSpeedInSeconds, _SwitchSpeedInSeconds);
}

void SpriteAnimation::UpdateSpriteOffset()
{
    const Vec2 cell(1.0f / static_cast<float>(_NumColumns), 1.0f / static_cast<float>(_NumRows));
    // The position goes from 0 to 1 in small parts. Their sum may stay a little below 1, so this counts as the end.
    constexpr float end = 0.999f;
    m_Offset += cell;
    if (m_Offset.x >= end) m_Offset.x = 0.0f;
    if (m_Offset.y >= end) m_Offset.y = 0.0f;
    m_Material->textureArea = {cell, m_Offset};
}
