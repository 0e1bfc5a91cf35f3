// How a surface looks: colour, picture, glow and roughness. Materials are shared; to change one, copy it. Colours are
// as seen on the screen, not linear. From a .json file:
//
//     {"color": "FFCC00", "texture": "21_BigScreen/Tag", "roughness": 0.4, "floats": {"sheen": 1}}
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
    Color color; // multiplied with the vertices' colours and the picture
    // light that the surface gives off; multiplied with the picture, if there is one
    Color emissive{0.0f, 0.0f, 0.0f, 1};
    float roughness = 0.8f; // 0 shines like glass, 1 not at all
    std::shared_ptr<Texture> texture;
    // the visible part of the picture: its size, and its lower left corner, which may move
    Vec4 textureArea{1.0f, 1.0f, 0.0f, 0.0f};
    Vec4 nextArea{1.0f, 1.0f, 0.0f, 0.0f}; // another part of the picture, into which the visible one fades
    float fade = 0.0f;                     // how much of the next part is seen, up to 1
    bool isTwoSided = false;
    bool isTransparent = false; // drawn after solid surfaces, which show through it by the colour's alpha

    void Describe(Fields& f) override;
    std::shared_ptr<Material> Copy() const;

    // Values for special shaders, by name; 0 if not set.
    float GetFloat(std::string_view name) const;
    void SetFloat(std::string_view name, float value);

private:
    OrderedMap<std::string, float> m_floats;
};
