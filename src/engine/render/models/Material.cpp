#include "engine/render/models/Material.h"

#include "engine/base/Fields.h"

void Material::Describe(Fields& f)
{
    MEMBERS(f, color, emissive, roughness, texture, textureArea, isTwoSided, isTransparent);
    f("colors", m_colors);
    f("vectors", m_vectors);
    f("floats", m_floats);
    f("textures", m_textures);
}

std::shared_ptr<Material> Material::Copy() const { return std::make_shared<Material>(*this); }

template <class T> static T Get(const OrderedMap<std::string, T>& values, std::string_view name, T otherwise)
{
    auto found = values.find(name);
    return found == values.end() ? otherwise : found->second;
}

Color Material::GetColor(std::string_view name) const
{
    return name == "_Color" ? color : Get(m_colors, name, Color{});
}
void Material::SetColor(std::string_view name, Color value)
{
    (name == "_Color" ? color : m_colors[std::string(name)]) = value;
}

void Material::SetVector(std::string_view name, Vec4 value)
{
    (name == "_MainTexScaleOffset" ? textureArea : m_vectors[std::string(name)]) = value;
}

float Material::GetFloat(std::string_view name) const { return Get(m_floats, name, 0.0f); }
void Material::SetFloat(std::string_view name, float value) { m_floats[std::string(name)] = value; }

std::shared_ptr<Texture> Material::GetTexture(std::string_view name) const
{
    return name == "_MainTex" ? texture : Get(m_textures, name, std::shared_ptr<Texture>());
}
void Material::SetTexture(std::string_view name, std::shared_ptr<Texture> value)
{
    (name == "_MainTex" ? texture : m_textures[std::string(name)]) = std::move(value);
}
