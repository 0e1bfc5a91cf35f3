// How a surface looks: colour and picture, what it gives off itself, how rough it is. Shared; change a copy of your
// own. Colours are as seen on the screen, not linear. From a .json file:
//
//     {"color": "FFCC00", "texture": "21_BigScreen/Tag", "roughness": 0.4, "floats": {"_Width": 0.05}}
#pragma once

#include "engine/base/Color.h"
#include "engine/base/Math.h"
#include "engine/base/OrderedMap.h"
#include "engine/data/DataAsset.h"

#include <memory>
#include <string>
#include <string_view>

class Texture;

class Material : public DataAsset
{
public:
    Color color;                         // times the vertices' colour and the picture
    Color emissive{0.0f, 0.0f, 0.0f, 1}; // light of its own; times the picture, where there is one
    float roughness = 0.8f;              // 0 shines like glass, 1 not at all
    std::shared_ptr<Texture> texture;
    Vec4 textureArea{1.0f, 1.0f, 0.0f, 0.0f}; // the part that shows: its size, and its lower left corner. It may wander
    bool isTwoSided = false;
    bool isTransparent = false; // drawn after the solid ones, by the colour's alpha

    void Describe(Fields& f) override;
    std::shared_ptr<Material> Copy() const;

    // By name: "_Color", "_MainTex" and "_MainTexScaleOffset" are the colour, the texture and its area above. Others
    // are kept for whoever set them, and read as white, 0 or null before that.
    Color GetColor(std::string_view name) const;
    void SetColor(std::string_view name, Color value);
    void SetVector(std::string_view name, Vec4 value);
    float GetFloat(std::string_view name) const;
    void SetFloat(std::string_view name, float value);
    std::shared_ptr<Texture> GetTexture(std::string_view name) const;
    void SetTexture(std::string_view name, std::shared_ptr<Texture> value);

private:
    OrderedMap<std::string, Color> m_colors;
    OrderedMap<std::string, Vec4> m_vectors;
    OrderedMap<std::string, float> m_floats;
    OrderedMap<std::string, std::shared_ptr<Texture>> m_textures;
};
