// Effects on a scene's finished picture, in the manner of lenses and film. Cameras only use them if a graphics card
// draws.
#pragma once

#include "engine/base/Color.h"
#include "engine/data/DataAsset.h"

class Texture;

// Settings of the effects that change the drawn picture. At rest: two effects that aren't built yet: bright points out
// of focus that grow into discs, and fast movement that blurs.
class PostProcessSettings : public DataAsset
{
public:
    // Bloom: bright light glows
    bool m_bBloom = false;
    float m_fBloomThreshold = 0.7f; // things glow from this brightness on, 0 to 1
    float m_fBloomIntensity = 0.6f;
    int m_iBloomIterations = 2; // the more rounds, the farther the glow reaches
    // Lens flares: bright light is mirrored in the lens, in paler and paler copies
    bool m_bLensFlares = false;
    Color m_cLensFlareColor;
    float m_fLensFlareSize = 1.0f;
    int m_iLensFlareInterations = 3;
    // Lens dirt: bright light shines in the dust on the lens
    bool m_bLensDirt = false;
    std::shared_ptr<Texture> m_LensDirtTexture;
    float m_fLensDirtMultiplier = 1.0f;
    // God rays: light falls in shafts, from the camera's sun
    bool m_bGodRays = false;
    float m_fGodRaysExposure = 0.5f; // brightness of the shafts
    float m_fDensity = 0.5f;         // length of the shafts, as a fraction of the way from the sun
    // What is far away is out of focus
    bool m_bDOF = false;
    float m_fFocusDistance = 6.0f; // distance up to which the picture is sharp, in metres
    float m_fApature = 0.15f;      // how much softer the picture gets with each metre behind the focus distance
    // Brightness, contrast and colours of the picture
    float m_fBrightness = 1.0f;
    float m_fContrast = 1.0f;
    float m_fSaturation = 1.0f; // 0: no colours
    // a colour table: 16 squares, one for each blue, with red to the right and green down
    std::shared_ptr<Texture> m_LUT;
    float m_fColorGradingMult = 1.0f;

    void Describe(Fields& f) override;
};
