/*
 * Lists a material's fields for Describe, copies materials and keeps their named shader values.
 */
#include "engine/render/models/Material.h"

#include "engine/base/Fields.h"

void Material::Describe(Fields& f)
{
    MEMBERS(f, color, emissive, roughness, texture, textureArea, nextArea, fade, isTwoSided, isTransparent);
    f("floats", m_floats);
}

// The copy has its own values but shares the texture.
std::shared_ptr<Material> Material::Copy() const { return std::make_shared<Material>(*this); }

float Material::GetFloat(std::string_view name) const
{
    // Searching, unlike indexing, adds no entry for an unknown name.
    const auto found = m_floats.find(name);
    return found == m_floats.end() ? 0.0f : found->second;
}
void Material::SetFloat(std::string_view name, float value) { m_floats[std::string(name)] = value; }
