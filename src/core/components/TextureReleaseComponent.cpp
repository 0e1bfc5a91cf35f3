/*
 * Collects the materials, textures and particle systems below its object, and lets go of them when
 * it is destroyed. Reset fills the lists and then derives m_IsDestory from them; OnDestroyed
 * clears them only if that flag is set.
 */
#include "core/components/TextureReleaseComponent.h"

#include "engine/base/Fields.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/render/models/Material.h"
#include "engine/render/models/MeshRenderer.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

void TextureReleaseComponent::Describe(Fields& f)
{
    MEMBERS(f, m_MaterialList, m_TextureList, m_MaterialParticleList, m_IsDestory, m_forceRelease, m_isUnloadAssets);
}

void TextureReleaseComponent::OnDestroyed()
{
    if (m_IsDestory) OnClear();
}

void TextureReleaseComponent::Reset()
{
    auto particles = Object().GetAllInChildren<ParticleSystem>();
    m_MaterialParticleList.assign(particles.begin(), particles.end());
    OnTextureList();
    // Must come last, since it looks at the lists filled above.
    ISDestroy();
}

void TextureReleaseComponent::OnTextureList()
{
    // Starts from empty lists, so that a repeated Reset doesn't add the same entries again.
    m_MaterialList.clear();
    m_TextureList.clear();
    for (const MeshRenderer* renderer : Object().GetAllInChildren<MeshRenderer>(true))
        for (const auto& material : renderer->materials) {
            if (!material || !material->texture) continue;
            // Textures are listed once, but materials once per use: two renderers that share one
            // textured material give one texture and two material entries.
            if (std::find(m_TextureList.begin(), m_TextureList.end(), material->texture) == m_TextureList.end())
                m_TextureList.push_back(material->texture);
            m_MaterialList.push_back(material);
        }
}

void TextureReleaseComponent::ISDestroy()
{
    m_IsDestory = !m_TextureList.empty() || !m_MaterialList.empty() || !m_MaterialParticleList.empty();
}

void TextureReleaseComponent::SetStatus(bool flag)
{
    // Switches the objects of the particle systems on or off, and passes over systems that no
    // longer exist.
    for (const Ref<ParticleSystem>& particles : m_MaterialParticleList)
        if (particles) particles->Object().SetActive(flag);
}

void TextureReleaseComponent::OnClear()
{
    m_TextureList.clear();
    m_MaterialList.clear();
    for (Ref<ParticleSystem>& particles : m_MaterialParticleList) {
        if (!particles) continue;
        particles->Clear();
        particles->Destroy();
        // The list keeps its entries, so each is set to null and a second OnClear skips it.
        particles = nullptr;
    }
}
