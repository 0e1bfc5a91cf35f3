// How a surface looks: colour and picture, what it gives off itself, how rough it is. Shared; change a copy of your
// own. Colours are as seen on the screen, not linear.
#pragma once

#include "engine/base/Color.h"
#include "engine/data/Asset.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>

class Texture;

class Material : public Asset
{
public:
    Color color;                         // times the vertices' colour and the picture
    Color emissive{0.0f, 0.0f, 0.0f, 1}; // light of its own; times the picture, where there is one
    float roughness = 0.8f;              // 0 shines like glass, 1 not at all
    std::shared_ptr<Texture> texture;
    bool isTwoSided = false;
    bool isTransparent = false; // drawn after the solid ones, by the colour's alpha

    std::shared_ptr<Material> Copy() const;

    // By name: "color", "emissive", "roughness" and "texture" are the members above. Others are kept for whoever set
    // them, and read as white, 0 or null before that.
    Color GetColor(std::string_view name) const;
    void SetColor(std::string_view name, Color value);
    float GetFloat(std::string_view name) const;
    void SetFloat(std::string_view name, float value);
    std::shared_ptr<Texture> GetTexture(std::string_view name) const;
    void SetTexture(std::string_view name, std::shared_ptr<Texture> value);

private:
    std::map<std::string, Color, std::less<>> m_colors;
    std::map<std::string, float, std::less<>> m_floats;
    std::map<std::string, std::shared_ptr<Texture>, std::less<>> m_textures;
};
