/*
 * Reads and changes a material's values by name. The built-in names lead to the members, and other
 * names to one map for each type of value, so the same name can hold a colour, a number and a
 * texture at once.
 */
#include "engine/render/Material.h"

// The copy has its own colours, numbers and maps, but points to the same textures.
std::shared_ptr<Material> Material::Copy() const { return std::make_shared<Material>(*this); }

template <class T> static T Get(const std::map<std::string, T, std::less<>>& values, std::string_view name, T otherwise)
{
    auto found = values.find(name);
    return found == values.end() ? otherwise : found->second;
}

Color Material::GetColor(std::string_view name) const
{
    if (name == "color") return color;
    if (name == "emissive") return emissive;
    return Get(m_colors, name, Color{});
}

void Material::SetColor(std::string_view name, Color value)
{
    // The built-in names must be caught here as in GetColor, or the value would end up in the map,
    // where GetColor doesn't look for them.
    if (name == "color")
        color = value;
    else if (name == "emissive")
        emissive = value;
    else
        m_colors.insert_or_assign(std::string(name), value);
}

float Material::GetFloat(std::string_view name) const
{
    return name == "roughness" ? roughness : Get(m_floats, name, 0.0f);
}

void Material::SetFloat(std::string_view name, float value)
{
    if (name == "roughness")
        roughness = value;
    else
        m_floats.insert_or_assign(std::string(name), value);
}

std::shared_ptr<Texture> Material::GetTexture(std::string_view name) const
{
    return name == "texture" ? texture : Get(m_textures, name, std::shared_ptr<Texture>());
}

void Material::SetTexture(std::string_view name, std::shared_ptr<Texture> value)
{
    if (name == "texture")
        texture = std::move(value);
    else
        m_textures.insert_or_assign(std::string(name), std::move(value));
}
